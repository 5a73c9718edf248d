#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "framework/core/WeakEvent.h"

namespace Halvik {

// An item of a picker. Ids are unique within a provider.
class IIdentifiable {
 public:
  virtual ~IIdentifiable() = default;
  virtual std::uint64_t GetId() const = 0;
};
using IdentifiablePtr = std::shared_ptr<IIdentifiable>;

// An item with selectable parts, such as the cards of a set.
class IAllowedElementsProvider : public IIdentifiable {
 public:
  // Returns the parts that can be selected, or nullopt for all.
  virtual std::optional<std::set<std::uint64_t>> GetAllowedElements() const = 0;
};

// Supplies a picker's items.
class IItemsPickerDataProvider {
 public:
  virtual ~IItemsPickerDataProvider() = default;

  virtual IWeakObservable<>& DataChangedEvent() = 0;
  // Rebuilds the list. The lookups below use the most recently built list.
  virtual std::vector<IdentifiablePtr> GetData() = 0;
  virtual IdentifiablePtr GetData(std::uint64_t id) = 0;
  virtual IdentifiablePtr GetDataAt(int index) const = 0;
};

template <class TData>
class IItemPickerDataFilter {
 public:
  virtual ~IItemPickerDataFilter() = default;

  // Returns true to exclude the item.
  virtual bool Apply(const TData& data) const = 0;
  virtual IWeakObservable<>& FilterChangedEvent() = 0;
};

}  // namespace Halvik
