#pragma once

#include <memory>

#include "engine/base/Namespaces.h"

namespace Engine {

class Collider;

// Finds out which colliders touch and tells them. All contacts that end are reported before those that begin. Those
// that begin are reported in the order in which they were made, and then, like those that end, in the order in which
// the colliders were added.
class ContactWorld {
 public:
  ContactWorld();
  ~ContactWorld();

  void Add(Collider& collider);
  // The contacts of a removed collider end at the next update.
  void Remove(Collider& collider);

  void Update();

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace Engine
