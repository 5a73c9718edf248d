#include "server/features/chat/BotPhrases.h"

#include <algorithm>

#include <fmt/format.h>

#include "server/features/battle/Battles.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

constexpr Int FullGuild = MaxGuildMembers;

// What the writer knows. The names are those of the placeholders in the phrases.
struct Facts {
  Int Line = 0, Worth = 0, Minutes = 0;  // the open line of the league battle, from 1; 0 without a battle
  bool IsPenalty = false;                // nobody may roll until the next line
  Int Lead = 0;                          // of the writer's guild on this line
  Int Points = 0, Others = 0;            // of the battle
  Int LastLine = 0;                      // positive if the guild has won the line before, negative if it has lost it
  Int Own = 0;                           // the writer's score on this line
  std::string Best;                      // another member, who has the most on this line
  Int BestScore = 0;
  std::string Rival, Yesterday, Tomorrow;
  bool HasWonYesterday = false;
  Int Place = 0, Day = 0, DaysLeft = 0;  // of the season
  Int Level = 0, Shields = 0, Members = 0, Hour = 0;
  bool IsNewLevel = false;

  bool IsOpen() const { return Line > 0 && !IsPenalty; }
};

struct Phrase {
  const char* Text;
  bool (*IsTrue)(const Facts&) = nullptr;  // always true if null
};

using F = const Facts&;

const std::map<Occasion, std::vector<Phrase>> BotPhrases = {
    {Occasion::Idle,
     {
         {"We are {lead} ahead on line {line}, don't fall asleep", [](F f) { return f.IsOpen() && f.Lead > 0; }},
         {"Line {line} is ours for now. Keep rolling!", [](F f) { return f.IsOpen() && f.Lead > 0; }},
         {"We are {lead} behind on line {line}. Who can help?", [](F f) { return f.IsOpen() && f.Lead < 0; }},
         {"Line {line} looks shaky, let's roll there", [](F f) { return f.IsOpen() && f.Lead < 0; }},
         {"{minutes} minutes left on line {line}", [](F f) { return f.IsOpen() && f.Minutes > 1; }},
         {"Line {line} counts {worth}, we want that one", [](F f) { return f.IsOpen() && f.Worth > 2; }},
         {"The late lines count most, keep some energy for them", [](F f) { return f.Line > 0 && f.Line < 8; }},
         {"Last line! Everything you have, now!", [](F f) { return f.IsOpen() && f.Line == LineCount; }},
         {"{points}:{others} in the battle. I like that", [](F f) { return f.Line > 0 && f.Points > f.Others; }},
         {"{points}:{others}. We have come back from worse", [](F f) { return f.Line > 0 && f.Points < f.Others; }},
         {"We took the last line, well done everybody 👏", [](F f) { return f.LastLine > 0; }},
         {"The last line went to {rival}. Shake it off!", [](F f) { return f.LastLine < 0; }},
         {"{best} is carrying line {line} 💪", [](F f) { return f.IsOpen() && !f.Best.empty(); }},
         {"{best} has {bestscore} on this line. How?", [](F f) { return f.Line > 0 && !f.Best.empty(); }},
         {"I have {own} points on line {line} so far", [](F f) { return f.IsOpen() && f.Own > 0; }},
         {"Not a single roll from me on line {line} yet. Coming!", [](F f) { return f.IsOpen() && f.Own == 0; }},
         {"Rzucam na linii {line}, kto ze mną?", [](F f) { return f.IsOpen(); }},
         {"{rival} are awake today", [](F f) { return f.IsOpen() && f.Lead < 0; }},
         {"Whistle! Now we can only watch", [](F f) { return f.IsPenalty; }},
         {"Fingers crossed for line {line}", [](F f) { return f.IsPenalty; }},
         {"{lead} ahead and nobody may roll any more. That's ours!", [](F f) { return f.IsPenalty && f.Lead > 0; }},
         {"{lead} short on line {line}. Next one!", [](F f) { return f.IsPenalty && f.Lead < 0; }},
         {"First place in the league! Let's keep it", [](F f) { return f.Place == 1; }},
         {"Place {place} in the league. We can do better", [](F f) { return f.Place > 3; }},
         {"Place {place}, the top is close", [](F f) { return f.Place == 2 || f.Place == 3; }},
         {"Day {day} of the season already", [](F f) { return f.Day > 2; }},
         {"{days} days until the season ends", [](F f) { return f.DaysLeft > 1; }},
         {"Last day of the season. No saving now!", [](F f) { return f.DaysLeft == 0; }},
         {"Tomorrow we play {tomorrow}", [](F f) { return !f.Tomorrow.empty(); }},
         {"Still happy about yesterday. {yesterday} had no chance", [](F f) { return f.HasWonYesterday; }},
         {"{yesterday} were better yesterday. Today it's our turn",
          [](F f) { return !f.Yesterday.empty() && !f.HasWonYesterday; }},
         {"Level {level} at last 🎉", [](F f) { return f.IsNewLevel; }},
         {"{shields} shields up, come and get me", [](F f) { return f.Shields > 1; }},
         {"No shields left. Be gentle, please 😅", [](F f) { return f.Shields == 0; }},
         {"There is room for {free} more in the guild. Bring a friend!", [](F f) { return f.Members < FullGuild; }},
         {"Good morning everyone ☀️", [](F f) { return f.Hour >= 5 && f.Hour < 10; }},
         {"Soup in one hand, dice in the other 🍲", [](F f) { return f.Hour >= 11 && f.Hour < 14; }},
         {"A few more rolls and then I'm off to bed", [](F f) { return f.Hour >= 21; }},
         {"My dice hate me today"},
         {"Two swords and a star. Every. Single. Time."},
         {"I blow on the screen before I roll. It helps, I swear"},
         {"My cat pressed the button and got a crit 🐈"},
         {"Coffee first, then dice"},
         {"Jeszcze jeden rzut i kończę. Mówię to od godziny"},
     }},
    {Occasion::Answer,
     {{"Haha, true"},
      {"Sure 👍"},
      {"Good idea"},
      {"Can't right now, later today"},
      {"I was thinking the same"},
      {"Ok!"},
      {"Maybe after the next line", [](F f) { return f.Line > 0 && f.Line < LineCount; }},
      {"On it!", [](F f) { return f.IsOpen(); }},
      {"Let me finish my tea first"},
      {"If you say so 😄"},
      {"Jasne!"},
      {"Count me in"}}},
    {Occasion::WhichLine,
     {{"Line {line}, it counts {worth}", [](F f) { return f.IsOpen(); }},
      {"{line}! We have {minutes} minutes", [](F f) { return f.IsOpen() && f.Minutes > 1; }},
      {"Line {line} needs you, we are {lead} behind", [](F f) { return f.IsOpen() && f.Lead < 0; }},
      {"None until the whistle is over, then the next one", [](F f) { return f.IsPenalty && f.Line < LineCount; }},
      {"No line is open right now", [](F f) { return !f.IsOpen(); }}}},
    {Occasion::Praise,
     {{"Wow, what a hit! 🔥"},
      {"Great crit!"},
      {"They felt that one"},
      {"Beautiful shot 👏"},
      {"Keep going!"},
      {"I heard that one from here"},
      {"Straight into the corner!"},
      {"Teach me that"}}},
    {Occasion::Rival,
     {{"Good game so far!", [](F f) { return f.Line > 1; }},
      {"You will not hold line {line} 😏", [](F f) { return f.IsOpen() && f.Lead < 0; }},
      {"Line {line} is ours today", [](F f) { return f.IsOpen() && f.Lead > 0; }},
      {"Lucky dice, admit it", [](F f) { return f.Lead < 0; }},
      {"See you on the last line", [](F f) { return f.Line > 0 && f.Line < LineCount; }},
      {"{others}:{points}. Respect!", [](F f) { return f.Points < f.Others; }},
      {"We are just warming up", [](F f) { return f.Points < f.Others; }},
      {"{points}:{others}. Are you still there?", [](F f) { return f.Points > f.Others; }},
      {"May the better dice win"},
      {"Greetings from the other side 👋"}}},
    {Occasion::Greeting,
     {{"Welcome! 🎉"},
      {"Hi there, good to have you"},
      {"A new face! Welcome"},
      {"Hello! We are on line {line}, roll whenever you can", [](F f) { return f.IsOpen(); }}}},
    {Occasion::Hello,
     {{"Hey! 👋"}, {"Hi! How are your dice today?"}, {"Hello hello"}, {"Cześć! 👋"}, {"Good to see you!"}, {"Hi hi"}}},
    {Occasion::Private,
     {{"Hi! Write to me if you have a question about the guild 🙂"},
      {"Welcome aboard! Save some energy for the last line"},
      {"Hey, nice to meet you. Where are you from?"}}},
};

const std::vector<const char*> OldPhrases = {
    "Well played, everybody",
    "That was close!",
    "Three crits in a row!!",
    "Thanks for the gift 🎁",
    "Sorry, I was at work",
    "What a finish",
    "Dobra robota!",
    "We should do that more often",
    "I got the drummer from a chest 🥁",
    "Who is the one with the owl?",
    "Ha, in the last minute",
    "My phone died on the last line 🙈",
    "gg",
    "They were really good",
    "Next time we win that",
    "Somebody has a spare tea dragon card?",
    "I do, wait",
    "You are the best ❤️",
    "Na zdrowie!",
    "Who rolled that?? 😂",
    "Me 😇",
    "Good night all",
    "I am back from my holidays",
    "Welcome back!",
    "Ten in a row without a single sword",
    "The boss gave me a golden key",
    "Lucky you",
    "I need a break after that battle",
    "Same here",
    "Thanks for covering my line",
};

std::string RomanNumber(Int line) {
  constexpr const char* Numbers[] = {"0", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X", "XI"};
  return Numbers[std::clamp<Int>(line, 0, std::ssize(Numbers) - 1)];
}

void AddBattleFacts(Game& game, const Player& writer, const Battle& battle, Facts& facts) {
  const Int now = game.Now(), side = SideOf(battle, writer.Guild), line = (now - battle.Start) / battle.LineSeconds;
  if (line >= std::ssize(battle.Lines)) return;
  facts.Line = line + 1;
  facts.Worth = LinePoints(line);
  facts.IsPenalty = now >= PenaltyStart(game, battle, line);
  facts.Minutes = (PenaltyStart(game, battle, line) - now) / 60;
  facts.Points = side == 1 ? battle.Points1 : battle.Points2;
  facts.Others = side == 1 ? battle.Points2 : battle.Points1;
  if (line > 0 && std::ssize(battle.Results) == line) facts.LastLine = battle.Results.back() * (side == 1 ? 1 : -1);
  if (const Guild* rival = game.FindGuild(side == 1 ? battle.Guild2 : battle.Guild1)) facts.Rival = rival->Name;
  for (const Fighter& fighter : battle.Lines[static_cast<std::size_t>(line)]) {
    facts.Lead += fighter.Side == side ? fighter.Score : -fighter.Score;
    if (fighter.Player == writer.Id) {
      facts.Own = fighter.Score;
    } else if (fighter.Side == side && fighter.Score > facts.BestScore) {
      facts.BestScore = fighter.Score;
      facts.Best = game.PlayerOf(fighter.Player).Name;
    }
  }
  if (facts.BestScore < facts.Own) facts.Best.clear();
}

void AddSeasonFacts(Game& game, const Guild& guild, Facts& facts) {
  const Season& season = game.World.Season;
  facts.Day = season.Day;
  facts.DaysLeft = SeasonDays - season.Day;
  const auto table = LeagueTable(game, guild.Division);
  facts.Place = std::ranges::find(table, guild.Id, &Standing::Guild) - table.begin() + 1;
  for (const Fixture& fixture : season.Fixtures) {
    const bool isFirst = fixture.Guild1 == guild.Id;
    if (!isFirst && fixture.Guild2 != guild.Id) continue;
    const Guild* other = game.FindGuild(isFirst ? fixture.Guild2 : fixture.Guild1);
    if (other == nullptr) continue;
    if (fixture.Day == season.Day + 1) facts.Tomorrow = other->Name;
    if (fixture.Day != season.Day - 1 || fixture.Points1 == fixture.Points2) continue;
    facts.Yesterday = other->Name;
    facts.HasWonYesterday = isFirst == (fixture.Points1 > fixture.Points2);
  }
}

Facts FactsFor(Game& game, const Player& writer) {
  Facts facts{.Level = writer.Level,
              .Shields = writer.Shields,
              .Members = FullGuild,
              .Hour = game.Now() / SecondsPerHour % 24,
              .IsNewLevel = game.Now() - writer.LevelSince < SecondsPerDay};
  const Guild* guild = game.FindGuild(writer.Guild);
  if (guild == nullptr) return facts;
  facts.Members = std::ssize(guild->Members);
  AddSeasonFacts(game, *guild, facts);
  for (Int id : BattlesOf(game, guild->Id)) {
    const Battle& battle = BattleOf(game, id);
    if (game.Now() >= battle.Start && game.Now() < BattleEnd(battle)) AddBattleFacts(game, writer, battle, facts);
  }
  return facts;
}

std::string FillIn(const char* text, const Facts& facts) {
  using fmt::arg;
  return fmt::format(fmt::runtime(text), arg("line", RomanNumber(facts.Line)), arg("worth", facts.Worth),
                     arg("minutes", facts.Minutes), arg("lead", std::abs(facts.Lead)), arg("points", facts.Points),
                     arg("others", facts.Others), arg("own", facts.Own), arg("best", facts.Best),
                     arg("bestscore", facts.BestScore), arg("rival", facts.Rival), arg("yesterday", facts.Yesterday),
                     arg("tomorrow", facts.Tomorrow), arg("place", facts.Place), arg("day", facts.Day),
                     arg("days", facts.DaysLeft), arg("level", facts.Level), arg("shields", facts.Shields),
                     arg("free", FullGuild - facts.Members));
}

struct SaidPhrasesState {
  std::map<std::string, std::map<std::string, Int>> Times;  // by channel and phrase

  SAVED_FIELDS(SaidPhrasesState, Times)
};

}  // namespace

std::string PickPhrase(Game& game, Random& random, const Channel& channel, const Player& writer, Occasion occasion) {
  const Facts facts = FactsFor(game, writer);
  const Int now = game.Now();
  auto& said = game.World.State<SaidPhrasesState>().Times[channel.Key()];
  std::erase_if(said, [&](const auto& one) { return one.second <= now - SecondsPerHour || one.second > now; });
  std::vector<const Phrase*> known, fresh;
  for (const Phrase& phrase : BotPhrases.at(occasion)) {
    if (phrase.IsTrue != nullptr && !phrase.IsTrue(facts)) continue;
    (said.contains(phrase.Text) ? known : fresh).push_back(&phrase);
  }
  // Only an answer to a player may repeat what was said within the hour.
  const bool isChatter = occasion == Occasion::Idle || occasion == Occasion::Rival;
  if (fresh.empty() && (isChatter || known.empty())) return "";
  const auto& choices = fresh.empty() ? known : fresh;
  const char* text = random.Pick(choices)->Text;
  said[text] = now;
  return FillIn(text, facts);
}

std::vector<std::string> PastPhrases(Random& random) {
  std::vector<std::string> phrases(OldPhrases.begin(), OldPhrases.end());
  random.Shuffle(phrases);
  return phrases;
}

}  // namespace Server
