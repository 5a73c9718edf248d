/*
 * Times one second of scrolling in a long and a short copy of the gallery's ranking list. The
 * constructor of Ranking builds the gallery page, removes the parts beside the list, fills the
 * list and leaves the canvas inactive. Scroll switches the canvas on just for its 60 frames, so
 * neither list is active while the other one is timed. Afterwards the live slots of the long list
 * are reported next to the number that its view height calls for.
 */
#include <cmath>
#include <filesystem>

#include "benchmarks/Bench.h"
#include "demos/gallery/GalleryScene.h"
#include "demos/gallery/pages/GalleryRows.h"
#include "engine/app/Application.h"
#include "engine/frame/FrameLoop.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Theme.h"
#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"

namespace Halvik {
namespace {

// The gallery's ranking list, alone on the screen.
class Ranking {
 public:
  explicit Ranking(int players) {
    _canvas.AddComponent<Canvas>();
    SceneObject& page = Templates::Create("GalleryGrids", &_canvas);
    page.Find("carousel")->Destroy();
    page.Find("heroTabs")->Destroy();
    _view = page.Find("ranking")->GetComponent<ScrollRectEx>();
    _grid = _view->Content()->GetComponent<LoopGridController>();
    FrameLoop::Step();
    _grid->Host().GetComponent<GalleryRows>()->Fill(players);
    _canvas.SetActive(false);
  }
  ~Ranking() { _canvas.Destroy(); }

  // One second of fast scrolling, down and back up.
  void Scroll() {
    _canvas.SetActive(true);
    for (int frame = 0; frame < 60; ++frame) {
      // The velocity is set again before each step, so the speed does not depend on how the view
      // slows down by itself.
      _view->SetVelocity({0, frame < 30 ? 6000.f : -6000.f});
      FrameLoop::Step();
    }
    _canvas.SetActive(false);
  }

  int LiveSlots() const { return static_cast<int>(_grid->GetVisibleElements().size()); }
  // The number of rows that fill the view, plus one.
  int SlotsThatFit() const {
    // For a view 1,000 high, 1000 / 166 = 6.02 is rounded up to 7, and one more makes 8.
    const float step = 150 + 16;
    return static_cast<int>(std::ceil(_view->ViewBounds().Height / step)) + 1;
  }

 private:
  SceneObject& _canvas = SceneObject::Create("ranking");
  ScrollRectEx* _view = nullptr;
  LoopGridController* _grid = nullptr;
};

// Compares scrolling a list of 10,000 rows with scrolling one of 100.
BENCH(Grid, "grid") {
  const std::filesystem::path data = std::filesystem::temp_directory_path() / "grid-bench";
  Application::Start({.DataFolder = data});
  Wavecrest::AddGalleryContent();
  Theme::Load(Application::ContentFolder() / "theme.json");
  {
    // The inner block destroys both canvases before the last frame step and before the data folder
    // is removed.
    Ranking large(10'000);
    Ranking small(100);
    Bench::Compare(name, [&] { large.Scroll(); }, {{"100-rows", [&] { small.Scroll(); }}});
    Bench::Report("grid-slots", large.LiveSlots(), "slots", large.SlotsThatFit(), "what-fits");
  }
  FrameLoop::Step();
  std::filesystem::remove_all(data);
}

}  // namespace
}  // namespace Halvik
