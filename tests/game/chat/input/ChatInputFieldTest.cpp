/*
 * Tests the chat's input field together with an on-screen keyboard, without the rest of the game.
 * A fake keyboard supplies the height, the field reports changes to a subscriber, and taps and
 * keys show when the field keeps or loses its selection. Frames are stepped by hand, as height
 * changes are noticed from frame to frame.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/input/IOnScreenKeyboard.h"
#include "game/chat/input/ChatInputField.h"
#include "tests/engine/controls/ControlTest.h"

namespace Zemlo {
namespace {

struct ChatInputFieldTest : ControlTest {
  struct Keyboard : IOnScreenKeyboard {
    // Like a real keyboard, it has a height only while some input field has the focus.
    int Height() const override { return MarletInputField::FocusedMarletInputField() != nullptr ? Size : 0; }
    int Size = 200;
  };
  struct Chat : Tracked {
    // A hidden keyboard is recorded as 0, whatever height the change carries.
    void OnKeyboardChange(KeyboardChange& change) { Changes.push_back(change.IsShown ? change.Height : 0); }
    std::vector<int> Changes;
  };

  ChatInputFieldTest() {
    Core->AddService<IOnScreenKeyboard>(Keys);
    SceneObject& object = AddBox("field", *Root, {0, 600, 300, 60}, Colors::White).Host();
    Field = &object.AddComponent<ChatInputField>();
    Refer(*Field, "label", Add("text", object, {10, 10, 280, 40}).AddComponent<Label>());
    SceneObject& send = AddBox("send", *Root, {300, 600, 60, 60}, Colors::White).Host();
    Field->OnShowKeyboard().Subscribe(&Screen, &Chat::OnKeyboardChange);
    Exceptions(*Field).push_back(&send);
    FrameLoop::Step();
  }
  // The service locator is global, so it is cleared before this fixture's services go away.
  ~ChatInputFieldTest() override { Services::SetServiceLocator(nullptr); }

  static std::vector<Ref<SceneObject>>& Exceptions(ChatInputField& field) {
    const MemberInfo* member = Type::Of<ChatInputField>().FindField("_dontHideKeyboardWhenSelected");
    // The cast is unchecked. If the field's declared type changes, this type has to change with
    // it.
    return *static_cast<std::vector<Ref<SceneObject>>*>(member->In(static_cast<void*>(&field)));
  }

  const std::shared_ptr<ServiceLocator> Core = ServiceLocator::Create({});
  const std::shared_ptr<Keyboard> Keys = std::make_shared<Keyboard>();
  ChatInputField* Field = nullptr;
  Chat Screen;
};

TEST_F(ChatInputFieldTest, ReportsTheKeyboardWhileItIsShown) {
  Tap({50, 630});
  Screen.Changes.clear();
  FrameLoop::Step();
  Keys->Size = 260;
  FrameLoop::Step();
  EXPECT_EQ(Screen.Changes, (std::vector{200, 260}));
  // The keyboard is 260 high, so a tap at 100 lands on it and one at 400 lands above it.
  Tap({50, 100});
  EXPECT_TRUE(Field->IsSelected()) << "the tap was on the keyboard";
  Tap({50, 400});
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_FALSE(Field->IsSelected());
  // Two frames have passed since the tap, yet the hiding is reported once.
  EXPECT_EQ(std::ranges::count(Screen.Changes, 0), 1);
  EXPECT_EQ(Screen.Changes.back(), 0);

  Tap({50, 630});
  // Deactivating the object must deselect the field and report 0 at once, with no frame in
  // between.
  Field->Host().SetActive(false);
  EXPECT_FALSE(Field->IsSelected());
  EXPECT_EQ(Screen.Changes.back(), 0);
}

TEST_F(ChatInputFieldTest, StaysOpenForTheNextMessage) {
  Tap({50, 630});
  Write("one");
  // Hits the send box, which the fixture has listed as an exception that does not hide the
  // keyboard.
  Tap({330, 630});
  FrameLoop::Step();
  Write(" two");
  EXPECT_EQ(Field->Text(), "one two") << "the send button leaves it open";
  Press(Key::Enter);
  Write("!");
  EXPECT_EQ(Field->Text(), "one two!");
  // Escape ends the editing but keeps the draft.
  Press(Key::Escape);
  EXPECT_FALSE(Field->IsSelected());
  EXPECT_EQ(Field->Text(), "one two!");
}

}  // namespace
}  // namespace Zemlo
