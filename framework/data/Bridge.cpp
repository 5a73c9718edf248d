/*
 * Merges a parsed data object into a live one, member by member, using the reflection table of the
 * class. Update checks the incoming object, runs UpdateInternal and, if something changed,
 * NotifyUpdated. UpdateInternal handles simple scalars itself and passes the rest to UpdateMember,
 * which recurses through UpdateBridgeMember into child objects. Keys without a declared member are
 * kept as JSON text. Rarely needed state sits in _extras, which stays null until Extra() creates
 * it.
 */
#include "framework/data/Bridge.h"

#include "framework/data/CallGuarded.h"
#include "framework/data/ServerDataScope.h"

namespace Halvik {

namespace {

// A fast null check for any std::shared_ptr. A message usually sets only a few of the root's many members.
bool IsEmptyPointer(const void* shared) {
  // Compares raw bytes because the pointee type is unknown here. This relies on the standard
  // library storing an empty pointer as zeros. Whatever passes is tested for null again in
  // UpdateBridgeMember.
  constexpr std::array<std::byte, sizeof(std::shared_ptr<void>)> zeros{};
  return std::memcmp(shared, zeros.data(), zeros.size()) == 0;
}

}  // namespace

TYPE(Bridge, void) {
  Member("del", &Bridge::Deleted).NeverMerged();
}

void Detail::LogFailure() noexcept {
  // Call this only while an exception is being handled; elsewhere current_exception is null.
  LoggerFor("JSON_BRIDGE")->Exception(std::current_exception());
}

void Detail::CallGuarded(FunctionRef<void()> call) noexcept {
  try {
    call();
  } catch (...) {
    LogFailure();
  }
}

Bridge::Extras& Bridge::Extra() const {
  if (!_extras) _extras = std::make_unique<Extras>();
  return *_extras;
}

const std::vector<UpdatedData>& Bridge::GetLastUpdated() const {
  static const std::vector<UpdatedData> none;
  return _extras ? _extras->LastUpdated : none;
}

bool Bridge::Update(Bridge& other, bool keepDeleted) {
  // Cleared before the checks, so a rejected merge does not leave the previous record behind.
  if (UseLastUpdatedMembers && _extras) _extras->LastUpdated.clear();
  BeforeUpdate();
  // The class check must come before UpdateInternal, which applies one member table to both
  // objects.
  if (other._isIgnored || !CanBeUpdatedBy(other) || !UpdateInternal(other, keepDeleted)) return false;
  NotifyUpdated();
  return true;
}

void Bridge::NotifyUpdated() {
  // OnUpdate is guarded apart from the event, so listeners are still told when it throws.
  try {
    OnUpdate();
  } catch (...) {
    Detail::LogFailure();
  }
  if (_extras) Detail::CallGuarded([&] { _extras->AfterUpdate.Raise(); });
}

bool Bridge::UpdateInternal(Bridge& other, bool keepDeleted) {
  if (other._extras && !other._extras->Extensions.empty()) UpdateExtensionData(other);
  const bool isRecording = UseLastUpdatedMembers;
  bool hasChanged = false;
  for (const MemberInfo& member : Type::Of(typeid(*this)).Members) {
    if (member.IsShared && IsEmptyPointer(member.In(&other))) continue;
    // Returns true when the member is done, which includes one that was not sent. False passes it
    // on to UpdateMember.
    const auto mergeInLine = [&]<class T>(Scalar<T>& incoming) {
      if (!incoming.IsSent) return true;
      auto& live = *static_cast<Scalar<T>*>(member.In(this));
      // Listeners and the change record need the full merge; the plain assignment below would
      // bypass both.
      if (live.HasListeners || isRecording) return false;
      if constexpr (std::is_arithmetic_v<T>) {
        live.Value = incoming.Value;
      } else if (live.Value != incoming.Value) {
        live.Value = std::move(incoming.Value);
      }
      // Both flags are set even if the values were equal, so resending 5 over 5 counts as a
      // change.
      return live.IsSent = hasChanged = true;
    };
    if (!WithScalar(member.MergedAs, member.In(&other), mergeInLine)) {
      hasChanged |= UpdateMember(member, other, keepDeleted);
    }
  }
  return hasChanged;
}

bool Bridge::UpdateMember(const MemberInfo& member, Bridge& other, bool keepDeleted) {
  const ValueType& value = *member.Value;
  if (!member.IsMerged || other.IsUnread(member.Offset)) return false;
  if (value.Merge == nullptr) return value.Data != nullptr && UpdateBridgeMember(member, other, keepDeleted);
  if (!value.Merge(member.In(this), member.In(&other))) return false;
  AddToLastUpdated(member);
  return true;
}

bool Bridge::UpdateBridgeMember(const MemberInfo& member, Bridge& other, bool keepDeleted) {
  const DataAccess& access = *member.Value->Data;
  Bridge* incoming = access.Object(member.In(&other));
  if (incoming == nullptr) return false;
  Bridge* live = access.Object(member.In(this));
  if (live == nullptr) {
    access.Adopt(member.In(this), member.In(&other));
    // After Adopt both sides hold the same object, so cleaning the incoming one cleans the live
    // one.
    if (!keepDeleted) incoming->RemoveDeleted();
    incoming->_updateNumber = _updateNumber;
  } else {
    if (typeid(*live) != typeid(*incoming) || !live->Update(*incoming, keepDeleted)) return false;
    live->_updateNumber = _updateNumber;
  }
  AddToLastUpdated(member);
  return true;
}

void Bridge::AddToLastUpdated(const MemberInfo& member) {
  if (!UseLastUpdatedMembers) return;
  const DataAccess* access = member.Value->Data;
  bool isPublished = access != nullptr && access->Publish != nullptr;
  Extra().LastUpdated.push_back({isPublished ? access->Publish(member.In(this)) : nullptr, &member});
}

void Bridge::Clear() {
  for (const MemberInfo& member : Type::Of(typeid(*this)).Members) {
    const ValueType& value = *member.Value;
    if (value.Data != nullptr && value.Data->Object != nullptr) {
      // The object is cleared in place and the pointer kept, so other holders see the emptied
      // object.
      if (Bridge* object = value.Data->Object(member.In(this))) object->Clear();
    } else if (value.Clear != nullptr && member.IsMerged) {
      value.Clear(member.In(this));
    }
  }
  if (_extras) _extras->Extensions.clear();
}

const Bridge::Extension* Bridge::FindExtension(std::string_view key) const {
  if (!_extras) return nullptr;
  auto found = std::ranges::find(_extras->Extensions, key, &Extension::Key);
  return found == _extras->Extensions.end() ? nullptr : &*found;
}

void Bridge::KeepUndeclared(std::string_view key, std::string_view json) {
  if (const Extension* found = FindExtension(key)) {
    auto& extension = const_cast<Extension&>(*found);
    extension.Json = json;
    // The cached conversion belongs to the old text; without this reset GetExtensionData would
    // return the old value.
    extension.Converted = nullptr;
    extension.ConvertedType = nullptr;
  } else {
    Extra().Extensions.push_back({std::string(key), std::string(json)});
  }
}

void Bridge::UpdateExtensionData(const Bridge& other) {
  for (const Extension& extension : other._extras->Extensions) KeepUndeclared(extension.Key, extension.Json);
}

void Bridge::WriteUndeclared(JsonWriter& writer) const {
  if (!_extras) return;
  for (const Extension& extension : _extras->Extensions) {
    writer.Key(extension.Key);
    writer.Raw(extension.Json);
  }
}

bool Bridge::ReadExtension(const Extension& extension, FunctionRef<void(JsonReader&)> read) {
  // Counts as readable without calling read, so GetExtensionData caches a default T. Only these
  // exact texts match.
  if (extension.Json == "null" || extension.Json == "{}" || extension.Json == "[]") return true;
  bool isReadable = true;
  const ServerDataScope scope;
  ReadJsonText(extension.Json, read, [&](std::string_view message, std::string_view path) {
    isReadable = false;
    LoggerFor("JSON_BRIDGE")->Error(message, {extension.Key, path});
  });
  return isReadable;
}

}  // namespace Halvik
