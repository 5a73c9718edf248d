#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/ui/graphic/Graphic.h"
#include "game/model/guilds/GuildBanner.h"

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

class CountryFlag;
class GuildBannerMaterial;

// A part of a banner view that shows the banner's look.
class GuildBannerElement : public Component {
 public:
  virtual void Setup(const IGuildBannerLook& look) = 0;
};

// Draws a guild banner in the middle of its rectangle.
class GuildBannerImage : public Graphic {
 public:
  void SetMaterial(std::shared_ptr<const GuildBannerMaterial> material);

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  void OnEnable() override;

 private:
  friend struct GuildBannerImageType;

  Sequence Wave();
  void DrawWaving(DrawList& list, const Sprite& picture, const Rect& area, const Rect& banner,
                  const Paint& paint) const;

  std::shared_ptr<const GuildBannerMaterial> _material;
  bool _waves = false;  // moves in the wind; for large banners
  float _wavePhase = 0;
};

class GuildBannerFlag : public GuildBannerElement {
 public:
  void Setup(const IGuildBannerLook& look) override;

 private:
  friend struct GuildBannerFlagType;

  Ref<GuildBannerImage> _flag;
};

namespace Banner {

// Shows the banner of a guild, or the flag of a country. The template GuildBanner is ready to use:
//
//   _banner->Setup(guildId, /*showCap=*/true, /*joinEnabled=*/false);
class GuildBanner : public Abstracts::GuildBanner {
 public:
  // `showCap` and `joinEnabled` are passed on to the guild's preview.
  void Setup(std::int64_t guildId, bool showCap, bool joinEnabled) override;
  void Setup(const IGuildBannerLook* banner) override;
  void Setup(const GuildBannerConfig& config) override;

  // Opens the guild's preview.
  void ShowGuild();

 private:
  friend struct GuildBannerViewType;

  enum class Type { Guild, National };

  std::vector<Ref<GuildBannerElement>> _elements;
  Ref<MultiSwitch> _type;
  Ref<MultiSwitch> _default;  // on while there is no look to show
  Ref<CountryFlag> _countryFlag;

  std::int64_t _guildId = 0;
  bool _showCap = true;
  bool _joinEnabled = true;
};

}  // namespace Banner

}  // namespace Zemlo
