/*
 * Builds small pages of controls and compares the text that ScreenCheck::FindProblems returns with
 * the defect each page should show. The tests change one property at a time on the same objects
 * and ask again, so the steps inside a test depend on what the earlier ones left behind. Texts,
 * pictures and buttons are checked, along with the exemptions, masks and invisible groups that
 * change what is reported.
 */
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/driver/ScreenCheck.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Label.h"
#include "tests/engine/ui/UiTest.h"

namespace Engine {
namespace {

class ScreenCheckTest : public UiTest {
 protected:
  // Page is a member with an initializer, so the canvas already exists when this body sets the
  // screen size.
  ScreenCheckTest() { Screen::SetSize({400, 800}); }
  // The size is set through a static call and outlives the fixture, so it is put to 1080 x 1920
  // for whatever runs next.
  ~ScreenCheckTest() override { Screen::SetSize({1080, 1920}); }

  // Joins the problems without a separator. A comparison with one full message therefore also
  // proves that nothing else was reported, and an empty string means no problem at all.
  static std::string Problems(bool isStrict = false) {
    std::string all;
    for (const std::string& problem : ScreenCheck::FindProblems(isStrict)) all += problem;
    return all;
  }

  SceneObject& Page = AddCanvas("page", {400, 800});
};

TEST_F(ScreenCheckTest, FindsDefectsInText) {
  Label& label = Add("label", Page, {0, 0, 200, 30}).AddComponent<Label>();
  // Each pair holds a text and a fragment of the expected report; an empty fragment means that the
  // text must pass.
  const std::pair<const char*, const char*> cases[] = {
      {"<b>Fine</b> <3 {a} A_", ""},
      {"<bold>Hi", "raw tag"},
      {"B_RETRY", "raw tag"},
      {"Won {0:N0}", "unfilled placeholder"},
      {"Now  has won!", "something is missing"},
      {"Thank you, .", "something is missing"},
      {"You and 3 others, ", "something is missing"},
      {"7 : 3, at 5 p.m.", ""},
      {"\u4E2D", "missing glyph"},
      {"A text that takes more than a single line", "overflows its box"},
  };
  for (const auto& [text, problem] : cases) {
    label.SetText(text);
    // Decides the rows with an empty fragment, because find("") succeeds on any string and the
    // next expectation cannot fail for them.
    EXPECT_EQ(Problems().empty(), *problem == 0) << Problems();
    EXPECT_NE(Problems().find(problem), std::string::npos) << text;
  }
  // The label still holds the last, too long text of the table. With an ellipsis the same text
  // counts as cut off.
  label.SetOverflow(TextOverflow::Ellipsis);
  EXPECT_TRUE(Problems().starts_with("page.label: text is cut off")) << Problems();
  // The exemption sits on the page and covers the label below it.
  Page.AddComponent<ScreenCheckExemption>().CutText = true;
  EXPECT_EQ(Problems(), "");
  label.SetText("{0}");
  EXPECT_NE(Problems(), "") << "an exemption covers only its own kind";
  // With the group at alpha 0 the label is invisible, so even the raw placeholder is no longer
  // reported.
  Page.AddComponent<CanvasGroup>().SetAlpha(0);
  EXPECT_EQ(Problems(), "");
}

TEST_F(ScreenCheckTest, FindsTextThatAMaskClips) {
  SceneObject& mask = Add("mask", Page, {0, 0, 60, 30});
  mask.AddComponent<RectMask>();
  // The label's box is 200 wide and sticks out of the 60 wide mask from the start. "Hi" still
  // passes, so the extent of the text counts and not that of the box.
  Label& label = Add("label", mask, {0, 0, 200, 30}).AddComponent<Label>();
  label.SetText("Hi");
  EXPECT_EQ(Problems(), "");
  label.SetText("Hello there");
  EXPECT_EQ(Problems(), "page.mask.label: text is clipped: \"Hello there\"");
}

TEST_F(ScreenCheckTest, FindsTextThatIsTooSmall) {
  Label& label = Add("label", Page, {0, 0, 80, 40}).AddComponent<Label>();
  label.SetAutoSize(20, 30);
  label.SetText("12 345");
  EXPECT_EQ(Problems(true), "");
  label.SetText("987 654 321");
  // The prefix stops after the first digit of the size, so the test accepts 14 as well as 17 and
  // does not hang on exact glyph widths.
  EXPECT_TRUE(Problems(true).starts_with("page.label: text has a size of only 1")) << Problems(true);
}

TEST_F(ScreenCheckTest, FindsTextBelowItsNeighbours) {
  SceneObject& row = Add("row", Page, {0, 0, 400, 100});
  Add("name", row, {0, 0, 200, 50}).AddComponent<Label>().SetText("Wilhelmina");
  // Covers x from 40 to 240 and comes after the name in the row, so it lies over part of the
  // name's text.
  Label& score = Add("score", row, {40, 0, 200, 50}).AddComponent<Label>();
  score.SetText("123 456");
  EXPECT_EQ(Problems(true), "page.row.name: text \"Wilhelmina\" is partly under \"123 456\"");
  // The box still overlaps the name, but without text it hides nothing.
  score.SetText("");
  EXPECT_EQ(Problems(true), "");

  Image& badge = AddBox("badge", row, {40, 0, 50, 50}, Colors::Black);
  badge.SetSprite(Sprites::Find("halves"));
  EXPECT_EQ(Problems(true), "page.row.name: text \"Wilhelmina\" is partly under badge");
  // The exemption goes on the object that covers, not on the text below it.
  auto& exemption = badge.Host().AddComponent<ScreenCheckExemption>();
  exemption.CoveredText = true;
  EXPECT_EQ(Problems(true), "") << "a flying reward";
  // Switched off again so that the next result rests on the geometry alone: the badge now fills
  // the 400 x 100 row and covers the whole text instead of a part.
  exemption.CoveredText = false;
  badge.Host().Rect().SetSizeDelta({400, 100});
  badge.Host().Rect().SetAnchoredPosition({0, 0});
  EXPECT_EQ(Problems(true), "") << "a cover hides the text on purpose";
}

TEST_F(ScreenCheckTest, FindsMissingPictures) {
  // A black image without a sprite passes as a plain box, while the same image in white is
  // reported.
  Image& image = AddBox("image", Page, {0, 0, 50, 50}, Colors::Black);
  EXPECT_EQ(Problems(), "");
  image.SetTint(Colors::White);
  EXPECT_EQ(Problems(), "page.image: image has no picture");
  image.SetSprite(Sprites::Placeholder());
  EXPECT_EQ(Problems(), "page.image: missing picture");
}

TEST_F(ScreenCheckTest, FindsButtonsThatAreHardToTouch) {
  Image& image = AddBox("button", Page, {0, 700, 96, 80}, Colors::Black);
  image.Host().AddComponent<Button>();
  EXPECT_EQ(Problems(), "page.button: touch area is only 96 x 80");
  // The padding enlarges the touch area here: 80 + 8 + 8 gives a height of 96, which passes
  // together with the width of 96.
  image.SetRaycastPadding({.Top = 8, .Bottom = 8});
  EXPECT_EQ(Problems(), "");
  // The button spans 700 to 780 vertically, so an area that ends at 750 leaves part of it outside.
  Screen::SetSafeArea({0, 0, 400, 750});
  EXPECT_EQ(Problems(), "page.button: button is outside the safe area");
}

TEST_F(ScreenCheckTest, FindsButtonsThatAListCutsAtItsSide) {
  SceneObject& list = Add("list", Page, {0, 0, 300, 300});
  list.AddComponent<RectMask>();
  SceneObject& rows = Add("rows", list, {0, 0, 300, 600});
  auto& view = list.AddComponent<ScrollView>();
  view.SetHorizontal(false);
  view.SetContent(&rows);
  // Spans 250 to 350 vertically and so crosses the list's edge at 300, but the view scrolls in
  // that direction.
  Image& image = AddBox("button", rows, {200, 250, 100, 100}, Colors::Black);
  image.Host().AddComponent<Button>();
  EXPECT_EQ(Problems(), "") << "the rest can be scrolled into view";
  // At 250 the button is cut by the right edge at 300, at 310 it lies wholly beyond it. Horizontal
  // scrolling is off, so neither can be brought into view.
  for (const float left : {250.f, 310.f}) {
    image.Host().Rect().SetAnchoredPosition({left, 100});
    EXPECT_EQ(Problems(), "page.list.rows.button: button is cut off at the side of its list");
  }
}

}  // namespace
}  // namespace Engine
