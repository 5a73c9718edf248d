/*
 * Holds what the mini-games share: the choice of the pitch layout, the player's avatar and name,
 * an overlap test against the moving object and the handover of the ball. A subclass that
 * overrides OnSetup has to call this one, or no layout is chosen.
 */
#include "game/battle/crit/minigames/CritMiniGame.h"

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Live.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

TYPE(CritMiniGame, CritAttackPanelBase) {
  Field("_resultSwitch", &CritMiniGame::ResultSwitch);
  Field("_moveTarget", &CritMiniGame::MoveTarget);
  Field("_playerName", &CritMiniGame::_playerName);
  Field("_player", &CritMiniGame::Avatar);
  Field("_viewSettings", &CritMiniGame::ViewSettings);
  Field("_ballRolling", &CritMiniGame::BallRolling);
}

void CritMiniGame::OnSetup(const CritAttackConfig& config) {
  ViewSettings->Init(config.BattleId.value_or(0), Type());
  Avatar->Setup(UserAvatarConfig(MyPlayerId(), /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
  _playerName->SetText(PlayerText(MyPlayerName()));
}

bool CritMiniGame::Reaches(const SceneObject* place) const {
  // Overlapping is enough. A null place, such as the win area of a layout without one, is never
  // reached.
  return place != nullptr && RectTransformExtensions::Overlaps(*place, *MoveTarget);
}

void CritMiniGame::GiveBallTo(const SceneObject& taker, bool instant) {
  if (const auto* taking = taker.GetComponent<BallTaking>()) taking->Take(instant);
}

}  // namespace Zemlo
