/*
 * Chooses what a bot writes in a chat, so that the sentence fits the state of the game and is not
 * heard too often in one channel. PickPhrase gathers Facts about the writer, the guild, the season
 * and a running battle, keeps the phrases of the occasion whose condition holds, and draws one,
 * with its placeholders filled in. The times at which phrases were said are kept per channel in
 * the world's state, and each successful pick updates them, so the same call can give another
 * result next time. PastTalks is independent of all this: it returns ready-made talks in random
 * order.
 */
#include "server/features/chat/BotPhrases.h"

#include <algorithm>

#include <fmt/format.h>

#include "server/features/battle/Battles.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

// The condition of the phrase with {free}, the number filled in there and the default of Members
// all use this value. They have to agree, or a bot could announce room for 0 more.
constexpr Int FullGuild = MaxGuildMembers;

// In summer. All other countries of the bots are two hours ahead.
const std::map<std::string, Int> HoursFromUtc = {{"US", -5}, {"BR", -3}, {"GB", 1}, {"UA", 3}, {"TR", 3}, {"JP", 9}};

// The local hour from 0 to 23. A country that is not in the table gets two hours.
Int LocalHour(const Game& game, const std::string& country) {
  const auto known = HoursFromUtc.find(country);
  // The offset is added to the whole hour count before the remainder is taken, so a negative one
  // cannot give a negative hour. At hour count 480002, which is 2 o'clock in UTC, US gives 479997
  // % 24 = 21, the evening before.
  return (game.Now() / SecondsPerHour + (known == HoursFromUtc.end() ? 2 : known->second)) % 24;
}

// What the writer knows. The names are those of the placeholders in the phrases.
struct Facts {
  // Minutes counts down to the start of the penalty, not to the end of the line, and is 0 or less
  // once the penalty runs. Phrases that show it therefore test IsOpen too.
  Int Line = 0, Worth = 0, Minutes = 0;  // the open line of the league battle, from 1; 0 without a battle
  bool IsPenalty = false;                // nobody may roll until the next line
  // Negative if the guild is behind. FillIn drops the sign, so the condition of a phrase has to
  // make sure that "ahead" or "behind" is right.
  Int Lead = 0;                          // of the writer's guild on this line
  Int Points = 0, Others = 0;            // of the battle
  // Also 0 on the first line and while the result of the line before has not been entered.
  Int LastLine = 0;                      // positive if the guild has won the line before, negative if it has lost it
  // 0 is taken to mean that the writer has not rolled yet.
  Int Own = 0;                           // the writer's score on this line
  // Empty if no other member has scored or if the writer has more than all of them. BestScore
  // keeps its value in the second case.
  std::string Best;                      // another member, who has the most on this line
  Int BestScore = 0;
  // Each stays empty if there is no such guild, and a phrase that names one must rule that out.
  std::string Rival, Yesterday, Tomorrow;
  // Also false after a draw or without a battle yesterday, so a phrase about a defeat has to check
  // that Yesterday is not empty.
  bool HasWonYesterday = false;
  // Place counts from 1. All three stay 0 for a writer without a guild.
  Int Place = 0, Day = 0, DaysLeft = 0;  // of the season
  Int Level = 0, Shields = 0, Members = 0;
  std::string Country;
  Int Hour = 0;  // where the writer lives
  // True for a day after the writer has reached the level.
  bool IsNewLevel = false;

  bool IsOpen() const { return Line > 0 && !IsPenalty; }
};

// One sentence with the condition under which it may be said. The condition is a plain function
// pointer, so its lambda cannot capture anything and has to decide from Facts alone.
struct Phrase {
  // Both the format string for FillIn and the key under which the time of its last use is saved. A
  // phrase whose wording is changed counts as one that has never been said.
  const char* Text;
  bool (*IsTrue)(const Facts&) = nullptr;  // always true if null
  // Handed on exactly as written, without passing through FillIn, so a placeholder would stay in
  // it. Empty if nobody replies.
  const char* Reply = "";                  // of another member
};

using F = const Facts&;

// Each occasion needs an entry, because PickPhrase looks it up with at(), which throws otherwise.
// Outside Idle and Rival some phrase has to be true in every situation, so that a bot never lacks
// an answer. WhichLine manages this with conditions only: during the penalty of the last line,
// IsOpen is false and Line equals LineCount, which leaves "No line is open right now". A condition
// must also cover each fact that its text shows, as FillIn prints 0 or an empty name without
// complaint.
const std::map<Occasion, std::vector<Phrase>> BotPhrases = {
    {Occasion::Idle,
     {
         {"We are {lead} ahead on line {line}, don't fall asleep", [](F f) { return f.IsOpen() && f.Lead > 0; }},
         {"Line {line} is ours for now. Keep rolling!", [](F f) { return f.IsOpen() && f.Lead > 0; }, "On it!"},
         {"We are {lead} behind on line {line}. Who can help?", [](F f) { return f.IsOpen() && f.Lead < 0; }, "Coming"},
         {"Line {line} looks shaky, let's roll there", [](F f) { return f.IsOpen() && f.Lead < 0; }},
         {"Only {minutes} minutes left on line {line}",
          [](F f) { return f.IsOpen() && f.Minutes > 1 && f.Minutes < 31; }},
         {"Line {line} counts {worth}, we want that one", [](F f) { return f.IsOpen() && f.Worth > 2; }},
         {"The late lines count most, keep some energy for them", [](F f) { return f.Line > 0 && f.Line < 8; }},
         {"Last line! Everything you have, now!", [](F f) { return f.IsOpen() && f.Line == LineCount; }, "All in!"},
         {"{points}:{others} in the battle. I like that", [](F f) { return f.Line > 0 && f.Points > f.Others; }},
         {"{points}:{others}. We have come back from worse",
          [](F f) { return f.Line > 0 && f.Line < LineCount && f.Points < f.Others; }, "Have we? 😅"},
         {"We took the last line, well done everybody 👏", [](F f) { return f.LastLine > 0; }, "That was fun"},
         {"The last line went to {rival}. Shake it off!", [](F f) { return f.LastLine < 0; }},
         {"{best} is carrying line {line} 💪", [](F f) { return f.IsOpen() && !f.Best.empty(); }},
         {"{best} has {bestscore} on this line. How?",
          [](F f) { return f.Line > 0 && f.Own > 0 && f.BestScore > 3 * f.Own; }, "It's the dice, not the player 😄"},
         {"I'm at {own} on line {line}, not bad for today", [](F f) { return f.IsOpen() && f.Own > 1000; }},
         {"Not a single roll from me on line {line} yet. Coming!", [](F f) { return f.IsOpen() && f.Own == 0; }},
         {"Rzucam na linii {line}, kto ze mną?", [](F f) { return f.IsOpen() && f.Country == "PL"; }},
         {"{rival} are awake today", [](F f) { return f.IsOpen() && f.Lead < 0; }, "Somebody hide their coffee"},
         {"Whistle! Now we can only watch", [](F f) { return f.IsPenalty; }},
         {"Fingers crossed for line {line}", [](F f) { return f.IsPenalty; }},
         {"{lead} ahead and nobody may roll any more. That's ours!", [](F f) { return f.IsPenalty && f.Lead > 0; }},
         {"{lead} short on line {line}. Next one!",
          [](F f) { return f.IsPenalty && f.Lead < 0 && f.Line < LineCount; }},
         {"First place in the league! Let's keep it", [](F f) { return f.Place == 1; }, "I took a screenshot 😄"},
         {"Place {place} in the league. We can do better", [](F f) { return f.Place > 3; }, "We will"},
         {"Place {place}, the top is close", [](F f) { return f.Place == 2 || f.Place == 3; }},
         {"Day {day} of the season already? Time flies", [](F f) { return f.Day > 5; }},
         {"{days} days until the season ends", [](F f) { return f.DaysLeft > 1 && f.DaysLeft < 8; }},
         {"Last day of the season. No saving now!", [](F f) { return f.DaysLeft == 0; }},
         {"Tomorrow we play {tomorrow}", [](F f) { return !f.Tomorrow.empty(); }, "Never heard of them 😏"},
         {"Still happy about yesterday. {yesterday} had no chance", [](F f) { return f.HasWonYesterday; }},
         {"{yesterday} were better yesterday. Today it's our turn",
          [](F f) { return !f.Yesterday.empty() && !f.HasWonYesterday; }},
         {"Level {level} at last 🎉", [](F f) { return f.IsNewLevel; }, "Congrats! 🎉"},
         {"{shields} shields up, come and get me", [](F f) { return f.Shields > 1; }},
         {"No shields left. Be gentle, please 😅", [](F f) { return f.Shields == 0; }},
         {"There is room for {free} more in the guild. Bring a friend!", [](F f) { return f.Members < FullGuild; }},
         {"Good morning everyone ☀️", [](F f) { return f.Hour >= 5 && f.Hour < 10; }, "Hi! 👋"},
         {"Breakfast and one quick roll", [](F f) { return f.Hour >= 6 && f.Hour < 10; }},
         {"Soup in one hand, dice in the other 🍲", [](F f) { return f.Hour >= 11 && f.Hour < 14; }},
         {"Lunch break. Which means dice", [](F f) { return f.Hour >= 11 && f.Hour < 14; }},
         {"Who else is rolling on the way home?", [](F f) { return f.Hour >= 16 && f.Hour < 19; },
          "Me! Missed my stop 🙈"},
         {"Kids are in bed, dice are out", [](F f) { return f.Hour >= 19 && f.Hour < 23; }},
         {"A few more rolls and then I'm off to bed", [](F f) { return f.Hour >= 21; }, "You always say that"},
         {"It's the middle of the night here. Why am I awake?", [](F f) { return f.Hour < 5; }, "Because of the dice"},
         {"Jeszcze jeden rzut i kończę. Mówię to od godziny", [](F f) { return f.Country == "PL"; }},
         {"My dice hate me today", nullptr, "Mine too. They talk to each other"},
         {"Two swords and a star. Every. Single. Time."},
         {"I blow on the screen before I roll. It helps, I swear", nullptr, "I turn the phone around once"},
         {"My cat pressed the button and got a crit 🐈", nullptr, "Can your cat join the guild?"},
         {"Coffee first, then dice"},
         {"Do you save energy or roll at once?", nullptr, "I wanted to save it once"},
         {"Three stars with the last energy. Yes!!", nullptr, "Nice one!"},
         {"My sister plays now too. She is already better than me"},
         {"Does anybody know if the big chests are worth it?", nullptr, "I got an outfit from a golden one"},
         {"Dinner is burnt, line is saved", nullptr, "Worth it 😂"},
         {"I need one more card for my set. Always one more"},
         {"The penalty kick makes me nervous each time", nullptr, "Look at the goal, not at the keeper"},
         {"Anyone else roll with the sound on? I love the drums"},
         {"My boss asked what a critical hit is. Long story", nullptr, "Tell us!"},
         {"Rolled on the bus, shouted on the bus", nullptr, "Been there"},
         {"Is it just me or are the shields hiding today?", nullptr, "I have them all, sorry"},
         {"×5 and then nothing but gifts. Thanks, dice"},
         {"Battery at 4%. If I vanish, you know why", nullptr, "Rest in peace 🔋"},
         {"It rains, so I roll"},
         {"I like this guild. Had to be said", nullptr, "❤️"},
         {"Who picked our banner? It looks great"},
         {"I dreamt of three swords", nullptr, "That's a sign. Roll!"},
         {"Grandpa wants to know which one is the attack. Swords, grandpa!"},
         {"Two minutes, I said. That was an hour ago"},
         {"If I get a crit now, I'll bake a cake", nullptr, "We will remember that"},
         {"Thanks to whoever sent the gift 🎁"},
         {"I was one star short. ONE"},
         {"New phone, same bad luck"},
         {"Watching the score instead of my series", nullptr, "Same, and I don't regret it"},
         {"Just beat my own record on a line 💪", nullptr, "Show-off 😄"},
         {"Does shaking the phone do anything?", nullptr, "Only to the phone"},
         {"Neighbours knocked. I may have cheered too loud"},
         {"What do you do with spare cards?", nullptr, "Swap them in the card chat"},
         {"Somebody stop me, I want to go for ×10", nullptr, "Do it!"},
         {"I only came to collect my reward. That was 30 rolls ago"},
         {"The dog barks at every critical hit now"},
         {"Teamwork is when you roll and I watch", nullptr, "Nice try 😄"},
     }},
    {Occasion::Answer,
     {{"Haha, true"},
      {"Sure 👍"},
      {"Good idea"},
      {"Can't right now, later today", [](F f) { return f.Hour < 20; }},
      {"I was thinking the same"},
      {"Ok!"},
      {"Maybe after the next line", [](F f) { return f.Line > 0 && f.Line < LineCount; }},
      {"On it!", [](F f) { return f.IsOpen(); }},
      {"Let me finish my tea first"},
      {"If you say so 😄"},
      {"Jasne!", [](F f) { return f.Country == "PL"; }},
      {"Klar!", [](F f) { return f.Country == "DE"; }},
      {"¡Claro!", [](F f) { return f.Country == "ES"; }},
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
      {"Lucky dice, admit it", [](F f) { return f.Line > 0 && f.Lead < 0; }},
      {"See you on the last line", [](F f) { return f.Line > 0 && f.Line < LineCount; }},
      {"{others}:{points}. Respect!", [](F f) { return f.Points < f.Others; }},
      {"We are just warming up", [](F f) { return f.Line < LineCount && f.Points < f.Others; }},
      {"{points}:{others}. Are you still there?", [](F f) { return f.Points > f.Others; }},
      {"Nice banner, by the way"},
      {"Can we borrow your dice?", [](F f) { return f.Line > 0 && f.Lead < 0; }},
      {"That was close on the last line", [](F f) { return f.LastLine != 0; }},
      {"May the better dice win", [](F f) { return f.Line < LineCount; }},
      {"Greetings from the other side 👋"}}},
    {Occasion::Greeting,
     {{"Welcome! 🎉"},
      {"Hi there, good to have you"},
      {"A new face! Welcome"},
      {"Hello! We are on line {line}, roll whenever you can", [](F f) { return f.IsOpen(); }}}},
    {Occasion::Hello,
     {{"Hey! 👋"},
      {"Hi! How are your dice today?"},
      {"Hello hello"},
      {"Cześć! 👋", [](F f) { return f.Country == "PL"; }},
      {"Good to see you!"},
      {"Hi hi"}}},
    {Occasion::Private,
     {{"Hi! Write to me if you have a question about the guild 🙂"},
      {"Welcome aboard! Save some energy for the last line"},
      {"Hey, nice to meet you. Where are you from?"}}},
};

// Each entry is a complete talk with its messages in order. No Facts are checked for them and
// nothing is filled in, so they have to suit any guild at any time.
const std::vector<PastTalk> OldTalks = {
    {"Well played, everybody", "You too!"},
    {"That was close!", "My heart 😅"},
    {"Three crits in a row!!", "Who rolled that?? 😂", "Me 😇"},
    {"Thanks for the gift 🎁", "You're welcome"},
    {"Sorry, I was at work", "No problem, we managed", "Barely"},
    {"What a finish", "In the last minute!"},
    {"We should do that more often"},
    {"I got the drummer from a chest 🥁", "Lucky you"},
    {"Who is the one with the owl?", "That's me 🦉"},
    {"My phone died on the last line 🙈", "So that's where you were"},
    {"gg", "gg"},
    {"They were really good", "Next time we win that"},
    {"Somebody has a spare tea dragon card?", "I do, wait", "You are the best ❤️"},
    {"I am back from my holidays", "Welcome back! Did you bring sunshine?"},
    {"Ten in a row without a single sword", "I feel you"},
    {"The boss gave me a golden key", "And? What was inside?", "50 energy. And joy"},
    {"I need a break after that battle", "Same here"},
    {"Thanks for covering my line", "Any time"},
    {"Which dice do you use?", "The red ones, they are faster", "They are not 😂"},
    {"How do you get so many shields?", "I don't use them, I collect them"},
    {"My mum asked who I'm texting. A guild, mum", "Say hi to her"},
    {"First time I stopped the bar right in the middle!", "Show me how", "Eyes closed"},
    {"Are we friendly or are we ambitious?", "Yes"},
    {"Could someone look after my line tomorrow?", "Which one?", "The last two", "Got it"},
    {"I changed my outfit, do you still know me?", "Nice hat"},
    {"Sent you all a little energy", "Thank you!"},
    {"The treasure was in the very last chest", "It always is"},
    {"We were 2 000 behind and nobody gave up. Proud of you", "🥲"},
    {"Who taught the new ones to greet so nicely?", "They came like that"},
    {"I finished the deep sea set!", "Wow, congrats", "Only took me a month"},
    {"Do we have a plan?", "Roll", "Good plan"},
    {"My train has no signal, good luck!", "We'll roll for you"},
    {"Is the cup this week?", "Look at the calendar, I always forget"},
    {"Never playing with ×10 again", "Until tomorrow?", "Until tonight"},
    {"The keeper read my mind", "Aim where you don't look"},
    {"That banner of theirs gives me nightmares"},
    {"Anybody here from the south?", "South of what?"},
    {"I promised to stop at midnight", "Did you?", "No comment"},
    {"A guild with so many nice people. Suspicious"},
    {"Somebody explain the league to me", "Win, and you go up", "And if not?", "Then roll more"},
};

// Takes the line as it is counted in Facts, from 1.
std::string RomanNumber(Int line) {
  constexpr const char* Numbers[] = {"0", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X", "XI"};
  // The clamp keeps the index inside the array: 0 gives "0", 4 gives "IV", and anything above 11
  // gives "XI".
  return Numbers[std::clamp<Int>(line, 0, std::ssize(Numbers) - 1)];
}

// Fills in the facts of a battle that has already started. Points, results and scores are stored
// per side, and are turned here to the view of the writer's guild.
void AddBattleFacts(Game& game, const Player& writer, const Battle& battle, Facts& facts) {
  // Counted from 0, unlike Facts::Line. With lines of 3600 seconds, 4000 seconds after the start
  // give 4000 / 3600 = 1, the second line, which is shown as II.
  const Int now = game.Now(), side = SideOf(battle, writer.Guild), line = (now - battle.Start) / battle.LineSeconds;
  // Past the last line all battle facts keep their defaults, so the phrases see no battle. This
  // also protects the access to Lines below.
  if (line >= std::ssize(battle.Lines)) return;
  facts.Line = line + 1;
  facts.Worth = LinePoints(line);
  facts.IsPenalty = now >= PenaltyStart(game, battle, line);
  // Whole minutes, rounded down: 119 seconds give 1, so a phrase that asks for more than 1 needs
  // at least 120 seconds.
  facts.Minutes = (PenaltyStart(game, battle, line) - now) / 60;
  facts.Points = side == 1 ? battle.Points1 : battle.Points2;
  facts.Others = side == 1 ? battle.Points2 : battle.Points1;
  // With line results for exactly the lines before this one, the last entry belongs to the line
  // just finished. With fewer, it would be about an older line, and LastLine stays 0. The sign is
  // turned for side 2, so a result of -1 becomes 1 there.
  if (line > 0 && std::ssize(battle.Results) == line) facts.LastLine = battle.Results.back() * (side == 1 ? 1 : -1);
  if (const Guild* rival = game.FindGuild(side == 1 ? battle.Guild2 : battle.Guild1)) facts.Rival = rival->Name;
  for (const Fighter& fighter : battle.Lines[static_cast<std::size_t>(line)]) {
    // Scores of the own side count up and the others down: 300 and 200 against 650 give -150,
    // shown as 150 behind.
    facts.Lead += fighter.Side == side ? fighter.Score : -fighter.Score;
    if (fighter.Player == writer.Id) {
      facts.Own = fighter.Score;
    } else if (fighter.Side == side && fighter.Score > facts.BestScore) {
      // The comparison is strict and starts from 0, so a member without points is never the best,
      // and of two equal ones the first stays.
      facts.BestScore = fighter.Score;
      facts.Best = game.PlayerOf(fighter.Player).Name;
    }
  }
  // Otherwise the bot would praise a member whom it has beaten itself. With equal scores the other
  // one is still named.
  if (facts.BestScore < facts.Own) facts.Best.clear();
}

void AddSeasonFacts(Game& game, const Guild& guild, Facts& facts) {
  const Season& season = game.World.Season;
  facts.Day = season.Day;
  // 0 on the last day, which is what the phrase about the last day tests.
  facts.DaysLeft = SeasonDays - season.Day;
  const auto table = LeagueTable(game, guild.Division);
  // The position in the table, from 1. A guild that is missing from it would get the place after
  // the last one.
  facts.Place = std::ranges::find(table, guild.Id, &Standing::Guild) - table.begin() + 1;
  for (const Fixture& fixture : season.Fixtures) {
    const bool isFirst = fixture.Guild1 == guild.Id;
    if (!isFirst && fixture.Guild2 != guild.Id) continue;
    const Guild* other = game.FindGuild(isFirst ? fixture.Guild2 : fixture.Guild1);
    // A guild that cannot be found has no name to show, so its battle is left out.
    if (other == nullptr) continue;
    if (fixture.Day == season.Day + 1) facts.Tomorrow = other->Name;
    // Equal points have no winner, so a draw leaves Yesterday empty and neither the happy nor the
    // sad phrase applies.
    if (fixture.Day != season.Day - 1 || fixture.Points1 == fixture.Points2) continue;
    facts.Yesterday = other->Name;
    // The guild has won if it is first and the first has more, or if it is second and the first
    // has not. As second guild at 3:5 this compares false with false, which is true. It relies on
    // draws having been skipped above.
    facts.HasWonYesterday = isFirst == (fixture.Points1 > fixture.Points2);
  }
}

// Starts with what is known about any player, then adds the season and the battle if there is a
// guild.
Facts FactsFor(Game& game, const Player& writer) {
  // Members starts as a full guild, so that a writer without one does not invite others into it.
  Facts facts{.Level = writer.Level,
              .Shields = writer.Shields,
              .Members = FullGuild,
              .Country = writer.Country,
              .Hour = LocalHour(game, writer.Country),
              .IsNewLevel = game.Now() - writer.LevelSince < SecondsPerDay};
  const Guild* guild = game.FindGuild(writer.Guild);
  if (guild == nullptr) return facts;
  facts.Members = std::ssize(guild->Members);
  AddSeasonFacts(game, *guild, facts);
  for (Int id : BattlesOf(game, guild->Id)) {
    const Battle& battle = BattleOf(game, id);
    // The check of the start also keeps the line index in AddBattleFacts from becoming negative.
    if (game.Now() >= battle.Start && game.Now() < BattleEnd(battle)) AddBattleFacts(game, writer, battle, facts);
  }
  return facts;
}

// Keeps an Arabic or Hebrew name from turning the sentence around.
std::string Isolated(const std::string& name) {
  // Looking at single bytes is enough: in UTF-8 the later bytes of a character are between 0x80
  // and 0xBF and cannot match. The Hebrew U+05D0 is D7 90 and is found, while é is C3 A9 and is
  // not.
  const bool isRightToLeft = std::ranges::any_of(name, [](char c) {
    // char may be signed, and then bytes from 0x80 up would be negative and never reach the range.
    const auto byte = static_cast<unsigned char>(c);
    return byte >= 0xD6 && byte <= 0xDF;  // the first bytes of U+0580 to U+07FF
  });
  // U+2068 and U+2069 open and close an isolated run whose direction follows its first strong
  // letter. The text around the name keeps its own direction.
  return isRightToLeft ? "\u2068" + name + "\u2069" : name;
}

// Each phrase gets all the values, and fmt ignores those it does not use. The text is only known
// at run time, so a misspelt placeholder passes the compiler and throws when the phrase is picked.
// A literal brace has to be doubled.
std::string FillIn(const char* text, const Facts& facts) {
  using fmt::arg;
  return fmt::format(fmt::runtime(text), arg("line", RomanNumber(facts.Line)), arg("worth", facts.Worth),
                     arg("minutes", facts.Minutes), arg("lead", std::abs(facts.Lead)), arg("points", facts.Points),
                     arg("others", facts.Others), arg("own", facts.Own), arg("best", Isolated(facts.Best)),
                     arg("bestscore", facts.BestScore), arg("rival", Isolated(facts.Rival)),
                     arg("yesterday", Isolated(facts.Yesterday)), arg("tomorrow", Isolated(facts.Tomorrow)),
                     arg("place", facts.Place), arg("day", facts.Day), arg("days", facts.DaysLeft),
                     arg("level", facts.Level), arg("shields", facts.Shields), arg("free", FullGuild - facts.Members));
}

// Lives in the game's world and not in a static variable, so each game has its own record.
struct SaidPhrasesState {
  std::map<std::string, std::map<std::string, Int>> Times;  // by channel and phrase

  SAVED_FIELDS(SaidPhrasesState, Times)
};

}  // namespace

// Returns an empty Remark if the writer has nothing suitable to say, which callers have to expect
// for Idle and Rival. A successful call marks the phrase as said at once, whatever becomes of the
// message.
Remark PickPhrase(Game& game, Random& random, const Channel& channel, const Player& writer, Occasion occasion) {
  constexpr Int RepeatAfter = 20 * SecondsPerHour, RememberFor = 7 * SecondsPerDay;
  const Facts facts = FactsFor(game, writer);
  const Int now = game.Now();
  // Creates an empty record for a channel where no bot has spoken yet. All occasions of a channel
  // share it.
  auto& said = game.World.State<SaidPhrasesState>().Times[channel.Key()];
  // Has to run before the phrases are sorted into known and fresh, since a phrase is fresh again
  // once its entry is gone. Times after now can appear if the clock is set back, and would
  // otherwise make a phrase look recently said.
  std::erase_if(said, [&](const auto& one) { return one.second <= now - RememberFor || one.second > now; });
  std::vector<const Phrase*> known, fresh;
  for (const Phrase& phrase : BotPhrases.at(occasion)) {
    if (phrase.IsTrue != nullptr && !phrase.IsTrue(facts)) continue;
    (said.contains(phrase.Text) ? known : fresh).push_back(&phrase);
  }
  // What was said first is repeated first, but on the same day only as an answer to a player.
  const auto saidAt = [&](const Phrase* phrase) { return said.at(phrase->Text); };
  // Only reached when all suitable phrases were said within the week. If all eight of Praise have
  // been used, the ninth pick takes the one said longest ago, without chance.
  if (fresh.empty()) {
    const auto first = std::ranges::min_element(known, {}, saidAt);
    const bool isChatter = occasion == Occasion::Idle || occasion == Occasion::Rival;
    // The test for the end must come first, as known is empty too if no condition holds. Checking
    // the oldest one is enough, since the others were said later or at the same time. If it was
    // said 19 hours ago, chatter stays silent; after 21 hours it is repeated.
    if (first == known.end() || (isChatter && saidAt(*first) > now - RepeatAfter)) return {};
    fresh.push_back(*first);
  }
  const Phrase& phrase = *random.Pick(fresh);
  // Stored under the text with its placeholders, so "Line {line} is ours" counts as the same
  // phrase on every line.
  said[phrase.Text] = now;
  return {FillIn(phrase.Text, facts), phrase.Reply};
}

std::vector<PastTalk> PastTalks(Random& random) {
  // A copy, because the list itself is constant and each caller gets an order of its own. Taking
  // talks from the front gives a random choice without repeats.
  std::vector<PastTalk> talks = OldTalks;
  random.Shuffle(talks);
  return talks;
}

}  // namespace Server
