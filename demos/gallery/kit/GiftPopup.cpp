/*
 * Fills a gift offer with the receiver and price from its GiftPopupConfig. When Buy runs, it calls
 * the config's callback and closes. The popup counts nothing itself: what a purchase changes is up
 * to whoever opened it.
 */
#include "demos/gallery/kit/GiftPopupConfig.h"
#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/panels/ConfiguredPanel.h"

namespace Halvik {

// Offers to buy a gift for another player.
class GiftPopup : public ConfiguredPanel<GiftPopupConfig> {
  friend struct GiftPopupType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    _question->SetText(PlayerText(config.Receiver));
    _price->SetText(config.Price);
  }

  void Buy() {
    // The callback is optional, and it runs before Close, while the popup is still open.
    if (CurrentConfig().OnBought) CurrentConfig().OnBought();
    Close();
  }

  Ref<TextSetter> _question;
  Ref<TextSetter> _price;
};

TYPE(GiftPopup, GamePanel<>) {
  Field("_question", &GiftPopup::_question);
  Field("_price", &GiftPopup::_price);
  Handler("Buy", &GiftPopup::Buy);
}

}  // namespace Halvik
