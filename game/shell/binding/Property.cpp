/*
 * Registers the change event and the two handlers on the base class, so typed properties need no
 * entries for them.
 */
#include "game/shell/binding/Property.h"

namespace Zemlo {

TYPE(Collectable, Component) {}
TYPE(PropertyBase, Component) {
  Event("_onPropertyChanged", &PropertyBase::_onPropertyChanged);
  Handler("Refresh", &PropertyBase::Refresh);
  Handler("CopyFrom", &PropertyBase::CopyFrom);
}

}  // namespace Zemlo
