/*
 * Holds the parts of a component that need SceneTree, the console or the host's path, with the
 * enabled flag open to reflection by field and by handler.
 */
#include "engine/scene/Component.h"

#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneTree.h"

namespace Engine {

TYPE(Component, Object) {
  Field("enabled", &Component::_isEnabled);
  Handler("SetEnabled", &Component::SetEnabled);
}

std::string Component::ScenePath() const {
  return _host == nullptr ? std::string() : _host->ScenePath();
}

void Component::SetEnabled(bool isEnabled) {
  if (_isEnabled == isEnabled) return;
  _isEnabled = isEnabled;
  // The flag is stored before the refresh; without a host it is only stored, and SceneObject::Add
  // refreshes later.
  if (_host != nullptr) SceneTree::Refresh(*this);
}

void Component::NotifyFieldsChanged() {
  try {
    OnFieldsChanged();
  } catch (...) {
    Console::WriteException(ShortTypeName(typeid(*this)));
  }
}

// The base versions run once and take the component off the update lists.
void Component::Update() {
  _hasUpdate = false;
}
void Component::LateUpdate() {
  _hasLateUpdate = false;
}

}  // namespace Engine
