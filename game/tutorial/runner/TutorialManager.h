#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "game/flow/EventData.h"
#include "game/shell/contracts/services/ITutorialManager.h"
#include "game/tutorial/runner/Tutorial.h"

namespace Halvik {
class GamePanelBase;
class MultiSwitch;
}  // namespace Halvik

namespace Zemlo {

class TutorialBlocker;
class TutorialMarker;
class TutorialTag;

// Plays one tutorial at a time. Registered as the services TutorialManager and ITutorialManager. The product's subclass
// knows the first-start tutorial and its battles.
//
// A step's start action holds the step with SetShouldWait(true). A click on the step's target ends the hold, and so
// does SetShouldWait(false), which must be called exactly once, from an event or in a later frame (see TutorialUtils).
class TutorialManager : public Component,
                        public ITutorialManager,
                        public IEventListener<StopTutorialEventData>,
                        public IEventListener<TutorialStepChangedDataSet> {
 public:
  // --- ITutorialManager
  bool IsAnyTutorialActive() const override { return _currentTutorial != nullptr; }
  std::optional<TutorialStepReport> CurrentStepReport() const override;
  bool BlockLocalNotifications() const override;
  bool BlockChat() const override;
  std::shared_ptr<IInitialTutorial> CreateInitialTutorial(bool /*withoutGuild*/) override { return nullptr; }
  bool StartInitialTutorial(std::shared_ptr<IInitialTutorial> tutorial) override;

  // Returns false if the tutorial is null or completed, or if another one is running.
  bool StartTutorial(std::shared_ptr<Tutorial> tutorial, const std::function<void()>& onTutorialStart = {});
  // Also resets the time scale and everything else that steps may have left on screen.
  void StopTutorial();
  void SaveAndStopTutorial(std::string_view reason);  // does nothing if none is running
  // Ends the current step, whatever it waits for.
  void SkipStep();

  bool ShouldWait() const { return _shouldWait; }
  void SetShouldWait(bool shouldWait);

  // Null or empty while no tutorial is running. The index keeps its last value.
  const std::shared_ptr<Tutorial>& CurrentTutorial() const { return _currentTutorial; }
  const std::shared_ptr<TutorialStep>& CurrentStep() const { return _currentStep; }
  std::int32_t CurrentStepIndex() const { return _currentStepIndex; }
  // The number of steps with SendToBI up to the current one.
  std::int32_t GetCurrentStepNo() const;
  // True if a tutorial of this type is at a step within the bounds. Negative bounds are open.
  bool ShouldBeEnabled(std::int32_t stepMin, std::int32_t stepMax, std::string_view tutorialType) const;

  // The text of the tag that the current step points at.
  const std::string& TutorialTag() const { return _tutorialTag; }
  // Called by tags that are on screen. The first one that matches and is not covered by another panel becomes the
  // target.
  void RegisterTag(Zemlo::TutorialTag& tag);
  // Called when a tagged element was clicked.
  void TutorialTagSelected(const Zemlo::TutorialTag& tag);

  // Takes all input while a scripted roll is under way.
  void ChangeRollBlockerState(bool isOn);

  void OnEvent(StopTutorialEventData&) override { StopTutorial(); }
  void OnEvent(TutorialStepChangedDataSet&) override { ChooseTarget(); }  // the target may be on another screen

 protected:
  void Awake() override;

 private:
  friend struct TutorialManagerType;
  enum class TutorialStepState { Unknown, Started, Ended };

  void PlayTutorialStep();
  void PlayNextStep();
  void FinishStep();
  void OnStepChanged();
  void ChooseTarget();
  void DropTarget();
  void OnPanelsChanged(GamePanelBase&) { ChooseTarget(); }
  void Run(const std::function<void()>& action);

  Ref<TutorialBlocker> _blocker;
  std::vector<Ref<TutorialMarker>> _markers;
  Ref<MultiSwitch> _rollBlockerSwitch;

  std::shared_ptr<Tutorial> _currentTutorial;
  std::shared_ptr<TutorialStep> _currentStep;
  std::int32_t _currentStepIndex = 0;
  TutorialStepState _stepState = TutorialStepState::Unknown;
  std::string _tutorialTag;
  std::vector<Ref<Zemlo::TutorialTag>> _matchingTags;  // of the current step, whether covered or not
  Ref<Zemlo::TutorialTag> _currentTag;
  bool _shouldWait = false;
};

// The tutorial that is being played, and its current step. Null if there is none.
std::shared_ptr<Tutorial> RunningTutorial();
std::shared_ptr<TutorialStep> RunningStep();

}  // namespace Zemlo
