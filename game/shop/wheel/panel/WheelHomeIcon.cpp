/*
 * Puts an icon on the home screen for each wheel the controller currently lists, and opens the
 * wheel panel when an icon is used. The manager at the end supplies the list and refreshes it when
 * the controller announces new wheel data. An icon receives its wheel through Setup, along with a
 * callback that its timer runs once the wheel has ended. The picture is loaded by the asset id in
 * the wheel's static chest, and a default picture stands in when there is no id.
 */
#include "framework/assets/views/ResourceLoader.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "game/shop/wheel/logic/WheelController.h"
#include "game/shop/wheel/panel/WheelPanelConfig.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/view/widgets/HomeIconsManager.h"

namespace Zemlo {

// The root of a bundle with a wheel's icon.
class WheelHomeIconArt : public Component {};

class WheelHomeIconBundleLoader : public BundleLoader<IStaticChest, WheelHomeIconArt> {
 protected:
  std::uint64_t GetFileId(const IStaticChest& chest) const override { return chest.HomeIconAssetId(); }
  void SetupBundle(const std::shared_ptr<IStaticChest>&, WheelHomeIconArt&) override {}
};

TYPE(WheelHomeIconArt, Component) {}
TYPE(WheelHomeIconBundleLoader, ObjectLoader) {}

// Opens the panel at its wheel. The shop uses it too.
class WheelHomeIcon : public Component, public Parts::IHomeIcon<WheelData> {
 public:
  // Accepts a wheel without a season or static chest: the title is then empty, the default picture
  // is shown and the end counts as 0, so the timer is set to 1.
  void Setup(const WheelData& data, std::function<void()> refresh) override {
    _wheelId = data.Id();
    _timer->SetTimer(WheelController::Now, data.EndTimestamp() + 1, std::move(refresh));  // open until that second ends
    const auto* controller = PartsContainer::Get<WheelController>();
    // Without a controller the badge stays off.
    _showBadge = controller != nullptr && controller->ShowWheelBadge(data);
    if (_title) _title->ShowTag(data.StaticChest ? data.StaticChest->ChestNameTag() : "");
    const std::uint64_t icon = data.StaticChest ? data.StaticChest->HomeIconAssetId() : 0;
    // An id of 0 means that there is nothing to load, so the loader is not even created.
    if (icon == 0) {
      _defaultAssets->SetState(1);
      return;
    }
    // Created on the first wheel that has a picture and kept for later calls of Setup, since the
    // icon can be given new data.
    if (!_loader) _loader.emplace(_bundleLoader, _imageLoader, this, _defaultAssets);
    _loader->LoadResourceAsync(icon, {}, data.StaticChest);
  }

  void ShowPanel() {
    // Needs the id stored by Setup; before that it is 0, which makes the panel keep the wheel its
    // menu has already selected.
    ChestsLogic::MarkAsSeen(_wheelId);
    PanelsManager::Show(WheelPanelType::WheelOfFortune, std::make_shared<WheelPanelConfig>(_wheelId));
  }

 private:
  friend struct WheelHomeIconType;

  Ref<GenericTimerBehaviour> _timer;
  Ref<TextSetter> _title;
  BoolMultiSwitchProperty _showBadge;
  Ref<MultiSwitch> _defaultAssets;  // 1 while there is no other picture
  Ref<AssetImageLoaderHalvik> _imageLoader;
  Ref<WheelHomeIconBundleLoader> _bundleLoader;

  std::int64_t _wheelId = 0;
  std::optional<ResourceLoader<IStaticChest, WheelHomeIconArt>> _loader;
};

TYPE(WheelHomeIcon, Component) {
  Field("_timer", &WheelHomeIcon::_timer);
  Field("_title", &WheelHomeIcon::_title).Optional();
  Field("_showBadge", &WheelHomeIcon::_showBadge);
  Field("_defaultAssets", &WheelHomeIcon::_defaultAssets);
  Field("_imageLoader", &WheelHomeIcon::_imageLoader);
  Field("_bundleLoader", &WheelHomeIcon::_bundleLoader);
  Handler("ShowPanel", &WheelHomeIcon::ShowPanel);
}

// One icon for each open wheel.
class WheelHomeIconsManager : public HomeIconsManager<WheelHomeIcon, WheelData> {
 protected:
  void OnEnable() override {
    HomeIconsManager::OnEnable();
    if (auto* controller = PartsContainer::Get<WheelController>()) {
      controller->OnPlayerWheelsDataUpdated.Subscribe(this, &WheelHomeIconsManager::Refresh);
    }
  }
  void OnDisable() override {
    if (auto* controller = PartsContainer::Get<WheelController>()) {
      controller->OnPlayerWheelsDataUpdated.Unsubscribe(this, &WheelHomeIconsManager::Refresh);
    }
  }
  std::vector<WheelData> GetData() const override {
    const auto* controller = PartsContainer::Get<WheelController>();
    // An empty list stands for a missing controller, so no icons are asked for.
    return controller == nullptr ? std::vector<WheelData>() : controller->GetCurrentWheels();
  }
};

TYPE(WheelHomeIconsManager, HomeIconsManagerBase) {}

}  // namespace Zemlo
