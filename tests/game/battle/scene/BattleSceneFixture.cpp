#include "tests/game/battle/scene/BattleSceneFixture.h"

#include "engine/app/Application.h"
#include "engine/frame/FrameLoop.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"

namespace Zemlo {

BattleSceneTest::BattleSceneTest() {
  Set("change_sides_in_battle,true");
  Receive(R"({"ts":1700,"player":{"id":2,"name":"Ola","guild":9},"setup":{"lines_count":3},
              "battle_log":{"11":{"typ":"battle","guild1":5,"guild2":9,"side1":"Left","side2":"Right",
                "livets":1000,"linesec":600,"linescnt":3,"fighters":{"0":[],"1":[{"id":101,"nm":"Anna","tm":1,"sc":300,"ow":1},{"id":201,"tm":2,"sc":100,"ow":1}],"2":[]}}}})");
  Theme::Load(Engine::Application::ContentFolder() / "theme.json");
  Screen::SetSize({1080, 1920});
  Canvas = &SceneObject::Create("Canvas");
  Canvas->AddComponent<Engine::Canvas>();
  Scene = Templates::Create("BattleScene", Canvas).GetComponent<BattleLocation>();
  Scene->Setup(11, 1);
}

// Rounds to whole frames, so 0.1 s is 3 and 0.4 s is 12. The core ticks before each frame, so
// events waiting there are handled first.
void BattleSceneTest::Frames(double seconds) {
  constexpr double Frame = 1.0 / 30;
  for (int left = static_cast<int>(std::round(seconds / Frame)); left > 0; --left) {
    Core->Tick();
    FrameLoop::Step(Frame);
  }
}

void BattleSceneTest::Show(const BattleData::Fighters& team1, const BattleData::Fighters& team2, bool initialSetup) {
  BattleHeroesEventData heroes;
  heroes.BattleId = 11;
  heroes.Team1 = team1;
  heroes.Team2 = team2;
  heroes.InitialSetup = initialSetup;
  Raise(heroes);
}

// The gain sets the earlier score: 30 with a gain of 10 had 20 before. No gain means that the
// score did not grow.
BattleData::Fighter BattleSceneTest::Fighter(std::int64_t id, std::int64_t score, std::int64_t gain, bool isOwner) {
  return {.Id = id,
          .BattleId = 11,
          .LineIndex = 1,
          .CurrentScore = score,
          .PreviousScore = score - gain,
          .Name = "Fighter " + std::to_string(id),
          .LineOwner = isOwner};
}

BattleSceneTest::Ids BattleSceneTest::Attackers() {
  constexpr std::string_view Mark = "attack performed by ";
  Ids attackers;
  const std::string log = Logged();
  for (std::size_t at = log.find(Mark); at != log.npos; at = log.find(Mark, at + 1)) {
    // stoll stops at the first character after the number, so the rest of the log may follow it.
    attackers.push_back(std::stoll(log.substr(at + Mark.size())));
  }
  return attackers;
}

}  // namespace Zemlo
