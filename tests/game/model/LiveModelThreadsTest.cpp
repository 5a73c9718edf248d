/*
 * Runs a real game server and a real network client in one process, joined by a local web socket,
 * and checks that the answers fill the model consistently. The constructor starts the server, sets
 * up the client, creates a player and initialises the session, so a test begins logged in. From
 * then on requests go through Ask, which keeps the model's core ticking until the answer has been
 * handled.
 */
#include <chrono>
#include <fstream>
#include <thread>

#include "framework/net/GameNetworkClient.h"
#include "game/model/battle/BattleMove.h"
#include "game/model/chat/Chat.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/league/LeaguePreview.h"
#include "game/model/league/Season.h"
#include "game/model/player/Levels.h"
#include "game/model/session/Setup.h"
#include "game/model/shop/Offers.h"
#include "server/GameServer.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {
namespace {

struct PlainMessage : LoggedMessage {
  using LoggedMessage::LoggedMessage;
};

// A new player on a real server. The model is filled only by server responses.
struct LiveModelThreads : ModelTest {
  // In seconds, while the server's clock wants nanoseconds: the product, 1.8e18, still fits into
  // 64 signed bits. The clock stands still, so the chat message can be compared with this exact
  // time.
  static constexpr std::int64_t Noon = 1'800'000'000;

  LiveModelThreads() {
    // A file stream does not create missing folders, so they come first, and the server starts
    // only when its content is in place.
    std::filesystem::create_directories(Folder / "content/halvik/static_data");
    std::ofstream(Folder / "content/halvik/static_data/staticdata_sent_ts.txt") << "77\n";
    Server::Options options{.Content = Folder / "content", .Developer = true};
    options.Clock = [] { return Noon * 1'000'000'000; };
    Game = std::make_unique<Server::GameServer>(options);

    auto settings = std::make_shared<ConnectionSettings>();
    // The port is known only once the server exists, so the client's settings are made after it.
    settings->Servers = {{"dev", "ws://127.0.0.1:" + std::to_string(Game->Port()), ""}};
    Client = std::make_shared<GameNetworkClient>(settings, [] { FAIL() << "a request timed out"; });
    NetworkClientSetup setup;
    setup.Data = LiveData::Of(Live);
    setup.Restart = [] {};
    setup.ServerTypeProvider = [] { return "dev"; };
    setup.UnLoggedMessageParams = [](NetworkMessage& message) { message.Add("version", "1.0"); };
    // Runs for each message, so it picks up the token that the answer to "createplayer" has put
    // into the model.
    setup.LoggedMessageParams = [this](NetworkMessage& message) {
      message.Add("version", "1.0");
      message.Add("token", Live->Login->Token.Value());
    };
    Client->Initialize(Core->Logger, std::move(setup));

    // Sent as an unlogged message because there is no token yet. "player/init" needs one and must
    // wait for this answer.
    UnLoggedMessage create("createplayer");
    create.Add("lang", "en");
    Ask(std::move(create));
    Ask(PlainMessage("player/init"));
  }
  // Stops the client while the server and the model it writes to still exist.
  ~LiveModelThreads() override { Client->StopClient("the test ends"); }

  template <class TMessage>
  void Ask(TMessage message) {
    // Answers are handled in Tick on this thread, so waiting without it would never end. The short
    // sleep leaves time to the other threads, and after 20 seconds a pending answer fails the
    // assertion. That only leaves this function; the test itself goes on.
    auto answer = Client->Send(std::move(message));
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (answer.IsPending() && std::chrono::steady_clock::now() < end) {
      Core->Tick();
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    ASSERT_TRUE(answer.IsResolved());
  }

  std::unique_ptr<Server::GameServer> Game;
  std::shared_ptr<GameNetworkClient> Client;
};

TEST_F(LiveModelThreads, ServerResponsesPopulateTheModel) {
  const Player& player = *Live->Player;
  EXPECT_EQ(player.GetId(), Live->Login->Id.Value());
  EXPECT_GT(player.Energy.Value(), 0);
  EXPECT_GT(Live->Setup->GetEnergyLimit(false), 0);
  EXPECT_GT(Live->Levels->GetXpForLevel(2), 0);
  EXPECT_GT(Live->Season->No.Value(), 0);
  const auto guild = Live->Guilds->GetGuild(player.GuildId.Value());
  ASSERT_NE(guild, nullptr);
  EXPECT_NE(guild->Members->GetMember(player.GetId()), nullptr);
  EXPECT_NE(guild->Members->GetGuildMaster(), nullptr);
  EXPECT_FALSE(guild->Name.Value().empty());

  // A roll on the last line of the running battle.
  std::shared_ptr<Battle> battle;
  // Looks for a battle of the own guild that has begun by the server's time, as a roll needs a
  // running one.
  for (const auto& one : Live->BattleLog->GetAllBattles()) {
    auto& actions = *one->GetActions<BattleActions>();
    if (actions.IsMyBattle() && actions.GetStartTimestamp() <= Live->ServerTimestamp.GetCurrentTimestamp())
      battle = one;
  }
  ASSERT_NE(battle, nullptr);
  PlainMessage roll("battle/move");
  roll.Add("multiplier", 1);
  roll.Add("line", battle->LinesCount.Value() - 1);
  roll.Add("battle_id", battle->Id);
  // Fixes the outcome of the roll, which makes the slot type below predictable. The server was
  // started with the developer option.
  roll.Add("dev_force_move", "Attack");
  roll.AddFlag("is_auto", false);
  Ask(std::move(roll));
  EXPECT_LT(player.EnergyDiff(), 0);
  EXPECT_EQ(Live->BattleMove->Type.Value(), RollSlotType::Attack);
  EXPECT_EQ(Live->BattleMove->Slots->Value().size(), 3u);
  const auto me = battle->Actions()->GetFighterAtLine(player.GetId(), battle->LinesCount.Value() - 1);
  ASSERT_NE(me, nullptr);
  EXPECT_GT(me->Score.Value(), 0);
  EXPECT_EQ(battle->Actions()->GetTeam1Id(true), guild->Id);

  PlainMessage say("chat/addchat");
  say.Add("msg", "Hello");
  Ask(std::move(say));
  // Selects by sender, since the chat may hold messages of others.
  const auto last =
      Live->Chat->GetLastMessage([&](const ChatEntry& one) { return one.SenderId.Value() == player.GetId(); });
  ASSERT_NE(last, nullptr);
  EXPECT_EQ(last->Message.Value(), "Hello");
  EXPECT_EQ(last->TimestampSeconds, Noon);

  Ask(PlainMessage("battle/getleague"));
  // The league preview and the battle arrive in separate answers and must agree on the day.
  EXPECT_EQ(Live->LeaguePreview->GetLeagueDay(battle->Id), battle->SeasonDay.Value());
}

}  // namespace
}  // namespace Zemlo
