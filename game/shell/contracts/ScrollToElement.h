#pragma once

#include "engine/scene/Component.h"

namespace Zemlo {

// Marks the root of a section of the shop, so that the shop can open there.
class ScrollToElement : public Component {};

class ScrollToEnergyElement : public ScrollToElement {};
class ScrollToGemsElement : public ScrollToElement {};
class ScrollToFeaturedOffersElement : public ScrollToElement {};
class ScrollToChestsElement : public ScrollToElement {};
class ScrollToCardPacksElement : public ScrollToElement {};

class ScrollToSpecialElement : public ScrollToElement {
 public:
  bool MoreThan3() const { return _moreThan3; }

 private:
  friend struct ScrollToSpecialElementType;

  bool _moreThan3 = false;  // marks the layout for more than three offers
};

}  // namespace Zemlo
