#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Type.h"
#include "framework/core/IEventData.h"
#include "framework/core/WeakEvent.h"
#include "framework/data/DataAccess.h"
#include "framework/data/Primitive.h"

namespace Halvik {

// One member that the last update changed.
struct UpdatedData {
  std::shared_ptr<IEventData> Data;  // the event to publish; null for plain values
  const MemberInfo* Member = nullptr;
};

// Base class of all server data. A message is parsed into a sparse tree of the same classes and merged into the live
// tree: live objects keep their identity, and omitted members keep their values. Data objects are held by
// std::shared_ptr and stay readable after the server deletes them.
//
// A class declares its members with TYPE. Data objects, primitives, std::optional, numbers, booleans and enums are
// merged. Plain values are overwritten even if they were not sent.
class Bridge : public IEventData, public Tracked {
 public:
  using MergedInPlace = DataAccessProvider;

  // Merges `other`, which must be of exactly this class. Returns true if anything changed.
  bool Update(Bridge& other) { return Update(other, false); }
  // `keepDeleted` leaves elements that are flagged deleted in their containers, for a later merge to act on.
  bool Update(Bridge& other, bool keepDeleted);

  // Clears this object and its children in place. Raises no events.
  virtual void Clear();

  // The server deletes an element of a map or array by sending it with "del": 1.
  Primitive<std::int32_t> Deleted;
  bool IsFlaggedDeleted() const { return Deleted.IsSent() && Deleted.Value() == 1; }

  // The number of the root merge that last changed this object. Exact only for direct members of the root.
  std::int32_t UpdateNumber() const { return _updateNumber; }

  // Raised after each update that changed something. Members raise their events before their owner.
  IWeakObservable<>& AfterUpdateEvent() { return Extra().AfterUpdate; }

  // The members changed by the last update, in declaration order. Recorded only if UseLastUpdatedMembers is set.
  const std::vector<UpdatedData>& GetLastUpdated() const;

  // Accesses keys that no member declares. Features use these for their own data in shared objects.
  template <class T>
  T GetExtensionData(std::string_view key) const;
  template <class T>
  void SetExtensionData(std::string_view key, const T& value);

  // For the JSON layer and the merge.
  void KeepUndeclared(std::string_view key, std::string_view json);
  void WriteUndeclared(JsonWriter& writer) const;
  // Marks a member (by offset) or an item (by index) as unparseable, so that the merge keeps the live value.
  void NoteUnread(std::ptrdiff_t place) { Extra().Unread.push_back(place); }
  bool IsUnread(std::ptrdiff_t place) const { return _extras && std::ranges::count(_extras->Unread, place) > 0; }
  virtual void RemoveDeleted() {}

 protected:
  Bridge() = default;
  Bridge(const Bridge&) = delete;
  Bridge& operator=(const Bridge&) = delete;

  virtual void BeforeUpdate() {}
  // Refreshes derived state after an update that changed something. Also runs on the parsing thread, so it must not
  // access anything outside this object.
  virtual void OnUpdate() {}
  // Called only if CanBeUpdatedBy(other) is true.
  virtual bool UpdateInternal(Bridge& other, bool keepDeleted);
  virtual bool CanBeUpdatedBy(const Bridge& other) const { return typeid(*this) == typeid(other); }

  // Runs OnUpdate and raises the event. Exceptions are logged and do not abort the merge.
  void NotifyUpdated();

  // Marks this object as unparseable, so that merging it changes nothing.
  void IgnoreWhenMerged() { _isIgnored = true; }

  bool UseLastUpdatedMembers = false;
  bool _isIgnored = false;
  std::int32_t _updateNumber = 0;

 private:
  friend struct BridgeType;
  struct Extension {
    std::string Key;
    std::string Json;
    std::shared_ptr<const void> Converted;  // the value last read through GetExtensionData
    const std::type_info* ConvertedType = nullptr;
  };
  // Rarely used state, allocated on demand.
  struct Extras {
    WeakEvent<> AfterUpdate;
    std::vector<UpdatedData> LastUpdated;
    std::vector<Extension> Extensions;
    std::vector<std::ptrdiff_t> Unread;
  };

  Extras& Extra() const;
  const Extension* FindExtension(std::string_view key) const;
  void UpdateExtensionData(const Bridge& other);
  bool UpdateMember(const MemberInfo& member, Bridge& other, bool keepDeleted);
  bool UpdateBridgeMember(const MemberInfo& member, Bridge& other, bool keepDeleted);
  void AddToLastUpdated(const MemberInfo& member);
  // Calls `read` with the extension's value unless it is null or empty. Returns false on a parse error.
  static bool ReadExtension(const Extension& extension, FunctionRef<void(JsonReader&)> read);

  mutable std::unique_ptr<Extras> _extras;
};

template <class T>
T Bridge::GetExtensionData(std::string_view key) const {
  const Extension* found = FindExtension(key);
  if (found == nullptr) return T{};
  if (found->ConvertedType != nullptr && *found->ConvertedType == typeid(T)) {
    return *static_cast<const T*>(found->Converted.get());
  }
  auto value = std::make_shared<T>();
  if (!ReadExtension(*found, [&](JsonReader& reader) { ReadValue(reader, *value); })) return T{};
  auto& extension = const_cast<Extension&>(*found);
  extension.Converted = value;
  extension.ConvertedType = &typeid(T);
  return *value;
}

template <class T>
void Bridge::SetExtensionData(std::string_view key, const T& value) {
  KeepUndeclared(key, ToJson(value));
}

}  // namespace Halvik
