/*
 * Shows the gift won in a boss event and collects it. The opener picks a gift that was not offered
 * yet and passes it along in the config. Setup fills the texts, the picture and the reward slots
 * from that gift, and Claim sends the request to collect it and closes the panel. The stored gift
 * doubles as the mark that there is still something to claim.
 */
#include <algorithm>

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/events/boss/BossEventPanelType.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/seasons/season/results/SeasonGiftsOpener.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/items/RebuildRewards.h"

namespace Zemlo {

struct BossEventRewardPanelConfig : HomePopupConfig {
  BossEventRewardPanelConfig(std::shared_ptr<Zemlo::Gift> gift, std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)), Gift(std::move(gift)) {}

  std::shared_ptr<Zemlo::Gift> Gift;
};

// What the player has won in a boss event.
class BossEventRewardPanel : public HomePopup {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    HomePopup::Setup(config, tabIndex);
    const auto* own = dynamic_cast<const BossEventRewardPanelConfig*>(config.get());
    // A config of another type counts as no gift. The fields below are then set to empty or zero
    // values, so nothing remains from an earlier showing.
    _gift = own == nullptr ? nullptr : own->Gift;
    const bool hasRank = _gift && _gift->Rank.IsSent();
    _rank->SetText(hasRank ? std::to_string(_gift->Rank.Value()) : "");
    _score->SetText(_gift ? _gift->Score1 : 0);

    // The event can be null even if there is a gift, hence the separate checks below.
    const auto event = BossEventDataProvider::Event(_gift ? _gift->StaticEventId.Value() : 0);
    _background->LoadAssetAsync(event ? event->RewardPopupAssetId.Value() : 0);
    _name->ShowTag(ClientStringsExt::GetTag(event ? event->NameTagId.Value() : 0));

    const ItemConfigs rewards = _gift ? _gift->GetRewards() : ItemConfigs();
    RebuildRewards(*_rewards, rewards);
  }

 private:
  friend struct BossEventRewardPanelType;

  void Claim() {
    // The position is taken now and captured by value, because the answer may arrive when the
    // panel is already closed. For the same reason the callback does not capture the panel.
    const Vector2 from = _rewards->Host().Rect().WorldPosition();
    // Taking the gift out before the request makes a second press harmless: it finds null, sends
    // nothing and just closes the panel.
    const auto gift = std::exchange(_gift, nullptr);
    if (gift) {
      GameServices::Game()->GuildActions->CollectGift(
          gift->Id, [from](ServerAnswer answer) { HeldRewards(answer).Release(from); });
    }
    ForceClose();
  }

  Ref<AssetImage> _background;
  Ref<TextSetter> _name;
  Ref<TextSetter> _rank;
  Ref<TextSetter> _score;
  Ref<Slots> _rewards;

  std::shared_ptr<Gift> _gift;
};

TYPE(BossEventRewardPanel, HomePopup) {
  Field("_background", &BossEventRewardPanel::_background);
  Field("_name", &BossEventRewardPanel::_name);
  Field("_rank", &BossEventRewardPanel::_rank);
  Field("_score", &BossEventRewardPanel::_score);
  Field("_rewards", &BossEventRewardPanel::_rewards).ListOf<ItemSpawner>();
  Handler("Claim", &BossEventRewardPanel::Claim);
}

// Offers the rewards of boss events.
class BossEventRewardPopupOpener : public SeasonGiftsOpener {
 protected:
  bool TryOpen(const GiftsInventory& gifts, std::function<void()> onClose) override {
    const auto rewards = gifts.GetGifts(GiftGroup::EBattle);
    const auto next = std::ranges::find_if_not(rewards, [this](const GiftPtr& gift) { return WasOffered(gift); });
    // The test against end has to come first, since the offer dereferences `next`. If gifts A and
    // B are waiting and A was already offered, B is the one to open.
    return next != rewards.end() &&
           Offer<BossEventRewardPanelConfig>(BossEventPanelType::BossEventReward, {*next}, *next, std::move(onClose));
  }
};

TYPE(BossEventRewardPopupOpener, SeasonGiftsOpener) {}

}  // namespace Zemlo
