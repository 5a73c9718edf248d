#pragma once

#include <cstddef>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Halvik {

namespace Detail {

// Returns an empty string if no enumerator has this value.
template <auto Value>
consteval std::string_view EnumeratorName() {
  // "... [Value = Halvik::ListState::Rows]", or "... [Value = (Halvik::ListState)4]" without an enumerator
  std::string_view text = __PRETTY_FUNCTION__;
  text = text.substr(text.find("Value = ") + 8);
  if (text.starts_with('(')) return {};
  text.remove_suffix(1);
  return text.substr(text.rfind(':') + 1);
}

template <class E, std::size_t Next = 0>
void AddStateNames(std::vector<std::string_view>& names) {
  constexpr std::string_view name = EnumeratorName<static_cast<E>(Next)>();
  if constexpr (!name.empty()) {
    names.push_back(name);
    AddStateNames<E, Next + 1>(names);
  }
}

}  // namespace Detail

// A rule for the template check: the switch in this field takes the values of an enumeration, so that its list of
// objects needs an entry for each. Declare it next to the class table:
//
//   static const SwitchStates friendsStates(typeid(FriendsPanel), "_listState", StatesOf<ListState>());
class SwitchStates {
 public:
  SwitchStates(const std::type_info& type, std::string_view field, std::vector<std::string_view> names);
};

// The names of the values 0, 1, 2 and so on.
template <class E>
std::vector<std::string_view> StatesOf() {
  std::vector<std::string_view> names;
  Detail::AddStateNames<E>(names);
  return names;
}

}  // namespace Halvik
