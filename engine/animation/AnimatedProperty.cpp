/*
 * Resolves a name such as "Image.color.a" once into two closures that copy a scene value to and
 * from four floats, so later reads and writes need no lookup. The constructor strips a channel
 * suffix, then searches either the table of object properties or the reflected fields of a
 * component. Fields without a numeric form set _text and leave the closures empty, so callers must
 * ask IsText() before choosing between Read/Write and TakesText/WriteText. The closures hold raw
 * pointers and may run only while IsGone() is false.
 */
#include "engine/animation/AnimatedProperty.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeindex>
#include <unordered_map>

#include "engine/base/Type.h"
#include "engine/math/Color.h"
#include "engine/math/Vector3.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

// Converts a value to and from Numbers.
template <class T>
struct AsNumbers {
  static constexpr int Count = 1;
  // Sets only the first number. Read() and Write() pass in zeroed arrays, so the other three are 0
  // and compare equal.
  static void Read(const T& value, Numbers& to) { to[0] = static_cast<float>(value); }
  static T Make(const Numbers& from) {
    if constexpr (std::is_same_v<T, bool>) {
      return from[0] != 0;
    } else if constexpr (std::is_integral_v<T>) {
      // Rounds to the nearest integer, so an interpolated 2.6 becomes 3, where a plain cast would
      // give 2.
      return static_cast<T>(std::llround(from[0]));
    } else {
      return from[0];
    }
  }
};
template <>
struct AsNumbers<Vector2> {
  static constexpr int Count = 2;
  static void Read(const Vector2& value, Numbers& to) { to = {value.X, value.Y, 0, 0}; }
  static Vector2 Make(const Numbers& from) { return {from[0], from[1]}; }
};
template <>
struct AsNumbers<Vector3> {
  static constexpr int Count = 3;
  static void Read(const Vector3& value, Numbers& to) { to = {value.X, value.Y, value.Z, 0}; }
  static Vector3 Make(const Numbers& from) { return {from[0], from[1], from[2]}; }
};
template <>
struct AsNumbers<Color> {
  static constexpr int Count = 4;
  static void Read(const Color& value, Numbers& to) { to = {value.R, value.G, value.B, value.A}; }
  static Color Make(const Numbers& from) { return {from[0], from[1], from[2], from[3]}; }
};
template <>
struct AsNumbers<std::optional<Color>> {
  static constexpr int Count = 4;
  static void Read(const std::optional<Color>& value, Numbers& to) {
    // An empty optional reads as white. Writing only its alpha thus yields white with that alpha,
    // and the field then holds a colour.
    AsNumbers<Color>::Read(value.value_or(Colors::White), to);
  }
  static std::optional<Color> Make(const Numbers& from) { return AsNumbers<Color>::Make(from); }
};

// Access to a field through an untyped pointer. The pointer must lead to exactly the type the
// entry is registered under, as nothing checks the cast.
struct FieldType {
  int Count;
  bool IsStepped;
  void (*Read)(const void* field, Numbers& to);
  void (*Write)(void* field, const Numbers& from);
};
template <class T>
std::pair<const std::type_index, FieldType> Of() {
  return {typeid(T),
          {AsNumbers<T>::Count, std::is_same_v<T, bool>,
           [](const void* field, Numbers& to) { AsNumbers<T>::Read(*static_cast<const T*>(field), to); },
           [](void* field, const Numbers& from) { *static_cast<T*>(field) = AsNumbers<T>::Make(from); }}};
}
const std::unordered_map<std::type_index, FieldType>& FieldTypes() {
  // Built on first use and not changed afterwards, so closures can keep references to its entries.
  static const std::unordered_map<std::type_index, FieldType> types{
      Of<float>(),   Of<double>(),  Of<bool>(),  Of<std::int32_t>(),        Of<std::int64_t>(),
      Of<Vector2>(), Of<Vector3>(), Of<Color>(), Of<std::optional<Color>>()};
  return types;
}

struct RectField {
  std::string_view Name;
  int Count;
  void (*Read)(const SceneObject& object, Numbers& to);
  void (*Write)(SceneObject& object, const Numbers& from);
  bool IsStepped = false;
};
// The accessors are template arguments, so the lambdas capture nothing and convert to plain
// function pointers. The channel count follows from the getter's return type.
template <auto Get, auto Set>
constexpr RectField Part(std::string_view name) {
  using T = std::remove_cvref_t<decltype((std::declval<const RectTransform&>().*Get)())>;
  return {name, AsNumbers<T>::Count,
          [](const SceneObject& object, Numbers& to) { AsNumbers<T>::Read((object.Rect().*Get)(), to); },
          [](SceneObject& object, const Numbers& from) { (object.Rect().*Set)(AsNumbers<T>::Make(from)); }};
}
using Rect2 = void (RectTransform::*)(Vector2);
// Names are matched exactly. SetScale needs the cast because an overloaded function cannot be
// deduced as a template argument.
constexpr RectField RectFields[] = {
    Part<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>("position"),
    Part<&RectTransform::LocalPosition, &RectTransform::SetLocalPosition>("localPosition"),
    Part<&RectTransform::Scale, static_cast<Rect2>(&RectTransform::SetScale)>("scale"),
    Part<&RectTransform::Rotation, &RectTransform::SetRotation>("rotation"),
    Part<&RectTransform::Size, &RectTransform::SetSize>("size"),
    Part<&RectTransform::Pivot, &RectTransform::SetPivot>("pivot"),
    Part<&RectTransform::Depth, &RectTransform::SetDepth>("depth"),
    {"active", 1, [](const SceneObject& object, Numbers& to) { to[0] = object.IsActive(); },
     [](SceneObject& object, const Numbers& from) { object.SetActive(from[0] != 0); }, true},
};

// Strips a suffix such as ".x" or ".a" from the name. Returns the channel index, or -1 if there is no suffix.
int TakePart(std::string_view& name) {
  // At least one character must precede the dot, so ".x" alone is not taken for a suffix.
  if (name.size() < 3 || name[name.size() - 2] != '.') return -1;
  const char letter = name.back();
  const std::string_view vector = "xyz";
  const std::string_view color = "rgba";
  // npos is the largest value, so the minimum is the match, if there is one: "y" gives min(1,
  // npos) = 1 and "a" gives min(npos, 3) = 3.
  const std::size_t place = std::min(vector.find(letter), color.find(letter));
  if (place == std::string_view::npos) return -1;
  name.remove_suffix(2);
  return static_cast<int>(place);
}

std::string QuotedName(std::string_view name) {
  return "\"" + std::string(name) + "\"";
}

}  // namespace

AnimatedProperty::AnimatedProperty(SceneObject& object, std::string_view name) : _object(&object) {
  // TakePart shortens `name`, so the full name is kept for the error message.
  const std::string whole(name);
  _part = TakePart(name);
  const std::size_t dot = name.find('.');
  if (dot == std::string_view::npos) {
    FindInRect(name);
  } else {
    FindInComponent(name.substr(0, dot), name.substr(dot + 1));
  }
  // Must follow the lookup, which sets _count. "active.y" has channel 1 of a count of 1 and
  // throws; a text field has a count of 0, so it rejects any channel.
  if (_part >= _count && _part >= 0) throw std::runtime_error(QuotedName(whole) + " has no such channel");
}

void AnimatedProperty::FindInRect(std::string_view name) {
  const auto found = std::ranges::find(RectFields, name, &RectField::Name);
  if (found == std::end(RectFields)) throw std::runtime_error("unknown object property " + QuotedName(name));
  SceneObject* object = _object.Get();
  _count = found->Count;
  _isStepped = found->IsStepped;
  _read = [object, found](Numbers& to) { found->Read(*object, to); };
  _write = [object, found](const Numbers& from) { found->Write(*object, from); };
}

void AnimatedProperty::FindInComponent(std::string_view className, std::string_view fieldName) {
  Component* component = nullptr;
  for (const auto& one : _object->Components()) {
    // Climbs the base types, so a component is also found by the name of a base class. The first
    // match in component order wins.
    for (const Type* type = Type::Find(typeid(*one)); type != nullptr && component == nullptr; type = type->Base) {
      if (type->Name == className) component = one.get();
    }
  }
  if (component == nullptr) {
    throw std::runtime_error("there is no " + QuotedName(className) + " on " + _object->ScenePath());
  }
  // Searched from the component's actual type, even if a base class name matched.
  const MemberInfo* field = Type::Of(typeid(*component)).FindField(fieldName);
  if (field == nullptr) throw std::runtime_error(QuotedName(className) + " has no field " + QuotedName(fieldName));
  _component = component;
  _isInComponent = true;

  const auto type = FieldTypes().find(*field->Value->Id);
  if (type == FieldTypes().end()) {
    if (field->Value->Parse == nullptr) throw std::runtime_error("cannot animate field " + QuotedName(fieldName));
    _text = field;
    // _count stays 0 and both closures stay empty for a text field.
    return;
  }
  void* place = field->In(component);
  const FieldType& access = type->second;
  _count = access.Count;
  _isStepped = access.IsStepped;
  _read = [place, &access](Numbers& to) { access.Read(place, to); };
  _write = [place, &access, component](const Numbers& from) {
    access.Write(place, from);
    // Comes after the write, so the component sees the new value when it is told.
    component->NotifyFieldsChanged();
  };
}

bool AnimatedProperty::IsGone() const {
  // An empty _component alone proves nothing, since object properties never set it; the flag tells
  // that case from a destroyed component.
  return !_object || (_isInComponent && !_component);
}

Numbers AnimatedProperty::Read() const {
  Numbers all{};
  _read(all);
  // A single channel moves to the front: alpha 0.5 of a colour reads as {0.5, 0, 0, 0}.
  if (_part >= 0) return Numbers{all[static_cast<std::size_t>(_part)], 0, 0, 0};
  return all;
}

void AnimatedProperty::Write(const Numbers& value) {
  Numbers now{};
  // Starts from the current value, so channels that are not addressed keep theirs. Numbers beyond
  // _count are ignored: {5, 5, 5, 5} on a two-channel property is compared as {5, 5, 0, 0}.
  _read(now);
  Numbers next = now;
  if (_part >= 0) {
    next[static_cast<std::size_t>(_part)] = value[0];
  } else {
    std::copy_n(value.begin(), _count, next.begin());
  }
  // Skips the setter and the notification when nothing changes, which matters for values written
  // repeatedly.
  if (next != now) _write(next);
}

std::optional<Numbers> AnimatedProperty::Parse(std::string_view text) const {
  if (const std::optional<Color> color = Color::Parse(text); color && Count() == 4) {
    return Numbers{color->R, color->G, color->B, color->A};
  }
  std::vector<float> parts;
  // Fits() also bounds the copy below: it accepts one number or Count() of them, which is at most
  // four.
  if (!ReadTextForm(text, parts) || !Fits(static_cast<int>(parts.size()))) return std::nullopt;
  Numbers numbers{};
  std::ranges::copy(parts, numbers.begin());
  return Spread(numbers, static_cast<int>(parts.size()));
}

Numbers AnimatedProperty::Spread(Numbers value, int count) {
  if (count == 1) value.fill(value[0]);
  return value;
}

bool AnimatedProperty::TakesText(std::string_view text) const {
  // Parses into a temporary value, so the field itself stays untouched. Requires IsText().
  return _text->Value->Parse(text, _text->Value->Make().get());
}
void AnimatedProperty::WriteText(std::string_view text) {
  // Notifies after each successful parse, even if the value is the same as before; text that does
  // not parse brings no notification.
  if (_text->Value->Parse(text, _text->In(_component.Get()))) _component->NotifyFieldsChanged();
}

}  // namespace Engine
