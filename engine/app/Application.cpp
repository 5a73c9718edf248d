#include "engine/app/Application.h"

#include <atomic>
#include <cstdlib>

#include <signal.h>

#include "engine/app/Preferences.h"
#include "engine/base/MainThread.h"
#include "engine/scene/SceneTree.h"

namespace Engine {
namespace {

namespace fs = std::filesystem;

std::atomic<bool> isQuitting{false};
static_assert(std::atomic<bool>::is_always_lock_free, "signal handlers write it");

struct State {
  ApplicationOptions Options;
  std::vector<fs::path> AddedContentFolders;
  bool HasEnded = false;
  bool IsPaused = false;
  bool IsFocused = true;

  Event<> Quitting;
  Event<bool> Paused;
  Event<bool> Focused;
  Event<> LowMemory;
  Event<> BackPressed;
};

State& Get() {
  static State& state = *new State;
  return state;
}

fs::path UserDataFolder() {
  if (const char* folder = std::getenv("XDG_DATA_HOME"); folder != nullptr && *folder == '/') return folder;
  if (const char* home = std::getenv("HOME"); home != nullptr && *home == '/') return fs::path(home) / ".local/share";
  return fs::temp_directory_path();
}

void QuitOnSignals() {
  struct sigaction action{};
  action.sa_handler = [](int) { Application::Quit(); };
  // A second signal kills a process that hangs during shutdown.
  action.sa_flags = static_cast<int>(SA_RESETHAND) | SA_RESTART;
  for (int number : {SIGINT, SIGTERM}) sigaction(number, &action, nullptr);
}

}  // namespace

void Application::Start(ApplicationOptions options) {
  MainThread::Claim();
  State& state = Get();
  if (options.DataFolder.empty()) options.DataFolder = UserDataFolder() / options.ProductName;
  if (options.ContentFolder.empty()) options.ContentFolder = InstallFolder() / "content";
  options.DataFolder = fs::absolute(options.DataFolder).lexically_normal();
  options.ContentFolder = fs::absolute(options.ContentFolder).lexically_normal();
  if (fs::create_directories(options.DataFolder)) {
    fs::permissions(options.DataFolder, fs::perms::owner_all);  // contains the player's credentials
  }
  state.Options = std::move(options);
  state.AddedContentFolders.clear();
  state.HasEnded = false;
  isQuitting = false;
  QuitOnSignals();
}

const std::string& Application::ProductName() {
  return Get().Options.ProductName;
}
const std::string& Application::Version() {
  return Get().Options.Version;
}
const std::string& Application::Platform() {
  return Get().Options.Platform;
}
const fs::path& Application::DataFolder() {
  return Get().Options.DataFolder;
}
const fs::path& Application::ContentFolder() {
  return Get().Options.ContentFolder;
}

fs::path Application::InstallFolder() {
  std::error_code error;
  const fs::path program = fs::read_symlink("/proc/self/exe", error);
  return error ? fs::current_path() : program.parent_path().parent_path();
}

void Application::AddContentFolder(fs::path folder) {
  Get().AddedContentFolders.push_back(std::move(folder));
}

std::vector<fs::path> Application::ContentFolders() {
  std::vector<fs::path> folders = Get().AddedContentFolders;
  folders.insert(folders.begin(), ContentFolder());
  return folders;
}

bool Application::IsDevelopmentBuild() {
  return Get().Options.IsDevelopmentBuild;
}
void Application::SetDevelopmentBuild(bool isDevelopmentBuild) {
  Get().Options.IsDevelopmentBuild = isDevelopmentBuild;
}

void Application::Quit() noexcept {
  isQuitting = true;
}
bool Application::IsQuitting() noexcept {
  return isQuitting;
}

void Application::End() {
  State& state = Get();
  if (std::exchange(state.HasEnded, true)) return;
  isQuitting = true;
  state.Quitting.Invoke();
  Preferences::Save();
  SceneTree::DestroyAll();
  Sequences::Clear();
  Preferences::Save();  // values set during destruction
}

Event<>& Application::Quitting() {
  return Get().Quitting;
}
Event<bool>& Application::Paused() {
  return Get().Paused;
}
Event<bool>& Application::Focused() {
  return Get().Focused;
}
Event<>& Application::LowMemory() {
  return Get().LowMemory;
}
Event<>& Application::BackPressed() {
  return Get().BackPressed;
}

void Application::SetPaused(bool isPaused) {
  if (std::exchange(Get().IsPaused, isPaused) == isPaused) return;
  SceneTree::NotifyPause(isPaused);
  Get().Paused.Invoke(isPaused);
  if (isPaused) Preferences::Save();  // the OS may kill a paused app without notice
}

void Application::SetFocused(bool hasFocus) {
  if (std::exchange(Get().IsFocused, hasFocus) == hasFocus) return;
  SceneTree::NotifyFocus(hasFocus);
  Get().Focused.Invoke(hasFocus);
}

bool Application::IsPaused() {
  return Get().IsPaused;
}
bool Application::IsFocused() {
  return Get().IsFocused;
}

}  // namespace Engine
