/*
 * Carries a skin's id to handlers such as that of IsItNewSkin.
 */
#pragma once

#include <cstdint>

#include "game/shell/binding/Property.h"

namespace Zemlo {

class SkinIdProperty : public ComparedProperty<std::uint64_t> {};

}  // namespace Zemlo
