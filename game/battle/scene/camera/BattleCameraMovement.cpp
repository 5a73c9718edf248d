/*
 * Holds two ways to pan a location with a battle line: by the scores of both teams, or by the rank
 * of the player. The base class calls Refresh when a line is set up, a location loads or the
 * delayed score changes, and both versions end in Move. If the battle data or the location is not
 * there yet, they return and rely on a later Refresh.
 */
#include "game/battle/scene/camera/CameraMovement.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// Follows the score of the line.
class BattleCameraMovement : public CameraMovement {
  // Drops the jump that the base class requests for a new location; here only a line set up with
  // init asks for one.
  void ClearCache() override {}

  void Refresh() override {
    const BattlePtr& battle = CurrentBattle();
    if (!battle || CurrentLocation() == nullptr) return;
    const CameraMovementSettings* settings = CurrentLocation()->CameraSettings();
    if (settings == nullptr) {
      Services::Log()->Warning("missing CameraMovementSettings");
      return;
    }
    BattleActionsBase::Score score;
    bool isSkirmish = false;
    if (BattleActionsBase* queries = QueriesOf(battle)) {
      score = queries->GetLineScore(LineIndex().value_or(0));
      // The delayed score is taken from the player's own team: 500 to 300 with 100 delayed on the
      // left is placed as 400 to 300.
      const bool isMyTeamFirst = queries->IsMyTeamLeft();
      (isMyTeamFirst ? score.Team1 : score.Team2) -= DelayedScore();
      isSkirmish = queries->IsSkirmishModeActive(GameServices::GetCurrentTimestamp());
    }
    Move(*settings->MoveTarget(), settings->GetPosition(score.Team1, score.Team2, isSkirmish), settings->Duration());
  }
};

TYPE(BattleCameraMovement, CameraMovement) {}

// Keeps the player's own place in the centre.
class BossEventCameraMovement : public CameraMovement {
  friend struct BossEventCameraMovementType;

  void Refresh() override {
    BattleActionsBase* queries = QueriesOf(CurrentBattle());
    if (queries == nullptr || CurrentLocation() == nullptr) return;
    const std::int32_t place = queries->GetPlace(LineIndex().value_or(0), MyPlayerId(), DelayedScore());
    const auto positions = CurrentLocation()->GetPositions().Team1;
    // Places count from 1, so place 3 reads positions[2]. A place outside the list leaves the
    // camera where it is.
    if (place < 1 || place > std::ssize(positions)) return;
    const Ref<SceneObject>& mine = positions[static_cast<std::size_t>(place - 1)];
    if (mine) Move(*_settings->MoveTarget(), -mine->Rect().AnchoredPosition().X, _settings->Duration());
  }

  Ref<CameraMovementSettings> _settings;
};

TYPE(BossEventCameraMovement, CameraMovement) {
  Field("_settings", &BossEventCameraMovement::_settings);
}

}  // namespace Zemlo
