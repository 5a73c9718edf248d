/*
 * Declares a banner that takes a guild id, a finished look or a config and keeps one image per
 * layer.
 */
#pragma once

#include "game/model/guilds/GuildBanner.h"

namespace Engine {
class Image;
}

namespace Wavecrest {

// A guild banner composed of layered images.
class GuildFlag : public Abstracts::GuildBanner {
 public:
  void Setup(std::int64_t guildId, bool showCap, bool joinEnabled) override;
  void Setup(const IGuildBannerLook& banner) override;
  void Setup(const GuildBannerConfig& config) override;

 private:
  friend struct GuildFlagType;

  Ref<Image> _cloth;
  Ref<Image> _pattern;
  Ref<Image> _emblem;
  Ref<Image> _shade;
  // Only a guild id switches the cap; a look alone leaves it unchanged.
  Ref<Image> _cap;
};

}  // namespace Wavecrest
