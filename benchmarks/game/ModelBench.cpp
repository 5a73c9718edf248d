/*
 * Measures how long server answers take to merge into the live game model: a whole login state,
 * and a change of one score with the handlers and events around it. The login state is generated
 * once as JSON text, with ids that fit together across guilds, battles and chat. Each benchmark
 * merges it before the timing starts, so the timed merges meet a filled model. The references work
 * on a FrameTree made for a text of the same size.
 */
#include <fmt/core.h>

#include "benchmarks/Bench.h"
#include "benchmarks/framework/FrameTree.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"
#include "framework/data/Json.h"
#include "game/config/StaticData.h"
#include "game/flow/battle/BattleDataHandler.h"
#include "game/flow/gifts/GiftsDataHandler.h"
#include "game/model/DataHandler.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/guilds/Guilds.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/counters/InventoryDataHandler.h"
#include "parts/core/counters/PlayerDataHandler.h"
#include "product/model/VavuviZorezArivira.h"

namespace Zemlo {
namespace {

// Joins `count` generated JSON elements with commas.
template <class F>
std::string Repeat(int count, F&& element) {
  // A count of zero gives an empty text. The element must return a std::string, because the comma
  // before it is a plain literal.
  std::string text;
  for (int at = 0; at < count; ++at) text += (at == 0 ? "" : ",") + element(at);
  return text;
}

// Ids are unique within a battle and repeat on each of its lines. Battle 6 has the ids 1180 to
// 1209, and over 50 battles they reach 2499, which stays within the members' ids 1000 to 2999.
std::string Fighters(int battle, int line) {
  return Repeat(30, [&](int at) {
    return fmt::format(
        R"({{"id":{},"nm":"Player {}","tm":{},"ow":{},"sc":{},"shc":{},"shc_ts":17660000{:02},"cc":"PL"}})",
        1000 + battle * 30 + at, at, at % 2 + 1, at < 2 ? 1 : 0, (line + 1) * (at * 37 % 100), at % 5, at);
  });
}

// A login response: 40 guilds with 50 members, 50 battles with 10 lines of 30 fighters, 3,000 messages.
const std::string& LoginState() {
  // Built on the first call and kept, so later calls inside a timed function cost no generation.
  static const std::string state = [] {
    const std::string guilds = Repeat(40, [](int guild) {
      const std::string members = Repeat(50, [&](int at) {
        return fmt::format(
            R"("{}":{{"name":"Player {}","lts":{},"lvl":{},"xp":{},"av":{},"cc":"PL","lvlup_ts":{},"spass":{{"pts":{}}}}})",
            1000 + guild * 50 + at, at, 1766000000 + at, at % 90, at * 3700, 1765000000 + at, 1764000000 + at, at);
      });
      return fmt::format(R"("{}":{{"n":"Guild {}","p":{},"c":"PL","banner":[1,2,3],"m":50,"members":{{{}}}}})",
                         guild + 1, guild, guild * 1000, members);
    });
    const std::string battles = Repeat(50, [](int battle) {
      const std::string lines =
          Repeat(10, [&](int line) { return fmt::format(R"("{}":[{}])", line, Fighters(battle, line)); });
      // The remainder keeps both guilds within 1 to 40 and apart from each other: battle 39 sets
      // guild 40 against guild 1. The key is one higher than the index, as for the guilds.
      return fmt::format(
          R"("{}":{{"typ":"battle","guild1":{},"guild2":{},"livets":1766000000,"linesec":8640,"linescnt":10,)"
          R"("finline":3,"r1":4,"r2":5,"fighters":{{{}}}}})",
          battle + 1, battle % 40 + 1, (battle + 1) % 40 + 1, lines);
    });
    const std::string chat = Repeat(3000, [](int at) {
      // The factor needs 64 bits, as 2,999 times a billion exceeds an int. The keys ascend without
      // duplicates, and the authors 1000 to 1049 are the members of guild 1.
      return fmt::format(R"("_{}":{{"p":{},"msg":"Message number {} of this chat","t":"Normal","like":"1000,1001"}})",
                         1766000000000000000 + at * 1000000007LL, 1000 + at % 50, at);
    });
    return fmt::format(
        R"({{"ts":1766736000,"player":{{"id":1000,"guild":1,"en":50}},"guilds":{{{}}},"battle_log":{{{}}},)"
        R"("chat":{{{}}}}})",
        guilds, battles, chat);
  }();
  return state;
}

void Merge(Root& live, std::string_view text) {
  live.Update(*Json::Deserialize<Root>(text));
}

BENCH(LoginStateBench, "login-state") {
  Root live;
  Merge(live, LoginState());
  Bench::FrameTree frames(LoginState().size());
  Bench::Compare(name, [&] { Merge(live, LoginState()); }, {{"frame-merge", [&] { frames.MergeFrame(); }}});
}

// The live root with all the handlers that the game runs before and after a merge.
class HandledRoot {
 public:
  HandledRoot() {
    _core->AddService<DataProvider>(std::make_shared<DataProvider>(_live, std::make_shared<StaticData>()));
    // The callback keeps the address of this object, so a HandledRoot must not be moved after
    // construction.
    const auto battles = BattleDataHandler::Create(_core->Logger, [this] { return _live->Player; }, _core->EventsHub);
    const auto gifts = std::make_shared<GiftsDataHandler>(_core->Logger, _core->EventsHub);
    _handlers = std::make_unique<Logic::DataHandler>(Logic::DataHandler::Listeners{battles, gifts});
    SceneObject& features = SceneObject::Create("Features", nullptr, false);
    features.AddComponent<PartsContainer>().Adapter = &features.AddComponent<Wavecrest::VavuviZorezArivira>();
    features.AddComponent<PlayerDataHandler>();
    features.AddComponent<InventoryDataHandler>();
    // Comes last, when the container has its adapter and the handlers are attached.
    features.SetActive(true);
  }

  void Merge(std::string_view text) {
    const auto update = Json::Deserialize<Root>(text);
    // The handlers compare the update with the state before it, so they must run before Update
    // changes the live root.
    _handlers->OnDataUpdate(*update, *_live);
    _live->Update(*update);
    // Raises events just for the members that the last update touched, and skips those without
    // data.
    for (const UpdatedData& member : _live->GetLastUpdated()) {
      if (member.Data) _core->EventsHub->Rise(member.Data);
    }
    _core->Tick();
  }

 private:
  const std::shared_ptr<Root> _live = std::make_shared<Root>();
  const std::shared_ptr<ServiceLocator> _core = ServiceLocator::Create({});
  std::unique_ptr<Logic::DataHandler> _handlers;
};

BENCH(SmallUpdate, "small-update") {
  const std::string change = R"({"battle_log":{"7":{"fighters":{"4":[{"id":1185,"sc":9000}]}}}})";
  HandledRoot live;
  live.Merge(LoginState());
  Bench::FrameTree frames(LoginState().size());
  Bench::Compare(name, [&] { live.Merge(change); }, {{"frame-small", [&] { frames.MergeSmallAnswer(); }}});
}

}  // namespace
}  // namespace Zemlo
