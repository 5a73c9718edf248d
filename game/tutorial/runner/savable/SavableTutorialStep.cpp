/*
 * Fills in a tutorial step through chained calls and supplies the action that runs when the step
 * starts. Most actions first tell the TutorialManager to wait, and let it go on when a panel, a
 * promise or a timer is done. The setters change one shared step object at once, whereas the
 * actions run later and look up their services then.
 */
#include "game/tutorial/runner/savable/SavableTutorialStep.h"

#include "engine/base/Format.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "game/shell/contracts/services/ITalksController.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/runner/TutorialUtils.h"

namespace Zemlo {

namespace {

void HoldStep() {
  if (auto* tutorials = FindService<TutorialManager>()) tutorials->SetShouldWait(true);
}

void ReleaseStep() {
  if (auto* tutorials = FindService<TutorialManager>()) tutorials->SetShouldWait(false);
}

// Puts a frame between the outcome and the release, so a step whose condition is already met does
// not end within its own start action.
void ReleaseStepInNextFrame() {
  TutorialUtils::WaitFrames(1, ReleaseStep);
}

// Ends the step after the promise settles, also if it fails. By then, another tutorial may be running.
void ReleaseStepAfter(const Promise<>& promise) {
  // The weak pointer lets the tutorial be destroyed while the promise is pending. A late result
  // does not release the next tutorial's step.
  promise.Finally([tutorial = std::weak_ptr(RunningTutorial())] {
    if (RunningTutorial() == tutorial.lock()) ReleaseStepInNextFrame();
  });
}

}  // namespace

// The flag covers the call itself, not work that the action leaves running. Execute() reads it to
// decide whether to hold the step.
void SavableTutorialStep::Restore() {
  if (!OnStart) return;
  IsRestoring = true;
  OnStart();
  IsRestoring = false;
}

std::string SavableTutorialStep::ToString() const {
  return TutorialStep::ToString() + Format("\nPanelType: {0}\nPanelConfig: {1}\nStepName: {2}\nReturnToStepName: {3}",
                                           PanelType ? PanelType.Name() : "null",
                                           PanelConfig ? PanelConfig->ToString() : "null", StepName, ReturnToStepName);
}

// The name given here goes to Name. StepName, which lookups use, stays empty until NameAs() or
// SaveAs() sets it.
CreatedSavableStep::CreatedSavableStep(const std::string& name) : _step(std::make_shared<SavableTutorialStep>()) {
  _step->Name = name;
  _step->SendToBI = true;
  _step->BlockInput = true;
}

CreatedSavableStep& CreatedSavableStep::UnblockInput() {
  _step->BlockInput = false;
  return *this;
}

CreatedSavableStep& CreatedSavableStep::DisableBI() {
  _step->SendToBI = false;
  return *this;
}

CreatedSavableStep& CreatedSavableStep::SaveAs(std::string name, const Halvik::PanelType& panelType,
                                               PanelConfigPtr panelConfig, std::vector<std::string> executeOnRestore) {
  _step->PanelType = panelType;
  _step->PanelConfig = std::move(panelConfig);
  // The name is copied here because the next line moves it away. With "guild", both StepName and
  // ReturnToStepName become "guild", so Steps() points the step at its own index if no earlier
  // step has that name.
  NameAs(name);
  return RestoreTo(std::move(name), std::move(executeOnRestore));
}

CreatedSavableStep& CreatedSavableStep::RestoreTo(std::string name, std::vector<std::string> executeOnRestore) {
  _step->ReturnToStepName = std::move(name);
  _step->ExecuteOnRestore = std::move(executeOnRestore);
  return *this;
}

CreatedSavableStep& CreatedSavableStep::SaveWithEndpoint(std::string request) {
  _step->SaveOnEndpoint = std::move(request);
  return *this;
}

CreatedSavableStep& CreatedSavableStep::NameAs(std::string name) {
  _step->StepName = std::move(name);
  return *this;
}

// Replaces the action alone. Tag, ShowHand and BlockInput set by an earlier PointAt() or
// ShowDialogue() stay as they are.
CreatedSavableStep& CreatedSavableStep::Do(std::function<void()> action) {
  _step->OnStart = std::move(action);
  return *this;
}

CreatedSavableStep& CreatedSavableStep::ShowPanel(const Halvik::PanelType& type, PanelConfigPtr config) {
  return Do([type, config = std::move(config)] {
    // The hold comes first, because a hold set after the release would keep the step waiting.
    HoldStep();
    if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(type, config);
    if (TutorialUtils::IsPanelShown(type)) {
      ReleaseStepInNextFrame();
    } else {
      TutorialUtils::WaitForPanelOpened(type, ReleaseStep);
    }
  });
}

CreatedSavableStep& CreatedSavableStep::ClosePanel(const Halvik::PanelType& type) {
  return Do([type] {
    if (auto* panels = FindService<IPanelsManager>()) panels->ClosePanel(type);
  });
}

CreatedSavableStep& CreatedSavableStep::WaitForPanelClosed(const Halvik::PanelType& type) {
  return Do([type] {
    HoldStep();
    if (TutorialUtils::IsPanelShown(type)) {
      TutorialUtils::WaitForPanelClosed(type, ReleaseStep);
    } else {
      ReleaseStepInNextFrame();
    }
  });
}

CreatedSavableStep& CreatedSavableStep::WaitForPanelOpened(const Halvik::PanelType& type) {
  return Do([type] {
    HoldStep();
    if (TutorialUtils::IsPanelShown(type)) {
      ReleaseStepInNextFrame();
    } else {
      TutorialUtils::WaitForPanelOpened(type, ReleaseStep);
    }
  });
}

CreatedSavableStep& CreatedSavableStep::ShowDialogue(std::int32_t id, bool closeOnFinish) {
  _step->BlockInput = false;
  return Do([id, closeOnFinish] {
    HoldStep();
    auto* talks = FindService<ITalksController>();
    // Without a talks service, a resolved promise takes the same path, so the step ends instead of
    // waiting forever.
    ReleaseStepAfter(talks == nullptr ? Promise<>::Resolved() : talks->StartConversation(id, closeOnFinish));
  });
}

CreatedSavableStep& CreatedSavableStep::Execute(std::function<Promise<>()> action) {
  // A raw pointer, since the step owns this action and a shared one would make a cycle that keeps
  // the step alive.
  return Do([step = _step.get(), action = std::move(action)] {
    if (step->IsRestoring) {
      // The promise is ignored here, so the replay neither holds nor releases the step at which
      // the tutorial resumes.
      action();
      return;
    }
    HoldStep();
    ReleaseStepAfter(action());
  });
}

CreatedSavableStep& CreatedSavableStep::PointAt(std::string tagName) {
  _step->Tag = std::move(tagName);
  _step->ShowHand = true;
  // No release is set up here; the step stays held until something else ends it.
  return Do(HoldStep);
}

CreatedSavableStep& CreatedSavableStep::ExecuteOnObject(const std::string& referenceName,
                                                        std::function<Promise<>(SceneObject*)> action,
                                                        bool neglectIfMissing) {
  return Execute([referenceName, action = std::move(action), neglectIfMissing] {
    // An empty name is needed to skip the action. With a name, the lookup result is passed on even
    // if nothing was found, so the action has to accept null.
    if (referenceName.empty() && neglectIfMissing) return Promise<>::Resolved();
    return action(TutorialUtils::GetTutorialObject(referenceName));
  });
}

CreatedSavableStep& CreatedSavableStep::SetAlpha(const std::string& referenceName, float alpha, bool neglectIfMissing) {
  const auto setAlpha = [=, step = _step.get()](CanvasGroup* group) {
    if (group != nullptr) {
      group->SetAlpha(alpha);
    } else if (!neglectIfMissing) {
      // A missing group is logged, but the promise still resolves, so the tutorial goes on.
      Services::Log()->Error(Format("cannot set alpha on {0}\n{1}", referenceName, step->ToString()));
    }
    return Promise<>::Resolved();
  };
  return ExecuteOn<CanvasGroup>(referenceName, setAlpha, neglectIfMissing);
}

CreatedSavableStep& CreatedSavableStep::DelaySeconds(float seconds) {
  return Do([seconds] {
    HoldStep();
    TutorialUtils::WaitSeconds(seconds, ReleaseStep);
  });
}

CreatedSavableStep& CreatedSavableStep::DelayFrames(std::int32_t frames) {
  return Do([frames] {
    HoldStep();
    TutorialUtils::WaitFrames(frames, ReleaseStep);
  });
}

}  // namespace Zemlo
