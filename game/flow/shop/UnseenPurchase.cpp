#include "game/flow/shop/UnseenPurchase.h"

#include "engine/base/Type.h"

namespace Zemlo {

TYPE(UnseenPurchase, void) {
  Member("transaction", &UnseenPurchase::TransactionId);
  Member("offer", &UnseenPurchase::OfferId);
  Member("rewards", &UnseenPurchase::Rewards);
}

}  // namespace Zemlo
