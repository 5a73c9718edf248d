#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

class TutorialMarker;

// One step of a tutorial. A step passes at once unless its start action holds it with TutorialManager::SetShouldWait.
struct TutorialStep {
  // The default request, which TutorialManager sends for each step that counts.
  static constexpr const char* SaveRequest = "player/savetutorial";

  virtual ~TutorialStep() = default;

  std::string Tag;                           // of the TutorialTag that the step points at; a click on it ends the step
  bool ShowMarker = false;                   // frames the target
  float ShowMarkerDelay = 0;                 // real seconds, also for the hand
  bool BlockInput = false;                   // takes all input except that of the target
  std::string Name;                          // for logs and analytics
  std::optional<std::int32_t> ReturnToStep;  // where a restart resumes; if unset, where it resumed before this step
  std::string SaveOnEndpoint = SaveRequest;  // the request that reports this step; empty for all requests
  std::function<void()> OnStart;
  std::function<void()> OnFinish;

  std::optional<std::int32_t> RestoreState;
  bool SendToBI = false;                     // the step counts in the number reported to the server
  bool ShowHand = false;                     // points a hand at the target
  bool OpenMainScreenOnInit = false;         // the first-start tutorial opens the home screen before it resumes here
  std::optional<std::int32_t> BattleNo;      // the training battle that the step belongs to
  std::optional<std::int32_t> BattleRollNo;  // the roll in that battle
  bool BlockInputOnStartRolling = false;     // takes all input while the dice roll
  bool ShowEnergyInfo = false;           // explains the energy instead of opening the shop when it is short for a roll
  bool CanShowEnergyInfoOnHome = false;  // an offer may open on the home screen
  Halvik::PanelType CritType;            // the minigame that this roll leads to

  bool ShouldActivateMarker(const TutorialMarker& marker) const;
  // Returns one line per field, for the developer console.
  virtual std::string ToString() const;
};

// The script of a tutorial. TutorialManager plays it.
class Tutorial {
 public:
  using StepList = std::vector<std::shared_ptr<TutorialStep>>;

  virtual ~Tutorial() = default;

  virtual std::int32_t Version() const = 0;   // of the script; reported to the server
  virtual std::int32_t InitStep() const = 0;  // the index of the first step to play
  virtual std::string Type() const = 0;
  virtual bool IsCompleted() const = 0;  // a completed tutorial is not started
  virtual const StepList& Steps() const = 0;
  virtual std::int32_t TotalSteps() const { return static_cast<std::int32_t>(Steps().size()); }

  // Runs before the first step. It may hold the start with TutorialManager::SetShouldWait.
  virtual void OnStart() {}
  virtual void OnFinish() {}

  // Returns null for an index outside the list.
  std::shared_ptr<TutorialStep> GetStep(std::int32_t index) const;
};

}  // namespace Zemlo
