#include "framework/ui/base/TextSetter.h"
#include "game/battle/logic/PenaltyWindow.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/BattleLineCollectable.h"
#include "game/home/battles/BattleSlots.h"
#include "game/shell/heroes/HeroFigure.h"

// Views that each show one fact about a line or a hero.

namespace Zemlo {

// The name of the player who scores the line's goal. It waits until the player's own roll has been shown.
class BattleGoalScorer : public BattleLineCollectable {
  friend struct BattleGoalScorerType;

  void SetupLine(const BattlePtr&, std::int32_t, bool) override { Refresh(); }
  void OnDelayedScoreChanged() override { Refresh(); }

  void Refresh() {
    if (DelayedScore() > 0) return;
    const BattlePtr& battle = CurrentBattle();
    auto* queries = QueriesOf<BattleActions>(battle);
    const auto scorer =
        queries == nullptr ? nullptr : SeasonBattleActionsExtensions::GetGoalScorer(*queries, LineIndex().value_or(0));
    const std::string name = scorer ? PlayerText(scorer->Name()) : "";
    for (const Ref<TextSetter>& label : _textSetter) label->SetText(name);
  }

  std::vector<Ref<TextSetter>> _textSetter;
};

TYPE(BattleGoalScorer, BattleLineCollectable) {
  Field("_textSetter", &BattleGoalScorer::_textSetter);
}

// 1 once the leading guild has won the line's points.
class BattleLineIsGoalSwitch : public BattleLineCollectable {
  friend struct BattleLineIsGoalSwitchType;

  void SetupLine(const BattlePtr& battle, std::int32_t lineIndex, bool) override {
    BattleActionsBase* queries = QueriesOf(battle);
    bool isGoal = false;
    if (queries != nullptr) {
      const BattleActionsBase::Score score = queries->GetLineScore(lineIndex);
      const std::int64_t leader = score.Team1 > score.Team2 ? queries->GetTeam1Id(true) : queries->GetTeam2Id(true);
      isGoal = queries->GetResultForLine(leader, lineIndex) > 0;
    }
    _switch->SetState(isGoal);
  }

  Ref<MultiSwitch> _switch;
};

TYPE(BattleLineIsGoalSwitch, BattleLineCollectable) {
  Field("_switch", &BattleLineIsGoalSwitch::_switch);
}

// The base of views that show one fact about a hero's fighter.
class BattleHeroWidget : public Collectable {
 protected:
  virtual void Show(const std::optional<BattleData::Fighter>& fighter) = 0;

 private:
  friend struct BattleHeroWidgetType;

  void OnPropertyChanged(Ref<PropertyBase> property) {
    if (const auto* fighter = dynamic_cast<BattleDataFighterProperty*>(property.Get())) Show(fighter->Value());
  }
};

TYPE(BattleHeroWidget, Collectable) {
  Handler("OnPropertyChanged", &BattleHeroWidget::OnPropertyChanged);
}

// 1 if the player's team plays from right to left.
class BattleHeroSideSwitch : public BattleHeroWidget {
  friend struct BattleHeroSideSwitchType;

  void Show(const std::optional<BattleData::Fighter>& fighter) override {
    BattleActionsBase* queries = fighter ? QueriesOf(FindBattle(fighter->BattleId)) : nullptr;
    const bool isMine = queries != nullptr && queries->IsMyBattle();
    _switchSide->SetState(isMine && !queries->IsMyTeamLeft());
  }

  Ref<MultiSwitch> _switchSide;
};

TYPE(BattleHeroSideSwitch, BattleHeroWidget) {
  Field("_switchSide", &BattleHeroSideSwitch::_switchSide);
}

// Dresses a hero for its team, which plays towards the other goal in state 1.
class MultiSwitchHeroSide : public BasicMultiSwitch {
  friend struct MultiSwitchHeroSideType;

  void SetStateInternal(int, int state, MultiSwitchAnimationMode) override {
    _figure->SetTeam(_team);
    _figure->SetDirection((_team == 1) == (state == 1) ? HeroDirection::Right : HeroDirection::Left);
  }

  Ref<HeroFigure> _figure;
  int _team = 0;
};

TYPE(MultiSwitchHeroSide, BasicMultiSwitch) {
  Field("_figure", &MultiSwitchHeroSide::_figure);
  Field("_team", &MultiSwitchHeroSide::_team);
}

// The points that the fighter has just won. It keeps the last ones.
class ScoreDiffLabel : public BattleHeroWidget {
  friend struct ScoreDiffLabelType;

  void Show(const std::optional<BattleData::Fighter>& fighter) override {
    if (fighter && fighter->ScoreDiff() > 0) _label->SetText(fighter->ScoreDiff());
  }

  Ref<TextSetter> _label;
};

TYPE(ScoreDiffLabel, BattleHeroWidget) {
  Field("_label", &ScoreDiffLabel::_label);
}

// Draws the player's own hero on top of the others.
class TutorialHeroSorting : public BattleHeroWidget {
  friend struct TutorialHeroSortingType;

  void Show(const std::optional<BattleData::Fighter>& fighter) override {
    if (fighter && fighter->Id != 0 && fighter->Id == MyPlayerId()) _mainTransform->SetAsLastSibling();
  }

  Ref<SceneObject> _mainTransform;
};

TYPE(TutorialHeroSorting, BattleHeroWidget) {
  Field("_mainTransform", &TutorialHeroSorting::_mainTransform);
}

// Shows the home screen's finished battles only if there are any.
class FinishedBattleSlotsRequirement : public BattleSlotsRequirement {
 public:
  bool IsMet(const std::vector<std::shared_ptr<Battle>>& battles) const override { return !battles.empty(); }
};

TYPE(FinishedBattleSlotsRequirement, BattleSlotsRequirement) {}

}  // namespace Zemlo
