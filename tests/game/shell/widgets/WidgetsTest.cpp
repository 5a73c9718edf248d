/*
 * Checks small view components one at a time on a bare test screen, without logging in to a game.
 * A component is added by its type or by its template name, gets its fields through reflection,
 * and is then driven by taps, handler calls or passing time. Many callbacks append to one Trace
 * string, so a single comparison covers both their order and their number. The tests at the end
 * cover helpers that need no scene.
 */
#include "engine/controls/Slider.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LineGroup.h"
#include "framework/ui/camera/SceneCamera.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "game/model/battle/BattleLines.h"
#include "game/shell/animation/AnimatorEventHelpers.h"
#include "game/shell/animation/BumpBehaviour.h"
#include "game/shell/animation/ExecuteOnEnable.h"
#include "game/shell/animation/TweenComposite.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/binding/ChatProperties.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/camera/RenderTextures.h"
#include "game/shell/utils/DateTexts.h"
#include "game/shell/utils/ItemConfigsComposer.h"
#include "game/shell/utils/SpriteCache.h"
#include "game/shell/widgets/GenericPullScrollBehaviour.h"
#include "game/shell/widgets/TimerWithThresholdsBehaviour.h"
#include "tests/framework/ui/ViewTest.h"

namespace Zemlo {
namespace {

class ShellWidgetsTest : public ViewTest {
 protected:
  // Adds a component by its name in templates. `fields` are set before it wakes.
  struct Setting {
    // A setting carries either text to parse or an object to refer to. The other pointer stays
    // null, and Attach chooses between them by checking Text.
    Setting(const char* name, const char* text) : Name(name), Text(text) {}
    Setting(const char* name, Object& target) : Name(name), Target(&target) {}
    const char* Name;
    const char* Text = nullptr;
    Object* Target = nullptr;
  };
  // Finds the class through the type registry, so a test can use a component whose class it cannot
  // name. The class and all the fields must be registered under the names given.
  static Component& Attach(SceneObject& object, std::string_view className, std::initializer_list<Setting> fields) {
    const Type& type = *Type::Find(className, Type::Of<Component>());
    // Waking is held back while the object is inactive, which is why it is activated again only
    // after the last field has been written.
    object.SetActive(false);
    Component& component = object.AddComponent(type);
    for (const Setting& setting : fields) {
      const FieldInfo& field = *type.FindField(setting.Name);
      // The type found by name describes the complete object, so the field is located from that
      // object's address and not from its Component base, which may lie elsewhere inside it.
      void* place = field.In(dynamic_cast<void*>(&component));
      // Naming a list field twice adds both objects to it, as the tests with _texts and _images
      // do.
      EXPECT_TRUE(setting.Text ? field.Value->Parse(setting.Text, place) : field.Value->Refer(place, setting.Target));
    }
    object.SetActive(true);
    return component;
  }
  template <class T>
  T& Make(std::initializer_list<Setting> fields) {
    // The cast throws if the short name leads to a type other than T, so a wrong lookup fails
    // here.
    return dynamic_cast<T&>(Attach(NewObject(), ShortTypeName<T>(), fields));
  }
  SceneObject& NewObject() { return SceneObject::Create("object", Root); }
  static void Call(Component& component, std::string_view handler) {
    Type::Of(typeid(component)).FindHandler(handler)->Call(dynamic_cast<void*>(&component), nullptr);
  }

  // Returns, for each value in turn, whether writing it raised the change event: "10" for changed, then unchanged.
  template <class TProperty, class... T>
  std::string ChangesOf(const T&... values) {
    auto& property = Add<TProperty>();
    // Each write first appends '0', and the handler turns that last character into '1' if the
    // event is raised. Writing 0, 5, 5, 6 to a new id thus builds "0", "01", "010" and "0101".
    std::string changes;
    property.Changed().Add(&property, [&] { changes.back() = '1'; });
    ((changes += '0', property.SetValue(values)), ...);
    return changes;
  }
};

TEST_F(ShellWidgetsTest, APropertyRaisesItsEventForAValueThatItConsidersDifferent) {
  EXPECT_EQ(ChangesOf<BattleIdProperty>(0, 5, 5, 6), "0101");
  EXPECT_EQ(ChangesOf<BattleLineIndexProperty>(std::nullopt, 0, 0, std::nullopt), "0101");
  // This property raises its event even when null follows null, so listeners run on both writes.
  EXPECT_EQ(ChangesOf<ChatSlotConfigProperty>(nullptr, nullptr), "11");
  // The second config differs from the first only in its last argument, which does not count as a
  // change. The third also differs in its third argument, which does.
  EXPECT_EQ(ChangesOf<UserAvatarConfigProperty>(UserAvatarConfig(1, true, true, true, true),
                                                UserAvatarConfig(1, true, true, true, false),
                                                UserAvatarConfig(1, true, false, true, false), std::nullopt),
            "1011");

  const auto fighter = [](std::int64_t score) {
    const auto log = std::make_shared<FighterLog>();
    log->Score.Update(score);
    return log;
  };
  // The two logs with a score of 0 are separate objects, yet the second raises nothing, so the
  // property compares what they hold and not their addresses.
  EXPECT_EQ(ChangesOf<FighterProperty>(nullptr, fighter(0), fighter(0), fighter(9)), "0101");
  const auto member = std::make_shared<GuildMember>();
  using Row = GuildMemberSlotConfig;
  // The flag that ends the second row is not compared, while a new number and a missing member
  // both count as changes.
  EXPECT_EQ(ChangesOf<GuildMemberSlotProperty>(Row{{}, member, 1}, Row{{}, member, 1, true}, Row{{}, member, 2},
                                               Row{{}, nullptr, 2}),
            "1011");
}

TEST_F(ShellWidgetsTest, AnAttackIsPerformedWhenEveryWiredViewHasReported) {
  auto& attack = Add<PerformAttackProperty>();
  int performed = 0;
  attack.AttackPerformed().Add(&attack, [&] { ++performed; });
  // Two wired handlers mean that two reports are needed. SetValue raises the change event, whose
  // first handler reports at once; Refresh reports nothing, so the call by hand below supplies the
  // second.
  attack.Changed().Wire(attack, "OnPerformed");
  attack.Changed().Wire(Add<HeroIdProperty>(), "Refresh");
  attack.Changed().Add(&attack, [] {});  // not counted
  // The second round shows that the count of reports starts again with each value.
  for (int round = 0; round < 2; ++round) {
    attack.SetValue(nullptr);
    EXPECT_EQ(performed, round);
    attack.OnPerformed();
    EXPECT_EQ(performed, round + 1);
  }
}

TEST_F(ShellWidgetsTest, APullWaitsUntilThePreviousLoadHasSettled) {
  auto& scroll = Add<ScrollRectEx>();
  auto& pull = Make<GenericPullScrollBehaviour>({{"_scrollRect", scroll}});
  std::optional<Promise<>> load;
  int pulls = 0;
  pull.Setup([&] { return ++pulls, load; });
  scroll.OnPullEnd.Invoke();
  // The first pull returned no promise, so the next one runs at once and returns this pending one.
  // The third is ignored, which leaves two pulls. A rejection also settles the load and lets the
  // last pull through.
  load.emplace();
  scroll.OnPullEnd.Invoke();
  scroll.OnPullEnd.Invoke();
  EXPECT_EQ(pulls, 2);
  load->Reject("no connection");
  scroll.OnPullEnd.Invoke();
  EXPECT_EQ(pulls, 3);
}

TEST_F(ShellWidgetsTest, ThresholdsRunLastAddedFirstAndDoNotOutliveTheirTimer) {
  auto& timer = Add<TimerWithThresholdsBehaviour>();
  std::int64_t now = 0;
  const auto note = [&](const char* text) { return [this, text] { Trace += text; }; };
  timer.SetTimer([&] { return now; }, 100);
  // The next SetTimer drops this threshold. If it stayed, its text would turn up in the trace,
  // because the time left falls far below 50.
  timer.AddThreshold(50, note("old "));
  timer.SetTimer([&] { return now; }, 10);
  timer.AddThreshold(10, note("passed "));
  timer.AddThreshold(6, note("six "));
  timer.AddThreshold(5, note("five "));
  timer.AddThreshold(1, note("one "));
  // Five seconds are left after this jump, which reaches 6 and 5 together but not 1. Of those two
  // the later one added runs first. The threshold at 10 was already due when the timer started, so
  // it comes before both.
  now = 5;
  Wait(2.5);
  EXPECT_EQ(Trace, "passed five six ");
  timer.StopAndHideTimer();
}

TEST_F(ShellWidgetsTest, DotsCycleAndABroadcastReachesItsLabels) {
  auto& first = Add<Label>();
  auto& second = Add<Label>();
  Component& broadcast = Attach(NewObject(), "TextBroadcast", {{"_texts", first}, {"_texts", second}});
  // The dots are written to the broadcast, which passes them on to both labels. A step of 1 is
  // just longer than the delay of 0.99, so every step moves on by one text.
  Attach(NewObject(), "DotDotDot", {{"_text", broadcast}, {"_delaySec", "0.99"}});
  for (const char* dots : {".", "..", "...", "."}) {
    EXPECT_EQ(first.Text() + "|" + second.Text(), Format("{0}|{0}", dots));
    FrameLoop::Step(1);
  }
}

TEST_F(ShellWidgetsTest, OnlyAQuickSecondPressIsADoubleTap) {
  SceneObject& button = AddBox("button", *Root, {0, 0, 100, 100}, Red).Host();
  Component& taps = Attach(button, "DoubleTapButton", {});
  auto& event = static_cast<Event<>&>(Type::Of(typeid(taps)).FindEvent("_onDoubleTap")->In(&taps));
  event.Add(&taps, [&] { Trace += "double "; });
  Tap({50, 50});
  Wait(0.3);
  Tap({50, 50});
  EXPECT_EQ(Trace, "");
  // The tap before this one came too late for the first but is recent enough here. A double tap
  // does not use up its second press, so the last three taps make two overlapping pairs.
  Tap({50, 50});
  Tap({50, 50});
  EXPECT_EQ(Trace, "double double ");
}

TEST_F(ShellWidgetsTest, AnInertElementTakesItsDurationWhateverTheDistance) {
  SceneObject& outer = NewObject();
  outer.AddComponent<VerticalGroup>();
  SceneObject& box = SceneObject::Create("box", &outer);
  auto& group = box.AddComponent<VerticalGroup>();
  auto& content = Add<LayoutElement>("content", &box);
  Attach(
      box, "InertLayoutElement",
      {{"_element", group}, {"_layoutPriority", "2"}, {"_selectedMode", "ConstantDuration"}, {"_lerpDuration", "1"}});
  float from = 0;
  for (const float to : {600.f, 540.f}) {
    content.SetPreferredHeight(to);
    Wait(0.5);
    // The change from 0 to 600 is at 300 after half of its second, give or take 30, and the one
    // from 600 to 540 is at 570, give or take 3. Both take the same time although one is ten times
    // as long.
    EXPECT_NEAR(Layout::PreferredSize(box).Y, (from + to) / 2, std::abs(to - from) / 20);
    Wait(0.6);
    EXPECT_EQ(Layout::PreferredSize(box).Y, to);
    from = to;
  }
}

TEST_F(ShellWidgetsTest, SizesAndPositionsFollowTheScreenInCanvasUnits) {
  Root->GetComponent<Canvas>()->SetReferenceSize({800, 1600});
  auto& element = Add<LayoutElement>();
  SceneObject& object = element.Host();
  Attach(object, "PreferredHeightAsScreen", {{"_layoutElement", element}, {"_parent", *Root}, {"_ratio", "0.25"}});
  Attach(object, "PreferredWidthAsScreen", {{"_layoutElement", element}, {"_parent", *Root}, {"_minWidth", "900"}});
  // A quarter of the canvas height of 1600 is 400, and the minimum width of 900 wins over a canvas
  // that is only 800 wide.
  EXPECT_EQ(element.PreferredHeight(), 400);
  EXPECT_EQ(element.PreferredWidth(), 900);

  Component& positioner = Attach(object, "RectTransformPositioner", {{"_rectTransform", object}});
  Call(positioner, "SetOutsideOfLeftScreenBorder");
  Call(positioner, "SetOutsideOfTopScreenBorder");
  // Each handler moves one axis by a whole canvas and leaves the other alone, so both offsets
  // remain after the two calls.
  EXPECT_EQ(object.Rect().AnchoredPosition(), Vector2(-800, 1600));
}

TEST_F(ShellWidgetsTest, ATweenIsAimedAtAnEdgeOfTheScreenAndItsObjectScaled) {
  auto& tween = Make<TweenAnimation>({{"field", "position"}, {"to", "0 0"}, {"seconds", "0.2"}});
  SceneObject& object = tween.Target();
  Component& aim = Attach(NewObject(), "TweenScreenPositioner", {{"_animation", tween}});
  // The top edge is expected with X back at 0, so the end value of the first round must not carry
  // over into the second. Waiting 0.4 seconds leaves ample time for a tween of 0.2.
  for (const auto& [handler, end] : {std::pair("SetEndValueOnLeft", Vector2(-1, 0)), {"SetEndValueOnTop", {0, 1}}}) {
    Call(aim, handler);
    tween.Play();
    Wait(0.4);
    EXPECT_EQ(object.Rect().AnchoredPosition(), Vector2(end.X * Screen::Size().X, end.Y * Screen::Size().Y));
  }

  Component& scaler = Attach(NewObject(), "RectTransformScaler", {{"_rectTransform", object}, {"_scale", "2 3"}});
  Call(scaler, "SetCustomScale");
  EXPECT_EQ(object.Rect().Scale(), Vector2(2, 3));
  Call(scaler, "SetScaleToZero");
  EXPECT_EQ(object.Rect().Scale(), Vector2());
}

TEST_F(ShellWidgetsTest, IconsOfAScrolledRowStopAtThePin) {
  SceneObject& row = NewObject();
  SceneObject& icons = SceneObject::Create("icons", &row);
  SceneObject& pin = NewObject();
  Attach(row, "PinTopIcons", {{"_moveTarget", icons}, {"_pinTarget", pin}});
  // The icons take the higher of the row and the pin at 200. A row at 100 leaves them at 200, and
  // at 250 they move with the row again.
  for (const auto& [height, expected] : {std::pair(300.f, 300.f), {200.f, 200.f}, {100.f, 200.f}, {250.f, 250.f}}) {
    pin.Rect().SetWorldPosition({0, 200});
    row.Rect().SetWorldPosition({0, height});
    FrameLoop::Step();
    EXPECT_NEAR(icons.Rect().WorldPosition().Y, expected, 0.01) << height;
  }
}

TEST_F(ShellWidgetsTest, ASliderIsToggledBetweenItsEnds) {
  auto& slider = Add<Slider>();
  Component& toggle = Attach(slider.Host(), "SliderEx", {});
  FrameLoop::Step();
  for (const float value : {1.f, 0.f}) {
    Call(toggle, "ToggleValue");
    EXPECT_EQ(slider.NormalizedValue(), value);
  }
}

TEST_F(ShellWidgetsTest, AFieldOfViewFollowsTheScaleOfItsObject) {
  // With the root at 1, the scale of 0.5 set below is all that acts on the camera, and 60 becomes
  // 30.
  Root->Rect().SetScale(1);
  auto& camera = Add<SceneCamera>();
  SceneObject& half = NewObject();
  half.Rect().SetScale(0.5f);
  Attach(SceneObject::Create("plain", &half), "CameraScaler", {{"_size", "60"}, {"_camera", camera}});
  EXPECT_EQ(camera.FieldOfView(), 30);
  // The inverse mirrors the scale around 1 instead of dividing by it: 60 times (2 - 0.5) is 90,
  // where 60 / 0.5 would be 120.
  Attach(SceneObject::Create("inverse", &half), "CameraScaler",
         {{"_size", "60"}, {"_camera", camera}, {"_inverse", "true"}});
  EXPECT_EQ(camera.FieldOfView(), 90);
}

TEST_F(ShellWidgetsTest, ABumpIgnoresAnotherUntilItIsBack) {
  SceneObject& icon = NewObject();
  auto& bump = Make<BumpBehaviour>({{"_rect", icon}, {"_scale", "2"}, {"_duration", "1"}});
  for (int round = 0; round < 2; ++round) {
    bump.Bump();
    Wait(0.5);
    bump.Bump();
    Wait(0.25);
    // The first bump is 0.75 seconds into its one second of growth from 1 to 2, so the scale is
    // 1.75. A restart at 0.5 would not have come that far. The way back ends within the 2.15
    // seconds waited in all, and the next round may bump again.
    EXPECT_NEAR(icon.Rect().Scale().X, 1.75, 0.05);
    Wait(1.4);
    EXPECT_EQ(icon.Rect().Scale().X, 1);
  }
}

TEST_F(ShellWidgetsTest, ARestartedCompositeRejectsItsEarlierPromise) {
  // A composite without animations has nothing to wait for, so its promise is resolved on return.
  EXPECT_TRUE(Make<TweenComposite>({}).PlayAnimations().IsResolved());
  auto& quick = Make<TweenAnimation>({{"to", "2"}, {"seconds", "0.2"}});
  auto& slow = Make<TweenAnimation>({{"to", "3"}, {"seconds", "1"}});
  auto& composite = Make<TweenComposite>({{"_animations", quick}, {"_animations", slow}});
  const Promise<> first = composite.PlayAnimations();
  const Promise<> second = composite.PlayAnimations();
  EXPECT_TRUE(first.IsRejected());
  // After 0.5 seconds the quick tween has ended and the slow one has not, so the promise is still
  // pending. It resolves only when the longest tween is done.
  Wait(0.5);
  EXPECT_EQ(quick.Target().Rect().Scale().X, 2);
  EXPECT_TRUE(second.IsPending());
  Wait(0.6);
  EXPECT_TRUE(second.IsResolved());
  // Passing true puts the targets back to their start even though the tweens have ended: the slow
  // one had reached 3 and returns to 1.
  composite.StopCurrentAnimations(true);
  EXPECT_EQ(slow.Target().Rect().Scale().X, 1);
}

TEST_F(ShellWidgetsTest, AnimatorEventsRunByKeyInOrder) {
  auto& events = Add<AnimatorMultiEventsHelper>();
  events.OnEventCalled.Add(&events, [&](const std::string& key) { Trace += key + ";"; });
  // This reference is used for the removal after two more events were added, so adding events must
  // not invalidate it.
  auto& first = events.AddEvent("hit", &events, [&] { Trace += "1"; });
  events.AddEvent("Hit", &events, [&] { Trace += "2"; });
  events.AddEvent("hit", &events, [&] { Trace += "3"; });
  // Handlers with this exact key run in the order they were added, and OnEventCalled follows with
  // the key, which gives "13hit;". The handler under "Hit" is left out because keys are matched
  // with their case.
  events.InvokeEvent("hit");
  events.RemoveEvent(first);
  events.InvokeEvent("hit");
  EXPECT_EQ(Trace, "13hit;3hit;");
}

TEST_F(ShellWidgetsTest, AnActionOnEnableWaitsItsFramesEvenIfDisabledAgain) {
  auto& execute = Make<ExecuteOnEnable>({{"_framesDelay", "2"}});
  execute.Setup([&] { Trace += "run"; });
  execute.SetEnabled(false);
  // Switching on starts the wait of two frames, and switching off right after does not cancel it.
  // The action still runs only once, although the component was already enabled when Make returned
  // it.
  execute.SetEnabled(true);
  execute.SetEnabled(false);
  EXPECT_EQ(Trace, "");
  Wait(0.1);
  EXPECT_EQ(Trace, "run");
}

TEST_F(ShellWidgetsTest, ACutoutLeavesItsMaskOpenAndFollowsIt) {
  SceneObject& mask = UiTest::Add("mask", *Root, {100, 100, 50, 50});
  Attach(UiTest::Add("shade", *Root, {0, 0, 400, 800}), "CutoutImage", {{"color", "#FF0000"}, {"_mask", mask}});
  FrameLoop::Step();
  Picture picture = Screen::TakePicture();
  EXPECT_EQ(PixelAt(picture, 120, 120), Colors::Black);
  // The mask covers 100 to 150 on both axes, so 95 and 155 lie five outside each of its four
  // edges.
  for (const auto& [x, y] : {std::pair{95, 120}, {155, 120}, {120, 95}, {120, 155}})
    EXPECT_EQ(PixelAt(picture, x, y), Red);

  // Moving the mask must close the old hole as well as open the new one, so both places are looked
  // at after a frame.
  mask.Rect().SetAnchoredPosition({200, 200});
  FrameLoop::Step();
  picture = Screen::TakePicture();
  EXPECT_EQ(PixelAt(picture, 120, 120), Red);
  EXPECT_EQ(PixelAt(picture, 220, 220), Colors::Black);
}

TEST_F(ShellWidgetsTest, ATextureCameraShowsAnOffscreenObjectInAnImage) {
  // The figure lies to the left of the screen, so green inside the image can come only through the
  // camera's texture.
  Image& figure = AddBox("figure", *Root, {-500, 0, 100, 100}, Green);
  auto& camera = figure.Host().AddComponent<TextureCamera>();
  auto& image = UiTest::Add("view", *Root, {0, 0, 100, 100}).AddComponent<RawImage>();
  auto& provider = Make<RenderTextureProvider>({{"_cameras", camera}, {"_image", image}, {"_size", "HalfScreen"}});
  FrameLoop::Step();
  EXPECT_EQ(image.CurrentTexture()->Width(), 200);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 50, 50), Green);
  EXPECT_TRUE(IsVisibleFrom(figure.Host(), camera));
  EXPECT_FALSE(IsVisibleFrom(image.Host(), camera));

  // Disabling the provider takes the texture away from the camera again, and the place of the
  // image turns black.
  provider.SetEnabled(false);
  EXPECT_EQ(camera.TargetTexture(), nullptr);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 50, 50), Colors::Black);
}

TEST_F(ShellWidgetsTest, SeveralImagesShowOneTemporaryPictureUntilItsOwnerIsGone) {
  Image& figure = AddBox("figure", *Root, {-500, 0, 100, 100}, Green);
  auto& camera = figure.Host().AddComponent<TextureCamera>();
  auto& left = UiTest::Add("left", *Root, {0, 0, 100, 100}).AddComponent<RawImage>();
  auto& right = UiTest::Add("right", *Root, {200, 0, 100, 100}).AddComponent<RawImage>();
  Make<TemporaryRenderTextureImagesList>({{"_camera", camera}, {"_images", left}, {"_images", right}});
  FrameLoop::Step();
  Picture picture = Screen::TakePicture();
  EXPECT_EQ(PixelAt(picture, 50, 50), Green);
  EXPECT_EQ(PixelAt(picture, 250, 50), Green);

  // This component takes the camera and the left image over from the list, which is still enabled.
  // Disabling it hides that image and leaves the camera without a texture instead of giving them
  // back.
  auto& single = Make<TemporaryRenderTexture>({{"_camera", camera}, {"_image", left}, {"_textureSize", "64 32"}});
  EXPECT_EQ(left.CurrentTexture()->Width(), 64);
  EXPECT_EQ(camera.TargetTexture(), left.CurrentTexture());
  single.SetEnabled(false);
  EXPECT_FALSE(left.IsEnabled());
  EXPECT_EQ(camera.TargetTexture(), nullptr);
}

TEST(ShellUtilitiesTest, TheSpriteCacheOwnsNothing) {
  SpriteCache cache;
  auto sprite = std::make_shared<Sprite>(std::make_shared<Texture>(Picture(1, 1)));
  cache.Add("pl", sprite);
  // A sprite under an empty name is not kept: the lookup gives null while the sprite is still
  // alive.
  cache.Add("", sprite);
  EXPECT_EQ(cache.TryGet("pl"), sprite);
  EXPECT_EQ(cache.TryGet(""), nullptr);
  // This drops the last owner. The cache does not keep the sprite alive, so its entry then gives
  // null.
  sprite = nullptr;
  EXPECT_EQ(cache.TryGet("pl"), nullptr);
}

TEST(ShellUtilitiesTest, TheComposerSumsRewardsOfOneKind) {
  ItemConfigsComposer composer;
  composer.AddItem(std::make_shared<GemConfig>(10));
  composer.AddItems({std::make_shared<GemConfig>(5)});
  const Configs composed = composer.Compose();
  // Gems added singly and in a list end up in one config with 10 + 5 = 15.
  ASSERT_EQ(composed.size(), 1u);
  EXPECT_EQ(dynamic_cast<GemConfig&>(*composed.front()).Amount, 15u);
}

TEST(ShellUtilitiesTest, MinutesHaveAtMostOneDecimal) {
  EXPECT_EQ(DateTexts::Minutes(300), "5");
  EXPECT_EQ(DateTexts::Minutes(150), "2.5");
  // 200 seconds are 3.33 minutes, cut to one decimal, while a whole number such as 5 is shown
  // without one.
  EXPECT_EQ(DateTexts::Minutes(200), "3.3");
}

}  // namespace
}  // namespace Zemlo
