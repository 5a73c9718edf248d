#include "services/webstore/ExternalShop.h"

#include "engine/base/Type.h"
#include "framework/data/RootMembers.h"

namespace Halvik {

TYPE(ExternalShop, Bridge) {
  Member("offer_cnt", &ExternalShop::OffersCount);
}

static const Data::RootMember<ExternalShop> ExternalShopMember("external_shop");

}  // namespace Halvik
