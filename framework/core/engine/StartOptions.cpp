/*
 * Keeps the options in one map for the whole process, which Set fills and Get reads without a
 * lock.
 */
#include "framework/core/engine/StartOptions.h"

#include <map>

namespace Halvik {

namespace {

auto& Given() {
  // Never deleted, so options can still be read while static objects are destroyed at exit.
  static auto& given = *new std::map<std::string, std::string, std::less<>>;
  return given;
}

}  // namespace

void StartOptions::Set(std::string name, std::string value) {
  Given().insert_or_assign(std::move(name), std::move(value));
}

const std::string& StartOptions::Get(std::string_view name) {
  // Static because a reference to it is returned.
  static const std::string none;
  const auto found = Given().find(name);
  return found == Given().end() ? none : found->second;
}

}  // namespace Halvik
