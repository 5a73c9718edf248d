/*
 * Reads settings files from the content folder and shares the resulting objects through a cache.
 * The typed Load in the header passes a reader function for its class; the untyped one here finds
 * the file, runs that function and stores the result. UnloadUnused later drops what nobody else
 * holds.
 */
#include "engine/app/Resources.h"

#include <map>
#include <string>
#include <typeindex>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/base/File.h"

namespace Engine {
namespace {

using Key = std::pair<std::string, std::type_index>;

// The type is part of the key because the typed Load casts the void pointer back without a check.
// One path loaded as two classes gives two separate entries.
std::map<Key, std::shared_ptr<void>>& LoadedResources() {
  static auto& loaded = *new std::map<Key, std::shared_ptr<void>>;
  return loaded;
}

}  // namespace

std::shared_ptr<void> Resources::Load(std::string_view path, const std::type_info& type, Reader read) {
  const Key key(path, type);
  if (auto found = LoadedResources().find(key); found != LoadedResources().end()) return found->second;

  const std::filesystem::path file = Application::ContentFolder() / "settings" / (std::string(path) + ".json");
  const std::optional<std::string> text = ReadFile(file);
  // A missing file is not cached, so the next call looks for it again.
  if (!text) return nullptr;
  std::shared_ptr<void> asset;
  ReadJsonText(
      *text, [&](JsonReader& reader) { asset = read(&reader); },
      [&](std::string_view message, std::string_view where) {
        Console::Write(LogType::Error, file.string() + ": " + std::string(message) + " at " + std::string(where));
      });
  // If parsing ended before the reader function produced an object, a null reader yields one with
  // default values. It is cached too, so the file is not parsed again on each call.
  if (!asset) asset = read(nullptr);
  LoadedResources().emplace(key, asset);
  return asset;
}

void Resources::UnloadUnused() {
  std::erase_if(LoadedResources(), [](const auto& entry) { return entry.second.use_count() == 1; });
}

}  // namespace Engine
