/*
 * Tests images, raw images, labels and lines, mostly by drawing them on the small screen of UiTest
 * and comparing single pixels. The "halves" sprite, green on the left and red on the right, shows
 * which part of a picture ends up where. Label tests rely on the theme's sizes, 20 for plain text
 * and 40 for "title", and measure text instead of comparing glyphs. Tests of bad input compare the
 * log text in Written, so an unexpected message fails them too.
 */
#include "engine/text/RichText.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/graphic/LineGraphic.h"
#include "engine/ui/graphic/RawImage.h"
#include "tests/engine/ui/UiTest.h"

namespace Engine {
namespace {

constexpr Color Black{0, 0, 0};

class GraphicTest : public UiTest {
 protected:
  Label& AddLabel(const std::string& text, const Rect& place) {
    Label& label = Add("label", *Root, place).AddComponent<Label>();
    label.SetText(text);
    return label;
  }
};

TEST_F(GraphicTest, FindsSpritesWithOrWithoutTheAtlasName) {
  std::shared_ptr<Sprite> sprite;
  EXPECT_TRUE(ReadTextForm("shapes/halves", sprite));
  EXPECT_EQ(sprite, Sprites::Find("halves"));
  // A failed read logs nothing by itself, whereas Find logs the missing picture and returns the
  // placeholder.
  EXPECT_FALSE(ReadTextForm("shapes/none", sprite));
  EXPECT_EQ(sprite->Name(), "halves") << "an unknown name leaves the value unchanged";
  EXPECT_TRUE(Written.empty());
  EXPECT_EQ(Sprites::Find("../theme"), Sprites::Placeholder());
  EXPECT_EQ(Written, "there is no picture \"../theme\" []\n");
  EXPECT_EQ(Sprites::SuggestFor("shapes/half"), " (shapes/halves?)");
  EXPECT_TRUE(ReadTextForm("", sprite));
  EXPECT_EQ(sprite, nullptr);
}

TEST_F(GraphicTest, MissingSpritesUseAPlaceholderUnlessDisabled) {
  Image& image = Add("image", *Root, {0, 0, 64, 64}).AddComponent<Image>();
  image.SetSprite(Sprites::Find("none"));
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 3, 60), Color::FromHex(0xFF00DC));
  Sprites::ShowPlaceholders(false);
  EXPECT_EQ(Sprites::Find("none"), nullptr);
  // The switch is static and outlives this test, so it has to be turned on again for the others.
  Sprites::ShowPlaceholders(true);
}

TEST_F(GraphicTest, RoundImagesLeaveOutTheirCorners) {
  Image& image = Add("image", *Root, {0, 0, 100, 100}).AddComponent<Image>();
  image.SetSprite(Sprites::Find("halves"));
  image.SetRound(true);
  RawImage& raw = Add("raw", *Root, {0, 100, 100, 100}).AddComponent<RawImage>();
  raw.SetTint(Color{1, 0, 0});
  raw.SetRound(true);
  const Picture picture = Screen::TakePicture();
  // The circle has radius 50 around (50, 50). The point (20, 20) is about 42 away from the center
  // and is drawn, while (10, 10) is about 57 away and stays black.
  EXPECT_EQ(PixelAt(picture, 20, 20), (Color{0, 1, 0}));
  EXPECT_EQ(PixelAt(picture, 80, 80), (Color{1, 0, 0}));
  EXPECT_EQ(PixelAt(picture, 80, 180), (Color{1, 0, 0}));
  for (const int y : {10, 90, 110, 190}) {
    EXPECT_EQ(PixelAt(picture, 10, y), Colors::Black) << y;
    EXPECT_EQ(PixelAt(picture, 90, y), Colors::Black) << y;
  }
}

TEST_F(GraphicTest, LimitedLabelsEndInDots) {
  Label& label = AddLabel("Wilhelmina von Hohenlohe", {0, 0, 100, 30});
  EXPECT_FALSE(label.TextBox().IsCut());
  // Text and box stay the same here; setting the size range is what makes the label cut its text.
  label.SetAutoSize(20, 30);
  EXPECT_TRUE(label.TextBox().IsCut());
  EXPECT_LE(label.TextBox().TextSize().X, 100);

  Label& lines = AddLabel("Mammoth Warriors Warmond", {0, 0, 120, 200});
  lines.SetMaxLines(1);
  EXPECT_TRUE(lines.TextBox().IsCut());
  EXPECT_LE(lines.TextBox().TextSize().X, 120) << "with room for the dots";
}

TEST_F(GraphicTest, AnEscapedTextTakesNoMoreRoomInAPlainLabel) {
  Label& label = AddLabel("a<b>", {0, 0, 100, 100});
  label.SetRich(false);
  // Rich text is already off, so this width of the raw text is the measure for the escaped one.
  const float width = label.PreferredWidth();
  label.SetText(RichText::Escape("a<b>"));
  EXPECT_NEAR(label.PreferredWidth(), width, 0.5f);
}

TEST_F(GraphicTest, FilledImagesFollowTheFillAmount) {
  Image& image = Add("image", *Root, {0, 0, 80, 80}).AddComponent<Image>();
  image.SetSprite(Sprites::Find("halves"));
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 70, 40), Red);
  image.SetFilling(Fill::Method::Horizontal, Fill::Side::Left);
  // The visible part ends at 0.75 * 80 = 60, so x = 55 is still drawn and x = 70 is not.
  image.SetFillAmount(0.75f);
  const Picture filled = Screen::TakePicture();
  EXPECT_EQ(PixelAt(filled, 10, 40), Green);
  EXPECT_EQ(PixelAt(filled, 55, 40), Red);
  EXPECT_EQ(PixelAt(filled, 70, 40), Black);
  // A sliced sprite is cut off at the fill amount too.
  image.SetSprite(Sprites::Find("framed"));
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 59, 40), Red);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 61, 40), Black);
}

TEST_F(GraphicTest, ImagesTileOrPreserveAspect) {
  Image& image = Add("image", *Root, {0, 0, 20, 80}).AddComponent<Image>();
  image.SetSprite(Sprites::Find("halves"));
  image.SetKind(ImageKind::Tiled);
  // Tiles keep the sprite's 8 pixels: green from 0 to 4, red to 8, then green again. The third
  // tile has only the 4 pixels from 16 to 20.
  const Picture tiled = Screen::TakePicture();
  EXPECT_EQ(PixelAt(tiled, 6, 2), Red);
  EXPECT_EQ(PixelAt(tiled, 10, 2), Green);
  // Offsets count in tiles and only their fraction matters, so both values shift the pattern by
  // half a tile, or 4 pixels. That swaps the colors, and x = 18 turns from green to red.
  for (const float offset : {0.5f, -100.5f}) {
    image.SetTileOffset({offset, 0});
    const Picture shifted = Screen::TakePicture();
    EXPECT_EQ(PixelAt(shifted, 2, 2), Red);
    EXPECT_EQ(PixelAt(shifted, 6, 2), Green);
    EXPECT_EQ(PixelAt(shifted, 18, 2), Red) << "the last tile is cut off";
  }
  image.SetKind(ImageKind::Sliced);
  image.SetPreservesAspect(true);
  // The square sprite shrinks to 20 x 20 in the middle of the 80 pixels of height, from y = 30 to
  // 50. The tile offset left by the loop no longer has an effect, or x = 15 would be green.
  const Picture kept = Screen::TakePicture();
  EXPECT_EQ(PixelAt(kept, 15, 40), Red);
  EXPECT_EQ(PixelAt(kept, 15, 20), Black);
}

TEST_F(GraphicTest, RawImagesDrawARegionUpright) {
  Picture picture(2, 2, {255, 0, 0, 255});
  picture.At(0, 0) = {0, 255, 0, 255};  // the upper left corner
  RawImage& image = Add("image", *Root, {0, 0, 40, 40}).AddComponent<RawImage>();
  image.SetTexture(std::make_shared<Texture>(picture));
  // Pieces are fractions of the texture counted from its lower left corner, while Picture rows
  // count from the top. So y = 0.5 selects the upper half, which holds the green pixel.
  image.SetPiece({0, 0.5f, 0.5f, 0.5f});
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 5, 35), Green);
  image.SetPiece({0, 0, 0.5f, 0.5f});
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 5, 5), Red);
}

TEST_F(GraphicTest, RawImagesStaySmoothWhenSmall) {
  Picture stripes(64, 64, {0, 0, 0, 255});
  for (int y = 0; y < 64; ++y) {
    for (int x = 0; x < 64; x += 4) stripes.At(x, y) = {255, 255, 255, 255};
  }
  Add("image", *Root, {0, 0, 16, 16}).AddComponent<RawImage>().SetTexture(std::make_shared<Texture>(stripes));
  // Four texture columns, one of them white, fall on each screen pixel, so averaging gives 1 / 4.
  // Picking a single texel would give 0 or 1.
  EXPECT_NEAR(PixelAt(Screen::TakePicture(), 8, 8).R, 0.25f, 0.02f);
}

TEST_F(GraphicTest, LabelsCombineThemeStylesWithOverrides) {
  Label& label = AddLabel("Wi", {0, 0, 100, 100});
  EXPECT_EQ(label.FontSize(), 20);
  const float width = label.PreferredWidth();
  label.SetStyle("title");
  EXPECT_EQ(label.FontSize(), 40);
  EXPECT_NEAR(label.PreferredWidth(), 2 * width, 1);
  label.SetFontSize(20);
  // The explicit size wins over the style's 40. The width returns to the first one, so the title's
  // outline adds nothing to it.
  EXPECT_NEAR(label.PreferredWidth(), width, 0.1f);
  // The label isn't touched here; it has to notice the changed font by itself when it is measured
  // again.
  Theme::ReplaceFont("text", "wide");
  EXPECT_GT(std::abs(label.PreferredWidth() - width), 1) << "another language may need another font";
  Theme::ReplaceFont("text", "text");
  EXPECT_NEAR(label.PreferredWidth(), width, 0.1f);

  label.SetStyle("no such style");
  label.PreferredWidth();
  EXPECT_EQ(Written, "the theme has no text style \"no such style\" []\n");
}

TEST_F(GraphicTest, WorksWithoutATheme) {
  // This replaces the theme that the fixture loaded; the next test's constructor loads that one
  // again.
  Theme::Load(Application::ContentFolder() / "missing.json");
  AddLabel("text", {0, 0, 100, 100}).SetText("another text");
  EXPECT_NO_THROW(Screen::TakePicture());
  EXPECT_NE(Written.find("there is no theme"), std::string::npos) << Written;
}

TEST_F(GraphicTest, LabelsFindTheLinkAtAScreenPoint) {
  Label& label = AddLabel("go <link=\"shop\">there</link>", {10, 20, 90, 30});
  // Tags take no index, so character 4 of "go there" is the "h" in the link. The box is relative
  // to the label's lower left corner, hence the added {10, 20}.
  const Rect box = *label.TextBox().CharacterBox(4);
  EXPECT_EQ(label.LinkAt(Vector2{10, 20} + box.Center()), "shop");
  EXPECT_EQ(label.LinkAt({12, 35}), std::nullopt);
  label.SetRich(false);
  // Without tags the text has 8 characters, and with them 28.
  EXPECT_GT(label.CharacterCount(), 8u) << "tags are shown literally";
}

TEST_F(GraphicTest, LabelsShowCharactersOneByOne) {
  Label& label = AddLabel("MM", {0, 0, 100, 30});
  label.SetTint(Red);
  const auto countInk = [] {
    const Picture picture = Screen::TakePicture();
    return std::ranges::count_if(picture.Pixels(), [](Pixel pixel) { return pixel.R > 128; });
  };
  const auto whole = countInk();
  label.SetTint(Green);
  EXPECT_EQ(countInk(), 0);
  label.SetTint(Red);
  label.SetVisibleCharacters(1);
  // Both letters are the same, so one of them has half of the red pixels; the tolerance is for
  // pixels at the edges.
  EXPECT_NEAR(static_cast<double>(countInk()), static_cast<double>(whole) / 2, 8);
  // Tints of single characters replace the label's red, which leaves nothing for the count.
  label.SetCharacterTints({Green, Green});
  EXPECT_EQ(countInk(), 0);
}

TEST_F(GraphicTest, ClonesCopyTheCurrentTextAndStyle) {
  Label& label = AddLabel("old", {0, 0, 100, 30});
  label.SetText("new");
  label.SetStyle("title");
  const Label& copy = *label.Host().Clone(Root).GetComponent<Label>();
  EXPECT_EQ(copy.Text(), "new");
  EXPECT_EQ(copy.PreferredWidth(), label.PreferredWidth());
}

TEST_F(GraphicTest, LinesAreHitAlongTheirSegments) {
  LineGraphic& line = Add("line", *Root, {0, 0, 100, 100}).AddComponent<LineGraphic>();
  line.SetPoints({{0, 0}, {80, 0}, {80, 80}});
  line.SetWidth(10);
  line.SetTint(Red);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 40, 2), Red);
  // A line of width 10 reaches 5 to either side, so a point 2 beside the vertical segment hits.
  // The point (40, 40) is inside the rectangle but on no segment.
  EXPECT_EQ(Canvas::GraphicsAt({82, 40}).size(), 1u);
  EXPECT_EQ(Canvas::GraphicsAt({40, 40}).size(), 0u);
  line.SetClosed(true);
  // The closing segment from (80, 80) back to (0, 0) runs through (40, 40).
  EXPECT_EQ(Canvas::GraphicsAt({40, 40}).size(), 1u);
}

}  // namespace
}  // namespace Engine
