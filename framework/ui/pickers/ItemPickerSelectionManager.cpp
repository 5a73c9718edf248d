/*
 * Keeps a selection within an optional limit by pairing a table of states with a vector that
 * records the order of choice, oldest at the front. Replacing the selection clears both and adds
 * entries until the limit is reached, without evicting anything. Changing one state applies the
 * change first, then removes from the front of the vector whatever exceeds the limit, and returns
 * the affected items so that the caller can refresh them. The table and the vector must change
 * together, which is why edits go through Add and Remove.
 */
#include "framework/ui/pickers/ItemPickerSelectionManager.h"

#include <limits>

#include "framework/core/Services.h"

namespace Halvik {
namespace {

// A missing limit becomes the largest possible count, so callers compare without a special case. A
// negative limit counts as 0; cast directly, it would wrap to a huge number.
std::size_t CountOf(const std::optional<int>& limit) {
  return limit ? static_cast<std::size_t>(std::max(*limit, 0)) : std::numeric_limits<std::size_t>::max();
}

}  // namespace

template <class T>
void BasicItemPickerSelectionManager<T>::UpdateSelection(const Items& items) {
  _selectedItemsOrder.clear();
  this->_selectedItems.Clear();
  std::size_t left = CountOf(_distinctSelectedLimit);
  for (const SlotData& item : items) {
    if (left == 0) return;
    if (!this->_getDataDelegate(item.Id())) continue;
    Add(item);
    --left;
  }
}

template <class T>
auto BasicItemPickerSelectionManager<T>::ChangeSelectionState(std::uint64_t id, const T& newState) -> Items {
  const SlotData current = this->GetSelectionState(id);
  if (current.State == newState) return {};
  const SlotData changed = current.CreateUpdated(newState);
  // The default state means unselected, so the entry is removed instead of being stored with that
  // state.
  if (newState == T()) return Remove(id) ? Items{changed} : Items();
  Add(changed);
  // One call adds at most one item, so removing one is enough. With a limit of 1 and A selected,
  // choosing B makes the order [A, B]; 2 exceeds 1, so A is removed and the result is {B, A}.
  if (_selectedItemsOrder.size() <= CountOf(_distinctSelectedLimit)) return {changed};
  // Read before the removal, so that the result keeps the stored item even if the delegate no
  // longer finds it.
  const SlotData oldest = this->GetSelectionState(_selectedItemsOrder.front()).CreateUpdated({});
  Remove(oldest.Id());
  return {changed, oldest};
}

template <class T>
void BasicItemPickerSelectionManager<T>::Add(const SlotData& item) {
  // Changing the value of a selected item, say from 2 to 3, keeps its place in the order, so it
  // does not become newer.
  if (this->_selectedItems.Find(item.Id()) == nullptr) _selectedItemsOrder.push_back(item.Id());
  this->_selectedItems.Set(item.Id(), item);
}

template <class T>
bool BasicItemPickerSelectionManager<T>::Remove(std::uint64_t id) {
  std::erase(_selectedItemsOrder, id);
  return this->_selectedItems.Remove(id);
}

// The members are defined in this source file, so the state types used elsewhere must be
// instantiated here.
template class BasicItemPickerSelectionManager<bool>;
template class BasicItemPickerSelectionManager<int>;

void GroupedItemsPickerSelectionManager::UpdateSelection(const Items& items) {
  _selectedItemsOrder.clear();
  _selectedItems.Clear();
  std::size_t left = CountOf(_distinctSelectedLimit);
  for (const SlotData& item : items) {
    const IdentifiablePtr data = _getDataDelegate(item.Id());
    if (!data) continue;
    const auto* provider = dynamic_cast<const IAllowedElementsProvider*>(data.get());
    const auto allowed = provider == nullptr ? std::nullopt : provider->GetAllowedElements();
    // Parts are taken in ascending id order, and disallowed ones use up no room. With a limit of
    // 3, parts {10, 11} of one item and {20, 21} of the next leave 10, 11 and 20.
    for (const std::uint64_t subId : item.State.Data()) {
      if (left == 0) return;
      if (allowed && !allowed->contains(subId)) continue;
      Add(item.Id(), subId);
      --left;
    }
  }
}

auto GroupedItemsPickerSelectionManager::ChangeSelectionState(std::uint64_t id, const ElementsSetState& newState)
    -> Items {
  const ElementsSetState current = GetSelectionState(id).State;
  if (current == newState) return {};
  const ElementsSetState::Diff diff = newState.GetDiff(current);
  // Additions and removals are both applied before the total is checked, so swapping one part for
  // another at the limit evicts nothing.
  for (const std::uint64_t added : diff.Added) Add(id, added);
  for (const std::uint64_t removed : diff.Removed) Remove({id, removed});

  std::size_t total = 0;
  for (const auto& [itemId, item] : _selectedItems) total += item.State.Data().size();
  const std::size_t limit = CountOf(_distinctSelectedLimit);
  Items updated;
  // With a limit of 2 and parts 10 and 11 of item 1 selected, adding part 20 of item 2 gives a
  // total of 3. RemoveOldest(1) drops part 10, and the result holds item 2 with {20} and item 1
  // with {11}.
  const std::set<std::uint64_t> shortened = total > limit ? RemoveOldest(total - limit) : std::set<std::uint64_t>();
  // Read after the trimming, because the changed item may have lost parts too. The loop skips its
  // id so that it is reported once.
  updated.push_back(GetSelectionState(id));
  for (const std::uint64_t other : shortened) {
    if (other != id) updated.push_back(GetSelectionState(other));
  }
  return updated;
}

void GroupedItemsPickerSelectionManager::Add(std::uint64_t id, std::uint64_t subId) {
  const SlotData current = GetSelectionState(id);
  ElementsSetState::Ids selected = current.State.Data();
  // A part that is already selected keeps its age and gets no second entry in the order.
  if (!selected.insert(subId).second) return;
  _selectedItems.Set(id, current.CreateUpdated(ElementsSetState(std::move(selected))));
  _selectedItemsOrder.push_back({id, subId});
}

// An item whose last part is removed stays in the selection with an empty set.
bool GroupedItemsPickerSelectionManager::Remove(IdSubIdPair element) {
  const SlotData current = GetSelectionState(element.Id);
  ElementsSetState::Ids selected = current.State.Data();
  if (selected.erase(element.SubId) == 0) return false;
  _selectedItems.Set(element.Id, current.CreateUpdated(ElementsSetState(std::move(selected))));
  std::erase(_selectedItemsOrder, element);
  return true;
}

std::set<std::uint64_t> GroupedItemsPickerSelectionManager::RemoveOldest(std::size_t count) {
  if (count > _selectedItemsOrder.size()) {
    Services::Log()->Warning("Unexpected behaviour, not enough elements to remove");
    count = _selectedItemsOrder.size();
  }
  // Copied because Remove erases from _selectedItemsOrder, which would invalidate iterators into
  // it.
  const std::vector<IdSubIdPair> oldest(_selectedItemsOrder.begin(),
                                        _selectedItemsOrder.begin() + static_cast<std::ptrdiff_t>(count));
  std::set<std::uint64_t> shortened;
  for (const IdSubIdPair& element : oldest) {
    if (Remove(element)) shortened.insert(element.Id);
  }
  return shortened;
}

}  // namespace Halvik
