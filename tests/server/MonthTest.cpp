/*
 * Simulates the days of one player against a GameServer whose clock is the fixture's Now, and
 * checks how much a day asks of the player and whether the bots repeat themselves. Play drives a
 * day: time passes, the phone logs in, Collect takes what is on offer and Roll spends energy.
 * Requests go through a Client, while balances are read straight from the world through WithMe.
 * Time moves only when this code changes Now, and CatchUp then lets the server work through the
 * time that has passed.
 */
#include <iomanip>
#include <iostream>
#include <optional>

#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "server/GameServer.h"
#include "server/features/battle/Battles.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/Rules.h"
#include "tests/server/ClientFixture.h"

namespace Server::Tests {
namespace {

// `tools/month` sets the number of days and the world's seed, and asks for the details.
Int DaysToPlay() {
  // Without the variable eight days are played. The number has to be positive, because the month
  // test divides by it.
  const char* days = std::getenv("MONTH_DAYS");
  return days == nullptr ? 8 : std::atoi(days);
}
std::uint64_t WorldSeed() {
  const char* seed = std::getenv("MONTH_SEED");
  return seed == nullptr ? Options().Seed : std::strtoull(seed, nullptr, 10);
}
// The mere presence of MONTH_DAYS counts, whatever its value, so a run with a chosen length also
// prints popups and chat.
bool HasDetails() {
  return std::getenv("MONTH_DAYS") != nullptr;
}

// Somebody who plays three times a day, collects what there is and rolls for some minutes.
class MonthTest : public testing::Test {
 protected:
  // The balance of one day, filled by Play and the methods it calls. Energy and Gems hold net
  // changes, so a source that costs more than it brings has a negative entry.
  struct Day {
    std::vector<std::string> Popups;  // that open at the first start of the day
    Int MorningEnergy = 0, NightEnergy = 0, NightGems = 0, Rolls = 0, Cards = 0, Outfits = 0;
    std::map<std::string, Int> Energy, Gems;  // by source
    std::vector<std::string> Places;
    bool IsFirstOfSeason = false;
  };

  MonthTest() {
    Options options{
        .Seed = WorldSeed(), .Content = Engine::Application::InstallFolder() / "content", .IsStepped = true};
    options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
    Server = std::make_unique<GameServer>(options);
    _phone.emplace(Server->Port());
    // This first login has no token. It yields the id and the token with which each later Start
    // continues the same player.
    _phone->Login();
    Me = _phone->Id;
    _token = _phone->Token;
    Quit();
  }

  // Besides opening a visit, this is how the other methods get a fresh view of quests, letters,
  // battles and boards, since they read these from the login's answer.
  Json Start() {
    Quit();
    _phone.emplace(Server->Port());
    return _phone->Login(_token);
  }
  // The bots treat players who are online differently, so the server has to notice it before time goes on.
  void Quit() {
    // Resetting the phone closes this end only. The loop waits until the server has no traffic
    // left either.
    _phone.reset();
    while (!Server->Traffic().empty()) std::this_thread::yield();
  }
  // Returns an empty answer if the request was refused.
  Json Ask(const std::string& task, const Json& parameters = Json::object()) {
    // Nothing here reads what the server pushes, so it is dropped and does not pile up over the
    // simulated days.
    Json answer = _phone->Ask("logged/" + task, parameters);
    _phone->Pushes.clear();
    return answer.contains("ymsg") ? Json() : answer;
  }
  // The callers copy what they need into variables of their own, and none of them sends a request
  // from inside the action.
  template <class Action>
  void WithMe(Action action) {
    Server->WithWorld([&](World& world) { action(world, world.Players.at(Me)); });
  }
  // The hour counts from the midnight before Now, so 24 is the next midnight and 48 the one after.
  // The server catches up at least once an hour: from 20:03, hour 24 gives stops at 21:03, 22:03,
  // 23:03 and 0:00. An hour that has already passed changes nothing.
  void PassUntil(Int hour) {
    const Int end = Now / SecondsPerDay * SecondsPerDay + hour * SecondsPerHour;
    while (Now < end) {
      Now = std::min<Int>(end, Now + SecondsPerHour);
      Server->CatchUp();
    }
  }

  struct Purse {
    Int Energy = 0, Gems = 0;
  };
  Purse Held() {
    Purse purse;
    WithMe([&](World&, Player& me) { purse = {me.Energy, me.Gems}; });
    return purse;
  }
  // Counts what a request brings.
  Json Do(Day& day, const std::string& source, const std::string& task, const Json& parameters = Json::object()) {
    const Purse before = Held();
    Json answer = Ask(task, parameters);
    // A refused request is not booked at all, so callers may simply try whatever might be
    // available.
    if (answer.is_null()) return answer;
    const Purse after = Held();
    Int ofLevel = 0, gemsOfLevel = 0;
    if (const auto level = answer.find("levelup_rewards"); level != answer.end()) {
      ofLevel = level->value("en", Int{0});
      gemsOfLevel = level->value("gems", Int{0});
    }
    // A level-up is booked apart from the request that caused it. If a roll costs 5 energy and its
    // level brings 30, energy goes from 40 to 65: "levels" gets 30 and "rolls" gets 25 - 30 = -5.
    day.Energy["levels"] += ofLevel;
    day.Gems["levels"] += gemsOfLevel;
    day.Energy[source] += after.Energy - before.Energy - ofLevel;
    day.Gems[source] += after.Gems - before.Gems - gemsOfLevel;
    return answer;
  }

  // True only the first time for a text, which it also remembers. Its place in a condition
  // therefore matters: whatever stands before it in an && can keep the text from being remembered.
  bool IsNews(const std::string& what) { return _seen.insert(what).second; }

  // The popups that a client opens by itself after this login.
  std::vector<std::string> PopupsAfter(const Json& login) {
    std::vector<std::string> popups;
    const Int level = login["player"]["lvl"];
    const auto open = [&](const std::string& name, bool isShown = true) {
      if (isShown) popups.push_back(name);
    };
    open("daily reward", !login["player"]["dailyreward_tkn"].get<bool>());
    // Several gifts can share one popup. A "League" and a "GTrophy" both lead to "guild's season",
    // and the failed second insertion keeps it from opening twice.
    std::set<std::string> together;
    for (const Json& gift : login["gifts"]) {
      const std::string layout = gift.value("layout", "");
      static const std::map<std::string, std::string> Joint = {
          {"AClaimedBattle", "battle rewards"}, {"AClaimedSPass", "pass rewards"}, {"League", "guild's season"},
          {"GTrophy", "guild's season"},        {"SeasonRank", "player's season"}, {"PTrophy", "player's season"},
          {"SeasonWrapped", "season summary"}};
      static const std::set<std::string> Single = {"HitThreeEventRanking",
                                                   "HitThreeEventGlobal",
                                                   "Lottery",
                                                   "LotteryEventRanking",
                                                   "LotteryEventGlobal",
                                                   "TournamentPromotion",
                                                   "TournamentFinished",
                                                   "CardDeck",
                                                   "EBattle"};
      // No layout is in both tables, so a gift opens a popup through one of these two statements
      // at most, and a layout in neither opens none.
      if (const auto joint = Joint.find(layout); joint != Joint.end())
        open(joint->second, together.insert(joint->second).second);
      open(layout, Single.contains(layout));
    }
    const Json& season = login["season"];
    const Int now = Now;
    // Has to be read before the first IsNews below fills _seen. At the first visit the season and
    // an open transfer window are remembered without a popup, which is why IsNews stands before
    // !isFirstVisit.
    const bool isFirstVisit = _seen.empty();
    open("season start", IsNews("season " + season["no"].dump()) && !isFirstVisit);
    for (const Json& window : season["twindows"]["ranges"])
      if (window["s"] <= now && now < window["e"])
        open("transfer window", IsNews("transfer " + season["no"].dump() + window["e"].dump()) && !isFirstVisit);
    // The level is tested before IsNews, so a run that is still locked is not remembered and opens
    // once the player reaches the level while it lasts. The start time in the key makes the next
    // run news again.
    const auto openRuns = [&](const char* name, const char* events, Int fromLevel) {
      for (const Json& run : season[events])
        if (run["s"] <= now && now < run["e"] && level >= fromLevel) open(name, IsNews(name + run["s"].dump()));
    };
    openRuns("card event", "card_events", 10);
    openRuns("dice hunt", "hit_three_events", 5);
    openRuns("treasure hunt", "lottery_events", 14);
    open("daily quests", level >= 3 && IsNews("daily quests"));
    open("weekly quests", level >= 6 && IsNews("weekly quests"));
    for (const Json& offer : login["offers"]) {
      // A limit of 0 means that the offer does not run out; with a limit of 2 it is gone once the
      // count is 2. Offers and offer groups skip IsNews, so they count again on each day they are
      // shown.
      const bool isLeft = offer["lim"] == 0 || offer["cnt"] < offer["lim"];
      open("offer " + offer["id"].dump(), isLeft && (offer.value("prm", 0) == 1 || offer.value("i5", 0) != 0));
    }
    for (const auto& [id, group] : login["multioffer_groups"].items())
      open("offer group " + id, !group.contains("del") && group.value("typ", "") != "LotteryKey");
    for (const Json& letter : login["player_messages"])
      open("letter", letter["ss"].get<bool>() && letter["rd"] == 0 && IsNews("letter" + letter.dump().substr(0, 200)));
    for (const auto& [id, battle] : login["battle_log"].items())
      if (battle.value("typ", "") == "rushevent") open("boss", IsNews("boss" + id));
    return popups;
  }

  void CollectGifts(Day& day) {
    // A copy, because the requests in the loop below work on the server's own collection while
    // this one is walked through.
    std::map<Int, Json> gifts;
    WithMe([&](World&, Player& me) { gifts = GiftsOf(me); });
    for (const auto& [id, gift] : gifts) {
      const std::string layout = gift.value("layout", "");
      // Places are written as a letter for the contest and the rank: "H3" is the third place in a
      // hit-three event, "W3" the third in its global ranking. "T" and "w" do the same for the
      // lottery, "B" for the boss and "S" for the season.
      if (gift.contains("ht_pl"))
        day.Places.push_back((layout == "HitThreeEventGlobal" ? "W" : "H") + gift["ht_pl"].dump());
      if (gift.contains("l_pl"))
        day.Places.push_back((layout == "LotteryEventGlobal" ? "w" : "T") + gift["l_pl"].dump());
      if (layout == "EBattle") day.Places.push_back("B" + gift["rank"].dump());
      if (layout == "SeasonRank") day.Places.push_back("S" + gift["rank"].dump());
      // The first match decides, so the layout goes before the season number: a "Battle" gift that
      // carries a season_no still counts as "battles".
      const std::string source = layout.starts_with("Battle")                                      ? "battles"
                                 : layout == "EBattle"                                             ? "boss"
                                 : layout.starts_with("HitThree") || layout.starts_with("Lottery") ? "hunts"
                                 : layout.starts_with("Tournament")                                ? "cups"
                                 : gift.contains("season_no")                                      ? "season"
                                                                                                   : "gifts";
      Do(day, source, "player/collectgift", {{"gift_id", id}});
    }
  }

  void CollectQuests(Day& day) {
    const Json groups = Start()["player_quests"];
    for (const auto& [id, group] : groups.items()) {
      if (!group.contains("complete_tkn")) continue;  // over
      const auto& config = _staticData.Entries("static_questgroups").at(id);
      // Both tokens are bit sets over the positions in "a". With complete_tkn 5 and reward_tkn 1,
      // positions 0 and 2 are complete and 0 is already paid, so only the quest at position 2 is
      // collected.
      for (std::size_t at = 0; at < config["a"].size(); ++at)
        if (group["complete_tkn"].get<Int>() >> at & 1 && !(group["reward_tkn"].get<Int>() >> at & 1))
          Do(day, "quests", "quests/collect", {{"quests_group_id", ToNumberOf(id)}, {"quest_id", config["a"][at]}});
      // All milestones are tried without asking which are reached; a refusal leaves the balance as
      // it is.
      for (Int milestone = 0; milestone <= 4; ++milestone)
        Do(day, "quests", "quests/collectgroup", {{"quest_group_id", ToNumberOf(id)}, {"milestone_no", milestone}});
    }
  }
  static Int ToNumberOf(const std::string& text) { return std::stoll(text); }

  void CollectPass(Day& day) {
    Int taken = 0, points = 0, season = 0;
    WithMe([&](World& world, Player& me) {
      taken = me.Pass.Taken;
      points = me.Pass.Points;
      season = world.Season.Number;
    });
    for (const auto& [id, tier] : _staticData.Entries("static_seasonpasses")) {
      const Int number = tier["no"];
      // Tiers count from 1 and bits from 0. If Taken is 3, tiers 1 and 2 are collected, and tier 3
      // tests bit 2, which is clear.
      if (tier["season_no"] == season && tier["pts"] <= points && !(taken >> (number - 1) & 1))
        Do(day, "pass", "player/collectseasonpass", {{"no_normal", number}, {"no_premium", 0}});
    }
  }

  void OpenChests(Day& day) {
    for (const auto& [id, chest] : _staticData.Entries("static_chests")) {
      const Int key = chest.value("key", Int{0});
      Int keys = 0;
      WithMe([&](World&, Player& me) { keys = me.Items.contains(key) ? me.Items.at(key) : 0; });
      const bool isWheel = chest.contains("pr_w1") && !chest["pr_w1"].empty();
      // One request for each key held when the chest's turn comes. Chests of the type "Lottery"
      // are left to OpenTreasures, which has to name a place on a board.
      for (; keys > 0 && chest.value("t", "") != "Lottery"; --keys)
        Do(day, isWheel ? "wheel" : "chests", isWheel ? "player/openwheel" : "player/openchest",
           {{"chest_id", ToNumberOf(id)}, {"for_key", 1}, {"ntimes", 1}});
    }
    OpenTreasures(day);
  }

  void OpenTreasures(Day& day) {
    const Json login = Start(), boards = login.value("player_lottery", Json::object());
    for (const Json& run : login["season"]["lottery_events"]) {
      const std::string id = run["id"].dump();
      if (run["s"] > Now.load() || run["e"] <= Now.load() || !boards.contains(id)) continue;
      // The bits of "open" mark the places of the current stage that are already open, so a later
      // visit goes on where the last one stopped.
      Int stage = boards[id]["stage"], open = boards[id]["open"];
      for (Int chest = 0; chest < 16; ++chest) {
        if (open >> chest & 1) continue;
        const Json answer =
            Do(day, "hunts", "player/openlottery",
               {{"lottery_event_id", run["id"]}, {"lottery_chest_index", chest}, {"lottery_stage", stage}});
        // A refusal, for instance when the keys have run out, ends this run and leaves the others
        // to be tried.
        if (answer.is_null()) break;
        const Int next = answer.value(Json::json_pointer("/player_lottery/" + id + "/stage"), stage);
        // A new stage is a new board: nothing is open, and the loop's ++chest turns -1 into 0. If
        // the answer names no stage, the old one is the default and the loop goes on to the next
        // place.
        if (std::exchange(stage, next) != next) chest = -1, open = 0;
      }
    }
  }

  // The highest stake that the energy opens.
  Int Stake() {
    const Int energy = Held().Energy;
    Int stake = 0;
    // A choice is a multiplier and the energy it requires. With [1,0], [2,20] and [5,50], 30
    // energy gives 2. The second condition demands that the stake itself can be paid, so 0 energy
    // gives 0, which Roll takes as the end.
    for (const Json& choice : _staticData.Setting("roll_multiplier_req_energy_v2", Json::array()))
      if (choice[1] <= energy && choice[0] <= energy) stake = std::max<Int>(stake, choice[0]);
    return stake;
  }

  void Roll(Day& day, int count, bool isBoss) {
    Int battle = 0, line = 0;
    const Json login = Start();
    for (const auto& [id, each] : login["battle_log"].items()) {
      const bool isWanted = each["typ"] == (isBoss ? "rushevent" : "battle");
      if (!isWanted || each["livets"] > Now.load() || Now.load() >= each["endts"].get<Int>()) continue;
      battle = ToNumberOf(id);
      line = isBoss ? 0 : (Now.load() - each["livets"].get<Int>()) / each["linesec"].get<Int>();
    }
    if (battle == 0) return;
    for (; count > 0; --count) {
      // Asked again before each roll, because energy falls with the stake and may rise with what
      // the roll brings.
      const Int stake = Stake();
      if (stake == 0) return;
      const Json answer = Do(day, "rolls", isBoss ? "rushevent/move" : "battle/move",
                             {{"multiplier", isBoss ? std::min<Int>(5, stake) : stake},
                              {"line", line},
                              {"battle_id", battle},
                              {"is_auto", 0}});
      if (answer.is_null()) return;
      ++day.Rolls;
      if (answer.contains("giftselect") && !answer["giftselect"].empty())
        Do(day, "gifts", "battle/sendgift", {{"gift_no", 1}});
      // A roll takes five seconds of the server's clock, so a visit with 25 rolls lasts about two
      // minutes.
      Now += 5;
    }
  }

  void Collect(Day& day) {
    Start();
    // Whatever energy changes during this request is booked as "refill" and does not distort the
    // sources that follow.
    Do(day, "refill", "player/void");
    Do(day, "daily", "player/collectdailyreward");
    Do(day, "battles", "battle/claimskirmishenergy");
    Do(day, "boss", "rushevent/claimenergy");
    for (Int offer : {110, 161}) Do(day, "free offers", "offer/freeverify", {{"offer_id", offer}});
    const Json letters = Start()["player_messages"];
    for (const auto& [id, letter] : letters.items())
      Do(day, "letters", "messages/collect", {{"msg_id", ToNumberOf(id)}});
    CollectGifts(day);
    CollectQuests(day);
    CollectPass(day);
    // Chests come last, so keys from the gifts, quests and pass tiers above are used in the same
    // visit.
    OpenChests(day);
  }

  // Counts kinds and not copies: an item adds 1 however many the player holds, and items without
  // an entry in the static data add nothing.
  std::pair<Int, Int> CardsAndOutfits() {
    std::pair<Int, Int> owned;
    WithMe([&](World&, Player& me) {
      for (const auto& [item, count] : me.Items) {
        const auto& items = _staticData.Entries("static_items");
        const auto entry = items.find(std::to_string(item));
        const std::string type = entry == items.end() ? "" : entry->second.value("t", "");
        owned.first += type == "Card";
        owned.second += type == "Skin";
      }
    });
    return owned;
  }

  Day Play() {
    Day day;
    const auto [cards, outfits] = CardsAndOutfits();
    PassUntil(8);
    // _season is 0 until the first day has been played, so that day does not pass for the start of
    // a season and gets no higher popup limit.
    Int seasonBefore = std::exchange(_season, 0);
    WithMe([&](World& world, Player&) { _season = world.Season.Number; });
    day.IsFirstOfSeason = seasonBefore != 0 && seasonBefore != _season;
    const Purse asleep = Held();
    const Json login = Start();
    // Measured around the login, so this is the energy that the login itself adds after the night.
    day.Energy["refill"] += Held().Energy - asleep.Energy;
    day.MorningEnergy = Held().Energy;
    day.Popups = PopupsAfter(login);
    for (Int hour : {8, 13, 20}) {
      PassUntil(hour);
      Collect(day);
      Roll(day, 25, false);
      if (hour == 20) Roll(day, 15, true);
      // A second round takes what the rolls have just earned, such as gifts, completed quests and
      // pass tiers.
      Collect(day);
      // The list is dropped, but the call leaves its news in _seen, so the next morning does not
      // count it again.
      PopupsAfter(Start());  // introductions of what the day has brought open on the way home
      Quit();
    }
    day.NightEnergy = Held().Energy;
    day.NightGems = Held().Gems;
    const auto [cardsNow, outfitsNow] = CardsAndOutfits();
    day.Cards = cardsNow - cards;
    day.Outfits = outfitsNow - outfits;
    PassUntil(24);
    return day;
  }

  void Print(Int number, const Day& day) {
    const auto join = [](const std::vector<std::string>& words) {
      std::string text;
      for (const std::string& word : words) text += (text.empty() ? "" : ", ") + word;
      return text;
    };
    const auto list = [&](const std::map<std::string, Int>& amounts) {
      std::vector<std::string> parts;
      for (const auto& [source, amount] : amounts)
        if (amount != 0) parts.push_back(source + " " + std::to_string(amount));
      return join(parts);
    };
    Int level = 0;
    WithMe([&](World&, Player& me) { level = me.Level; });
    // The order has to match the header that StaysInterestingForAMonth prints.
    for (Int value : {number, level, static_cast<Int>(std::ssize(day.Popups)), day.MorningEnergy, day.NightEnergy,
                      day.NightGems, day.Rolls, day.Cards, day.Outfits})
      std::cout << std::setw(6) << value << " |";
    // std::left stays in force until it is changed, hence the std::right before the next row of
    // numbers; std::setw holds for one output only.
    std::cout << " " << std::setw(14) << std::left << join(day.Places) << std::right << " | " << list(day.Energy)
              << " | " << list(day.Gems) << std::endl;
    if (HasDetails()) std::cout << "        " << join(day.Popups) << std::endl;
  }

  // A midnight in UTC, in seconds, so PassUntil(8) means eight o'clock. It is atomic because the
  // server may read its clock on another thread, and it stands before Server so that it outlives
  // the server whose clock reads it.
  std::atomic<Int> Now = 1'749'600'000;  // 11 June 2025
  std::unique_ptr<GameServer> Server;
  Int Me = 0;

 private:
  const StaticData _staticData{Engine::Application::InstallFolder() / "content"};
  std::set<std::string> _seen;  // what the phone remembers
  Int _season = 0;
  std::string _token;
  std::optional<Client> _phone;
};

TEST_F(MonthTest, StaysInterestingForAMonth) {
  std::cout
      << "   day | level |popups |morning| night | gems  | rolls | cards |outfits| places         | energy | gems\n";
  Int popups = 0;
  const Int days = DaysToPlay();
  for (Int number = 1; number <= days; ++number) {
    const Day day = Play();
    Print(number, day);
    const Int opened = std::ssize(day.Popups);
    EXPECT_LE(opened, day.IsFirstOfSeason ? 8 : 4) << "on day " << number;
    EXPECT_LT(day.NightEnergy, 150) << "on day " << number << ": energy must stay worth having";
    popups += opened;
  }
  // Whole-number division: over 8 days, 31 popups give 3 and pass, while 32 give 4 and fail.
  EXPECT_LE(popups / days, 3);
}

// A player who begins on a Friday has missed the first day of the weekly quests.
TEST_F(MonthTest, EveryQuestOfTheWeekAdvancesFromFridayOn) {
  // The clock starts on a Wednesday, so 48 hours lead to the midnight on which Friday begins. Five
  // days of play then end at the start of the next Wednesday, and the check of "e" shows that the
  // quests end within a day of that evening.
  PassUntil(48);
  for (int day = 1; day <= 5; ++day) Play();
  PassUntil(20);
  const Json week = Start()["player_quests"]["2"];
  EXPECT_LT(week["e"], Now + SecondsPerDay);
  EXPECT_EQ(week["v2"].size(), 5u);
  for (const auto& [type, count] : week["v2"].items()) EXPECT_GT(count, 0) << "quest type " << type;
}

// A player who has been away reads a few messages of each day.
TEST_F(MonthTest, BotsDoNotRepeatThemselvesInAQuietWeek) {
  PassUntil(18);
  Client client(Server->Port());
  client.Login();
  std::set<std::string> said;
  for (int day = 0; day < 6; ++day) {
    // The day is skipped in one jump, and then ten minutes pass second by second, so the bots'
    // chat of that time is played out at full resolution.
    Now += SecondsPerDay;
    for (Int left = SecondsPerHour / 6; left > 0; --left) {
      ++Now;
      Server->CatchUp();
    }
    const Int evening = Now - SecondsPerHour / 6;
    const Json login = client.Login(client.Token);
    for (const auto& [key, message] : login["chat"].items()) {
      // A key is one character followed by a time in nanoseconds. The login also brings older
      // messages, and only those of the last ten minutes may count, or the same message would be
      // met again on the next day.
      const bool isNew = std::stoll(key.substr(1)) / NanosecondsPerSecond >= evening;
      if (!isNew || message.contains("g2") || message.value("t", "") != "Normal") continue;
      EXPECT_TRUE(said.insert(message["msg"]).second) << "said twice: " << message["msg"];
    }
  }
  // Silent bots would pass the check above, so a minimum of different messages is required.
  EXPECT_GT(said.size(), 10u);
}

TEST_F(MonthTest, BotsDoNotRepeatThemselvesInAnEvening) {
  PassUntil(18);
  Client client(Server->Port());
  client.Login();
  std::map<std::string, Json> messages;  // a login brings the newest of each channel
  const Int begin = Now;
  for (Int left = 3 * SecondsPerHour; left > 0; --left) {
    ++Now;
    Server->CatchUp();
    // True six times in three hours, at 9001, 7201, 5401, 3601, 1801 and 1 seconds left. The last
    // login falls on the final second and so takes in the end of the evening.
    if (left % (SecondsPerHour / 2) != 1) continue;
    const Json login = client.Login(client.Token);
    // Successive logins can bring the same message; under its key it is stored once and does not
    // look like a repetition.
    for (const auto& [key, message] : login["chat"].items()) messages[key] = message;
  }
  std::set<std::string> said;
  for (const auto& [key, message] : messages) {
    const Int when = std::stoll(key.substr(1)) / NanosecondsPerSecond;
    if (when < begin || message.value("t", "") != "Normal") continue;
    const std::string text = message["msg"];
    std::string writer;
    Server->WithWorld([&](World& world) { writer = world.Players.at(message["p"]).Name; });
    if (HasDetails())
      std::cout << when / 3600 % 24 << ":" << std::setw(2) << std::setfill('0') << when / 60 % 60 << std::setfill(' ')
                << (message.contains("g2") ? " (both guilds) " : " ") << writer << ": " << text << std::endl;
    EXPECT_TRUE(said.insert(text).second) << "said twice: " << text;
  }
  EXPECT_GT(said.size(), 20u);
}

}  // namespace
}  // namespace Server::Tests
