/*
 * Shows one offer in three kinds of popup: two sell it themselves, and one only leads into the
 * shop. Each takes its offer from an OfferPopupConfig. OnSetup fills the parts that stay the same,
 * while Refresh fills those that depend on the store's prices or, in the chain panel, on whether
 * the offer can still be bought. The selling popups hand the purchase to OfferPurchases, with
 * callbacks that close or refresh them.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/shop/OfferKinds.h"
#include "game/model/shop/Offers.h"
#include "game/shell/contracts/configs/ShopPanelConfig.h"
#include "game/shell/help/Qmark.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/offers/popups/OfferPopupConfig.h"
#include "game/shop/offers/purchases/OfferPurchases.h"

// The popups about one offer.

namespace Zemlo {

// A promoted offer that opens by itself over the home screen.
class FlashOfferPopup : public ConfiguredPanel<OfferPopupConfig, HomePopup> {
  friend struct FlashOfferPopupType;

  void OnSetup(const Config& config, int tabIndex) override;
  void Refresh();
  void Buy();

  Ref<AssetImage> _background;
  Ref<GenericTimerBehaviour> _timer;
  Ref<Label> _price;
  Ref<Label> _oldPrice;
  // Set to true once the price is known, not while it is awaited.
  Ref<MultiSwitch> _priceLoading;
  Ref<MultiSwitch> _oldPriceSwitch;
  Ref<Slots> _rewards;
  Ref<MultiSwitch> _singleBuyOfferSwitch;
};

TYPE(FlashOfferPopup, HomePopup) {
  Field("_background", &FlashOfferPopup::_background);
  // Optional parts may be missing from a layout, so they are tested before use or set through
  // SetStateSafe.
  Field("_timer", &FlashOfferPopup::_timer).Optional();
  Field("_price", &FlashOfferPopup::_price);
  Field("_oldPrice", &FlashOfferPopup::_oldPrice);
  Field("_priceLoading", &FlashOfferPopup::_priceLoading);
  Field("_oldPriceSwitch", &FlashOfferPopup::_oldPriceSwitch);
  Field("_rewards", &FlashOfferPopup::_rewards).ListOf<ItemSpawner>();
  Field("_singleBuyOfferSwitch", &FlashOfferPopup::_singleBuyOfferSwitch).Optional();
  Handler("Buy", &FlashOfferPopup::Buy);
}

void FlashOfferPopup::OnSetup(const Config& config, int /*tabIndex*/) {
  const Logic::Offer& offer = *config.Offer;
  _background->LoadAssetAsync(offer.PopupAssetId());
  _oldPriceSwitch->SetState(offer.ReplacedOffer != nullptr);
  // True only for a limit of exactly 1. A limit of 2, for example, gives false.
  SetStateSafe(_singleBuyOfferSwitch, offer.Data->BuyLimit.Value() == 1);
  const bool showsRewards = !offer.Data->HideRewardsOnFlashPopup();
  ChangeActive(&_rewards->Host(), showsRewards);
  // Hidden rewards are rebuilt from an empty list, so the inactive host is not left with slots for
  // them.
  RebuildRewards(*_rewards, showsRewards ? offer.GetRewards() : Configs());
  if (_timer) _timer->SetTimer(GameServices::GetCurrentTimestamp, offer.EndTimestamp());
  // Both this and the direct call below are needed: the call covers a store that already knows its
  // prices, the subscription one that learns them later.
  OfferPurchases::OnPricesKnown(this, &FlashOfferPopup::Refresh);
  Refresh();
}

void FlashOfferPopup::Refresh() {
  const Logic::Offer& offer = *CurrentConfig().Offer;
  const OfferPrice price = OfferPurchases::PriceOf(&offer);
  _price->SetText(price.Text);
  _priceLoading->SetState(price.IsKnown);
  // PriceOf works on a Logic::Offer, so the replaced model data is wrapped in one just to look up
  // its price. With nothing replaced it gets null and returns an empty text.
  const auto replaced = offer.ReplacedOffer ? std::make_shared<Logic::Offer>(offer.ReplacedOffer) : nullptr;
  _oldPrice->SetText(OfferPurchases::PriceOf(replaced.get()).Text);
}

void FlashOfferPopup::Buy() {
  const auto offer = CurrentConfig().Offer;
  // Each check shows its own alert on failure. The second runs only if the first has passed, so
  // the player sees one alert at most, and the popup stays open.
  if (!OfferPurchases::IsOnSale(*offer) || !OfferPurchases::IsInStock(*offer)) return;
  const std::function<void()> close = WhileAlive(this, [this] { Close(); });
  if (offer->IsFree()) {
    // A failed claim leaves the popup open, so the player can try again.
    OfferPurchases::ClaimFree(offer, Host().Rect().WorldPosition(), [close](bool isSuccess) {
      if (isSuccess) close();
    });
  } else {
    // OnRefused is not set here, so a payment that the server refuses does not close this popup,
    // unlike the chain panel.
    OfferPurchases::Pay(offer, {.OnRewardsClosed = close, .OnFailed = close});
  }
}

// The next offer of a chain. The shop opens it after the previous one was bought.
class ChainOfferPanel : public ConfiguredPanel<OfferPopupConfig> {
 public:
  // Redraws the price and the sold-out state. The picture, gem amounts, timer and help stay as
  // OnSetup has set them.
  void RequestRefreshedData() override { Refresh(); }

 private:
  friend struct ChainOfferPanelType;

  void OnSetup(const Config& config, int tabIndex) override;
  void Refresh();
  void Buy();

  Ref<AssetImage> _icon;
  Ref<Label> _price;
  Ref<MultiSwitch> _priceLoading;
  Ref<MultiSwitch> _isSoldOut;
  Ref<TextSetter> _gemValue;
  Ref<TextSetter> _oldGemValue;
  Ref<MultiSwitch> _oldValueSwitch;
  Ref<GenericTimerBehaviour> _timer;
  Ref<Qmark> _qmark;
};

TYPE(ChainOfferPanel, GamePanel) {
  Field("_icon", &ChainOfferPanel::_icon);
  Field("_price", &ChainOfferPanel::_price);
  Field("_priceLoading", &ChainOfferPanel::_priceLoading);
  Field("_isSoldOut", &ChainOfferPanel::_isSoldOut);
  Field("_gemValue", &ChainOfferPanel::_gemValue);
  Field("_oldGemValue", &ChainOfferPanel::_oldGemValue);
  Field("_oldValueSwitch", &ChainOfferPanel::_oldValueSwitch);
  Field("_timer", &ChainOfferPanel::_timer);
  Field("_qmark", &ChainOfferPanel::_qmark);
  Handler("Buy", &ChainOfferPanel::Buy);
}

void ChainOfferPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  const Logic::Offer& offer = *config.Offer;
  // Gives 0 for missing data as well as for data without a reward, so it can be used on a replaced
  // offer that may not exist.
  const auto gemsIn = [](const std::shared_ptr<Model::Offer>& data) {
    return data && data->Reward ? data->Reward->Gems.Value() : 0;
  };
  _icon->LoadAssetAsync(offer.GraphicAssetId());
  _gemValue->SetText(gemsIn(offer.Data));
  const std::uint64_t oldGems = gemsIn(offer.ReplacedOffer);
  // If the offer replaces one with 500 gems, the switch is on and 500 is shown as the old value.
  // If it replaces none, the value is 0 and the switch is off.
  _oldValueSwitch->SetState(oldGems != 0);
  _oldGemValue->SetText(oldGems);
  _timer->SetTimer(GameServices::GetCurrentTimestamp, offer.EndTimestamp());
  const std::string& help = offer.Data->QmarkTag.Value();
  // An offer without a help tag shows no question mark.
  ChangeActive(&_qmark->Host(), !help.empty());
  _qmark->SetupTag(help);
  OfferPurchases::OnPricesKnown(this, &ChainOfferPanel::Refresh);
  Refresh();
}

void ChainOfferPanel::Refresh() {
  const auto offer = CurrentConfig().Offer;
  const OfferPrice price = OfferPurchases::PriceOf(offer.get());
  _price->SetText(price.Text);
  _priceLoading->SetState(price.IsKnown);
  // Read anew on each refresh, because a claim from this panel can use up the offer while the
  // panel stays open.
  _isSoldOut->SetState(!offer->CanBeBought());
}

void ChainOfferPanel::Buy() {
  const auto offer = CurrentConfig().Offer;
  // An offer that has ended closes the panel, since waiting would not bring it back. One that is
  // merely sold out only shows an alert and leaves the panel open.
  if (!OfferPurchases::IsOnSale(*offer)) {
    Close();
    return;
  }
  if (!OfferPurchases::IsInStock(*offer)) return;
  if (offer->IsFree()) {
    // A claim keeps the panel open and redraws it whatever the result. If the offer can no longer
    // be bought, PriceOf then gives the collected text and the sold-out switch turns on.
    OfferPurchases::ClaimFree(offer, _icon->Host().Rect().WorldPosition(),
                              WhileAlive(this, [this](bool) { Refresh(); }));
    return;
  }
  const auto close = WhileAlive(this, [this] { Close(); });
  // Each of the three outcomes closes the panel, so a payment never ends with it still waiting for
  // a tap.
  OfferPurchases::Pay(offer, {.OnRewardsClosed = close, .OnRefused = close, .OnFailed = close});
}

// Announces an offer with a picture, and leads into the shop.
class OfferInfoPopup : public ConfiguredPanel<OfferPopupConfig, HomePopup> {
  friend struct OfferInfoPopupType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    _background->LoadAssetAsync(config.Offer->InfoPopupAssetId());
    // The offer's own end is the target. The timer is optional in this layout too.
    if (_timer) _timer->SetTimer(GameServices::GetCurrentTimestamp, config.Offer->EndTimestamp());
  }

  void GoToShop() {
    // Taken before Close, because the offer comes from this panel's config and is still needed to
    // choose where the shop scrolls. The shared pointer keeps it alive until then.
    const auto offer = CurrentConfig().Offer;
    Close();
    const auto shop = std::make_shared<ShopPanelConfig>();
    // The order decides for an offer that fits two sections: a featured gem offer scrolls to the
    // gems. Whatever is neither goes to the special offers.
    if (GemOffers::IsGemOffer(*offer->Data)) {
      shop->SetScrollTo<ScrollToGemsElement>();
    } else if (offer->IsFeatured()) {
      shop->SetScrollTo<ScrollToFeaturedOffersElement>();
    } else {
      shop->SetScrollTo<ScrollToSpecialElement>();
    }
    PanelsManager::Show(PanelType::Shop, shop);
  }

  Ref<AssetImage> _background;
  Ref<GenericTimerBehaviour> _timer;
};

TYPE(OfferInfoPopup, HomePopup) {
  Field("_background", &OfferInfoPopup::_background);
  Field("_timer", &OfferInfoPopup::_timer).Optional();
  Handler("GoToShop", &OfferInfoPopup::GoToShop);
}

}  // namespace Zemlo
