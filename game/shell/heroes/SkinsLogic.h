#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Promise.h"

namespace Halvik {
class Bridge;
}

namespace Zemlo {

class StaticItem;
class StaticItems;
class StaticSkin;

// The choices of a player, which the server adds to every record of that player. 0 means none.
struct SkinExtensions {
  static constexpr std::string_view SKIN = "skin";
  static constexpr std::string_view FRAME = "frame";

  static std::uint64_t SkinId(const Bridge& player);
  static std::uint64_t FrameId(const Bridge& player);
};

// What the players' heroes wear, and the frames of their avatars.
struct SkinsLogic {
  using Skins = std::vector<std::shared_ptr<StaticSkin>>;

  // The ids of StaticSkins. A frame id of 0 means none.
  static std::uint64_t GetSkinId(std::int64_t playerId);
  static std::uint64_t GetFrameId(std::int64_t playerId);

  static std::shared_ptr<StaticSkin> Find(std::uint64_t id);  // null if unknown

  // What the logged-in player owns: first what everyone has, then what was won.
  static Skins GetAllPlayerSkins();
  static Skins GetAllPlayerFrames();

  // Show the player's choice at once, and return to the previous one if the server refuses it.
  static Promise<> ChangeSkin(std::uint64_t skinId);
  static Promise<> ChangeFrame(std::uint64_t frameId);

  // A skin is new until the player has chosen it once.
  static bool IsItNewSkin(std::uint64_t id);
  static bool IsThereAnyNewSkin();
};

struct StaticItemsExtensions {
  // Returns the item that unlocks a skin, or null.
  static std::shared_ptr<StaticItem> GetStaticItem(StaticItems& staticItems, std::uint64_t skinId);
};

}  // namespace Zemlo
