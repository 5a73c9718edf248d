/*
 * Builds the environment the model tests run in: a live Root, static data, a controllable tutorial
 * flag and a warehouse that merges parsed frames into that Root. A test calls Receive with JSON
 * and then reads Live, while derived fixtures can override OnUpdate and OnAnswer to watch the
 * steps in between. IdsOf turns a record list into a short string, so that order and content are
 * checked together.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"
#include "framework/net/GameDataWarehouse.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/config/texts/ClientStrings.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/session/Tutorial.h"
#include "tests/framework/core/CoreFixture.h"
#include "tests/game/model/NeutralBattleLogic.h"

namespace Zemlo {

// The model reads this through the ITutorialState service, so a test can flip IsActive between two
// calls on Live.
struct FakeTutorialState : ITutorialState {
  bool IsAnyTutorialActive() const override { return IsActive; }
  bool IsActive = false;
};

// The live model with the real parser and merge. Tests feed it server messages.
class ModelTest : public CoreTest {
 protected:
  ModelTest() {
    Core->AddService<DataProvider>(std::make_shared<DataProvider>(Live, Data));
    Core->AddService<ITutorialState>(Tutorial);
    Core->AddService<IBattleLogic>(std::make_shared<NeutralBattleLogic>());
    // The callbacks call virtual methods through this. They reach a derived fixture's overrides
    // once construction is over, which is when Receive first runs. The cast to Root relies on
    // Parser below creating Root objects.
    Warehouse->Initialize(
        Core->Logger, [this](const NetworkResponseArrived& answer) { OnAnswer(answer); },
        [this](auto& update, auto&) { OnUpdate(static_cast<Root&>(update)); }, Live);
    Logged();
  }

  // Parses and merges one server frame.
  void Receive(std::string_view frame) {
    // Runs both steps at once, so tests can read the merged state as soon as this returns. It does
    // not tick Core, so a test that waits for hub events must do that itself.
    Warehouse->OnNetworkDataReceived(Parser.Parse(frame));
    Warehouse->Tick();
  }
  // Takes one settings line with name and value separated by a comma, such as
  // "group_chat_messages,true".
  void Set(std::string_view setting) { Data->GameSettings->ProcessLine(setting); }

  virtual void OnUpdate(Root&) {}
  virtual void OnAnswer(const NetworkResponseArrived&) {}

  std::shared_ptr<Root> Live = std::make_shared<Root>();
  std::shared_ptr<StaticData> Data = std::make_shared<StaticData>();
  std::shared_ptr<FakeTutorialState> Tutorial = std::make_shared<FakeTutorialState>();
  std::shared_ptr<GameDataWarehouse> Warehouse = std::make_shared<GameDataWarehouse>();
  DataParser Parser{Core->Logger, [](std::string_view json) { return Json::Deserialize<Root>(json); }};
};

// Returns the records' ids, separated by spaces.
template <class T>
std::string IdsOf(const T& records) {
  std::string ids;
  for (const auto& record : records) {
    std::int64_t id;
    // Some records wrap their id in a field with Value(), others hold a plain integer. The choice
    // is made at compile time, so the branch that does not fit the record type is never
    // instantiated.
    if constexpr (requires { record->Id.Value(); }) {
      id = record->Id.Value();
    } else {
      id = record->Id;
    }
    ids += (ids.empty() ? "" : " ") + std::to_string(id);
  }
  return ids;
}

}  // namespace Zemlo
