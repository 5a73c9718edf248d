#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "game/model/guilds/GuildBannerLook.h"

namespace Engine {
class Sprite;
}

namespace Zemlo {

// One choice for an element of the guild banner: a picture or a colour.
struct GuildBannerLookItem {
  std::string Texture;     // the picture's name in the material, such as "rays"; empty for a colour
  std::string SpriteName;  // shown where the player chooses
  Engine::Color Tint = Colors::White;

  std::shared_ptr<Engine::Sprite> Sprite() const;
  // Returns nullopt if the item has a sprite.
  std::optional<Engine::Color> Color() const;
};

// One element of the banner and its choices. A banner look holds the position of the chosen item.
struct GuildBannerLookAssetsSetting {
  using Items = std::vector<GuildBannerLookItem>;

  std::string Name;         // a translation tag
  std::int32_t Index = -1;  // the element's position in the banner look
  Items Array;
  std::string ShaderKey;                            // the property of GuildBannerMaterial that it sets
  std::vector<GuildBannerLookAssetsSetting> Links;  // elements that are chosen together with this one
  bool ShowSelection = true;
  bool UseGuildBannerMaterial = false;  // shows each choice as a whole banner

  bool IsTexture() const { return !Array.empty() && !Array.front().Texture.empty(); }
};

// The elements of guild banners: content/settings/game/GuildBannerLook.json. Lookups return null, or empty values, for
// unknown elements.
class GuildBannerLookSettings {
 public:
  using Items = GuildBannerLookAssetsSetting::Items;

  std::vector<GuildBannerLookAssetsSetting> Assets;

  // Also finds elements that are linked to another one.
  const GuildBannerLookAssetsSetting* GetSetting(std::int32_t index) const;
  const Items* GetAssets(std::int32_t index) const;
  static const GuildBannerLookItem* GetAsset(const Items* items, std::int32_t position);
  // Returns the item that a look selects for the element.
  const GuildBannerLookItem* Get(std::int32_t index, const IGuildBannerLook& look) const;

  std::string GetShaderKey(std::int32_t index) const;
  std::string GetName(std::int32_t index) const;
  bool IsTexture(std::int32_t index) const;
  std::int32_t GetFirstIndex() const { return 0; }
};

}  // namespace Zemlo
