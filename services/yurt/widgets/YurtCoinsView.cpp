/*
 * Shows the coin balance held by the controller and asks for a fresh one when the view is enabled
 * or the account state changes. The view stores no number: every refresh reads the controller
 * again.
 */
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "services/yurt/YurtController.h"

namespace Halvik {

// The counter of the account's coins, with a tooltip that explains them.
class YurtCoinsView : public Component {
 private:
  friend struct YurtCoinsViewType;

  void OnEnable() override {
    if (auto* yurt = FindService<YurtController>()) {
      yurt->OnYurtCoinsChanged().Subscribe(this, &YurtCoinsView::Refresh);
      yurt->OnYurtStateChanged().Subscribe(this, &YurtCoinsView::RequestCoins);
    }
    // Shows the known balance at once; the request then updates it when the answer arrives.
    Refresh();
    RequestCoins();
  }
  void OnDisable() override {
    // The controller is looked up again, as it may be gone by the time the view is disabled.
    if (auto* yurt = FindService<YurtController>()) {
      yurt->OnYurtCoinsChanged().Unsubscribe(this, &YurtCoinsView::Refresh);
      yurt->OnYurtStateChanged().Unsubscribe(this, &YurtCoinsView::RequestCoins);
    }
  }

  void RequestCoins() {
    if (auto* yurt = FindService<YurtController>()) yurt->GetCoins().Then(this, [this] { Refresh(); });
  }
  void Refresh() { _textSetter->SetText(Coins()); }

  void ChangeTooltipState(bool state) {
    const auto* yurt = FindService<YurtController>();
    const char* tag = "T_YURT_YCOINS_DESC_LOGGED_OUT";
    // Without a controller or a connection the logged-out text stays. When connected, 0 coins
    // selects the zero text and 5 the normal one.
    if (yurt != nullptr && yurt->IsConnected()) tag = Coins() < 1 ? "T_YURT_YCOINS_ZERO_DESC" : "T_YURT_YCOINS_DESC";
    _tooltipText->Setup(tag, tag);
    _tooltipText->SetText(Coins());
    _tooltipSwitch = state;
  }

  // A missing controller counts as 0 coins, so callers need no check.
  static std::int64_t Coins() {
    const auto* yurt = FindService<YurtController>();
    return yurt == nullptr ? 0 : yurt->Coins();
  }

  Ref<TextSetter> _textSetter;
  Ref<TextSetter> _tooltipText;
  BoolMultiSwitchProperty _tooltipSwitch;
};

TYPE(YurtCoinsView, Component) {
  Field("_textSetter", &YurtCoinsView::_textSetter);
  Field("_tooltipText", &YurtCoinsView::_tooltipText);
  Field("_tooltipSwitch", &YurtCoinsView::_tooltipSwitch);
  Handler("ChangeTooltipState", &YurtCoinsView::ChangeTooltipState);
}

}  // namespace Halvik
