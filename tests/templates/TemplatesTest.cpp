#include "engine/app/Application.h"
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

}  // namespace
}  // namespace Engine
