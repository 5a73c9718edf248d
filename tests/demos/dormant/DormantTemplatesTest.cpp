/*
 * Loads the demo's content and expects the template check to return an empty list of errors.
 */
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/template/TemplateFiles.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "tests/support/TemporaryFolder.h"

namespace Wavecrest {

TEST(DormantTemplates, HaveNoErrors) {
  const TemporaryFolder folder;
  Application::Start({.DataFolder = folder});
  Application::AddContentFolder(Application::InstallFolder() / "dormant-content");
  Theme::Load(Application::ContentFolder() / "theme.json");
  Templates::Forget();
  // Makes sure that the demo's templates can be found, since an empty list would prove little
  // without them.
  ASSERT_NE(TemplateFiles::Find("DormantHome"), nullptr);
  EXPECT_EQ(Templates::Check(), std::vector<std::string>());
  Templates::Forget();
}

}  // namespace Wavecrest
