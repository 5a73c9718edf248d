/*
 * Stores trophies by key and indexes them by division and by place. A place number repeats across
 * divisions, so the two have to be combined to pick out a position.
 */
#pragma once

#include "framework/staticdata/LazyMap.h"

namespace Zemlo {

class StaticTrophy : public Bridge {
 public:
  // The map key, set through SetKey; Id is read from the entry's own data.
  std::int64_t Key = 0;
  std::int32_t Id = 0;
  std::int32_t DivisionNo = 0;
  std::uint64_t AssetId = 0;
  Primitive<std::string> Type;  // "Guild" for guild trophies
  std::int32_t PlaceNo = 0;

  void SetKey(std::int64_t key) { Key = key; }
};

// Guild and player trophies by division and position.
class StaticTrophies : public LazyMap<std::int64_t, StaticTrophy> {
 public:
  using LazyMap::LazyMap;

  const std::vector<std::int64_t>& GetDivisionNoTrophies(std::int32_t divisionNo) const {
    return _divisionNoIndex.TryGetIndexToKeys(divisionNo);
  }
  using LazyMap::Get;
  // Takes two arguments, so it can stand beside the inherited lookup by key. Returns nullptr if no
  // trophy matches.
  std::shared_ptr<StaticTrophy> Get(std::int32_t divisionNo, std::int32_t placeNo) const;
  // Returns the guild trophy for the position.
  std::shared_ptr<StaticTrophy> GetSeasonTrophy(std::int32_t divisionNo, std::int32_t placeNo) const;

 private:
  std::vector<Held> OfPlace(std::int32_t divisionNo, std::int32_t placeNo) const;

  // Used from division to keys, while _placeNoIndex is used from key to place.
  IndexData<std::int64_t, std::int32_t>& _divisionNoIndex = AddIndex<std::int32_t>("DivisionNoIndex");
  IndexData<std::int64_t, std::int32_t>& _placeNoIndex = AddIndex<std::int32_t>("PlaceNoIndex");
};

}  // namespace Zemlo
