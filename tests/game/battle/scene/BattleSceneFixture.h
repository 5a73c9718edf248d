#pragma once

#include "game/battle/scene/location/BattleLocation.h"
#include "tests/game/battle/BattleLogicFixture.h"

namespace Zemlo {

// The real scene of line 1 of battle 11, in which the player's guild, 9, is on the right. The player is 2.
class BattleSceneTest : public BattleLogicTest {
 protected:
  BattleSceneTest();

  void Frames(double seconds);
  template <class TEvent>
  void Raise(TEvent event) {
    Core->EventsHub->Rise(std::make_shared<TEvent>(std::move(event)));
    Core->Tick();
  }
  // Shows a line's fighters. The first of each team owns the line.
  void Show(const BattleData::Fighters& team1, const BattleData::Fighters& team2, bool initialSetup = false);
  static BattleData::Fighter Fighter(std::int64_t id, std::int64_t score, std::int64_t gain = 0, bool isOwner = false);
  // The fighters whose attacks have reached the ball since the last call.
  using Ids = std::vector<std::int64_t>;
  Ids Attackers();

  BattleHero* Hero(std::int64_t id) { return Scene->GetFighter(id, false); }
  template <class T>
  T& Part(std::string_view path = "") {
    SceneObject* object = path.empty() ? &Scene->Host() : Scene->Host().Find(path);
    return *object->GetComponent<T>();
  }

  SceneObject* Canvas = nullptr;
  BattleLocation* Scene = nullptr;
};

}  // namespace Zemlo
