/*
 * Sets the colour state of each line and loads the season's picture behind the battle. On a battle
 * change the controller works out the state of the lines and then schedules the nearest start or
 * end still ahead, so that colours can follow the time without new battle data. The loader is
 * separate and ignores battle changes.
 */
#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/flow/seasons/SeasonPictures.h"
#include "game/home/preview/lines/BattlePreviewBackgroundLoader.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/league/Season.h"

namespace Zemlo {

// Colours each line of the location by its state.
class BattlePreviewBackgroundController : public BattleCollectable {
  friend struct BattlePreviewBackgroundControllerType;

  // A line is won if the blue team has won it. In a battle of others, that is the one on the left.
  enum class LineStatus { Skirmish = 0, Lost = 1, Won = 2, Ongoing = 3 };

  void Setup(const BattlePtr& battle, bool) override {
    BattleActionsBase* queries = QueriesOf(battle);
    if (queries == nullptr) return;
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    // Limited by both counts, as there may be more or fewer switches than the battle has lines.
    const std::size_t count = std::min(_lineSwitches.size(), static_cast<std::size_t>(battle->LinesCount.Value()));
    for (std::size_t line = 0; line < count; ++line) {
      SetStateSafe(_lineSwitches[line], StatusOf(*queries, static_cast<std::int32_t>(line), now));
    }
    // Each line changes its colour when it starts and when it ends.
    std::int64_t next = std::numeric_limits<std::int64_t>::max();
    for (std::size_t line = 0; line < count; ++line) {
      const auto span = queries->GetLineTimestamps(static_cast<std::int32_t>(line));
      // Keeps the nearest moment ahead: with lines from 100 to 200 and from 200 to 300, time 150
      // gives 200. Once the lines have all ended, next keeps its maximum and nothing is scheduled.
      if (span.Start > now) next = std::min(next, span.Start);
      if (span.End > now) next = std::min(next, span.End);
    }
    if (next != std::numeric_limits<std::int64_t>::max()) Schedule(_nextChange, next);
  }

  // The score is asked for only after the line has ended; before that the times alone decide.
  static LineStatus StatusOf(BattleActionsBase& queries, std::int32_t line, std::int64_t now) {
    const auto span = queries.GetLineTimestamps(line);
    if (now < span.End) return now < span.Start ? LineStatus::Ongoing : LineStatus::Skirmish;
    const auto score = queries.GetLineScore(line);
    const bool isBlueLeft = queries.GetBattleTeams().Left.Color == TeamColor::Blue;
    // A draw counts as Lost whichever side blue is on.
    return (isBlueLeft ? score.Team1 > score.Team2 : score.Team2 > score.Team1) ? LineStatus::Won : LineStatus::Lost;
  }

  std::vector<Ref<MultiSwitch>> _lineSwitches;  // by line index
  Moment _nextChange;
};

TYPE(BattlePreviewBackgroundController, BattleCollectable) {
  Field("_lineSwitches", &BattlePreviewBackgroundController::_lineSwitches);
}

TYPE(BattlePreviewBackgroundLoader, BattleCollectable) {
  Field("_loader", &BattlePreviewBackgroundLoader::_loader);
}

std::uint64_t BattlePreviewBackgroundLoader::GetAssetId() {
  return SeasonPicture(&StaticSeasonBackground::BattlePreviewLocation);
}

void BattlePreviewBackgroundLoader::Load() {
  if (const std::uint64_t id = GetAssetId(); id != 0) _loader->Load({id});
}

}  // namespace Zemlo
