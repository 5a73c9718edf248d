#pragma once

#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneTree.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {

// The core services plus a scene with manually stepped frames.
class SceneCoreTest : public CoreTest {
 protected:
  ~SceneCoreTest() override {
    SceneTree::DestroyAll();
    Sequences::Clear();
    Time::SetTimeScale(1);
  }
};

}  // namespace Halvik
