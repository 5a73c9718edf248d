#pragma once

#include <any>
#include <map>
#include <optional>
#include <string_view>
#include <typeinfo>

#include "server/base/Json.h"

// Makes a struct saveable. Put it at the end of the struct and list every field. A field that is missing from the world
// file keeps its default value. The struct's name is the key in the file, so renaming a state discards its saved data.
#define SAVED_FIELDS(Type, ...)                                         \
  [[maybe_unused]] static constexpr std::string_view SavedName = #Type; \
  bool operator==(const Type&) const = default;                         \
  NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Type, __VA_ARGS__)

template <class Value>
struct nlohmann::adl_serializer<std::optional<Value>> {
  static void to_json(json& saved, const std::optional<Value>& value) { saved = value ? json(*value) : json(); }
  static void from_json(const json& saved, std::optional<Value>& value) {
    value = saved.is_null() ? std::nullopt : std::optional(saved.get<Value>());
  }
};

namespace Server {

// The state that features keep about one player, one guild or the whole world: at most one value of each type. The
// types are structs with SAVED_FIELDS and need no other registration.
class FeatureStates {
 public:
  // Creates the state on first use. The reference stays valid as long as the owner.
  template <class State>
  State& Get() {
    Entry& entry = _entries[State::SavedName];
    if (!entry.Type) entry = {&TypeOf<State>, State()};
    return std::any_cast<State&>(entry.Value);
  }

  // Returns a default value if the state has not been created.
  template <class State>
  const State& Get() const {
    static const State Default;
    auto found = _entries.find(TypeOf<State>.Name);
    return found == _entries.end() ? Default : std::any_cast<const State&>(found->second.Value);
  }

  // Copies the states that differ from those in `current` and returns them in saved form.
  Json UpdateFrom(const FeatureStates& current);

  // Replaces the states that `saved` names. Ignores names that no feature uses.
  void Load(const Json& saved);

  bool operator==(const FeatureStates&) const = default;

  friend void to_json(Json& saved, const FeatureStates& states);
  friend void from_json(const Json& saved, FeatureStates& states) { states.Load(saved); }

 private:
  struct StateType {
    std::string_view Name;
    const std::type_info* Info;
    Json (*Save)(const std::any&);
    std::any (*Load)(const Json&);
    bool (*Equal)(const std::any&, const std::any&);
  };

  struct Entry {
    const StateType* Type = nullptr;
    std::any Value;

    bool operator==(const Entry& other) const { return Type->Equal(Value, other.Value); }
  };

  static std::map<std::string_view, StateType>& Registry();
  static const StateType& Register(const StateType& type);  // throws if another type has the same name

  // Initialized at startup for every type that is passed to Get, so all types are known before a world is loaded.
  template <class State>
  static inline const StateType& TypeOf = Register(
      {State::SavedName, &typeid(State), [](const std::any& value) { return Json(std::any_cast<const State&>(value)); },
       [](const Json& saved) { return std::any(saved.get<State>()); },
       [](const std::any& one, const std::any& other) {
         return std::any_cast<const State&>(one) == std::any_cast<const State&>(other);
       }});

  std::map<std::string_view, Entry> _entries;
};

// What players, guilds and the world have in common.
struct StateOwner {
  FeatureStates States;

  template <class Type>
  Type& State() {
    return States.Get<Type>();
  }
  template <class Type>
  const Type& State() const {
    return States.Get<Type>();
  }
  bool operator==(const StateOwner&) const = default;
};

}  // namespace Server
