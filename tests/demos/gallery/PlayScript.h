/*
 * Runs a script line by line in the test's own process, with a hidden window if none is shown yet.
 * Nothing moves between frames, so both a wait and an unfinished command call runFrame again and
 * again. The caller's function must therefore advance whatever the commands wait for.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/driver/DriverCommands.h"
#include "engine/driver/Script.h"
#include "engine/frame/Time.h"
#include "engine/ui/Screen.h"

namespace Engine {

// Plays DriverCommands and "wait SECONDS" in this process, and fails the test if one of them fails.
inline void PlayScript(const std::string& script, const std::filesystem::path& pictures,
                       const std::function<void()>& runFrame) {
  if (Screen::CurrentWindow() == nullptr) {
    const Vector2 size = Screen::Size();
    Screen::Show(Window::OpenHidden({.Width = static_cast<int>(size.X), .Height = static_cast<int>(size.Y)}));
  }
  runFrame();
  for (const ScriptLine& line : ReadScript(script)) {
    if (line.Words.front() == "wait" && line.Words.size() == 2) {
      for (const double end = Time::UnscaledNow() + std::stod(line.Words[1]); Time::UnscaledNow() < end;) runFrame();
      continue;
    }
    const auto result = DriverCommands::Run(line.Words, pictures);
    while (!result->IsDone) runFrame();
    // ASSERT leaves just this function: the rest of the script is skipped, but the caller goes on
    // to its own checks.
    ASSERT_FALSE(result->HasFailed) << "line " << line.Number << ": " << result->Text;
  }
}

}  // namespace Engine
