#pragma once

#include <memory>

#include "engine/base/Ref.h"

namespace Zemlo {

class RateUsOpenRequirementsProvider;
class ShopProduct;

// Decides what a player without enough energy for a roll is shown.
class MissingEnergyLogic {
 public:
  MissingEnergyLogic() = delete;

  // Always returns true: something is shown, or open already. `requirements` may be null.
  static bool OnMissingEnergy(const RateUsOpenRequirementsProvider* requirements);

  static bool TryShouldShowRateUsPopup(const RateUsOpenRequirementsProvider* requirements);
  // `promoOffer` may be null.
  static bool ShouldShowSeasonPassPopup(const ShopProduct* promoOffer);
  static void ShowOfferPopup(const std::shared_ptr<ShopProduct>& promoOffer);
};

}  // namespace Zemlo
