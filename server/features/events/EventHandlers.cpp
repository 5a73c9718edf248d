#include <algorithm>
#include <bit>

#include "server/features/boss/Bosses.h"
#include "server/features/chests/Chests.h"
#include "server/features/events/DiceHunts.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// Treasure hunts (boards of chests), and the global rankings of all events.

namespace Server {

namespace {

constexpr const char* TreasureHuntGroup = "static_lotteryevents";
constexpr Int BoardHours = 72, FreeBoardKeys = 5;

struct TreasureBoard {
  Int RunStart = 0, Points = 0;
  Int Stage = 0;       // 0 until the player has received the free keys
  Int OpenChests = 0;  // bit mask

  SAVED_FIELDS(TreasureBoard, RunStart, Points, Stage, OpenChests)
};

struct EventState {
  std::map<Int, TreasureBoard> Boards;

  SAVED_FIELDS(EventState, Boards)
};

const Json& EventEntry(const Game& game, const char* group, Int id) {
  static const Json NoEntry = Json::object();
  const auto& entries = game.Statics.Entries(group);
  auto found = entries.find(std::to_string(id));
  return found == entries.end() ? NoEntry : found->second;
}

// The first keys of a board are free. More come from chests and offers.
TreasureBoard& Board(Game& game, Player& me, const EventRun& run) {
  TreasureBoard& board = ProgressIn(me.State<EventState>().Boards, run);
  if (board.Stage == 0) {
    board.Stage = 1;
    AddItem(me, EventEntry(game, TreasureHuntGroup, run.Id).value("k", Int{0}), FreeBoardKeys);
  }
  return board;
}

Json OwnBoards(Game& game, Player& me) {
  EventRun run = RunningEvent(game, TreasureHuntGroup, BoardHours);
  if (run.Id == 0) return Json::object();
  const TreasureBoard& board = Board(game, me, run);
  return {{std::to_string(run.Id), {{"stage", board.Stage}, {"open", board.OpenChests}, {"pts", board.Points}}}};
}

// Each remaining chest is equally likely to hold the treasure. Finding it advances the player to the next stage.
void OpenBoardChest(Call& call) {
  EventRun run = RunningEvent(call.Game, TreasureHuntGroup, BoardHours);
  if (run.Id == 0 || call.Request.Number("lottery_event_id") != run.Id) throw Refusal("This event is over");
  const Json& event = EventEntry(call.Game, TreasureHuntGroup, run.Id);
  TreasureBoard& board = Board(call.Game, call.Me, run);
  Int stage = board.Stage, index = call.Request.Number("lottery_chest_index"), open = board.OpenChests;
  Int stages = static_cast<Int>(event["s"].size());
  if (stage > stages && !event.value("is_un", false)) throw Refusal("You have found every treasure");
  if (call.Request.Number("lottery_stage") != stage) throw Refusal("You are on another stage");
  const Json& place = event["s"][static_cast<std::size_t>(std::min(stage, stages) - 1)];
  Int chests = place["c"];
  if (index < 0 || index >= chests) throw Refusal("There is no such chest");
  if (open >> index & 1) throw Refusal("This chest is already open");
  Int key = event["k"];
  if (!call.Me.Items.contains(key)) throw Refusal("You need a key");
  const Json& chest = ChestOf(call.Game, event["c"]);

  AddItem(call.Me, key, -1);
  OpenChest(call, chest, 1);
  open |= Int{1} << index;
  Int left = chests - std::popcount(static_cast<std::uint64_t>(open));
  board.Points += 10 * stage;
  bool found = left == 0 || call.Game.Random.Chance(1.0 / static_cast<double>(left + 1));
  board.OpenChests = found ? 0 : open;
  if (!found) return;
  board.Stage = stage + 1;
  GiveReward(call.Game, call.Me, place.value("reward", Json::object()), call.Answer);
}

void GetBoardRanking(Call& call) {
  EventRun run = RunningEvent(call.Game, TreasureHuntGroup, BoardHours);
  if (run.Id == 0 || call.Request.Number("event_id") != run.Id) throw Refusal("This event is over");
  Int points = Board(call.Game, call.Me, run).Points;
  Json ladder = EventLadder(call.Game, call.Me, run, points, 600);
  AddRivals(call, ladder);
  call.Answer["lottery"][std::to_string(run.Id)] = {{"l_pts", points}, {"l_ranking", ladder}};
}

// The global ladder of an event: [[score, id], ...].
Json GlobalLadder(Call& call, const std::string& type) {
  auto [run, points] = RunningHunt(call.Game, call.Me);
  if (type == "LotteryEventGlobal") {
    run = RunningEvent(call.Game, TreasureHuntGroup, BoardHours);
    points = run.Id == 0 ? 0 : Board(call.Game, call.Me, run).Points;
  } else if (type != "HitThreeEventGlobal") {
    throw Refusal("There is no such ranking");
  }
  return run.Id == 0 ? Json::array() : EventLadder(call.Game, call.Me, run, points, 900);
}

void GetRanking(Call& call) {
  std::string type = call.Request.Text("type");
  bool ofGuilds = type == "BossEventGuildGlobal", ofBoss = ofGuilds || type == "BossEventGlobal";
  Json ladder = ofBoss ? BossLadder(call.Game, ofGuilds) : GlobalLadder(call, type);
  if (ofGuilds) {
    for (const Json& row : ladder) AddGuildCard(call.Game, row[1], call.Answer);
  } else {
    AddRivals(call, ladder);
  }
  Int id = ofGuilds ? call.Me.Guild : call.Me.Id;
  auto own = std::ranges::find_if(ladder, [&](const Json& row) { return row[1] == id; });
  Json rank = Json::object();
  if (own != ladder.end()) rank = {{"rank", own - ladder.begin() + 1}, {"score", (*own)[0]}};
  call.Answer["ranking"][type] = {
      {"type", ofGuilds ? "Guilds" : "Players"}, {"ladder", ladder}, {ofGuilds ? "guild_rank" : "player_rank", rank}};
}

void AddTreasureHuntsAtLogin(Call& call) {
  EventRun run = RunningEvent(call.Game, TreasureHuntGroup, BoardHours);
  Json events = Json::array();
  if (run.Id != 0) events = {run.View(), NextEvent(call.Game, TreasureHuntGroup, run, BoardHours).View()};
  call.Answer["season"]["lottery_events"] = events;
}

const FeatureRegistration EventsFeature({.Name = "season events",
                                         .Tasks = {{"player/openlottery", OpenBoardChest},
                                                   {"player/getlotteries", Acknowledge},
                                                   {"player/getlotteryranking", GetBoardRanking},
                                                   {"ranking/get", GetRanking}},
                                         .Members = {{"player_lottery", OwnBoards}},
                                         .OnLogin = AddTreasureHuntsAtLogin});

}  // namespace

}  // namespace Server
