/*
 * Fills a panel with a countdown, a price, a gift counter and two lists in fixed states, then
 * reacts to two buttons. OfferGift opens the gift popup with a config whose callback raises the
 * counter here. Retry runs LoadInbox, which takes the inbox list from Failed through Loading to
 * Rows.
 */
#include "demos/gallery/kit/GiftPopupConfig.h"
#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"

namespace Halvik {

// Shows the shared frames and controls together. Its last tab fails to load until the player retries.
class KitScreen : public GamePanel<> {
  friend struct KitScreenType;

  // 26 hours are 93,600 seconds, so the countdown starts at one day and two hours.
  static constexpr std::int64_t OfferSeconds = 26 * 3600;
  static constexpr std::int64_t GiftPrice = 1250;

  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    // The timer gets the same clock that its end is computed from. Mixing in another clock would
    // make the remaining time wrong.
    const auto now = [] { return static_cast<std::int64_t>(Time::UnscaledNow()); };
    _timer->SetTimer(now, now() + OfferSeconds);
    _price->SetText(GiftPrice);
    _giftCount->SetText(_gifts);
    _sentList->SetState(ListState::Empty);
    _inboxList->SetState(ListState::Failed);
  }

  void OfferGift() {
    auto config = std::make_shared<GiftPopupConfig>();
    config->Receiver = "Bartholomew the Bold";
    config->Price = GiftPrice;
    // Holds a Ref instead of a plain pointer because the popup may outlast the screen; the
    // purchase is then not counted. The count is raised before it is shown, so the first gift
    // shows 1.
    config->OnBought = [screen = Ref<KitScreen>(this)] {
      if (screen) screen->_giftCount->SetText(++screen->_gifts);
    };
    if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel("GalleryGiftPopup", config);
  }

  void Retry() { StartSequence(LoadInbox()); }

  Sequence LoadInbox() {
    _inboxList->SetState(ListState::Loading);
    co_await RealSeconds(1);
    _inboxList->SetState(ListState::Rows);
  }

  Ref<GenericTimerBehaviour> _timer;
  Ref<TextSetter> _price;
  Ref<TextSetter> _giftCount;
  Ref<MultiSwitch> _sentList;
  Ref<MultiSwitch> _inboxList;
  int _gifts = 0;
};

TYPE(KitScreen, GamePanel<>) {
  Field("_timer", &KitScreen::_timer);
  Field("_price", &KitScreen::_price);
  Field("_giftCount", &KitScreen::_giftCount);
  Field("_sentList", &KitScreen::_sentList);
  Field("_inboxList", &KitScreen::_inboxList);
  Handler("OfferGift", &KitScreen::OfferGift);
  Handler("Retry", &KitScreen::Retry);
}

}  // namespace Halvik
