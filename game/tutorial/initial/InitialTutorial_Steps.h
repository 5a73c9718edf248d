#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/ui/panels/PanelSettings.h"
#include "game/shell/contracts/PanelType.h"
#include "game/tutorial/runner/Tutorial.h"

namespace Zemlo {

// The script of the first-start tutorial: the player's name, a guild, and three training battles. Subclasses reorder
// and replace its parts. Each builder appends one step.
//
// A step that waits for something also ends when that can no longer happen, so that the tutorial can always be
// finished.
class InitialTutorial_Steps {
 public:
  explicit InitialTutorial_Steps(Halvik::PanelType battlePanelType) : _battlePanelType(std::move(battlePanelType)) {}
  virtual ~InitialTutorial_Steps() = default;

  // Builds the list on the first call.
  const Tutorial::StepList& Get();

  // The tap that ends the welcome in a new guild.
  static constexpr const char* WelcomeTag = "welcome_continue";

  // The home screen's list stays where it is while the hand points at one of its entries.
  static void LockBattleList(bool isLocked);

 protected:
  using Action = std::function<void()>;
  enum class Training { First = 1, Second = 2, Third = 3 };

  // An explanation that interrupts a roll once the dice have stopped.
  struct Tip {
    std::int32_t Roll;
    const char* TranslationTag;
    const char* Name;
    bool HoldsInput = true;  // from the tap on, so that nothing else can be touched before the explanation
  };
  struct TrainingScript {
    std::int32_t Rolls;
    std::vector<Tip> Tips;
    bool EndsWithCrit;
  };
  static TrainingScript ScriptOf(Training training);

  // Fills `Steps`.
  virtual void Build();
  // The panel with the minigame that a roll leads to, if any.
  virtual Halvik::PanelType CritTypeOf(Training /*training*/, std::int32_t /*roll*/) const { return {}; }
  // What follows a finished training battle instead of the home screen.
  virtual Action AfterTraining() const { return {}; }

  // --- Parts of the script

  void ChooseName();
  void EnterGuild();
  void ShowHomeWithTips();
  // All three training battles, with the home screen between them. The player is in the first one.
  void PlayTrainings(const TrainingScript& first);
  // From the battle's screen to the level-up that its reward brings.
  void PlayTraining(Training training, const TrainingScript& script);

  // --- Builders

  TutorialStep& Add(std::string name = "");
  void ShowCharacterCreator();
  void WaitForCharacterCreated();
  TutorialStep& ShowPanel(const Halvik::PanelType& type, std::string name,
                          std::function<PanelConfigPtr()> config = nullptr);
  void ShowChooseGuildPanel();
  void JoinGuild(std::int32_t returnTo);
  void ShowWelcomeInGuildPanel();
  TutorialStep& HighlightTutorialTag(std::string tag, std::string name);
  virtual TutorialStep& ShowMainPanel();
  void ScrollBattles();
  void ShowBoxMessage1();
  void CloseBoxMessage(std::string name);
  void ShowBoxMessage2();
  TutorialStep& EnterTraining(Training training);
  void WaitForBattlePanelLoaded();
  void ShowBattleGoals(Training training);
  void CloseBattleGoals(Training training);
  TutorialStep& TapPlayButton(Training training, std::int32_t roll, bool holdsInput, std::int32_t returnTo);
  void ShowBattleDialogue(const std::string& translationTag, const std::string& name);
  void CloseBattleDialogue();
  void WaitForCritOpened();
  void WaitForCritClosed();
  void WaitForAnimationToFinish(Training finished);
  void ShowBattleCompleted(Training training);
  void ClaimBattleRewards(std::int32_t returnTo);
  void WaitForLevelUpClosed();

  // --- For the actions of steps

  // Holds the step that is starting. The result releases it, unless it has ended by then.
  static Action Hold();
  // Releases a step when the panel is on screen.
  static void ReleaseWhenShown(const Halvik::PanelType& type, const Action& release);
  // The index of the step that is added next, or of a later one.
  std::int32_t NextIndex(std::int32_t offset = 0) const { return static_cast<std::int32_t>(Steps.size()) + offset; }

  Tutorial::StepList Steps;

 private:
  bool IsTraining() const;       // a training battle is on the panel stack
  bool IsTrainingShown() const;  // false behind another screen, where its dice and its bar stand still
  void PauseRoll(const std::string& translationTag, const Action& release);

  const Halvik::PanelType _battlePanelType;
  bool _dicesAnimationPlaying = false;  // the roll may go on after an explanation
};

}  // namespace Zemlo
