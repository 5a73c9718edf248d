/*
 * Shows the running groups of offers in the shop as a list of cards. The spawner turns the current
 * groups into slots, each slot asks its resource loader for the group's asset, and the bundle
 * loader hands the loaded view its group so that the timer and help mark can be filled. A click
 * goes the other way: the slot passes only the group's id to the panel it opens. The list is
 * rebuilt when the spawner is enabled, when offers change and when purchase rewards are claimed.
 */
#include "framework/assets/views/ResourceLoader.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/shell/help/Qmark.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/multioffers/MultiOfferPanelConfig.h"
#include "game/shop/multioffers/MultiOffers.h"

// The groups of offers in the shop.

namespace Zemlo {

// What a group shows in the shop. It is the root of a bundle's template.
class MultiOfferShopAsset : public Component {
 public:
  void Setup(const MultiOfferGroup& group) {
    const std::int64_t end = MultiOffersDataProvider::Offers()->GetGroupEndTs(group.Id());
    if (_timer) _timer->SetTimer(GameServices::GetCurrentTimestamp, end);
    // Timer and help mark are both optional in a template, so each is checked; code added after
    // this line runs only for templates with a mark.
    if (!_qmark) return;
    _qmark->SetupTag(group.QmarkTag.Value());
    // A group without a tag hides the mark, and a later group with one brings it back.
    ChangeActive(&_qmark->Host(), !group.QmarkTag.Value().empty());
  }

 private:
  friend struct MultiOfferShopAssetType;

  Ref<GenericTimerBehaviour> _timer;
  Ref<Qmark> _qmark;
};

TYPE(MultiOfferShopAsset, Component) {
  Field("_timer", &MultiOfferShopAsset::_timer).Optional();
  Field("_qmark", &MultiOfferShopAsset::_qmark).Optional();
}

class MultiOfferShopAssetLoader : public BundleLoader<MultiOfferGroup, MultiOfferShopAsset> {
 protected:
  std::uint64_t GetFileId(const MultiOfferGroup& group) const override { return group.ShopAssetId.Value(); }
  void SetupBundle(const std::shared_ptr<MultiOfferGroup>& group, MultiOfferShopAsset& view) override {
    view.Setup(*group);
  }
};

TYPE(MultiOfferShopAssetLoader, ObjectLoader) {}

// A group's card, which opens its panel.
class MultiOfferSlot : public Component {
 public:
  void Setup(const MultiOffers::Group& group) {
    _groupId = group->Id();
    // Created on the first Setup and kept, so setting the slot up for another group reuses the
    // same loader.
    if (!_resourceLoader) _resourceLoader.emplace(_bundleLoader, _image, this, _loading);
    _resourceLoader->LoadResourceAsync(group->ShopAssetId.Value(), {}, group);
    SetStateSafe(_isCompleted, MultiOffersDataProvider::Offers()->IsGroupBought(_groupId));
  }

  void OnClick() {
    // The id is 0 until Setup has run, so an early click opens nothing.
    if (_groupId < 1) return;
    PanelsManager::Show(MultiOffersPanelType::MultiOfferPanel, std::make_shared<MultiOfferPanelConfig>(_groupId));
  }

 private:
  friend struct MultiOfferSlotType;

  Ref<MultiOfferShopAssetLoader> _bundleLoader;
  Ref<AssetImageLoaderHalvik> _image;
  Ref<MultiSwitch> _loading;
  Ref<MultiSwitch> _isCompleted;

  std::int64_t _groupId = 0;
  std::optional<ResourceLoader<MultiOfferGroup, MultiOfferShopAsset>> _resourceLoader;
};

TYPE(MultiOfferSlot, Component) {
  Field("_bundleLoader", &MultiOfferSlot::_bundleLoader);
  Field("_image", &MultiOfferSlot::_image);
  Field("_loading", &MultiOfferSlot::_loading);
  Field("_isCompleted", &MultiOfferSlot::_isCompleted).Optional();
  Handler("OnClick", &MultiOfferSlot::OnClick);
}

// Lists the running groups, unless the game's settings hide them.
class MultiOffersShopSpawner : public ListeningTo<Component, UpdateOffersEventData, PurchaseRewardsClaimedEventData> {
 public:
  void OnEvent(UpdateOffersEventData&) override {
    EventThrottler::OncePerFrame<UpdateOffersEventData>([this] { Refresh(); }, this);
  }
  void OnEvent(PurchaseRewardsClaimedEventData&) override { Refresh(); }

 protected:
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    // Events are heard only while enabled, so this catches up with what changed in between.
    Refresh();
  }

 private:
  friend struct MultiOffersShopSpawnerType;

  void Refresh() {
    MultiOffers* offers = MultiOffersDataProvider::Offers();
    const bool isShown = offers != nullptr && offers->ShowSpecialOffersInShop();
    // Hidden offers and a missing data object both end as an empty list, which leaves the shop
    // without cards and sets the switch to 0.
    const auto groups = isShown ? offers->GetGroups(false) : std::vector<MultiOffers::Group>();
    _offers->RebuildSlots<MultiOfferSlot>(groups, [](MultiOfferSlot& slot, const auto& group) { slot.Setup(group); });
    SetStateSafe(_switch, !groups.empty());
  }

  Ref<Slots> _offers;
  Ref<MultiSwitch> _switch;
};

TYPE(MultiOffersShopSpawner, Component) {
  Field("_offers", &MultiOffersShopSpawner::_offers).ListOf<MultiOfferSlot>();
  Field("_switch", &MultiOffersShopSpawner::_switch).Optional();
}

}  // namespace Zemlo
