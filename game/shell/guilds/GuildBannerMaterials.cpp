/*
 * Turns a banner look into a stack of tinted pictures and keeps the result for the next banner
 * with the same look. On a cache miss, Get creates a material, and Setup writes a picture name or
 * a colour into it for every element and link. BuildLayers then composes the full picture names
 * and stacks them from back to front. Awake has to load the settings first, because a material
 * made without them has no layers and stays in the cache that way.
 */
#include "game/shell/guilds/GuildBannerMaterials.h"

#include "engine/app/Resources.h"
#include "engine/ui/Sprites.h"
#include "framework/core/ServiceLocator.h"
#include "game/shell/guilds/GuildBannerLookSettings.h"

namespace Zemlo {

TYPE(GuildBannerMaterials, Component) {
  Field("_lookSettings", &GuildBannerMaterials::_settingsPath);
}

namespace {

// Centred across the width of 220 in GuildBannerMaterial::Size: 10 + 200 + 10 here, and 55 + 110 +
// 55 for the emblem.
constexpr Rect BannerArea{10, 0, 200, 240};
constexpr Rect EmblemArea{55, 73, 110, 110};
constexpr Rect CapArea{0, 210, 220, 88};               // transparent above the pole
constexpr Color Unpainted = Color::FromHex(0xD8E2FB);  // where no colour has been chosen

}  // namespace

void GuildBannerMaterial::AddLayer(const std::string& picture, const Color& tint, const Rect& area) {
  const auto atlas = Sprites::FindAtlas("banners");
  // A missing atlas or picture leaves the layer out without an error. That is how an element with
  // an empty name, such as "emblem_", disappears when the atlas has no picture of that name.
  if (const auto sprite = atlas ? atlas->Find(picture) : nullptr) _layers.push_back({sprite, tint, area});
}

void GuildBannerMaterial::BuildLayers() {
  _layers.clear();
  const Color cloth = _colors["cloth_color"];
  // Just the shape has a fallback, because the names of three layers start with it. Shape "" and
  // pattern "rays" give "banner_shield_cloth", "banner_shield_rays" and "banner_shield_shade".
  const std::string shape = "banner_" + (_textures["shape"].empty() ? "shield" : _textures["shape"]);
  // The order of these calls is the drawing order, with the cloth at the bottom and the pole on
  // top. Alpha 0 means that no colour was chosen, which would leave the cloth invisible.
  AddLayer(shape + "_cloth", cloth.A > 0 ? cloth : Unpainted, BannerArea);
  AddLayer(shape + "_" + _textures["pattern"], _colors["pattern_color"], BannerArea);
  AddLayer(shape + "_shade", Colors::White, BannerArea);
  AddLayer("emblem_" + _textures["emblem"], _colors["emblem_color"], EmblemArea);
  AddLayer("banner_cap_pole", Colors::White, CapArea);
}

void GuildBannerMaterials::Awake() {
  _lookSettings = Resources::Load<GuildBannerLookSettings>(_settingsPath);
  // A failed load is logged and the service is still registered, so Get keeps returning materials,
  // though without layers.
  if (!_lookSettings) Services::Log()->Error("cannot load guild banner settings from: " + _settingsPath);
  if (Services::Initialized()) Services::Core()->AddSceneService<GuildBannerMaterials>(this);
}

std::shared_ptr<const GuildBannerMaterial> GuildBannerMaterials::Get(const IGuildBannerLook& look) {
  // The reference is to the map's own slot, which is created empty for a new key, so the
  // assignment below fills the cache without a second search.
  auto& cached = _cache[look.GetKey()];
  if (!cached) {
    const auto material = std::make_shared<GuildBannerMaterial>();
    if (_lookSettings) Setup(*material, look);
    cached = material;
  }
  return cached;
}

void GuildBannerMaterials::Setup(GuildBannerMaterial& material, const IGuildBannerLook& look) const {
  for (const auto& setting : _lookSettings->Assets) {
    SetupMaterialData(material, setting.Index, look);
    for (const auto& link : setting.Links) SetupMaterialData(material, link.Index, look);
  }
  material.BuildLayers();
}

void GuildBannerMaterials::SetupMaterialData(GuildBannerMaterial& material, std::int32_t index,
                                             const IGuildBannerLook& look) const {
  const GuildBannerLookItem* item = _lookSettings->Get(index, look);
  const std::string key = _lookSettings->GetShaderKey(index);
  if (_lookSettings->IsTexture(index)) {
    // A missing item still writes an empty value, so each element leaves an entry under its key.
    material.SetTexture(key, item != nullptr ? item->Texture : "");
  } else {
    material.SetColor(key, item != nullptr ? item->Color().value_or(Colors::Clear) : Colors::Clear);
  }
}

}  // namespace Zemlo
