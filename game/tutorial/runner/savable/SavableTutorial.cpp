/*
 * Turns the named steps that a subclass supplies into an indexed list, and judges from the saved
 * version and index whether the tutorial is finished. The list is built on first use and shared by
 * the completion check and the name lookup. On start, the resumed step reopens its panel, and once
 * that is shown, the start actions it lists run again.
 */
#include "game/tutorial/runner/savable/SavableTutorial.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "game/tutorial/runner/TutorialUtils.h"

namespace Zemlo {

std::string SavableTutorial::ClassName() const {
  return std::string(ShortTypeName(typeid(*this)));
}

const Tutorial::StepList& SavableTutorial::Steps() const {
  if (!_steps.empty()) return _steps;
  const CreatedSteps created = GetSteps();
  for (const auto& step : created) {
    if (step->ReturnToStepName.empty()) continue;
    // The first step with the name wins: if the third step is the first one named "guild", the
    // index is 2. An unknown name leaves ReturnToStep unchanged.
    const auto found = std::ranges::find(created, step->ReturnToStepName, &SavableTutorialStep::StepName);
    if (found != created.end()) {
      step->ReturnToStep = static_cast<std::int32_t>(found - created.begin());
    } else {
      Services::Log()->Error(Format("Tutorial {0} return step not found: {1}", ClassName(), step->ReturnToStepName));
    }
  }
  _steps.assign(created.begin(), created.end());
  // Saving this step completes the tutorial.
  const std::shared_ptr<SavableTutorialStep> end = Create("end").DelayFrames(1);
  // With 5 created steps, the end step has index 5 and saves 6. The finished list has 6 entries,
  // so IsCompleted() finds 6 < 6 false and reports completion.
  end->ReturnToStep = static_cast<std::int32_t>(_steps.size()) + 1;
  _steps.push_back(end);
  return _steps;
}

bool SavableTutorial::IsCompleted() const {
  const std::int32_t saved = SavedVersion();
  const auto log = [&](std::string_view format, const auto&... values) {
    Services::Log()->Info(Format(format, ClassName(), values...));
  };
  if (saved < 1) {
    log("Tutorial {0} version not saved, tutorial is not completed");
    return false;
  }
  // Must follow the check for a missing save, or version 0 would count as a different version.
  // With 2 saved and 3 current, the tutorial is skipped whatever step was saved.
  if (saved != Version()) {
    log("Tutorial {0} skipped, different versions\nsave version: {1}, version: {2}", saved, Version());
    return true;
  }
  const auto count = std::ssize(Steps());
  if (ReturnToStep() < count) {
    log("Tutorial {0} not completed\nsave step: {1}, stepsCount: {2}", ReturnToStep(), count);
    return false;
  }
  log("Tutorial {0} completed");
  return true;
}

SavableTutorialStep* SavableTutorial::FindNamed(const std::string& name) {
  // The cast holds because Steps() fills the list from GetSteps() and Create() alone.
  const auto hasName = [&](const auto& step) { return static_cast<SavableTutorialStep&>(*step).StepName == name; };
  const auto found = std::ranges::find_if(Steps(), hasName);
  return found == _steps.end() ? nullptr : static_cast<SavableTutorialStep*>(found->get());
}

void SavableTutorial::OnStart() {
  InitialTutorialBase::OnStart();
  const auto step = std::static_pointer_cast<SavableTutorialStep>(GetStep(InitStep()));
  auto* panels = FindService<IPanelsManager>();
  if (!step || !step->PanelType || panels == nullptr) return;
  panels->ShowPanel(step->PanelType, step->PanelConfig);
  if (TutorialUtils::IsPanelShown(step->PanelType)) {
    RestoreStepsOf(*step);
  } else {
    TutorialUtils::WaitForPanelOpened(step->PanelType, [this, step] { RestoreStepsOf(*step); });
  }
}

void SavableTutorial::RestoreStepsOf(const SavableTutorialStep& step) {
  for (const std::string& name : step.ExecuteOnRestore) {
    if (SavableTutorialStep* restored = FindNamed(name)) {
      restored->Restore();
    } else {
      Services::Log()->Error(Format("Tutorial {0} step not found: {1}", ClassName(), name));
    }
  }
}

}  // namespace Zemlo
