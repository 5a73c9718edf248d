/*
 * Binds the JSON keys of a gift to send; Index has no key and is set through SetIndex.
 */
#include "parts/core/gifts/GiftSelect.h"

namespace Parts {

TYPE(GiftToSend, Bridge) {
  Member("t", &GiftToSend::Type);
  Member("v", &GiftToSend::Amount);
  Member("pl", &GiftToSend::PlayerId);
}

}  // namespace Parts
