/*
 * Runs the treasure hunts, in which players spend keys on chests until they find the treasure of a
 * stage and move on to the next. RunningBoard gives each player a board for the current run, and
 * OpenBoardChest changes it and hands its finds to GiveTreasure, which separates ranking points
 * from real rewards. When a run is over, SettleTreasureHunts turns leftover keys into energy and
 * sends the ranking gifts. Settling has to come before RunningBoard, because a new run can reset
 * the old board and hands out new keys. The calendar in the world state is shared by all players,
 * while boards belong to each player.
 */
#include "server/features/events/TreasureHunts.h"

#include <algorithm>
#include <bit>

#include "server/features/chests/Chests.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"

// Treasure hunts: boards of chests, which open with keys. The results are gifts.

namespace Server {

namespace {

constexpr const char* TreasureGroup = "static_lotteryevents";
// A board lasts 168 hours, which is one week, unless its event sets a duration itself.
constexpr Int BoardHours = 168, FreeBoardKeys = 5, TreasureLevel = 14;
constexpr Int FirstTreasurePoints = 200;     // expected of a player whose first hunt it is
constexpr double TreasurePointsPerRoll = 2;  // bots who roll more find more keys

// Stage counts from 1 once the board is in use, so Stage - 1 treasures have been found. OpenChests
// covers only the current stage.
struct TreasureBoard {
  Int RunStart = 0, Points = 0;
  Int Stage = 0;       // 0 until the player has received the free keys
  Int OpenChests = 0;  // bit mask
  bool IsSettled = false;

  SAVED_FIELDS(TreasureBoard, RunStart, Points, Stage, OpenChests, IsSettled)
};

struct TreasureState {
  std::map<Int, TreasureBoard> Boards;  // by event id
  Int NextItem = 0;                     // what the next chest contains, for tests: an item, or -1 for the treasure
  Int UsualPoints = FirstTreasurePoints;

  SAVED_FIELDS(TreasureState, Boards, NextItem, UsualPoints)
};

struct TreasureCalendar : EventCalendar {
  SAVED_FIELDS(TreasureCalendar, EndedEarly, KnownToAll, Expected)
};

EventRun TreasureHuntAt(const Game& game, Int when) {
  return game.World.State<TreasureCalendar>().RunAt(game, TreasureGroup, when, BoardHours);
}

// The first keys of a board are free. More come from chests and offers. Returns null if no hunt runs for the player.
TreasureBoard* RunningBoard(Game& game, Player& me) {
  EventRun run = TreasureHuntAt(game, game.Now());
  // After an early end the calendar still returns the old run, so its end has to be checked as
  // well.
  if (run.Id == 0 || run.End <= game.Now() || me.Level < TreasureLevel) return nullptr;
  TreasureBoard& board = ProgressIn(me.State<TreasureState>().Boards, run);
  // A reset board is back at stage 0, so each run gives the free keys once.
  if (board.Stage == 0) {
    board.Stage = 1;
    AddItem(me, game.StaticData.Entry(TreasureGroup, run.Id).value("k", Int{0}), FreeBoardKeys);
  }
  return &board;
}

Json OwnBoards(Game&, Player& me) {
  Json boards = Json::object();
  for (const auto& [id, board] : me.State<TreasureState>().Boards)
    boards[std::to_string(id)] = {{"stage", board.Stage}, {"open", board.OpenChests}, {"pts", board.Points}};
  return boards;
}

// Event points count for the ranking. Everything else goes to the player.
void GiveTreasure(Call& call, TreasureBoard& board, Json reward) {
  ReplaceSurprises(call.Game, call.Me, reward);
  // The answer takes its copy before the points are removed below, so the player also sees the
  // points that the chest contained.
  call.Answer["chest_result"] = Json::array({reward});
  Json items = Json::array(), amounts = Json::array();
  for (std::size_t at = 0; reward.contains("items") && at < reward["items"].size(); ++at) {
    Int amount = reward.contains("items_amount") ? reward["items_amount"][at].get<Int>() : 1;
    // If item 7 has this type, a reward of items 7 and 9 with amounts 30 and 1 adds 30 points to
    // the board and leaves one item 9 for GiveReward.
    if (ItemType(call.Game, reward["items"][at]) == "LotteryPoints") {
      board.Points += amount;
      continue;
    }
    items.push_back(reward["items"][at]);
    amounts.push_back(amount);
  }
  // Both lists are replaced together, because GiveReward would otherwise hand out the points as
  // items too.
  reward["items"] = items;
  reward["items_amount"] = amounts;
  GiveReward(call.Game, call.Me, reward, call.Answer);
  call.Answer["predefined_items"] = RenewSurprises(call.Game, call.Me);
}

// One of the items that a chest of this stage can contain.
Json DrawTreasureItem(Call& call, const Json& chest, Int stage) {
  Json items = Json::array(), amounts = Json::array(), qualities = Json::array();
  std::size_t at = 0;
  for (const Json& item : chest.value("prv_skins", Json::array())) {
    // The rows of "s_quan" run parallel to "prv_skins", so the index must advance for items that
    // are skipped below as well.
    const Json& byStage = chest["s_quan"][at++];
    // Stages count from 1, and stages beyond the row use its last amount: stage 5 with three
    // amounts reads the third.
    Int amount = byStage[std::min(static_cast<std::size_t>(stage), byStage.size()) - 1];
    if (amount <= 0) continue;
    items.push_back(item);
    amounts.push_back(amount);
    qualities.push_back(ItemQuality(call.Game, item));
  }
  if (items.empty()) return Json::object();
  // The wish is used up here even if this chest cannot contain the item. In that case the quality
  // decides, as it does without a wish.
  Int next = std::exchange(call.Me.State<TreasureState>().NextItem, 0);
  auto chosen = static_cast<std::size_t>(std::ranges::find(items, Json(next)) - items.begin());
  if (chosen == items.size())
    chosen = PickByQuality(call.Game.Random, qualities, chest.value("prv_qual", Json::array()));
  return {{"items", {items[chosen]}}, {"items_amount", {amounts[chosen]}}};
}

// Each remaining chest is equally likely to hold the treasure. Finding it advances the player to the next stage.
void OpenBoardChest(Call& call) {
  EventRun run = TreasureHuntAt(call.Game, call.Game.Now());
  TreasureBoard* board = RunningBoard(call.Game, call.Me);
  // All checks come before the key is taken, so a refused request costs nothing.
  if (board == nullptr || call.Request.Number("lottery_event_id") != run.Id) throw Refusal("{{T_LOTTERY_FINISHED}}");
  const Json& event = call.Game.StaticData.Entry(TreasureGroup, run.Id);
  Int index = call.Request.Number("lottery_chest_index"), stages = std::ssize(event["s"]);
  // Once every treasure is found, only events with "is_un" go on. They repeat the last stage: with
  // five stages, stage 6 uses the layout of the fifth.
  if (board->Stage > stages && !event.value("is_un", false)) throw Refusal("You have found every treasure");
  // A repeated or late request still names the old stage and is refused, instead of opening a
  // chest on the next one.
  if (call.Request.Number("lottery_stage") != board->Stage) throw Refusal("You are on another stage");
  Int stage = std::min(board->Stage, stages);
  const Json& place = event["s"][static_cast<std::size_t>(stage) - 1];
  Int chests = place["c"];
  if (index < 0 || index >= chests) throw Refusal("There is no such chest");
  // Bit 0 stands for the first chest. With chests 0 and 2 open the mask is 5, and index 2 is
  // refused.
  if (board->OpenChests >> index & 1) throw Refusal("This chest is already open");
  Int key = event["k"];
  if (!call.Me.Items.contains(key)) throw Refusal("You need a key");
  const Json& chest = ChestOf(call.Game, event["c"]);

  AddItem(call.Me, key, -1);
  ReportActivity(call.Game, call.Me, "open chest");
  board->OpenChests |= Int{1} << index;
  // The chest being opened is already in the mask, so this counts the ones that stay closed after
  // it.
  Int left = chests - std::popcount(static_cast<std::uint64_t>(board->OpenChests));
  Int next = call.Me.State<TreasureState>().NextItem;
  // With nine closed chests the chance is 1 in 9, with two it is 1 in 2, and the last one always
  // holds the treasure. A negative wish forces the treasure, and a positive one rules it out
  // unless this is the last chest.
  bool isTreasure =
      left == 0 || next < 0 || (next == 0 && call.Game.Random.Chance(1.0 / static_cast<double>(left + 1)));
  if (!isTreasure) {
    GiveTreasure(call, *board, DrawTreasureItem(call, chest, stage));
    return;
  }
  // DrawTreasureItem is not called on this path, so the wish has to be cleared here.
  call.Me.State<TreasureState>().NextItem = 0;
  // The next stage has chests of its own, and bits left from this one would make them look open.
  board->OpenChests = 0;
  ++board->Stage;
  GiveTreasure(call, *board, place.value("reward", Json::object()));
}

// Rivals keep the pace of the whole event, even if it ends early.
EventScores ScoresOf(Game& game, const TreasureBoard& board) {
  // EventAt returns the planned end, so the bots' scores grow over the full length.
  EventScores scores{.Run = EventAt(game, TreasureGroup, board.RunStart, BoardHours), .PerRoll = TreasurePointsPerRoll};
  scores.Expected = game.World.State<TreasureCalendar>().ExpectedIn(game, scores.Run, [](const Player& player) {
    return player.Level < TreasureLevel ? 0 : static_cast<double>(player.State<TreasureState>().UsualPoints);
  });
  for (const auto& [id, player] : game.World.Players) {
    if (player.IsBot()) continue;
    // Boards of other runs of the same event have another start and are not counted. Players with
    // a board and no points appear with 0.
    for (const auto& [event, theirs] : player.State<TreasureState>().Boards)
      if (theirs.RunStart == board.RunStart) scores.Players[id] = theirs.Points;
  }
  return scores;
}

void GetBoardRanking(Call& call) {
  Int id = call.Request.Number("event_id");
  const auto& boards = call.Me.State<TreasureState>().Boards;
  auto board = boards.find(id);
  // A board stays until its event comes round again, so the ranking can still be read after the
  // hunt is over.
  if (board == boards.end()) throw Refusal("{{T_LOTTERY_FINISHED}}");
  Json ladder = GroupLadder(call.Game, ScoresOf(call.Game, board->second));
  AddRivals(call, ladder);
  call.Answer["lottery"][std::to_string(id)] = {{"l_pts", board->second.Points}, {"l_ranking", ladder}};
}

void SendTreasureResult(Game& game, Player& me, const char* layout, Int event, Int place, Int points,
                        const Json& reward) {
  if (reward.empty()) return;
  Json gift = GiftFrom(reward);
  gift.update({{"layout", layout}, {"l_id", event}, {"l_pl", place}, {"l_sc", points}});
  SendGift(game, me, std::move(gift));
}

// The ranges in "place" include both ends, and their index is the reward step. With [1, 1] and [2,
// 10], place 7 gets step 1. A place outside all ranges gets nothing.
Json WorldReward(const Json& table, Int place) {
  const Json places = table.value("place", Json::array());
  auto step = std::ranges::find_if(places, [&](const Json& range) { return range[0] <= place && place <= range[1]; });
  return step == places.end() ? Json::object()
                              : StepReward(table["reward"], static_cast<std::size_t>(step - places.begin()));
}

// The keys that are left become energy. Without any, there is no news.
void SendTreasureSummary(Game& game, Player& me, const Json& event, Int id, const TreasureBoard& board) {
  const Int key = event.value("k", Int{0});
  const auto owned = me.Items.find(key);
  const Int keys = owned == me.Items.end() ? 0 : owned->second;
  if (keys <= 0) return;
  // The keys are removed as they are exchanged, so they cannot be used in a later hunt with the
  // same key. With 3 keys at 10 energy each, the gift holds 30.
  AddItem(me, key, -keys);
  Json gift = GiftFrom({{"en", keys * game.StaticData.Setting("lottery_key_to_energy", 0).get<Int>()}});
  gift.update({{"layout", "Lottery"}, {"l_id", id}, {"stages", board.Stage - 1}, {"keys", keys}});
  SendGift(game, me, std::move(gift));
}

// Sends the results of the hunts that are over.
void SettleTreasureHunts(Game& game, Player& me) {
  for (auto& [id, board] : me.State<TreasureState>().Boards) {
    if (board.IsSettled) continue;
    if (TreasureHuntAt(game, board.RunStart).End > game.Now()) continue;
    // Set once the run is over, this keeps later requests and ticks from paying out again.
    board.IsSettled = true;
    const Json& event = game.StaticData.Entry(TreasureGroup, id);
    SendTreasureSummary(game, me, event, id, board);
    // Players without points get no ranking gifts and keep their usual points, so a hunt they
    // skipped does not lower what is expected of them.
    if (board.Points == 0) continue;
    const EventScores scores = ScoresOf(game, board);
    Int place = PlaceIn(GroupLadder(game, scores), me.Id);
    const Json& group = game.StaticData.Entry("static_lotteryeventrewards", event.value("r", Int{0}));
    SendTreasureResult(game, me, "LotteryEventRanking", id, place, board.Points,
                       StepReward(group.value("reward_ranking", Json::object()), static_cast<std::size_t>(place - 1)));
    Int worldPlace = PlaceIn(WorldLadder(game, scores), me.Id);
    const Json& world = game.StaticData.Entry("static_lotteryeventglobalrewards", event.value("g_rew", Int{0}));
    SendTreasureResult(game, me, "LotteryEventGlobal", id, worldPlace, board.Points, WorldReward(world, worldPlace));
    Int& usual = me.State<TreasureState>().UsualPoints;
    // The new value is halfway between the old one and this hunt: 200 and 300 give 250.
    usual = (usual + board.Points) / 2;
  }
}

// In the other order, the free keys of a new hunt with the same key would be turned into energy at
// once, and a returning event would lose its unsettled board.
void PrepareTreasureHunts(Call& call) {
  SettleTreasureHunts(call.Game, call.Me);
  RunningBoard(call.Game, call.Me);
}

void AddTreasureHuntsToSeason(const Game& game, Json& season) {
  Json events = Json::array();
  for (const EventRun& run : game.World.State<TreasureCalendar>().Schedule(game, TreasureGroup, BoardHours))
    events.push_back(run.View());
  season["lottery_events"] = std::move(events);
}

// Tells everyone when a hunt has started or ended.
void PushChangedTreasureHunts(Game& game) {
  if (!game.World.State<TreasureCalendar>().DetectChange(game, TreasureGroup, BoardHours)) return;
  for (Int id : game.OnlinePlayers()) {
    SettleTreasureHunts(game, game.PlayerOf(id));
    // Players who are online get their new board and free keys right away, before the season is
    // pushed to them.
    RunningBoard(game, game.PlayerOf(id));
    game.MarkChanged(id);
    game.PushWithTime(id, {{"season", SeasonView(game)}});
  }
}

void EndTreasureHunt(Call& call, const CommandArguments& arguments) {
  call.Game.World.State<TreasureCalendar>().EndIn(arguments.Number(0), call.Game, TreasureGroup, BoardHours);
  call.Game.Push(call.Game.OnlinePlayers(), {{"season", SeasonView(call.Game)}});
}

// Without an argument the next chest holds the treasure, and 0 takes the wish back.
void ForceTreasure(Call& call, const CommandArguments& arguments) {
  call.Me.State<TreasureState>().NextItem = arguments.Number(0, -1);
}

const FeatureRegistration TreasureHuntsFeature(
    {.Name = "treasure hunts",
     .Tasks = {{"player/openlottery", OpenBoardChest}, {"player/getlotteryranking", GetBoardRanking}},
     .Members = {{"player_lottery", OwnBoards}},
     .Commands = {{"treasure",
                   "Puts an item or the treasure into the next chest of the treasure hunt",
                   {"[item]"},
                   ForceTreasure},
                  {"endtreasure", "Ends the treasure hunt", {"[seconds from now]"}, EndTreasureHunt}},
     .BeforeRequest = PrepareTreasureHunts,
     .AddToSeason = AddTreasureHuntsToSeason,
     .OnTick = PushChangedTreasureHunts});

}  // namespace

// Asking for the ranking can itself start the player's board and hand out the free keys. Without a
// running hunt, or below the required level, the scores have run id 0.
EventScores RunningTreasureHunt(Game& game, Player& me) {
  const TreasureBoard* board = RunningBoard(game, me);
  return board == nullptr ? EventScores() : ScoresOf(game, *board);
}

}  // namespace Server
