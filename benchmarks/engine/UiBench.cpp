/*
 * Times frames of the crowded screen under four loads: many changes, one changed label, one
 * switched object and no change. Each case is set against PlainLoop, which takes its rectangles
 * once from the shared draw list and then writes the vertices and indices again in each call. The
 * screen must therefore exist and have been drawn before PlainLoop is constructed, which the
 * frames in the constructor of CrowdedScreen see to.
 */
#include "benchmarks/Bench.h"
#include "benchmarks/engine/CrowdedScreen.h"
#include "engine/ui/DrawOrder.h"

namespace Engine {
namespace {

// Reference: builds the same triangles from a plain array of rectangles.
class PlainLoop {
 public:
  explicit PlainLoop(const DrawList& source) {
    const auto vertices = source.Vertices();
    // Expects four vertices per rectangle, of which the first and third are opposite corners. An
    // incomplete group at the end is skipped.
    for (std::size_t i = 0; i + 3 < vertices.size(); i += 4) {
      const Vertex& low = vertices[i];
      const Vertex& high = vertices[i + 2];
      _quads.push_back({Rect::FromCorners(low.Position, high.Position), low.Uv, high.Uv, low.Tint});
    }
  }
  void operator()() {
    // Clearing keeps the memory of the vectors, so later calls measure the writing and not the
    // allocation.
    _vertices.clear();
    _indices.clear();
    for (const Quad& quad : _quads) {
      const auto first = static_cast<std::uint32_t>(_vertices.size());
      _vertices.push_back({quad.Place.LowerLeft(), quad.Tint, quad.LowUv});
      _vertices.push_back({{quad.Place.Right(), quad.Place.Y}, quad.Tint, {quad.HighUv.X, quad.LowUv.Y}});
      _vertices.push_back({quad.Place.UpperRight(), quad.Tint, quad.HighUv});
      _vertices.push_back({{quad.Place.X, quad.Place.Top()}, quad.Tint, {quad.LowUv.X, quad.HighUv.Y}});
      // Two triangles share the diagonal from corner 0 to corner 2. The second rectangle starts at
      // vertex 4 and gets 4, 5, 6 and 4, 6, 7.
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
  Bench::Compare(name, [&] { screen.BusyFrame(); }, {{"plain-loop", PlainLoop(DrawOrder::Shared().List())}});
}

BENCH(UiLabel, "ui-label") {
  CrowdedScreen screen;
  int frame = 0;
  Bench::Compare(name,
                 [&] {
                   // The number runs from 1 to 999 and then starts again at 0, so the text differs
                   // from that of the frame before.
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
                   // Runs alternate between hiding and showing the image, so half of them measure
                   // each direction.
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
