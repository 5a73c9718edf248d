#pragma once

#include <cstdint>
#include <vector>

#include "game/model/guilds/GuildBannerLook.h"

namespace Zemlo {

// A banner look that belongs to no guild, for designing one.
class PredefinedGuildBannerLook : public GuildBannerLook {
 public:
  explicit PredefinedGuildBannerLook(const std::vector<std::int32_t>& elements = {}) {
    for (const std::int32_t id : elements) ChangeElement(DataCount(), id);
  }
  // Copies the other look, which may be null.
  explicit PredefinedGuildBannerLook(const IGuildBannerLook* other) {
    if (other != nullptr) Copy(*other);
  }
};

}  // namespace Zemlo
