#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Promise.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/panels/PanelSettings.h"
#include "game/tutorial/runner/Tutorial.h"

namespace Zemlo {

// A step of a SavableTutorial. Steps are named, and refer to each other by name.
struct SavableTutorialStep : TutorialStep {
  Halvik::PanelType PanelType;  // the screen to open when the tutorial resumes here
  PanelConfigPtr PanelConfig;
  std::string StepName;
  std::string ReturnToStepName;
  std::vector<std::string> ExecuteOnRestore;  // steps whose start actions run again when the tutorial resumes here
  bool IsRestoring = false;                   // while the start action runs for that reason

  void Restore();
  std::string ToString() const override;
};

// Builds a step:
//
//   Create("ask for a guild").PointAt("join_guild").SaveAs("guild", PanelType::GuildSearch)
//
// The functions of the second group define what the step does; the last one counts. They hold the step until it is
// done.
class CreatedSavableStep {
 public:
  explicit CreatedSavableStep(const std::string& name);
  operator std::shared_ptr<SavableTutorialStep>() const { return _step; }

  CreatedSavableStep& UnblockInput();
  CreatedSavableStep& DisableBI();  // the step is neither counted nor saved
  // Names the step and makes it the place where the tutorial resumes.
  CreatedSavableStep& SaveAs(std::string name, const Halvik::PanelType& panelType = {},
                             PanelConfigPtr panelConfig = nullptr, std::vector<std::string> executeOnRestore = {});
  // The tutorial resumes at the named step.
  CreatedSavableStep& RestoreTo(std::string name, std::vector<std::string> executeOnRestore = {});
  CreatedSavableStep& SaveWithEndpoint(std::string request);  // the request that reports the step
  CreatedSavableStep& NameAs(std::string name);

  CreatedSavableStep& ShowPanel(const Halvik::PanelType& type, PanelConfigPtr config = nullptr);
  CreatedSavableStep& ClosePanel(const Halvik::PanelType& type);  // does not hold
  CreatedSavableStep& WaitForPanelClosed(const Halvik::PanelType& type);
  CreatedSavableStep& WaitForPanelOpened(const Halvik::PanelType& type);
  CreatedSavableStep& ShowDialogue(std::int32_t id, bool closeOnFinish);
  CreatedSavableStep& Execute(std::function<Promise<>()> action);
  CreatedSavableStep& PointAt(std::string tagName);
  // Passes a component of an object known to TutorialUtils, or null. With `neglectIfMissing` the action is skipped if
  // no name is given.
  template <class T>
  CreatedSavableStep& ExecuteOn(const std::string& referenceName, std::function<Promise<>(T*)> action,
                                bool neglectIfMissing = false) {
    return ExecuteOnObject(
        referenceName,
        [action = std::move(action)](SceneObject* object) {
          return action(object == nullptr ? nullptr : object->GetComponent<T>());
        },
        neglectIfMissing);
  }
  CreatedSavableStep& SetAlpha(const std::string& referenceName, float alpha, bool neglectIfMissing = false);
  CreatedSavableStep& DelaySeconds(float seconds);  // game time
  CreatedSavableStep& DelayFrames(std::int32_t frames);

 private:
  CreatedSavableStep& Do(std::function<void()> action);
  CreatedSavableStep& ExecuteOnObject(const std::string& referenceName, std::function<Promise<>(SceneObject*)> action,
                                      bool neglectIfMissing);

  std::shared_ptr<SavableTutorialStep> _step;
};

}  // namespace Zemlo
