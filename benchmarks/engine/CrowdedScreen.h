/*
 * Fills a screen with alternating images and labels and keeps pointers to both, so that benchmarks
 * can change single elements and then run a frame. The constructor starts the application itself
 * and steps two frames, so the first work on the new elements is over before a caller measures
 * anything. The destructor clears the whole scene tree, not just the objects made here.
 */
#pragma once

#include "engine/app/Application.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"

namespace Engine {

// 1,000 images and 1,000 labels in a 20-column grid, far more than any real screen has.
struct CrowdedScreen {
  std::vector<Image*> Images;
  std::vector<Label*> Labels;
  SceneObject& Root = SceneObject::Create("canvas");
  int Frame = 0;

  CrowdedScreen() {
    Application::Start({.DataFolder = std::filesystem::temp_directory_path() / "ui-bench"});
    Screen::SetSize({1080, 1920});
    Root.AddComponent<Canvas>();
    const auto sprite = std::make_shared<Sprite>(std::make_shared<Texture>(Picture(60, 40, {255, 255, 255, 255})));
    for (int i = 0; i < 2000; ++i) {
      SceneObject& object = SceneObject::Create("element", &Root);
      object.Rect().SetSizeDelta({50, 18});
      // Element 21 is in column 1 and row 1, so it is placed at x = 52 - 500 = -448 and y = 19 -
      // 940 = -921.
      object.Rect().SetAnchoredPosition({static_cast<float>(i % 20) * 52 - 500, static_cast<float>(i / 20) * 19 - 940});
      if (i % 2 == 0) {
        Images.push_back(&object.AddComponent<Image>());
        Images.back()->SetSprite(sprite);
      } else {
        Labels.push_back(&object.AddComponent<Label>());
        Labels.back()->SetFontSize(14);
        Labels.back()->SetText("1," + std::to_string(1000 + i));
      }
    }
    FrameLoop::Step();
    FrameLoop::Step();
  }
  ~CrowdedScreen() { SceneTree::DestroyAll(); }

  // Changes a tenth of the elements and runs a frame.
  void BusyFrame() {
    ++Frame;
    for (std::size_t i = 0; i < 1000; i += 10) {
      // The chosen elements move on by one per frame and wrap around: with Frame 15 and i 990 the
      // index is 1005 % 1000 = 5.
      const std::size_t index = (i + static_cast<std::size_t>(Frame)) % 1000;
      Images[index]->SetTint({static_cast<float>(Frame % 2), 1, 1});
      // A label is reached again ten frames later with another i, so its text changes: label 5
      // gets 1490 in frame 15 and 1480 in frame 25.
      Labels[index]->SetText(std::to_string(Frame % 10 * 100 + static_cast<int>(i)));
    }
    FrameLoop::Step();
  }
};

}  // namespace Engine
