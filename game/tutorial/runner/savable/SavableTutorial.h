#pragma once

#include <string>

#include "game/tutorial/runner/InitialTutorialBase.h"
#include "game/tutorial/runner/savable/SavableTutorialStep.h"

namespace Zemlo {

// A tutorial whose steps are built by name. It resumes at a named step and restores the screen.
class SavableTutorial : public InitialTutorialBase {
 public:
  std::int32_t InitStep() const override { return ReturnToStep(); }
  bool IsCompleted() const override;
  const StepList& Steps() const final;
  Halvik::PanelType BattlePanelType() const override { return {}; }
  void OnStart() override;

 protected:
  using CreatedSteps = std::vector<std::shared_ptr<SavableTutorialStep>>;

  // The saved progress. A version below 1 means that nothing was saved.
  virtual std::int32_t ReturnToStep() const = 0;
  virtual std::int32_t SavedVersion() const = 0;
  virtual CreatedSteps GetSteps() const = 0;

  // Makes a step that blocks the input and is reported to the server.
  static CreatedSavableStep Create(const std::string& stepName) { return CreatedSavableStep(stepName); }

 private:
  std::string ClassName() const;
  SavableTutorialStep* FindNamed(const std::string& name);
  void RestoreStepsOf(const SavableTutorialStep& step);

  mutable StepList _steps;  // created on first use
};

}  // namespace Zemlo
