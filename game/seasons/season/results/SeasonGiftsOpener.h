#pragma once

#include <algorithm>
#include <set>

#include "game/flow/gifts/GiftsInventory.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The base of the openers for gifts that have a popup of their own. A gift that the player has not collected is offered
// again on the next visit of the home screen.
class SeasonGiftsOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override;

 protected:
  using GiftPtr = std::shared_ptr<Gift>;

  void OnEnable() override { _offered.clear(); }

  virtual bool TryOpen(const GiftsInventory& gifts, std::function<void()> onClose) = 0;

  bool WasOffered(const GiftPtr& gift) const { return !gift || _offered.contains(gift->Id); }

  // Shows the gifts unless all of them have been offered.
  template <class TConfig, class... TArgs>
  bool Offer(const Halvik::PanelType& type, const std::vector<GiftPtr>& gifts, TArgs&&... arguments) {
    if (std::ranges::all_of(gifts, [this](const GiftPtr& gift) { return WasOffered(gift); })) return false;
    if (!PanelsManager::EnqueueHomePopup(type, std::make_shared<TConfig>(std::forward<TArgs>(arguments)...)))
      return false;
    for (const GiftPtr& gift : gifts) {
      if (gift) _offered.insert(gift->Id);
    }
    return true;
  }

 private:
  std::set<std::int64_t> _offered;
};

// Collects a gift, which may be null. What it brings flies to its counters from the place where a popup has shown it.
void CollectShownGift(const std::shared_ptr<Gift>& gift, Vector2 from);

}  // namespace Zemlo
