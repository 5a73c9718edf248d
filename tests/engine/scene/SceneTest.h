#pragma once

#include <string>

#include <gtest/gtest.h>

#include "engine/base/Console.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneTree.h"

namespace Engine {

// Fixture for tests that use the scene. Captures console output and clears the scene afterwards.
class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    Console::SetTerminalLevel(LogType::Exception);
    Console::SetListeners(
        [this](const ConsoleMessage& message) { Written += message.Text + " [" + message.Context + "]\n"; }, {});
  }
  ~SceneTest() override {
    SceneTree::DestroyAll();
    Sequences::Clear();
    Time::SetTimeScale(1);
    Console::SetListeners({}, {});
    Console::SetTerminalLevel(LogType::Log);
  }

  std::string Written;
};

}  // namespace Engine
