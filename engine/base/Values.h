/*
 * Reads, writes, parses and merges C++ values by choosing a branch for the type at compile time,
 * and packs these operations into tables of function pointers for code that does not know the
 * type. ReadValue and WriteValue recurse through optionals, shared pointers, lists and maps until
 * they reach a plain value or a record with its own table. ValueType::Of gives the table for a
 * type; MakeValueType fills in only what the type supports, so callers must test a pointer for
 * null before the call. The order of the branches matters, since a type can meet several
 * conditions.
 */
#pragma once

#include <charconv>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/FunctionRef.h"
#include "engine/base/Json.h"
#include "engine/base/Object.h"
#include "engine/base/Ref.h"
#include "engine/base/Scalar.h"
#include "engine/base/TypeName.h"

// Reading, writing and merging of the values in type tables. A custom type needs its own table, or either of:
//   void ReadJson(JsonReader&); void WriteJson(JsonWriter&) const;         as members
//   bool ParseText(std::string_view, T&); std::string WriteText(const T&);  as free functions ("800 200", "#ff0000")

namespace Engine {

namespace Detail {

// Like std::shared_ptr<void>(object), but with the same control block class for all types, which compiles faster.
std::shared_ptr<void> Share(void* object, void (*destroy)(void* object));
template <class T>
void Destroy(void* object) {
  delete static_cast<T*>(object);
}
template <class T>
std::shared_ptr<void> Share(T* object) {
  return Share(object, Destroy<T>);
}

template <class T>
inline constexpr bool IsText = std::is_same_v<T, std::string>;
// For this and the next three traits, the primary template gives false and the partial
// specialization gives true for exactly that type. A const-qualified type or a class derived from
// it does not match.
template <class T>
inline constexpr bool IsOptional = false;
template <class T>
inline constexpr bool IsOptional<std::optional<T>> = true;
template <class T>
inline constexpr bool IsList = false;
template <class T, class A>
inline constexpr bool IsList<std::vector<T, A>> = true;
template <class T>
inline constexpr bool IsShared = false;
template <class T>
inline constexpr bool IsShared<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool IsRef = false;
template <class T>
inline constexpr bool IsRef<Ref<T>> = true;

// Only ReadJson is tested, but WriteValue then calls WriteJson as well, so a type needs both.
template <class T>
concept ReadsItself = requires(T& value, JsonReader& reader) { value.ReadJson(reader); };
template <class T>
concept MergesItself = requires(T& value) { value.MergeFrom(value); };
// ParseText has to be declared before T is first used here, since the compiler keeps its first
// answer. A ParseText that returns anything but bool does not count.
template <class T>
concept HasTextForm = requires(T& value, std::string_view text) {
  { ParseText(text, value) } -> std::same_as<bool>;
};
// Recognizes maps, whatever their class, by their mapped_type. Sets have none and do not match.
template <class T>
concept IsTable = requires(const T& table) {
  typename T::mapped_type;
  table.begin();
};

const Type& TableOf(const std::type_info& type);
void WriteMembersOf(const std::type_info& type, JsonWriter& writer, const void* object);
[[noreturn]] void ThrowUnreadable(std::string_view text, const std::type_info& type);
std::int64_t ReadEnum(const EnumTable& table, JsonReader& reader);

// ReadTextForm calls this in a loop, so each call must either shorten `text` or return an empty
// word.
std::string_view NextWord(std::string_view& text);

}  // namespace Detail

// Parses the string form used by templates, console arguments and map keys. On failure, returns false and leaves the
// value unchanged.
template <class T>
bool ReadTextForm(std::string_view text, T& value) {
  // This comes first, so a type's own ParseText wins over the general rules below.
  if constexpr (Detail::HasTextForm<T>) {
    return ParseText(text, value);
  } else if constexpr (Detail::IsText<T>) {
    value = text;
    return true;
  } else if constexpr (std::is_same_v<T, bool>) {
    // bool is arithmetic too, but std::from_chars has no overload for it, so it is handled before
    // the numbers.
    if (text != "true" && text != "false" && text != "1" && text != "0") return false;
    value = text == "true" || text == "1";
    return true;
  } else if constexpr (std::is_arithmetic_v<T>) {
    T number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: "12x" fails because of its rest, and "300" fails for
    // std::uint8_t because of its range.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    value = number;
    return true;
  } else if constexpr (std::is_enum_v<T>) {
    auto number = EnumTable::Of<T>().Parse(text);
    if (number) value = static_cast<T>(*number);
    return number.has_value();
  } else if constexpr (Detail::IsOptional<T>) {
    typename T::value_type held{};
    if (!ReadTextForm(text, held)) return false;
    value = std::move(held);
    return true;
  } else if constexpr (Detail::IsList<T>) {
    // The items are collected apart, so one bad word leaves the old list as it was. An empty text
    // gives an empty list.
    T items;
    while (!text.empty()) {
      std::string_view word = Detail::NextWord(text);
      if (word.empty()) break;
      typename T::value_type item{};
      if (!ReadTextForm(word, item)) return false;
      items.push_back(std::move(item));
    }
    value = std::move(items);
    return true;
  } else {
    return false;
  }
}

// Reads the current JSON value into an existing one. It does not test for null itself: FromJson
// then keeps the old value, while lists and maps store a default element.
template <class T>
void ReadValue(JsonReader& reader, T& value) {
  if constexpr (Detail::ReadsItself<T>) {
    value.ReadJson(reader);
  } else if constexpr (std::is_same_v<T, bool>) {
    value = reader.ReadBool();
  } else if constexpr (std::is_integral_v<T> && std::is_signed_v<T>) {
    // The reader gets the limits of T, such as -128 and 127 for std::int8_t, because the cast
    // alone would silently change a number that does not fit.
    value = static_cast<T>(reader.ReadInt(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  } else if constexpr (std::is_integral_v<T>) {
    value = static_cast<T>(reader.ReadUnsigned(std::numeric_limits<T>::max()));
  } else if constexpr (std::is_floating_point_v<T>) {
    value = static_cast<T>(reader.ReadNumber());
  } else if constexpr (std::is_enum_v<T>) {
    value = static_cast<T>(Detail::ReadEnum(EnumTable::Of<T>(), reader));
  } else if constexpr (Detail::IsText<T>) {
    value = reader.ReadText();
  } else if constexpr (Detail::IsOptional<T>) {
    // A held value is read in place instead of being replaced. A new one is stored only after it
    // was read, so a failure leaves the optional empty.
    if (value) return ReadValue(reader, *value);
    typename T::value_type held{};
    ReadValue(reader, held);
    value = std::move(held);
  } else if constexpr (Detail::IsShared<T> && !Detail::HasTextForm<T>) {
    // A shared pointer with a text form is read as text further down. An existing object is
    // changed in place, which its other owners see.
    const bool isNew = !value;
    if (isNew) value = std::make_shared<typename T::element_type>();
    try {
      ReadValue(reader, *value);
    } catch (const JsonSyntaxError&) {
      throw;  // keep what was read before the syntax error
    } catch (...) {
      // Other failures must not leave behind an object that was created here and only partly
      // filled.
      if (isNew) value = nullptr;
      throw;
    }
  } else if constexpr (Detail::IsList<T>) {
    value.clear();
    reader.ReadArray([&](JsonReader& item) {
      typename T::value_type held{};
      if (!item.IsNull()) ReadValue(item, held);
      value.push_back(std::move(held));
    });
  } else if constexpr (Detail::IsTable<T>) {
    value.clear();
    reader.ReadObject([&](std::string_view name, JsonReader& member) {
      typename T::key_type key{};
      if (!ReadTextForm(name, key)) Detail::ThrowUnreadable(name, typeid(key));
      typename T::mapped_type held{};
      if (!member.IsNull()) ReadValue(member, held);
      // If the reader reports a key twice, the later value wins: 10 and then 20 under "1" leave
      // one entry with 20.
      value.insert_or_assign(std::move(key), std::move(held));
    });
  } else if constexpr (Detail::HasTextForm<T>) {
    std::string_view text = reader.ReadText();
    if (!ParseText(text, value)) Detail::ThrowUnreadable(text, typeid(T));
  } else {
    // The lookup runs once per T, at the first read, so the table must exist by then and stay at
    // its address.
    static const Type& type = Detail::TableOf(typeid(T));
    reader.ReadMembers(type, &value);
  }
}

// The counterpart of ReadValue. Both must choose the same form for a type, or the output cannot be
// read back.
template <class T>
void WriteValue(JsonWriter& writer, const T& value) {
  if constexpr (Detail::ReadsItself<T>) {
    value.WriteJson(writer);
  } else if constexpr (std::is_same_v<T, bool>) {
    writer.Bool(value);
  } else if constexpr (std::is_integral_v<T> && std::is_signed_v<T>) {
    writer.Int(value);
  } else if constexpr (std::is_integral_v<T>) {
    writer.Unsigned(value);
  } else if constexpr (std::is_floating_point_v<T>) {
    writer.Number(value);
  } else if constexpr (std::is_enum_v<T>) {
    std::string_view name = NameOf(value);
    name.empty() ? writer.Int(static_cast<std::int64_t>(value)) : writer.Text(name);
  } else if constexpr (Detail::IsText<T>) {
    writer.Text(value);
  } else if constexpr (Detail::IsOptional<T> || (Detail::IsShared<T> && !Detail::HasTextForm<T>)) {
    value ? WriteValue(writer, *value) : writer.Null();
  } else if constexpr (Detail::IsList<T>) {
    writer.BeginArray();
    // Where std::vector<bool> yields a proxy for its elements, the cast turns it into a bool, so
    // that WriteValue picks the right branch.
    for (const auto& item : value) WriteValue(writer, static_cast<const typename T::value_type&>(item));
    writer.EndArray();
  } else if constexpr (Detail::IsTable<T>) {
    writer.BeginObject();
    for (const auto& [key, held] : value) {
      if constexpr (Detail::IsText<typename T::key_type>) {
        writer.Key(key);
      } else if constexpr (std::is_enum_v<typename T::key_type>) {
        writer.Key(NameOf(key));
      } else {
        // Only key types that std::to_string accepts compile here. A bool key becomes "1" or "0",
        // which ReadTextForm understands.
        writer.Key(std::to_string(key));
      }
      WriteValue(writer, held);
    }
    writer.EndObject();
  } else if constexpr (Detail::HasTextForm<T>) {
    writer.Text(WriteText(value));
  } else {
    Detail::WriteMembersOf(typeid(T), writer, &value);
  }
}

// Merge operations for data objects; defined by the data layer.
struct DataAccess;

// The type-erased operations of one C++ type. Unsupported operations are null.
struct ValueType {
  const std::type_info* Id = nullptr;
  ScalarKind Scalar = ScalarKind::None;
  bool ReadsItself = false;
  bool IsShared = false;
  bool IsList = false;

  void (*Read)(JsonReader&, void* value) = nullptr;
  void (*Write)(JsonWriter&, const void* value) = nullptr;
  bool (*HoldsNothing)(const void* value) = nullptr;  // if true, the member is not written

  // Merges an incoming value. Returns true if that counts as a change.
  bool (*Merge)(void* live, void* incoming) = nullptr;
  void (*Clear)(void* value) = nullptr;
  // Set for a type that has MergeFrom and names MergedInPlace, and for a shared pointer to a type
  // that names it. For such a pointer, Merge stays null.
  const DataAccess* Data = nullptr;

  bool (*Parse)(std::string_view text, void* value) = nullptr;
  // Assigns an object to a reference, or adds it to a list of references, which may also hold null. Returns false if
  // the object has the wrong type.
  bool (*Refer)(void* value, Object* object) = nullptr;
  const std::type_info* Referred = nullptr;                    // Label for Ref<Label> and for a list of them
  std::size_t (*CountReferences)(const void* list) = nullptr;  // of a list, including null
  // For cloning scene objects: copy a value and remap its references.
  void (*Copy)(void* to, const void* from) = nullptr;
  void (*MapReferences)(void* value, FunctionRef<Object*(Object*)> map) = nullptr;
  // For records (classes with their own table) and lists of them: the record type, and a function that replaces a
  // list's contents with `count` new records.
  const std::type_info* Record = nullptr;
  std::vector<void*> (*MakeRecords)(void* list, std::size_t count) = nullptr;
  std::vector<void*> (*Records)(void* list) = nullptr;
  // Empties a list of records. They stay alive at their addresses as long as the result is held.
  std::shared_ptr<void> (*TakeRecords)(void* list) = nullptr;
  // Creates a default value, for handler arguments fixed in a template.
  std::shared_ptr<void> (*Make)() = nullptr;

  template <class T>
  static const ValueType& Of();
};

namespace Detail {

// References, raw pointers and lists of them have no JSON form, so their Read and Write stay null.
template <class T>
constexpr bool IsSentAsJson() {
  if constexpr (IsRef<T>) {
    return false;
  } else if constexpr (IsList<T>) {
    return IsSentAsJson<typename T::value_type>();
  } else {
    return !std::is_pointer_v<T>;
  }
}

template <class T>
bool HoldsNothing(const void* value) {
  const T& held = *static_cast<const T*>(value);
  if constexpr (requires { held.IsSent(); }) {
    return !held.IsSent();
  } else {
    // This tests for presence, not for the value: an optional that holds 0 is still written.
    return !held;
  }
}

// Takes over the incoming value only if it differs. If an optional holds 5, an absent value and
// another 5 return false, while 7 is stored and returns true. NaN is unequal to itself, so it
// counts as a change each time.
template <class T>
bool MergePlain(void* live, void* incoming) {
  T& held = *static_cast<T*>(live);
  T& next = *static_cast<T*>(incoming);
  if constexpr (IsOptional<T>) {
    if (!next) return false;  // an absent value changes nothing
  }
  if (held == next) return false;
  held = std::move(next);
  return true;
}

template <class T>
bool Refer(T& value, Object* object) {
  if constexpr (IsList<T>) {
    typename T::value_type item{};
    if (object != nullptr && !Refer(item, object)) return false;
    value.push_back(std::move(item));
    return true;
  } else {
    using Target = std::remove_reference_t<decltype(*value.Get())>;
    // The cast checks the type at run time and also works for a target type that does not derive
    // from Object. Null fails here, so only a list accepts it.
    auto* target = dynamic_cast<Target*>(object);
    if (target == nullptr) return false;
    value = target;
    return true;
  }
}

template <class T>
constexpr bool IsReference() {
  if constexpr (IsList<T>) {
    return IsRef<typename T::value_type>;
  } else {
    return IsRef<T>;
  }
}

void MapReferencesInFields(const std::type_info& type, void* object, FunctionRef<Object*(Object*)> map);

template <class T>
constexpr const std::type_info* ReferredBy() {
  if constexpr (IsList<T>) {
    return ReferredBy<typename T::value_type>();
  } else {
    return &typeid(std::remove_reference_t<decltype(*std::declval<T>().Get())>);
  }
}

// True for classes that can have a type table.
template <class T>
constexpr bool IsRecord() {
  // What other branches of ReadValue handle is excluded, which leaves the classes that reach its
  // last branch.
  return std::is_class_v<T> && std::is_default_constructible_v<T> && !IsRef<T> && !IsText<T> && !IsOptional<T> &&
         !IsShared<T> && !IsList<T> && !IsTable<T> && !HasTextForm<T> && !ReadsItself<T>;
}

// True for references and for records, which may contain references.
template <class T>
constexpr bool MayRefer() {
  // Optionals, shared pointers and maps are none of these, so their MapReferences stays null.
  if constexpr (IsList<T>) {
    return MayRefer<typename T::value_type>();
  } else {
    return IsRef<T> || IsRecord<T>();
  }
}

template <class T>
void MapReferences(T& value, FunctionRef<Object*(Object*)> map) {
  if constexpr (IsRef<T>) {
    auto* target = value.Get();
    if (target == nullptr) return;
    auto* object = dynamic_cast<Object*>(target);
    Object* next = object == nullptr ? nullptr : map(object);
    // An unchanged reference is not assigned again. That includes a target that is no Object,
    // since both pointers are null then.
    if (next != object) Refer(value, next);
  } else if constexpr (IsList<T>) {
    for (auto& item : value) MapReferences(item, map);
  } else {
    MapReferencesInFields(typeid(T), &value, map);
  }
}

// Functions rather than lambdas: a lambda that is converted to a function pointer compiles to three functions.
template <class T>
struct Operations {
  // Nothing can check this cast: the pointer must have been made from a T*, not from a pointer to
  // a base or derived class.
  static T& In(void* value) { return *static_cast<T*>(value); }
  static const T& In(const void* value) { return *static_cast<const T*>(value); }

  static void Read(JsonReader& reader, void* value) { ReadValue(reader, In(value)); }
  static void Write(JsonWriter& writer, const void* value) { WriteValue(writer, In(value)); }
  static bool Merge(void* live, void* incoming) { return In(live).MergeFrom(In(incoming)); }
  static void Clear(void* value) { In(value).Clear(); }
  static void Reset(void* value) { In(value) = T{}; }
  static bool Parse(std::string_view text, void* value) { return ReadTextForm(text, In(value)); }
  static bool Refer(void* value, Object* object) { return Detail::Refer(In(value), object); }
  static std::size_t CountReferences(const void* list) { return In(list).size(); }
  static void Copy(void* to, const void* from) { In(to) = In(from); }
  static void MapReferences(void* value, FunctionRef<Object*(Object*)> map) { Detail::MapReferences(In(value), map); }
  // The parentheses matter: new T() sets a number to 0, while new T would leave it uninitialized.
  static std::shared_ptr<void> Make() { return Share(new T()); }

  static std::vector<void*> Records(void* list) {
    std::vector<void*> places;
    for (auto& record : In(list)) places.push_back(&record);
    return places;
  }
  static std::vector<void*> MakeRecords(void* list, std::size_t count) {
    // This destroys the old records, so pointers to them from earlier calls become invalid.
    In(list) = T(count);
    return Records(list);
  }
  // Moving a vector hands over its buffer, so the records keep their addresses and the list is
  // left empty.
  static std::shared_ptr<void> TakeRecords(void* list) { return Share(new T(std::move(In(list)))); }
};

// Each function is named inside an `if constexpr`, because taking its address compiles its body,
// which can fail for a T without that operation.
template <class T>
constexpr ValueType MakeValueType() {
  using Own = Operations<T>;
  ValueType type{.Id = &typeid(T), .Scalar = WrappedScalar<T>, .ReadsItself = ReadsItself<T>, .IsShared = IsShared<T>};
  type.IsList = IsList<T>;
  if constexpr (IsSentAsJson<T>()) {
    type.Read = Own::Read;
    type.Write = Own::Write;
  }
  if constexpr (IsOptional<T> || IsShared<T> || requires(const T& value) { value.IsSent(); }) {
    type.HoldsNothing = HoldsNothing<T>;
  }
  // Strings, maps, and lists or records without MergeFrom match no branch here, so they have
  // neither Merge nor Clear.
  if constexpr (MergesItself<T>) {
    type.Merge = Own::Merge;
    type.Clear = Own::Clear;
    if constexpr (requires { typename T::MergedInPlace; }) type.Data = T::MergedInPlace::template AccessTo<T>();
  } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T> || IsOptional<T>) {
    type.Merge = MergePlain<T>;
    type.Clear = Own::Reset;
  } else if constexpr (IsShared<T>) {
    if constexpr (requires { typename T::element_type::MergedInPlace; }) {
      type.Data = T::element_type::MergedInPlace::template AccessTo<typename T::element_type>();
    }
  }
  if constexpr (IsReference<T>()) {
    type.Refer = Own::Refer;
    type.Referred = ReferredBy<T>();
    if constexpr (IsList<T>) type.CountReferences = Own::CountReferences;
  } else if constexpr (!std::is_pointer_v<T> && std::is_default_constructible_v<T>) {
    // Also set for types for which ReadTextForm just returns false, such as records without
    // ParseText, so a non-null Parse does not promise a text form.
    type.Parse = Own::Parse;
  }
  if constexpr (std::is_copy_assignable_v<T>) {
    type.Copy = Own::Copy;
    if constexpr (MayRefer<T>()) type.MapReferences = Own::MapReferences;
  }
  if constexpr (IsRecord<T>()) {
    type.Record = &typeid(T);
  } else if constexpr (IsList<T>) {
    // A list names the type of its elements as its record type. A single record leaves the list
    // functions null.
    if constexpr (IsRecord<typename T::value_type>()) {
      type.Record = &typeid(typename T::value_type);
      type.MakeRecords = Own::MakeRecords;
      type.Records = Own::Records;
      type.TakeRecords = Own::TakeRecords;
    }
  }
  if constexpr (std::is_default_constructible_v<T>) type.Make = Own::Make;
  return type;
}

}  // namespace Detail

template <class T>
const ValueType& ValueType::Of() {
  // Each T has one table, built at the first call and kept until the process ends, so callers may
  // hold the reference.
  static const ValueType type = Detail::MakeValueType<T>();
  return type;
}

// Parses a whole document into `value`.
template <class T>
bool FromJson(std::string_view json, T& value, JsonErrorHandler onError) {
  return ReadJsonText(
      json,
      [&](JsonReader& reader) {
        // A document that is just null leaves `value` as it was.
        if (!reader.IsNull()) ReadValue(reader, value);
      },
      onError);
}
template <class T>
std::string ToJson(const T& value, bool isIndented = false) {
  JsonWriter writer(isIndented);
  WriteValue(writer, value);
  return writer.Take();
}

}  // namespace Engine
