#include <optional>
#include <vector>

#include "framework/core/engine/SceneObjectExtensions.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/gifts/sending/GiftPresenter.h"
#include "game/model/Root.h"
#include "game/shell/panels/GamePanel.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Zemlo {

// Lets the player choose whom to help with a gift that a roll has won.
class GiftSendPanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    const auto* closing = dynamic_cast<const IOnPanelClosePanelConfig*>(config.get());
    _onClose = closing == nullptr ? std::nullopt : std::optional(closing->OnPanelClosed());
    GiftPresenter::SetupAll(_presenters, Live().GiftSelect.get());
  }

  // The chosen gift is sent when its animation ends, which also closes the panel.
  void OnAndroidBackButton() override {
    if (!GiftPresenter::IsAnyChosen(_presenters)) GamePanel::OnAndroidBackButton();
  }

 private:
  friend struct GiftSendPanelType;

  void AfterGiftSend() {
    if (_onClose) _onClose->Resolve();
    ForceClose();
  }

  std::vector<Ref<GiftPresenter>> _presenters;
  std::optional<Promise<>> _onClose;
};

TYPE(GiftSendPanel, GamePanel) {
  Field("_presenters", &GiftSendPanel::_presenters);
  Handler("AfterGiftSend", &GiftSendPanel::AfterGiftSend);
}

// Keeps presenters up to date with the gifts to choose from, until the player has chosen.
class GiftSelectSetter : public ListeningTo<Component, GiftSelect> {
 public:
  void OnEvent(GiftSelect& selection) override {
    if (!GiftPresenter::IsAnyChosen(_presenters)) GiftPresenter::SetupAll(_presenters, &selection);
  }

 private:
  friend struct GiftSelectSetterType;

  void OnGiftSend() {
    for (const Ref<GiftPresenter>& presenter : _presenters) {
      if (presenter) ChangeActive(&presenter->Host(), false);
    }
  }

  std::vector<Ref<GiftPresenter>> _presenters;
};

TYPE(GiftSelectSetter, Component) {
  Field("_presenters", &GiftSelectSetter::_presenters);
  Handler("OnGiftSend", &GiftSelectSetter::OnGiftSend);
}

}  // namespace Zemlo
