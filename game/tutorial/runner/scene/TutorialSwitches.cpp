/*
 * Lets scene objects follow the running tutorial: one component sets a switch for a range of
 * steps, one raises a canvas above the input blocker, and one registers objects under a key for
 * step code. The first two work out their state anew from the TutorialManager on step changes and
 * when a tutorial stops. Steps are chosen by data in the registered fields, so a change in a
 * tutorial's step order may have to be matched there.
 */
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/runner/TutorialUtils.h"
#include "game/tutorial/runner/targets/CanvasLift.h"

// Components that depend on the tutorial's current step.

namespace Zemlo {

struct TutorialStepBounds {
  // An entry for version 0 is never chosen, because versions below 1 use the default bounds.
  std::int32_t TutorialVersion = 0;
  std::int32_t TutorialStepMin = -1;
  std::int32_t TutorialStepMax = -1;
};
TYPE(TutorialStepBounds, void) {
  Field("TutorialVersion", &TutorialStepBounds::TutorialVersion);
  Field("TutorialStepMin", &TutorialStepBounds::TutorialStepMin);
  Field("TutorialStepMax", &TutorialStepBounds::TutorialStepMax);
}

// A switch that is on while a tutorial plays a range of its steps. Negative bounds are open.
class TutorialEnabledSwitch : public RefreshedOn<Component, TutorialStepChangedDataSet, TutorialStoppedEventData> {
  friend struct TutorialEnabledSwitchType;

  void Refresh() override {
    const auto* tutorials = FindService<TutorialManager>();
    // CurrentTutorial() is tested before IsWithinBounds(), which dereferences it.
    _switch->SetState(tutorials != nullptr && tutorials->CurrentTutorial() && IsWithinBounds(*tutorials));
  }

  bool IsWithinBounds(const TutorialManager& tutorials) const {
    const Tutorial& tutorial = *tutorials.CurrentTutorial();
    // With "any", the name passed on is the running tutorial's own type, so one switch can serve
    // several tutorials.
    const std::string type = _tutorialName == "any" ? tutorial.Type() : _tutorialName;
    const auto own =
        std::ranges::find(_versionSpecificConfigs, tutorial.Version(), &TutorialStepBounds::TutorialVersion);
    // A matching entry replaces both defaults. With defaults 2 to 9 and an entry {3, 5, -1},
    // version 3 asks for 5 to -1, which leaves the end open, and version 4 asks for 2 to 9.
    if (tutorial.Version() < 1 || own == _versionSpecificConfigs.end()) {
      return tutorials.ShouldBeEnabled(_defaultTutorialStepMin, _defaultTutorialStepMax, type);
    }
    return tutorials.ShouldBeEnabled(own->TutorialStepMin, own->TutorialStepMax, type);
  }

  Ref<MultiSwitch> _switch;
  std::string _tutorialName = "Initial";  // the tutorial's type, or "any"
  std::int32_t _defaultTutorialStepMin = -1;
  std::int32_t _defaultTutorialStepMax = -1;
  std::vector<TutorialStepBounds> _versionSpecificConfigs;
};

TYPE(TutorialEnabledSwitch, Component) {
  Field("_switch", &TutorialEnabledSwitch::_switch);
  Field("_tutorialName", &TutorialEnabledSwitch::_tutorialName);
  Field("_defaultTutorialStepMin", &TutorialEnabledSwitch::_defaultTutorialStepMin);
  Field("_defaultTutorialStepMax", &TutorialEnabledSwitch::_defaultTutorialStepMax);
  Field("_versionSpecificConfigs", &TutorialEnabledSwitch::_versionSpecificConfigs);
}

// A step by its index in one version, or by the name of the step before it in all versions.
struct TutorialVersionSpecificConfig {
  std::int32_t TutorialVersion = 0;
  std::int32_t Step = 0;
  std::string After;

  bool Matches(const Tutorial& tutorial, std::int32_t index) const {
    // A non-empty After takes precedence, and TutorialVersion and Step are then ignored.
    if (After.empty()) return TutorialVersion == tutorial.Version() && Step == index;
    // If the step named in After has index 4, this matches at index 5. At index 0 it asks for step
    // -1, hence the null test. The comparison uses Name, not the StepName of savable steps.
    const auto previous = tutorial.GetStep(index - 1);
    return previous && previous->Name == After;
  }
};
TYPE(TutorialVersionSpecificConfig, void) {
  Field("TutorialVersion", &TutorialVersionSpecificConfig::TutorialVersion);
  Field("Step", &TutorialVersionSpecificConfig::Step);
  Field("After", &TutorialVersionSpecificConfig::After);
}

// Draws an object above the input blocker during single steps.
class OverrideTutorialInputBlockBehaviour
    : public RefreshedOn<Component, TutorialStepChangedDataSet, TutorialStoppedEventData> {
  friend struct OverrideTutorialInputBlockBehaviourType;

  void Refresh() override {
    const auto* tutorials = FindService<TutorialManager>();
    const bool isWanted = tutorials != nullptr && tutorials->CurrentTutorial() && IsConfigured(*tutorials);
    // Acts on changes alone. Lifting again on a refresh would drop the lift and add it anew.
    if (isWanted == _lift.IsLifted()) return;
    if (isWanted) {
      _lift.Lift(*_canvasRoot, _canvasData);
    } else {
      _lift.Drop();
    }
  }

  bool IsConfigured(const TutorialManager& tutorials) const {
    const Tutorial& tutorial = *tutorials.CurrentTutorial();
    // The type has to match exactly; "any" has no special meaning here. One matching entry is
    // enough.
    return tutorial.Type() == _tutorialType &&
           std::ranges::any_of(_configs, [&](const TutorialVersionSpecificConfig& config) {
             return config.Matches(tutorial, tutorials.CurrentStepIndex());
           });
  }

  Ref<SceneObject> _canvasRoot;
  TutorialCanvasData _canvasData;
  std::string _tutorialType = "Initial";
  std::vector<TutorialVersionSpecificConfig> _configs;
  CanvasLift _lift;
};

TYPE(OverrideTutorialInputBlockBehaviour, Component) {
  Field("_canvasRoot", &OverrideTutorialInputBlockBehaviour::_canvasRoot);
  Field("_canvasData", &OverrideTutorialInputBlockBehaviour::_canvasData);
  Field("_tutorialType", &OverrideTutorialInputBlockBehaviour::_tutorialType);
  Field("_configs", &OverrideTutorialInputBlockBehaviour::_configs);
}

// Makes an object known to step code: TutorialUtils::GetTutorialObject(key).
class TutorialObjectReference : public Component {
 protected:
  // Step code gets the custom root if one is set, otherwise the object that carries this
  // component. The key is registered on enabling, so it is not known through this component before
  // that.
  void OnEnable() override { TutorialUtils::CacheTutorialObject(_key, _customRoot ? _customRoot.Get() : &Host()); }

 private:
  friend struct TutorialObjectReferenceType;

  std::string _key;
  Ref<SceneObject> _customRoot;
};

TYPE(TutorialObjectReference, Component) {
  Field("key", &TutorialObjectReference::_key);
  Field("customRoot", &TutorialObjectReference::_customRoot).Optional();
}

}  // namespace Zemlo
