/*
 * Keeps the registry of reflected classes and turns each registration into a finished type table
 * on first use. Static initializers only store ids and a build function; the first lookup builds
 * the base's table, runs the class's own declarations and then merges in the inherited entries.
 * Lookups by id, by name or through the per-thread cache all end at the same table, so tables can
 * be compared by address. The Detail functions at the end are helpers that reach tables by type id
 * or read enums and words from text.
 */
#include "engine/base/Type.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <mutex>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace Engine {

// A class registered with TYPE, and its lazily built table.
struct TypeRecord {
  const std::type_info* Id;
  const std::type_info* Base;
  void (*Build)(Type&);
  Type Table;
  std::once_flag IsBuilt;

  const Type& Get() {
    std::call_once(IsBuilt, [&] {
      Table.Id = Id;
      Table.Name = ShortTypeName(*Id);
      // Finding the base builds its table first, so Finish() copies lists that are already
      // complete. A base without a registration leaves this null, and nothing is inherited.
      if (Base != nullptr) Table.Base = Type::Find(*Base);
      Build(Table);
      Table.Finish();
    });
    return Table;
  }
};

namespace {

std::unordered_map<std::type_index, TypeRecord>& Records() {
  // A function-local static is constructed on first call, so registrations can run from static
  // initializers in any order. Map nodes do not move on a rehash, which keeps pointers to records
  // and their tables valid.
  static std::unordered_map<std::type_index, TypeRecord> records;
  return records;
}

// Uses only the registrations, so it does not build any table.
bool DerivesFrom(const TypeRecord& record, const std::type_info& base) {
  // A class counts as derived from itself. The comparison comes before the lookup, so an
  // unregistered base still matches, but the walk cannot go beyond it.
  for (const std::type_info* at = record.Id; at != nullptr;) {
    if (*at == base) return true;
    auto next = Records().find(*at);
    at = next == Records().end() ? nullptr : next->second.Base;
  }
  return false;
}

// All classes by their short names, and by their full names if those differ. Every module has registered its classes
// before main() starts.
const std::unordered_multimap<std::string_view, TypeRecord*>& RecordsByName() {
  // Built once, on the first call, and never freed; a class registered after that would not be
  // found by name.
  static const auto& records = *[] {
    auto* named = new std::unordered_multimap<std::string_view, TypeRecord*>;
    for (auto& [id, record] : Records()) {
      const std::string_view full = FullTypeName(*record.Id);
      const std::string_view own = ShortTypeName(*record.Id);
      named->emplace(own, &record);
      if (full != own) named->emplace(full, &record);
    }
    return named;
  }();
  return records;
}

std::size_t HashOf(std::string_view name) {
  std::size_t size = name.size();
  if (size == 0) return 0;
  // Looks at the length and three characters only. For "name" this is 4 * 131 + 110 * 31 + 101 * 7
  // + 109 = 4750, which is slot 6 of 8. Names that agree in all four collide and are told apart by
  // probing.
  return size * 131 + static_cast<unsigned char>(name[0]) * 31 + static_cast<unsigned char>(name[size - 1]) * 7 +
         static_cast<unsigned char>(name[size / 2]);
}

template <class TInfo>
const TInfo* FindNamed(const std::vector<TInfo>& list, std::string_view name) {
  for (const TInfo& info : list) {
    if (info.Name == name) return &info;
  }
  return nullptr;
}

template <class TInfo>
void Inherit(std::vector<TInfo>& own, const std::vector<TInfo>& inherited) {
  own.insert(own.end(), inherited.begin(), inherited.end());
}

}  // namespace

TypeRegistration::TypeRegistration(const std::type_info& id, const std::type_info* base, void (*build)(Type&)) {
  // Creates the record in place, since its once_flag cannot be moved. No table is built here
  // because the base may not be registered yet.
  TypeRecord& record = Records()[id];
  record.Id = &id;
  record.Base = base;
  record.Build = build;
}

void Detail::CheckBase(const Type& type, const std::type_info& base, const void* start) {
  std::ptrdiff_t offset;
  std::memcpy(&offset, start, sizeof(offset));
  // The pointer to member was converted from base to class, so its bytes now hold the base's
  // position inside the class. A base placed 16 bytes in gives 16 and is rejected, because
  // inherited offsets would then point at the wrong data.
  if (offset == 0) return;
  throw std::logic_error(std::string(type.Name) + " must name " + std::string(ShortTypeName(base)) +
                         " as its first base");
}

void Type::Finish() {
  if (Base != nullptr) {
    // Inherited entries go after the class's own, so a lookup by name finds the class's entry
    // before a base entry of the same name.
    Inherit(Members, Base->Members);
    Inherit(Fields, Base->Fields);
    Inherit(Handlers, Base->Handlers);
    Inherit(Events, Base->Events);
    Inherit(Companions, Base->Companions);
    if (Skeleton.empty()) Skeleton = Base->Skeleton;
  }
  // Fields already includes the inherited ones, so the base's CopiedFields must not be appended as
  // well.
  for (const FieldInfo& field : Fields) {
    if (field.Value->Copy == nullptr) continue;
    CopiedFields.push_back({field.Offset, field.Value->Copy, field.Value->MapReferences});
  }
  // A power of two lets a mask replace the modulo. At least half the slots stay empty, which is
  // what ends a probe for an unknown name: 5 members get 16 slots.
  std::size_t size = 4;
  while (size < Members.size() * 2) size *= 2;
  _slots.assign(size, -1);
  for (std::size_t index = 0; index < Members.size(); ++index) {
    MemberInfo& member = Members[index];
    if (member.IsMerged) member.MergedAs = member.Value->Scalar;
    member.IsShared = member.Value->IsShared;
    // Unnamed members take part in merging but get no key and no slot, so FindMember() cannot
    // return them.
    if (member.Name.empty()) continue;
    // A converter replaces Read, and the direct scalar path would bypass it, so ReadAs is set only
    // while the value type's own reader is in place.
    if (member.Read == member.Value->Read) member.ReadAs = member.Value->Scalar;
    // The key for "name" takes 7 bytes with quotes and colon, so 7 mask bytes become 0xFF and the
    // rest stay zero. Names over 13 characters do not fit the 16 bytes and keep the Key that never
    // matches.
    if (const std::string key = '"' + std::string(member.Name) + "\":"; key.size() <= sizeof(member.Key)) {
      member.KeySize = static_cast<std::uint8_t>(key.size());
      member.Key = {};
      std::memcpy(member.Key.data(), key.data(), key.size());
      std::memset(member.KeyMask.data(), 0xFF, key.size());
    }
    std::size_t slot = HashOf(Members[index].Name) & (size - 1);
    while (_slots[slot] >= 0) slot = (slot + 1) & (size - 1);
    _slots[slot] = static_cast<std::int16_t>(index);
  }
}

MemberInfo& TypeBuilderBase::AddMember(std::string_view name, std::ptrdiff_t offset, const ValueType& value) {
  // The returned reference is valid only until the next member is added, as the vector may
  // reallocate; options must be chained at once.
  _type.Members.push_back({name, offset, &value, value.Read, value.Write});
  return _type.Members.back();
}

FieldInfo& TypeBuilderBase::AddField(std::string_view name, std::ptrdiff_t offset, const ValueType& value) {
  FieldInfo& field = _type.Fields.emplace_back();
  field.Name = name;
  field.Offset = offset;
  field.Value = &value;
  return field;
}

void TypeBuilderBase::AddHandler(std::string_view name, const ValueType* argument, const void* method, Invoker invoke) {
  HandlerInfo& handler = _type.Handlers.emplace_back();
  handler.Name = name;
  handler.Argument = argument;
  // Stores the raw bytes of the pointer to member function; `invoke` must copy them back into a
  // pointer of exactly the same type.
  std::memcpy(handler.Method.data(), method, sizeof(handler.Method));
  handler.Invoke = invoke;
}

const MemberInfo* Type::FindMember(std::string_view name) const {
  // Needs a finished table: the mask is meaningless while _slots is empty.
  std::size_t mask = _slots.size() - 1;
  for (std::size_t slot = HashOf(name) & mask; _slots[slot] >= 0; slot = (slot + 1) & mask) {
    const MemberInfo& member = Members[static_cast<std::size_t>(_slots[slot])];
    if (member.Name == name) return &member;
  }
  return nullptr;
}

const FieldInfo* Type::FindField(std::string_view name) const {
  return FindNamed(Fields, name);
}
const HandlerInfo* Type::FindHandler(std::string_view name) const {
  return FindNamed(Handlers, name);
}
const EventInfo* Type::FindEvent(std::string_view name) const {
  return FindNamed(Events, name);
}

bool Type::Is(const Type& other) const {
  for (const Type* type = this; type != nullptr; type = type->Base) {
    if (type == &other) return true;
  }
  return false;
}

const Type* Type::Find(const std::type_info& id) {
  auto found = Records().find(id);
  return found == Records().end() ? nullptr : &found->second.Get();
}

const Type* Type::Find(std::string_view name, const Type& base) {
  std::vector<TypeRecord*> found;
  const auto [begin, end] = RecordsByName().equal_range(name);
  for (auto at = begin; at != end; ++at) {
    if (DerivesFrom(*at->second, *base.Id)) found.push_back(at->second);
  }
  if (found.empty()) return nullptr;
  for (TypeRecord* candidate : found) {
    const auto isBase = [&](const TypeRecord* other) { return DerivesFrom(*candidate, *other->Id); };
    // The winner must derive from every other candidate. If one Tooltip derives from another, the
    // derived one is returned; two unrelated ones both fail the test and the name is reported as
    // ambiguous.
    if (std::ranges::all_of(found, isBase)) return &candidate->Get();
  }
  std::vector<std::string_view> names;
  for (const TypeRecord* record : found) names.push_back(FullTypeName(*record->Id));
  // Sorted so that the message does not depend on hash order.
  std::ranges::sort(names);
  std::string message = "the class name \"" + std::string(name) + "\" is ambiguous:";
  for (std::string_view fullName : names) message += " " + std::string(fullName);
  throw std::runtime_error(message);
}

std::vector<const Type*> Type::AllDerivedFrom(const Type& base) {
  std::vector<const Type*> found;
  for (auto& [id, record] : Records()) {
    // Includes `base` itself if it is registered, and builds the table of every class it returns.
    if (DerivesFrom(record, *base.Id)) found.push_back(&record.Get());
  }
  std::ranges::sort(found, {}, &Type::Name);
  return found;
}

const Type& Type::Of(const std::type_info& id) {
  struct Known {
    const std::type_info* Id = nullptr;
    const Type* Table = nullptr;
  };
  // The cache is two-way so that two colliding classes in one message do not keep evicting each other.
  thread_local std::array<std::array<Known, 2>, 128> recent;
  // Picks a set by the address of the type_info, so ids 1024 bytes apart share one. A second
  // type_info for the same class merely misses here and is resolved by Find().
  auto& known = recent[reinterpret_cast<std::uintptr_t>(&id) / 8 % recent.size()];
  if (known[0].Id == &id) return *known[0].Table;
  if (known[1].Id == &id) return *known[1].Table;
  if (const Type* type = Find(id)) {
    // The newest entry takes the first place and pushes the previous one to the second, dropping
    // what was there.
    known = {Known{&id, type}, known[0]};
    return *type;
  }
  throw std::logic_error(std::string(ShortTypeName(id)) + " has no table: add TYPE(" + std::string(ShortTypeName(id)) +
                         ", Base) to its .cpp");
}

namespace Detail {

std::shared_ptr<void> Share(void* object, void (*destroy)(void* object)) {
  // If allocating the control block fails, shared_ptr calls `destroy` on the object before it
  // throws, so the object does not leak.
  return std::shared_ptr<void>(object, destroy);
}

const Type& TableOf(const std::type_info& type) {
  return Type::Of(type);
}

void WriteMembersOf(const std::type_info& type, JsonWriter& writer, const void* object) {
  writer.Members(Type::Of(type), object);
}

void MapReferencesInFields(const std::type_info& type, void* object, FunctionRef<Object*(Object*)> map) {
  const Type* table = Type::Find(type);
  // Unlike TableOf() and WriteMembersOf(), a class without a table is accepted here and left
  // unchanged.
  if (table == nullptr) return;
  for (const MemberInfo& field : table->Fields) {
    if (field.Value->MapReferences != nullptr) field.Value->MapReferences(field.In(object), map);
  }
}

void ThrowUnreadable(std::string_view text, const std::type_info& type) {
  throw JsonError("\"" + std::string(text) + "\" is not a valid " + std::string(ShortTypeName(type)));
}

std::int64_t ReadEnum(const EnumTable& table, JsonReader& reader) {
  // Numbers are returned as they are, without a check against the table's names.
  if (reader.Kind() == JsonKind::Number) return reader.ReadInt();
  if (reader.Kind() == JsonKind::Text) {
    std::string_view name = reader.ReadText();
    if (auto value = table.Parse(name)) return *value;
    if (!table.ReadsUnknownAsZero()) throw JsonError("\"" + std::string(name) + "\" is not a known name");
  }
  if (!table.ReadsUnknownAsZero()) throw JsonError("not a name");
  return 0;
}

std::string_view NextWord(std::string_view& text) {
  // A failed search returns npos, and min() turns it into the end of the text so that
  // remove_prefix() stays in range. " 10, 20" yields "10" and leaves ", 20"; an empty word means
  // nothing is left.
  std::size_t start = std::min(text.find_first_not_of(" \t\n,"), text.size());
  text.remove_prefix(start);
  std::size_t end = std::min(text.find_first_of(" \t\n,"), text.size());
  std::string_view word = text.substr(0, end);
  text.remove_prefix(end);
  return word;
}

}  // namespace Detail

}  // namespace Engine
