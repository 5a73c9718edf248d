/*
 * Switches one page from its first state to state b and checks that each kind of switch has set
 * its own property, such as a position, a color, an alpha or an animator value. The script does
 * the switching and waits for the changes to end. The checks then read the final values straight
 * from the objects, all found by their path under the page.
 */
#include "engine/animation/Animator.h"
#include "engine/controls/Button.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "tests/demos/gallery/ViewGallery.h"

namespace Halvik {

TEST_F(ViewGallery, EachKindOfSwitchShowsItsState) {
  // The wait after the tap must outlast the changes, since the checks below expect end values,
  // such as an alpha of exactly 1 for fade.
  Play("GallerySwitchKinds", R"(
      wait 1
      picture kinds-a
      tap b
      wait 1.3
      picture kinds-b)");
  // Builds the path of a part: edges with plate gives GallerySwitchKinds/tiles/edges/stage/plate.
  // Without a second argument the part is icon.
  const auto on = [&](const std::string& tile, const std::string& part = "icon") -> SceneObject& {
    return *Ref(Root->Find("GallerySwitchKinds/tiles/" + tile + "/stage/" + part));
  };
  EXPECT_EQ(on("position").Rect().AnchoredPosition(), Vector2(50, 35));
  EXPECT_EQ(on("local").Rect().LocalPosition(), Vector2(0, -40));
  // Compared with a tolerance, unlike the positions above, as a world position is the result of
  // float arithmetic.
  EXPECT_NEAR(Distance(Root->Find("GallerySwitchKinds/world")->Rect().WorldPosition(), {200, 8}), 0, 1e-3f);
  EXPECT_EQ(on("anchors").Rect().AnchorMax(), Vector2(0.75f, 0.3f));
  EXPECT_EQ(on("edges", "plate").Rect().OffsetMin(), Vector2(10, 10));
  EXPECT_EQ(on("edges", "plate").Rect().OffsetMax(), Vector2(-10, -10));
  // Both images must get the same tint, and the next check makes sure that it is a strongly red
  // one, not just two equal leftovers.
  EXPECT_EQ(on("colors", "upper").GetComponent<Image>()->Tint(), on("colors", "lower").GetComponent<Image>()->Tint());
  EXPECT_GT(on("colors", "upper").GetComponent<Image>()->Tint().R, 0.9f);
  EXPECT_FALSE(on("groups", "early").GetComponent<CanvasGroup>()->BlocksRaycasts());
  EXPECT_EQ(on("groups", "late").GetComponent<CanvasGroup>()->Alpha(), 1);
  EXPECT_EQ(on("fade").GetComponent<CanvasGroup>()->Alpha(), 1);
  EXPECT_FALSE(on("parts", "first").GetComponent<Image>()->IsEnabled());
  EXPECT_TRUE(on("parts", "second").GetComponent<Image>()->IsEnabled());
  EXPECT_TRUE(on("shown").GetComponent<Image>()->IsEnabled());
  // The two buttons must end in opposite states, so a switch that treats them alike fails here.
  EXPECT_TRUE(on("locked", "minus").GetComponent<Button>()->IsInteractable());
  EXPECT_FALSE(on("locked", "plus").GetComponent<Button>()->IsInteractable());
  EXPECT_FALSE(on("beat").GetComponent<Animator>()->GetBool("calm"));
  EXPECT_EQ(on("grow").GetComponent<Animator>()->GetInt("size"), 1);
  EXPECT_TRUE(on("platform").IsActive()) << "both of its switches activate it";
  // A scroll inside another scroll: the inner one must find the outer one as its parent and move
  // vertically, with its own content and viewport.
  const auto& view = *on("scroll", "strip/inner").GetComponent<ScrollRectEx>();
  EXPECT_EQ(view.GetParentScroll(), on("scroll", "strip").Parent()->GetComponent<ScrollRectEx>());
  EXPECT_TRUE(view.ScrollsVertically() && !view.ScrollsHorizontally());
  EXPECT_EQ(view.Content()->Name() + " " + view.Viewport().Name(), "tall tallView");
}

}  // namespace Halvik
