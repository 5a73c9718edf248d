/*
 * Gives the run's tests a playable game: builders for level JSON and a fixture that starts the
 * application, the services and the scene. The JSON goes through Parse into a record, PrepareLevel
 * hands it to the game together with the shipped obstacles and weapons, and Start collects the
 * results. Time passes only through Frame. Run, Score and Player need a level to be prepared
 * first, because the game is looked up at that point.
 */
#pragma once

#include "engine/app/Application.h"
#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "engine/scene/Scenes.h"
#include "engine/space/SpaceWorld.h"
#include "engine/template/Templates.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/ui/base/PrefabsPools.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/InputController.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/LevelStateController.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/controller/obstacles/ArithmeticGatesController.h"
#include "minigames/arithmetic_run/host/StandaloneHost.h"
#include "minigames/arithmetic_run/model/StaticRecords.h"
#include "tests/engine/scene/SceneTest.h"
#include "tests/framework/core/CoreFixture.h"

namespace Zemlo::ArithmeticRun {

// Reads a record from its file's form. An error in it fails the test.
template <class T>
std::shared_ptr<T> Parse(const std::string& json) {
  // A fault marks the test as failed but doesn't stop it, and the record is returned with what
  // could be read.
  auto record = std::make_shared<T>();
  FromJson(json, *record,
           [&](JsonFault fault, std::string_view path) { ADD_FAILURE() << path << ": " << std::string_view(fault); });
  return record;
}

inline std::string GateJson(float distance, const std::string& left, const std::string& right) {
  // Doubled braces stand for single ones in Format. The operations are inserted as they are, so
  // they have to be complete JSON values.
  return Format(R"({{"_obstacleId": 1, "_spawnPosition": "0.5 {0}", "_parameters": {{"_arithmeticGateParameters":
                {{"_leftOperation": {1}, "_rightOperation": {2}}}}}}})",
                distance, left, right);
}

// A lane of 100 x 6 with an army of 10 that runs 10 units a second.
inline std::string LevelJson(const std::string& obstacles = "", const std::string& player = "",
                             const std::string& level = "") {
  // The extra fields are spliced in as text: player has to begin with a comma and level has to end
  // with one. Tests also repeat a field such as _initialScore in player, which relies on the later
  // value replacing the earlier one.
  return R"({"ObjectGUID": "level", "_length": 100, "_width": 6, "_finishLineDistanceOffset": 5, )" + level +
         R"("_staticPlayer": {"_spawnPosition": "0.5 5", "_speed": 10, "_initialScore": 10, "_acceleration": 10,
             "_deceleration": 10, "_playerConfig": "RunArmy")" +
         player + R"(}, "_obstacles": [)" + obstacles + "]}";
}

// The run's real scene, without a host.
class RunTest : public SceneTest {
 protected:
  RunTest() {
    // One folder serves all tests of the process, so files written by one test are still there for
    // the next.
    static const TemporaryFolder folder;
    Application::Start({.DataFolder = folder});
    Theme::Load(Application::ContentFolder() / "theme.json");
    Screen::SetSize({1080, 1920});
    Screen::SetDrawsEveryFrame(false);
    // The clock starts at a fixed time, so no test depends on the time of day.
    Core = ServiceLocator::Create({.FileStorage = std::make_shared<FileStorage>(folder.Path()),
                                   .Clock = std::make_shared<SteppedClock>(1'700'000'000)});
    Core->AddService<ILocalization>(std::make_shared<ArithmeticRunStandaloneLocalization>());
    Core->AddService(std::make_shared<PrefabsPools>());
    Core->AddSceneService<ICoroutineRunner>(&SceneObject::Create("runner").AddComponent<CoroutineRunner>());
  }
  ~RunTest() override {
    // The objects go first, while the services they were given still exist. After that the
    // services, the templates and the loaded resources can be dropped.
    SceneTree::DestroyAll();
    Services::SetServiceLocator(nullptr);
    Templates::Forget();
    Resources::UnloadUnused();  // the configuration refers to the forgotten templates
    Screen::SetDrawsEveryFrame(true);
  }

  // The services tick before the scene moves. By default a frame lasts exactly one step of the
  // space world.
  void Frame(double seconds = SpaceWorld::StepSeconds) {
    Core->Tick();
    FrameLoop::Step(seconds);
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) Frame();
  }

  // Loads the scene with one level and prepares it. Returns the error, if there is one.
  std::string Prepare(const std::string& levelJson) { return PrepareLevel(Parse<StaticLevel>(levelJson), "level"); }
  std::string PrepareLevel(const std::shared_ptr<const IStaticLevel>& level, const std::string& levelId) {
    // The scene is loaded once per test. Later calls set up the same game again, which is what
    // lets a test play several levels or retry one.
    if (_game == nullptr) {
      Scenes::Add("ArithmeticRun");
      _game = Core->GetService<Controller::Game>();
    }
    const auto data = Resources::Load<ArithmeticRunDataObject>("run/DataObject");
    _game->Init({level}, data->_staticData.Obstacles(), data->_staticData.Weapons(),
                data->_staticData.WeaponsProjectiles(), data->_viewData, Analytics);
    _levelId = levelId;
    return Prepare();
  }
  std::string Prepare() {
    const Promise<> prepared = _game->InitLevel(_levelId);
    // Preparing may take several frames, so the game has to be kept running while waiting, though
    // for no more than 20.
    for (int i = 0; i < 20 && prepared.IsPending(); ++i) Frame();
    try {
      // Get throws when the preparation failed, and the text of that error becomes the return
      // value. An empty string means success.
      prepared.Get();
      return "";
    } catch (const std::exception& error) {
      return error.what();
    }
  }
  void Start() {
    _game->StartLevel([this](LevelResult result) { Results.push_back(result); });
  }

  Controller::Game& Run() { return *_game; }
  PlayerScoreController& Score() { return *_game->PlayerScore(); }
  Gameplay::IPlayer& Player() { return *_game->Player(); }
  InputController& Input() { return *Core->GetService<InputController>(); }
  SceneObject& Scene() { return *Scenes::Find("ArithmeticRun"); }

  std::shared_ptr<ServiceLocator> Core;
  // Grows over all levels of a test, because Prepare doesn't clear it.
  std::vector<LevelResult> Results;
  std::shared_ptr<IArithmeticRunAnalyticsModule> Analytics;  // set it before Prepare

 private:
  Controller::Game* _game = nullptr;
  std::string _levelId;
};

}  // namespace Zemlo::ArithmeticRun
