#include "framework/assets/views/ObjectLoader.h"
#include "game/events/lottery/board/LotteryProperties.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"

namespace Zemlo {

// The root of a bundle that gives the chests of an event their look and their opening animation.
class LotterySlotStateBundle : public Component {
 public:
  void Setup(ChestState state) { _state = state; }

 private:
  friend struct LotterySlotStateBundleType;

  EnumMultiSwitchProperty<ChestState> _state;
};

TYPE(LotterySlotStateBundle, Component) {
  Field("_state", &LotterySlotStateBundle::_state);
}

class LotteryChestSlotBundleLoader : public BundleLoader<StaticLotteryEvent, LotterySlotStateBundle> {
  std::uint64_t GetFileId(const StaticLotteryEvent& event) const override { return event.OpenAnimationAssetId; }
  void SetupBundle(const std::shared_ptr<StaticLotteryEvent>&, LotterySlotStateBundle&) override {}
};

TYPE(LotteryChestSlotBundleLoader, ObjectLoader) {}

// Shows the chest of the event in the current state. The default look is there until that of the event has been loaded.
class LotteryChestSlotLoader : public Collectable {
  friend struct LotteryChestSlotLoaderType;

  void OnEventChanged(Ref<LotteryEventIdProperty> property) {
    _isDefault = true;
    const auto event = LotteryEventsDataProvider::StaticEvent(property ? property->Value() : 0);
    if (!event || event->OpenAnimationAssetId == 0) {
      _bundleLoader->Clear();
      return;
    }
    _bundleLoader->LoadBundleAsync(event, [this](LotterySlotStateBundle&) {
      _isDefault = false;
      RefreshState();
    });
  }

  void OnStateChanged(Ref<LotteryChestStateProperty> property) {
    _chestState = property ? property->Value() : ChestState::Closed;
    RefreshState();
  }

  void RefreshState() {
    if (const auto& instance = _bundleLoader->ItemInstance()) instance->Setup(_chestState);
  }

  Ref<LotteryChestSlotBundleLoader> _bundleLoader;
  BoolMultiSwitchProperty _isDefault;

  ChestState _chestState = ChestState::Closed;
};

TYPE(LotteryChestSlotLoader, Component) {
  Field("_bundleLoader", &LotteryChestSlotLoader::_bundleLoader);
  Field("_isDefault", &LotteryChestSlotLoader::_isDefault);
  Handler("OnEventChanged", &LotteryChestSlotLoader::OnEventChanged);
  Handler("OnStateChanged", &LotteryChestSlotLoader::OnStateChanged);
}

}  // namespace Zemlo
