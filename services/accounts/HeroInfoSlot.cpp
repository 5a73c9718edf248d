/*
 * Registers the hero card as a component type without members.
 */
#include "services/accounts/HeroInfoSlot.h"

#include "engine/base/Type.h"

namespace Parts {

TYPE(HeroInfoSlot, Component) {}

}  // namespace Parts
