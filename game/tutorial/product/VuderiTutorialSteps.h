#pragma once

#include "game/tutorial/initial/InitialTutorial_Steps.h"

namespace Zemlo {

// A shorter introduction of the home screen.
class VuderiTutorialSteps_Default : public InitialTutorial_Steps {
 public:
  using InitialTutorial_Steps::InitialTutorial_Steps;

 protected:
  void Build() override;

  // From the animated home screen into the first training battle.
  void AnimatedHomeSteps(const Halvik::PanelType& home, std::int32_t returnTo);
};

// Many rolls lead to a minigame.
class VuderiTutorialSteps_MiniGames : public VuderiTutorialSteps_Default {
 public:
  using VuderiTutorialSteps_Default::VuderiTutorialSteps_Default;

 protected:
  void Build() override;
  Halvik::PanelType CritTypeOf(Training training, std::int32_t roll) const override;
};

// The player trains first and joins a guild at the end.
class VuderiTutorialSteps_WithoutGuild : public VuderiTutorialSteps_Default {
 public:
  using VuderiTutorialSteps_Default::VuderiTutorialSteps_Default;

 protected:
  void Build() override;
  TutorialStep& ShowMainPanel() override;
  Action AfterTraining() const override;

 private:
  void Finish(std::int32_t returnTo);
};

}  // namespace Zemlo
