/*
 * Applies the colours of a battle's two teams to two groups of switches, with the teams found
 * through a battle or a gift.
 */
#include "game/home/battles/TeamColors.h"

#include "game/model/battle/BattleGifts.h"
#include "game/shell/binding/PlayerProperties.h"

namespace Zemlo {

TYPE(TeamColors, BattleCollectable) {
  Field("_left", &TeamColors::_left);
  Field("_right", &TeamColors::_right);
}

void TeamColors::Show(const BattleTeams& teams) {
  for (const Ref<MultiSwitch>& part : _left) SetStateSafe(part, teams.Left.Color);
  for (const Ref<MultiSwitch>& part : _right) SetStateSafe(part, teams.Right.Color);
}

void TeamColors::Setup(const BattlePtr& battle, bool) {
  // Without a battle id nothing is painted, so colours set through a gift or Show remain.
  if (BattleId()) Show(TeamsOf(battle));
}

void TeamColors::OnPropertyChanged(Ref<PropertyBase> property) {
  BattleCollectable::OnPropertyChanged(property);
  // Other kinds of property fail the cast and are left to the base class.
  if (const auto* gift = dynamic_cast<GiftIdProperty*>(property.Get())) Show(TeamsOf(FindGift(gift->Value()).get()));
}

}  // namespace Zemlo
