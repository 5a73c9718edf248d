#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Event.h"
#include "framework/core/WeakEvent.h"
#include "game/shell/contracts/configs/GuildBannerCreatorPanelConfig.h"
#include "game/shell/contracts/configs/GuildCreatePanelConfig.h"
#include "game/shell/guilds/GuildBannerLookSettings.h"
#include "game/shell/guilds/PredefinedGuildBannerLook.h"
#include "game/shell/panels/GamePanel.h"

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

class BannerCreatorConfigProperty;
class GuildBannerCreatorPanel;

namespace Abstracts {
class GuildBanner;
}

// A tab of the banner creator: one element of the banner.
class GuildBannerLookMenuButton : public Component {
 public:
  std::int32_t TabIndex() const { return _assetsSetting; }
  void MarkSelected(bool isSelected);

 private:
  friend struct GuildBannerLookMenuButtonType;

  Ref<MultiSwitch> _selectedSwitch;
  std::int32_t _assetsSetting = 0;  // the element's position in the banner look
};

// Shows the choices for one element of the banner.
class IGuildBannerCreatorElementsView {
 public:
  using Items = GuildBannerLookSettings::Items;

  virtual void Setup(std::int32_t selected) = 0;  // the element
  virtual void SetupName(const std::string& nameTag) = 0;
  virtual void UpdateAssets(const Items& assets, std::int32_t selectedId) = 0;
  virtual void ChangeActive(bool state) = 0;
  virtual void SetupMaterial(bool useGuildBannerMaterial) = 0;

 protected:
  ~IGuildBannerCreatorElementsView() = default;
};

// Where a player designs a guild's banner. The look is passed on when the player confirms it. The views and the
// controller on the panel's object react to its events.
class GuildBannerCreatorPanel : public GamePanel {
 public:
  using Config = GuildBannerCreatorPanelConfig;
  struct Selection {
    std::int32_t Index;  // of the element
    std::int32_t Id;     // the position of the chosen item
  };

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void Close() override;

  void MarkSelected(Ref<GuildBannerLookMenuButton> button);
  void SelectElement(std::int32_t index, std::int32_t id);
  void Next() { OnClickNext.Invoke(); }

  // Marks the tab.
  void UpdateSelected(std::int32_t selectedTabIndex);
  void OnBannerLookChanged();

  IGuildBannerCreatorElementsView* GetElementView();
  std::vector<IGuildBannerCreatorElementsView*> GetElementViewForLinks();

  std::shared_ptr<PredefinedGuildBannerLook> BannerLook = std::make_shared<PredefinedGuildBannerLook>();
  bool CreateGuildMode = false;
  std::shared_ptr<GuildDraft> Draft;

  Event<Ref<GuildBannerLookMenuButton>> OnTabSelected;
  WeakEvent<Selection> OnElementSelected;
  Event<> OnClickNext;
  WeakEvent<IGuildBannerLook> OnBannerChanged;

 private:
  friend struct GuildBannerCreatorPanelType;

  std::vector<IGuildBannerCreatorElementsView*> ElementsViews();

  std::function<void()> _onClose;
  Ref<BannerCreatorConfigProperty> _configProperty;
  Ref<Abstracts::GuildBanner> _guildBanner;
  std::vector<Ref<GuildBannerLookMenuButton>> _buttons;
};

}  // namespace Zemlo
