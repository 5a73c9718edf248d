#pragma once

#include <gtest/gtest.h>

#include "engine/scene/SceneObject.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {

// The core services plus a coroutine runner.
class RunnerTest : public SceneCoreTest {
 protected:
  RunnerTest() { AddRunner(); }
  void AddRunner() { Core->AddSceneService<ICoroutineRunner>(&_runner); }

  // Runs frames until the promise settles.
  template <class T>
  void Await(const Promise<T>& promise) {
    for (int frame = 0; promise.IsPending() && frame < 1000; ++frame) {
      Core->Tick();
      FrameLoop::Step();
    }
    ASSERT_FALSE(promise.IsPending());
  }

 private:
  CoroutineRunner& _runner = SceneObject::Create("runner").AddComponent<CoroutineRunner>();
};

}  // namespace Halvik
