#pragma once

#include <memory>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "game/flow/utils/TimedCall.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

// The best attacker and the best defender of a battle. While it runs, shows how far the player is from taking their
// places.
class BattleChampionAndTankInfo : public Component {
 public:
  void Setup(const std::shared_ptr<Battle>& battle);

 protected:
  void OnDisable() override { _end.Cancel(); }

 private:
  friend struct BattleChampionAndTankInfoType;

  void ShowWinner(const BattleActionsBase::Best& best, const Ref<UserAvatar>& avatar,
                  const Ref<Abstracts::GuildBanner>& banner, const Ref<Label>& name, const Ref<MultiSwitch>& side);

  Ref<MultiSwitch> _endedSwitch;
  Ref<MultiSwitch> _resultSwitch;  // 0: running, 1: team 1 won, 2: it did not
  Ref<MultiSwitch> _championSwitch, _tankSwitch;
  Ref<MultiSwitch> _championScoreSwitch, _tankScoreSwitch;  // 0: running, 1: of the player's guild, 2: of another
  Ref<TextSetter> _championScore, _tankScore;
  Ref<TextSetter> _myScoreChampion, _myScoreTank;
  Ref<ProgressBarBase> _championProgressBar, _tankProgressBar;
  Ref<UserAvatar> _championUserAvatar, _tankUserAvatar;
  Ref<Abstracts::GuildBanner> _championGuildBanner, _tankGuildBanner;
  Ref<Label> _championName, _tankName;

  std::shared_ptr<Battle> _battle;
  TimedCall _end;
};

}  // namespace Zemlo
