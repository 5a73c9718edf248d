/*
 * Answers lookups in the table of choices for the elements of a guild banner. A look holds a
 * position for each element index, and Get turns that pair into an item: GetSetting finds the
 * element, GetAssets its list, and GetAsset checks the position. Each step passes null on, so
 * callers test just the final result. The pointers lead into the Assets vectors and stay valid
 * only while those are left unchanged.
 */
#include "game/shell/guilds/GuildBannerLookSettings.h"

#include "engine/ui/Sprites.h"

namespace Zemlo {

TYPE(GuildBannerLookItem, void) {
  Member("_texture", &GuildBannerLookItem::Texture);
  Member("_sprite", &GuildBannerLookItem::SpriteName);
  Member("_color", &GuildBannerLookItem::Tint);
}
TYPE(GuildBannerLookAssetsSetting, void) {
  Member("_name", &GuildBannerLookAssetsSetting::Name);
  Member("_index", &GuildBannerLookAssetsSetting::Index);
  Member("_assets", &GuildBannerLookAssetsSetting::Array);
  Member("_shaderKey", &GuildBannerLookAssetsSetting::ShaderKey);
  Member("_links", &GuildBannerLookAssetsSetting::Links);
  Member("_showSelection", &GuildBannerLookAssetsSetting::ShowSelection);
  Member("_useGuildBannerMaterial", &GuildBannerLookAssetsSetting::UseGuildBannerMaterial);
}
TYPE(GuildBannerLookSettings, void) {
  Member("_assets", &GuildBannerLookSettings::Assets);
}

// An empty name is not looked up. Such an item is a colour, so null here goes together with a
// value from Color().
std::shared_ptr<Sprite> GuildBannerLookItem::Sprite() const {
  return SpriteName.empty() ? nullptr : Sprites::Find(SpriteName);
}

// SpriteName decides, not Tint: an item with a sprite name gives nullopt even if a tint was set
// for it.
std::optional<Color> GuildBannerLookItem::Color() const {
  return SpriteName.empty() ? std::optional(Tint) : std::nullopt;
}

// The first match in table order wins. Links are searched one level deep, so a link inside a link
// is not found. If element 0 has a link with index 3, GetSetting(3) returns that link and not
// element 0.
const GuildBannerLookAssetsSetting* GuildBannerLookSettings::GetSetting(std::int32_t index) const {
  for (const auto& setting : Assets) {
    if (setting.Index == index) return &setting;
    const auto link = std::ranges::find(setting.Links, index, &GuildBannerLookAssetsSetting::Index);
    if (link != setting.Links.end()) return &*link;
  }
  return nullptr;
}

const GuildBannerLookSettings::Items* GuildBannerLookSettings::GetAssets(std::int32_t index) const {
  const auto* setting = GetSetting(index);
  return setting != nullptr ? &setting->Array : nullptr;
}

const GuildBannerLookItem* GuildBannerLookSettings::GetAsset(const Items* items, std::int32_t position) {
  // With 5 items, positions 0 to 4 pass, while -1 and 5 give null. The sign has to be tested
  // before the cast below, which would turn -1 into a huge index.
  if (items == nullptr || position < 0 || position >= static_cast<std::int32_t>(items->size())) return nullptr;
  return &(*items)[static_cast<std::size_t>(position)];
}

const GuildBannerLookItem* GuildBannerLookSettings::Get(std::int32_t index, const IGuildBannerLook& look) const {
  return GetAsset(GetAssets(index), look.GetElement(index));
}

std::string GuildBannerLookSettings::GetShaderKey(std::int32_t index) const {
  const auto* setting = GetSetting(index);
  return setting != nullptr ? setting->ShaderKey : "";
}

std::string GuildBannerLookSettings::GetName(std::int32_t index) const {
  const auto* setting = GetSetting(index);
  return setting != nullptr ? setting->Name : "";
}

// The first item speaks for the whole element, and an element without items counts as a colour.
bool GuildBannerLookSettings::IsTexture(std::int32_t index) const {
  const auto* setting = GetSetting(index);
  return setting != nullptr && setting->IsTexture();
}

}  // namespace Zemlo
