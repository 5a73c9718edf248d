/*
 * Runs the crit attack screen of a boss battle. OnSetup fills in rewards, artwork and gold bonus
 * for the coming attack and loads the boss. A tap then calls Attack, which picks the treasure to
 * reveal and starts the main animator, and BossGetHit and ShowResult carry the scene on to its
 * result. AttackBlocked decides the outcome before the tap, so the chosen target affects only what
 * is shown. The panel can be set up repeatedly and keeps a loaded boss for the next attack.
 */
#include "engine/animation/Animator.h"
#include "engine/math/Random.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/battle/crit/panels/CritAttackPanelBase.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/events/boss/scene/BattleBoss.h"

namespace Zemlo {

// A critical hit against a boss: the player picks one of several targets, and finds the treasure behind it unless the
// attack is blocked.
class BossEventCritAttackPanel : public CritAttackPanelBase {
 protected:
  void OnSetup(const CritAttackConfig& config) override;
  void OnEnable() override;

 private:
  friend struct BossEventCritAttackPanelType;

  void Attack(std::int32_t index);
  void BossGetHit();  // called by the clip when the attack lands
  void ShowResult() { _resultSwitch->SetState(1); }

  void SetupRewards(const CritAttackConfig& config);
  void SetupBoss(const std::shared_ptr<StaticBossEvent>& event);
  void ResetAnimators();
  std::int32_t ShownReward(std::int32_t tapped) const;

  Ref<BattleBossLoader> _bossLoader;
  Ref<AssetImage> _backgroundImage;
  Ref<ItemBase> _xpItem;
  Ref<ItemBase> _attackPointsItem;
  Ref<MultiSwitch> _goldBonusSwitch;
  Ref<TextSetter> _goldBonusValue;
  Ref<Animator> _mainAnimator;
  Ref<MultiSwitch> _successfulSwitch;
  Ref<MultiSwitch> _resultSwitch;  // on when the attack is over
  std::vector<Ref<MultiSwitch>> _specialRewards;

  Ref<BattleBoss> _boss;
  std::optional<std::uint64_t> _bossId;
  bool _isLoading = false;
};

// The panel of the product's boss battles.
class VuderiBossEventCritPanel : public BossEventCritAttackPanel {};

TYPE(BossEventCritAttackPanel, CritAttackPanelBase) {
  Field("_bossLoader", &BossEventCritAttackPanel::_bossLoader);
  Field("_backgroundImage", &BossEventCritAttackPanel::_backgroundImage);
  Field("_xpItem", &BossEventCritAttackPanel::_xpItem);
  Field("_attackPointsItem", &BossEventCritAttackPanel::_attackPointsItem);
  Field("_goldBonusSwitch", &BossEventCritAttackPanel::_goldBonusSwitch);
  Field("_goldBonusValue", &BossEventCritAttackPanel::_goldBonusValue);
  Field("_mainAnimator", &BossEventCritAttackPanel::_mainAnimator);
  Field("_successfulSwitch", &BossEventCritAttackPanel::_successfulSwitch);
  Field("_resultSwitch", &BossEventCritAttackPanel::_resultSwitch);
  Field("_specialRewards", &BossEventCritAttackPanel::_specialRewards);
  Handler("Attack", &BossEventCritAttackPanel::Attack);
  Handler("BossGetHit", &BossEventCritAttackPanel::BossGetHit);
  Handler("ShowResult", &BossEventCritAttackPanel::ShowResult);
}
TYPE(VuderiBossEventCritPanel, BossEventCritAttackPanel) {}

namespace {

constexpr BattleBossConfig AsTarget{.IsCrit = true};

// Negative amounts are raised to 0 before the cast, since -5 as an unsigned number would become a
// huge reward. An amount of 0 hides the item.
template <class TConfig>
void ShowBossReward(const Ref<ItemBase>& item, std::int64_t amount, std::optional<std::int64_t> uncapped) {
  TConfig config(static_cast<std::uint64_t>(std::max<std::int64_t>(amount, 0)), uncapped);
  item->Setup(config);
  item->Host().SetActive(amount != 0);
}

}  // namespace

void BossEventCritAttackPanel::OnSetup(const CritAttackConfig& config) {
  SetupRewards(config);
  // A missing battle id becomes 0. If no event is found, the background id and the gold multiplier
  // fall back to 0 as well.
  const auto event = BossEventDataProvider::EventOf(BossEventDataProvider::FindBattle(config.BattleId.value_or(0)));
  SetupBoss(event);
  _backgroundImage->LoadAssetAsync(event ? event->CritBackgroundAssetId.Value() : 0);
  _successfulSwitch->SetState(!AttackBlocked);
  // Undoes ShowResult and the revealed treasure of the previous attack.
  _resultSwitch->SetState(0);
  for (const Ref<MultiSwitch>& reward : _specialRewards) reward->SetState(0);

  // With multipliers of 3 and 5, a blocked attack shows 3 and a successful one 5. A multiplier of
  // 1 or less changes nothing for the player, so the bonus is switched off.
  const std::int32_t gold = event ? (AttackBlocked ? event->GoldMultiplier : event->GoldCritMultiplier).Value() : 0;
  _goldBonusSwitch->SetState(gold > 1);
  _goldBonusValue->SetText(gold);
  ResetAnimators();
}

void BossEventCritAttackPanel::SetupRewards(const CritAttackConfig& config) {
  const CritResult nothing;
  const CritResult& result = config.CritResult ? *config.CritResult : nothing;
  ShowBossReward<AttackPointsConfig>(_attackPointsItem, result.Score, result.GetUncappedScore());
  ShowBossReward<XpConfig>(_xpItem, result.Xp, result.GetUncappedXp());
}

void BossEventCritAttackPanel::SetupBoss(const std::shared_ptr<StaticBossEvent>& event) {
  const std::uint64_t id = event ? event->BossAssetId.Value() : 0;
  // A finished load with a matching id means that _boss is set and can be reused. _bossId starts
  // out empty rather than 0, so even a first setup with id 0 goes through the loader and gets a
  // boss.
  if (_bossId == id && !_isLoading) {
    _boss->Setup(AsTarget);
    return;
  }
  _bossId = id;
  _isLoading = true;
  _bossLoader->Load(event, WhileAlive(this, [this](const Ref<BattleBoss>& boss) {
                      _boss = boss ? boss : _bossLoader->Default();
                      // Clearing the id makes the comparison above fail next time. Until then the
                      // default boss stands in.
                      if (!boss) _bossId.reset();  // the next critical hit tries again
                      _isLoading = false;
                      _boss->Setup(AsTarget);
                    }));
}

void BossEventCritAttackPanel::OnEnable() {
  CritAttackPanelBase::OnEnable();
  ResetAnimators();
}

void BossEventCritAttackPanel::ResetAnimators() {
  // An animator that is not running during OnSetup is skipped there, and OnEnable gives it a
  // second chance.
  if (_mainAnimator->IsRunning()) _mainAnimator->Rebind();
}

void BossEventCritAttackPanel::Attack(std::int32_t index) {
  // The order matters: while the boss is loading, the check stops before the exchange, so an early
  // tap does not use up the attack. Once loaded, the first tap sets the flag and later taps find
  // it set.
  if (_isLoading || std::exchange(IsPerformingAttack, true)) return;
  const std::int32_t shown = ShownReward(index);
  for (std::int32_t at = 0; const Ref<MultiSwitch>& reward : _specialRewards) reward->SetState(at++ == shown);
  // Clears a trigger left over from before. The two parameters are set ahead of the new trigger,
  // so that the transition it starts already sees them.
  _mainAnimator->ResetTrigger("hit");
  _mainAnimator->SetBool("isSuccessful", !AttackBlocked);
  _mainAnimator->SetInt("target", index);
  _mainAnimator->SetTrigger("hit");
}

// The treasure was behind another target if the attack is blocked.
std::int32_t BossEventCritAttackPanel::ShownReward(std::int32_t tapped) const {
  const auto count = static_cast<std::int32_t>(_specialRewards.size());
  if (!AttackBlocked) return tapped;
  // There is no other target to choose. As no index equals -1, Attack then reveals no treasure.
  if (count < 2) return -1;
  // Draws from one target fewer than there are and steps over the tapped one, so the others are
  // equally likely. With 4 targets and 1 tapped, the draw is 0 to 2: 0 stays 0, 1 becomes 2 and 2
  // becomes 3.
  const std::int32_t other = Random::Shared().Integer(0, count - 1);  // exclusive
  return other < tapped ? other : other + 1;
}

void BossEventCritAttackPanel::BossGetHit() {
  if (!_boss) return;
  // The id is empty while the default boss stands in, and the hit then carries 0.
  _boss->GetHit(std::make_shared<GetHitConfig>(GetHitConfig{static_cast<std::int64_t>(_bossId.value_or(0))}));
  _boss->ChangeEmotion(BattleBossEmotion::Cry);
}

}  // namespace Zemlo
