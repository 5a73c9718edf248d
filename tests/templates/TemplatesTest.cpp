#include <filesystem>
#include <fstream>

#include "engine/app/Application.h"
#include "engine/base/Type.h"
#include "engine/template/NewTemplate.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {
namespace {

TEST(ContentTemplates, AllBundledTemplatesAreValid) {
  const TemporaryFolder folder;
  Application::Start({.DataFolder = folder});
  Theme::Load(Application::ContentFolder() / "theme.json");  // templates use its colour names
  std::string all;
  for (const std::string& error : Templates::Check()) all += error + "\n";
  EXPECT_EQ(all, "");
}

// Uses the game's pictures and theme with templates that the test writes. Leaves out the bundles, which every check
// opens.
class ScratchTemplates : public testing::Test {
 protected:
  ScratchTemplates() {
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
  ~ScratchTemplates() override { Templates::Forget(); }

  std::string Check(const std::string& text) const {
    const std::size_t start = text.find('"') + 1;
    const auto file = _folder / ("content/templates/" + text.substr(start, text.find('"', start) - start) + ".xml");
    std::ofstream(file) << text;
    std::string all;
    for (const std::string& error : Templates::Check()) all += error.substr(error.find(' ') + 1) + "\n";
    std::filesystem::remove(file);
    return all;
  }

 private:
  const TemporaryFolder _folder;
};

TEST_F(ScratchTemplates, TheNewTemplateOfEveryClassPassesTheCheck) {
  for (const Type* type : Type::AllBelow(Type::Of<Component>())) {
    const bool canBeNamed = type->New != nullptr && type->Name.find('<') == std::string_view::npos;
    if (!canBeNamed) continue;
    const std::string text = NewTemplate(FullTypeName(*type->Id));
    const bool asksForAnImplementation = text.find("that implements") != std::string::npos;
    EXPECT_EQ(Check(text).empty(), !asksForAnImplementation) << Check(text) << text;
  }
}

TEST_F(ScratchTemplates, TheCheckFindsTheUsualMistakes) {
  const std::pair<std::string, std::string> cases[] = {
      {"<ProgressBar/>", "ProgressBar._foregroundTransform is not set\n"},
      {"<TextSetter/>", "TextSetter._label is not set, and its object has no Label\n"},
      {R"(<ScrolledSlots _slotTemplate="^"/>)", "ScrolledSlots._scrollRect is not set\n"},
      {R"(<VirtualGridLayoutGroup/><LoopGridController PrefabTemplate="^"/>)",
       "LoopGridController.Scroll is not set, nor is CustomViewport\n"},
      {R"(<ItemsTooltip _customAlignmentTarget="^" _itemSlots="^"/><Slots _slotTemplate="#row"/><object name="row"/>)",
       "ItemsTooltip._itemSlots: the slot template \"row\" has no GenericItemSlot\n"},
  };
  for (const auto& [inside, expected] : cases) {
    EXPECT_EQ(Check("<template name=\"Mistake\">" + inside + "</template>"), expected);
  }
}

}  // namespace
}  // namespace Engine
