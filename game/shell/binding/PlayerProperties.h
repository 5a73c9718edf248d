/*
 * Carries gift ids, hero ids and avatar configs to child views, and raises an event only when the
 * value differs.
 */
#pragma once

#include <cstdint>
#include <optional>

#include "game/shell/binding/Property.h"
#include "parts/view/widgets/GameViews.h"

namespace Zemlo {

// Starts at 0, so a first write of 0 raises nothing.
class GiftIdProperty : public ComparedProperty<std::int64_t> {};
class HeroIdProperty : public ComparedProperty<std::int64_t> {};

// Compares everything except CheckDivisionLevelCap.
class UserAvatarConfigProperty : public Property<std::optional<UserAvatarConfig>> {
 protected:
  using Config = std::optional<UserAvatarConfig>;
  bool IsSame(const Config& first, const Config& second) const override;
};

}  // namespace Zemlo
