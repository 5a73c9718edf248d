/*
 * Holds campaign sets by player and answers which of them are active. An update only marks the
 * cached ids as stale; IsActive and GetActiveSets both go through ActiveSets, which rebuilds them
 * when needed.
 */
#pragma once

#include <cstdint>
#include <unordered_set>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Map.h"

namespace Zemlo {

class CampaignCollectibleSet : public Bridge {
 public:
  std::int32_t Index = 0;
  Primitive<std::uint64_t> Id;
  Primitive<bool> IsActive;

  void SetIndex(std::int32_t index) { Index = index; }
};

// The campaign sets that one player has unlocked.
class PlayerCampaignCollectibleSets : public Array<CampaignCollectibleSet> {
 public:
  std::int64_t Key = 0;  // player id
  void SetKey(std::int64_t key) { Key = key; }

  bool IsActive(std::uint64_t setId) const { return ActiveSets().contains(setId); }
  // A copy in no particular order, because the ids come from a hash set.
  std::vector<std::uint64_t> GetActiveSets() const { return {ActiveSets().begin(), ActiveSets().end()}; }

 protected:
  void OnUpdate() override { _isDirty = true; }

 private:
  const std::unordered_set<std::uint64_t>& ActiveSets() const;

  // Mutable because const queries refill it, so even concurrent reads of one object need
  // synchronization.
  mutable std::unordered_set<std::uint64_t> _activeSets;
  mutable bool _isDirty = false;
};

class PlayersCampaignCollectibleSets : public Map<std::int64_t, PlayerCampaignCollectibleSets> {};

}  // namespace Zemlo
