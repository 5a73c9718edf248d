/*
 * Asserts that the Gallery template is found, so that an empty error list from Templates::Check
 * says something about it.
 */
#include "engine/template/TemplateFiles.h"
#include "tests/demos/gallery/ViewGallery.h"

namespace Halvik {

TEST_F(ViewGallery, TemplatesHaveNoErrors) {
  ASSERT_NE(TemplateFiles::Find("Gallery"), nullptr);
  EXPECT_EQ(Templates::Check(), std::vector<std::string>());
}

}  // namespace Halvik
