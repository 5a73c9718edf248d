/*
 * Checks the parts of the UI that depend on the device: safe area margins, text input focus,
 * snapshots of canvas elements and support mails. The UI tests build objects under Root, fill in
 * fields by name with Set and Refer, then step frames or send input and read back geometry, focus
 * or results. An object whose component needs its fields when it is enabled is created inactive
 * and switched on afterwards. The mail and snapshot tests change process-wide state, namely the
 * service locator and the link opener, and reset it before they end.
 */
#include "engine/app/SystemLinks.h"
#include "engine/controls/Button.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/device/MailComposer.h"
#include "framework/ui/device/SafeAreaManager.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/snapshots/CanvasElementRenderer.h"
#include "framework/ui/snapshots/ReplaceObjectWithCanvasRender.h"
#include "tests/engine/controls/ControlTest.h"

namespace Halvik {
namespace {

class DeviceTest : public ControlTest {
 protected:
  // The box that takes the taps also hosts the field, and the label is a child object tied to it
  // through the "label" field.
  MarletInputField& AddField(const char* name, const Rect& place) {
    SceneObject& object = AddBox(name, *Root, place, Colors::White).Host();
    auto& field = object.AddComponent<MarletInputField>();
    Refer(field, "label", Add("text", object, {10, 10, 300, 40}).AddComponent<Label>());
    return field;
  }
};

TEST_F(DeviceTest, SafeAreasFollowTheDevice) {
  Screen::SetSafeArea({0, 100, 400, 600});
  auto& manager = SceneObject::Create("manager", Root, false).AddComponent<SafeAreaManager>();
  // The safe area spans Y 100 to 700 on a screen 800 high, so the top edge ends up at 700 - 20 =
  // 680. Its left edge is at X 0, so the left offset of 50 must add nothing.
  Set(manager, "_topMarginOffset", "20");
  Set(manager, "_leftMarginOffset", "50");
  manager.Host().SetActive(true);
  SceneObject& content = SceneObject::Create("content", Root);
  content.Rect().SetSizeDelta({});
  content.AddComponent<SafeArea>();
  // A ScreenArea has to cover the full height, 0 to 800, even though its parent is held within the
  // safe area.
  SceneObject& background = SceneObject::Create("background", &content);
  background.Rect().SetSizeDelta({});
  background.AddComponent<ScreenArea>();
  const auto cornersOf = [](const SceneObject& object) {
    const auto corners = object.Rect().WorldCorners();
    return std::pair(corners[0], corners[2]);
  };
  FrameLoop::Step();
  EXPECT_EQ(cornersOf(content), std::pair(Vector2{0, 100}, Vector2{400, 680})) << "margins only where there is a notch";
  EXPECT_NEAR(cornersOf(background).first.Y, 0, 0.01f);
  EXPECT_NEAR(cornersOf(background).second.Y, 800, 0.01f);
  // No frame is stepped before the next check, so the new margins must already show when the
  // corners are read.
  Screen::SetSafeArea({0, 0, 400, 800});
  EXPECT_EQ(cornersOf(content), std::pair(Vector2{0, 0}, Vector2{400, 800}));
  int notifications = 0;
  // Refresh with an unchanged safe area must stay silent, so listeners do no needless work.
  manager.SafeAreaChangedEvent.Add(&manager, [&notifications] { ++notifications; });
  manager.Refresh();
  EXPECT_EQ(notifications, 0);
}

TEST_F(DeviceTest, AFieldLosesFocusOnAnOutsideTapAndHandsOffOnSubmit) {
  MarletInputField& name = AddField("name", {0, 600, 400, 60});
  MarletInputField& chat = AddField("chat", {0, 400, 400, 60});
  Refer(name, "handOffMarletInputField", chat);
  // With this set, a tap outside leaves chat open, whereas name, which lacks it, closes on the
  // same tap.
  Set(chat, "onlyManualKeyboardHide", "true");
  FrameLoop::Step();
  Tap({100, 630});
  EXPECT_EQ(MarletInputField::FocusedMarletInputField(), &name.Host());
  Write("Ala");
  // Selecting everything makes the next input replace "Ala" instead of adding to it.
  name.SelectAll();
  FrameLoop::Step();
  Write("Ola");
  EXPECT_EQ(name.Text(), "Ola");
  Tap({100, 50});
  EXPECT_FALSE(name.IsSelected());
  EXPECT_EQ(MarletInputField::FocusedMarletInputField(), nullptr);

  name.ActivateInputField();
  Press(Key::Enter);
  EXPECT_FALSE(name.IsSelected());
  EXPECT_TRUE(chat.IsSelected());
  Tap({100, 50});
  FrameLoop::Step();
  Write("hi");
  EXPECT_EQ(chat.Text(), "hi") << "it stays open, and keys still reach it";
  // Focus moves to name here. The outside tap that follows must leave chat unselected as well,
  // because its setting protects it just while it holds the focus.
  Tap({100, 630});
  EXPECT_TRUE(name.IsSelected());
  Tap({100, 50});
  EXPECT_FALSE(chat.IsSelected()) << "it is no longer the focused field";
}

TEST_F(DeviceTest, AFieldHandsOffEvenIfItsTemplateDeactivatesItFirst) {
  MarletInputField& name = AddField("name", {0, 600, 400, 60});
  MarletInputField& motto = AddField("motto", {0, 400, 400, 60});
  Refer(name, "handOffMarletInputField", motto);
  // Submitting now closes the field from within its own event, so the hand-off can't depend on the
  // field still being selected afterwards.
  name.Submitted.Wire(name, "Deactivate");
  name.ActivateInputField();
  Press(Key::Enter);
  EXPECT_TRUE(motto.IsSelected());
  // The order matters: name finishes its deselection and its edit, once each, before motto is
  // selected.
  EXPECT_EQ(Written, "name onSelect []\nname OnDeselect ---------- []\nname onEndEdit []\nmotto onSelect []\n");
}

TEST_F(DeviceTest, ASingleFrameTapOnAButtonKeepsTheFieldActive) {
  MarletInputField& field = AddField("field", {0, 600, 400, 60});
  // The button lies outside the field, so the same tap both counts as an outside tap and activates
  // the field through the click. The field must end up selected.
  AddBox("write", *Root, {0, 0, 100, 100}, Colors::White).Host().AddComponent<Button>().Clicked.Wire(field, "Activate");
  FrameLoop::Step();
  // The press is posted straight to the window, with no frame stepped here before the release, so
  // that both can fall into one frame.
  Window().Post(PointerEvent{.What = PointerEvent::Kind::Down, .Pointer = 1, .Position = {50, 50}});
  Up({50, 50});
  EXPECT_TRUE(field.IsSelected());
}

TEST_F(DeviceTest, RenderRequestsSettleInOrderEvenIfTheRendererStops) {
  auto& renderer = SceneObject::Create("renderer", Root).AddComponent<CanvasElementRenderer>();
  const auto ask = [&](float width) {
    return renderer.RequestCanvasElementRender(AddBox("card", *Root, {0, 0, width, 10}, Colors::White).Host());
  };
  // Declarators are initialized from left to right, so the requests are queued in this order:
  // widths 10, 0, 20 and 30.
  const auto first = ask(10), empty = ask(0), second = ask(20), last = ask(30);
  // Switching the renderer off and on must not lose the queue or change its order.
  renderer.Host().SetActive(false);
  renderer.Host().SetActive(true);
  FrameLoop::Step();
  EXPECT_EQ(first.Get()->Size(), Vector2(10, 10));
  // The card of zero width can't be rendered. Its request fails within these three frames, and
  // second has to wait behind it until the frame after them.
  for (int frame = 0; frame < 3; ++frame) FrameLoop::Step();
  EXPECT_THROW(empty.Get(), std::runtime_error);
  EXPECT_TRUE(second.IsPending());
  FrameLoop::Step();
  EXPECT_EQ(second.Get()->Size(), Vector2(20, 10));
  // Destroying the renderer must settle what is still queued, or a caller would wait for last
  // forever.
  renderer.Host().Destroy();
  FrameLoop::Step();
  EXPECT_FALSE(last.IsPending());
}

TEST_F(DeviceTest, SupportMailIncludesDeviceDetails) {
  // Escaping works on UTF-8 bytes, so the one letter ł becomes the two escapes %C5%82.
  EXPECT_EQ(MailComposer::EscapeText("a b+c&ł\n"), "a%20b%2Bc%26%C5%82%0A");
  // No service locator has been created at this point, and the result is an empty string instead
  // of a failure.
  EXPECT_EQ(MailComposer::UserInfo("1", "2", "3"), "");
  const TemporaryFolder folder;
  ServiceLocatorSetup setup;
  setup.Device.Model = "Model 7";
  ServiceLocator::Create(setup);
  const std::string info = MailComposer::UserInfo("1.2", "77", "");
  EXPECT_TRUE(info.starts_with("----- DO NOT DELETE -----\nTime: ")) << info;
  EXPECT_NE(info.find("\nVersion: 1.2\nPlayer ID: 77\nPlayer name: \nDevice: Model 7\n"), std::string::npos) << info;
  std::string opened;
  // The opener refers to a local variable, so it has to be replaced before the test returns.
  SystemLinks::SetOpener([&opened](const std::string& url) { opened = url; });
  MailComposer::SendMail("help@example.org", "A b", "c");
  EXPECT_EQ(opened, "mailto:help@example.org?subject=A%20b&body=c");
  Application::Start({.DataFolder = folder});  // with the game's own content
  MailComposer::SendToSupport("1.2", "77", "A+");
  EXPECT_TRUE(opened.starts_with("mailto:support@example.com?subject=")) << opened;
  EXPECT_NE(opened.find("%20-%20SUPPORT&body=%0A%0A%0A-----%20DO%20NOT"), std::string::npos) << opened;
  // The plus in the name "A+" must arrive escaped, and spaces must be written as %20, since a mail
  // link doesn't turn a plus back into a space.
  EXPECT_EQ(opened.find('+'), std::string::npos);
  SystemLinks::SetOpener({});
  Services::SetServiceLocator(nullptr);
}

// Stands in for an element that loads its content late. It reports loading until a test clears
// Loads, and the test then raises Completed itself to announce the end.
class LoadingCard : public Component, public IDelayedSetup {
 public:
  IWeakObservable<>& SetupComplete() override { return Completed; }
  bool IsLoading() const override { return Loads; }
  WeakEvent<> Completed;
  bool Loads = true;
};
TYPE(LoadingCard, Component) {}

TEST_F(DeviceTest, ReplacesAnElementWithItsSnapshot) {
  ServiceLocator::Create({});
  auto& renderer = SceneObject::Create("renderer", Root).AddComponent<CanvasElementRenderer>();
  Image& card = AddBox("card", *Root, {50, 50, 101, 60}, Colors::White);
  // The scaled card measures 50.5 x 30, and the snapshot is expected to be 50 x 30 whole pixels.
  card.Host().Rect().SetScale(0.5f);
  auto& loading = card.Host().AddComponent<LoadingCard>();
  Image& picture = AddBox("picture", *Root, {0, 0, 50, 30}, Colors::White);
  SceneObject& holder = SceneObject::Create("holder", Root, false);
  auto& replacement = holder.AddComponent<ReplaceObjectWithCanvasRender>();
  Refer(replacement, "_image", picture);
  Refer(replacement, "_objectToRender", card.Host());
  Set(replacement, "_replaceOnEnable", "true");

  SceneObject& gone = AddBox("gone", *Root, {0, 0, 10, 10}, Colors::White).Host();
  // This request is queued before the replacement asks for its own. Its object is destroyed before
  // a frame runs, so it must fail without blocking the one behind it.
  const auto lost = renderer.RequestCanvasElementRender(gone);
  gone.Destroy();
  holder.SetActive(true);
  Wait(0.1);
  EXPECT_FALSE(lost.IsPending());
  EXPECT_THROW(lost.Get(), std::runtime_error);
  ASSERT_NE(picture.CurrentSprite(), nullptr) << "unaffected by the failed request";
  EXPECT_EQ(picture.CurrentSprite()->Size(), (Vector2{50, 30}));
  const auto first = picture.CurrentSprite();
  // The flag is cleared before the event is raised, so a listener that asks IsLoading during the
  // event gets the final state. A second snapshot must then replace the one taken while loading.
  loading.Loads = false;
  loading.Completed.Raise();
  Wait(0.1);
  EXPECT_NE(picture.CurrentSprite(), first) << "once more, with all that was loaded";
  // The reference turns false once its object is destroyed, which shows that the replaced card
  // goes away together with the holder.
  const Ref<SceneObject> element = &card.Host();
  holder.Destroy();
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_FALSE(element);
  Services::SetServiceLocator(nullptr);
}

}  // namespace
}  // namespace Halvik
