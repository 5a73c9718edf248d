#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/ui/panels/PanelEnd.h"
#include "game/flow/shop/UnseenPurchase.h"

namespace Zemlo {

// The purchases that were credited and that the player has not seen yet, saved with the player. An entry ends when the
// player closes the popup that shows it. This class opens a popup for purchases that no view has shown, and for those
// whose popup was lost.
class UnseenPurchases : public Component, public ICustomService {
 public:
  // Saves what a purchase has brought: what the server has granted or, if it has not named that, the offer's rewards.
  static void Keep(const std::string& id, std::int32_t offerId, const std::shared_ptr<Reward>& promised);
  static bool IsEmpty();

  // For the view that the player has bought in: `popup` shows the purchase. Call it in the frame of the verdict.
  static void ShownIn(std::int32_t offerId, const Promise<PanelEnd>& popup);
  // For a view that shows the purchase itself.
  static void Seen(std::int32_t offerId) { ShownIn(offerId, Promise<PanelEnd>::Resolved(PanelEnd::Closed)); }

 private:
  void Awake() override;
  Sequence ShowOthers();
  void Follow(const std::string& id, const Promise<PanelEnd>& popup);
  // Returns the first one, of any offer or of this one, or null.
  const UnseenPurchase* FindOutsidePopups(std::optional<std::int32_t> offerId = {}) const;

  std::set<std::string> _inPopups;  // ids
};

}  // namespace Zemlo
