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

// 1,000 images and 1,000 labels in a 20-column grid, far more than any real screen has.
struct CrowdedScreen {
  std::vector<Image*> Images;
  std::vector<Label*> Labels;
  SceneObject& Root = SceneObject::Create("canvas");

  CrowdedScreen() {
    Application::Start({.DataFolder = std::filesystem::temp_directory_path() / "ui-bench"});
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

// Reference: builds the same triangles from a plain array of rectangles.
class PlainLoop {
 public:
  explicit PlainLoop(const DrawList& source) {
    const auto vertices = source.Vertices();
    for (std::size_t i = 0; i + 3 < vertices.size(); i += 4) {
      const Vertex& low = vertices[i];
      const Vertex& high = vertices[i + 2];
      _quads.push_back({Rect::FromCorners(low.Position, high.Position), low.Uv, high.Uv, low.Tint});
    }
  }
  void operator()() {
    _vertices.clear();
    _indices.clear();
    for (const Quad& quad : _quads) {
      const auto first = static_cast<std::uint32_t>(_vertices.size());
      _vertices.push_back({quad.Place.LowerLeft(), quad.Tint, quad.LowUv});
      _vertices.push_back({{quad.Place.Right(), quad.Place.Y}, quad.Tint, {quad.HighUv.X, quad.LowUv.Y}});
      _vertices.push_back({quad.Place.UpperRight(), quad.Tint, quad.HighUv});
      _vertices.push_back({{quad.Place.X, quad.Place.Top()}, quad.Tint, {quad.LowUv.X, quad.HighUv.Y}});
      for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) _indices.push_back(first + corner);
    }
    Bench::Use(_vertices);
    Bench::Use(_indices);
  }

 private:
  struct Quad {
    Rect Place;
    Vector2 LowUv;
    Vector2 HighUv;
    Pixel Tint;
  };
  std::vector<Quad> _quads;
  std::vector<Vertex> _vertices;
  std::vector<std::uint32_t> _indices;
};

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
                 {{"plain-loop", PlainLoop(DrawOrder::Shared().List())}});
}

BENCH(UiLabel, "ui-label") {
  CrowdedScreen screen;
  int frame = 0;
  Bench::Compare(name,
                 [&] {
                   screen.Labels[500]->SetText(std::to_string(++frame % 1000));
                   FrameLoop::Step();
                 },
                 {{"plain-loop", PlainLoop(DrawOrder::Shared().List())}});
}

// Every hierarchy change forces the whole draw order to be rebuilt.
BENCH(UiSwitch, "ui-switch") {
  CrowdedScreen screen;
  Bench::Compare(name,
                 [&] {
                   SceneObject& object = screen.Images[500]->Host();
                   object.SetActive(!object.IsActive());
                   FrameLoop::Step();
                 },
                 {{"plain-loop", PlainLoop(DrawOrder::Shared().List())}});
}

BENCH(UiIdle, "ui-idle") {
  CrowdedScreen screen;
  Bench::Compare(name, [] { FrameLoop::Step(); }, {{"plain-loop", PlainLoop(DrawOrder::Shared().List())}});
}

}  // namespace
}  // namespace Engine
