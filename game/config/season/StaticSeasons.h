/*
 * Holds the seasons and finds them by season number. The map itself is keyed by another id, so a
 * lookup goes from number to key through an index and then from key to season.
 */
#pragma once

#include "framework/staticdata/LazyMap.h"

namespace Zemlo {

// A season's images, as graphic file ids.
class StaticSeasonBackground : public Bridge {
 public:
  std::uint64_t MainBackground = 0;
  std::uint64_t PreviewBannerBg = 0;
  std::uint64_t HomeBg = 0;
  std::uint64_t BattleLocation = 0;
  std::uint64_t BattlePreviewLocation = 0;
  std::uint64_t SeasonStartPopupBg = 0;
  std::uint64_t SeasonStartPopupCustomTitle = 0;
  std::uint64_t SeasonPassBackground = 0;
  std::uint64_t CompetitionsScreenBackground = 0;
  std::uint64_t CompetitionsLeagueBanner = 0;
};

class StaticSeason : public Bridge {
 public:
  std::int32_t Key = 0;
  Primitive<std::string> Name;
  Primitive<std::string> NameTag;
  std::int32_t No = 0;
  // A pointer that starts out null, so check it before reading an image id.
  std::shared_ptr<StaticSeasonBackground> Background;
  std::uint64_t GuildTrophyAssetId = 0;
  std::uint64_t PlayerTrophyAssetId = 0;
  std::uint64_t ChestKeyIcon = 0;
  Primitive<std::string> SeasonCalendarType;

  void SetKey(std::int32_t key) { Key = key; }
};

class StaticSeasons : public LazyMap<std::int32_t, StaticSeason> {
 public:
  using LazyMap::LazyMap;

  // Looks up by season number, which may differ from the key.
  std::shared_ptr<StaticSeason> Get(std::int32_t no) const {
    // If season 12 is stored under key 40, this yields 40 and the next line fetches entry 40. A
    // number that is not in the index gives nullptr.
    const auto id = _seasonNoIndex.IndexToKey(no);
    return id ? LazyMap::Get(*id) : nullptr;
  }

 private:
  IndexData<std::int32_t, std::int32_t>& _seasonNoIndex = AddIndex<std::int32_t>("SeasonNoIndex");
};

}  // namespace Zemlo
