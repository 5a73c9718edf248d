/*
 * Puts the data of a critical hit into the template's widgets and plays the shot. A showing starts
 * with Reset, ShowPlayers and ShowShields; ShowRewards may be called again when a bonus has been
 * added. PlayShot then drives the animator. Input goes the other way: the template's handlers
 * raise TargetChosen and Shared, and the panel decides what follows. The opponent's name and guild
 * id are kept from ShowPlayers for a later share.
 */
#include "game/battle/crit/panels/CritAttackView.h"

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/crit/kick/BattleKickBehaviour.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

// Optional fields may be left out of a template. The others are used without a check, so a
// template has to fill them.
TYPE(CritAttackView, Component) {
  Field("_xpItem", &CritAttackView::_xpItem);
  Field("_attackPointsItem", &CritAttackView::_attackPointsItem);
  Field("_animator", &CritAttackView::_animator);
  Field("_kick", &CritAttackView::_kick);
  Field("_shieldsOnHero", &CritAttackView::_shieldsOnHero);
  Field("_shields", &CritAttackView::_shields);
  Field("_successSwitch", &CritAttackView::_successSwitch);
  Field("_resultSwitch", &CritAttackView::_resultSwitch);
  Field("_shareSwitch", &CritAttackView::_shareSwitch);
  Field("_avatar", &CritAttackView::_avatar);
  Field("_playerName", &CritAttackView::_playerName);
  Field("_opponentAvatars", &CritAttackView::_opponentAvatars);
  Field("_opponentNames", &CritAttackView::_opponentNames);
  Field("_opponentGuildBanner", &CritAttackView::_opponentGuildBanner);
  Field("_opponentGuildName", &CritAttackView::_opponentGuildName);
  Field("_hasOpponentSwitch", &CritAttackView::_hasOpponentSwitch).Optional();
  Field("_hasGuildSwitch", &CritAttackView::_hasGuildSwitch).Optional();
  Field("_opponentId", &CritAttackView::_opponentId).Optional();
  Event("_successfulAttack", &CritAttackView::_successfulAttack);
  Event("_failedAttack", &CritAttackView::_failedAttack);
  Handler("ChooseTarget", &CritAttackView::ChooseTarget);
  Handler("Share", &CritAttackView::Share);
}

namespace {

// These names must be the same as the parameters of the template's animator.
const std::string HitTrigger = "hit";
const std::string SuccessFlag = "isSuccessful";
const std::string TargetNumber = "target";

UserAvatarConfig WithFlag(std::int64_t playerId) {
  return UserAvatarConfig(playerId, /*showLevel=*/false, /*showOnline=*/false);
}

// In the battle, players may still have the names that they started with.
std::string NameOfPlayer(std::int64_t playerId, BattleActionsBase* battle) {
  // Without a battle, or without such a fighter in it, the name comes from the known profile, and
  // is empty if there is none.
  const auto fighter = battle == nullptr ? nullptr : battle->GetFighterAtRandomLine(playerId);
  if (fighter) return fighter->Name();
  const auto player = FindPlayerInfo(playerId);
  return player ? player->Name() : "";
}

// The avatar appears when the profile has arrived.
void LoadProfile(std::int64_t playerId) {
  // An id of 0 stands for no opponent, and a player who is already known isn't requested again.
  if (playerId > 0 && !FindPlayerInfo(playerId)) {
    GameServices::Game()->PlayerActions->GetPlayersProfile({playerId}, {});
  }
}

template <class TConfig>
void ShowAmount(const Ref<ItemBase>& item, std::int64_t amount, std::optional<std::int64_t> uncapped) {
  // The amount is cut at 0 before the cast, because -1 would turn into the largest unsigned
  // number.
  TConfig config(static_cast<std::uint64_t>(std::max<std::int64_t>(amount, 0)), uncapped);
  item->Setup(config);
  item->Host().SetActive(amount != 0);
}

}  // namespace

void CritAttackView::Reset() {
  _kick->Reset();
  _resultSwitch->SetState(0);
  // A trigger left over from the last showing could start the hit before a target is chosen.
  if (_animator->IsRunning()) _animator->ResetTrigger(HitTrigger);
  for (const Ref<MultiSwitch>& shield : _shieldsOnHero) shield->SetState(0);
}

void CritAttackView::ShowPlayers(const CritAttackConfig& config) {
  const auto battle = FindBattle(config.BattleId.value_or(0));
  const std::int64_t opponentId = config.CritResult ? config.CritResult->OpponentId : 0;

  _avatar->Setup(WithFlag(MyPlayerId()));
  _playerName->SetText(PlayerText(MyPlayerName()));
  LoadProfile(opponentId);
  // Read once per showing; a profile that arrives later doesn't change this text.
  _name = NameOfPlayer(opponentId, QueriesOf(battle));
  for (const Ref<UserAvatar>& avatar : _opponentAvatars) avatar->Setup(WithFlag(opponentId));
  for (const Ref<TextSetter>& name : _opponentNames) name->SetText(PlayerText(_name));
  if (_opponentId) _opponentId->SetValue(opponentId);
  SetStateSafe(_hasOpponentSwitch, opponentId != 0);

  const BattleTeams teams = TeamsOf(battle);
  const Team& rival = teams.Rival();
  _guildId = rival.Id;
  // The banner is set up even without a guild and then hidden, so it never keeps the one of an
  // earlier opponent.
  _opponentGuildBanner->Setup(*rival.Banner);
  _opponentGuildBanner->Host().SetActive(_guildId > 0);
  SetStateSafe(_hasGuildSwitch, _guildId > 0);
  _opponentGuildName->SetText(PlayerText(rival.Name));
}

void CritAttackView::ShowRewards(const CritAttackConfig& config, std::int64_t bonusAttackPoints, std::int64_t bonusXp) {
  // Stands in for a missing result, so that the bonus alone is shown. The uncapped values come
  // from the result and don't include the bonus.
  const CritResult nothing;
  const CritResult& result = config.CritResult ? *config.CritResult : nothing;
  ShowAmount<AttackPointsConfig>(_attackPointsItem, result.Score + bonusAttackPoints, result.GetUncappedScore());
  ShowAmount<XpConfig>(_xpItem, result.Xp + bonusXp, result.GetUncappedXp());
}

void CritAttackView::ShowShields(std::int32_t count) {
  // A count of 2 with three switches gives on, on, off.
  for (std::int32_t index = 0; const Ref<MultiSwitch>& shield : _shields) shield->SetState(index++ < count);
}

void CritAttackView::ShowShieldsOnHero(std::int32_t target, bool isBlocked, std::int32_t shieldsLeft) {
  for (std::int32_t index = 0; const Ref<MultiSwitch>& shield : _shieldsOnHero) {
    // The chosen target doesn't use up a shield. With target 1, a block and 1 shield left, target
    // 0 takes that shield, target 1 shows the blocking one and target 2 stays free. With target
    // -1, the shields simply fill the targets from the first.
    shield->SetState(index++ == target ? isBlocked : shieldsLeft-- > 0);
  }
}

void CritAttackView::PlayShot(std::int32_t target, bool isSuccessful) {
  _kick->Finish();
  _animator->ResetTrigger(HitTrigger);
  // Flag and number are set before the trigger, so that they are in place when the hit starts.
  _animator->SetBool(SuccessFlag, isSuccessful);
  _animator->SetInt(TargetNumber, target);
  _animator->SetTrigger(HitTrigger);
  (isSuccessful ? _successfulAttack : _failedAttack).Invoke();
}

}  // namespace Zemlo
