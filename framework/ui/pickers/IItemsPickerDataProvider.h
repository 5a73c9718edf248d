#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "framework/core/WeakEvent.h"

namespace Halvik {

// What a picker can show. Ids are unique within one provider.
class IIdentifiable {
 public:
  virtual ~IIdentifiable() = default;
  virtual std::uint64_t GetId() const = 0;
};
using IdentifiablePtr = std::shared_ptr<IIdentifiable>;

// An item of which parts are chosen: cards of a set, for example.
class IAllowedElementsProvider : public IIdentifiable {
 public:
  // The parts that may be chosen now; none: all.
  virtual std::optional<std::set<std::uint64_t>> GetAllowedElements() const = 0;
};

// Where a picker has its items from.
class IItemsPickerDataProvider {
 public:
  virtual ~IItemsPickerDataProvider() = default;

  virtual IWeakObservable<>& DataChangedEvent() = 0;
  // Makes the list anew. Items are found in the list that was made last.
  virtual std::vector<IdentifiablePtr> GetData() = 0;
  virtual IdentifiablePtr GetData(std::uint64_t id) = 0;
  virtual IdentifiablePtr GetDataAt(int index) const = 0;
};

template <class TData>
class IItemPickerDataFilter {
 public:
  virtual ~IItemPickerDataFilter() = default;

  // True for what is left out.
  virtual bool Apply(const TData& data) const = 0;
  virtual IWeakObservable<>& FilterChangedEvent() = 0;
};

}  // namespace Halvik
