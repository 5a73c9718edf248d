/*
 * Finds sprites and textures by name, first in bundles and then in the pictures folders. Atlases
 * are loaded on demand and cached by name until the content folders change or UnloadUnused drops
 * them. Find logs an unknown name and may return a placeholder, whereas the ParseText functions
 * report failure to their caller.
 */
#include "engine/ui/Sprites.h"

#include <filesystem>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Suggest.h"
#include "engine/bundle/BundleLookup.h"
#include "engine/draw/MissingPicture.h"

namespace Engine {
namespace {

bool arePlaceholdersShown = true;

using Atlases = std::map<std::string, std::shared_ptr<SpriteAtlas>, std::less<>>;

std::vector<std::filesystem::path> Folders() {
  std::vector<std::filesystem::path> folders = Application::ContentFolders();
  for (auto& folder : folders) folder /= "pictures";
  return folders;
}

// Returns an empty path if no content folder has the file.
std::filesystem::path FindFile(const std::string& name) {
  // The first folder with the file wins, so the order of the content folders sets their priority.
  for (const auto& folder : Folders()) {
    if (std::filesystem::exists(folder / name)) return folder / name;
  }
  return {};
}

// Each access compares the folders, so no atlas from an earlier set is returned. A null entry
// records that an atlas was not found or could not be loaded.
Atlases& LoadedAtlases() {
  static auto& loaded = *new Atlases;
  static auto& from = *new std::vector<std::filesystem::path>;
  if (auto now = Folders(); now != from) {  // the content folders changed
    loaded.clear();
    from = std::move(now);
  }
  return loaded;
}

// Tries the cached atlases first, then loads others from disk one at a time until one has the
// name. A name without an atlas can therefore load many files.
std::shared_ptr<Sprite> FindAnywhere(std::string_view name) {
  for (const auto& [atlasName, atlas] : LoadedAtlases()) {
    if (auto sprite = atlas == nullptr ? nullptr : atlas->Find(name)) return sprite;
  }
  for (const auto& folder : Folders()) {
    std::error_code ignored;
    // With the error code, a folder that doesn't exist gives an empty range and no exception.
    for (const auto& file : std::filesystem::directory_iterator(folder, ignored)) {
      if (file.path().extension() != ".json" || LoadedAtlases().contains(file.path().stem().string())) continue;
      const auto atlas = Sprites::FindAtlas(file.path().stem().string());
      if (auto sprite = atlas == nullptr ? nullptr : atlas->Find(name)) return sprite;
    }
  }
  return nullptr;
}

std::shared_ptr<Sprite> Search(std::string_view name) {
  if (auto sprite = BundleLookup::FindSprite(name)) return sprite;
  // Splits at the first slash: "menu/icons/star" looks for "icons/star" in the atlas "menu".
  const std::size_t slash = name.find('/');
  if (slash == std::string_view::npos) return FindAnywhere(name);
  const auto atlas = Sprites::FindAtlas(name.substr(0, slash));
  return atlas == nullptr ? nullptr : atlas->Find(name.substr(slash + 1));
}

}  // namespace

std::shared_ptr<SpriteAtlas> Sprites::FindAtlas(std::string_view name) {
  if (const auto found = LoadedAtlases().find(name); found != LoadedAtlases().end()) return found->second;
  std::shared_ptr<SpriteAtlas> atlas;
  if (const std::filesystem::path file = FindFile(std::string(name) + ".json"); !file.empty()) {
    try {
      atlas = SpriteAtlas::Load(file.string());
    } catch (const std::exception& error) {
      Console::Write(LogType::Error, error.what());
    }
  }
  // Failures are stored as null too, so a broken file is read and reported once and not on each
  // lookup.
  return LoadedAtlases().emplace(name, atlas).first->second;
}

std::shared_ptr<Sprite> Sprites::Find(std::string_view name) {
  auto sprite = Search(name);
  if (sprite != nullptr) return sprite;
  Console::Write(LogType::Error, "there is no picture \"" + std::string(name) + "\"" + SuggestFor(name));
  return Placeholder();
}

std::string Sprites::SuggestFor(std::string_view wrongName) {
  const std::size_t slash = wrongName.find('/');
  const auto atlas = slash == std::string_view::npos ? nullptr : FindAtlas(wrongName.substr(0, slash));
  // Suggestions need an atlas to choose from, so a name without a slash or with an unknown atlas
  // gets none.
  if (atlas == nullptr) return "";
  std::vector<std::string> names;
  for (const auto& [name, sprite] : atlas->Sprites())
    names.push_back(std::string(wrongName.substr(0, slash + 1)) + name);
  return Suggest(wrongName, {names.begin(), names.end()});
}

std::shared_ptr<Sprite> Sprites::Placeholder() {
  // Built on the first call and then shared, even if placeholders are switched off at that moment.
  static const auto sprite = std::make_shared<Sprite>(std::make_shared<Texture>(MissingPicture(64, 64)));
  return arePlaceholdersShown ? sprite : nullptr;
}

void Sprites::ShowPlaceholders(bool areShown) {
  arePlaceholdersShown = areShown;
}

void Sprites::UnloadUnused() {
  std::erase_if(LoadedAtlases(), [](const auto& entry) {
    const auto& atlas = entry.second;
    // A count of 1 means that only the cache holds the atlas and only the atlas holds the sprite.
    // One sprite in use elsewhere keeps the whole atlas. Null entries have a count of 0, so they
    // stay and are not dereferenced.
    return atlas.use_count() == 1 &&
           std::ranges::all_of(atlas->Sprites(), [](const auto& sprite) { return sprite.second.use_count() == 1; });
  });
}

bool ParseText(std::string_view text, std::shared_ptr<Texture>& value) {
  std::shared_ptr<Texture> texture = BundleLookup::FindTexture(text);
  if (texture == nullptr && !text.empty()) {
    const std::filesystem::path file = FindFile(std::string(text) + ".png");
    // Returns before value is assigned, so a failed parse leaves it as it was.
    if (file.empty()) return false;
    texture = Texture::FromFile(file.string());
  }
  value = std::move(texture);
  return true;
}
std::string WriteText(const std::shared_ptr<Texture>& value) {
  // Drops folder and extension: "pictures/star.png" is written as "star", to which ParseText adds
  // ".png" again.
  return value == nullptr ? std::string() : std::filesystem::path(value->Name()).stem().string();
}

bool ParseText(std::string_view text, std::shared_ptr<Sprite>& value) {
  // Uses Search and not Find, so an unknown name gives false without a log entry or placeholder.
  // Empty text succeeds and sets null, matching what WriteText writes for null.
  auto sprite = text.empty() ? nullptr : Search(text);
  if (sprite == nullptr && !text.empty()) return false;
  value = std::move(sprite);
  return true;
}

std::string WriteText(const std::shared_ptr<Sprite>& value) {
  return value == nullptr ? std::string() : value->Name();
}

}  // namespace Engine
