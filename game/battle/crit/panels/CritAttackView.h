#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Event.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/rewards/Items.h"
#include "game/shell/binding/PlayerProperties.h"
#include "parts/view/widgets/GameViews.h"

namespace Engine {
class Animator;
}

namespace Zemlo {

class BattleKickBehaviour;
class UserAvatar;
struct CritAttackConfig;
namespace Abstracts {
class GuildBanner;
}

// Everything that a CritAttackPanel shows. The template CritShot is ready to use.
class CritAttackView : public Component {
 public:
  // Raised by the template's controls.
  Event<std::int32_t> TargetChosen;
  Event<> Shared;

  // Prepares the view for another shot.
  void Reset();
  void ShowPlayers(const CritAttackConfig& config);
  // An amount of 0 is hidden.
  void ShowRewards(const CritAttackConfig& config, std::int64_t bonusAttackPoints, std::int64_t bonusXp);
  void ShowShields(std::int32_t count);
  void ShowSuccess(bool isSuccessful) { _successSwitch->SetState(isSuccessful); }
  void SetShareable(bool isShareable) { _shareSwitch->SetState(isShareable); }

  // The shield on the chosen target is there if it has blocked the shot. The opponent's other shields cover the other
  // targets.
  void ShowShieldsOnHero(std::int32_t target, bool isBlocked, std::int32_t shieldsLeft);
  // Without a target (-1) the shot is only prepared.
  void PlayShot(std::int32_t target, bool isSuccessful);

  const std::string& OpponentName() const { return _name; }
  std::int64_t OpponentGuildId() const { return _guildId; }

 private:
  friend struct CritAttackViewType;

  void ChooseTarget(std::int32_t target) { TargetChosen.Invoke(target); }
  void Share() { Shared.Invoke(); }

  Ref<ItemBase> _xpItem;
  Ref<ItemBase> _attackPointsItem;
  Ref<Animator> _animator;
  Ref<BattleKickBehaviour> _kick;
  std::vector<Ref<MultiSwitch>> _shieldsOnHero;
  std::vector<Ref<MultiSwitch>> _shields;
  Ref<MultiSwitch> _successSwitch;
  Ref<MultiSwitch> _resultSwitch;  // on when the shot is over
  Ref<MultiSwitch> _shareSwitch;
  Ref<UserAvatar> _avatar;
  Ref<TextSetter> _playerName;
  std::vector<Ref<UserAvatar>> _opponentAvatars;
  std::vector<Ref<TextSetter>> _opponentNames;
  Ref<Abstracts::GuildBanner> _opponentGuildBanner;
  Ref<TextSetter> _opponentGuildName;
  Ref<HeroIdProperty> _opponentId;
  Ref<MultiSwitch> _hasOpponentSwitch;  // a scripted attack of the tutorial has neither
  Ref<MultiSwitch> _hasGuildSwitch;
  Event<> _successfulAttack;
  Event<> _failedAttack;

  std::string _name;
  std::int64_t _guildId = 0;
};

}  // namespace Zemlo
