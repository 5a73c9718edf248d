/*
 * Reads a division's promotion and demotion counts by position, so the order of the Member lines
 * is part of the format: [3,4] means three promoted and four demoted.
 */
#include "game/model/league/DivisionPromotion.h"

namespace Zemlo {

TYPE(DivisionPromotion, Bridge) {
  ByPosition();
  Member("promote_count", &DivisionPromotion::PromoteCount);
  Member("demote_count", &DivisionPromotion::DemoteCount);
}

}  // namespace Zemlo
