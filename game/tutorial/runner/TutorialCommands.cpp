/*
 * Adds console commands that stop the running tutorial, describe its current step or skip that
 * step. Each one first asks for a manager with an active tutorial and answers with a message if
 * there is none.
 */
#include "engine/base/Command.h"
#include "engine/base/TypeName.h"
#include "framework/core/FindService.h"
#include "game/tutorial/runner/TutorialManager.h"

namespace Zemlo {

namespace {

TutorialManager* FindRunning() {
  auto* tutorials = FindService<TutorialManager>();
  return tutorials != nullptr && tutorials->IsAnyTutorialActive() ? tutorials : nullptr;
}

std::string FinishTutorial() {
  TutorialManager* tutorials = FindRunning();
  if (tutorials == nullptr) return "no current tutorial found";
  // Kept in a copy, because stopping clears the manager's pointer and the type name is read
  // afterwards.
  const std::shared_ptr<Tutorial> tutorial = tutorials->CurrentTutorial();
  tutorials->SaveAndStopTutorial("console");
  return Format("tutorial stopped: {0}", ShortTypeName(typeid(*tutorial)));
}

std::string DescribeCurrentStep(const TutorialManager& tutorials) {
  // There is no step while the tutorial's own start action holds it, or after the last step was
  // skipped.
  return tutorials.CurrentStep() ? tutorials.CurrentStep()->ToString() : "";
}

std::string DescribeStep() {
  const TutorialManager* tutorials = FindRunning();
  return tutorials == nullptr ? "No tutorial manager found" : DescribeCurrentStep(*tutorials);
}

std::string SkipStep() {
  TutorialManager* tutorials = FindRunning();
  if (tutorials == nullptr) return "No tutorial manager found";
  // Read before the skip, which moves the index on. Skipping the last of 5 steps reports 4 and 5,
  // with an empty current step.
  const std::int32_t before = tutorials->CurrentStepIndex();
  const std::string skipped = DescribeCurrentStep(*tutorials);
  tutorials->SkipStep();
  return Format("skipped step, index: {0} => {1}\n\nPREVIOUS:\n\n{2}\n\nCURRENT:\n\n{3}", before,
                tutorials->CurrentStepIndex(), skipped, DescribeCurrentStep(*tutorials));
}

}  // namespace

COMMANDS("tutorial.") {
  Command("finish", &FinishTutorial, "stops the running tutorial");
  Command("step", &DescribeStep, "describes the current step");
  Command("step.skip", &SkipStep, "skips the current step");
}

}  // namespace Zemlo
