/*
 * Checks how marked-up text becomes plain text and style runs, and how a layout turns these into
 * lines, character boxes, carets and vertices. A typical test builds a layout from a style, a text
 * and a box, then asks where characters ended up. Expected widths mostly come from laying out a
 * second text in the same font, not from pixel constants, so they follow the font's metrics.
 * Character indexes refer to the plain text without its tags, and Y grows upward, so a lower line
 * has a smaller Y.
 */
#include <gtest/gtest.h>

#include "engine/draw/Renderer.h"
#include "engine/text/TextLayout.h"

namespace Engine {

namespace {

// The font is loaded on the first call and then shared, because it is a function-local static.
// Each entry lists its regular, bold and italic file in this order, with an empty name where there
// is none.
std::shared_ptr<const Font> TestFont() {
  const std::string noto = "/usr/share/fonts/truetype/noto/";
  static const auto font = std::make_shared<Font>(std::vector<FontFiles>{
      {noto + "NotoSans-Regular.ttf", noto + "NotoSans-Bold.ttf", noto + "NotoSans-Italic.ttf", ""},
      {noto + "NotoNaskhArabic-Regular.ttf", noto + "NotoNaskhArabic-Bold.ttf", "", ""},
      {noto + "NotoColorEmoji.ttf", "", "", ""}});
  return font;
}

TextStyle Style(float size = 20) {
  TextStyle style;
  style.Font = TestFont();
  style.Size = size;
  return style;
}

// The default box is far wider than the short texts used here, so TextSize() of such a layout is
// the natural, unwrapped width. Several tests build a narrower box from that number.
TextLayout Layout(std::string_view text, Vector2 box = {1000, 200}, const TextStyle& style = Style()) {
  TextLayout layout;
  layout.SetStyle(style);
  layout.SetText(text);
  layout.SetBox(box);
  return layout;
}

TEST(RichText, ShowsEscapedTextLiterally) {
  for (const std::string text :
       {"<b>x</b>", "</i><br><sprite name=\"gem\">", "<<size=900>", "<\u2060b>", "i <3", "<"}) {
    // The open <i> is there to be closed by accident: if the "</i>" in the second text were still
    // read as a tag, it would vanish from Plain and end the run. The "!" shows that escaping has
    // no effect on what follows, even after a lone "<".
    const RichText parsed = RichText::Parse("<i>" + RichText::Escape(text) + "!");
    EXPECT_EQ(parsed.Plain, text + "!");
    EXPECT_EQ(parsed.Runs.size(), 1u) << text;
  }
}

TEST(RichText, StripsTagsAndKeepsOtherText) {
  // A tag is removed only if its name and value are understood. "nocolor" and the size 1e9 are
  // not, so those tags stay as text, while tag names match in any case. Each byte that is not
  // valid UTF-8 becomes one U+FFFD, so \xFF\xC3 yields two.
  const struct {
    std::string_view Text;
    std::string_view Plain;
  } cases[] = {
      {"<b>bold</b> and <COLOR=\"blue\">blue</color>", "bold and blue"},
      {"i <3 you > all </3", "i <3 you > all </3"},
      {"<color=nocolor>x</color>", "<color=nocolor>x"},
      {"<unknown>x</unknown>", "<unknown>x</unknown>"},
      {"one<br>two", "one\ntwo"},
      {"<size=150%>a<size=+4>b</size></size><size=1e9>", "ab<size=1e9>"},
      {"broken \xFF\xC3 text", "broken \xEF\xBF\xBD\xEF\xBF\xBD text"},
      {"<", "<"},
      {"<>", "<>"},
      {"", ""},
  };
  for (const auto& c : cases) EXPECT_EQ(RichText::Parse(c.Text).Plain, c.Plain) << c.Text;
}

TEST(RichText, SupportsOverlappingTags) {
  const RichText text =
      RichText::Parse("a<b>b<color=#ff0000>c</b>d</color>e<link=\"x=1\">f</link><sprite name=\"gem\">");
  // The sprite takes up one character in the plain text, U+FFFC, so indexes after an icon stay in
  // step with what is drawn.
  ASSERT_EQ(text.Plain, "abcdef\xEF\xBF\xBC");
  ASSERT_EQ(text.Runs.size(), 8u);
  // Tags need not nest. Runs 1 to 4 hold b, c, d and e: </b> comes while the color is still open,
  // so d loses its weight but keeps its tint, and e has neither.
  EXPECT_TRUE(text.Runs[1].IsBold && !text.Runs[1].Tint);
  EXPECT_TRUE(text.Runs[2].IsBold && text.Runs[2].Tint);
  EXPECT_TRUE(!text.Runs[3].IsBold && text.Runs[3].Tint);
  EXPECT_TRUE(!text.Runs[4].Tint);
  EXPECT_EQ(text.Links, std::vector<std::string>{"x=1"});
  EXPECT_EQ(text.Icons, std::vector<std::string>{"gem"});
}

TEST(TextLayout, WrapsAtWords) {
  TextLayout layout = Layout("Roll the dice, then roll again");
  EXPECT_EQ(layout.LineCount(), 1u);
  const float width = layout.PreferredSize().X;
  layout.SetBox({width, 100});
  EXPECT_EQ(layout.LineCount(), 1u) << "fits the box that was made for it";
  layout.SetBox({width * 0.6f, 100});
  EXPECT_EQ(layout.LineCount(), 2u);
  EXPECT_LE(layout.TextSize().X, width * 0.6f);
  // The index is 15. A byte offset from find() serves as a character index here because the text
  // is plain ASCII.
  const std::size_t then = layout.PlainText().find("then");
  EXPECT_EQ(layout.CharacterBox(then)->X, 0) << "the second line begins with a word";

  EXPECT_GT(Layout("Donaudampfschifffahrtsgesellschaft", {60, 100}).LineCount(), 3u) << "a long word is broken";
  // The box is 2 too narrow for the whole text, so one break is needed. Inside <nobr> none is
  // allowed, which leaves the space before "f", character 10 of the plain text.
  EXPECT_EQ(Layout("<nobr>a b c d e</nobr> f", {Layout("a b c d e f").TextSize().X - 2, 100}).CharacterBox(10)->X, 0);
  EXPECT_EQ(Layout("a\n\nb").LineCount(), 3u);
  EXPECT_LE(Layout("\u4E2D\u6587\u4E2D\u6587\u4E2D\u6587\u4E2D\u6587\u4E2D\u6587", {60, 100}).TextSize().X, 60)
      << "characters that no font has";
}

// A word of one letter moves down with its successor even where it would still fit. "Gramy teraz
// w" fits the box, yet the second line starts at 12, the "w". A digit is not such a word, so "5"
// stays and the line starts at 14. In "w bitwie" the two words together are wider than the box, so
// the break after "w" has to be accepted.
TEST(TextLayout, KeepsAOneLetterWordWithTheNext) {
  const struct {
    std::string_view Text;
    std::string_view Fitting;
    std::size_t SecondLine;
  } cases[] = {
      {"Gramy teraz w bitwie", "Gramy teraz w", 12},
      {"Gramy teraz \u00F3 bitwie", "Gramy teraz \u00F3", 12},
      {"Gramy teraz 5 bitew", "Gramy teraz 5", 14},
      {"w bitwie", "bitwie", 2},
  };
  for (const auto& c : cases) {
    // The extra 2 keeps rounding from deciding whether the fitting part really fits.
    const TextLayout layout = Layout(c.Text, {Layout(c.Fitting).TextSize().X + 2, 100});
    EXPECT_EQ(layout.LineCount(), 2u) << c.Text;
    EXPECT_EQ(layout.CharacterBox(c.SecondLine)->X, 0) << c.Text;
  }
}

// Filling each line greedily would leave "device" alone on the second line. Centered text breaks
// earlier, before "and", so that both lines have a similar width. This must neither add a line
// compared with the left-aligned layout nor exceed the box, and a newline in the text still starts
// a paragraph of its own.
TEST(TextLayout, BalancesCenteredLines) {
  const struct {
    std::string_view Text;
    std::string_view Fitting;  // as wide as the box
    std::string_view SecondLine;
  } cases[] = {
      {"Keep your hero safe and play on any device", "Keep your hero safe and play on any", "and play on any device"},
      {"Even dice get tired. Chin up, Foxes!", "Even dice get tired. Chin up,", "Chin up, Foxes!"},
      {"Roll well.\nThen take your guild to the next level", "Then take your guild to the next",
       "Then take your guild"},
      {"One short line", "One short line", ""},
  };
  TextStyle style = Style();
  style.Align = TextAlign::Center;
  for (const auto& c : cases) {
    const Vector2 box = {Layout(c.Fitting).TextSize().X + 2, 200};
    const TextLayout layout = Layout(c.Text, box, style);
    EXPECT_EQ(layout.LineCount(), Layout(c.Text, box).LineCount()) << c.Text;
    EXPECT_LE(layout.TextSize().X, box.X) << c.Text;
    const std::size_t second = layout.PlainText().find(c.SecondLine);
    // The character before the expected break must stand higher than the one after it. This looks
    // at second - 1, so it needs an index above 0.
    if (second > 0) EXPECT_LT(layout.CharacterBox(second)->Y, layout.CharacterBox(second - 1)->Y) << c.Text;
  }
}

TEST(TextLayout, InvisibleWordsDoNotDelayCenteredText) {
  std::string text;
  // A zero width space permits a line break and takes no room, so this gives thousands of places
  // to break within one line. Balancing that compared them all with each other would become very
  // slow.
  for (int i = 0; i < 4000; ++i) text += "\u200B\u2060";
  TextStyle style = Style();
  style.Align = TextAlign::Center;
  // A steady clock cannot jump when the system time is set. The limit of ten seconds is generous,
  // so that a slow machine passes while runaway growth does not.
  const auto start = std::chrono::steady_clock::now();
  EXPECT_EQ(Layout(text + " Come back later", {Layout("Come back").TextSize().X + 2, 200}, style).LineCount(), 2u);
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
}

TEST(TextLayout, AlignsInItsBox) {
  TextStyle style = Style();
  style.Align = TextAlign::Right;
  style.Anchor = TextAnchor::Bottom;
  const TextLayout layout = Layout("right", {300, 100}, style);
  EXPECT_NEAR(layout.CharacterBox(4)->Right(), 300, 0.01f);
  EXPECT_NEAR(layout.CharacterBox(4)->Y, 0, 0.01f);
  style.Align = TextAlign::Center;
  style.Anchor = TextAnchor::Middle;
  const TextLayout centered = Layout("xx", {300, 100}, style);
  // Two equal letters centered in a width of 300 meet at 150, which is where the second one
  // starts.
  EXPECT_NEAR(centered.CharacterBox(1)->X, 150, 0.01f);
  EXPECT_NEAR(centered.CharacterBox(1)->Center().Y, 50, 0.01f);
}

TEST(TextLayout, FindsTheLargestSizeThatFits) {
  TextStyle style = Style();
  style.IsAutoSized = true;
  style.MinSize = 10;
  style.MaxSize = 40;
  // A single digit would fit at a still larger size, so the result is MaxSize itself.
  EXPECT_EQ(Layout("7", {300, 100}, style).FontSize(), 40);
  const TextLayout layout = Layout("The quick brown fox jumps over the lazy dog", {200, 60}, style);
  EXPECT_GT(layout.FontSize(), 10);
  EXPECT_LE(layout.TextSize().Y, 60);
  EXPECT_FALSE(layout.IsCut());
  TextStyle larger = style;
  larger.IsAutoSized = false;
  // One step above the size found must overflow the height, which shows that the search did not
  // stop too early. Auto-sizing is turned off in a copy, because the last check still needs it in
  // the original style.
  larger.Size = layout.FontSize() + 1;
  EXPECT_GT(Layout(layout.PlainText(), {200, 60}, larger).TextSize().Y, 60);
  // Where no size in the range fits, the search ends at MinSize and the text overflows.
  EXPECT_EQ(Layout("Unbreakablewordthatnevereverfits", {20, 20}, style).FontSize(), 10);
}

TEST(TextLayout, TruncatesOverflowingText) {
  TextStyle style = Style();
  style.IsWrapped = false;
  style.Overflow = TextOverflow::Ellipsis;
  const TextLayout line = Layout("A very long guild name", {100, 30}, style);
  EXPECT_TRUE(line.IsCut());
  EXPECT_LE(line.TextSize().X, 100);
  EXPECT_TRUE(line.CharacterBox(3));
  // Index 21 is the last letter of the name. A character that was cut off has no box, so callers
  // have to check the result before using it.
  EXPECT_FALSE(line.CharacterBox(21));

  style.IsWrapped = true;
  const TextLayout lines = Layout("one two three four five six seven eight nine ten", {100, 60}, style);
  EXPECT_EQ(lines.LineCount(), 2u);
  EXPECT_TRUE(lines.IsCut());
  EXPECT_FALSE(Layout("short", {100, 30}, style).IsCut());

  // The long word covers characters 2 to 22 and "b" is 24. With an ellipsis the word is shortened
  // on its own line instead of being broken over several, and the text goes on after it, so there
  // are three lines: "a", the cut word and "b".
  const TextLayout word = Layout("a Donaudampfschifffahrt b", {100, 90}, style);
  EXPECT_EQ(word.LineCount(), 3u);
  EXPECT_LE(word.TextSize().X, 100);
  EXPECT_EQ(word.CharacterBox(2)->X, 0);
  EXPECT_FALSE(word.CharacterBox(22)) << "a long word is not continued on the next line";
  EXPECT_EQ(word.CharacterBox(24).value().X, 0);

  EXPECT_LE(Layout(std::string(30, '7'), {100, 90}, style).TextSize().X, 100);

  // Would take minutes if it were measured after each removed character.
  style.IsWrapped = false;
  EXPECT_LE(Layout(std::string(400'000, 'x'), {100, 30}, style).TextSize().X, 100);
}

TEST(TextLayout, NeverShortensNumbers) {
  TextStyle style = Style();
  style.IsAutoSized = true;
  // Equal limits pin the size at 20, so auto-sizing within its range cannot help. A number must
  // still come out at most 50 wide with nothing cut, since a number that lost digits would read as
  // another one. Signs, separators and unit letters such as "k" or "d" still count as part of it.
  style.MinSize = style.MaxSize = 20;
  style.IsWrapped = false;
  style.Overflow = TextOverflow::Ellipsis;
  for (const std::string number : {"987 654 321", "+12.35k / 99.99M", "#100200300", "99d 23:59:59"}) {
    const TextLayout layout = Layout(number, {50, 30}, style);
    EXPECT_FALSE(layout.IsCut()) << number;
    EXPECT_LE(layout.TextSize().X, 50) << number;
  }
  // Names and labels that merely contain digits are ordinary text, in Cyrillic as in Latin: they
  // are cut and keep their size.
  for (const std::string text : {"Level 987654", "Player1234567", "\u0411\u043E\u0433\u0434\u0430\u043D1234"}) {
    const TextLayout layout = Layout(text, {50, 30}, style);
    EXPECT_TRUE(layout.IsCut()) << text;
    EXPECT_EQ(layout.FontSize(), 20) << text;
  }
}

TEST(TextLayout, AsksForNoMoreRoomThanItsLinesTake) {
  TextStyle style = Style();
  style.MaxLines = 2;
  // MaxLines drops the lines "c" and "d", so the preferred height has to equal that of a text of
  // two lines.
  EXPECT_EQ(Layout("a\nb\nc\nd", {400, 400}, style).PreferredSize().Y, Layout("a\nb").PreferredSize().Y);
}

TEST(TextLayout, FindsTheLinkAtAPoint) {
  const TextLayout layout = Layout("see <link=\"id7\">this</link> page");
  // Tags do not count, so in "see this page" character 5 is the "h" inside the link and character
  // 1 lies before it. The last point is inside the box but right of the text.
  EXPECT_EQ(layout.LinkAt(layout.CharacterBox(5)->Center()), "id7");
  EXPECT_EQ(layout.LinkAt(layout.CharacterBox(1)->Center()), std::nullopt);
  EXPECT_EQ(layout.LinkAt({900, 10}), std::nullopt);
}

TEST(TextLayout, CountsGraphemeClusters) {
  // One character is what a reader sees as one: a letter with its combining accent, a family
  // joined by zero width joiners, a flag made of two regional indicators, or a thumb with its skin
  // tone.
  const struct {
    std::string_view Text;
    std::size_t Count;
  } cases[] = {
      {"zażółć", 6}, {"e\u0301a", 2}, {"👩‍👩‍👧", 1}, {"🇵🇱🇩🇪", 2}, {"👍🏽!", 2}, {"Привет", 6},
      {"مرحبا", 5},  {"", 0},
  };
  for (const auto& c : cases) {
    const TextLayout layout = Layout(c.Text);
    EXPECT_EQ(layout.CharacterCount(), c.Count) << c.Text;
    // There is one more caret position than characters. Each must survive the way to its box and
    // back, also in right-to-left text.
    for (std::size_t caret = 0; caret <= c.Count; ++caret) {
      EXPECT_EQ(layout.CaretAt(layout.CaretBox(caret).Center()), caret) << c.Text;
    }
  }
}

TEST(TextLayout, OrdersBidirectionalText) {
  const TextLayout layout = Layout("ab مرحبا cd");
  EXPECT_LT(layout.CharacterBox(0)->X, layout.CharacterBox(7)->X);
  EXPECT_LT(layout.CharacterBox(7)->X, layout.CharacterBox(3)->X) << "the last Arabic letter stands left of the first";
  EXPECT_LT(layout.CharacterBox(3)->X, layout.CharacterBox(9)->X);
  // The range takes "ab " and the first Arabic letters, which stand at the right end of their
  // word. The unselected letters lie between the two parts, hence two boxes.
  EXPECT_EQ(layout.SelectionBoxes(0, 5).size(), 2u) << "a logical range can be visually split";

  // By the bidi rules a number that follows Arabic text would be placed to its left. Isolation
  // keeps the "1", character 6, to the right of the link.
  const TextLayout chat = Layout("<link=\"1\">مرحبا</link> 12 :34");
  EXPECT_GT(chat.CharacterBox(6)->X, chat.CharacterBox(0)->X - 0.01f) << "link text is bidi-isolated";
  const TextLayout hostile = Layout("x <link=\"1\">\u202Ename</link> abc");
  EXPECT_LT(hostile.CharacterBox(8)->X, hostile.CharacterBox(10)->X);
  // These characters start a right-to-left embedding, override and isolate, and the text has
  // nothing that ends them. Characters 5 and 9 are the "h" and "j" of "has joined", which must
  // keep their left-to-right order.
  for (const std::string forced : {"\u202B", "\u202E", "\u2067"}) {
    const TextLayout sentence = Layout("Bob" + forced + " has joined");
    EXPECT_LT(sentence.CharacterBox(5)->X, sentence.CharacterBox(9)->X) << "a name turned the sentence around";
  }
}

TEST(TextLayout, MovesTheCaretBetweenLines) {
  // The characters are "first" at 0 to 4, a newline at 5, "second" at 6 to 11 and a newline at 12.
  // Caret 13 is the end of the text on an empty third line, so moving down from anywhere in the
  // second line leads there.
  const TextLayout layout = Layout("first\nsecond\n");
  ASSERT_EQ(layout.LineCount(), 3u);
  EXPECT_EQ(layout.CaretBelow(0), 6u);
  EXPECT_EQ(layout.CaretAbove(6), 0u);
  EXPECT_EQ(layout.CaretBelow(7), 13u);
  EXPECT_EQ(layout.CaretBox(13).X, 0);
  EXPECT_LT(layout.CaretBox(13).Y, layout.CaretBox(12).Y);
  // With no line above, the caret goes to the start of the text.
  EXPECT_EQ(layout.CaretAbove(3), 0u);
  EXPECT_EQ(layout.CaretAt({900, 190}), 5u) << "past the end of a line, before the newline";
  EXPECT_EQ(layout.SelectionBoxes(2, 9).size(), 2u);
}

TEST(Font, DrawsAChineseNameInOneFont) {
  const std::string heading = "/usr/share/fonts/opentype/mplus/Mplus1-Black.otf";  // has only some of the characters
  const Font font({{heading, "", "", ""}, {"/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", "", "", ""}});
  // The heading font could draw 国 by itself, as the last check shows, but not the whole name. The
  // Chinese characters therefore move to the second font together, so that a name does not mix two
  // designs, while "A" stays in the heading font.
  const ShapedWord name = font.Shape("A国啊球", false, false, false);
  ASSERT_EQ(name.size(), 4u);
  EXPECT_NE(name[0].Face, name[1].Face);
  EXPECT_EQ(name[1].Face, name[2].Face);
  EXPECT_EQ(name[1].Face, name[3].Face);
  EXPECT_TRUE(name[1].IsThickened) << "as heavy as the heading";
  EXPECT_EQ(font.Shape("国", false, false, false)[0].Face, name[0].Face);
}

TEST(TextLayout, WorksWithoutAFont) {
  TextStyle style = Style();
  style.Font = std::make_shared<Font>(std::vector<FontFiles>{{"/nowhere.ttf", "", "", ""}});
  const TextLayout layout = Layout("still here", {500, 50}, style);
  // Without a usable font file the text still takes up room and draws something, so a missing font
  // remains visible on screen.
  EXPECT_GT(layout.TextSize().X, 50);
  DrawList list;
  layout.Draw(list);
  EXPECT_FALSE(list.IsEmpty());
  // This layout was never given a style, and so has no font object from TestFont() either. Drawing
  // it and asking for a caret must still work.
  TextLayout nothing;
  nothing.SetText("x");
  EXPECT_TRUE(nothing.Draw(list));
  EXPECT_EQ(nothing.CaretAt({}), 0u);
}

TEST(TextDrawing, DrawsOnlyVisibleCharacters) {
  TextLayout layout = Layout("abc def");
  const auto quads = [&] {
    DrawList list;
    layout.Draw(list);
    return list.Vertices().size() / 4;
  };
  // Each visible glyph is one quad of four vertices. The space produces none, which leaves six for
  // seven characters.
  EXPECT_EQ(quads(), 6u);
  layout.SetVisibleCharacters(2);
  EXPECT_EQ(quads(), 2u);
  // A number beyond the end shows the whole text again. Without this the limit of 2 would still
  // hold for the next draw.
  layout.SetVisibleCharacters(100);
  layout.SetCharacterTints({Colors::White, Colors::Clear});
  DrawList list;
  layout.Draw(list, {1, 1, 1, 0.5f});
  // The character's own tint is multiplied by the one passed to Draw: 1 * 0.5 * 255 rounds to 128.
  // Vertex 4 is the first of the second quad, whose tint is clear.
  EXPECT_EQ(list.Vertices()[0].Tint.A, 128);
  EXPECT_EQ(list.Vertices()[4].Tint.A, 0);
}

// Draw returns true when nothing is left to sharpen. After a change of scale it returns false
// until the third draw at the same scale, so text that is being animated is not sharpened for each
// size in between. The layout keeps this state between calls although it is const.
TEST(TextDrawing, SharpensOnceTheScaleIsStable) {
  const TextLayout layout = Layout("abc");
  DrawList list;
  EXPECT_TRUE(layout.Draw(list));
  list.SetTransform(Matrix::Scale(1.1f));
  EXPECT_FALSE(layout.Draw(list));
  EXPECT_FALSE(layout.Draw(list));  // an animation may pause for a frame
  EXPECT_TRUE(layout.Draw(list));
}

}  // namespace
}  // namespace Engine
