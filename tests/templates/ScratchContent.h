#pragma once

#include <filesystem>
#include <fstream>
#include <string>

#include "engine/app/Application.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {

// Uses the game's pictures and theme with templates that the test writes. Leaves out the bundles, which every check
// opens.
class ScratchContent {
 public:
  ScratchContent() {
    Application::Start({.DataFolder = _folder / "data"});
    std::filesystem::create_directories(_folder / "content/templates");
    for (const auto& entry : std::filesystem::directory_iterator(Application::ContentFolder())) {
      const std::filesystem::path name = entry.path().filename();
      if (name != "templates" && name != "assets")
        std::filesystem::create_symlink(absolute(entry.path()), _folder / "content" / name);
    }
    Application::Start({.DataFolder = _folder / "data", .ContentFolder = _folder / "content"});
    Theme::Load(Application::ContentFolder() / "theme.json");
  }

  // Returns the errors that the template check finds in a template, one a line.
  std::string Check(const std::string& text) const {
    const std::size_t start = text.find('"') + 1;
    const auto file = _folder / ("content/templates/" + text.substr(start, text.find('"', start) - start) + ".xml");
    std::ofstream(file) << text;
    std::string all;
    for (const std::string& error : Templates::Check()) all += error + "\n";
    std::filesystem::remove(file);
    return all;
  }

 private:
  const TemporaryFolder _folder;
};

}  // namespace Engine
