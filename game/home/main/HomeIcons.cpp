#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/home/main/IHomeIcon.h"
#include "game/home/main/MainPanel.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

// Small behaviours of the home screen.

namespace Zemlo {

// On while any icon at or below its object is enabled.
class HomeIconsContainerEnabled : public Component,
                                  public IEventListener<Player>,
                                  public IEventListener<TutorialStoppedEventData> {
 public:
  void OnEvent(Player&) override { Refresh(); }
  void OnEvent(TutorialStoppedEventData&) override { Refresh(); }

 private:
  friend struct HomeIconsContainerEnabledType;

  void Awake() override {
    GameServices::Subscribe<Player>(this);
    GameServices::Subscribe<TutorialStoppedEventData>(this);
    for (IHomeIcon* icon : Host().GetComponentsInChildren<IHomeIcon>(/*withInactive=*/true)) {
      icon->OnEnabledChanged().Add(this, &HomeIconsContainerEnabled::Refresh);
      _icons.emplace_back(dynamic_cast<Component*>(icon));
    }
  }
  void OnEnable() override { Refresh(); }

  void Refresh() {
    SetStateSafe(_switch, std::ranges::any_of(_icons, [](const Ref<Component>& icon) {
                   const auto* homeIcon = dynamic_cast<IHomeIcon*>(icon.Get());
                   return homeIcon != nullptr && homeIcon->IsEnabled();
                 }));
  }

  Ref<MultiSwitch> _switch;
  std::vector<Ref<Component>> _icons;
};

TYPE(HomeIconsContainerEnabled, Component) {
  Field("_switch", &HomeIconsContainerEnabled::_switch);
}

// An icon that opens a panel. It is hidden while the game has no such panel.
class PanelHomeIcon : public Component, public IHomeIcon {
 public:
  bool IsEnabled() const override { return Host().IsActive(); }
  Event<bool>& OnEnabledChanged() override { return _onEnabledChanged; }

 private:
  friend struct PanelHomeIconType;

  void OnEnable() override {
    const PanelsManager* panels = PanelsManager::Instance();
    if (!_type.empty() && panels != nullptr && !panels->IsAvailable(_type)) {
      Host().SetActive(false);
    } else {
      _onEnabledChanged.Invoke(true);
    }
  }
  void OnDisable() override { _onEnabledChanged.Invoke(IsEnabled()); }
  void Open() { PanelsManager::Show(_type); }

  std::string _type;
  Event<bool> _onEnabledChanged;
};

TYPE(PanelHomeIcon, Component) {
  Field("_type", &PanelHomeIcon::_type);
  Handler("Open", &PanelHomeIcon::Open);
}

// Counts the rewards of finished battles. It is also on while the energy of a battle can be collected.
class HomeBadge : public RefreshedOn<Component, BattleLog, Player, Gifts> {
  friend struct HomeBadgeType;

  void OnRewardCanBeClaimed() { Refresh(); }
  void Refresh() override {
    const bool isHidden = IsAnyTutorialActive();
    const std::size_t rewards = isHidden ? 0 : GameServices::Game()->GiftsInventory->GetBattleGifts().size();
    SetStateSafe(_switch, !isHidden && (rewards > 0 || GameServices::BattleLogic()->CanSkirmishEnergyBeCollected()));
    if (_count) _count->SetText(rewards > 0 ? std::to_string(rewards) : "!");
  }

  Ref<MultiSwitch> _switch;
  Ref<Label> _count;
};

TYPE(HomeBadge, Component) {
  Field("_switch", &HomeBadge::_switch);
  Field("_count", &HomeBadge::_count).Optional();
  Handler("OnRewardCanBeClaimed", &HomeBadge::OnRewardCanBeClaimed);
}

// Wire the home button to Scroll, before it closes other screens. On the home screen it leads to the rewards.
class ScrollToBattleRewards : public Component {
  friend struct ScrollToBattleRewardsType;

  void Scroll() {
    const PanelsManager* panels = PanelsManager::Instance();
    if (panels == nullptr || IsAnyTutorialActive()) return;
    const std::vector<Halvik::PanelType> stack = panels->BackStack();
    if (stack.empty() || stack.back() != PanelType::Main) return;
    if (auto* home = dynamic_cast<MainPanel*>(panels->FindCurrentPanel(PanelType::Main))) home->ScrollToRewards();
  }
};

TYPE(ScrollToBattleRewards, Component) {
  Handler("Scroll", &ScrollToBattleRewards::Scroll);
}

// Takes the look of the countdown on a battle's banner from the server's settings.
class TimerOnBattleBannerButtonSwitch : public Component {
  friend struct TimerOnBattleBannerButtonSwitchType;

  void OnEnable() override { SetStateSafe(_switch, SettingValue(&StaticGameSettings::TimerOnBattleBannerType)); }

  Ref<MultiSwitch> _switch;
};

TYPE(TimerOnBattleBannerButtonSwitch, Component) {
  Field("_switch", &TimerOnBattleBannerButtonSwitch::_switch);
}

}  // namespace Zemlo
