#include "engine/ui/graphic/Image.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/home/battles/BattleLineCollectable.h"
#include "game/model/session/Setup.h"

// Views that each show one fact about a battle. Team 1 is on the left.

namespace Zemlo {

// The player's team: 1 on the left, 2 on the right, 0 if it is not in the battle.
class BattleSidesSwitch : public BattleCollectable {
  friend struct BattleSidesSwitchType;

  void Setup(const BattlePtr& battle, bool) override { _side->SetState(SideOf(battle)); }

  static int SideOf(const BattlePtr& battle) {
    if (!battle) return 0;
    BattleActionsBase* queries = battle->Actions();
    if (queries == nullptr) return 1;
    if (!queries->IsMyBattle()) return 0;
    return queries->IsMyTeamLeft() ? 1 : 2;
  }

  Ref<MultiSwitch> _side;
};

TYPE(BattleSidesSwitch, BattleCollectable) {
  Field("_side", &BattleSidesSwitch::_side);
}

// Shows who plays at home. The pictures are hidden if the server has not decided it.
class HomeAwaySidesSwitch : public BattleCollectable {
  friend struct HomeAwaySidesSwitchType;
  using IsHome = std::optional<bool>;

  void Setup(const BattlePtr& battle, bool) override {
    BattleActionsBase* queries = QueriesOf(battle);
    Show(queries == nullptr ? IsHome() : queries->IsTeam1HomeSide(), _team1Switch, _leftSide, _leftName);
    Show(queries == nullptr ? IsHome() : queries->IsTeam2HomeSide(), _team2Switch, _rightSide, _rightName);
  }

  void Show(IsHome isHome, BoolMultiSwitchProperty& isKnown, const Ref<Image>& picture, const Ref<MultiSwitch>& name) {
    isKnown = isHome.has_value();
    picture->SetSprite(!isHome ? nullptr : *isHome ? _home : _away);
    SetStateSafe(name, isHome.value_or(false));
  }

  BoolMultiSwitchProperty _team1Switch;
  BoolMultiSwitchProperty _team2Switch;
  Ref<Image> _leftSide;
  Ref<Image> _rightSide;
  Ref<MultiSwitch> _leftName;
  Ref<MultiSwitch> _rightName;
  std::shared_ptr<Sprite> _home;
  std::shared_ptr<Sprite> _away;
};

TYPE(HomeAwaySidesSwitch, BattleCollectable) {
  Field("_team1Switch", &HomeAwaySidesSwitch::_team1Switch);
  Field("_team2Switch", &HomeAwaySidesSwitch::_team2Switch);
  Field("_leftSide", &HomeAwaySidesSwitch::_leftSide);
  Field("_rightSide", &HomeAwaySidesSwitch::_rightSide);
  Field("_leftName", &HomeAwaySidesSwitch::_leftName).Optional();
  Field("_rightName", &HomeAwaySidesSwitch::_rightName).Optional();
  Field("_home", &HomeAwaySidesSwitch::_home);
  Field("_away", &HomeAwaySidesSwitch::_away);
}

// The state is the number of points that the line is worth.
class BattleLineSwitchByPoints : public BattleLineCollectable {
  friend struct BattleLineSwitchByPointsType;

  void SetupLine(const BattlePtr&, std::int32_t lineIndex, bool) override {
    _multiSwitch->SetState(PointsForLine(lineIndex));
  }

  Ref<MultiSwitch> _multiSwitch;
};

TYPE(BattleLineSwitchByPoints, BattleLineCollectable) {
  Field("_multiSwitch", &BattleLineSwitchByPoints::_multiSwitch);
}

}  // namespace Zemlo
