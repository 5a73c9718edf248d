/*
 * Holds the two panels around a training battle: one states the damage goal beforehand, the other
 * reports that it is reached. Each fills its views from its config in OnSetup() and calls the
 * config's provider there, so the number is the one that holds when the panel is set up. The
 * second panel also decides what follows, through OnContinue().
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/tutorial/initial/panels/TutorialBoxMessageBattleGoalsConfig.h"
#include "game/tutorial/initial/panels/TutorialBoxMessageCompletedConfig.h"

namespace Zemlo {

// The goal of a training battle.
class TutorialBoxMessageBattleGoals : public ConfiguredPanel<TutorialBoxMessageBattleGoalsConfig> {
  friend struct TutorialBoxMessageBattleGoalsType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    _description->SetText(ClientStringsExt::Translate(config.MessageTranslationTag));
    _title->SetText(config.TrainingNo);
    // The training number serves twice, as the title's value and as the state of the numberplate,
    // so the switch needs a state for each number in use.
    _numberplateSwitch->SetState(config.TrainingNo);
    _goal->SetText(config.DamageToDealProvider ? config.DamageToDealProvider() : 0);
  }

  Ref<Label> _description;
  Ref<TextSetter> _goal;
  Ref<TextSetter> _title;
  Ref<MultiSwitch> _numberplateSwitch;
};

TYPE(TutorialBoxMessageBattleGoals, GamePanel) {
  Field("_description", &TutorialBoxMessageBattleGoals::_description);
  Field("_goal", &TutorialBoxMessageBattleGoals::_goal);
  Field("_title", &TutorialBoxMessageBattleGoals::_title);
  Field("_numberplateSwitch", &TutorialBoxMessageBattleGoals::_numberplateSwitch);
}

// Announces that the goal of a training battle is reached.
class TutorialBoxMessageCompleted : public ConfiguredPanel<TutorialBoxMessageCompletedConfig> {
  friend struct TutorialBoxMessageCompletedType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    _goal->SetText(config.DamageToDealProvider ? config.DamageToDealProvider() : 0);
    // The switch is registered as optional, so a template may come without it; hence the helper
    // rather than a direct call.
    SetStateSafe(_battleNoSwitch, config.BattleNo);
  }

  // Hands over to the config's callback, or to the main panel if there is none. Either way the
  // next step is started before this panel closes itself, so a callback must not rely on the panel
  // being gone.
  void OnContinue() {
    if (CurrentConfig().OnFinish) {
      CurrentConfig().OnFinish();
    } else {
      PanelsManager::Show(PanelType::Main);
    }
    Close();
  }

  Ref<TextSetter> _goal;
  Ref<MultiSwitch> _battleNoSwitch;
};

TYPE(TutorialBoxMessageCompleted, GamePanel) {
  Field("_goal", &TutorialBoxMessageCompleted::_goal);
  Field("_battleNoSwitch", &TutorialBoxMessageCompleted::_battleNoSwitch).Optional();
  Handler("OnContinue", &TutorialBoxMessageCompleted::OnContinue);
}

}  // namespace Zemlo
