/*
 * Implements the pop-ups around a lottery event: two for the running event and two for the gifts
 * that follow it. The gift panels share a base that finds the gift by id, lets the subclass fill
 * in the details through Show, and guards the claim request against repetition. A separate closer
 * component remembers the active event when it is enabled and closes the panel on its object once
 * another event, or none, is active.
 */
#include <optional>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/events/lottery/LotteryEventsPanelType.h"
#include "game/events/lottery/header/LotteryEventBehaviour.h"
#include "game/events/lottery/model/LotteryEventUpdates.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/events/lottery/panels/LotteryPanelConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/gifts/GiftCollectingStrategy.h"
#include "game/model/Root.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// Closes the panel on the same object when the event that was running has ended.
class LotteryEventEndCloser : public ListeningTo<Component, LotteryEventUpdateData, Season> {
 public:
  // Both updates lead to the same check, because an event can run out by time and new season data
  // can change the schedule.
  void OnEvent(LotteryEventUpdateData&) override { CloseIfOver(); }
  void OnEvent(Season&) override { CloseIfOver(); }

 protected:
  // The id is taken anew at every enabling, so a panel that is reused for a later event is tied to
  // that one. If no event is active it is 0, and the next update closes the panel.
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    _eventId = LotteryEventsDataProvider::ActiveEventId();
  }

 private:
  void CloseIfOver() {
    const std::uint32_t active = LotteryEventsDataProvider::ActiveEventId();
    // If the panel was enabled during event 7, an update that still finds 7 changes nothing, while
    // 8 or 0 starts the closing. The test for 0 is needed because a stored 0 would otherwise
    // match.
    if (active != 0 && active == _eventId) return;
    // Further updates can arrive while the panel waits to be on top, so the earlier sequence is
    // stopped before a new one starts.
    StopSequence(_closing);
    _closing = StartSequence(Host().GetComponent<GamePanel>()->CloseWhenOnTop());
  }
  std::uint32_t _eventId = 0;
  SequenceHandle _closing;
};

TYPE(LotteryEventEndCloser, Component) {
  Requires<GamePanel>();
}

// Presents a running event on the home screen.
class LotteryEventInfoPanel : public HomePopup {
 public:
  using EventConfig = LotteryEventInfoPanelConfig;

  // The event id comes from the panel's own config type; a null config or one of another type
  // closes the panel.
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    HomePopup::Setup(config, tabIndex);
    if (const auto* own = dynamic_cast<const EventConfig*>(config.get())) {
      _header->Setup(own->EventId);
    } else {
      Close();
    }
  }

 private:
  friend struct LotteryEventInfoPanelType;

  void Play() {
    Close();
    PanelsManager::Show(LotteryEventsPanelType::LotteryEvent);
  }

  Ref<LotteryEventBehaviour> _header;
};

TYPE(LotteryEventInfoPanel, HomePopup) {
  Field("_header", &LotteryEventInfoPanel::_header);
  Handler("Play", &LotteryEventInfoPanel::Play);
}

// Explains the running event, and what its chests can contain.
class LotteryEventRulesPanel : public GamePanel {
 protected:
  void OnEnable() override { _header->Setup(); }

 private:
  friend struct LotteryEventRulesPanelType;

  Ref<LotteryEventBehaviour> _header;
};

TYPE(LotteryEventRulesPanel, GamePanel) {
  Field("_header", &LotteryEventRulesPanel::_header);
}

// Presents a gift of an event that is over. After a refused request the player can try again.
class LotteryGiftPanel : public HomePopup {
 public:
  using Config = LotteryGiftPanelConfig;

  // Resets the claim flag so that a reused panel can claim again, then looks the gift up by id in
  // the live data. With another config type, or a gift that is already gone, the panel closes and
  // Show is not called.
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    HomePopup::Setup(config, tabIndex);
    _isClaiming = false;
    const auto* own = dynamic_cast<const Config*>(config.get());
    _gift = own == nullptr ? nullptr : GetOrDefault(Live().Gifts, own->GiftId);
    if (!_gift) {
      Close();
      return;
    }
    _header->Setup(GiftExtensions::LotteryEventId(*_gift));
    Show(*_gift);
  }

  // Looks the id up again, because the shared pointer keeps _gift alive even after the live data
  // has dropped it.
  void RequestRefreshedData() override {
    if (!_gift || !GetOrDefault(Live().Gifts, _gift->Id)) Close();  // only the answer got lost
  }

 protected:
  // Called by Setup once the gift is found and the header is set, so implementations need no null
  // check.
  virtual void Show(const Gift& gift) = 0;

 private:
  friend struct LotteryGiftPanelType;

  // Lets one request run at a time and needs the gift that Setup found. A success leaves the flag
  // set while the panel closes, so further taps do nothing; a failure clears it.
  void Claim(const Ref<SceneObject>& rewardsStartPosition) {
    if (_isClaiming) return;
    _isClaiming = true;
    const auto strategy = std::make_shared<ExtendedGiftCollectingStrategy>(
        rewardsStartPosition->Rect().WorldPosition(), /*finishCurrencyAnimationsBeforeChestOpening=*/true);
    GameServices::Game()->GuildActions->CollectGift(_gift->Id, strategy,
                                                    WhileAlive(this, [this](ServerAnswer) { Close(); }),
                                                    WhileAlive(this, [this] { _isClaiming = false; }));
  }

  Ref<LotteryEventBehaviour> _header;

  std::shared_ptr<Gift> _gift;
  bool _isClaiming = false;
};

TYPE(LotteryGiftPanel, HomePopup) {
  Field("_header", &LotteryGiftPanel::_header);
  Handler("Claim", &LotteryGiftPanel::Claim);
}

// How far the player has come, and the energy for the keys that were left.
class LotteryEventFinishedPanel : public LotteryGiftPanel {
  friend struct LotteryEventFinishedPanelType;

  void Show(const Gift& gift) override {
    _stagesCompleted->SetText(GiftExtensions::LotteryEventStagesCompleted(gift));
    _keysExchanged->SetText(GiftExtensions::LotteryEventKeysExchanged(gift));
    RebuildRewards(*_rewards, gift.GetRewards());
  }

  Ref<TextSetter> _stagesCompleted;
  Ref<TextSetter> _keysExchanged;
  Ref<Slots> _rewards;
};

TYPE(LotteryEventFinishedPanel, LotteryGiftPanel) {
  Field("_stagesCompleted", &LotteryEventFinishedPanel::_stagesCompleted);
  Field("_keysExchanged", &LotteryEventFinishedPanel::_keysExchanged);
  Field("_rewards", &LotteryEventFinishedPanel::_rewards).ListOf<ItemSpawner>();
}

// The player's result in the ranking group or in the world.
class LotteryEventRankingRewardsClaimPanel : public LotteryGiftPanel {
  friend struct LotteryEventRankingRewardsClaimPanelType;

  void Show(const Gift& gift) override {
    // Any gift group other than LotteryEventGlobal is presented as a group result.
    const bool isGlobal = gift.GetGroup() == GiftGroup::LotteryEventGlobal;
    _giftType = isGlobal ? LotteryRankingType::Global : LotteryRankingType::Group;
    _place->SetText(GiftExtensions::LotteryEventRankingPlace(gift));
    _score->SetText(GiftExtensions::LotteryEventRankingScore(gift));
    RebuildRewards(*_rewards, gift.GetRewards());
  }

  EnumMultiSwitchProperty<LotteryRankingType> _giftType;
  Ref<TextSetter> _place;
  Ref<TextSetter> _score;
  Ref<Slots> _rewards;
};

TYPE(LotteryEventRankingRewardsClaimPanel, LotteryGiftPanel) {
  Field("_giftType", &LotteryEventRankingRewardsClaimPanel::_giftType);
  Field("_place", &LotteryEventRankingRewardsClaimPanel::_place);
  Field("_score", &LotteryEventRankingRewardsClaimPanel::_score);
  Field("_rewards", &LotteryEventRankingRewardsClaimPanel::_rewards).ListOf<ItemSpawner>();
}

}  // namespace Zemlo
