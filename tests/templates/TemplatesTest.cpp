/*
 * Runs the template check on two sets: the templates that ship with the game, and a freshly
 * generated one for each component class that can be created by name. The second set is written to
 * scratch content, one template at a time.
 */
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/base/Type.h"
#include "engine/template/NewTemplate.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/templates/ScratchContent.h"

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

class ScratchTemplates : public testing::Test {
 protected:
  // Runs before `_content` is destroyed, so the templates are dropped while their folder still
  // exists.
  ~ScratchTemplates() override { Templates::Forget(); }

  std::string Check(const std::string& text) const { return _content.Check(text); }

 private:
  const ScratchContent _content;
};

TEST_F(ScratchTemplates, TheNewTemplateOfEveryClassPassesTheCheck) {
  for (const Type* type : Type::AllDerivedFrom(Type::Of<Component>())) {
    // Leaves out types that cannot be created and instances of class templates, whose names
    // contain `<`.
    const bool canBeNamed = type->New != nullptr && type->Name.find('<') == std::string_view::npos;
    if (!canBeNamed) continue;
    const std::string text = NewTemplate(FullTypeName(*type->Id));
    const bool asksForAnImplementation = text.find("that implements") != std::string::npos;
    // The check must complain exactly when the generated text asks the developer to fill in an
    // implementation.
    EXPECT_EQ(Check(text).empty(), !asksForAnImplementation) << Check(text) << text;
  }
}

}  // namespace
}  // namespace Engine
