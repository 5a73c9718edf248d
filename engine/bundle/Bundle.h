#pragma once

#include <atomic>
#include <cstddef>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Object.h"

namespace Engine {

class BundleContent;

// An opened bundle: a ZIP archive of templates, data assets and pictures, with the atlas, clips and effects that they
// use. See content/README.md for the layout.
//
// An asset is a SceneObject (an inactive prototype, only for cloning), a DataAsset, a Texture, a Sprite or a
// SpriteAtlas. It stays valid for as long as it is held, and a clone keeps everything it needs alive by itself.
class Bundle {
 public:
  static constexpr std::size_t MaxBytes = 64 << 20;  // for the archive, and for all its entries unpacked

  // Unpacks the archive and decodes its pictures, so call it on a background thread. `name` identifies the bundle in
  // errors. Throws std::runtime_error if the archive is damaged or exceeds a limit.
  static std::shared_ptr<Bundle> Open(std::string name, std::string_view archive);

  // Reads and opens a file. The bundle is named after it.
  static std::shared_ptr<Bundle> OpenFile(const std::filesystem::path& file);

  explicit Bundle(std::shared_ptr<BundleContent> content) : _content(std::move(content)) {}

  bool IsOpen() const { return _isOpen; }  // thread-safe

  // The rest is for the main thread only. Loading throws std::runtime_error if a template or data asset has errors.

  // Returns null if there is no such asset or the bundle is closed.
  std::shared_ptr<Object> LoadAsset(std::string_view name);
  // Returns the assets ordered by name.
  std::vector<std::shared_ptr<Object>> LoadAllAssets();
  // Closes the bundle. With `unloadAllLoadedObjects` its prototypes are also emptied, even those that are still held.
  void Unload(bool unloadAllLoadedObjects);

  // Returns the name of a bundle's asset.
  static std::string NameOf(const Object& asset);
  // Builds everything in the folder's bundles and returns the errors, including missing styles, clips and sounds.
  static std::vector<std::string> CheckFolder(const std::filesystem::path& folder);

 private:
  std::shared_ptr<BundleContent> _content;
  std::atomic<bool> _isOpen{true};
};

}  // namespace Engine
