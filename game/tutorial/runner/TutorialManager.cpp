/*
 * Plays the steps of one tutorial in order and guides the player to each step's target.
 * PlayTutorialStep runs the start action, announces the step and calls FinishStep, which goes on
 * to the next step unless _shouldWait is set. A held step goes on when its target is clicked or
 * SetShouldWait(false) is called. Tags on screen register themselves, and ChooseTarget picks a
 * reachable one when a tag registers, a panel opens or closes, or the step changes. An index
 * outside the list leads to StopTutorial, which also undoes what steps may have left behind.
 */
#include "game/tutorial/runner/TutorialManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/start/GameActions.h"
#include "game/tutorial/runner/InitialTutorialBase.h"
#include "game/tutorial/runner/TutorialUtils.h"
#include "game/tutorial/runner/scene/CoverEnabledEventData.h"
#include "game/tutorial/runner/targets/TutorialBlocker.h"
#include "game/tutorial/runner/targets/TutorialMarker.h"
#include "game/tutorial/runner/targets/TutorialTag.h"

namespace Zemlo {

TYPE(TutorialManager, Component) {
  Field("_blocker", &TutorialManager::_blocker);
  Field("_markers", &TutorialManager::_markers);
  Field("_rollBlockerSwitch", &TutorialManager::_rollBlockerSwitch);
}

void TutorialManager::Awake() {
  if (!Services::Initialized()) return;
  Services::Core()->AddSceneService<TutorialManager>(this);
  Services::Core()->AddSceneService<ITutorialManager>(this);
  GameServices::Subscribe<StopTutorialEventData>(this);
  GameServices::Subscribe<TutorialStepChangedDataSet>(this);
}

// --- What the rest of the game asks

std::optional<TutorialStepReport> TutorialManager::CurrentStepReport() const {
  if (!_currentStep) return {};
  return TutorialStepReport{.TutorialVersion = _currentTutorial->Version(),
                            .Number = GetCurrentStepNo(),
                            .TotalSteps = _currentTutorial->TotalSteps(),
                            .Name = _currentStep->Name,
                            .ReturnToStep = _currentStep->ReturnToStep,
                            .SaveOnEndpoint = _currentStep->SaveOnEndpoint};
}

bool TutorialManager::BlockLocalNotifications() const {
  // The cast gives null both for no tutorial and for other kinds of tutorial, which thus block
  // nothing.
  const auto* initial = dynamic_cast<InitialTutorialBase*>(_currentTutorial.get());
  return initial != nullptr && initial->BlockLocalNotifications();
}

bool TutorialManager::BlockChat() const {
  const auto* initial = dynamic_cast<InitialTutorialBase*>(_currentTutorial.get());
  return initial != nullptr && !initial->AllowChat();
}

std::int32_t TutorialManager::GetCurrentStepNo() const {
  if (!_currentTutorial) return 0;
  const Tutorial::StepList& steps = _currentTutorial->Steps();
  // The clamp covers an index of -1, which a held start can leave, and one past the end. With
  // SendToBI set on steps 0 and 2, index 1 gives 1 and index 2 gives 2.
  const auto end = std::clamp<std::ptrdiff_t>(_currentStepIndex + 1, 0, std::ssize(steps));
  return static_cast<std::int32_t>(
      std::count_if(steps.begin(), steps.begin() + end, [](const auto& step) { return step->SendToBI; }));
}

bool TutorialManager::ShouldBeEnabled(std::int32_t stepMin, std::int32_t stepMax, std::string_view tutorialType) const {
  return _currentTutorial && _currentTutorial->Type() == tutorialType && _currentStepIndex >= stepMin &&
         (stepMax < 0 || _currentStepIndex <= stepMax);
}

// --- Playing

bool TutorialManager::StartInitialTutorial(std::shared_ptr<IInitialTutorial> tutorial) {
  // A tutorial that ends at once leaves the first screen to the game.
  return StartTutorial(std::dynamic_pointer_cast<Tutorial>(tutorial)) && IsAnyTutorialActive();
}

bool TutorialManager::StartTutorial(std::shared_ptr<Tutorial> tutorial, const std::function<void()>& onTutorialStart) {
  if (!tutorial || _currentTutorial || tutorial->IsCompleted()) return false;
  if (auto* panels = FindService<IPanelsManager>()) {
    panels->PanelOpenedEvent().Subscribe(this, &TutorialManager::OnPanelsChanged);
    panels->PanelClosedEvent().Subscribe(this, &TutorialManager::OnPanelsChanged);
  }
  _currentTutorial = tutorial;
  _currentStepIndex = tutorial->InitStep();
  _shouldWait = false;
  _blocker->ChangeActive(true);
  Run(onTutorialStart);
  Run([&] { tutorial->OnStart(); });
  if (_currentTutorial != tutorial) return true;  // it has stopped itself
  if (_shouldWait) {
    _blocker->ChangeActive(false);
    // If the first step is 4, the index is 3 during the hold and PlayNextStep raises it to 4.
    --_currentStepIndex;  // the release plays the next step
  } else {
    PlayTutorialStep();
  }
  return true;
}

void TutorialManager::PlayTutorialStep() {
  // A started step must reach Ended before another can play.
  if (!_currentTutorial || _stepState == TutorialStepState::Started) return;
  // The local pointer keeps the step alive while its action runs, even if that action stops the
  // tutorial.
  const std::shared_ptr<TutorialStep> step = _currentTutorial->GetStep(_currentStepIndex);
  _currentStep = step;
  if (!step) {
    StopTutorial();
    return;
  }
  _shouldWait = false;
  _tutorialTag = step->Tag;
  _matchingTags.clear();
  DropTarget();  // the last step may have ended without a click
  _blocker->ChangeActive(step->BlockInput);
  Run(step->OnStart);
  if (_currentStep != step) return;  // the action has stopped the tutorial
  // Set after the start action. A release from inside that action would find another state and
  // move on to the next step, which is why it has to come later.
  _stepState = TutorialStepState::Started;
  OnStepChanged();
  // Has no effect if the step is held. Otherwise the next step starts inside this call, so a run
  // of steps without a hold nests.
  FinishStep();
}

void TutorialManager::PlayNextStep() {
  ++_currentStepIndex;
  PlayTutorialStep();
}

void TutorialManager::FinishStep() {
  if (!_currentStep || _shouldWait || _stepState == TutorialStepState::Ended) return;
  const std::shared_ptr<TutorialStep> step = _currentStep;
  Run(step->OnFinish);
  if (_currentStep != step) return;
  _stepState = TutorialStepState::Ended;
  // The finish action may hold too. The state is then Ended, and the release plays the next step
  // without running that action again.
  if (!_shouldWait) PlayNextStep();
}

void TutorialManager::SetShouldWait(bool shouldWait) {
  if (!_currentTutorial) return;
  _shouldWait = shouldWait;
  if (shouldWait) return;
  // A started step still has its finish action to run. In the other states the release ends a hold
  // set by the tutorial's start or by a finish action.
  if (_stepState == TutorialStepState::Started) {
    FinishStep();
  } else {
    PlayNextStep();
  }
}

void TutorialManager::SkipStep() {
  if (!_currentTutorial) return;
  TutorialUtils::ClearAll();  // the waits of this step would end a later one
  const std::shared_ptr<TutorialStep> step = _currentStep;
  // A step that has already Ended has run its finish action, which must not run twice.
  if (step && _stepState == TutorialStepState::Started) Run(step->OnFinish);  // it may have stopped the game
  if (_currentStep != step) return;
  _stepState = TutorialStepState::Ended;
  PlayNextStep();
}

void TutorialManager::OnStepChanged() {
  Services::Core()->EventsHub->Rise(std::make_shared<TutorialStepChangedDataSet>());
  Services::Log()->Info(
      Format("Playing tutorial step index: {0}, tutorial type: {1}", _currentStepIndex, _currentTutorial->Type()));
  const Gameplay* game = FindService<Gameplay>();
  // Steps that count but name another endpoint, or none, are not sent from here.
  if (game != nullptr && _currentStep->SendToBI && _currentStep->SaveOnEndpoint == TutorialStep::SaveRequest) {
    game->GameActions->SaveTutorialStep(_currentStep->RestoreState);
  }
}

void TutorialManager::StopTutorial() {
  // The pointer is cleared before OnFinish runs, so code called from there sees this tutorial as
  // gone, and a nested stop skips this block.
  if (const auto tutorial = std::exchange(_currentTutorial, nullptr)) {
    _currentStep = nullptr;
    _stepState = TutorialStepState::Unknown;
    DropTarget();
    _blocker->ChangeActive(false);
    Services::Log()->Info("Tutorial completed, tutorial type " + tutorial->Type());
    Run([&] { tutorial->OnFinish(); });
  }
  // From here on the cleanup also runs when no tutorial was active.
  ChangeRollBlockerState(false);
  Time::SetTimeScale(1);  // steps pause the game while they explain something
  TutorialUtils::ClearAll();
  EventsHub& hub = *Services::Core()->EventsHub;
  hub.Rise(std::make_shared<CoverEnabledEventData>(CoverType::All, /*enabled=*/false));
  hub.Rise(std::make_shared<TutorialStoppedEventData>());
}

void TutorialManager::SaveAndStopTutorial(std::string_view reason) {
  if (!_currentTutorial) return;
  Services::Log()->Info(Format("stopping the tutorial: {0}", reason));
  StopTutorial();
}

// A step whose action fails passes, so that the player is not locked in.
void TutorialManager::Run(const std::function<void()>& action) {
  if (!action) return;
  try {
    action();
  } catch (...) {
    Services::Log()->Exception(std::current_exception());
    // An action that failed may have asked for a hold without arranging its release.
    _shouldWait = false;
  }
}

// --- The target

void TutorialManager::RegisterTag(Zemlo::TutorialTag& tag) {
  if (!_currentStep || _tutorialTag.empty() || tag.Tag() != _tutorialTag) return;
  // A tag that registers again needs no second entry, but the choice below is repeated, since the
  // tag may have become reachable.
  if (std::ranges::find(_matchingTags, &tag, &Ref<Zemlo::TutorialTag>::Get) == _matchingTags.end()) {
    _matchingTags.emplace_back(&tag);
  }
  ChooseTarget();
}

// While the target can't be reached, the player can use the present screen or popup, and leave it.
void TutorialManager::ChooseTarget() {
  // A target that is still reachable is kept, so its markers are not restarted by each panel
  // change.
  if (!_currentStep || _tutorialTag.empty() || (_currentTag && _currentTag->IsReachable())) return;
  DropTarget();
  // The first reachable tag in order of registration wins. A reference may be null by now.
  const auto found = std::ranges::find_if(_matchingTags, [](const auto& tag) { return tag && tag->IsReachable(); });
  _blocker->ChangeActive(_currentStep->BlockInput && found != _matchingTags.end());
  if (found == _matchingTags.end()) return;
  _currentTag = *found;
  _currentTag->Activate();
  _blocker->ChangeShade(_currentStep->BlockInput);
  for (const Ref<TutorialMarker>& marker : _markers) {
    if (marker && _currentStep->ShouldActivateMarker(*marker)) {
      marker->Activate(*_currentTag, _currentStep->ShowMarkerDelay);
    }
  }
}

void TutorialManager::TutorialTagSelected(const Zemlo::TutorialTag& tag) {
  // Here a partial match is enough: a step with the tag "Roll" is also ended by a click on
  // "RollButton", which RegisterTag would not accept as a target.
  if (_tutorialTag.empty() || tag.Tag().find(_tutorialTag) == std::string::npos) return;
  Services::Log()->Info("Tutorial tag selected: " + tag.Tag());
  _shouldWait = false;
  DropTarget();
  FinishStep();
}

// Also called when there is no target. It removes the shade but leaves the blocker's active state
// to the caller.
void TutorialManager::DropTarget() {
  if (_currentTag) _currentTag->Deactivate();
  _currentTag = nullptr;
  _blocker->ChangeShade(false);
  for (const Ref<TutorialMarker>& marker : _markers) {
    if (marker) marker->Deactivate();
  }
}

void TutorialManager::ChangeRollBlockerState(bool isOn) {
  _rollBlockerSwitch->SetState(isOn);
}

// --- Access

std::shared_ptr<Tutorial> RunningTutorial() {
  const auto* tutorials = FindService<TutorialManager>();
  // The returned copy keeps the tutorial alive for the caller even if the manager stops it
  // meanwhile.
  return tutorials == nullptr ? nullptr : tutorials->CurrentTutorial();
}

std::shared_ptr<TutorialStep> RunningStep() {
  const auto* tutorials = FindService<TutorialManager>();
  return tutorials == nullptr ? nullptr : tutorials->CurrentStep();
}

}  // namespace Zemlo
