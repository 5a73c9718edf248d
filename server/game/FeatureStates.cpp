/*
 * Turns type-erased states into JSON and back. Each state type registers its save, load and
 * compare functions under its name, and the methods here reach a value only through those
 * functions.
 */
#include "server/game/FeatureStates.h"

#include <stdexcept>

#include <fmt/format.h>

namespace Server {

std::map<std::string_view, FeatureStates::StateType>& FeatureStates::Registry() {
  static std::map<std::string_view, StateType> types;
  return types;
}

const FeatureStates::StateType& FeatureStates::Register(const StateType& type) {
  // An existing entry is kept, so registering the same type again is harmless; only a different
  // type under that name throws.
  const StateType& registered = Registry().try_emplace(type.Name, type).first->second;
  if (*registered.Info != *type.Info) throw std::logic_error(fmt::format("two state types are named {}", type.Name));
  return registered;
}

Json FeatureStates::UpdateFrom(const FeatureStates& current) {
  Json changed = Json::object();
  for (const auto& [name, entry] : current._entries) {
    Entry& own = _entries[name];
    // An entry that operator[] has just created has no Type, and comparing it would dereference
    // null, so this test must come first.
    if (own.Type && own == entry) continue;
    own = entry;
    changed[std::string(name)] = entry.Type->Save(entry.Value);
  }
  return changed;
}

void FeatureStates::Load(const Json& saved) {
  // The key is taken from the registry because _entries holds views; a view of the JSON key would
  // dangle once `saved` is gone.
  for (const auto& [name, value] : saved.get_ref<const Json::object_t&>())
    if (auto type = Registry().find(name); type != Registry().end())
      _entries[type->first] = {&type->second, type->second.Load(value)};
}

void to_json(Json& saved, const FeatureStates& states) {
  // An empty object lacks every state, so all of them are written, even those that equal their
  // defaults.
  saved = FeatureStates().UpdateFrom(states);
}

}  // namespace Server
