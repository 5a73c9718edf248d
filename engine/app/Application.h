#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/scene/Event.h"

namespace Engine {

struct ApplicationOptions {
  std::string ProductName = "game";
  std::string Version = "1.0.0";
  std::string Platform = "Android";     // the platform reported by the client; many rules depend on it
  std::filesystem::path DataFolder;     // default: a folder named after the product in the user's data folder
  std::filesystem::path ContentFolder;  // default: "content" next to the executable's folder
  bool IsDevelopmentBuild = false;
};

// Process-wide state and lifecycle events. Main thread only.
class Application {
 public:
  // Call first. Claims the main thread, creates the data folder and makes SIGINT and SIGTERM request a clean exit.
  static void Start(ApplicationOptions options = {});

  static const std::string& ProductName();
  static const std::string& Version();
  static const std::string& Platform();
  static const std::filesystem::path& DataFolder();  // absolute, exists
  static const std::filesystem::path& ContentFolder();
  // The parent of the folder that holds the executable.
  static std::filesystem::path InstallFolder();
  // Adds a folder with a program's own templates and animations, until the next Start. Call it before loading any.
  static void AddContentFolder(std::filesystem::path folder);
  // ContentFolder, followed by the added folders.
  static std::vector<std::filesystem::path> ContentFolders();

  // Development builds have developer tools and console commands; production builds do not. Set it before the first
  // scene opens.
  static bool IsDevelopmentBuild();
  static void SetDevelopmentBuild(bool isDevelopmentBuild);

  // Requests an exit after the current frame. Safe to call from any thread or a signal handler.
  static void Quit() noexcept;
  static bool IsQuitting() noexcept;
  // Call after the last frame. Raises Quitting once, saves the preferences and destroys the scene.
  static void End();

  // Listeners run in subscription order. Components also have pause and focus hooks.
  static Event<>& Quitting();
  static Event<bool>& Paused();
  static Event<bool>& Focused();
  static Event<>& LowMemory();
  static Event<>& BackPressed();

  // Called by the window or its substitute. Listeners are notified only when the state changes.
  static void SetPaused(bool isPaused);
  static void SetFocused(bool hasFocus);
  static bool IsPaused();
  static bool IsFocused();
};

}  // namespace Engine
