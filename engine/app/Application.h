#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/scene/Event.h"

namespace Engine {

struct ApplicationOptions {
  std::string ProductName = "game";
  std::string Version = "1.0.0";
  std::string Platform = "Android";     // what the client says it runs on: half of the rules ask for it
  std::filesystem::path DataFolder;     // empty: in the user's own data folder, by product name
  std::filesystem::path ContentFolder;  // empty: "content" beside the program's folder

  // Takes --platform, --data and --content with their values out of the arguments and leaves the others. Throws when a
  // value is missing.
  void Take(std::vector<std::string>& arguments);
};

// The process as the game sees it. Everything here happens on the main thread.
class Application {
 public:
  // Before anything else: claims the main thread, makes the data folder, lets SIGINT and SIGTERM ask for the orderly
  // quit.
  static void Start(ApplicationOptions options = {});

  static const std::string& ProductName();
  static const std::string& Version();
  static const std::string& Platform();
  static const std::filesystem::path& DataFolder();  // absolute, exists
  static const std::filesystem::path& ContentFolder();

  // Asks for the end; the frame that is running is the last one. Safe in any thread and in a signal handler.
  static void Quit() noexcept;
  static bool IsQuitting() noexcept;
  // What follows the last frame: tells Quitting once, saves the preferences, then destroys the scene.
  static void End();

  // Notices, in the order of subscription. Components have hooks for pause and focus too.
  static Event<>& Quitting();
  static Event<bool>& Paused();
  static Event<bool>& Focused();
  static Event<>& LowMemory();
  static Event<>& BackPressed();

  // Told by the window, or by whatever stands for it; repeated states are told once.
  static void SetPaused(bool isPaused);
  static void SetFocused(bool hasFocus);
  static bool IsPaused();
  static bool IsFocused();
};

}  // namespace Engine
