/*
 * Binds the short JSON keys of the cooking test items to their fields, so tests can write items as
 * text.
 */
#include "tests/parts/dormant/cooking/CookingFixture.h"

namespace Parts {

TYPE(TestRecipe, Bridge) {
  Member("q", &TestRecipe::Quality);
}
TYPE(TestPlayerItem, Bridge) {
  Member("id", &TestPlayerItem::Id);
  Member("c", &TestPlayerItem::Amount);
}

}  // namespace Parts
