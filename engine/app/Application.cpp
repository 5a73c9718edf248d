/*
 * Holds the process-wide options, the pause and focus state and the lifecycle events, and drives
 * start and shutdown. Start completes the options, creates the data folder and installs signal
 * handlers; Quit merely raises an atomic flag that IsQuitting reports, and End does the actual
 * teardown. Apart from that flag, all state sits in one ApplicationState reached through OwnState
 * without locks. Pause and focus changes go to the scene first and to event listeners second.
 */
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

// Kept outside ApplicationState so that a signal handler never has to enter OwnState, whose first
// call allocates memory.
std::atomic<bool> isQuitting{false};
static_assert(std::atomic<bool>::is_always_lock_free, "signal handlers write it");

struct ApplicationState {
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

// Allocated once and never freed, so the state and its events remain usable by static destructors
// at exit.
ApplicationState& OwnState() {
  static ApplicationState& state = *new ApplicationState;
  return state;
}

// Relative values are ignored. With XDG_DATA_HOME unset and HOME set to /home/player the result is
// /home/player/.local/share; if neither is usable, it is the temporary folder.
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
  for (int number : {SIGHUP, SIGINT, SIGTERM}) {
    struct sigaction before{};
    // A null new action only queries the current one.
    sigaction(number, nullptr, &before);
    if (before.sa_handler != SIG_IGN) sigaction(number, &action, nullptr);  // nohup ignores the first
  }
}

}  // namespace

void Application::Start(ApplicationOptions options) {
  MainThread::Claim();
  ApplicationState& state = OwnState();
  if (options.DataFolder.empty()) options.DataFolder = UserDataFolder() / options.ProductName;
  if (options.ContentFolder.empty()) options.ContentFolder = InstallFolder() / "content";
  // Made absolute here so that a later change of the working directory does not move either
  // folder.
  options.DataFolder = fs::absolute(options.DataFolder).lexically_normal();
  options.ContentFolder = fs::absolute(options.ContentFolder).lexically_normal();
  // True only if the folder was newly created, so an existing one keeps the permissions it has.
  if (fs::create_directories(options.DataFolder)) {
    fs::permissions(options.DataFolder, fs::perms::owner_all);  // contains the player's credentials
  }
  state.Options = std::move(options);
  state.AddedContentFolders.clear();
  // Resetting both flags lets a process call Start again after End. Listeners and the pause and
  // focus state carry over.
  state.HasEnded = false;
  isQuitting = false;
  QuitOnSignals();
}

const std::string& Application::ProductName() {
  return OwnState().Options.ProductName;
}
const std::string& Application::Version() {
  return OwnState().Options.Version;
}
const std::string& Application::Platform() {
  return OwnState().Options.Platform;
}
const fs::path& Application::DataFolder() {
  return OwnState().Options.DataFolder;
}
const fs::path& Application::ContentFolder() {
  return OwnState().Options.ContentFolder;
}

fs::path Application::InstallFolder() {
  std::error_code error;
  // The link names the running executable: /opt/game/bin/game gives /opt/game. If it cannot be
  // read, the working directory is used instead.
  const fs::path program = fs::read_symlink("/proc/self/exe", error);
  return error ? fs::current_path() : program.parent_path().parent_path();
}

void Application::AddContentFolder(fs::path folder) {
  OwnState().AddedContentFolders.push_back(std::move(folder));
}

std::vector<fs::path> Application::ContentFolders() {
  std::vector<fs::path> folders = OwnState().AddedContentFolders;
  folders.insert(folders.begin(), ContentFolder());
  return folders;
}

bool Application::IsDevelopmentBuild() {
  return OwnState().Options.IsDevelopmentBuild;
}
void Application::SetDevelopmentBuild(bool isDevelopmentBuild) {
  OwnState().Options.IsDevelopmentBuild = isDevelopmentBuild;
}

void Application::Quit() noexcept {
  isQuitting = true;
}
bool Application::IsQuitting() noexcept {
  return isQuitting;
}

void Application::End() {
  ApplicationState& state = OwnState();
  // A repeated call returns here, including one made by a Quitting listener, until Start clears
  // the flag.
  if (std::exchange(state.HasEnded, true)) return;
  isQuitting = true;
  state.Quitting.Invoke();
  // Saved before the scene is torn down, so that what Quitting listeners set is written even if
  // destruction fails.
  Preferences::Save();
  SceneTree::DestroyAll();
  Sequences::Clear();
  Preferences::Save();  // values set during destruction
}

Event<>& Application::Quitting() {
  return OwnState().Quitting;
}
Event<bool>& Application::Paused() {
  return OwnState().Paused;
}
Event<bool>& Application::Focused() {
  return OwnState().Focused;
}
Event<>& Application::LowMemory() {
  return OwnState().LowMemory;
}
Event<>& Application::BackPressed() {
  return OwnState().BackPressed;
}

void Application::SetPaused(bool isPaused) {
  // The new value is stored before anyone is told, so hooks and listeners that ask IsPaused
  // already see it, and a nested call with the same value ends here.
  if (std::exchange(OwnState().IsPaused, isPaused) == isPaused) return;
  SceneTree::NotifyPause(isPaused);
  OwnState().Paused.Invoke(isPaused);
  if (isPaused) Preferences::Save();  // the OS may kill a paused app without notice
}

void Application::SetFocused(bool hasFocus) {
  if (std::exchange(OwnState().IsFocused, hasFocus) == hasFocus) return;
  SceneTree::NotifyFocus(hasFocus);
  OwnState().Focused.Invoke(hasFocus);
}

bool Application::IsPaused() {
  return OwnState().IsPaused;
}
bool Application::IsFocused() {
  return OwnState().IsFocused;
}

}  // namespace Engine
