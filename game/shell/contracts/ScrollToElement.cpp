/*
 * Registers the shop's section markers with the engine's type system, each with its base class.
 * Only ScrollToSpecialElement has a field to register.
 */
#include "game/shell/contracts/ScrollToElement.h"

#include "engine/base/Type.h"

namespace Zemlo {

TYPE(ScrollToElement, Component) {}
TYPE(ScrollToEnergyElement, ScrollToElement) {}
TYPE(ScrollToGemsElement, ScrollToElement) {}
TYPE(ScrollToFeaturedOffersElement, ScrollToElement) {}
TYPE(ScrollToChestsElement, ScrollToElement) {}
TYPE(ScrollToCardPacksElement, ScrollToElement) {}
TYPE(ScrollToSpecialElement, ScrollToElement) {
  // The member is private; the header's friend declaration grants access to it.
  Field("_moreThan3", &ScrollToSpecialElement::_moreThan3);
}

}  // namespace Zemlo
