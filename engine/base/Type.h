#pragma once

#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/Values.h"

// Reflection. Each class used by data, templates, settings or animation clips declares a type table in its .cpp:
//
//   TYPE(GuildMember, Bridge) {
//     Member("name", &GuildMember::Name);                              // sent as JSON, merged
//     Member("gm", &GuildMember::IsGuildMaster).Read<BoolConverter>(); // with a custom converter
//     Local(&GuildMember::IsSelected);                                 // merged, but never sent
//   }
//   TYPE(ConfirmPanel, GamePanel<>) {
//     Field("_label", &ConfirmPanel::_label);                          // set by a template
//     Field("_icon", &ConfirmPanel::_icon).Optional();                 // a reference that may stay unset
//     Event("onClick", &ConfirmPanel::OnClick);                        // wired by a template
//     Handler("Confirm", &ConfirmPanel::Confirm);                      // callable from a wired event
//   }
//
// To list private members, a class declares `friend struct ConfirmPanelType;`. Tables are built on first use.

namespace Engine {

class Object;
class EventBase;

struct MemberInfo {
  std::string_view Name;  // empty if the member is not serialized
  std::ptrdiff_t Offset = 0;
  const ValueType* Value = nullptr;
  void (*Read)(JsonReader&, void*) = nullptr;
  void (*Write)(JsonWriter&, const void*) = nullptr;
  bool IsMerged = true;

  // Cached for the read and merge loops.
  ScalarKind ReadAs = ScalarKind::None;
  ScalarKind MergedAs = ScalarKind::None;
  bool IsShared = false;
  std::uint8_t KeySize = 0;                 // length of "key": including quotes and colon
  std::array<std::uint64_t, 2> Key{~0ull};  // those bytes; never matches if the key is too long
  std::array<std::uint64_t, 2> KeyMask{};

  void* In(void* object) const { return static_cast<char*>(object) + Offset; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + Offset; }
};

// A component class or an interface that an object is expected to carry.
struct ComponentClass {
  const std::type_info* Id = nullptr;
  bool (*Matches)(const Object& component) = nullptr;

  template <class T>
  static ComponentClass Of() {
    return {&typeid(T), [](const Object& component) { return dynamic_cast<const T*>(&component) != nullptr; }};
  }
  explicit operator bool() const { return Id != nullptr; }
};

// A field that templates set, with the rules that the template check applies to it. See FieldRules.
struct FieldInfo : MemberInfo {
  bool IsOptional = false;
  bool IsSlotTemplate = false;
  std::string_view Alternative;
  ComponentClass Fallback;
  ComponentClass Carried;
  ComponentClass Slot;

  bool IsRequired() const { return Value->Referred != nullptr && !Value->IsList && !IsOptional; }
};

// What cloning needs of a field. It copies thousands of them at once, so they are kept close together.
struct CopiedField {
  std::ptrdiff_t Offset = 0;
  void (*Copy)(void* to, const void* from) = nullptr;
  void (*MapReferences)(void* value, FunctionRef<Object*(Object*)> map) = nullptr;  // null if it has none
};

// A named method with at most one argument that template events and clips can call.
struct HandlerInfo {
  std::string_view Name;
  const ValueType* Argument = nullptr;  // null if it takes no argument
  std::array<std::byte, 16> Method;
  void (*Invoke)(const HandlerInfo&, void* object, const void* argument) = nullptr;

  void Call(void* object, const void* argument) const { Invoke(*this, object, argument); }
};

struct EventInfo {
  std::string_view Name;
  std::ptrdiff_t Offset = 0;

  EventBase& In(void* object) const { return *reinterpret_cast<EventBase*>(static_cast<char*>(object) + Offset); }
};

class Type {
 public:
  std::string_view Name;  // without namespaces
  const std::type_info* Id = nullptr;
  const Type* Base = nullptr;
  void* (*New)() = nullptr;  // null for an abstract class

  // The class's own entries in declaration order, followed by those of its base.
  std::vector<MemberInfo> Members;
  std::vector<FieldInfo> Fields;
  std::vector<HandlerInfo> Handlers;
  std::vector<EventInfo> Events;
  std::vector<ComponentClass> Companions;
  std::vector<CopiedField> CopiedFields;

  // The outline of a new template for this class and its subclasses; see engine/template/NewTemplate.h.
  std::string_view Skeleton;

  // Serialized as a JSON array of member values in declaration order.
  bool IsPositional = false;

  // Set for classes that keep undeclared keys.
  void (*KeepUndeclared)(void* object, std::string_view key, std::string_view json) = nullptr;
  void (*WriteUndeclared)(const void* object, JsonWriter&) = nullptr;
  // Set for classes that distinguish an unreadable member from an omitted one.
  void (*NoteUnread)(void* object, const MemberInfo& member) = nullptr;

  const MemberInfo* FindMember(std::string_view name) const;
  const FieldInfo* FindField(std::string_view name) const;
  const HandlerInfo* FindHandler(std::string_view name) const;
  const EventInfo* FindEvent(std::string_view name) const;
  bool Is(const Type& other) const;

  // Returns null if the class has no table.
  static const Type* Find(const std::type_info& id);
  // Finds a class derived from `base` by its unqualified name, as used in templates and settings.
  // If several classes share the name, the most derived one wins. Throws std::runtime_error if they are unrelated;
  // the full name ("Parts.Tooltip") then selects one.
  static const Type* Find(std::string_view name, const Type& base);
  static std::vector<const Type*> AllDerivedFrom(const Type& base);

  // Throws if the class has no table. Fast enough to call for every object in a message.
  static const Type& Of(const std::type_info& id);
  template <class T>
  static const Type& Of() {
    static const Type& type = Of(typeid(T));
    return type;
  }

 private:
  friend class JsonReader;
  friend struct TypeRecord;
  void Finish();

  std::vector<std::int16_t> _slots;  // hash table of member indices
};

// Returned by Member() for chaining options.
template <class V>
class MemberOptions {
 public:
  explicit MemberOptions(MemberInfo& info) : _info(info) {}

  // A converter is a struct with `static V Read(JsonReader&)` and, optionally, `static void Write(JsonWriter&, const
  // V&)`.
  template <class TConverter>
  MemberOptions& Read() {
    _info.Read = [](JsonReader& reader, void* value) { *static_cast<V*>(value) = TConverter::Read(reader); };
    if constexpr (requires(JsonWriter& writer, const V& value) { TConverter::Write(writer, value); }) {
      _info.Write = [](JsonWriter& writer, const void* value) {
        TConverter::Write(writer, *static_cast<const V*>(value));
      };
    }
    return *this;
  }

  // The member is serialized, but ignored by merging and clearing.
  MemberOptions& NeverMerged() {
    _info.IsMerged = false;
    return *this;
  }

 private:
  MemberInfo& _info;
};

// Rules for a reference field. By default the template check reports a single reference that is left unset; a list of
// references may be empty.
template <class V>
class FieldRules {
 public:
  explicit FieldRules(FieldInfo& info) : _info(info) {}

  // May stay unset.
  FieldRules& Optional() {
    Info().IsOptional = true;
    return *this;
  }
  // May stay unset if the named field of the same class is set.
  FieldRules& Unless(std::string_view field) {
    Info().Alternative = field;
    return *this;
  }
  // May stay unset if the component's own object has a component of the field's class. The code does the lookup.
  FieldRules& OrOnSameObject() {
    Info().Fallback = ComponentClass::Of<std::remove_pointer_t<decltype(std::declval<V>().Get())>>();
    return *this;
  }
  // The referenced object must have a component of class T.
  template <class T>
  FieldRules& With() {
    Info().Carried = ComponentClass::Of<T>();
    return *this;
  }
  // In the table of a list class: this field is the template that the list copies for its slots.
  FieldRules& SlotTemplate() {
    Info().IsSlotTemplate = true;
    return *this;
  }
  // The slot template of the referenced list must have a component of class T. Every reference to a list states this;
  // ListOf<Component>() accepts any slots.
  template <class T>
  FieldRules& ListOf() {
    Info().Slot = ComponentClass::Of<T>();
    return *this;
  }

 private:
  FieldInfo& Info() {
    static_assert(Detail::IsReference<V>(), "these rules apply to references only");
    return _info;
  }

  FieldInfo& _info;
};

// The parts of TypeBuilder that do not depend on the class, compiled only once.
class TypeBuilderBase {
 protected:
  using Invoker = void (*)(const HandlerInfo&, void* object, const void* argument);

  explicit TypeBuilderBase(Type& type) : _type(type) {}

  MemberInfo& AddMember(std::string_view name, std::ptrdiff_t offset, const ValueType& value);
  FieldInfo& AddField(std::string_view name, std::ptrdiff_t offset, const ValueType& value);
  // `method` points to a pointer to member function.
  void AddHandler(std::string_view name, const ValueType* argument, const void* method, Invoker invoke);

  Type& _type;
};

template <class TClass>
class TypeBuilder : protected TypeBuilderBase {
 protected:
  using TypeBuilderBase::TypeBuilderBase;

  template <class V, class C>
  MemberOptions<V> Member(std::string_view name, V C::* member) {
    static_assert(!(std::is_same_v<V, std::string> && requires { typename TClass::MergedInPlace; }),
                  "a string that a message may omit must be Primitive<std::string> or std::optional<std::string>");
    return MemberOptions<V>(AddMember(name, OffsetOf<V>(member), ValueType::Of<V>()));
  }
  // Declares a value at a byte offset inside a member. For generated tables.
  template <class V, class C>
  void MemberWithin(std::string_view name, V C::* member, std::ptrdiff_t place, const ValueType& value) {
    AddMember(name, OffsetOf<V>(member) + place, value);
  }

  // Serializes the class as a JSON array of member values in declaration order.
  void ByPosition() { _type.IsPositional = true; }

  template <class V, class C>
  void Local(V C::* member) {
    _type.Members.push_back({{}, OffsetOf<V>(member), &ValueType::Of<V>()});
  }
  template <class V, class C>
  FieldRules<V> Field(std::string_view name, V C::* member) {
    return FieldRules<V>(AddField(name, OffsetOf<V>(member), ValueType::Of<V>()));
  }
  // The component only works if its object also has a component of class T. The template check enforces it.
  template <class T>
  void Requires() {
    _type.Companions.push_back(ComponentClass::Of<T>());
  }
  void Skeleton(std::string_view xml) { _type.Skeleton = xml; }
  template <class E, class C>
  void Event(std::string_view name, E C::* event) {
    _type.Events.push_back({name, OffsetOf<E>(event)});
  }
  template <class R, class C>
  void Handler(std::string_view name, R (C::*method)()) {
    static_assert(sizeof(method) == sizeof(HandlerInfo::Method));
    AddHandler(name, nullptr, &method, CallMethod<R, C>);
  }
  template <class R, class C, class A>
  void Handler(std::string_view name, R (C::*method)(A)) {
    static_assert(sizeof(method) == sizeof(HandlerInfo::Method));
    AddHandler(name, &ValueType::Of<std::remove_cvref_t<A>>(), &method, CallMethodWith<R, C, A>);
  }

 private:
  // The bytes of a pointer to data member are the member's offset (Itanium C++ ABI).
  template <class V>
  static std::ptrdiff_t OffsetOf(V TClass::* member) {
    std::ptrdiff_t offset;
    static_assert(sizeof(member) == sizeof(offset));
    std::memcpy(&offset, &member, sizeof(offset));
    return offset;
  }
  template <class R, class C>
  static void CallMethod(const HandlerInfo& handler, void* object, const void*) {
    R (C::*method)();
    std::memcpy(&method, handler.Method.data(), sizeof(method));
    (static_cast<TClass*>(object)->*method)();
  }
  template <class R, class C, class A>
  static void CallMethodWith(const HandlerInfo& handler, void* object, const void* argument) {
    R (C::*method)(A);
    std::memcpy(&method, handler.Method.data(), sizeof(method));
    auto copy = *static_cast<const std::remove_cvref_t<A>*>(argument);
    (static_cast<TClass*>(object)->*method)(static_cast<A>(copy));
  }
};

struct TypeRegistration {
  TypeRegistration(const std::type_info& id, const std::type_info* base, void (*build)(Type&));
};

namespace Detail {

template <class TClass>
void* New() {
  return new TClass;
}
template <class TClass>
void KeepUndeclared(void* object, std::string_view key, std::string_view json) {
  static_cast<TClass*>(object)->KeepUndeclared(key, json);
}
template <class TClass>
void WriteUndeclared(const void* object, JsonWriter& writer) {
  static_cast<const TClass*>(object)->WriteUndeclared(writer);
}
template <class TClass>
void NoteUnread(void* object, const MemberInfo& member) {
  static_cast<TClass*>(object)->NoteUnread(member.Offset);
}

// `start` points to the pointer to the class's data member at offset 0 of its base.
void CheckBase(const Type& type, const std::type_info& base, const void* start);

template <class TClass, class TBase, class TTable>
void BuildType(Type& type) {
  if constexpr (std::is_default_constructible_v<TClass>) type.New = New<TClass>;
  if constexpr (requires(TClass& object) { object.KeepUndeclared("", ""); }) {
    type.KeepUndeclared = KeepUndeclared<TClass>;
    type.WriteUndeclared = WriteUndeclared<TClass>;
  }
  if constexpr (requires(TClass& object) { object.NoteUnread(0); }) type.NoteUnread = NoteUnread<TClass>;
  if constexpr (!std::is_void_v<TBase>) {
    // Member offsets are relative to one address, so the base class must be at offset 0.
    char TBase::* inBase;
    std::memset(&inBase, 0, sizeof(inBase));
    char TClass::* inClass = inBase;
    CheckBase(type, typeid(TBase), &inClass);
  }
  TTable(type).Build();
}

}  // namespace Detail

template <class TClass, class TBase, class TTable>
TypeRegistration RegisterType() {
  return {typeid(TClass), std::is_void_v<TBase> ? nullptr : &typeid(TBase), Detail::BuildType<TClass, TBase, TTable>};
}

#define TYPE_AS(Table, Class, Base)                                                                         \
  struct Table : ::Engine::TypeBuilder<Class> {                                                             \
    explicit Table(::Engine::Type& type) : TypeBuilder(type) {}                                             \
    void Build();                                                                                           \
  };                                                                                                        \
  static const ::Engine::TypeRegistration Table##Registered = ::Engine::RegisterType<Class, Base, Table>(); \
  void Table::Build()

#define TYPE(Class, Base) TYPE_AS(Class##Type, Class, Base)

}  // namespace Engine
