#include <set>

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/events/boss/BossEventPanelType.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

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
    _gift = own == nullptr ? nullptr : own->Gift;
    const bool hasRank = _gift && _gift->Rank.IsSent();
    _rank->SetText(hasRank ? std::to_string(_gift->Rank.Value()) : "");
    _score->SetText(_gift ? _gift->Score1 : 0);

    const auto event = BossEventDataProvider::Event(_gift ? _gift->StaticEventId.Value() : 0);
    _background->LoadAssetAsync(event ? event->RewardPopupAssetId.Value() : 0);
    _name->Setup(ClientStringsExt::GetTag(event ? event->NameTagId.Value() : 0), "");
    _name->SetText();

    const ItemConfigs rewards = _gift ? _gift->GetRewards() : ItemConfigs();
    _rewards->RebuildSlots<ItemSpawner>(static_cast<int>(rewards.size()), [&](ItemSpawner& slot, int index) {
      slot.Setup(rewards[static_cast<std::size_t>(index)]);
    });
  }

 private:
  friend struct BossEventRewardPanelType;

  void Claim() {
    const Vector2 from = _rewards->Host().Rect().WorldPosition();
    const auto gift = std::exchange(_gift, nullptr);
    if (const Gameplay* game = GameServices::Game(); game != nullptr && gift) {
      game->GuildActions->CollectGift(gift->Id, [from](ServerAnswer answer) { HeldRewards(answer).Release(from); });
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

// Offers the rewards of boss events. One that the player does not collect comes back on the next visit.
class BossEventRewardPopupOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    onOpen(!IsAnyTutorialActive() && TryOpen(std::move(onClose)));
  }

 protected:
  void OnEnable() override { _offered.clear(); }

 private:
  bool TryOpen(std::function<void()> onClose) {
    const Gameplay* game = GameServices::Game();
    if (game == nullptr || !game->GiftsInventory) return false;
    for (const auto& gift : game->GiftsInventory->GetGifts(GiftGroup::EBattle)) {
      if (_offered.contains(gift->Id)) continue;
      const auto config = std::make_shared<BossEventRewardPanelConfig>(gift, std::move(onClose));
      if (!PanelsManager::EnqueuePopup(BossEventPanelType::BossEventReward, config)) return false;
      _offered.insert(gift->Id);
      return true;
    }
    return false;
  }

  std::set<std::int64_t> _offered;
};

TYPE(BossEventRewardPopupOpener, HomePopupOpener) {}

}  // namespace Zemlo
