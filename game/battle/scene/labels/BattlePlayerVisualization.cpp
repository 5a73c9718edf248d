/*
 * Fills the label of one fighter, or hides it when there is none. For the player's own label it
 * asks the shown IDelayedScore panel how many points are held back, and uses that amount for both
 * the score and the rank. The fighter id is stored even when the label is hidden, because
 * BattlePlayers matches labels to fighters by it.
 */
#include "game/battle/scene/labels/BattlePlayerVisualization.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "game/battle/scene/labels/IDelayedScore.h"
#include "game/flow/GameServices.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/panels/BattlePanels.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

TYPE(BattlePlayerVisualization, Component) {
  Field("_name", &BattlePlayerVisualization::_name);
  Field("_score", &BattlePlayerVisualization::_score).Optional();
  Field("_userAvatar", &BattlePlayerVisualization::_userAvatar).Optional();
  Field("_place", &BattlePlayerVisualization::_place).Optional();
  Field("_myHero", &BattlePlayerVisualization::_myHero).Optional();
  Field("_follower", &BattlePlayerVisualization::_follower).Optional();
}

namespace {

std::int32_t PlaceOf(const BattleData::Fighter& fighter, std::int64_t delayedScore) {
  // Without queries for the battle the rank is 0.
  BattleActionsBase* queries = QueriesOf(FindBattle(fighter.BattleId));
  return queries == nullptr ? 0 : queries->GetPlace(fighter.LineIndex, fighter.Id, delayedScore);
}

}  // namespace

void BattlePlayerVisualization::Setup(const std::optional<BattleData::Fighter>& fighter, bool /*initialSetup*/) {
  _fighterId = fighter ? fighter->Id : 0;
  Host().SetActive(fighter.has_value());
  if (!fighter) return;
  // A fighter with id 0 does not count as the player, even if MyPlayerId() is 0 too.
  const bool isMine = fighter->Id != 0 && fighter->Id == MyPlayerId();
  const auto* panel = isMine ? BattlePanels::FindShown<IDelayedScore>() : nullptr;
  const std::int64_t delayedScore = panel == nullptr ? 0 : panel->DelayedScore();
  if (isMine) {
    Services::Log()->Info(
        Format("Setup player score - score: {0}, delayedScore: {1}", fighter->CurrentScore, delayedScore));
  }
  _name->SetText(isMine ? MyPlayerName() : fighter->Name);
  // A score of 500 with 120 held back reads 380; with a score of 50 the result would be negative,
  // so 0 is shown.
  SafeSetText(_score, std::max<std::int64_t>(0, fighter->CurrentScore - delayedScore));
  if (_place) _place->SetText(PlaceOf(*fighter, delayedScore));
  SetStateSafe(_myHero, isMine);
  if (_userAvatar) _userAvatar->Setup(UserAvatarConfig(fighter->Id, false, true, true, false));
  // Drops the previous target, so a caller has to call SetupFollower after Setup and not before
  // it.
  SetupFollower(nullptr);
}

void BattlePlayerVisualization::SetupFollower(Ref<SceneObject> target) {
  if (_follower) _follower->Setup(std::move(target));
}

}  // namespace Zemlo
