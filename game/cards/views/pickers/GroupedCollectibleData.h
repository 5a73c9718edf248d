#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "framework/ui/pickers/IItemsPickerDataProvider.h"

namespace Zemlo {

// A set in a picker of cards.
class GroupedCollectibleData : public IAllowedElementsProvider {
 public:
  explicit GroupedCollectibleData(std::uint64_t collectibleSetId);

  const std::uint64_t CollectibleSetId;

  const std::vector<std::uint64_t>& CollectibleIds() const { return _collectibleIds; }
  std::uint64_t GetId() const override { return CollectibleSetId; }
  std::optional<std::set<std::uint64_t>> GetAllowedElements() const override {
    return std::set(_collectibleIds.begin(), _collectibleIds.end());
  }

  // For filters: removes all other cards. Returns false if none is left.
  template <class F>
  bool KeepOnly(F&& isKept) const {
    std::erase_if(_collectibleIds, [&](std::uint64_t id) { return !isKept(id); });
    return !_collectibleIds.empty();
  }

 private:
  mutable std::vector<std::uint64_t> _collectibleIds;
};

using CollectibleGroupsFilter = std::shared_ptr<IItemPickerDataFilter<GroupedCollectibleData>>;

}  // namespace Zemlo
