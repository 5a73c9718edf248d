/*
 * Gives static data tests two loadable groups, a keyed map and a settings container, and one
 * folder that holds both the shipped package and the installed files. Ship fills the package side
 * and its listing, Store writes an installed file directly, and Stored reads one back for
 * comparison.
 */
#pragma once

#include <filesystem>
#include <fstream>

#include "engine/app/Application.h"
#include "engine/app/Preferences.h"
#include "framework/staticdata/LazyContainer.h"
#include "framework/staticdata/LazyMap.h"
#include "framework/staticdata/Storage.h"
#include "tests/framework/staticdata/RunnerFixture.h"

namespace Halvik {

struct Hat : Bridge {
  std::uint64_t Id = 0;
  Primitive<std::string> Name;
  Primitive<std::int32_t> Price;

  void SetKey(std::uint64_t key) { Id = key; }
};

class Hats : public LazyMap<std::uint64_t, Hat> {
 public:
  using LazyMap::LazyMap;

  // Both references are bound while the map is constructed, so the indexes exist before the first
  // line is parsed.
  IndexData<std::uint64_t, std::int32_t>& Quality = AddIndex<std::int32_t>("QualityIndex");
  IndexData<std::uint64_t, std::string>& Tag = AddIndex<std::string>("TagIndex");
};

class HatSettings : public LazyContainer {
 public:
  using LazyContainer::LazyContainer;

  LazyObject<std::int32_t> Limit{*this, "limit"};
  LazyObject<std::string> Title{*this, "title"};
  LazyObject<Hat> Default{*this, "default"};
};

class HatData : public Data::StaticData {
 public:
  const std::shared_ptr<Halvik::Hats> Hats = std::make_shared<Halvik::Hats>("hats");
  const std::shared_ptr<HatSettings> Settings = std::make_shared<HatSettings>("hat_settings");

 protected:
  Groups CacheEntries() override { return {Hats, Settings}; }
};

// Provides a content folder in which tests create the shipped files.
class StaticDataTest : public RunnerTest {
 protected:
  StaticDataTest() {
    // The package lies inside the data folder, so a shipped file and its installed copy differ
    // only by the "package/" prefix.
    Application::Start({.DataFolder = Folder.Path(), .ContentFolder = Folder / "package"});
    // The installed version is kept in Preferences; clearing them makes each test begin without an
    // installation.
    Preferences::DeleteAll();
  }

  static void Write(const std::string& path, std::string_view text) {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path) << text;
  }
  void Ship(const std::string& group, std::string_view text) {
    const std::string name = "halvik/static_data/" + group + ".txt";
    Write(Folder / "package/" + name, text);
    // The listing only grows: shipping a group twice overwrites its file but lists its name twice.
    _listing += name + "\r\n";
    Write(Folder / "package/included_static_data.txt", _listing);
  }
  void Store(const std::string& group, std::string_view text) { Write(PathOf(group), text); }
  // Returns an empty string for a missing file, which tests use to check for absence.
  std::string Stored(const std::string& group) const {
    std::ifstream file(PathOf(group));
    return {std::istreambuf_iterator<char>(file), {}};
  }
  std::string PathOf(const std::string& group) const { return Folder / "halvik/static_data/" + group + ".txt"; }

 private:
  std::string _listing;
};

}  // namespace Halvik
