// The game, for walks that measure it. A new file in the data folder asks for a measurement:
//   memory    appends the resident memory in bytes to memory.txt
//   openings  opens each panel that this run has shown again, writes a line "PANEL TIME" for each to openings.txt, with
//             its dearest frame in relation to the fixed task, and quits
//   panels    shows the panels that this file names one after another, writes a line "PANEL SECONDS BYTES" for each to
//             panels.txt, and quits: how much longer drawing a frame took at most than drawing the same frame again,
//             which is what missing pictures cost, and the heap afterwards
#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <map>
#include <optional>

#include <mimalloc.h>
#include <unistd.h>

#include "benchmarks/ThreadTime.h"
#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Screen.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/PanelsManager.h"
#include "launcher/Program.h"
#include "product/boot/StartScene.h"

namespace Zemlo {
namespace {

std::size_t ResidentBytes() {
  std::size_t size = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return resident * static_cast<std::size_t>(sysconf(_SC_PAGESIZE));
}

// Without what other threads have allocated, which is little.
std::size_t HeapBytes() {
  std::size_t bytes = 0;
  const auto add = [](const mi_heap_t*, const mi_heap_area_t* area, void*, std::size_t, void* sum) {
    *static_cast<std::size_t*>(sum) += area->used * area->block_size;
    return true;
  };
  mi_heap_visit_blocks(mi_heap_get_default(), false, add, &bytes);
  return bytes;
}

// Needs a window, because without one nothing is drawn.
class ShownPanels {
  static constexpr int FramesOfPanel = 8;

 private:
  void DrawFrame() {
    if (_names.empty() || !DrawOrder::Shared().Draw(Screen::Size())) return;
    const auto secondsOfDrawing = [] {
      const auto start = std::chrono::steady_clock::now();
      Screen::CurrentWindow()->Renderer().Draw(DrawOrder::Shared().List());
      return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    const double first = secondsOfDrawing();
    _longest = std::max(_longest, first - secondsOfDrawing());
  }

  void EndFrame() {
    PanelsManager* manager = PanelsManager::Instance();
    if (_names.empty()) Start();
    if (_names.empty() || manager == nullptr || ++_frames % FramesOfPanel != 0) return;
    if (_shown > 0) _results << _names[_shown - 1] << ' ' << std::exchange(_longest, 0) << ' ' << HeapBytes() << '\n';
    if (_shown == _names.size()) {
      _results.close();
      Application::Quit();
      return;
    }
    manager->Halvik::PanelsManagerBase::ShowPanel(Halvik::PanelType(_names[_shown++]));
  }

  void Start() {
    const std::filesystem::path file = Application::DataFolder() / "panels";
    std::ifstream names(file);
    if (!names) return;
    for (std::string name; names >> name;) _names.push_back(name);
    std::filesystem::remove(file);
    _results.open(Application::DataFolder() / "panels.txt");
    _longest = 0;
    Console::SetObserver(nullptr);  // would send each line to the walk
    Console::SetTerminalLevel(LogType::Exception);
  }

  std::vector<std::string> _names;
  std::size_t _shown = 0;
  int _frames = 0;
  double _longest = 0;
  std::ofstream _results;

  const FrameHook _draw{FramePhase::Draw, [this] { DrawFrame(); }};
  const FrameHook _end{FramePhase::Destruction, [this] { EndFrame(); }, 1001};
};

class Measurements {
  static constexpr int FramesOfOpening = 20;
  static constexpr int FramesBetween = 10;
  static constexpr int Rounds = 5;  // the best one counts, as the first ones may load what panels share

  struct Opening {
    Halvik::PanelType Type;
    PanelConfigPtr Config;
    int Rounds = 0;
    double DearestFrame = 1e9;
  };

 private:
  void BeginFrame() {
    _frameStart = Bench::ThreadSeconds();
    if (_isMeasuring) Continue();
  }
  void EndFrame() {
    if (_shownFrames > 0) {
      SceneTree::DestroyPending();
      const double seconds = Bench::ThreadSeconds() - _frameStart;
      _dearest = std::max(_dearest, seconds / Bench::SecondsOfFixedTask());
      return;
    }
    if (_isMeasuring) return;
    Remember();
    if (Take("memory")) std::ofstream(FileOf("memory.txt"), std::ios::app) << ResidentBytes() << '\n';
    if (!Take("openings")) return;
    _isMeasuring = true;
    Console::SetObserver(nullptr);  // would send each line to the walk
    Console::SetTerminalLevel(LogType::Exception);
  }

  static std::filesystem::path FileOf(const std::string& name) { return Application::DataFolder() / name; }
  static bool Take(const std::string& name) { return std::filesystem::remove(FileOf(name)); }

  void Remember() {
    const PanelsManager* manager = PanelsManager::Instance();
    if (manager == nullptr) return;
    for (const Halvik::PanelType& type : manager->BackStack()) {
      if (const PanelConfigPtr config = manager->FindConfig(type)) _openings[type.Name()] = {type, config};
    }
  }

  // One step of the measurement: returns to the first panel, then opens the next one.
  void Continue() {
    PanelsManager* manager = PanelsManager::Instance();
    if (manager == nullptr) return;
    if (_shownFrames > 0 && --_shownFrames > 0) return;
    if (_opening != nullptr) {
      ++_opening->Rounds;
      _opening->DearestFrame = std::min(_opening->DearestFrame, std::exchange(_dearest, 0));
      _opening = nullptr;
      _pause = FramesBetween;
    }
    if (_pause > 0 && --_pause > 0) return;
    const std::vector<Halvik::PanelType> stack = manager->BackStack();
    // A popup with news that nobody has read yet returns at once. It stays below the next panel.
    if (stack.size() > 1 && ++_closes < 20 && std::exchange(_lastClosed, stack.back()) != stack.back()) {
      manager->ClosePanel(stack.back());
      _pause = FramesBetween;
      return;
    }
    _closes = 0;
    _lastClosed = {};
    const auto next = std::ranges::find_if(_openings, [&](const auto& entry) {
      return entry.second.Rounds < Rounds && (stack.empty() || entry.second.Type != stack.back());
    });
    if (next == _openings.end()) {
      Finish();
      return;
    }
    _opening = &next->second;
    _shownFrames = FramesOfOpening;
    manager->Halvik::PanelsManagerBase::ShowPanel(_opening->Type, _opening->Config);
  }

  void Finish() {
    std::ofstream file(FileOf("openings.txt"));
    for (const auto& [name, opening] : _openings) {
      if (opening.Rounds == Rounds) file << name << ' ' << opening.DearestFrame << '\n';
    }
    _isMeasuring = false;
    Application::Quit();
  }

  std::map<std::string, Opening> _openings;
  bool _isMeasuring = false;
  Opening* _opening = nullptr;
  int _shownFrames = 0;
  int _pause = 0;
  int _closes = 0;
  Halvik::PanelType _lastClosed;
  double _dearest = 0;
  double _frameStart = 0;

  const FrameHook _begin{FramePhase::Input, [this] { BeginFrame(); }, -1000};
  const FrameHook _draw{FramePhase::Draw, [this] {
                          if (_isMeasuring) DrawOrder::Shared().Draw(Screen::Size());
                        }};
  const FrameHook _end{FramePhase::Destruction, [this] { EndFrame(); }, 1000};
};

}  // namespace
}  // namespace Zemlo

int main(int argc, char** argv) {
  // A window without a display, drawn in memory.
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  setenv("SDL_RENDER_DRIVER", "software", 0);
  setenv("SDL_FRAMEBUFFER_ACCELERATION", "0", 0);  // or SDL would load a whole OpenGL to show the result
  const Zemlo::ShownPanels shown;
  const Zemlo::Measurements measurements;
  return Wavecrest::RunProgram(argc, argv, {.Title = "Measured game", .BuildFirstScene = Wavecrest::BuildStartScene});
}
