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

// A field that templates set, with the rules that the template check applies to it. See FieldLine.
struct FieldInfo : MemberInfo {
  bool IsOptional = false;
  bool IsSlotTemplate = false;
  std::string_view Alternative;
  ComponentClass Fallback;
  ComponentClass Carried;
  ComponentClass Slot;

  bool IsRequired() const { return Value->Referred != nullptr && !Value->IsList && !IsOptional; }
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
  static std::vector<const Type*> AllBelow(const Type& base);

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
class MemberLine {
 public:
  MemberLine(std::vector<MemberInfo>& list, std::size_t index) : _list(list), _index(index) {}

  // A converter is a struct with `static V Read(JsonReader&)` and, optionally, `static void Write(JsonWriter&, const
  // V&)`.
  template <class TConverter>
  MemberLine& Read() {
    _list[_index].Read = [](JsonReader& reader, void* value) { *static_cast<V*>(value) = TConverter::Read(reader); };
    if constexpr (requires(JsonWriter& writer, const V& value) { TConverter::Write(writer, value); }) {
      _list[_index].Write = [](JsonWriter& writer, const void* value) {
        TConverter::Write(writer, *static_cast<const V*>(value));
      };
    }
    return *this;
  }

  // The member is serialized, but ignored by merging and clearing.
  MemberLine& NeverMerged() {
    _list[_index].IsMerged = false;
    return *this;
  }

 private:
  std::vector<MemberInfo>& _list;
  std::size_t _index;
};

// Rules for a reference field. By default the template check reports a single reference that is left unset; a list of
// references may be empty.
template <class V>
class FieldLine {
 public:
  FieldLine(std::vector<FieldInfo>& list, std::size_t index) : _list(list), _index(index) {}

  // May stay unset.
  FieldLine& Optional() {
    Info().IsOptional = true;
    return *this;
  }
  // May stay unset if the named field of the same class is set.
  FieldLine& Unless(std::string_view field) {
    Info().Alternative = field;
    return *this;
  }
  // May stay unset if the component's own object has a component of the field's class. The code does the lookup.
  FieldLine& OrOnSameObject() {
    Info().Fallback = ComponentClass::Of<std::remove_pointer_t<decltype(std::declval<V>().Get())>>();
    return *this;
  }
  // The referenced object must have a component of class T.
  template <class T>
  FieldLine& With() {
    Info().Carried = ComponentClass::Of<T>();
    return *this;
  }
  // In the table of a list class: this field is the template that the list copies for its slots.
  FieldLine& SlotTemplate() {
    Info().IsSlotTemplate = true;
    return *this;
  }
  // The slot template of the referenced list must have a component of class T. Every reference to a list states this;
  // ListOf<Component>() accepts any slots.
  template <class T>
  FieldLine& ListOf() {
    Info().Slot = ComponentClass::Of<T>();
    return *this;
  }

 private:
  FieldInfo& Info() {
    static_assert(Detail::IsReference<V>(), "these rules apply to references only");
    return _list[_index];
  }

  std::vector<FieldInfo>& _list;
  std::size_t _index;
};

template <class TClass>
class TypeBuilder {
 protected:
  explicit TypeBuilder(Type& type) : _type(type) {}

  template <class V, class C>
  MemberLine<V> Member(std::string_view name, V C::* member) {
    static_assert(!(std::is_same_v<V, std::string> && requires { typename TClass::MergedInPlace; }),
                  "a string that a message may omit must be Primitive<std::string> or std::optional<std::string>");
    const ValueType& value = ValueType::Of<V>();
    _type.Members.push_back({name, OffsetOf<V>(member), &value, value.Read, value.Write});
    return {_type.Members, _type.Members.size() - 1};
  }
  // Declares a value at a byte offset inside a member. For generated tables.
  template <class V, class C>
  void MemberWithin(std::string_view name, V C::* member, std::ptrdiff_t place, const ValueType& value) {
    _type.Members.push_back({name, OffsetOf<V>(member) + place, &value, value.Read, value.Write});
  }

  // Serializes the class as a JSON array of member values in declaration order.
  void ByPosition() { _type.IsPositional = true; }

  template <class V, class C>
  void Local(V C::* member) {
    _type.Members.push_back({{}, OffsetOf<V>(member), &ValueType::Of<V>()});
  }
  template <class V, class C>
  FieldLine<V> Field(std::string_view name, V C::* member) {
    FieldInfo& field = _type.Fields.emplace_back();
    field.Name = name;
    field.Offset = OffsetOf<V>(member);
    field.Value = &ValueType::Of<V>();
    return {_type.Fields, _type.Fields.size() - 1};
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
    AddHandler(name, nullptr, method, [](const HandlerInfo& handler, void* object, const void*) {
      (static_cast<TClass*>(object)->*MethodOf<R (C::*)()>(handler))();
    });
  }
  template <class R, class C, class A>
  void Handler(std::string_view name, R (C::*method)(A)) {
    using V = std::remove_cvref_t<A>;
    AddHandler(name, &ValueType::Of<V>(), method, [](const HandlerInfo& handler, void* object, const void* argument) {
      V copy = *static_cast<const V*>(argument);
      (static_cast<TClass*>(object)->*MethodOf<R (C::*)(A)>(handler))(static_cast<A>(copy));
    });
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
  template <class M>
  static M MethodOf(const HandlerInfo& handler) {
    M method;
    std::memcpy(&method, handler.Method.data(), sizeof(method));
    return method;
  }
  template <class M>
  void AddHandler(std::string_view name, const ValueType* argument, M method,
                  void (*invoke)(const HandlerInfo&, void*, const void*)) {
    static_assert(sizeof(method) == sizeof(HandlerInfo::Method));
    HandlerInfo handler{.Name = name, .Argument = argument, .Method = {}, .Invoke = invoke};
    std::memcpy(handler.Method.data(), &method, sizeof(method));
    _type.Handlers.push_back(handler);
  }

  Type& _type;
};

[[noreturn]] void ThrowWrongBase(const Type& type, const std::type_info& base);

struct TypeRegistration {
  TypeRegistration(const std::type_info& id, const std::type_info* base, void (*build)(Type&));
};

template <class TClass, class TBase, class TTable>
TypeRegistration RegisterType() {
  return {typeid(TClass), std::is_void_v<TBase> ? nullptr : &typeid(TBase), [](Type& type) {
            if constexpr (std::is_default_constructible_v<TClass>) type.New = []() -> void* { return new TClass; };
            if constexpr (requires(TClass& object) { object.KeepUndeclared("", ""); }) {
              type.KeepUndeclared = [](void* object, std::string_view key, std::string_view json) {
                static_cast<TClass*>(object)->KeepUndeclared(key, json);
              };
              type.WriteUndeclared = [](const void* object, JsonWriter& writer) {
                static_cast<const TClass*>(object)->WriteUndeclared(writer);
              };
            }
            if constexpr (requires(TClass& object) { object.NoteUnread(0); }) {
              type.NoteUnread = [](void* object, const MemberInfo& member) {
                static_cast<TClass*>(object)->NoteUnread(member.Offset);
              };
            }
            if constexpr (!std::is_void_v<TBase>) {
              // Member offsets are relative to one address, so the base class must be at offset 0.
              const std::ptrdiff_t start = 0;
              char TBase::* inBase;
              std::memcpy(&inBase, &start, sizeof(start));
              char TClass::* inClass = inBase;
              if (std::memcmp(&inClass, &start, sizeof(start)) != 0) ThrowWrongBase(type, typeid(TBase));
            }
            TTable(type).Build();
          }};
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
