#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include <nlohmann/json.hpp>

// Compiled once, in Json.cpp.
extern template class nlohmann::basic_json<>;
extern template class std::vector<nlohmann::json>;
extern template class std::map<std::string, nlohmann::json, std::less<>>;

namespace Server {

using Json = nlohmann::json;
using Int = std::int64_t;

// Converts a map to the form that clients expect: an object with the ids as keys.
template <class Value, class ToView = std::identity>
Json ObjectById(const std::map<Int, Value>& values, ToView toView = {}) {
  Json object = Json::object();
  for (const auto& [id, value] : values) object[std::to_string(id)] = std::invoke(toView, value);
  return object;
}

}  // namespace Server
