/*
 * Registers the player properties and compares avatar configs by id and display settings. A config
 * that differs only in another field is not stored.
 */
#include "game/shell/binding/PlayerProperties.h"

namespace Zemlo {

TYPE(GiftIdProperty, PropertyBase) {}
TYPE(HeroIdProperty, PropertyBase) {}
TYPE(UserAvatarConfigProperty, PropertyBase) {}

bool UserAvatarConfigProperty::IsSame(const Config& first, const Config& second) const {
  // An empty config matches only another empty one.
  if (!first || !second) return !first && !second;
  return first->Id() == second->Id() && first->ShowLevel() == second->ShowLevel() &&
         first->ShowOnline() == second->ShowOnline() && first->ShowCountryFlag() == second->ShowCountryFlag();
}

}  // namespace Zemlo
