#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "framework/data/Map.h"
#include "parts/core/awards/Award.h"

namespace Parts {

// Awards by id, with a cached list in display order.
template <class T>
class AwardsContainer : public Map<std::int64_t, T> {
 public:
  using Award = std::shared_ptr<T>;
  using List = std::vector<Award>;
  static constexpr std::int64_t DAY_IN_SECONDS = 86400;

  // Returns true if any award was removed. Removed awards are cleared, even if still referenced.
  bool RemoveExpired(std::int64_t currentTimestamp) {
    std::vector<std::int64_t> expired;
    for (const auto& [id, award] : this->Value()) {
      if (award && id > 0 && award->SecondsToExpire(currentTimestamp) <= 0) expired.push_back(id);
    }
    for (std::int64_t id : expired) RemoveKey(id);
    return !expired.empty();
  }

  std::int32_t GetAwardsToClaimCount() {
    PreloadCache();
    return Count(*Cache, [](const T&) { return true; });
  }
  std::int32_t GetAwardsExpireSoonCount(std::int64_t currentTimestamp) {
    PreloadCache();
    return Count(*Cache, [&](const T& award) { return ExpiresSoon(award, currentTimestamp); });
  }

  void RemoveKey(std::int64_t id) {
    Map<std::int64_t, T>::RemoveKey(id);
    ClearCache();
  }
  void Clear() override {
    ClearCache();
    Map<std::int64_t, T>::Clear();
  }

  // Builds the list if needed. Every change invalidates it.
  virtual void PreloadCache() {
    if (Cache) return;
    Cache.emplace();
    ForEachListed([&](const Award& award) { Cache->push_back(award); });
    Sort(*Cache);
  }
  virtual void ClearCache() { Cache.reset(); }

 protected:
  std::optional<List> Cache;

  void OnUpdate() override { ClearCache(); }

  // Visits awards that have a positive id and are not deleted.
  template <class F>
  void ForEachListed(F&& visit) const {
    for (const auto& [id, award] : this->Value()) {
      if (award && id > 0 && award->Deleted.Value() < 1) visit(award);
    }
  }
  static void Sort(List& list) {
    std::ranges::sort(list, [](const Award& a, const Award& b) { return T::Comparer(*a, *b); });
  }
  static bool ExpiresSoon(const T& award, std::int64_t currentTimestamp) {
    return award.SecondsToExpire(currentTimestamp) < DAY_IN_SECONDS;
  }
  // Counts the claimable awards that match the predicate.
  template <class F>
  static std::int32_t Count(const List& list, F&& predicate) {
    return static_cast<std::int32_t>(std::ranges::count_if(
        list, [&](const Award& award) { return award->HasRewardToClaim() && predicate(*award); }));
  }
};

}  // namespace Parts
