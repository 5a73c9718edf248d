#pragma once

#include <cstdint>
#include <vector>

#include "framework/staticdata/LazyMap.h"
#include "game/config/items/ItemType.h"

namespace Zemlo {

// A hero skin, or a frame for the player's avatar.
class StaticSkin : public Bridge {
 public:
  std::uint64_t Key = 0;
  std::uint64_t AssetId = 0;         // the hero's picture, or the frame
  std::uint64_t PreviewAssetId = 0;  // for lists
  PlayerGender Gender = PlayerGender::Male;
  bool IsStarting = false;  // all players own it
  bool IsFrame = false;

  void SetKey(std::uint64_t key) { Key = key; }
};

class StaticSkins : public LazyMap<std::uint64_t, StaticSkin> {
 public:
  using LazyMap::LazyMap;

  std::vector<Held> GetStartingSkins() const { return GetStarting(false); }
  std::vector<Held> GetStartingFrames() const { return GetStarting(true); }
  // Skips unknown ids.
  std::vector<Held> GetSkins(const std::vector<std::uint64_t>& ids) const;

 private:
  std::vector<Held> GetStarting(bool isFrame) const;
};

}  // namespace Zemlo
