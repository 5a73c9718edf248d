#pragma once

#include "game/flow/RefreshedOn.h"
#include "game/home/battles/BattleSlot.h"
#include "game/home/main/NewSeasonBanner.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class Animator;
}

namespace Zemlo {

// A home screen of the first-start tutorial. Its animator opens with an introduction, until the player goes on to the
// training battles.
class HomePanelTrainingTutorialWithoutGuild : public GamePanel {
 public:
  void PlayNextStep();

 protected:
  void OnEnable() override;

 private:
  friend struct HomePanelTrainingTutorialWithoutGuildType;

  Ref<Animator> _animator;
  bool _isIntroduced = false;
};

// The same for a member of a guild, with the battles of the guild.
class HomePanelTraining : public ListeningTo<HomePanelTrainingTutorialWithoutGuild, BattleLog> {
 public:
  void OnEvent(BattleLog&) override;

 protected:
  void OnEnable() override;

 private:
  friend struct HomePanelTrainingType;

  void Refresh();

  Ref<BattleSlot> _battleSlot;
  Ref<BattleSlot> _battleSlot2;
  Ref<NewSeasonBanner> _newSeason;
};

}  // namespace Zemlo
