/*
 * Small widgets that a crit template can carry to announce the hit, play its sound and mark the
 * ball. The label and the sounds get their data from properties: OnPropertyChanged receives a
 * property of any kind and picks out its own by a cast. The ball's switch asks the settings
 * instead, each time it is enabled.
 */
#include "framework/audio/PlayAudio.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/crit/presentation/CritTypeProperty.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/contracts/PanelType.h"
#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"

namespace Zemlo {

// Announces the kind of a critical hit.
class CritRewardPresenterLabel : public Collectable {
  friend struct CritRewardPresenterLabelType;

  void OnPropertyChanged(Ref<PropertyBase> property) {
    const auto* type = dynamic_cast<CritTypeProperty*>(property.Get());
    // A property of another kind is ignored.
    if (type == nullptr) return;
    // For any other panel type, both labels keep the text that they have.
    if (type->Value() == PanelType::CritAttack) ShowTags("T_CRIT_ATTACK_PASS_1", "T_CRIT_ATTACK_PASS_2");
    if (type->Value() == VuderiPanelType::TutorialCritPenalty) {
      ShowTags("T_CRIT_ATTACK_PENALTY_1", "T_CRIT_ATTACK_PENALTY_2");
    }
  }
  void ShowTags(std::string first, std::string second) {
    _label1->ShowTag(std::move(first));
    _label2->ShowTag(std::move(second));
  }

  Ref<TextSetter> _label1;
  Ref<TextSetter> _label2;
};

TYPE(CritRewardPresenterLabel, Collectable) {
  Field("_label1", &CritRewardPresenterLabel::_label1);
  Field("_label2", &CritRewardPresenterLabel::_label2);
  Handler("OnPropertyChanged", &CritRewardPresenterLabel::OnPropertyChanged);
}

// The sound of an attack that lands or is blocked. The attack's clip calls AttackTriggered.
class VuderiCritSounds : public Collectable {
  friend struct VuderiCritSoundsType;

  void OnPropertyChanged(Ref<PropertyBase> property) {
    // Keeps the shared config and not just the flag, because PenaltyShotPanel writes Blocked when
    // the line has been counted, long after the config was set.
    if (const auto* config = dynamic_cast<CritAttackConfigProperty*>(property.Get())) _config = config->Value();
  }
  void AttackTriggered() {
    // Read at the moment of the hit. Without a config or a result, the attack counts as one that
    // lands.
    const bool isBlocked = _config && _config->CritResult && _config->CritResult->Blocked == 1;
    (isBlocked ? _unsuccess : _success)->Play();
  }

  Ref<PlayAudio> _success;
  Ref<PlayAudio> _unsuccess;
  // Null until the property has reported a config.
  std::shared_ptr<const CritAttackConfig> _config;
};

TYPE(VuderiCritSounds, Collectable) {
  Field("_success", &VuderiCritSounds::_success);
  Field("_unsuccess", &VuderiCritSounds::_unsuccess);
  Handler("OnPropertyChanged", &VuderiCritSounds::OnPropertyChanged);
  Handler("AttackTriggered", &VuderiCritSounds::AttackTriggered);
}

// Marks the ball that the player can kick, if the server's settings want it.
class CritBattleKickSwitch : public Component {
  friend struct CritBattleKickSwitchType;

  void OnEnable() override {
    auto* settings = StaticGameSettingsExtensions::Find();
    // Without settings the mark stays off. A setting that changes while the object is enabled
    // shows at the next OnEnable.
    _switch->SetState(settings != nullptr && settings->KickingBallIndicator.Value());
  }

  Ref<MultiSwitch> _switch;
};

TYPE(CritBattleKickSwitch, Component) {
  Field("_switch", &CritBattleKickSwitch::_switch);
}

}  // namespace Zemlo
