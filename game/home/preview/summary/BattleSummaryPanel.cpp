/*
 * Fills the summary from one gift and lets the player collect it. OnSetup publishes the gift's id,
 * resets the reward views and shows those which the gift uses. Claim sends the request and marks
 * it with _isClaiming; the answer releases the held rewards from the places of the items and
 * closes the panel. RequestRefreshedData uses the same flag to close the panel if the gift has
 * gone without an answer.
 */
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/model/battle/BattleGifts.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/contracts/configs/BattleSummaryPanelConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/rateus/RateUsPopupHomeOpener.h"

namespace Zemlo {

// The result of a finished battle and the player's reward. Its child views read the gift from the GiftIdProperty.
class BattleSummaryPanel : public ConfiguredPanel<BattleSummaryPanelConfig> {
  friend struct BattleSummaryPanelType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    _isClaiming = false;
    _giftId->SetValue(config.GiftId);
    const auto gift = FindGift(config.GiftId);
    const std::int64_t guild = PlayersGuildIn(gift.get());
    // Scores and result depend on the guild passed in; an unknown gift reads 0 to 0 with no
    // result.
    _score1->SetText(gift ? gift->GetScore1(guild) : 0);
    _score2->SetText(gift ? gift->GetScore2(guild) : 0);
    const BattleResult result = gift ? gift->GetBattleResult(guild) : BattleResult::None;
    SetStateSafe(_battleStateSwitch, result);
    if (result == BattleResult::Lost) PostponeRateUs();
    // The panel may be set up again with another gift, so the reward views are hidden before any
    // is shown. The optional items can be null.
    for (const Ref<ItemBase>& item : {_gemItem, _xpItem, _energyItem, _item}) {
      if (item) ChangeActive(&item->Host(), false);
    }
    SetStateSafe(_seasonPointsItem, false);
    CloseTooltip();
    if (!gift) return;
    // A gift has three typed amounts, and ShowReward skips those below 1.
    ShowReward(gift->Type.Value(), gift->Amount.Value());
    ShowReward(gift->Type2.Value(), gift->Amount2.Value());
    ShowReward(gift->Type3.Value(), gift->Amount3.Value());
    for (const auto& reward : gift->GetRewards()) {
      if (!_item || dynamic_cast<const ItemConfig*>(reward.get()) == nullptr) continue;
      _item->Setup(*reward);
      ChangeActive(&_item->Host(), true);
    }
  }

  void ShowReward(GiftType type, std::int64_t amount) {
    // This must stay ahead of the casts: an amount of -1 would become 18446744073709551615 as an
    // unsigned number.
    if (amount < 1) return;
    if (type == GiftType::Xp) Show(_xpItem, XpConfig(static_cast<std::uint64_t>(amount)));
    if (type == GiftType::Energy) Show(_energyItem, EnergyConfig(static_cast<std::uint64_t>(amount)));
    if (type == GiftType::SeasonPassPoints) {
      SetStateSafe(_seasonPointsItem, true);
      _seasonPointsAmount->SetText(amount);
    }
  }
  template <class T>
  static void Show(const Ref<ItemBase>& item, T config) {
    item->Setup(config);
    ChangeActive(&item->Host(), true);
  }

  // The answer to a claim can get lost with the connection. Then there is nothing left to claim.
  void RequestRefreshedData() override {
    // Before a claim, a missing gift leaves the result on screen.
    if (_isClaiming && !FindGift(_giftId->Value())) Close();
  }

  void Claim() {
    const std::int64_t id = _giftId->Value();
    if (id <= 0) return;
    const auto gift = FindGift(id);
    if (!gift && _isClaiming) return;  // the gift comes back if the request fails
    // One second left is still enough; at 0 the gift counts as expired. A gift that is missing
    // without a claim is treated alike.
    if (!gift || gift->SecondsToExpire(GameServices::GetCurrentTimestamp()) <= 0) {
      ErrorNotifier::ShowAlert("T_GIFT_EXPIRED");
      Close();
      return;
    }
    // Set before the request, so that a second press or a refresh which finds the gift gone knows
    // that a claim is under way.
    _isClaiming = true;
    const auto onCollected = [this](ServerAnswer answer) {
      const Vector2 centre = Host().Rect().WorldPosition();
      // Must come before Close, while the items are still active and PlaceOf can give their
      // positions.
      HeldRewards(answer).Release(PlaceOf(_energyItem, centre), PlaceOf(_xpItem, centre), centre);
      Close();
    };
    GameServices::Game()->GuildActions->CollectGift(id, WhileAlive(this, onCollected));
  }
  // A hidden or missing item has no place on screen to start from, so its reward uses the other
  // position.
  static Vector2 PlaceOf(const Ref<ItemBase>& item, Vector2 otherwise) {
    return item && item->Host().IsActive() ? item->Host().Rect().WorldPosition() : otherwise;
  }

  void ShowTooltip() { SetTooltip(true); }
  void CloseTooltip() { SetTooltip(false); }
  void SetTooltip(bool isShown) {
    SetStateSafe(_tooltipSwitch, isShown);
    SetStateSafe(_closeTooltipButtonSwitch, isShown);
  }

  Ref<GiftIdProperty> _giftId;
  Ref<TextSetter> _score1, _score2;
  Ref<MultiSwitch> _battleStateSwitch;  // takes a BattleResult
  Ref<ItemBase> _gemItem, _xpItem, _energyItem, _item;
  Ref<MultiSwitch> _seasonPointsItem;
  Ref<TextSetter> _seasonPointsAmount;
  Ref<MultiSwitch> _tooltipSwitch, _closeTooltipButtonSwitch;

  // Stays true until the next OnSetup. It does not stop a new claim as long as the gift is found.
  bool _isClaiming = false;
};

TYPE(BattleSummaryPanel, GamePanel) {
  Field("_giftId", &BattleSummaryPanel::_giftId);
  Field("_score1", &BattleSummaryPanel::_score1);
  Field("_score2", &BattleSummaryPanel::_score2);
  Field("_battleStateSwitch", &BattleSummaryPanel::_battleStateSwitch);
  Field("_gemItem", &BattleSummaryPanel::_gemItem).Optional();
  Field("_xpItem", &BattleSummaryPanel::_xpItem);
  Field("_energyItem", &BattleSummaryPanel::_energyItem);
  Field("_item", &BattleSummaryPanel::_item).Optional();
  Field("_seasonPointsItem", &BattleSummaryPanel::_seasonPointsItem);
  Field("_seasonPointsAmount", &BattleSummaryPanel::_seasonPointsAmount);
  Field("_tooltipSwitch", &BattleSummaryPanel::_tooltipSwitch).Optional();
  Field("_closeTooltipButtonSwitch", &BattleSummaryPanel::_closeTooltipButtonSwitch).Optional();
  Handler("Claim", &BattleSummaryPanel::Claim);
  Handler("ShowTooltip", &BattleSummaryPanel::ShowTooltip);
  Handler("CloseTooltip", &BattleSummaryPanel::CloseTooltip);
}
// Names the field by text, as the TYPE block does, so both must change if the field is renamed.
static const SwitchStates battleSummaryPanelBattleStateSwitch(typeid(BattleSummaryPanel), "_battleStateSwitch",
                                                              StatesOf<BattleResult>());

}  // namespace Zemlo
