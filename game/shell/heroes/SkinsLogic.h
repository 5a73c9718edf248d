#pragma once

#include <cstdint>
#include <memory>

namespace Zemlo {

class StaticSkin;

// What the players' heroes wear.
struct SkinsLogic {
  // The ids of StaticSkins. A frame id of 0 means none.
  static std::uint64_t GetSkinId(std::int64_t playerId);
  static std::uint64_t GetFrameId(std::int64_t playerId);

  static std::shared_ptr<StaticSkin> Find(std::uint64_t id);  // null if unknown
};

}  // namespace Zemlo
