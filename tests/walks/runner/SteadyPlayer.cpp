/*
 * Plays whole days of the game on a phone the way a regular player might. PlayDay gets through the
 * popups to the home screen, follows badges, fights a battle, visits a few places, sometimes buys
 * something and quits. Decisions rest on a Screen that Read parses from the survey; it is a copy,
 * so the code reads again after acting. LookAtHome and GoHome bring the player to the home screen,
 * from which the other activities begin, and Leave ends them. The panels in _opened tell a popup
 * that came by itself from one the player has already seen, while _dealtWith and _reported are
 * kept from day to day.
 */
#include "tests/walks/runner/SteadyPlayer.h"

#include <algorithm>
#include <regex>
#include <sstream>

namespace Walks {
namespace {

const std::string Home = "Main";
// Days on which the player looks closely at everything.
const std::set<int> DaysOfPictures = {1, 2, 8, 15, 30};

// Finds the pattern anywhere in the name unless it is anchored, and ignores case.
bool Matches(const std::string& name, const char* pattern) {
  return std::regex_search(name, std::regex(pattern, std::regex::icase));
}

// Counts up to 99; "!" is a badge without a number.
bool IsLess(const std::string& after, const std::string& before) {
  // Text without a leading number counts as 0. From "3" to "2" is less, from "!" to "!" is not,
  // and a badge that has gone is less than any other.
  const auto number = [](const std::string& badge) { return badge == "!" ? 1 : std::atoi(badge.c_str()); };
  return after.empty() || number(after) < number(before);
}

// A countdown makes no news.
std::string WithoutTimes(const std::string& text) {
  // "12:30:05" becomes "-" and "3d 4h" becomes "- -", but "level 5" stays, because no unit follows
  // the number.
  static const std::regex Times(R"(\d+:\d\d(:\d\d)?|\b\d+ ?(d|h|m|s|min)\b)");
  return std::regex_replace(text, Times, "-");
}

}  // namespace

// Three days once, and later two weeks.
bool SteadyPlayer::IsAway(int day) {
  return (day >= 5 && day <= 7) || (day >= 16 && day <= 29);
}

// A popup that opens covers the home screen before it is on top.
bool SteadyPlayer::Screen::IsHome() const {
  return Top == Home &&
         std::ranges::any_of(Things, [](const Thing& thing) { return thing.Panel == Home && thing.IsButton(); });
}

// The top panel shows a Spinner.
bool SteadyPlayer::Screen::IsLoading() const {
  return std::ranges::any_of(Things,
                             [this](const Thing& thing) { return thing.Panel == Top && thing.HasPicture("dice_5"); });
}

std::string SteadyPlayer::Screen::TextOf(const std::string& panel) const {
  std::string text;
  for (const Thing& thing : Things) {
    if (thing.Panel == panel) text += thing.Text;
  }
  return text;
}

// A popup may have opened since the player came home.
SteadyPlayer::Screen SteadyPlayer::LookAtHome() {
  // The result may still not be the home screen after these attempts, so callers must cope with
  // missing things.
  constexpr int MostAttempts = 5;
  Screen screen = Read();
  for (int attempt = 0; !screen.IsHome() && attempt < MostAttempts; ++attempt) {
    GoHome();
    screen = Read();
  }
  return screen;
}

SteadyPlayer::Screen SteadyPlayer::Look() {
  Screen screen = Read();
  // Marks the panel as seen, so that GoHome does not take it for a new popup. Code that must leave
  // this open calls Read instead.
  _opened.insert(screen.Top);
  return screen;
}

SteadyPlayer::Screen SteadyPlayer::Read() {
  std::istringstream lines(_phone.Survey());
  Screen screen;
  // The first line names the top panel. Each other line is one thing: panel, path, kind and then
  // any number of contents, separated by tabs.
  std::getline(lines, screen.Top);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream parts(line);
    Thing& thing = screen.Things.emplace_back();
    std::getline(parts, thing.Panel, '\t');
    std::getline(parts, thing.Path, '\t');
    std::getline(parts, thing.Kind, '\t');
    bool isBadge = false;
    for (std::string content; std::getline(parts, content, '\t');) {
      // Without a space, find returns npos, and adding 1 gives 0, so the whole content is the
      // value.
      const std::string value = content.substr(content.find(' ') + 1);
      if (content.starts_with("text ")) {
        // Only the text directly after a red badge picture is the badge. The picture followed by
        // "text 3" and "text Shop" gives the badge "3" and the text "Shop | ". Another picture in
        // between cancels it.
        if (std::exchange(isBadge, false)) {
          thing.Badge = value;
        } else {
          thing.Text += value + " | ";
        }
      } else {
        isBadge = value == "badge_red";  // a purple one counts what the pass would bring
        thing.Pictures.insert(value);
      }
    }
  }
  // A new stay at home begins, and a panel that opens from now on counts as new again.
  if (screen.IsHome()) _opened.clear();
  return screen;
}

bool SteadyPlayer::Tap(const std::string& path) {
  return _phone.Do({"tap", path});
}

void SteadyPlayer::TakePicture(const std::string& name) {
  if (DaysOfPictures.contains(_day)) _phone.Do({"snapshot", "day-" + std::to_string(_day) + "-" + name});
}

// Returns false if there is nothing to scroll.
bool SteadyPlayer::Swipe(const Screen& screen, const std::string& up, const std::string& seconds) {
  // Only the first list is dragged. A positive distance goes on down the list, a negative one goes
  // back towards its start.
  const auto list = std::ranges::find(screen.Things, "list", &Thing::Kind);
  if (list == screen.Things.end()) return false;
  _phone.Do({"drag", list->Path, "0", up, seconds});
  Wait("1.2");
  return true;
}

void SteadyPlayer::MeetPopup(const Screen& screen) {
  // Without the times, a popup with a running countdown keeps the same key.
  const std::string key = screen.Top + ": " + WithoutTimes(screen.TextOf(screen.Top));
  ++_popups;
  TakePicture("popup-" + std::to_string(_popups) + "-" + screen.Top);
  _greetings += " " + screen.Top;
  const auto before = _dealtWith.find(key);
  constexpr int DaysUntilNextEvent = 6;  // which may have the same words; the last one may have waited for a day
  // A popup met on day 8 has returned if it comes on day 10, but not on day 14, which is six days
  // later. Twice on one day also counts, as 0 days.
  const bool hasReturned = before != _dealtWith.end() && _day - before->second < DaysUntilNextEvent;
  // The insertion allows one report for each panel name, and takes place only if the popup has
  // returned.
  if (hasReturned && _reported.insert(screen.Top).second) {
    _phone.Report("the popup returns after " + std::to_string(_day - before->second) + " days: " + key,
                  {"expect", "no", "panel", screen.Top, "0"});
  }
  _dealtWith[key] = _day;
}

// Presses the most promising button of the top panel, or the back key. The caller counts the
// attempts at the same popup, and a higher attempt moves on to other buttons. With paysGems,
// buttons that show a gem are not ruled out.
void SteadyPlayer::Answer(const Screen& screen, int attempt, bool paysGems) {
  const auto rank = [paysGems](const Thing& thing) {
    const std::string name = thing.Name();
    // The first match decides, so a free offer wins even on a button named "buy". Read ends each
    // text with " | ", which is why a plain "Free" has the space too. Rank 0 is not pressed.
    if (Matches(thing.Text, "^free ")) return 4;
    if (Matches(name, "buy|price|purchase|pay|delete|leave|logout|quit")) return 0;
    if (Matches(name + thing.Text, "collect|claim|take|receive")) return 4;
    // Comes after the test for collecting, so a reward that shows a gem can still be claimed.
    if (!paysGems && thing.HasPicture("gem")) return 0;
    if (Matches(name + " " + thing.Text, R"(continue|next|start|\b(ok|open|play|great|thanks)\b|reveal|confirm)"))
      return 3;
    if (Matches(name, "close|back|later|cancel|^no$")) return 2;
    return 1;
  };
  std::vector<const Thing*> choices;
  for (const Thing& thing : screen.Things) {
    if (thing.IsButton() && thing.Panel == screen.Top && rank(thing) > 0) choices.push_back(&thing);
  }
  // Stable, so that buttons of equal rank keep the order of the survey.
  std::ranges::stable_sort(choices, std::greater(), [&](const Thing* thing) { return rank(*thing); });
  if (choices.empty() && attempt == 0) return;  // the buttons may appear a moment later
  // Every third attempt goes back, and so does an attempt with nothing better than a closing
  // button when Below(3) gives 0.
  const bool goesBack = choices.empty() || attempt % 3 == 2 || (rank(*choices.front()) <= 2 && Below(3) == 0);
  goesBack ? _phone.Do({"key", "back"})
           : Tap(choices[static_cast<std::size_t>(attempt - attempt / 3) % choices.size()]->Path);
}

// Answers popups until the home screen has been seen in three looks in a row, and starts the app
// if it is not running. With isReply, the first new panel is the result of the player's own tap
// and is not recorded as a popup.
void SteadyPlayer::GoHome(bool isReply) {
  constexpr int MostSteps = 120;
  constexpr int MostAttempts = 12;     // of one popup that does not change
  std::map<std::string, int> answers;  // two popups may lead to each other
  int quiet = 0, covered = 0;
  for (int step = 0; step < MostSteps; ++step) {
    Wait("1");
    if (!_phone.IsRunning()) _phone.Do({"start"});
    const Screen screen = Read();
    const std::string text = screen.TextOf(screen.Top);
    if (screen.IsHome()) {
      isReply = false;
      if (++quiet == 3) return;
      continue;
    }
    quiet = 0;
    // A popup that is not on top yet, or still loads what it says.
    const bool isUnfinished = screen.Top == Home || text.empty() || screen.IsLoading();
    // Waits for up to eleven unfinished looks. The twelfth goes on to an answer, unless the top
    // panel is missing or is "Loading".
    const bool isOpening = isUnfinished && ++covered < MostAttempts;
    if (screen.Top.empty() || screen.Top == "Loading" || isOpening) continue;
    covered = 0;
    // The text is part of the key, so a popup that turns to another page starts again at attempt
    // 0, while two that alternate keep their own counts.
    const int attempt = answers[screen.Top + WithoutTimes(text)]++;
    if (_opened.insert(screen.Top).second && !std::exchange(isReply, false)) MeetPopup(screen);
    // Equality gives one report for each text of a popup during this call, although the attempts
    // go on.
    if (attempt == MostAttempts) {
      _phone.Report("no way on from " + screen.Top, {"back", "to", Home});
      _phone.Do({"restart"});
    }
    Answer(screen, attempt);
  }
  _phone.Report("popups without end", {"back", "to", Home});
}

void SteadyPlayer::Leave() {
  constexpr int MostAttempts = 30;
  for (int attempt = 0; _phone.IsRunning(); ++attempt) {
    // Read and not Look, because a popup found here must stay unknown for GoHome to record it.
    const Screen screen = Read();
    const bool coversHome = std::ranges::count(screen.Things, Home, &Thing::Panel) > 0;
    // A panel over the home screen that the player has not seen is a popup that came by itself.
    // The back key stops there and GoHome deals with it.
    if (screen.Top == Home || (coversHome && !_opened.contains(screen.Top))) break;
    if (attempt == MostAttempts) {
      _phone.Report("the back key does not lead home from " + screen.Top, {"back", "to", Home});
      break;
    }
    _phone.Do({"key", "back"});
    Wait("1");
  }
  // Also starts the app again if the back key has ended it.
  GoHome();
}

// Taps what can be collected, then what has a badge, on the screen that is open and on panels that
// open from it. Other panels are scrolled once and then answered, while the first screen is
// scrolled to its end and gone through again. Returns with the panel still open unless something
// led home, so the caller has to leave.
void SteadyPlayer::CollectInside() {
  constexpr int MostSteps = 80;  // a season may bring a dozen keys
  constexpr int MostRounds = 2;  // through the whole screen, because some badges need several taps
  std::map<std::string, int> tapped;
  std::set<std::string> scrolled;
  const std::string first = Look().Top;
  std::string last, lastText;
  int attempt = 0, rounds = 1;
  for (int step = 0; step < MostSteps; ++step) {
    const Screen screen = Look();
    if (screen.Top == Home || screen.Top.empty()) return;
    const auto find = [&](int mostTaps, const auto& isWanted) {
      return std::ranges::find_if(screen.Things, [&](const Thing& thing) {
        const bool isInside = thing.IsButton() && thing.Panel == screen.Top;
        // A button whose text changes, other than in its times, counts as a new one and may be
        // tapped again.
        return isInside && isWanted(thing) && tapped[thing.Path + WithoutTimes(thing.Text)] < mostTaps;
      });
    };
    auto wanted = find(3, [](const Thing& thing) {
      const bool costsGems = thing.HasPicture("gem");
      const bool isCaption = thing.Text.size() < 40;  // not a message that mentions it
      return Matches(thing.Name(), "^(collect|claim)") ||
             (isCaption && Matches(thing.Text, "\\b(collect|claim|free|take)\\b")) ||
             (!costsGems && Matches(thing.Text, "^spin "));
    });
    // A badge is followed once in the first round and up to twice in all by the second.
    if (wanted == screen.Things.end()) wanted = find(rounds, [](const Thing& thing) { return !thing.Badge.empty(); });
    const std::string text = screen.TextOf(screen.Top);
    if (wanted != screen.Things.end()) {
      ++tapped[wanted->Path + WithoutTimes(wanted->Text)];
      if (Tap(wanted->Path)) ++_collected;
      Wait("1.5");
    } else if (screen.Top != first && scrolled.insert(screen.Top).second && Swipe(screen, "-1500", "0.3")) {
      // A list may open in its middle.
    } else if (screen.Top != first) {
      // Another panel starts with its best button again.
      attempt = screen.Top == last ? attempt + 1 : 0;
      Answer(screen, attempt);
      Wait("1");
    } else {
      // The end is reached if the last step changed nothing, or if there is no list. Otherwise the
      // swipe happens within this test.
      const bool isAtEnd = (screen.Top == last && text == lastText) || !Swipe(screen, "600");
      if (isAtEnd && ++rounds > MostRounds) return;
      if (isAtEnd) {
        // Back to the start of the list for the second round.
        for (const char* down : {"-1500", "-1500"}) Swipe(screen, down, "0.3");
      }
    }
    last = screen.Top;
    lastText = text;
  }
}

// Visits the thing behind a badge up to twice. A badge that is gone or smaller after a visit ends
// this; one that stays through both visits is reported.
void SteadyPlayer::FollowBadge(const Thing& thing) {
  std::string badge = thing.Badge, path = thing.Path, top, shown;
  for (int visit = 0; visit < 2; ++visit) {  // something new may come while the player leaves
    if (!Tap(path)) return;
    Wait("2.5");  // a shop ignores taps at first
    const Screen screen = Look();
    top = screen.Top;
    TakePicture(thing.Name() + "-" + top);
    CollectInside();
    shown = Look().TextOf(top);
    Leave();
    const Screen home = Look();
    // Found again by name and text, because its place in the list, and so its path, may have
    // changed.
    const auto now = std::ranges::find_if(home.Things, [&](const Thing& each) {
      return each.Name() == thing.Name() && WithoutTimes(each.Text) == WithoutTimes(thing.Text);
    });
    if (now == home.Things.end() || IsLess(now->Badge, badge)) return;
    badge = now->Badge;
    path = now->Path;
  }
  // One report for each name, however many days the badge stays.
  if (!_reported.insert("badge " + thing.Name()).second) return;
  _phone.Report(
      "the badge \"" + badge + "\" on " + thing.Name() + " leads to nothing; " + top + " says " + shown.substr(0, 600),
      {"expect", "no", "object", path + "/count", "0"});
}

// The home screen lists the rewards of past battles below the next ones. Its own badge counts them.
void SteadyPlayer::CollectAtHome() {
  constexpr int MostSteps = 40;
  constexpr int MostSwipes = 3;
  const auto badge = [](const Screen& screen) {
    const auto home = std::ranges::find(screen.Things, "home", &Thing::Name);
    return home == screen.Things.end() ? "" : home->Badge;
  };
  const std::string before = badge(LookAtHome());
  if (before.empty()) return;
  int swipes = 0;
  for (int step = 0; step < MostSteps && swipes < MostSwipes; ++step) {
    const Screen screen = LookAtHome();
    const auto reward = std::ranges::find_if(
        screen.Things, [](const Thing& thing) { return thing.IsButton() && Matches(thing.Text, "reward is waiting"); });
    if (reward == screen.Things.end()) {
      // Counts every look without a reward and is not reset by one that is found, so the search
      // ends after three.
      ++swipes;
      Swipe(screen, "600");
    } else if (Tap(reward->Path)) {
      ++_collected;
      Wait("1.5");
      // What opens now is the answer to this tap, not a popup to record.
      GoHome(true);
    }
  }
  const std::string after = badge(LookAtHome());
  const bool hasOnlyEnergy = after == "!" && before != "!";  // which a popup offers again on the next visit
  if (!IsLess(after, before) && !hasOnlyEnergy && _reported.insert("badge home").second) {
    _phone.Report("the badge \"" + after + "\" of the home screen stays",
                  {"expect", "no", "object", "home/count", "0"});
  }
}

void SteadyPlayer::FollowBadges() {
  CollectAtHome();
  constexpr int MostBadges = 15;
  std::set<std::string> followed = {"home"};
  for (int count = 0; count < MostBadges; ++count) {
    // Read anew for every badge, because the last visit may have changed the others.
    const Screen screen = LookAtHome();
    const auto thing = std::ranges::find_if(screen.Things, [&](const Thing& each) {
      return each.IsButton() && !each.Badge.empty() && !followed.contains(each.Name() + WithoutTimes(each.Text)) &&
             each.Name() != "home";
    });
    if (thing == screen.Things.end()) return;
    // Remembered whether or not the visit helped, so that a badge that stays cannot hold up the
    // rest.
    followed.insert(thing->Name() + WithoutTimes(thing->Text));
    FollowBadge(*thing);
  }
}

// The button goes through all stakes that the energy allows, and then begins again.
void SteadyPlayer::RaiseStake() {
  constexpr int MostTaps = 12;
  const auto stake = [this] {
    const Screen screen = Look();
    const auto button = std::ranges::find(screen.Things, "stake", &Thing::Name);
    std::smatch number;
    const bool hasNumber =
        button != screen.Things.end() && std::regex_search(button->Text, number, std::regex(R"(\d+)"));
    return hasNumber ? std::stoi(number[0]) : 0;
  };
  // 0 if there is no such button or it shows no number, and then nothing is tapped.
  int highest = stake();
  for (int tap = 0; highest > 0 && tap < MostTaps; ++tap) {
    if (!Tap("stake[0]")) return;
    Wait("0.5");
    const int now = stake();
    // With the stakes 1, 2 and 5 and a start at 1, the taps show 2, 5, 1, 2 and 5, and it stops
    // there with the highest set. The first tap may not end this, since the button may not have
    // changed yet.
    if (now == highest && tap > 0) return;
    highest = std::max(highest, now);
  }
}

void SteadyPlayer::PlayBattle(int rolls) {
  constexpr int MostSwipes = 4;
  constexpr int MostSteps = 150;
  constexpr int MostAttempts = 8;  // to get from a popup or a celebration back to the dice
  // Scrolls back up, because CollectAtHome may have left the list further down.
  for (int swipe = 0; std::ranges::count(LookAtHome().Things, "fight[0]", &Thing::Path) == 0; ++swipe) {
    if (swipe == MostSwipes) return;
    Swipe(LookAtHome(), "-600");
  }
  if (!Tap("fight[0]")) return;
  Wait("2");
  if (const std::string preview = Look().Top; preview.ends_with("BattlePreview")) {
    TakePicture("lines");
    if (!Tap(preview + "/fight")) {
      Leave();
      return;
    }
    Wait("2");
  }
  TakePicture("battle");
  std::string battle;  // the panel with the dice; at first a popup may cover it
  int attempt = 0;
  for (int step = 0; rolls > 0 && step < MostSteps; ++step) {
    const Screen screen = Look();
    if (screen.Top == Home) break;
    const auto roll = std::ranges::find_if(screen.Things, [&](const Thing& thing) {
      return thing.Name() == "roll" && thing.IsButton() && thing.Panel == screen.Top;
    });
    if (roll != screen.Things.end()) {
      // The name is still empty only at the first sight of the dice, so the stake is raised once
      // in each battle.
      if (std::exchange(battle, screen.Top).empty()) RaiseStake();
      attempt = 0;
      // Only a tap that succeeds uses up a roll.
      if (Tap(roll->Path)) --rolls, ++_rolls;
      Wait("2.5");
    } else if (screen.Top == battle || (battle.empty() && attempt < 2)) {
      // Waits while the dice are busy, and for two looks before a first popup is answered. The
      // count is shared with the answers below and starts again only when a roll is possible.
      if (++attempt > MostAttempts) break;
      Wait("1.5");
    } else {
      if (Matches(screen.Top, "energy")) TakePicture("energy");
      // Without energy no roll will come, so the battle ends after a few attempts to get past the
      // popup.
      if (Matches(screen.Top, "energy") && attempt > 4) break;
      Answer(screen, attempt++);
      Wait("1.5");
    }
  }
  TakePicture("battle-after");
  Leave();
}

void SteadyPlayer::Visit(const std::string& path, int taps) {
  LookAtHome();
  if (!Tap(path)) return;
  Wait("2");
  TakePicture("visit-" + path.substr(path.find('/') + 1));
  for (; taps > 0; --taps) {
    const Screen screen = Look();
    std::vector<std::string> choices;
    for (const Thing& thing : screen.Things) {
      // Buttons that could end the account, the guild or the session, cost money or lead out of
      // the game are left alone. Name and text are joined, so "^home" looks at the start of the
      // name.
      const bool isRisky =
          Matches(thing.Name() + thing.Text,
                  "delete|leave|log ?out|quit|remove|kick|block|report|transfer|account|buy|price|apply|demote|"
                  "promote|language|notif|restore|join|^home|support|privacy|terms|email|guest|switch");
      if (thing.IsButton() && thing.Panel == screen.Top && !isRisky) choices.push_back(thing.Path);
    }
    if (choices.empty()) {
      _phone.Do({"key", "back"});
    } else {
      Tap(choices[Below(choices.size())]);
    }
    Wait("1.2");
    if (!_phone.IsRunning() || Look().Top == Home) break;
  }
  Leave();
}

void SteadyPlayer::Buy() {
  LookAtHome();
  if (!Tap("bottomMenu/shop")) return;
  Wait("2");
  // Between zero and four swipes, so that different parts of the shop get their turn.
  for (int swipe = static_cast<int>(Below(5)); swipe > 0; --swipe) {
    if (!Swipe(Look(), "600")) break;
  }
  const Screen shop = Look();
  std::vector<std::string> choices;
  for (const Thing& thing : shop.Things) {
    if (thing.IsButton() && thing.Panel == shop.Top && thing.HasPicture("gem")) choices.push_back(thing.Path);
  }
  if (!choices.empty() && Tap(choices[Below(choices.size())])) {
    Wait("2");
    TakePicture("bought");
    for (int attempt = 0; attempt < 12 && Look().Top != shop.Top; ++attempt) {
      // Gems may be paid here, or the button that confirms the price would be ruled out.
      Answer(Look(), attempt, true);
      Wait("1.5");
    }
  }
  Leave();
}

std::string SteadyPlayer::PlayDay(int day) {
  _day = day;
  _popups = _collected = _rolls = 0;
  _greetings.clear();
  if (!_phone.IsRunning()) _phone.Do({"start"});
  GoHome();
  // Copied now, because later calls of GoHome add the popups of the rest of the day.
  const std::string greetings = _greetings;
  TakePicture("home");
  FollowBadges();
  PlayBattle(8 + static_cast<int>(Below(8)));
  static const std::vector<std::string> Places = {"bottomMenu/shop",   "bottomMenu/cards",     "bottomMenu/guild",
                                                  "bottomMenu/chat",   "leftIcons/seasonPass", "rightIcons/friends",
                                                  "rightIcons/league", "rightIcons/ranking",   "topMenu/avatar"};
  for (int visits = 0; visits < 2; ++visits) Visit(Places[Below(Places.size())], 2 + static_cast<int>(Below(4)));
  if (Below(3) == 0) Buy();
  _phone.Do({"quit"});
  // Days 1, 4, 7 and so on.
  if (day % 3 == 1) {  // again in the evening
    _phone.Do({"skip", "9h"});
    _phone.Do({"start"});
    GoHome();
    PlayBattle(4 + static_cast<int>(Below(6)));
    FollowBadges();
    TakePicture("evening");
    _phone.Do({"quit"});
  }
  return std::to_string(_popups) + " popups, " + std::to_string(_collected) + " collected, " + std::to_string(_rolls) +
         " rolls; greeted by" + (greetings.empty() ? " nothing" : greetings);
}

}  // namespace Walks
