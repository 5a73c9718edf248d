#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

#include "framework/data/Json.h"
#include "framework/staticdata/ReplaceContent.h"
#include "framework/staticdata/Stopwatch.h"

namespace Halvik {

class LazyObjectOwner;

// One named value of a LazyContainer, kept as text until first access. After that, new lines are applied immediately.
class ILazyObject {
 public:
  ILazyObject(LazyObjectOwner& owner, std::string key);
  ILazyObject(const ILazyObject&) = delete;
  ILazyObject& operator=(const ILazyObject&) = delete;
  virtual ~ILazyObject() = default;

  const std::string Key;

  // Takes the whole line and the offset of its JSON.
  void SetData(std::string_view line, std::size_t startIndex);
  void Clear();
  void ParseOnce() {
    if (!_wasParsed && !_json.empty()) Parse();
  }
  std::int32_t ParsingCounts() const { return _parsing.Count; }
  double ParsingTimeMs() const { return _parsing.Ms; }

 protected:
  virtual void Read(std::string_view json) = 0;
  virtual void Delete() = 0;  // the line is a deletion; clears the object in place
  virtual void Forget() = 0;  // the line no longer exists

 private:
  void Parse();

  std::string _json;
  bool _wasParsed = false;
  TimingStats _parsing;
};

// Declare it in a container or a container extension:
//
//   LazyObject<std::int32_t> DiceRollCooldown{*this, "dice_roll_cooldown"};
//
// A data object is held by std::shared_ptr and keeps its identity across updates.
template <class T>
class LazyObject : public ILazyObject {
 public:
  static constexpr bool IsData = std::is_base_of_v<Bridge, T>;
  using Held = std::conditional_t<IsData, std::shared_ptr<T>, T>;

  using ILazyObject::ILazyObject;

  // Returns a default value if the group has no line for it.
  const Held& Value() {
    ParseOnce();
    return _value;
  }

 protected:
  void Read(std::string_view json) override {
    if constexpr (IsData) {
      // The object may arrive encoded as a JSON string.
      const std::string text = json.starts_with('"') ? Json::Deserialize<std::string>(json) : std::string();
      std::shared_ptr<T> next = Json::Deserialize<T>(text.empty() ? json : text);
      if (_value && next) {
        ReplaceContent(*_value, *next);
      } else if (next) {
        _value = std::move(next);
      }
    } else {
      _value = Json::Deserialize<T>(json);
    }
  }
  void Delete() override {
    if constexpr (IsData) {
      if (_value) _value->Clear();
    } else {
      Forget();
    }
  }
  void Forget() override { _value = Held{}; }

 private:
  Held _value{};
};

}  // namespace Halvik
