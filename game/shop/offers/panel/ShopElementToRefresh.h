#pragma once

#include "engine/scene/Component.h"

namespace Zemlo {

// A section of the shop that another feature fills. List it in the shop's `_elementsToRefresh`.
class ShopElementToRefresh : public Component {
 public:
  // `isActive` is true if the shop is on screen, so that everything in the section counts as seen.
  virtual void Refresh(bool isActive) = 0;
  // The shop opens at the first section with something new.
  virtual bool HasSomethingNew() const = 0;
};

}  // namespace Zemlo
