/*
 * Checks text editing at two levels: first the plain editor with its text, caret and selection,
 * then the input field with its label, driven by taps, keys and text sent through the window. The
 * field's listeners write changes, submissions and the end of editing to one trace, so their order
 * is checked too. The label lies in an area inset by 10 pixels and slides inside it when the text
 * does not fit, which is why some tests read the label's own offset.
 */
#include "engine/controls/ScrollView.h"
#include "engine/controls/TextEditor.h"
#include "engine/controls/TextInput.h"
#include "engine/ui/graphic/Label.h"
#include "tests/engine/controls/ControlTest.h"

namespace Engine {
namespace {

TEST(TextEditorTest, EditsByGraphemeCluster) {
  TextEditor editor;
  editor.SetText("a👨‍👩‍👧é");  // a five-code-point emoji and a combining accent
  // Positions count what a reader sees as characters: the letter, the family of five code points
  // and the e with its accent make 3. Deleting backwards twice therefore removes the last two
  // whole.
  EXPECT_EQ(editor.CharacterCount(), 3u);
  editor.MoveTo(3);
  editor.DeleteBackward();
  editor.DeleteBackward();
  EXPECT_EQ(editor.Text(), "a");
  editor.Insert("\u0301");
  EXPECT_EQ(editor.Caret(), 1u) << "an accent joins the letter before it";
}

TEST(TextEditorTest, SelectsAndReplaces) {
  TextEditor editor;
  editor.SetText("one two three");
  editor.SelectWordAt(5);
  EXPECT_EQ(editor.SelectedText(), "two");
  editor.Insert("2");
  EXPECT_EQ(editor.Text(), "one 2 three");
  editor.MoveTo(11);
  editor.DeleteBackward(true);
  EXPECT_EQ(editor.Text(), "one 2 ");
  editor.MoveLeft(true, true);
  EXPECT_EQ(editor.SelectedText(), "2 ");
  // Without extending, a move to the right goes to the right end of the selection, 6, and not one
  // step on from the caret at 4.
  editor.MoveRight(false, false);
  EXPECT_EQ(editor.Caret(), 6u);
}

TEST(TextEditorTest, LimitNeverSplitsACharacter) {
  TextEditor editor;
  editor.Insert("ab👍🏽c", 3);
  // Two letters and the thumb with its skin colour make 4, over the limit of 3. The thumb is
  // dropped whole, and the c behind it is not moved up into the free place.
  EXPECT_EQ(editor.Text(), "ab") << "a thumb with a skin colour counts as two";
  editor.Insert("👍c", 3);
  EXPECT_EQ(editor.Text(), "ab👍");
  editor.SelectAll();
  editor.Insert("abcdef", 4);
  EXPECT_EQ(editor.Text(), "abcd") << "the replaced selection does not count";
}

class TextInputTest : public ControlTest {
 protected:
  TextInputTest() {
    Field.Host().AddComponent<Image>();
    SceneObject& area = Add("area", Field.Host(), {10, 0, 180, 50});
    SceneObject& text = SceneObject::Create("text", &area);
    text.Rect().SetAnchors({0, 0}, {1, 1});
    text.Rect().SetOffsets({}, {});
    text.AddComponent<Engine::Label>();
    Refer(Field, "label", *text.GetComponent<Engine::Label>());
    Field.ValueChanged.Add(&Field, [this](const std::string& value) { Trace += "changed:" + value + " "; });
    Field.Submitted.Add(&Field, [this](const std::string& value) { Trace += "submitted:" + value + " "; });
    Field.EditEnded.Add(&Field, [this](const std::string&) { Trace += "ended "; });
  }
  SceneObject& LabelObject() { return Field.TextLabel()->Host(); }

  TextInput& Field = Add("field", *Root, {0, 100, 200, 50}).AddComponent<TextInput>();
};

TEST_F(TextInputTest, AcceptsTextOnlyWhileEditing) {
  Write("lost");
  Tap({50, 120});
  EXPECT_TRUE(Field.IsEditing());
  Write("ab");
  // The caret now stands between a and b, so the next text goes in there and Backspace then takes
  // its closing bracket.
  Press(Key::Left);
  Write("<b>");
  EXPECT_EQ(Field.Text(), "a<b>b");
  EXPECT_EQ(Field.TextLabel()->CharacterCount(), 5u) << "input is not parsed as markup";
  Press(Key::Backspace);
  Press(Key::Enter);
  EXPECT_FALSE(Field.IsEditing());
  Field.SetText("x");
  Field.SetTextSilently("y");
  EXPECT_EQ(Trace, "changed:ab changed:a<b>b changed:a<bb submitted:a<bb ended changed:x ");
}

TEST_F(TextInputTest, AllListenersGetTheSubmittedTextEvenIfOneClearsIt) {
  std::string second;
  // The next listener takes the text by reference, so the field must pass something other than its
  // own text, which is empty after this call.
  Field.Submitted.Add(&Field, [this] { Field.SetTextSilently(""); });
  Field.Submitted.Add(&Field, [&second](const std::string& text) { second = text; });
  Field.ActivateInputField();
  Write("hello");
  Press(Key::Enter);
  EXPECT_EQ(second, "hello");
}

TEST_F(TextInputTest, SelectsByMouseAndKeyboard) {
  Field.SetTextSilently("one two three");
  const auto middleOf = [this](std::size_t character) {
    const auto corners = LabelObject().Rect().WorldCorners();
    // The character's box is relative to the label, so the label's corner is added to get a point
    // in the window.
    return corners[0] + Field.TextLabel()->TextBox().CharacterBox(character)->Center();
  };
  Tap(middleOf(5));
  Tap(middleOf(5));
  Write("2");
  EXPECT_EQ(Field.Text(), "one 2 three") << "a double click selects a word, also in a field without focus";
  Press(Key::End);
  Press(Key::Left, true, true);
  Write("3");
  EXPECT_EQ(Field.Text(), "one 2 3");
  Press(Key::Left, true);
  Press(Key::Home, true);
  // The anchor stays at the end of the text, 7, where the selection began, while the caret moves.
  EXPECT_EQ(Field.SelectionAnchor(), 7u);
  EXPECT_EQ(Field.CaretPosition(), 0u);
  Write("4");
  EXPECT_EQ(Field.Text(), "4");

  Field.SetTextSilently("one two");
  Field.DeactivateInputField();
  // The end point lies left of the first letter's middle and counts as position 0, so "one " is
  // selected and then replaced.
  Swipe(middleOf(4), middleOf(0) - Vector2{20, 0}, 5);
  Write("1 ");
  EXPECT_EQ(Field.Text(), "1 two") << "a drag selects, also in a field without focus";
}

TEST_F(TextInputTest, TellsWhenAPastedTextIsCut) {
  Field.Truncated.Add(&Field, [this] { Trace += "cut "; });
  Field.SetCharacterLimit(5);
  Field.ActivateInputField();
  Window().SetClipboard("12345");
  Press(Key::V, false, true);
  EXPECT_EQ(Trace, "changed:12345 ");
  Press(Key::Home);
  // The field is already full, so nothing goes in: the cut is reported and no change.
  Press(Key::V, false, true);
  EXPECT_EQ(Trace, "changed:12345 cut ");
}

TEST_F(TextInputTest, TakesFocusWithItsTextSelectedWhenItAppears) {
  SceneObject& dialog = Field.Host();
  dialog.SetActive(false);
  Set(Field, "takeFocus", "true");
  Set(Field, "selectAllOnFocus", "true");
  dialog.SetActive(true);
  // The text is set after the dialog appears but before the next frame, and selecting on focus
  // must still cover it.
  Field.SetTextSilently("Player7");
  FrameLoop::Step();
  Write("Ala");
  EXPECT_EQ(Field.Text(), "Ala");
}

TEST_F(TextInputTest, TabSelectsTheNextFieldThatCanBeTouched) {
  const auto addField = [&](Rect rect) -> TextInput& {
    SceneObject& object = Add("another", *Root, rect);
    object.AddComponent<Image>();
    return object.AddComponent<TextInput>();
  };
  // Lies under the cover added below, so a touch could not reach it and Tab has to pass it over.
  TextInput& covered = addField({0, 200, 200, 50});
  TextInput& last = addField({0, 300, 200, 50});
  Add("cover", *Root, {0, 200, 200, 50}).AddComponent<Image>();
  Field.SetText("old");
  Press(Key::Tab);
  Write("new");
  EXPECT_EQ(Field.Text(), "new") << "the first field is selected with its text";
  Press(Key::Tab);
  EXPECT_FALSE(covered.IsEditing());
  EXPECT_TRUE(last.IsEditing());
  // Past the last field the order begins again with the first, and Shift goes back the same way.
  Press(Key::Tab);
  EXPECT_TRUE(Field.IsEditing());
  Press(Key::Tab, true);
  EXPECT_TRUE(last.IsEditing());
  EXPECT_FALSE(Field.IsEditing());
}

TEST_F(TextInputTest, EndsEditing) {
  int backs = 0;
  Application::BackPressed().Add(&Field, [&backs] { ++backs; });
  Field.SetTextSilently("old");
  Field.ActivateInputField();
  Write("er");
  Press(Key::Escape);
  EXPECT_EQ(Field.Text(), "old") << "Escape discards the edit";
  EXPECT_EQ(backs, 0);
  Field.ActivateInputField();
  Press(Key::Escape);
  EXPECT_EQ(backs, 1) << "with nothing to discard it also goes back";
  Field.ActivateInputField();
  Write("er");
  Press(Key::Back);
  EXPECT_EQ(Field.Text(), "older") << "the back key only dismisses the keyboard";
  EXPECT_EQ(backs, 1);
  Field.ActivateInputField();
  Tap({300, 700});
  EXPECT_FALSE(Field.IsEditing());
  Press(Key::Back);
  EXPECT_EQ(backs, 2);
}

TEST_F(TextInputTest, CopiesAndPastes) {
  Field.SetTextSilently("one two");
  Field.ActivateInputField();
  Press(Key::A, false, true);
  Press(Key::X, false, true);
  EXPECT_EQ(Field.Text(), "");
  EXPECT_EQ(Window().Clipboard(), "one two");
  // A carriage return with a line feed, U+0085, U+2028 and U+2029 are one line break apiece; the
  // control characters U+0001 and U+009F are dropped.
  Window().SetClipboard("a\r\nb\x01\u0085c\u2028d\u2029e\u009F");
  Press(Key::V, false, true);
  EXPECT_EQ(Field.Text(), "a b c d e") << "pasted line breaks become spaces";
  Field.SetLines(TextLines::Several);
  Field.SetText(Window().Clipboard());
  EXPECT_EQ(Field.Text(), "a\nb\nc\nd\ne");
  Field.SetLines(TextLines::Single);
  Field.SetText("abc");
  Field.SetPassword(true);
  EXPECT_EQ(Field.TextLabel()->Text(), "•••");
  Press(Key::A, false, true);
  Press(Key::C, false, true);
  EXPECT_NE(Window().Clipboard(), "abc") << "a password is not copied";
}

TEST_F(TextInputTest, ShowsImeComposition) {
  Field.ActivateInputField();
  Window().Post(TextEvent{.Text = "ni", .IsPreview = true});
  FrameLoop::Step();
  EXPECT_EQ(Field.TextLabel()->Text(), "ni");
  EXPECT_EQ(Field.Text(), "");
  // The committed text takes the place of the preview instead of following it.
  Write("你");
  EXPECT_EQ(Field.TextLabel()->Text(), "你");
}

TEST_F(TextInputTest, KeepsTheCaretVisible) {
  Field.ActivateInputField();
  const auto caret = [this] {
    // The label is moved in the frame, so one has to pass before its offset is read.
    FrameLoop::Step();
    return LabelObject().Rect().AnchoredPosition().X + Field.TextLabel()->TextBox().CaretBox(Field.CaretPosition()).X;
  };
  Write("a text that is much longer than its field has room for");
  // The area is 180 pixels wide, so the caret at the end of the long text stands near its right
  // edge.
  EXPECT_GT(caret(), 160);
  EXPECT_LE(caret(), 180);
  Press(Key::Home);
  EXPECT_NEAR(caret(), 0, 5);
  Field.SetText("short");
  FrameLoop::Step();
  EXPECT_EQ(LabelObject().Rect().AnchoredPosition().X, 0);
}

TEST_F(TextInputTest, NavigatesAndScrollsMultipleLines) {
  Field.SetLines(TextLines::Several);
  Field.TextLabel()->SetAnchor(TextAnchor::Top);
  Field.ActivateInputField();
  Write("one");
  for (const char* line : {"two", "three", "four"}) {
    Press(Key::Enter);
    Write(line);
  }
  EXPECT_EQ(Field.Text(), "one\ntwo\nthree\nfour");
  EXPECT_GT(LabelObject().Rect().AnchoredPosition().Y, 30) << "the last line is visible";
  Press(Key::Home);
  // The lines begin at 0, 4, 8 and 14. Up leads from 14 to the line "three", whose end is 8 + 5 =
  // 13.
  EXPECT_EQ(Field.CaretPosition(), 14u);
  Press(Key::Up);
  Press(Key::End);
  EXPECT_EQ(Field.CaretPosition(), 13u);

  for (SceneObject* object : {&Field.Host(), LabelObject().Parent()}) object->Rect().SetSize({200, 300});
  Wait(0.1);
  EXPECT_EQ(LabelObject().Rect().AnchoredPosition().Y, 0) << "everything fits into the field now";
}

TEST_F(TextInputTest, DragSelectsTextOrScrollsTheEnclosingList) {
  SceneObject& list = AddBox("list", *Root, {0, 0, 400, 800}, Colors::White).Host();
  auto& view = list.AddComponent<ScrollView>();
  // The content is 1600 high with its lower edge at -800, so its upper edge is level with the
  // view's top, and the field at 900 lies at 100 in the window, where it was.
  SceneObject& content = Add("content", list, {0, -800, 400, 1600});
  view.SetContent(&content);
  Field.Host().SetParent(&content);
  Field.Host().Rect().SetAnchoredPosition({0, 900});
  Field.SetTextSilently("one two three");
  Swipe({20, 120}, {20, 220}, 5);
  EXPECT_FALSE(Field.IsEditing());
  // The upright swipe scrolls by its 100 pixels less the threshold, so from -800 the content gets
  // well past -750.
  EXPECT_GT(content.Rect().AnchoredPosition().Y, -750);

  view.SetVerticalPosition(1);
  Tap({12, 120});
  Wait(0.5);
  // In a field being edited, a swipe along the line selects instead, here from the start to the
  // end of the 13 characters.
  Swipe({12, 120}, {190, 120}, 5);
  EXPECT_EQ(Field.SelectionAnchor(), 0u);
  EXPECT_EQ(Field.CaretPosition(), 13u);
}

}  // namespace
}  // namespace Engine
