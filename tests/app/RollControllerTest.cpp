/*
 * Checks that the multiplier is 1 while no table is configured and follows the table once a
 * settings line has been read, with the same controller used before and after.
 */
#include "app/live/RollController.h"
#include "framework/data/Json.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "tests/framework/core/CoreFixture.h"

namespace Wavecrest {
namespace {

using RollControllerTest = CoreTest;

TEST_F(RollControllerTest, RollsSinglyWhileTheMultiplierSettingIsMissing) {
  const auto data = std::make_shared<DataProvider>(Json::Deserialize<Root>(R"({"player":{"id":1,"en":50}})"),
                                                   std::make_shared<StaticData>());
  Core->AddService(data);
  RollController rolls;
  rolls.ChooseNextMultiplier();
  EXPECT_EQ(rolls.Multiplier(), 1);

  // The player's 50 meets the second number of [5,50] but not that of [10,100], so 5 is the
  // largest multiplier within reach.
  data->StaticData->GameSettings->ProcessLine("roll_multiplier_req_energy_v2,[[1,0],[5,50],[10,100]]");
  rolls.ChooseNextMultiplier();
  EXPECT_EQ(rolls.Multiplier(), 5);
}

}  // namespace
}  // namespace Wavecrest
