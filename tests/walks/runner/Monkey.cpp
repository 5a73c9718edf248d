/*
 * Turns a random seed and the list of touchable objects into walk commands; it runs nothing
 * itself. NextAction mixes taps with troubles and counts down the lasting ones, while Outage
 * builds one longer sequence around a failure. Both may leave faults behind, and Recover removes
 * them before Check looks at the game and ends the tolerance of errors. The methods share the
 * random numbers, the countdown and the note of a lost message, so the same seed leads to the same
 * choices only if the calls and lists are the same too.
 */
#include "tests/walks/runner/Monkey.h"

#include <algorithm>
#include <iterator>
#include <limits>
#include <sstream>
#include <utility>

namespace Walks {
namespace {

// Texts that strain parsing, markup and layout: letters beyond ASCII, a tag, a placeholder, a
// number too large for 64 bits, quotes with a backslash, and 600 wide letters.
const std::vector<std::string> Texts = {"Hello",     "Zażółć gęślą jaźń",
                                        "<b>",       "{0}",
                                        "T_OK",      "0",
                                        "-1",        "99999999999999999999",
                                        "a'b\"c\\d", "ann@example.com",
                                        "🎲🎲",      std::string(600, 'W')};

// What the server or other players do. The server refuses what is impossible now.
const std::vector<Words> Surprises = {{"levelup"},
                                      {"levelup"},
                                      {"levelup"},
                                      {"addenergy", "100"},
                                      {"addenergy", "100"},
                                      {"addgems", "500"},
                                      {"resetdaily"},
                                      {"additem", "104"},
                                      {"additem", "107"},
                                      {"additem", "108"},
                                      {"additem", "3011"},
                                      {"additem", "3039", "2"},
                                      {"buyoffer", "162"},
                                      {"gift", "points"},
                                      {"gift", "friend"},
                                      {"gift", "item"},
                                      {"gift", "card"},
                                      {"gift", "joker"},
                                      {"gift", "loss"},
                                      {"gift", "shield"},
                                      {"gift", "protection"},
                                      {"letter", "season"},
                                      {"letter", "news"},
                                      {"forceroll", "Attack", "3"},
                                      {"forceroll", "Gift"},
                                      {"forceroll", "Energy"},
                                      {"forcecrit", "hit"},
                                      {"forcecrit", "hit"},
                                      {"forcecrit", "blocked"},
                                      {"penalty", "5"},
                                      {"skirmishenergy", "15"},
                                      {"endmatch", "won"},
                                      {"endmatch", "lost"},
                                      {"endmatch", "draw"},
                                      {"endround", "1"},
                                      {"endround", "1"},
                                      {"addseasonpoints", "500"},
                                      {"winleague"},
                                      {"endseason", "5"},
                                      {"hunt", "10"},
                                      {"endhunt", "5"},
                                      {"treasure"},
                                      {"endtreasure", "5"},
                                      {"activity", "50", "attack"},
                                      {"endquests", "5"},
                                      {"runstages", "5"},
                                      {"latestversion", "1.1.0"},
                                      {"addycoins", "50"},
                                      {"homeroll", "Raid"},
                                      {"raidcell", "bomb"},
                                      {"sabotage", "blocked"},
                                      {"destroyelement"},
                                      {"cookinghours", "2"},
                                      {"addrecipes", "5"}};

// The errors that a trouble may lead to are tolerated until the next check.
const Words FailedPurchase = {"tolerate", "cannot add pending transaction"};
const Words UnreadableJson = {"tolerate", "[JSON"};
const Words UnreadableMessage = {"tolerate", "cannot parse data"};
const Words UnreadableRoll = {"tolerate", "wrong roll result"};
const Words UnreadableReply = {"tolerate", "Failed to deserialize response"};
const Words UnreadableVerdict = {"tolerate", "unknown transaction status"};
const Words UnhandledVerdict = {"tolerate", "payment status not handled"};
const Words UnknownProduct = {"tolerate", "cannot find product"};
const Words FullDisk = {"tolerate", "No space left on device"};
const Words UnwrittenFile = {"tolerate", "cannot write"};
const Words MissingRun = {"tolerate", "the run cannot be played"};

// StartTrouble recognises this command and DamagedMessage only as the last of a trouble, and
// Outage recognises LostMessages only as the first of an outage. Elsewhere in a list they would
// not be noted for Recover.
const Words LostMessage = {"fault", "drop", "1"};
const Words LostMessages = {"fault", "drop", "3"};
const Words DamagedMessage = {"fault", "damage", "1"};

// Over at once.
const std::vector<std::vector<Words>> ShortTroubles = {
    {FailedPurchase, {"fault", "cut"}},
    {FailedPurchase, LostMessage},
    {{"fault", "repeat", "1"}},
    {FailedPurchase, {"push", R"({"forceinit":1})"}},
    {FailedPurchase, {"server", "stop"}, {"wait", "3"}, {"server", "start"}},
    {FailedPurchase, UnknownProduct, UnreadableVerdict, UnhandledVerdict, UnreadableJson, UnreadableMessage,
     UnreadableRoll, DamagedMessage},
    {FailedPurchase, {"pause"}, {"wait", "2"}, {"resume"}},
    {FailedPurchase, {"pause"}, {"skip", "2h"}, {"resume"}},
    {FailedPurchase, {"skip", "10m"}},
    {FailedPurchase, {"skip", "7h"}},
    {FailedPurchase, {"skip", "2d"}}};

// A start takes as long as a hundred taps.
const std::vector<std::vector<Words>> Restarts = {
    {FailedPurchase, {"restart"}}, {{"kill"}, {"start"}}, {FailedPurchase, {"try", "maintenance", "2", "5"}}};

// These last for some actions.
const std::vector<std::vector<Words>> LongTroubles = {
    {FailedPurchase, MissingRun, {"network", "off"}},
    {FailedPurchase, {"fault", "refuse", "", "Not now"}},
    {FailedPurchase, {"fault", "upgrade", "502"}, {"fault", "cut"}},
    {FailedPurchase, MissingRun, FullDisk, UnwrittenFile, {"disk", "full"}},
    {FailedPurchase, {"fault", "delay", "0.7"}},
    {FailedPurchase, {"fault", "delay", "6"}},
    {MissingRun, UnreadableReply, {"fault", "http", "/", "404"}},
    {MissingRun, {"fault", "truncate", "/assets/"}},
    {MissingRun, {"fault", "corrupt", "/assets/"}}};

const std::vector<std::string> StoredFiles = {"data/preferences.json", "data/halvik/*", "data/halvik/*/*",
                                              "data/assets/*", "data/user_avatars/*"};

// The player goes on meanwhile. These end by themselves or with EndOfTroubles.
const std::vector<std::vector<Words>> Outages = {{{"fault", "upgrade", "502"}, {"fault", "cut"}},
                                                 {{"server", "stop"}, {"wait", "3"}, {"server", "start"}},
                                                 {{"try", "maintenance", "1", "30"}},
                                                 {{"network", "off"}},
                                                 {LostMessages},
                                                 {{"pause"}, {"skip", "3h"}, {"resume"}},
                                                 {{"skip", "12h"}},
                                                 {{"kill"}, {"network", "off"}, {"start"}}};

// Has to undo whatever LongTroubles and Outages leave switched on. A new kind of lasting trouble
// needs its counterpart here.
const std::vector<Words> EndOfTroubles = {{"fault", "end"}, {"network", "on"}, {"disk", "free"}};

}  // namespace

std::vector<Words> Monkey::NextAction(const std::string& touchable) {
  // The first test keeps the count at 0 while no trouble lasts. When the count runs out, ending
  // the trouble takes the place of an action.
  if (_troubleActions > 0 && --_troubleActions == 0) return EndOfTroubles;
  if (_isHostile && Below(5) == 0) return {{"fault", "alter", "3", NextSeed()}};
  if (Below(500) == 0) return AnyOf(Restarts);
  // One number decides between all the actions below, and each limit includes those before it: 5
  // in 100 are troubles, 3 the back key, 3 surprises, 10 impatient taps (26 to 35), 24 taps with a
  // wait and 40 plain taps.
  const std::size_t choice = Below(100);
  if (choice < 5) return StartTrouble();
  if (choice < 8) return {{"key", "back"}};
  if (choice < 11) return {Surprise()};
  // Chosen only after the actions that need no target, because ChooseTarget counts a visit to what
  // it returns.
  const std::string target = ChooseTarget(touchable);
  if (target.empty()) return {{"wait", "1"}};
  if (choice < 15) return {{"tap", target}, {"type", AnyOf(Texts)}};
  if (choice < 20) return {{"doubletap", target}};
  if (choice < 22) return {{"press", target, "1"}};
  if (choice < 26) {
    const std::vector<Words> ways = {{"0", "700"}, {"0", "-700"}, {"500", "0"}, {"-500", "0"}};
    const Words& way = AnyOf(ways);
    return {{"drag", target, way[0], way[1], "0.2"}};
  }
  if (choice < 36) return TapImpatiently(target);
  if (choice < 60) return {{"tap", target}, {"wait", "1"}};
  return {{"tap", target}};
}

// Puts the outage between two rounds of leaving screens, so that it may strike while a popup, a
// request or a change of panel is under way. It does not end what it starts; Recover does.
std::vector<Words> Monkey::Outage() {
  const std::vector<std::string> shortWaits = {"0", "0.1", "0.3", "1"};
  const std::vector<std::string> longWaits = {"1", "8", "40"};
  std::vector<Words> commands = {FailedPurchase, MissingRun};
  const auto leaveScreens = [&] {
    // Presses the back key up to two times, each after a short wait. The number is drawn once,
    // before the loop.
    for (std::size_t keys = Below(3); keys > 0; --keys) {
      commands.insert(commands.end(), {{"wait", AnyOf(shortWaits)}, {"key", "back"}});
    }
  };
  // A third of the outages follow a new level, a third a surprise (half of the remaining two
  // thirds), and a third nothing.
  if (Below(3) == 0) {
    commands.push_back({"try", "levelup", std::to_string(1 + Below(19))});  // opens popups
  } else if (Below(2) == 0) {
    commands.push_back(Surprise());
  }
  leaveScreens();
  commands.push_back({"wait", AnyOf(shortWaits)});
  const std::vector<Words>& outage = AnyOf(Outages);
  std::ranges::copy(outage, std::back_inserter(commands));
  _hasLostMessage = outage.front() == LostMessages;
  leaveScreens();
  commands.push_back({"wait", AnyOf(longWaits)});
  return commands;
}

std::vector<Words> Monkey::Recover() {
  // The trouble ends here, so NextAction must not end it once more later.
  _troubleActions = 0;
  std::vector<Words> recovery = EndOfTroubles;
  // Cutting the connection makes the game connect again, which brings what the lost message said.
  // It comes after the network is back, and the flag is cleared so that later recoveries do not
  // cut again.
  if (std::exchange(_hasLostMessage, false)) recovery.push_back({"fault", "cut"});
  if (_isHostile) {
    // The file is damaged while the app is not running, so the app meets the damage when it
    // starts.
    recovery.insert(recovery.end(), {{"kill"}, {"file", "damage", AnyOf(StoredFiles), NextSeed()}, {"start"}});
  }
  recovery.push_back({"wait", "10"});
  return recovery;
}

// Ending the tolerance comes last in both lists, so that errors which the troubles caused are
// still tolerated during the checks themselves.
std::vector<Words> Monkey::Check(const std::string& home) {
  // The back key does not close the popup of a new level during a tutorial. The gems show that the server's news still
  // arrives.
  if (!home.empty()) {
    return {{"retap", "LevelUp/collect"},
            {"back", "to", home},
            {"console", "addgems", "7"},
            {"expect", "counters"},
            {"tolerate", "end"}};
  }
  return {{"expect", "no", "object", "reloadBlocker/blocked", "60"}, {"expect", "touchable"}, {"tolerate", "end"}};
}

// Usually takes what has been touched least, to get around. What leads out of a panel comes after the rest of it.
std::string Monkey::ChooseTarget(const std::string& touchable) {
  constexpr int VisitsBeforeLeaving = 2;
  // One time in five all visits count as 0, so every object has the same chance, even a "close".
  const bool takesAny = Below(5) == 0;
  std::string target;
  std::string targetKey;
  int fewest = std::numeric_limits<int>::max();
  std::size_t candidates = 0;
  std::istringstream lines(touchable);
  for (std::string line; std::getline(lines, line);) {  // "buy[2] in Shop"
    // "buy[2] in Shop" gives the path "buy[2]", the name "buy" and the key " in Shop/buy". All
    // items of a list thus share one count, and equal names in different panels do not.
    const std::string path = line.substr(0, line.rfind(" in "));
    const std::string name = path.substr(0, path.find('['));
    const std::string key = line.substr(path.size()) + "/" + name;
    int visits = takesAny ? 0 : _visits[key];
    // An unused "close" counts as 2 visits: it loses to a "buy" visited once and draws with one
    // visited twice.
    if (!takesAny && name == "close") visits += VisitsBeforeLeaving;
    if (visits > fewest) continue;
    // A lower count makes the earlier candidates worthless. Counting starts again, and Below(1) is
    // 0, so this line is taken for now.
    if (visits < fewest) candidates = 0;
    fewest = visits;
    // The k-th of equal candidates replaces the choice with a chance of 1 in k. Of three, the
    // third is taken with 1/3, and the first two keep 1/2 * 2/3 = 1/3 each, without storing a
    // list.
    if (Below(++candidates) > 0) continue;
    target = path;
    targetKey = key;
  }
  // Random choices count as visits too. The target is empty only if nothing was listed.
  if (!target.empty()) ++_visits[targetKey];
  return target;
}

// Two to five taps at one place near the target's centre, often while the server takes long to answer.
std::vector<Words> Monkey::TapImpatiently(const std::string& target) {
  // For 40, Below(81) gives 0 to 80, which becomes -40 to 40.
  const auto offset = [this](int most) { return std::to_string(static_cast<int>(Below(2 * most + 1)) - most); };
  const std::string place = target + "@" + offset(40) + "," + offset(20);
  Words taps = {"fingers", place};
  // The same pause, none to three dots, separates all taps of the series. With 2 dots and one
  // further tap the words are "fingers", place, ".", ".", place.
  const std::size_t pause = Below(4);
  for (std::size_t further = 1 + Below(4); further > 0; --further) {
    taps.insert(taps.end(), pause, ".");
    taps.push_back(place);
  }
  // During a lasting trouble no delay is added, since the "fault end" that follows it would also
  // end faults of that trouble too early.
  if (_troubleActions > 0 || Below(2) == 0) return {taps};
  const std::vector<std::string> delays = {"0.3", "0.7", "1.2"};
  return {FailedPurchase, {"fault", "delay", AnyOf(delays)}, taps, {"wait", "2"}, {"fault", "end"}};
}

Words Monkey::Surprise() {
  // Many surprises are impossible at a given moment, hence "try" before each.
  Words command = {"try"};
  std::ranges::copy(AnyOf(Surprises), std::back_inserter(command));
  return command;
}

std::vector<Words> Monkey::StartTrouble() {
  // While a trouble lasts, only short ones are added. So two lasting ones never overlap, and the
  // countdown is not set anew.
  if (_troubleActions > 0 || Below(2) == 0) {
    const std::vector<Words>& trouble = AnyOf(ShortTroubles);
    // Adds to the note instead of replacing it, so a later harmless trouble does not hide an
    // earlier loss from Recover.
    _hasLostMessage |= trouble.back() == LostMessage || trouble.back() == DamagedMessage;
    return trouble;
  }
  // Gives 2 to 9. NextAction counts down before it acts, and the call that reaches 0 ends the
  // trouble, so 1 to 8 actions happen under it.
  _troubleActions = 2 + static_cast<int>(Below(8));
  return AnyOf(LongTroubles);
}

}  // namespace Walks
