/*
 * Requests two images in a row from a loader running on the real asset pipeline, then switches to
 * the default picture, checking promises, switch state and release of assets.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "parts/view/loading/AssetImageLoader.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Parts {
namespace {

struct AssetImageLoaderThreads : AssetPipelineTest {};

TEST_F(AssetImageLoaderThreads, ResolvesWhenTheFileLoadsOrIsSuperseded) {
  // Each image is as wide as its id, so the sprite's width tells which file arrived.
  Provide(7, "png", PngOfWidth(7));
  Provide(8, "png", PngOfWidth(8));
  StartPipeline("");
  SceneObject& view = Build(R"(<AssetImage id="image"/><MultiSwitchSceneObjectActive id="default"/>
                               <AssetImageLoader _image="#image" _defaultImage="#default"/>)");
  auto& loader = *view.GetComponent<AssetImageLoader>();

  const Promise<> first = loader.Setup(7);
  const Promise<> second = loader.Setup(8);
  EXPECT_TRUE(first.IsResolved()) << "a superseded request resolves";
  EXPECT_TRUE(second.IsPending());
  // State 0 belongs to a requested image, even while it loads, and state 1 to the default.
  EXPECT_EQ(view.GetComponent<MultiSwitch>()->State(), 0);
  ASSERT_TRUE(FramesUntil([&] { return second.IsResolved(); }));
  EXPECT_EQ(view.GetComponent<AssetImage>()->CurrentSprite()->Size().X, 8);

  EXPECT_TRUE(loader.SetupDefault().IsResolved());
  EXPECT_EQ(view.GetComponent<MultiSwitch>()->State(), 1);
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
}

}  // namespace
}  // namespace Parts
