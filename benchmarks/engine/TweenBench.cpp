/*
 * Times a frame step while 1,000 objects are being moved by tweens, against a loop that sets
 * positions on the same objects directly. The tweens are started once, before the comparison, and
 * both sides then work on them run after run.
 */
#include "benchmarks/Bench.h"
#include "engine/animation/Tween.h"
#include "engine/base/MainThread.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneTree.h"

namespace Engine {
namespace {

// One frame of 1,000 position tweens, compared with a loop that sets the same positions.
BENCH(Tweens, "tweens") {
  std::vector<SceneObject*> objects;
  for (int index = 0; index < 1'000; ++index) objects.push_back(&SceneObject::Create("object"));
  // The duration is so long that the tweens are still running when the measurement ends.
  for (SceneObject* object : objects) Tween::Position(*object, {1'000, 500}, 1e6f).SetEase(Ease::OutBack);
  float place = 0;
  Bench::Compare(name, [] { FrameLoop::Step(); }, {{"plain-loop", [&] {
                                                      // The place moves on in each run, so the setter gets
                                                      // a new position instead of the one it already has.
                                                      place += 0.01f;
                                                      for (SceneObject* object : objects)
                                                        object->Rect().SetAnchoredPosition({place, place / 2});
                                                    }}});
  SceneTree::DestroyAll();
  FrameLoop::Step();
}

}  // namespace
}  // namespace Engine
