/*
 * Loads a template bundle and then a picture into one background loader and checks that showing
 * either one takes the other off the screen.
 */
#include "framework/core/util/Packer.h"
#include "game/shell/widgets/BackgroundLoader.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Zemlo {
namespace {

using BackgroundLoaderTest = AssetPipelineTest;

TEST_F(BackgroundLoaderTest, ShowsEitherATemplateOrAPicture) {
  constexpr std::uint64_t PictureId = 1, TemplateId = 2;
  // The width of 7 marks the picture, so the sprite's size later proves that this asset is the one
  // on screen.
  Provide(PictureId, "png", PngOfWidth(7));
  const std::vector<Packer::Entry> entries = {{"Harbour.xml", R"(<template name="Harbour"/>)"}};
  Provide(TemplateId, "bundle", Packer::CreateZip(entries));
  StartPipeline("");
  SceneObject& view = Build(R"(
      <BackgroundLoader _image="#picture" _bundleBundleLoader="#bundle"/>
      <object name="picture"><AssetImage/><AssetImageLoaderHalvik/></object>
      <object name="bundle"><BackgroundBundleLoader/></object>)");
  auto& loader = *view.GetComponent<BackgroundLoader>();
  const auto& image = *view.GetComponentInChildren<AssetImage>(true);

  loader.Load({TemplateId});
  ASSERT_TRUE(FramesUntil([&] { return view.Find("bundle/Harbour") != nullptr; }));
  EXPECT_FALSE(image.IsEnabled());

  loader.Load({PictureId});
  ASSERT_TRUE(FramesUntil([&] { return image.CurrentSprite() != nullptr; }));
  // The sprite can arrive before the old template has left, so one more frame passes before the
  // template is looked up.
  Frame();
  EXPECT_EQ(image.CurrentSprite()->Size().X, 7);
  EXPECT_EQ(view.Find("bundle/Harbour"), nullptr);
}

}  // namespace
}  // namespace Zemlo
