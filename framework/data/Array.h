/*
 * Parses a JSON array into a list and merges such a parsed list into a live one. ReadJson makes
 * its object mergeable only after the whole array was read. The base class's Update then calls
 * UpdateInternal, which cuts the live list to the incoming length, merges slot by slot and, unless
 * told to keep them, drops elements flagged as deleted. Data objects of the same class on both
 * sides are merged in place, so pointers held elsewhere stay current.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Element.h"

namespace Halvik {

// A list read from a JSON array. Each update contains the whole list and is merged by position. An element class may
// define SetIndex(index) to receive its position.
template <class V>
class Array : public Bridge {
 public:
  using Held = Element<V>;

  const std::vector<Held>& Value() const { return _list; }

  // The element, or an empty one.
  Held Get(std::int32_t index) const {
    return index >= 0 && static_cast<std::size_t>(index) < _list.size() ? Held(_list[static_cast<std::size_t>(index)])
                                                                        : Held{};
  }

  void Clear() override {
    ClearFrom(0);
    _list.clear();
  }

  const std::vector<Held>& GetLastUpdated() const { return _lastUpdated; }

  void RemoveDeleted() override {
    if constexpr (IsDataClass<V>) {
      // Runs backwards, so that erasing a slot does not shift those still to be visited.
      for (std::size_t at = _list.size(); at-- > 0;) {
        if (!_list[at]) continue;
        if (_list[at]->IsFlaggedDeleted()) {
          _list[at]->Clear();
          _list.erase(_list.begin() + static_cast<std::ptrdiff_t>(at));
        } else {
          _list[at]->RemoveDeleted();
        }
      }
    }
  }

  // For the JSON layer. An unreadable item leaves an empty slot, so later items keep their positions. A truncated list
  // is ignored when merged.
  void ReadJson(JsonReader& reader) {
    // Stays set if the value is not an array or ReadArray throws, so Update rejects the partial
    // list.
    IgnoreWhenMerged();
    if (reader.Kind() != JsonKind::Array) return;
    reader.ReadArray([&](JsonReader& item) {
      try {
        _list.push_back(Detail::ReadElement<V>(item));
      } catch (...) {
        // The size is still the index of the failed item: for 1, bad, 3 it notes 1, and 3 stays at
        // index 2.
        NoteUnread(std::ssize(_list));
        _list.emplace_back();
        throw;
      }
      AssignIndex(_list.back(), _list.size() - 1);
    });
    _isIgnored = false;
    NotifyUpdated();
  }
  void WriteJson(JsonWriter& writer) const { WriteValue(writer, _list); }

 protected:
  bool CanBeUpdatedBy(const Bridge& other) const override {
    // Also accepts other classes derived from the same Array<V>. The static_cast in UpdateInternal
    // depends on this check.
    return Bridge::CanBeUpdatedBy(other) || dynamic_cast<const Array*>(&other) != nullptr;
  }

  bool UpdateInternal(Bridge& other, bool keepDeleted) override {
    const auto& incoming = static_cast<Array&>(other)._list;
    _lastUpdated.clear();
    if (_list.size() > incoming.size()) {
      ClearFrom(incoming.size());
      _list.resize(incoming.size());
    }
    for (std::size_t at = 0; at < incoming.size(); ++at) {
      // An unread slot keeps its live element. Past the live end it is still appended, or later
      // items would move down.
      if (at < _list.size() && other.IsUnread(static_cast<std::ptrdiff_t>(at))) continue;
      UpdateElement(incoming[at], at, keepDeleted);
    }
    if (!keepDeleted) RemoveDeleted();
    return true;
  }

  void UpdateElement(const Held& incoming, std::size_t at, bool keepDeleted) {
    if (UseLastUpdatedMembers) _lastUpdated.push_back(incoming);
    if constexpr (IsDataClass<V>) {
      if (at < _list.size() && _list[at] && incoming) {
        Bridge& held = *_list[at];
        if (typeid(held) != typeid(*incoming)) return;
        held.Update(*incoming);
        // The member merge skips Deleted, so it is copied here for RemoveDeleted to act on.
        if (held.Deleted.IsSent() || incoming->Deleted.IsSent()) held.Deleted.Update(incoming->Deleted.Value());
        return;
      }
      AssignIndex(incoming, at);
      if (!keepDeleted && incoming) incoming->RemoveDeleted();
    }
    if (at < _list.size()) {
      _list[at] = incoming;
    } else {
      _list.push_back(incoming);
    }
  }

 private:
  void ClearFrom(std::size_t first) {
    if constexpr (IsDataClass<V>) {
      for (std::size_t at = first; at < _list.size(); ++at) {
        // Others may still hold the element, so it is emptied in place before the list lets go of
        // it.
        if (_list[at]) _list[at]->Clear();
      }
    }
  }
  static void AssignIndex(const Held& held, std::size_t at) {
    if constexpr (requires { held->SetIndex(std::int32_t(0)); }) {
      if (held) held->SetIndex(static_cast<std::int32_t>(at));
    }
  }

  std::vector<Held> _list;
  std::vector<Held> _lastUpdated;
};

}  // namespace Halvik
