#include <algorithm>
#include <bit>

#include "server/features/chests/Chests.h"
#include "server/features/events/Events.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// Dice hunts (points for rolling a given face) and treasure hunts (boards of chests).

namespace Server {

namespace {

constexpr const char* DiceHuntGroup = "static_hitthreeevents";
constexpr const char* TreasureHuntGroup = "static_lotteryevents";
constexpr Int BoardHours = 72, FreeBoardKeys = 5;

struct DiceHuntProgress {
  Int RunStart = 0, Points = 0;

  SAVED_FIELDS(DiceHuntProgress, RunStart, Points)
};

struct TreasureBoard {
  Int RunStart = 0, Points = 0;
  Int Stage = 0;       // 0 until the player has received the free keys
  Int OpenChests = 0;  // bit mask

  SAVED_FIELDS(TreasureBoard, RunStart, Points, Stage, OpenChests)
};

struct EventState {
  std::map<Int, DiceHuntProgress> DiceHunts;
  std::map<Int, TreasureBoard> Boards;

  SAVED_FIELDS(EventState, DiceHunts, Boards)
};

Int& DiceHuntPoints(Player& me, const EventRun& run) {
  return ProgressIn(me.State<EventState>().DiceHunts, run).Points;
}

const Json& EventEntry(const Game& game, const char* group, Int id) {
  static const Json NoEntry = Json::object();
  const auto& entries = game.Statics.Entries(group);
  auto found = entries.find(std::to_string(id));
  return found == entries.end() ? NoEntry : found->second;
}

void CountFaces(Game& game, Player& me, std::string_view activity, Int count) {
  if (!activity.starts_with("face ")) return;
  EventRun run = RunningEvent(game, DiceHuntGroup);
  const Json& hunt = EventEntry(game, DiceHuntGroup, run.Id);
  if (run.Id == 0 || hunt.value("t", "") != activity.substr(5)) return;
  if (me.Level < game.Statics.Setting("hit_three_required_level", 0).get<Int>()) return;
  const Json& worth = hunt["hit_pts"];
  Int before = DiceHuntPoints(me, run);
  Int points = before + worth[std::min<std::size_t>(static_cast<std::size_t>(count), worth.size()) - 1].get<Int>();
  DiceHuntPoints(me, run) = points;
  const Json& steps = EventEntry(game, "static_hitthreeeventrewards", hunt.value("r", Int{0}));
  for (std::size_t step = 0; steps.contains("ths") && step < steps["ths"].size(); ++step) {
    Int threshold = steps["ths"][step];
    if (threshold <= before || threshold > points) continue;
    Json gift = GiftFrom(StepReward(steps["reward"], step));
    gift.update({{"layout", "HitThreeEventMilestone"}, {"ht_id", run.Id}, {"th", threshold}});
    SendGift(game, me, std::move(gift), 7);
  }
}

Json OwnHunts(Game& game, Player& me) {
  EventRun run = RunningEvent(game, DiceHuntGroup);
  if (run.Id == 0) return Json::object();
  return {{std::to_string(run.Id), {{"ht_pts", DiceHuntPoints(me, run)}}}};
}

void AddRivals(Call& call, const Json& ladder) {
  for (const auto& row : ladder) AddPlayer(call.Game, row[1], call.Answer);
}

void GetHuntRanking(Call& call) {
  EventRun run = RunningEvent(call.Game, DiceHuntGroup);
  if (run.Id == 0 || call.Request.Number("event_id") != run.Id) throw Refusal("This event is over");
  Int points = DiceHuntPoints(call.Me, run);
  Json ladder = EventLadder(call.Game, call.Me, run, points, 400);
  AddRivals(call, ladder);
  call.Answer["hit_three"][std::to_string(run.Id)] = {{"ht_pts", points}, {"ht_ranking", ladder}};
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

// The global ranking of an event.
void GetRanking(Call& call) {
  std::string type = call.Request.Text("type");
  bool board = type.starts_with("Lottery");
  EventRun run =
      board ? RunningEvent(call.Game, TreasureHuntGroup, BoardHours) : RunningEvent(call.Game, DiceHuntGroup);
  Int points = 0;
  if (run.Id != 0) points = board ? Board(call.Game, call.Me, run).Points : DiceHuntPoints(call.Me, run);
  Json ladder = run.Id == 0 ? Json::array() : EventLadder(call.Game, call.Me, run, points, 900);
  AddRivals(call, ladder);
  auto own = std::ranges::find_if(ladder, [&](const Json& row) { return row[1] == call.Me.Id; });
  call.Answer["ranking"][type] = {{"type", "Players"},
                                  {"ladder", ladder},
                                  {"player_rank", {{"rank", own - ladder.begin() + 1}, {"score", points}}}};
}

void AddEventsAtLogin(Call& call) {
  for (auto [key, group, hours] : {std::tuple("hit_three_events", DiceHuntGroup, Int{24}),
                                   std::tuple("lottery_events", TreasureHuntGroup, BoardHours)}) {
    EventRun run = RunningEvent(call.Game, group, hours);
    Json events = Json::array();
    if (run.Id != 0) events = {run.View(), NextEvent(call.Game, group, run, hours).View()};
    call.Answer["season"][key] = events;
  }
}

const FeatureRegistration EventsFeature({.Name = "season events",
                                         .Tasks = {{"player/gethitthreeranking", GetHuntRanking},
                                                   {"player/openlottery", OpenBoardChest},
                                                   {"player/getlotteries", Acknowledge},
                                                   {"player/getlotteryranking", GetBoardRanking},
                                                   {"ranking/get", GetRanking}},
                                         .Members = {{"hit_three", OwnHunts}, {"player_lottery", OwnBoards}},
                                         .OnLogin = AddEventsAtLogin,
                                         .OnActivity = CountFaces});

}  // namespace

}  // namespace Server
