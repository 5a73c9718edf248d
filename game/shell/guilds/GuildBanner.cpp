/*
 * Draws guild banners from layered materials and opens a guild's preview through ShowGuild.
 * Banner::GuildBanner receives a guild id, a look or a config, switches between guild, default and
 * national display, and passes the look to its elements. GuildBannerFlag fetches the material for
 * that look and gives it to a GuildBannerImage, which draws the layers, waving if _waves is set.
 * ShowGuild relies on the id and flags that an earlier Setup stored.
 */
#include "game/shell/guilds/GuildBanner.h"

#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/DataProvider.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildBannerMaterials.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(GuildBannerElement, Component) {}
TYPE(GuildBannerImage, Graphic) {
  Field("_waves", &GuildBannerImage::_waves);
}
TYPE(GuildBannerFlag, GuildBannerElement) {
  Field("_flag", &GuildBannerFlag::_flag).OrOnSameObject();
}
TYPE_AS(GuildBannerTable, Abstracts::GuildBanner, Component) {}

void GuildBannerImage::SetMaterial(std::shared_ptr<const GuildBannerMaterial> material) {
  // Compares pointers, not contents, so setting the same material again causes no redraw. Null is
  // allowed and draws nothing.
  if (_material == material) return;
  _material = std::move(material);
  MarkChanged();
}

void GuildBannerImage::Draw(DrawList& list, const Paint& paint) {
  if (!_material) return;
  const Rect area = Area();
  constexpr Vector2 size = GuildBannerMaterial::Size;
  // The smaller ratio keeps the whole banner inside the area without distortion. If Size were 100
  // by 100, an area of 200 by 100 would give scale 1 and a corner 50 to the right of the area's
  // left edge.
  const float scale = std::min(area.Width / size.X, area.Height / size.Y);
  const Vector2 corner = area.Center() - size * scale / 2;
  for (const auto& layer : _material->Layers()) {
    Paint layerPaint = paint;
    layerPaint.Tint = paint.Tint * layer.Tint;
    const Rect& place = layer.Area;
    const Rect drawn{corner.X + place.X * scale, corner.Y + place.Y * scale, place.Width * scale, place.Height * scale};
    if (_waves) {
      // The whole banner's rectangle is passed too, so the folds follow the position on the banner
      // and overlapping layers move together.
      DrawWaving(list, *layer.Picture, drawn, {corner.X, corner.Y, size.X * scale, size.Y * scale}, layerPaint);
    } else {
      list.DrawSprite(*layer.Picture, drawn, layerPaint);
    }
  }
}

void GuildBannerImage::OnEnable() {
  Graphic::OnEnable();
  if (_waves) StartSequence(Wave());
}

Sequence GuildBannerImage::Wave() {
  constexpr float RadiansPerSecond = 2.6f;
  while (true) {
    co_await NextFrame();
    // Sine and cosine repeat after 2 pi, so wrapping causes no jump and keeps the phase small
    // enough for float precision. One cycle takes about 2.4 seconds.
    _wavePhase = std::fmod(_wavePhase + RadiansPerSecond * Time::DeltaTime(), 2 * std::numbers::pi_v<float>);
    MarkChanged();
  }
}

// The cloth hangs from its upper edge, so the folds grow towards the lower one.
void GuildBannerImage::DrawWaving(DrawList& list, const Sprite& picture, const Rect& area, const Rect& banner,
                                  const Paint& paint) const {
  constexpr std::uint32_t Columns = 10;
  constexpr std::uint32_t Rows = 8;
  std::vector<Vertex> vertices;
  std::vector<std::uint32_t> indices;
  for (std::uint32_t row = 0; row <= Rows; ++row) {
    for (std::uint32_t column = 0; column <= Columns; ++column) {
      const Vector2 share{static_cast<float>(column) / Columns, static_cast<float>(row) / Rows};
      const Vector2 point{area.X + area.Width * share.X, area.Y + area.Height * share.Y};
      const float across = (point.X - banner.X) / banner.Width;
      // Y grows upwards here: the top 12 percent of the banner give 0 and hang still, and the
      // value rises to 0.88 at the lower edge.
      const float below = std::clamp(1 - (point.Y - banner.Y) / banner.Height - 0.12f, 0.f, 1.f);
      const float fold = _wavePhase - across * 5 - below * 2;
      const Vector2 shift{std::sin(fold) * below * banner.Width * 0.03f,
                          std::cos(fold) * below * banner.Height * 0.022f};
      // Darkest where the sine is 1: at the lower edge 255 - 52 * 0.88 leaves 209.
      const auto light = static_cast<std::uint8_t>(255 - 52 * below * (0.5f + 0.5f * std::sin(fold)));
      vertices.push_back({point + shift, {light, light, light, 255}, picture.Map(share)});
      // Vertices of the last row and column only close the cells before them and start none of
      // their own.
      if (row == Rows || column == Columns) continue;
      const std::uint32_t corner = row * (Columns + 1) + column;
      const std::uint32_t above = corner + Columns + 1;
      // Two triangles per cell. A row has 11 vertices, so the first cell gives 0, 1, 12 and 0, 12,
      // 11.
      indices.insert(indices.end(), {corner, corner + 1, above + 1, corner, above + 1, above});
    }
  }
  list.DrawTriangles(picture.Page(), vertices, indices, paint);
}

void GuildBannerFlag::Setup(const IGuildBannerLook& look) {
  GuildBannerImage* flag = _flag ? _flag.Get() : Host().GetComponent<GuildBannerImage>();
  auto* materials = FindService<GuildBannerMaterials>();
  // Without the materials service the image gets null, which clears it instead of leaving the
  // previous flag.
  if (flag != nullptr) flag->SetMaterial(materials != nullptr ? materials->Get(look) : nullptr);
}

namespace Banner {

TYPE_AS(GuildBannerViewType, GuildBanner, Abstracts::GuildBanner) {
  Field("_elements", &GuildBanner::_elements);
  Field("_type", &GuildBanner::_type).Optional();
  Field("_default", &GuildBanner::_default).Optional();
  Field("_countryFlag", &GuildBanner::_countryFlag).Optional();
  Field("_showCap", &GuildBanner::_showCap);
  Field("_joinEnabled", &GuildBanner::_joinEnabled);
  Handler("ShowGuild", &GuildBanner::ShowGuild);
}

void GuildBanner::Setup(std::int64_t guildId, bool showCap, bool joinEnabled) {
  _guildId = guildId;
  _showCap = showCap;
  _joinEnabled = joinEnabled;
  // An unknown guild ends in the default look, but its id stays stored, so ShowGuild can still ask
  // for its preview.
  const auto guild = GetOrDefault(Live().Guilds, guildId);
  Setup(guild ? guild->Banner.get() : nullptr);
}

void GuildBanner::Setup(const IGuildBannerLook* banner) {
  SetStateSafe(_type, Type::Guild);
  SetStateSafe(_default, banner == nullptr);
  if (banner == nullptr) return;
  for (const auto& element : _elements) {
    if (element) element->Setup(*banner);
  }
}

void GuildBanner::Setup(const GuildBannerConfig& config) {
  if (const auto* guild = dynamic_cast<const GuildBannerGuildId*>(&config)) {
    Setup(guild->GuildId, guild->ShowCap, guild->JoinEnabled);
  } else if (const auto* national = dynamic_cast<const GuildBannerNational*>(&config)) {
    // A national banner has no guild to open; 0 makes ShowGuild do nothing.
    _guildId = 0;
    if (_countryFlag) _countryFlag->Setup(national->CountryCode);
    SetStateSafe(_type, Type::National);
  }
}

void GuildBanner::ShowGuild() {
  if (_guildId == 0) return;
  const PanelsManager* panels = PanelsManager::Instance();
  const auto open =
      panels == nullptr
          ? nullptr
          : std::dynamic_pointer_cast<const GuildPreviewPanelConfig>(panels->FindConfig(PanelType::GuildPreview));
  // The new preview may replace one that is already open for the same guild, so the permission to
  // join is carried over. With guild 7 open and joinable, 7 stays joinable although _joinEnabled
  // is false; guild 8 would not be.
  const bool canJoin = _joinEnabled || (open && open->GuildId == _guildId && open->JoinEnabled);
  PanelsManager::ShowOrReplace(PanelType::GuildPreview,
                               std::make_shared<GuildPreviewPanelConfig>(_guildId, canJoin, _showCap, true));
}

}  // namespace Banner

// Shows the banner of the player's own guild.
class PlayerGuildBanner : public RefreshedOn<Component, Player, Guilds> {
  friend struct PlayerGuildBannerType;

  void Refresh() override {
    const auto guild = GetOrDefault(Live().Guilds, MyGuildId());
    // Without a known guild this passes null, which turns the default look on.
    _guildBanner->Setup(guild ? guild->Banner.get() : nullptr);
  }

  Ref<Banner::GuildBanner> _guildBanner;
};

TYPE(PlayerGuildBanner, Component) {
  Field("_guildBanner", &PlayerGuildBanner::_guildBanner);
}

}  // namespace Zemlo
