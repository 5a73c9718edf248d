#pragma once

#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "game/flow/settings/LocalDataManager.h"
#include "tests/game/flow/GameFixture.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {

// The product's battle service over the live model. Server time stands still unless the test receives a "ts" or passes
// time.
class BattleLogicTest : public ModelTest {
 protected:
  BattleLogicTest();
  ~BattleLogicTest() override;

  void Pass(double seconds);  // advances the clock, a second a frame
  void SetTime(std::int64_t now) { Receive(R"({"ts":)" + std::to_string(now) + "}"); }
  std::shared_ptr<Battle> Fight(std::int64_t id = 11) { return Live->BattleLog->GetBattle(id); }

  std::shared_ptr<LocalDataManager> LocalData;
  PlainGame Offline{nullptr};  // its requests fail
  IBattleLogic* Logic = nullptr;
};

}  // namespace Zemlo
