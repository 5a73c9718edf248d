/*
 * Draws a guild banner from four numbers: shape, color pair, pattern and emblem. A guild id or a
 * config is first reduced to a look; the look's numbers then pick entries from the tables below,
 * which form the sprite names and tints of four layered images. The cap is separate and changes
 * only when a guild id is given.
 */
#include "app/live/GuildFlag.h"

#include <array>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/Theme.h"
#include "engine/ui/graphic/Image.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/guilds/GuildBannerLook.h"
#include "game/model/guilds/Guilds.h"

namespace Wavecrest {

TYPE_AS(GuildBannerTable, Abstracts::GuildBanner, Component) {}
TYPE(GuildFlag, Abstracts::GuildBanner) {
  Field("_cloth", &GuildFlag::_cloth);
  Field("_pattern", &GuildFlag::_pattern);
  Field("_emblem", &GuildFlag::_emblem);
  Field("_shade", &GuildFlag::_shade);
  Field("_cap", &GuildFlag::_cap);
}

namespace {

// The values 0 to 3 are passed to GetElement, so reordering them would read the wrong part of
// every look.
enum Element { Shape, Colors, Pattern, Emblem };

constexpr std::array Shapes{"square", "swallow", "point", "round", "shield", "zigzag"};
constexpr std::array Patterns{"half", "quarters", "pale", "stripes", "band", "diagonal", "chevron", "rays"};
constexpr std::array Emblems{"star", "bolt", "crown", "heart", "flame", "anchor", "wolf", "eagle"};

struct ColorPair {
  std::uint32_t Cloth;
  std::uint32_t Pattern;
};
constexpr std::array<ColorPair, 8> Pairs{{{0x2F6BFF, 0x17398F},
                                          {0xE8344A, 0x8C1226},
                                          {0x12A150, 0x075C2B},
                                          {0x8A4DFF, 0x451A9C},
                                          {0xF0640A, 0x8F3300},
                                          {0x16A5B8, 0x0B4F6C},
                                          {0x4B5A9B, 0x16226E},
                                          {0xD9308F, 0x7A1250}}};

template <class T>
T Pick(const std::array<T, 8>& choices, int number) {
  // The cast makes a negative number large and the remainder brings it into range: 10 gives index
  // 2, -1 gives index 7.
  return choices[static_cast<std::size_t>(number) % choices.size()];
}

}  // namespace

void GuildFlag::Setup(std::int64_t guildId, bool showCap, bool /*joinEnabled*/) {
  _cap->Host().SetActive(showCap);
  const Root* root = DataProvider::CurrentRoot();
  // No root, no guild list, an unknown guild or one without a banner all end in the default look.
  const auto guild = root != nullptr && root->Guilds ? root->Guilds->GetGuild(guildId) : nullptr;
  const GuildBannerLook usual;
  Setup(guild && guild->Banner ? *guild->Banner : usual);
}

void GuildFlag::Setup(const IGuildBannerLook& banner) {
  // Six shapes do not fit Pick, which takes arrays of eight, so the remainder is taken here: 8
  // gives index 2, "point".
  const std::string shape = Shapes[static_cast<std::size_t>(banner.GetElement(Shape)) % Shapes.size()];
  const auto show = [](Image& image, const std::string& picture, std::uint32_t tint) {
    image.SetSprite(Sprites::Find(picture));
    image.SetTint(Color::FromHex(tint));
  };
  const ColorPair colors = Pick(Pairs, banner.GetElement(Colors));
  show(*_cloth, "banner_" + shape + "_cloth", colors.Cloth);
  // Each pattern needs a picture per shape: shape 1 with pattern 3 asks for
  // banner_swallow_stripes.
  show(*_pattern, "banner_" + shape + "_" + Pick(Patterns, banner.GetElement(Pattern)), colors.Pattern);
  show(*_shade, "banner_" + shape + "_shade", 0xFFFFFF);
  show(*_emblem, std::string("emblem_") + Pick(Emblems, banner.GetElement(Emblem)), 0xFFFFFF);
}

void GuildFlag::Setup(const GuildBannerConfig& config) {
  // Another kind of config leaves the banner as it was.
  if (const auto* guild = dynamic_cast<const GuildBannerGuildId*>(&config)) {
    Setup(guild->GuildId, guild->ShowCap, guild->JoinEnabled);
  }
}

}  // namespace Wavecrest
