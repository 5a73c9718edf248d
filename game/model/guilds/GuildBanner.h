#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Component.h"

namespace Zemlo {

class IGuildBannerLook;

// Describes what a banner should show.
struct GuildBannerConfig {
  virtual ~GuildBannerConfig() = default;
};

struct GuildBannerGuildId : GuildBannerConfig {
  explicit GuildBannerGuildId(std::int64_t guildId) : GuildId(guildId) {}

  const std::int64_t GuildId;
  bool ShowCap = true;
  bool JoinEnabled = false;
};

// Shows a country instead of a guild.
struct GuildBannerNational : GuildBannerConfig {
  explicit GuildBannerNational(std::string countryCode) : CountryCode(std::move(countryCode)) {}

  const std::string CountryCode;
};

namespace Abstracts {

// The banner component used by all guild views.
class GuildBanner : public Component {
 public:
  virtual void Setup(std::int64_t guildId, bool showCap, bool joinEnabled) = 0;
  virtual void Setup(const IGuildBannerLook* banner) = 0;  // null: the default look
  virtual void Setup(const GuildBannerConfig& config) = 0;
};

}  // namespace Abstracts
}  // namespace Zemlo
