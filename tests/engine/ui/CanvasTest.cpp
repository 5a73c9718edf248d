/*
 * Tests a canvas from layout to pixels: how it scales to the window, in which order graphics are
 * drawn and hit, how masks and groups affect a subtree, and when a frame is drawn at all. Most
 * tests build a small tree under Root and compare pixels, hit names or frame counts before and
 * after a change. The last one makes random changes and compares the patched draw list with one
 * built anew. Screen, Application and the sorting layers are static state, so tests that change
 * the layers or the pause undo that at the end.
 */
#include "engine/math/Random.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/RectMask.h"
#include "tests/engine/ui/UiTest.h"

namespace Engine {
namespace {

class CanvasTest : public UiTest {
 protected:
  // Names come topmost first, each followed by a space, so "low high " means that low covers high.
  // An empty string means that nothing was hit.
  static std::string HitsAt(Vector2 point) {
    std::string names;
    for (const Graphic* graphic : Canvas::GraphicsAt(point)) names += graphic->Host().Name() + " ";
    return names;
  }
};

TEST_F(CanvasTest, FitsItsReferenceSizeIntoAnyWindow) {
  const struct {
    CanvasFit Fit;
    Vector2 Window;
    Vector2 Size;
  } cases[] = {
      {CanvasFit::Whole, {200, 400}, {100, 200}},   {CanvasFit::Whole, {200, 200}, {150, 200}},
      {CanvasFit::Width, {200, 300}, {100, 150}},   {CanvasFit::Height, {100, 400}, {50, 200}},
      {CanvasFit::Whole, {100, 1000}, {100, 1000}},
  };
  auto& canvas = *Root->GetComponent<Canvas>();
  for (const auto& c : cases) {
    canvas.SetFit(c.Fit);
    Screen::SetSize(c.Window);
    EXPECT_EQ(Root->Rect().Size(), c.Size) << c.Window.X << " x " << c.Window.Y;
    // The canvas has its origin in the middle, while screen coordinates start at a corner of the
    // window.
    EXPECT_EQ(canvas.ToScreen({0, 0}), c.Window / 2);
    EXPECT_EQ(canvas.ToCanvas({c.Window.X / 2, 0}).Y, -c.Size.Y / 2);
  }
  Screen::SetSize({0, 0});
  // The size still in place is the window of the last case above, so this line has to change with
  // that table.
  EXPECT_EQ(Screen::Size(), (Vector2{100, 1000})) << "a zero size is ignored";
}

TEST_F(CanvasTest, DrawsInTreeOrderUnlessSortingIsOverridden) {
  Image& low = AddBox("low", *Root, {0, 0, 50, 50}, Red);
  AddBox("high", *Root, {0, 0, 50, 50}, Green);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 10, 10), Green);

  Canvas& lifted = low.Host().AddComponent<Canvas>();
  lifted.SetSortingOrder(5);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 10, 10), Green) << "only a canvas that overrides sorting leaves the order";
  lifted.SetOverridesSorting(true);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 10, 10), Red);
  EXPECT_EQ(HitsAt({10, 10}), "low high ");
  lifted.SetEnabled(false);
  EXPECT_EQ(HitsAt({10, 10}), "high ") << "a disabled canvas hides its subtree";
  // Without its own canvas, low returns to its place in the tree, below the sibling that was added
  // later.
  low.Host().RemoveComponent(lifted);
  EXPECT_EQ(HitsAt({10, 10}), "high low ");
}

TEST_F(CanvasTest, SortsByLayerBeforeOrder) {
  // Layers are listed from back to front. The layer decides before the order does, so "a" in Front
  // wins with -5 and "b" in Back loses with 100. The unknown layer of "c" counts as Default.
  Canvas::SetSortingLayers({"Back", "Default", "Front"});
  for (const auto& [name, layer, order] :
       {std::tuple("a", "Front", -5), std::tuple("b", "Back", 100), std::tuple("c", "unknown", 3)}) {
    Canvas& canvas = AddBox(name, *Root, {0, 0, 50, 50}, Red).Host().AddComponent<Canvas>();
    canvas.SetOverridesSorting(true);
    canvas.SetSortingLayer(layer);
    canvas.SetSortingOrder(order);
  }
  EXPECT_EQ(HitsAt({10, 10}), "a c b ");
  // The layers are shared by all canvases, so the next test would inherit them.
  Canvas::SetSortingLayers({"Default"});
}

TEST_F(CanvasTest, HitTestRespectsMasksGroupsAndPadding) {
  SceneObject& window = Add("window", *Root, {0, 0, 50, 100});
  window.AddComponent<RectMask>();
  AddBox("long", window, {0, 0, 100, 50}, Red);
  Image& small = AddBox("small", *Root, {60, 60, 10, 10}, Green.WithAlpha(0));
  EXPECT_EQ(HitsAt({40, 10}), "long ");
  EXPECT_EQ(HitsAt({60, 10}), "") << "the mask cuts it off";
  EXPECT_EQ(HitsAt({55, 65}), "");
  // The first padding value widens the hit area on the left: the box starts at 60, and with 10
  // more it reaches 50, so the point at 55 is now inside.
  small.SetRaycastPadding({10, 0, 0, 0});
  EXPECT_EQ(HitsAt({55, 65}), "small ") << "transparent graphics can still be hit";
  small.SetRaycastTarget(false);
  EXPECT_EQ(HitsAt({55, 65}), "");

  auto& group = window.AddComponent<CanvasGroup>();
  group.SetBlocksRaycasts(false);
  EXPECT_EQ(HitsAt({40, 10}), "");
  auto& inner = window.Children()[0]->AddComponent<CanvasGroup>();
  // The inner group stops looking at its parents, so the setting on the window no longer applies
  // to "long".
  inner.SetIgnoresParentGroups(true);
  EXPECT_EQ(HitsAt({40, 10}), "long ");
  window.SetActive(false);
  EXPECT_EQ(HitsAt({40, 10}), "");
}

TEST_F(CanvasTest, RaycasterHitsOnlyItsSubtree) {
  SceneObject& panel = Add("panel", *Root, {0, 0, 100, 100});
  auto& raycaster = panel.AddComponent<GraphicRaycaster>();
  Image& inside = AddBox("inside", panel, {0, 0, 50, 50}, Red);
  AddBox("above", *Root, {0, 0, 50, 50}, Red);
  // "above" lies over the same point and is drawn later, but it is not below the panel, so this
  // raycaster leaves it out.
  EXPECT_EQ(raycaster.Raycast({10, 10}), (std::vector<Graphic*>{&inside}));
}

TEST_F(CanvasTest, GroupsFadeAndDisableTheirSubtree) {
  SceneObject& outer = Add("outer", *Root, {0, 0, 100, 100});
  SceneObject& inner = Add("inner", outer, {0, 0, 100, 100});
  AddBox("box", inner, {0, 0, 50, 50}, Blue);
  auto& outerGroup = outer.AddComponent<CanvasGroup>();
  auto& innerGroup = inner.AddComponent<CanvasGroup>();
  outerGroup.SetAlpha(0.5f);
  innerGroup.SetAlpha(0.5f);
  outerGroup.SetInteractable(false);
  // Alphas multiply down the tree, 0.5 * 0.5 = 0.25. Once the inner group ignores its parents, its
  // own 0.5 is left, and the outer group's ban on interaction ends for it as well.
  EXPECT_NEAR(PixelAt(Screen::TakePicture(), 10, 10).B, 0.25f, 0.01f);
  EXPECT_FALSE(CanvasGroup::AllowsInteraction(inner));
  innerGroup.SetIgnoresParentGroups(true);
  EXPECT_NEAR(PixelAt(Screen::TakePicture(), 10, 10).B, 0.5f, 0.01f);
  EXPECT_TRUE(CanvasGroup::AllowsInteraction(inner));
}

TEST_F(CanvasTest, DrawsNothingWhenNothingChanged) {
  Image& box = AddBox("box", *Root, {0, 0, 50, 50}, Red);
  // The first step draws the new box. The count is read after it, so that later steps are measured
  // from a settled screen.
  FrameLoop::Step();
  const std::size_t frames = Screen::DrawCounts().Frames;
  FrameLoop::Step();
  // Neither setting the tint it already has nor scaling an object outside the canvas may cost a
  // frame.
  box.SetTint(Red);
  SceneObject::Create("elsewhere").Rect().SetScale(2);
  FrameLoop::Step();
  EXPECT_EQ(Screen::DrawCounts().Frames, frames);
  box.SetTint(Blue);
  FrameLoop::Step();
  EXPECT_EQ(Screen::DrawCounts().Frames, frames + 1);
}

TEST_F(CanvasTest, DrawsNothingWhilePaused) {
  Image& box = AddBox("box", *Root, {0, 0, 50, 50}, Red);
  FrameLoop::Step();
  const std::size_t frames = Screen::DrawCounts().Frames;
  Application::SetPaused(true);
  // The change is made while paused and must not be lost: it is drawn once, on the first step
  // after the pause.
  box.SetTint(Blue);
  FrameLoop::Step();
  EXPECT_EQ(Screen::DrawCounts().Frames, frames);
  Application::SetPaused(false);
  FrameLoop::Step();
  EXPECT_EQ(Screen::DrawCounts().Frames, frames + 1) << "the change shows now";
}

TEST_F(CanvasTest, HandlesWindowEvents) {
  Screen::Show(Window::OpenHidden({.Width = 300, .Height = 600, .UnsafeEdges = {0, 0.1f, 0, 0}}));
  Window& window = *Screen::CurrentWindow();
  // 300 / 100 and 600 / 200 both give a scale of 3. The unsafe edge takes a tenth of the height,
  // 60, which leaves 540 below.
  EXPECT_EQ(Root->Rect().ToWorld().Zoom(), 3);
  EXPECT_EQ(Screen::SafeArea(), (Rect{0, 0, 300, 540}));
  window.Resize(100, 200);
  window.Post(WindowEvent::Paused);
  window.StartTextInput({});
  window.Post(TextEvent{"a"});
  std::size_t eventCount = 0;
  // The hook counts the queue during the input phase. The resize and the pause were dealt with by
  // the screen itself, so just the text event is left. eventCount is declared first because it has
  // to outlive the hook that writes to it.
  const FrameHook beforeControls(FramePhase::Input, [&eventCount] { eventCount = Screen::TakeInput().size(); }, -50);
  FrameLoop::Step();
  EXPECT_EQ(Screen::Size(), (Vector2{100, 200}));
  EXPECT_TRUE(Application::IsPaused());
  EXPECT_EQ(eventCount, 1u) << "input events stay queued";
  Application::SetPaused(false);
  Screen::Show(nullptr);
}

TEST_F(CanvasTest, RendersASingleSubtree) {
  SceneObject& faded = Add("faded", *Root, {0, 0, 100, 200});
  faded.AddComponent<CanvasGroup>().SetAlpha(0);
  AddBox("behind", faded, {0, 0, 100, 100}, Blue);
  // The card lies outside the screen and below a group with alpha 0, so nothing of it can be seen
  // there. Its own picture must show it all the same.
  SceneObject& card = Add("card", faded, {500, 20, 20, 20});
  AddBox("left", card, {0, 0, 10, 20}, Red);
  const Picture whole = Screen::TakePicture();
  // The card is 20 x 20 and the picture 40 x 40, so it is drawn at twice its size: the red half
  // covers x from 0 to 20, and 30 falls on the empty half, which stays transparent.
  const Picture picture = Screen::TakePictureOf(card, {40, 40});
  EXPECT_EQ(PixelAt(picture, 5, 5), Red);
  EXPECT_EQ(picture.At(30, 5).A, 0);
  EXPECT_TRUE(std::ranges::equal(Screen::TakePicture().Pixels(), whole.Pixels()))
      << "the screen itself stays as it was";
}

// After any sequence of changes, the incrementally built draw list must equal a full rebuild.
TEST_F(CanvasTest, IncrementalDrawListEqualsAFullRebuild) {
  // The fixed seed repeats the same sequence on each run, so the round named in a failure can be
  // reached again.
  Random random(7);
  const auto anywhere = [&] { return Rect{random.Float(-50, 100), random.Float(-50, 200), 40, 40}; };
  std::vector<SceneObject*> objects{Root};
  for (int i = 0; i < 40; ++i) {
    // The upper bound is exclusive, otherwise this could index past the end. Parents are drawn
    // from Root and the boxes made so far, which gives a tree of random depth.
    SceneObject& parent = *objects[static_cast<std::size_t>(random.Integer(0, static_cast<int>(objects.size())))];
    Image& box = AddBox("box", parent, anywhere(), {random.Float(), random.Float(), random.Float()});
    // Textures, masks and groups are spread at different intervals so that they meet in varying
    // combinations. Separate textures and clips are what splits the list into batches.
    if (i % 3 == 0) box.SetSprite(std::make_shared<Sprite>(std::make_shared<Texture>(Picture(2, 2, {255, 9, 9, 255}))));
    if (i % 7 == 0) box.Host().AddComponent<RectMask>();
    if (i % 5 == 0) box.Host().AddComponent<CanvasGroup>();
    objects.push_back(&box.Host());
  }
  for (int round = 0; round < 200; ++round) {
    for (int change = random.Integer(0, 4); change > 0; --change) {
      // Starting at 1 leaves Root alone. The other objects come from AddBox, so the tint case
      // below can use their Image without a null check.
      SceneObject& object = *objects[static_cast<std::size_t>(random.Integer(1, static_cast<int>(objects.size())))];
      switch (random.Integer(0, 6)) {
        case 0:
          object.SetActive(!object.IsActive());
          break;
        case 1:
          object.Rect().SetAnchoredPosition(anywhere().LowerLeft());
          break;
        case 2:
          object.SetSiblingIndex(0);
          break;
        case 3:
          object.GetComponent<Image>()->SetTint({random.Float(), 1, 1, random.Float()});
          break;
        case 4:
          // Moving to Root cannot create a cycle, which moving to a random object could.
          object.SetParent(Root);
          break;
        case 5:
          if (auto* group = object.GetComponent<CanvasGroup>()) group->SetAlpha(random.Float());
          break;
      }
    }
    DrawOrder& patched = DrawOrder::Shared();
    patched.Draw(Screen::Size());
    // This must be a copy: the next Draw changes the list that List() refers to.
    const DrawList before = patched.List();
    // Switching off each image before the first comes back leaves no box in the list to patch, so
    // the second Draw has to add them all again. The null check is for Root, which was not made by
    // AddBox.
    for (SceneObject* object : objects) {
      if (auto* image = object->GetComponent<Image>()) static_cast<Component*>(image)->SetEnabled(false);
    }
    for (SceneObject* object : objects) {
      if (auto* image = object->GetComponent<Image>()) static_cast<Component*>(image)->SetEnabled(true);
    }
    patched.Draw(Screen::Size());
    const DrawList& anew = patched.List();
    // An assertion ends the test at the first round that differs, since later rounds would build
    // on the same faulty state.
    ASSERT_TRUE(std::ranges::equal(before.Indices(), anew.Indices())) << "round " << round;
    ASSERT_TRUE(std::ranges::equal(
        before.Vertices(), anew.Vertices(),
        [](const Vertex& a, const Vertex& b) { return a.Position == b.Position && a.Tint == b.Tint && a.Uv == b.Uv; }))
        << "round " << round;
    ASSERT_TRUE(std::ranges::equal(before.Batches(), anew.Batches(),
                                   [](const DrawBatch& a, const DrawBatch& b) {
                                     return a.Page == b.Page && a.Clip == b.Clip && a.FirstIndex == b.FirstIndex &&
                                            a.IndexCount == b.IndexCount;
                                   }))
        << "round " << round;
  }
}

}  // namespace
}  // namespace Engine
