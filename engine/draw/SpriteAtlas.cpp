/*
 * Builds an atlas of named sprites from a JSON description and its page pictures. Load supplies
 * the file's text, a page loader and error logging, and Read does the rest. Read first collects
 * page names, scale and entries, and creates sprites only after the whole text has been read, so
 * the order of the keys in the JSON does not matter.
 */
#include "engine/draw/SpriteAtlas.h"

#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "engine/base/Console.h"
#include "engine/base/Json.h"

namespace Engine {

namespace {

// One sprite as described in the JSON, not yet checked against its page. The defaults stand for
// members that are left out.
struct AtlasEntry {
  std::size_t Page = 0;
  Rect Area;
  Border Edges;
  Vector2 Pivot{0.5f, 0.5f};
};

template <std::size_t N>
void ReadNumbers(JsonReader& value, float* const (&targets)[N]) {
  std::size_t next = 0;
  value.ReadArray([&](JsonReader& item) {
    const auto number = static_cast<float>(item.ReadNumber());
    // Surplus numbers are counted but not stored, so a list that is too long reaches the check
    // below without writing past the targets.
    if (next < N) *targets[next] = number;
    ++next;
  });
  if (next != N) throw JsonError("needs " + std::to_string(N) + " numbers");
}

AtlasEntry ReadEntry(JsonReader& value) {
  AtlasEntry entry;
  // The pointers lead into `entry`, so the map must not outlive it.
  const std::map<std::string_view, float*> numbers = {
      {"x", &entry.Area.X}, {"y", &entry.Area.Y}, {"w", &entry.Area.Width}, {"h", &entry.Area.Height}};
  value.ReadObject([&](std::string_view key, JsonReader& member) {
    if (const auto found = numbers.find(key); found != numbers.end()) {
      *found->second = static_cast<float>(member.ReadNumber());
    } else if (key == "page") {
      entry.Page = member.ReadUnsigned();
    } else if (key == "border") {
      ReadNumbers(member, {&entry.Edges.Left, &entry.Edges.Top, &entry.Edges.Right, &entry.Edges.Bottom});
    } else if (key == "pivot") {
      ReadNumbers(member, {&entry.Pivot.X, &entry.Pivot.Y});
    }
  });
  return entry;
}

}  // namespace

std::shared_ptr<SpriteAtlas> SpriteAtlas::Load(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("cannot read sprite atlas " + path);
  const std::string json{std::istreambuf_iterator<char>(file), {}};
  const std::filesystem::path folder = std::filesystem::path(path).parent_path();
  // Page names are relative to the folder of the JSON file.
  return Read(
      path, json, [&](const std::string& name) { return Texture::FromFile((folder / name).string()); },
      [](const std::string& error) { Console::Write(LogType::Error, error); });
}

std::shared_ptr<SpriteAtlas> SpriteAtlas::Read(const std::string& path, std::string_view json,
                                               FunctionRef<std::shared_ptr<Texture>(const std::string& name)> loadPage,
                                               FunctionRef<void(const std::string& error)> onError) {
  std::vector<std::string> pageNames;
  std::map<std::string, AtlasEntry> entries;
  float scale = 1;
  const bool isRead = ReadJsonText(
      json,
      [&](JsonReader& root) {
        root.ReadObject([&](std::string_view key, JsonReader& value) {
          if (key == "pages") {
            value.ReadArray([&](JsonReader& page) { pageNames.emplace_back(page.ReadText()); });
          } else if (key == "scale") {
            scale = static_cast<float>(value.ReadNumber());
          } else if (key == "sprites") {
            // If a name occurs twice, the later entry replaces the earlier one.
            value.ReadObject(
                [&](std::string_view name, JsonReader& sprite) { entries[std::string(name)] = ReadEntry(sprite); });
          }
        });
      },
      [&](std::string_view message, std::string_view where) {
        onError(path + ": " + std::string(where) + ": " + std::string(message));
      });
  if (!isRead || pageNames.empty()) throw std::runtime_error("sprite atlas " + path + " lists no pages");
  // Written as a negation so that NaN is refused too. Sprites divide by the scale.
  if (!(scale > 0)) throw std::runtime_error("sprite atlas " + path + " has a scale of 0 or less");

  const auto atlas = std::make_shared<SpriteAtlas>();
  // "ui/icons.json" gives the name "icons".
  atlas->_name = std::filesystem::path(path).stem().string();
  std::vector<std::shared_ptr<Texture>> pages;
  // Keeps the order of the list, because entries refer to pages by index. An exception from the
  // loader ends the whole read.
  for (const std::string& name : pageNames) pages.push_back(loadPage(name));
  for (auto& [name, entry] : entries) {
    // The index is tested first, because the later conditions use it to look up the page. On a
    // page 64 pixels wide, an area with X 60 and width 8 would end at 68 and is refused.
    const bool fits =
        entry.Page < pages.size() && !entry.Area.IsEmpty() &&
        Rect{0, 0, static_cast<float>(pages[entry.Page]->Width()), static_cast<float>(pages[entry.Page]->Height())}
            .Contains(entry.Area);
    if (!fits) {
      onError(path + ": sprite \"" + name + "\" is outside its page");
      continue;
    }
    atlas->_sprites[name] =
        std::make_shared<Sprite>(name, pages[entry.Page], entry.Area, entry.Edges, entry.Pivot, scale);
  }
  return atlas;
}

std::shared_ptr<Sprite> SpriteAtlas::Find(std::string_view name) const {
  // The map's std::less<> allows a lookup by string_view without building a string.
  const auto found = _sprites.find(name);
  return found == _sprites.end() ? nullptr : found->second;
}

}  // namespace Engine
