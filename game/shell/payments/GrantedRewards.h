#pragma once

#include "game/flow/shop/Offer.h"

namespace Zemlo {

// What a bought offer has brought. What the server reports as granted takes precedence over what the offer promises.
Configs GrantedRewards(const Logic::Offer& offer);

}  // namespace Zemlo
