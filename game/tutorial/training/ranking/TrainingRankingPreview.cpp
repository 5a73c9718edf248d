/*
 * Shows the fighters of a training battle as markers on a bar, each placed by its share of the
 * goal. The first Refresh creates one marker for each fighter except the player, who has a fixed
 * one; later calls reuse them and update place, colour and position. Markers are handed out by
 * rank on each call, so one marker can stand for different fighters over time.
 */
#include "game/tutorial/training/ranking/TrainingRankingPreview.h"

#include <algorithm>

#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/tutorial/training/Trainings.h"

namespace Zemlo {

TYPE(TrainingRankingPreviewSlot, Component) {
  Field("_avatar", &TrainingRankingPreviewSlot::_avatar).Optional();
  Field("_place", &TrainingRankingPreviewSlot::_place);
  Field("_myHero", &TrainingRankingPreviewSlot::_myHero).Optional();
  Field("_fullColorMultiswitch", &TrainingRankingPreviewSlot::_fullColorMultiswitch).Optional();
  Field("_placeColorMultiswitch", &TrainingRankingPreviewSlot::_placeColorMultiswitch).Optional();
}
TYPE(TrainingRankingPreview, Component) {
  Field("_myPlayer", &TrainingRankingPreview::_myPlayer);
  Field("_otherPlayersRoot", &TrainingRankingPreview::_otherPlayersRoot);
  Field("_slots", &TrainingRankingPreview::_slots).ListOf<TrainingRankingPreviewSlot>();
}

void TrainingRankingPreviewSlot::Setup(std::int64_t playerId, std::int32_t place, bool fullColor) {
  constexpr std::int32_t OtherPlaces = 3;
  SetStateSafe(_fullColorMultiswitch, fullColor);
  if (_avatar) {
    _avatar->Setup(UserAvatarConfig(playerId, /*showLevel=*/false, /*showOnline=*/true, /*showCountryFlag=*/false,
                                    /*checkDivisionCap=*/false));
  }
  _place->SetText(std::to_string(place));
  // The zero check keeps a fighter without an id from passing as the player.
  const bool isMine = playerId != 0 && playerId == MyPlayerId();
  SetStateSafe(_myHero, isMine);
  // Puts the player's marker last among its siblings, after those of the other fighters.
  if (isMine) Host().SetAsLastSibling();
  // Places 1, 2 and 3 give states 0, 1 and 2; place 7 gives min(6, 3) = 3.
  SetStateSafe(_placeColorMultiswitch, std::min(place - 1, OtherPlaces));
}

void TrainingRankingPreviewSlot::Move(Vector2 position) {
  Host().Rect().SetAnchoredPosition(position);
}

void TrainingRankingPreview::Refresh(std::int64_t battleId, bool initialSetup) {
  const auto battle = Trainings::Get(battleId);
  // SetupOtherPlayer reads Goal without a check and relies on this one.
  if (!battle || !battle->Goal) {
    Services::Log()->Warning("Training data is null, wont initialize TrainingRankingPreview");
    return;
  }
  const BattleData::Fighters ranking = battle->GetCurrentRanking();
  if (ranking.empty()) {
    Services::Log()->Warning("Fighters data set is empty, wont initialize TrainingRankingPreview");
    return;
  }
  // A later refresh depends on the markers made here; without them each opponent is skipped with a
  // warning.
  if (initialSetup) {
    _otherPlayers.clear();
    _slots->RebuildSlots<TrainingRankingPreviewSlot>(
        static_cast<int>(ranking.size()) - 1,
        [this](TrainingRankingPreviewSlot& slot, int) { _otherPlayers.emplace_back(&slot); });
  }
  auto free = _otherPlayers.begin();
  // With four fighters and the player second, places 4, 3 and 1 take markers 0, 1 and 2.
  for (auto place = static_cast<std::int32_t>(ranking.size()); place > 0; --place) {  // the last one first
    const BattleData::Fighter& fighter = ranking[static_cast<std::size_t>(place - 1)];
    if (fighter.Id != 0 && fighter.Id == MyPlayerId()) {
      _myPlayer->Setup(fighter.Id, place, /*fullColor=*/true);
    } else if (free == _otherPlayers.end()) {
      Services::Log()->Warning("View index out of range, skipping fighter @ TrainingRankingPreview");
    } else {
      SetupOtherPlayer(**free++, fighter, *battle, place);
    }
  }
}

void TrainingRankingPreview::SetupOtherPlayer(TrainingRankingPreviewSlot& slot, const BattleData::Fighter& fighter,
                                              const TrainingData& battle, std::int32_t place) const {
  // With the player in place 2, fighters from place 3 down get the full colour.
  slot.Setup(fighter.Id, place, battle.GetMyTrainingPlace() < place);
  const std::int64_t goal =
      battle.Goal->Points != 0 ? battle.Goal->Points : std::max<std::int64_t>(fighter.CurrentScore, 1);
  const double share = static_cast<double>(fighter.CurrentScore) / static_cast<double>(goal);
  // On a bar 400 wide, 250 of 1000 points put the marker at x = 100.
  slot.Move({_otherPlayersRoot->Rect().Size().X * static_cast<float>(share), 0});
}

}  // namespace Zemlo
