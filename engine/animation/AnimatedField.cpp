/*
 * Lets an animation track write to one field of an object or of its component. The constructor
 * resolves the track's names once, turns the field into a pair of read and write functions over up
 * to four floats, and checks the keys, so a bad track fails before it plays. KeepForFade stores
 * the current value as the start of a blend, and Show then finds the keys around a time, mixes
 * them and writes the result. Fields that cannot be seen as numbers take the other route, where
 * each key's text is parsed into the field.
 */
#include "engine/animation/AnimatedField.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "engine/animation/AnimationController.h"
#include "engine/animation/TweenMotion.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

using Numbers = std::array<float, 4>;

// How a value is seen as up to four numbers.
template <class T>
struct AsNumbers {
  static constexpr int Count = 1;
  // Only the first number is set here. Callers use no more than Count numbers.
  static void Read(const T& value, Numbers& to) { to[0] = static_cast<float>(value); }
  static T Make(const Numbers& from) {
    if constexpr (std::is_same_v<T, bool>) {
      return from[0] != 0;
    } else if constexpr (std::is_integral_v<T>) {
      // Rounding goes to the nearest whole number, so 2.6 becomes 3. A plain cast would cut it
      // down to 2 and reach each value late.
      return static_cast<T>(std::llround(from[0]));
    } else {
      return from[0];
    }
  }
};
template <>
struct AsNumbers<Vector2> {
  static constexpr int Count = 2;
  static void Read(const Vector2& value, Numbers& to) { to = {value.X, value.Y}; }
  static Vector2 Make(const Numbers& from) { return {from[0], from[1]}; }
};
template <>
struct AsNumbers<Vector3> {
  static constexpr int Count = 3;
  static void Read(const Vector3& value, Numbers& to) { to = {value.X, value.Y, value.Z}; }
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
    // An unset color counts as white, so a blend has a color to start from. Writing always leaves
    // the field set.
    AsNumbers<Color>::Read(value.value_or(Colors::White), to);
  }
  static std::optional<Color> Make(const Numbers& from) { return AsNumbers<Color>::Make(from); }
};

// Hides the type of a field behind void pointers. The pointer must lead to exactly the type under
// which the entry is stored, since the functions cast without a check.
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
  // The table is built on first use and then stays unchanged, so accessors may keep references to
  // its entries.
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
template <auto Get, auto Set>
constexpr RectField Part(std::string_view name) {
  using T = std::remove_cvref_t<decltype((std::declval<const RectTransform&>().*Get)())>;
  return {name, AsNumbers<T>::Count,
          [](const SceneObject& object, Numbers& to) { AsNumbers<T>::Read((object.Rect().*Get)(), to); },
          [](SceneObject& object, const Numbers& from) { (object.Rect().*Set)(AsNumbers<T>::Make(from)); }};
}
using Rect2 = void (RectTransform::*)(Vector2);
// SetScale needs the cast to choose the overload that takes a Vector2. The entry for "active" is
// written out because it belongs to the object, not to its RectTransform, and it is stepped
// because there is nothing between on and off.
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

// Takes ".x" or ".a" off the end of a name: which number it means, or none.
int TakePart(std::string_view& name) {
  if (name.size() < 3 || name[name.size() - 2] != '.') return -1;
  const char letter = name.back();
  const std::string_view vector = "xyz";
  const std::string_view color = "rgba";
  // A letter is in one of the two strings at most, and npos is the largest value, so the minimum
  // is the place that was found. "scale.y" gives 1 and leaves "scale", and "color.a" gives 3.
  // Other endings leave the name as it was.
  const std::size_t place = std::min(vector.find(letter), color.find(letter));
  if (place == std::string_view::npos) return -1;
  name.remove_suffix(2);
  return static_cast<int>(place);
}

std::string Quoted(std::string_view name) {
  return "\"" + std::string(name) + "\"";
}

}  // namespace

AnimatedField::AnimatedField(SceneObject& top, const AnimationTrack& track) : _track(track) {
  SceneObject* object = track.Object.empty() ? &top : top.Find(track.Object);
  if (object == nullptr) throw std::runtime_error("there is no object " + Quoted(track.Object));
  _object = object;
  std::string_view name = track.Field;
  // The part has to come off before the search for a dot. Otherwise "position.x" would look like a
  // field x of a component named position.
  _part = TakePart(name);
  const std::size_t dot = name.find('.');
  if (dot == std::string_view::npos) {
    FindInRect(*object, name);
  } else {
    FindInComponent(*object, name);
  }
  // Fields written as text leave the count at zero, and their keys were already checked in
  // FindInComponent.
  if (_access.Count > 0) {
    // "active.y" fails here: it asks for part 1 of a field that has a single number.
    if (_part >= _access.Count) throw std::runtime_error(Quoted(track.Field) + " has no such part");
    ReadKeys();
  }
}

void AnimatedField::FindInRect(SceneObject& object, std::string_view name) {
  const auto found = std::ranges::find(RectFields, name, &RectField::Name);
  if (found == std::end(RectFields)) throw std::runtime_error("objects have no " + Quoted(name));
  // The functions hold a plain reference to the object, so IsGone must be asked before each use.
  _access = {found->Count, found->IsStepped, [&object, found](Numbers& to) { found->Read(object, to); },
             [&object, found](const Numbers& from) { found->Write(object, from); }};
}

void AnimatedField::FindInComponent(SceneObject& object, std::string_view name) {
  const std::size_t dot = name.find('.');
  const std::string_view className = name.substr(0, dot);
  const std::string_view fieldName = name.substr(dot + 1);
  Component* component = nullptr;
  for (const auto& one : object.Components()) {
    // The walk goes from the component's own class up to its bases, so a track may name a base
    // class. The first component that matches wins.
    for (const Type* type = &Type::Of(typeid(*one)); type != nullptr && component == nullptr; type = type->Base) {
      if (type->Name == className) component = one.get();
    }
  }
  if (component == nullptr) throw std::runtime_error("there is no " + Quoted(className) + " on " + object.ScenePath());
  // The search starts at the component's real class, even if the track named one of its bases.
  const MemberInfo* field = Type::Of(typeid(*component)).FindField(fieldName);
  if (field == nullptr) throw std::runtime_error(Quoted(className) + " has no field " + Quoted(fieldName));
  _component = component;
  _isInComponent = true;

  const auto type = FieldTypes().find(*field->Value->Id);
  if (type == FieldTypes().end()) {
    if (field->Value->Parse == nullptr) throw std::runtime_error("clips cannot write " + Quoted(name));
    _text = field;
    for (const AnimationKey& key : _track.Keys) {
      // Each text is tried on a temporary value, so a wrong one is reported now and the real field
      // stays untouched.
      if (field->Value->Parse(key.Text, field->Value->Make().get())) continue;
      throw std::runtime_error(Quoted(name) + " does not take " + Quoted(key.Text));
    }
    return;
  }
  void* place = field->In(component);
  const FieldType& access = type->second;
  // The place lies inside the component and is valid only as long as the component lives. The
  // access entry belongs to the static table.
  _access = {access.Count, access.IsStepped, [place, &access](Numbers& to) { access.Read(place, to); },
             [place, &access, component](const Numbers& from) {
               access.Write(place, from);
               // The write goes straight to memory past any setter, so the component has to be
               // told afterwards.
               component->TellFieldsChanged();
             }};
}

void AnimatedField::ReadKeys() {
  // A track for a single part takes one number per key, whatever the size of the field.
  const int wanted = _part >= 0 ? 1 : _access.Count;
  for (const AnimationKey& key : _track.Keys) {
    Numbers numbers = key.Numbers;
    int count = key.Count;
    // A key without numbers holds text, which is accepted only as a color for a whole field of
    // four numbers.
    if (count == 0) {
      const std::optional<Color> color = Color::Parse(key.Text);
      if (!color || wanted != 4) throw std::runtime_error(Quoted(_track.Field) + " does not take " + Quoted(key.Text));
      AsNumbers<Color>::Read(*color, numbers);
      count = 4;
    }
    // One number stands for all of them: 2 on "scale" sets both axes to 2. It also serves tracks
    // for a part, because Show reads the value at the index of the part. A key of 0.5 for ".a" is
    // found at index 3.
    if (count == 1) numbers.fill(numbers[0]);
    if (count != 1 && count != wanted) {
      throw std::runtime_error(Quoted(_track.Field) + " takes " + std::to_string(wanted) + " numbers");
    }
    _values.push_back(numbers);
  }
}

bool AnimatedField::IsGone() const {
  // Tracks on the object itself have no component, so a missing one matters only if the field was
  // found in a component.
  return !_object || (_isInComponent && !_component);
}

void AnimatedField::KeepForFade() {
  if (!IsGone() && _access.Count > 0) _access.Read(_faded);
}

void AnimatedField::Show(float second, float weight) {
  if (IsGone()) return;
  const auto& keys = _track.Keys;
  // The keys must be sorted by time, and there must be at least one. With keys at 0, 1 and 3,
  // second 1 gives from 1 and to 2. Before the first key both are 0, and from the last key on both
  // are the last, so the end values hold.
  const auto next = std::ranges::upper_bound(keys, second, {}, &AnimationKey::At);
  const std::size_t to = std::min(static_cast<std::size_t>(next - keys.begin()), keys.size() - 1);
  const std::size_t from = next == keys.begin() ? 0 : static_cast<std::size_t>(next - keys.begin()) - 1;
  // Text cannot be mixed, so it changes when its key is reached and ignores the weight. This must
  // come before _values is read, which is empty for text fields.
  if (_text != nullptr) return ShowText(keys[from]);

  Numbers value = _values[from];
  if (!_access.IsStepped && to != from) {
    // The divisor is positive, since different keys mean that one is at or before this second and
    // the other after it. At 1.5 between keys at 1 and 3 the share is 0.25 before easing. The
    // curve belongs to the key being approached.
    const float share = (*keys[to].Ease)((second - keys[from].At) / (keys[to].At - keys[from].At));
    for (std::size_t index = 0; index < value.size(); ++index)
      value[index] = Between(value[index], _values[to][index], share);
  }
  Numbers now{};
  // Writing replaces the whole value, so the current numbers are read first. A track for x thus
  // keeps the y that another track or the game has set.
  _access.Read(now);
  Numbers wanted = now;
  for (std::size_t index = 0; index < static_cast<std::size_t>(_access.Count); ++index) {
    if (_part >= 0 && static_cast<std::size_t>(_part) != index) continue;
    // The weight leads from the value stored by KeepForFade to the track's value. Stepped fields
    // skip this, as a partly faded number would still count as true.
    wanted[index] = _access.IsStepped ? value[index] : Between(_faded[index], value[index], weight);
  }
  // An unchanged value is not written, which spares the setter or the change notice on frames
  // where nothing moves.
  if (wanted != now) _access.Write(wanted);
}

void AnimatedField::ShowText(const AnimationKey& key) {
  // Keys are compared by address, so the text is parsed once when its key is reached and not on
  // every frame. Two keys with equal text still count as different.
  if (std::exchange(_shownText, &key) == &key) return;
  _text->Value->Parse(key.Text, _text->In(_component.Get()));
  _component->TellFieldsChanged();
}

}  // namespace Engine
