#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>

#include "game/flow/settings/LocalDataManager.h"

namespace Zemlo {

// Remembers which run of an event the player was told about last. Events return under the same id with a new start.
template <class TIds>
class AnnouncedRun {
 public:
  AnnouncedRun(LocalDataManager::Setting<TIds> ids, LocalDataManager::Setting<std::int64_t> start)
      : _ids(std::move(ids)), _start(std::move(start)) {}

  bool Is(typename TIds::value_type id, std::int64_t start) {
    if (std::ranges::count(_ids->Get(), id) == 0) return false;
    if (_start->Get() == 0) _start->Set(start);  // older data has no start
    return _start->Get() == start;
  }
  void Set(typename TIds::value_type id, std::int64_t start) {
    _ids->Set({id});
    _start->Set(start);
  }

 private:
  LocalDataManager::Setting<TIds> _ids;
  LocalDataManager::Setting<std::int64_t> _start;
};

}  // namespace Zemlo
