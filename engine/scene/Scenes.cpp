/*
 * Keeps scene builders by name and turns a name into a root object in the tree. Add creates an
 * inactive root, lets Build fill it, records it in Loaded and then activates it; Open does the
 * same while replacing the old roots. Find reads Loaded and filters out roots already marked as
 * destroyed.
 */
#include "engine/scene/Scenes.h"

#include <map>
#include <stdexcept>

#include "engine/scene/SceneTree.h"

namespace Engine {
namespace {

struct KnownScenes {
  std::map<std::string, Scenes::Builder, std::less<>> Builders;
  std::function<bool(std::string_view, SceneObject&)> Fallback;
  std::map<std::string, Ref<SceneObject>, std::less<>> Loaded;
};

KnownScenes& AllScenes() {
  static KnownScenes& known =
      *new KnownScenes;  // never destroyed, since static objects also register and unload scenes
  return known;
}

bool Build(std::string_view name, SceneObject& root) {
  auto found = AllScenes().Builders.find(name);
  // A registered builder takes precedence; the fallback is asked only about other names, and
  // without one the result is false.
  if (found == AllScenes().Builders.end()) return AllScenes().Fallback && AllScenes().Fallback(name, root);
  found->second(root);
  return true;
}

}  // namespace

void Scenes::Register(std::string name, Builder builder) {
  AllScenes().Builders.insert_or_assign(std::move(name), std::move(builder));
}

bool Scenes::IsRegistered(std::string_view name) {
  return AllScenes().Builders.contains(name);
}

void Scenes::SetFallback(std::function<bool(std::string_view, SceneObject&)> builder) {
  AllScenes().Fallback = std::move(builder);
}

SceneObject& Scenes::Add(std::string_view name) {
  if (SceneObject* loaded = Find(name)) return *loaded;
  SceneObject& root = SceneObject::Create(std::string(name), nullptr, false);
  try {
    if (!Build(name, root)) throw std::runtime_error("there is no scene \"" + std::string(name) + "\"");
  } catch (...) {
    root.Destroy();
    throw;
  }
  // Recorded only after a successful build, but before activation, so hooks that run on waking can
  // already find the scene. Overwrites a leftover entry of an unloaded scene.
  AllScenes().Loaded.insert_or_assign(std::string(name), &root);
  root.SetActive(true);
  return root;
}

SceneObject& Scenes::Open(std::string_view name) {
  // Collect the old roots first, so that reopening a scene replaces it.
  std::vector<Ref<SceneObject>> old;
  for (const auto& root : SceneTree::Roots()) {
    if (!root->IsKeptAlive()) old.emplace_back(root.get());
  }
  // With Loaded emptied, Add builds a new root even for a name that is already loaded. If that
  // fails, the old entries return and the old roots remain.
  auto loaded = std::exchange(AllScenes().Loaded, {});
  try {
    SceneObject& root = Add(name);
    for (const auto& object : old) {
      if (object) object->Destroy();
    }
    return root;
  } catch (...) {
    AllScenes().Loaded = std::move(loaded);
    throw;
  }
}

bool Scenes::Unload(std::string_view name) {
  SceneObject* root = Find(name);
  if (root == nullptr) return false;
  root->Destroy();
  return true;
}

SceneObject* Scenes::Find(std::string_view name) {
  auto found = AllScenes().Loaded.find(name);
  SceneObject* root = found == AllScenes().Loaded.end() ? nullptr : found->second.Get();
  return root == nullptr || root->IsDestroyed() ? nullptr : root;
}

}  // namespace Engine
