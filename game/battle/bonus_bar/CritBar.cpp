#include "game/battle/bonus_bar/CritBar.h"

#include <cmath>

#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/model/DataProvider.h"
#include "game/model/Live.h"
#include "game/model/battle/BattleMove.h"

namespace Zemlo {

namespace {

// The server sends its time in whole seconds, so every answer moves the client's clock by up to a second. The cursor
// follows only larger corrections.
std::int64_t SteadyServerTime(std::optional<double>& sinceStartup) {
  const auto now = static_cast<double>(Live().ServerTimestamp.GetCurrentTimestampMilliseconds());
  const double running = Services::Core()->TimestampGenerator->GetMillisecondsFromStartupDouble();
  if (!sinceStartup || std::abs(now - running - *sinceStartup) >= 1000) sinceStartup = now - running;
  return std::llround(running + *sinceStartup);
}

}  // namespace

std::optional<CritBar> CritBar::OfLastRoll() {
  const auto& move = Live().BattleMove;
  const StaticData* data = DataProvider::CurrentStaticData();
  const auto init = move ? move->CritgameInit : nullptr;
  const auto settings = data == nullptr ? nullptr : data->GameSettings->SeasonCritGame.Value();
  if (!init || init->StartNanoSeconds == 0 || !settings || !(settings->AnimationTime > 0)) return {};
  return CritBar{init, settings, std::make_shared<CritGameResultModelAdapter>(),
                 [sinceStartup = std::optional<double>()]() mutable { return SteadyServerTime(sinceStartup); }};
}

const ICritBonusResultData* CritGameResultModelAdapter::Data() const {
  return Live().CritGame.get();
}

}  // namespace Zemlo
