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
  std::shared_ptr<IEventData> Data;  // what to publish; none for plain values
  const MemberInfo* Member = nullptr;
};

// Base of everything the server sends. A message is parsed into a sparse tree of the same classes, which is then merged
// into the live one: live objects keep their identity, what a message leaves out stays. Data objects are held by
// std::shared_ptr; whoever keeps one can read it after the server has deleted it.
//
// A class declares its members in a table (TYPE). Merged are data objects, primitives, std::optional and plain numbers,
// flags and enumerations; of the plain ones the incoming value counts even when it was not sent.
class Bridge : public IEventData, public Tracked {
 public:
  using MergedInPlace = MergedData;

  // Merges `other`, which must be of exactly this class. True when something changed.
  bool Update(Bridge& other) { return Update(other, false); }
  // `keepDeleted` leaves elements that are flagged deleted in their containers, for a later merge to act on.
  bool Update(Bridge& other, bool keepDeleted);

  // Empties this object and those below it, which stay in their places. Raises nothing.
  virtual void Clear();

  // The server deletes an element of a map or array by sending it with "del": 1.
  Primitive<std::int32_t> Deleted;
  bool IsFlaggedDeleted() const { return Deleted.IsSent() && Deleted.Value() == 1; }

  // The number of the root's merge that changed this last. Exact on the root's own members only.
  std::int32_t UpdateNumber() const { return _updateNumber; }

  // Raised after each update that changed something, the members' events before that of their owner.
  IWeakObservable<>& AfterUpdateEvent() { return Extra().AfterUpdate; }

  // The members changed by the last update, in the order of the table; only classes that ask for it record them.
  const std::vector<UpdatedData>& GetLastUpdated() const;

  // Keys that no member declares are kept: features read and write theirs in shared objects.
  template <class T>
  T GetExtensionData(std::string_view key) const;
  template <class T>
  void SetExtensionData(std::string_view key, const T& value);

  // For the JSON layer and the merge.
  void KeepUndeclared(std::string_view key, std::string_view json);
  void WriteUndeclared(JsonWriter& writer) const;
  // What was sent for a member (by its offset) or an item (by its position) could not be read: the live one stays.
  void NoteUnread(std::ptrdiff_t place) { Extra().Unread.push_back(place); }
  bool IsUnread(std::ptrdiff_t place) const { return _extras && std::ranges::count(_extras->Unread, place) > 0; }
  virtual void RemoveDeleted() {}

 protected:
  Bridge() = default;
  Bridge(const Bridge&) = delete;
  Bridge& operator=(const Bridge&) = delete;

  virtual void BeforeUpdate() {}
  // Refreshes derived state after an update that changed something. Also runs on the thread that parses: it must not
  // reach outside this object.
  virtual void OnUpdate() {}
  // `other` may be merged into this: it is of the same class.
  virtual bool UpdateInternal(Bridge& other, bool keepDeleted);
  virtual bool CanBeUpdatedBy(const Bridge& other) const { return typeid(*this) == typeid(other); }

  // Runs OnUpdate and the event; what fails there is logged and costs nobody else his update.
  void NotifyUpdated();

  // What was sent in place of this could not be read as it: merging it must change nothing.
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
  // What most data objects never need.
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
  // Calls `read` with the key's value unless that holds nothing; false when it could not be read.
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
