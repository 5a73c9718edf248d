/*
 * Opens asset archives, loads their objects by name and checks whole folders of archives. Opening
 * unpacks the archive into a shared content object, which serves the load calls until Unload
 * releases it. After that, loading returns null or an empty list.
 */
#include "engine/bundle/Bundle.h"

#include <set>
#include <stdexcept>

#include "engine/base/File.h"
#include "engine/bundle/BundleContent.h"
#include "engine/bundle/DataAsset.h"
#include "engine/draw/SpriteAtlas.h"

namespace Engine {

std::shared_ptr<Bundle> Bundle::Open(std::string name, std::string_view archive) {
  return std::make_shared<Bundle>(std::make_shared<BundleContent>(std::move(name), UnpackBundle(archive)));
}

std::shared_ptr<Bundle> Bundle::OpenFile(const std::filesystem::path& file) {
  // The size is tested before the file is read into memory. For a missing file, file_size throws.
  if (std::filesystem::file_size(file) > MaxBytes) throw std::runtime_error("the archive is too large");
  return Open(file.filename().string(), ReadFile(file).value_or(""));
}

std::shared_ptr<Object> Bundle::LoadAsset(std::string_view name) {
  if (!_isOpen) return nullptr;
  const std::vector<std::shared_ptr<Object>> assets = _content->Load(name);
  // One name can stand for several objects; this returns the first, while LoadAllAssets returns
  // them all.
  return assets.empty() ? nullptr : assets.front();
}

std::vector<std::shared_ptr<Object>> Bundle::LoadAllAssets() {
  std::vector<std::shared_ptr<Object>> all;
  if (!_isOpen) return all;
  for (const std::string& name : _content->AssetNames()) {
    for (auto& asset : _content->Load(name)) all.push_back(std::move(asset));
  }
  return all;
}

void Bundle::Unload(bool unloadAllLoadedObjects) {
  // The exchange lets only the first call go on, so a second Unload does not touch the released
  // content.
  if (!_isOpen.exchange(false)) return;
  // This needs the content, so it has to come before the pointer is cleared.
  if (unloadAllLoadedObjects) _content->EmptyPrototypes();
  _content = nullptr;
}

// Tries the known asset types in turn. Any other object gets an empty name.
std::string Bundle::NameOf(const Object& asset) {
  if (const auto* object = dynamic_cast<const SceneObject*>(&asset)) return object->Name();
  if (const auto* data = dynamic_cast<const DataAsset*>(&asset)) return data->Name();
  if (const auto* sprite = dynamic_cast<const Sprite*>(&asset)) return sprite->Name();
  if (const auto* texture = dynamic_cast<const Texture*>(&asset)) return texture->Name();
  if (const auto* atlas = dynamic_cast<const SpriteAtlas*>(&asset)) return atlas->Name();
  return {};
}

std::vector<std::string> Bundle::CheckFolder(const std::filesystem::path& folder) {
  // The set sorts the paths, because a directory is listed in no particular order. The errors then
  // come in a stable order.
  std::set<std::filesystem::path> files;
  std::error_code isMissing;
  // With the error code, a missing folder gives an empty listing instead of an exception, and so
  // no errors.
  for (const auto& entry : std::filesystem::directory_iterator(folder, isMissing)) {
    if (entry.path().extension() == ".bundle") files.insert(entry.path());
  }
  std::vector<std::string> errors;
  for (const std::filesystem::path& file : files) {
    try {
      for (std::string& error : OpenFile(file)->_content->Check()) errors.push_back(std::move(error));
    } catch (const std::exception& error) {
      // An archive that cannot be opened becomes one entry in the list, and the check goes on with
      // the next file.
      errors.push_back(file.filename().string() + ": " + error.what());
    }
  }
  return errors;
}

}  // namespace Engine
