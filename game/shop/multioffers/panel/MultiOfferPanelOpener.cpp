/*
 * Picks the next group to offer on the home screen and queues its panel. NextGroup takes the first
 * group in the list that is neither bought nor already noted as seen, and none during a tutorial.
 * The caller learns through onOpen whether a panel was queued, while onClose travels with the
 * panel's config.
 */
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/multioffers/MultiOfferPanelConfig.h"
#include "game/shop/multioffers/MultiOffers.h"

namespace Zemlo {

// Opens each group over the home screen, once per run of the app.
class MultiOfferPanelOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    const MultiOffers::Group group = NextGroup();
    const bool isOpened = group && PanelsManager::EnqueueHomePopup(
                                       MultiOffersPanelType::MultiOfferPanel,
                                       std::make_shared<MultiOfferPanelConfig>(group->Id(), std::move(onClose)));
    // Noted only after the panel was queued, so a group that was turned down is tried again at the
    // next call.
    if (isOpened) GameServices::LocalData()->SeenMultiOfferPopups.push_back(group->Id());
    onOpen(isOpened);
  }

 private:
  static MultiOffers::Group NextGroup() {
    if (IsAnyTutorialActive()) return nullptr;
    MultiOffers& offers = *MultiOffersDataProvider::Offers();
    const auto& seen = GameServices::LocalData()->SeenMultiOfferPopups;
    for (const MultiOffers::Group& group : offers.GetGroups(false)) {
      if (!offers.IsGroupBought(group->Id()) && std::ranges::count(seen, group->Id()) == 0) return group;
    }
    return nullptr;
  }
};

TYPE(MultiOfferPanelOpener, HomePopupOpener) {}

}  // namespace Zemlo
