/*
 * Small scene components for buttons and switches, tied to the scene by the fields and handlers
 * that their TYPE blocks name. The shop handlers all go through OpenShopAt and differ just in the
 * section they pass. The switches that follow the game keep no copy of its state: they read the
 * panels, the static settings or the live model again at each refresh and hand the result to a
 * MultiSwitch. ClosePanelWithDelay is the one with a life cycle, since its pending call has to be
 * stopped when it is disabled.
 */
#include "engine/scene/Event.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/ShopPanelConfig.h"
#include "game/shell/panels/PanelNames.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "parts/core/controller/GameBridges.h"

// Behaviours of the HUD's buttons, and switches for screens that show the menus.

namespace Zemlo {

namespace {

// TSection is a tag type that picks the section at compile time. The config is new for each call,
// so a scroll target from an earlier opening cannot carry over.
template <class TSection>
void OpenShopAt() {
  const auto config = std::make_shared<ShopPanelConfig>();
  config->SetScrollTo<TSection>();
  PanelsManager::ShowOrReplace(PanelType::Shop, config);
}

}  // namespace

class GoToShopPanelAndScrollToEnergy : public Component {
  friend struct GoToShopPanelAndScrollToEnergyType;
  void OnClick() { OpenShopAt<ScrollToEnergyElement>(); }
};

TYPE(GoToShopPanelAndScrollToEnergy, Component) {
  Handler("OnClick", &GoToShopPanelAndScrollToEnergy::OnClick);
}

class GoToShopPanelAndScrollToGems : public Component {
  friend struct GoToShopPanelAndScrollToGemsType;
  void OnClick() { OpenShopAt<ScrollToGemsElement>(); }
};

TYPE(GoToShopPanelAndScrollToGems, Component) {
  Handler("OnClick", &GoToShopPanelAndScrollToGems::OnClick);
}

// Lets feature modules open the shop.
class ZemloShopOpener : public ShopOpenerBase {
 public:
  void OpenShopEnergy() override { OpenShopAt<ScrollToEnergyElement>(); }
};

TYPE(ZemloShopOpener, ShopOpenerBase) {}

// On while the named panel is the screen that the player is on. Popups above it do not count.
class CurrentScreenSwitch : public Component {
  friend struct CurrentScreenSwitchType;

  void Awake() override {
    PanelsManager* panels = PanelsManager::Instance();
    // Without a manager there is nothing to follow, and the switch is then set by OnEnable alone.
    if (panels == nullptr) return;
    panels->PanelOpenedEvent().Subscribe(this, &CurrentScreenSwitch::OnPanelsChanged);
    panels->PanelClosedEvent().Subscribe(this, &CurrentScreenSwitch::OnPanelsChanged);
  }
  // Panel events are ignored while the component is not running, so this catches up with what
  // changed in the meantime.
  void OnEnable() override { Refresh(); }
  void OnPanelsChanged(GamePanelBase&) {
    if (IsRunning()) Refresh();
  }

  void Refresh() {
    // The screen comes first in the list and its popups after it. With screen A under popup B, a
    // switch for A is on and one for B is off. An empty list turns every switch off.
    const auto shown = PanelsManager::ScreenAndPopups();
    _switch->SetState(!shown.empty() && shown.front() == _type);
  }

  std::string _type;
  Ref<MultiSwitch> _switch;
};

TYPE(CurrentScreenSwitch, Component) {
  Field("_type", &CurrentScreenSwitch::_type);
  Field("_switch", &CurrentScreenSwitch::_switch);
}
static const PanelNameRule currentScreenSwitchName(typeid(CurrentScreenSwitch), "_type");

// Writes its state as a number.
class MultiSwitchNumber : public BasicMultiSwitch {
  friend struct MultiSwitchNumberType;

  // The new value is written directly, so state 3 gives the text 3. The other arguments play no
  // part, so the animation mode has no effect.
  void SetStateInternal(int, int newValue, MultiSwitchAnimationMode) override { _text->SetText(newValue); }

  Ref<TextSetter> _text;
};

TYPE(MultiSwitchNumber, BasicMultiSwitch) {
  Field("_text", &MultiSwitchNumber::_text);
}

// Closes a panel some time after it has appeared.
class ClosePanelWithDelay : public Component {
  friend struct ClosePanelWithDelayType;

  void OnEnable() override {
    if (auto* runner = GameServices::CoroutineRunner()) {
      // The runner holds the callback, and the component may be gone when the delay ends. It
      // therefore captures a Ref and tests it before the call.
      const auto close = [self = Ref(this)] {
        if (self) self->_closeAction.Invoke();
      };
      _closing = runner->ScheduleWithSeconds(close, _delaySeconds);
    }
  }
  void OnDisable() override {
    // Without this, an old call could hit a later showing. With a delay of 3 seconds, a panel
    // hidden after 1 second and shown again after 2 would be closed 1 second into its second
    // showing.
    if (auto* runner = GameServices::CoroutineRunner()) runner->Stop(_closing);
  }

  float _delaySeconds = 0;
  // What closing means is set in the scene: this component just invokes the event.
  Event<> _closeAction;
  SequenceHandle _closing;
};

TYPE(ClosePanelWithDelay, Component) {
  Field("_delaySeconds", &ClosePanelWithDelay::_delaySeconds);
  Event("_closeAction", &ClosePanelWithDelay::_closeAction);
}

// On if guild search shows each guild's division.
class GuildDivisionInGuildSearchSwitch : public Component {
  friend struct GuildDivisionInGuildSearchSwitchType;

  void OnEnable() override {
    // Missing settings count as off. The setting is read on enabling, so a changed value shows the
    // next time.
    auto* settings = StaticGameSettingsExtensions::Find();
    SetStateSafe(_switch, settings != nullptr && settings->DivisionInGuildSearchEnabled.Value());
  }

  Ref<MultiSwitch> _switch;
};

TYPE(GuildDivisionInGuildSearchSwitch, Component) {
  Field("_switch", &GuildDivisionInGuildSearchSwitch::_switch);
}

// On for a guild's master and deputies, unless the banner is turned off.
class GuildPanelFacebookBannerSwitch : public RefreshedOn<Component, Guilds> {
  friend struct GuildPanelFacebookBannerSwitchType;

  void Refresh() override {
    // The switch needs a player who leads the guild, loaded settings and the banner's own setting.
    // If the player or the settings are missing, the banner stays off.
    auto* settings = StaticGameSettingsExtensions::Find();
    const Root& root = Live();
    const Player* me = root.Player.get();
    const bool isLeader = me != nullptr && (me->AmIGuildMaster(root.Guilds.get()) || me->AmIDeputy(root.Guilds.get()));
    SetStateSafe(_switch, isLeader && settings != nullptr && settings->FbBannerInGuildPanel.Value());
  }

  Ref<MultiSwitch> _switch;
};

TYPE(GuildPanelFacebookBannerSwitch, Component) {
  Field("_switch", &GuildPanelFacebookBannerSwitch::_switch);
}

}  // namespace Zemlo
