#pragma once

#include "engine/frame/FrameLoop.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "game/config/rewards/Items.h"
#include "game/flow/EventData.h"
#include "game/flow/settings/LocalDataManager.h"
#include "services/platform/CredentialStore.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {

struct AnyView : ItemBase {
  void Setup(IItemConfig&) override {}
  bool IsValid(const IItemConfig&) const override { return true; }
};

// Counts the events of one type.
template <class TEvent>
struct Counter : Tracked, IEventListener<TEvent> {
  Counter() { Services::Core()->EventsHub->Subscribe<TEvent>(this); }
  void OnEvent(TEvent&) override { ++_count; }
  // Reading resets the count, so after three events two takes in a row give 3 and then 0.
  int Take() { return std::exchange(_count, 0); }

 private:
  int _count = 0;
};

// The live model with local settings and manually stepped frames. Server time starts at 1000.
class EconomyTest : public ModelTest {
 protected:
  EconomyTest() {
    SceneObject& host = SceneObject::Create("Services");
    Core->AddSceneService<ICoroutineRunner>(&host.AddComponent<CoroutineRunner>());
    host.AddComponent<Items>().Add(host.AddComponent<AnyView>());
  }
  ~EconomyTest() override {
    // The scene tree and the sequences are global and would otherwise carry over into the next
    // test.
    SceneTree::DestroyAll();
    Sequences::Clear();
  }

  // Receives a server frame and delivers the resulting events.
  void Play(std::string_view frame) {
    Receive(frame);
    Core->Tick();
  }
  // Ticks on both sides of the frame step, so that events raised by the step are delivered within
  // the same call.
  void Frame(double seconds = 0) {
    Clock->Step(seconds);
    Core->Tick();
    FrameLoop::Step(seconds);
    Core->Tick();
  }

  std::shared_ptr<DataProvider> Provider = std::make_shared<DataProvider>(Live, Data);
  std::shared_ptr<LocalDataManager> Local = std::make_shared<LocalDataManager>(
      Core->Logger, JsonFileLocalDataStorage::Create(*Core, LocalDataManager::StorePrefix, LocalDataManager::StorePath),
      std::make_shared<CredentialStore>(Storage, Folder / "key"), Core->EventsHub);
};

}  // namespace Zemlo
