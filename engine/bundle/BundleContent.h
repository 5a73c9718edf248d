#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/bundle/BundleArchive.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class DataAsset;
class Sprite;
class SpriteAtlas;
class TemplateBuilder;
class TemplateFile;
class Texture;
struct AnimationController;
struct ParticleSettings;

// What a bundle holds. Shared by the open bundle, its loaded templates and data assets, and the clones of its
// templates. It can be created and destroyed on any thread; everything else is for the main thread.
class BundleContent : public std::enable_shared_from_this<BundleContent> {
 public:
  // Decodes the pictures and parses the XML files. Throws std::runtime_error if they are damaged or exceed a limit.
  BundleContent(std::string name, BundleEntries entries);
  ~BundleContent();

  const std::set<std::string, std::less<>>& AssetNames() const { return _assetNames; }
  // Returns the assets of this name: a picture is both a sprite and a texture. Throws if the bundle has errors.
  std::vector<std::shared_ptr<Object>> Load(std::string_view name);
  // Builds everything and returns the errors.
  std::vector<std::string> Check();
  void EmptyPrototypes();

  // These return null if the bundle has no such content. Building needs a BundleScope of this bundle.
  std::shared_ptr<Sprite> FindSprite(std::string_view name);
  std::shared_ptr<Texture> FindTexture(std::string_view name);
  std::shared_ptr<const AnimationController> FindController(std::string_view name);
  std::shared_ptr<ParticleSettings> FindEffect(std::string_view name);
  TemplateFile* FindTemplateFile(std::string_view name);
  SceneObject* FindTemplate(std::string_view name);

  std::string BoundName(std::string_view name);
  // If `name` is bound to a bundle that is still alive, removes the prefix and returns the bundle.
  static std::shared_ptr<BundleContent> TakeOwner(std::string_view& name);
  // Destroys the prototypes of bundles that were released on a background thread.
  static void UnloadUnused();

 private:
  template <class T>
  using ByName = std::map<std::string, T, std::less<>>;

  void AddEntry(const std::string& path, const BundleEntries& entries);
  void AddXml(const std::string& path, const std::string& text, bool isAsset);
  std::shared_ptr<Texture> Decode(const std::string& path, const BundleEntries& entries);
  void CheckExpansion();

  DataAsset* FindDataAsset(std::string_view name);
  void Finish(TemplateBuilder& builder) const;
  std::vector<std::string> Errors();
  SceneObject& Prototypes();

  const std::string _name;
  std::set<std::string, std::less<>> _assetNames;
  std::int64_t _pixelCount = 0;

  ByName<std::shared_ptr<Sprite>> _pictures;
  ByName<std::shared_ptr<Texture>> _textures;
  ByName<std::shared_ptr<SpriteAtlas>> _atlases;
  ByName<std::unique_ptr<TemplateFile>> _templateFiles;
  ByName<std::unique_ptr<TemplateFile>> _dataFiles;
  ByName<std::string> _controllerTexts;
  ByName<std::string> _effectTexts;

  // Built on first use.
  ByName<Ref<SceneObject>> _templates;
  ByName<std::unique_ptr<DataAsset>> _dataAssets;
  ByName<std::shared_ptr<const AnimationController>> _controllers;
  ByName<std::shared_ptr<ParticleSettings>> _effects;
  Ref<SceneObject> _prototypes;  // the parent of the prototypes; its instance id identifies the bundle in bound names
  std::vector<std::string> _errors;
  bool _isChecking = false;
};

}  // namespace Engine
