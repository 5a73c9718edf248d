#include "benchmarks/Bench.h"
#include "engine/app/Application.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"

namespace Engine {
namespace {

// 1,000 pictures and 1,000 labels in a grid of 20 columns, as no real screen has them.
struct CrowdedScreen {
  std::vector<Image*> Images;
  std::vector<Label*> Labels;
  SceneObject& Root = SceneObject::Create("canvas");

  CrowdedScreen() {
    Screen::SetSize({1080, 1920});
    Root.AddComponent<Canvas>();
    const auto sprite = std::make_shared<Sprite>(std::make_shared<Texture>(Picture(60, 40, {255, 255, 255, 255})));
    for (int i = 0; i < 2000; ++i) {
      SceneObject& object = SceneObject::Create("element", &Root);
      object.Rect().SetSizeDelta({50, 18});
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
};

// The same triangles, written by a loop that knows nothing.
void Rewrite(const DrawList& source) {
  static std::vector<Vertex> vertices;
  static std::vector<std::uint32_t> indices;
  vertices.clear();
  indices.clear();
  for (const Vertex& vertex : source.Vertices()) vertices.push_back(vertex);
  for (const std::uint32_t index : source.Indices()) indices.push_back(index);
  Bench::Use(vertices);
  Bench::Use(indices);
}

BENCH(UiFrame, "ui-frame") {
  CrowdedScreen screen;
  int frame = 0;
  Bench::Compare(name,
                 [&] {
                   ++frame;
                   for (std::size_t i = 0; i < 1000; i += 10) {
                     const std::size_t index = (i + static_cast<std::size_t>(frame)) % 1000;
                     screen.Images[index]->SetTint({static_cast<float>(frame % 2), 1, 1});
                     screen.Labels[index]->SetText(std::to_string(frame % 10 * 100 + static_cast<int>(i)));
                   }
                   FrameLoop::Step();
                 },
                 {{"triangles", [&] { Rewrite(DrawOrder::Shared().List()); }}});
}

BENCH(UiLabel, "ui-label") {
  CrowdedScreen screen;
  int frame = 0;
  Bench::Compare(name,
                 [&] {
                   screen.Labels[500]->SetText(std::to_string(++frame % 1000));
                   FrameLoop::Step();
                 },
                 {{"triangles", [&] { Rewrite(DrawOrder::Shared().List()); }}});
}

BENCH(UiIdle, "ui-idle") {
  CrowdedScreen screen;
  Bench::Compare(name, [] { FrameLoop::Step(); }, {{"triangles", [&] { Rewrite(DrawOrder::Shared().List()); }}});
}

}  // namespace
}  // namespace Engine
