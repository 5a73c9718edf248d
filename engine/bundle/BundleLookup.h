#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

class BundleContent;
class SceneObject;
class Sprite;
class TemplateFile;
class Texture;
class Type;
struct AnimationController;
struct ParticleSettings;

// While it exists, names are looked up in this bundle first. Null stands for no bundle. Main thread only.
class BundleScope {
 public:
  explicit BundleScope(BundleContent* content);
  ~BundleScope();
  BundleScope(const BundleScope&) = delete;
  BundleScope& operator=(const BundleScope&) = delete;

 private:
  BundleContent* _outer;
};

// Finds content in bundles, for the engine's lookups by name. A plain name is searched in the bundle of the current
// scope. A bound name, such as "@7/open", identifies its bundle and works anywhere. All return null if the name is not
// in a bundle. Main thread only.
class BundleLookup {
 public:
  static std::shared_ptr<Sprite> FindSprite(std::string_view name);
  static std::shared_ptr<Texture> FindTexture(std::string_view name);
  static std::shared_ptr<const AnimationController> FindController(std::string_view name);
  static std::shared_ptr<ParticleSettings> FindEffect(std::string_view name);
  static TemplateFile* FindTemplateFile(std::string_view name);
  static SceneObject* FindTemplate(std::string_view name);

  // Animators and particle effects look up their content later, outside the scope. Returns the bound name if the field
  // is one of theirs and the current bundle has that content, otherwise `text`.
  static std::string Bind(const Type& type, std::string_view field, std::string text);
};

}  // namespace Engine
