/*
 * Times frames of a crowded running level and reports them next to the cost of a crowded UI
 * screen. BusyRun brings up the engine, the services and the level in its constructor and steps
 * frames until the level is prepared and under way; the benchmark then times further calls of
 * Frame. Its scope ends before CrowdedScreen is built, so the two never exist at once.
 */
#include <algorithm>
#include <filesystem>

#include "benchmarks/Bench.h"
#include "benchmarks/ThreadTime.h"
#include "benchmarks/engine/CrowdedScreen.h"
#include "engine/app/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/core/files/FileStorage.h"
#include "framework/ui/base/PrefabsPools.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/host/StandaloneHost.h"
#include "minigames/arithmetic_run/model/StaticRecords.h"

// The running game at its busiest: 100 units, all of them armed, fire at a crowd that does not fall.

namespace Zemlo::ArithmeticRun {
namespace {

// Has to equal _initialScore in Level, as the constructor compares the player's score with it.
constexpr int Units = 100;
constexpr std::string_view Level = R"({"ObjectGUID": "level", "_length": 100, "_width": 6,
    "_staticPlayer": {"_spawnPosition": "0.5 10", "_speed": 0.01, "_initialScore": 100, "_initialWeaponId": 1,
                      "_acceleration": 1, "_deceleration": 1, "_playerConfig": "RunArmy"},
    "_obstacles": [{"_obstacleId": 10, "_spawnPosition": "0.5 18", "_parameters": {"_type": "Crowd", "_crowdParameters":
        {"_crowdAmount": 60, "_crowdCharacterHealth": 1000000, "_minSpawnDistanceBetweenCharacters": 0.3,
         "_spawnPositionsRectangle": {"_rectangleCrowdAreaSize": "5 4"}}}}]})";
// The _id here is the one that _initialWeaponId in Level asks for.
constexpr std::string_view Weapons = R"({"_weapons": [{"_id": 1, "_weaponTemplate": "RunBlaster",
    "_weaponProjectileId": 1, "_onlyOneInstance": false, "_armyWeaponsEveryXUnit": 1, "_armyWeaponsMax": -1}]})";

// A fault reported in the JSON ends the run with its path as the message, so no half-filled record
// gets timed.
template <class T>
std::shared_ptr<T> Parse(std::string_view json) {
  auto record = std::make_shared<T>();
  FromJson(json, *record, [](JsonFault, std::string_view path) { throw std::runtime_error(std::string(path)); });
  return record;
}

class BusyRun {
 public:
  BusyRun() {
    Application::Start({.DataFolder = _data});
    Theme::Load(Application::ContentFolder() / "theme.json");
    Screen::SetSize({1080, 1920});
    _core = ServiceLocator::Create({.FileStorage = std::make_shared<FileStorage>(_data)});
    _core->AddService<ILocalization>(std::make_shared<ArithmeticRunStandaloneLocalization>());
    _core->AddService(std::make_shared<PrefabsPools>());
    _core->AddSceneService<ICoroutineRunner>(&SceneObject::Create("runner").AddComponent<CoroutineRunner>());
    Scenes::Add("ArithmeticRun");
    auto& game = *_core->GetService<Controller::Game>();
    const auto data = Resources::Load<ArithmeticRunDataObject>("run/DataObject");
    game.Init({Parse<StaticLevel>(Level)}, data->_staticData.Obstacles(), Parse<StaticWeapons>(Weapons),
              data->_staticData.WeaponsProjectiles(), data->_viewData, nullptr);
    // Frames are stepped for as long as the promise is pending, so StartLevel comes only after
    // preparation has ended.
    const Promise<> prepared = game.InitLevel("level");
    while (prepared.IsPending()) Frame();
    prepared.Get();
    game.StartLevel(nullptr);
    // Two seconds of game time at 1/60 s a step, which keeps the start of the level out of the
    // timing.
    for (int frame = 0; frame < 120; ++frame) Frame();
    if (game.Player()->Score() != Units) throw std::runtime_error("the army has lost units");
  }
  // Scene objects go first, while the services still exist, and the locator is cleared only after
  // Shutdown.
  ~BusyRun() {
    SceneTree::DestroyAll();
    _core->Shutdown();
    Services::SetServiceLocator(nullptr);
    std::filesystem::remove_all(_data);
  }

  void Frame() {
    _core->Tick();
    FrameLoop::Step(1. / 60);
  }

 private:
  const std::filesystem::path _data = std::filesystem::temp_directory_path() / "run-bench";
  std::shared_ptr<ServiceLocator> _core;
};

template <class F>
double MeanTime(int frames, F frame) {
  const double before = Bench::ThreadSeconds();
  for (int i = 0; i < frames; ++i) frame();
  return (Bench::ThreadSeconds() - before) / frames;
}

BENCH(RunFrame, "run-frame") {
  double run = 0;
  {
    BusyRun busy;
    run = MeanTime(1200, [&] { busy.Frame(); });
  }
  CrowdedScreen screen;
  // The reference is the cheapest of 30 means over 10 frames each, while the run is a single mean
  // over 1200 frames, or 20 seconds of game time.
  double reference = 1e9;
  for (int round = 0; round < 30; ++round) {
    reference = std::min(reference, MeanTime(10, [&] { screen.BusyFrame(); }));
  }
  Bench::Report(name, run * 1e3, "ms", reference * 1e3, "ui-frame");
}

}  // namespace
}  // namespace Zemlo::ArithmeticRun
