#include "game/battle/bonus_bar/CritBar.h"

#include "game/config/settings/StaticGameSettings.h"
#include "game/model/battle/BattleMove.h"

namespace Zemlo {

std::optional<CritBar> CritBar::OfLastRoll() {
  const Root* root = DataProvider::CurrentRoot();
  const StaticData* data = DataProvider::CurrentStaticData();
  const auto init = root == nullptr || !root->BattleMove ? nullptr : root->BattleMove->CritgameInit;
  const auto settings = data == nullptr ? nullptr : data->GameSettings->SeasonCritGame.Value();
  if (!init || init->StartNanoSeconds == 0 || !settings || !(settings->AnimationTime > 0)) return {};
  return CritBar{init, settings, std::make_shared<CritGameResultModelAdapter>(), [] {
                   const Root* current = DataProvider::CurrentRoot();
                   return current == nullptr ? 0 : current->ServerTimestamp.GetCurrentTimestampMilliseconds();
                 }};
}

const ICritBonusResultData* CritGameResultModelAdapter::Data() const {
  const Root* root = DataProvider::CurrentRoot();
  return root == nullptr ? nullptr : root->CritGame.get();
}

}  // namespace Zemlo
