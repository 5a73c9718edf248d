/*
 * Passes a key to the current thread's handler, unless the class or one of its bases is exempt.
 */
#include "engine/base/UndeclaredKeys.h"

#include <set>
#include <typeindex>
#include <utility>

#include "engine/base/Type.h"

namespace Engine {

namespace {

thread_local UndeclaredKeys::Handler currentHandler = nullptr;

// Created at the first call and never destroyed, so static initializers in other files can use it
// in any order.
std::set<std::type_index>& AllowedClasses() {
  static auto& classes = *new std::set<std::type_index>;
  return classes;
}

}  // namespace

// Scopes nest: each one restores the handler it replaced, so they must end in reverse order.
UndeclaredKeys::Scope::Scope(Handler onKey) : _outer(std::exchange(currentHandler, onKey)) {}

UndeclaredKeys::Scope::~Scope() {
  currentHandler = _outer;
}

void UndeclaredKeys::Allow(const std::type_info& type) {
  AllowedClasses().insert(type);
}

void UndeclaredKeys::OnKey(const Type& type, std::string_view key) {
  if (currentHandler == nullptr) return;
  for (const Type* at = &type; at != nullptr; at = at->Base) {
    if (AllowedClasses().contains(*at->Id)) return;
  }
  currentHandler(type, key);
}

}  // namespace Engine
