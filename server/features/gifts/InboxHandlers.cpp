/*
 * Sends letters to the inbox of a player and lets the player read them and collect their rewards.
 * Login and tick both go through SendDueLetter, which remembers in the saved state what has been
 * sent, so that neither repeats the other. A message keeps the name of its letter and a copy of
 * the reward, while its wording is written anew from Letters whenever the inbox is listed.
 * Requests then mark a message as read or collected and answer with the new unread count.
 */
#include <algorithm>

#include "server/features/gifts/Gifts.h"
#include "server/game/Rules.h"

// The letters that players receive from the league, some with rewards.

namespace Server {

namespace {

struct InboxMessage {
  Int SentAt = 0, ExpiresAt = 0;
  std::string Letter;  // its name in Letters
  std::string Title, Sender, Text;
  Int Picture = 0;      // a file id
  bool Urgent = false;  // opens by itself over the home screen
  Json Reward = Json::object();
  bool Read = false, Collected = false;

  // The keys are those of the client. It gets the read and collected marks as 0 or 1, but Urgent
  // as a boolean.
  Json View() const {
    return {{"ts", SentAt},  {"exp", ExpiresAt}, {"t", Title},         {"s", Sender},      {"msg", Text},
            {"a1", Picture}, {"ss", Urgent},     {"rd", Read ? 1 : 0}, {"reward", Reward}, {"tkn", Collected ? 1 : 0}};
  }

  SAVED_FIELDS(InboxMessage, SentAt, ExpiresAt, Letter, Title, Sender, Text, Picture, Urgent, Reward, Read, Collected)
};

struct InboxState {
  std::map<Int, InboxMessage> Messages;
  bool Welcomed = false;
  Int Season = 0;  // of the last season's letter

  SAVED_FIELDS(InboxState, Messages, Welcomed, Season)
};

struct LetterText {
  const char *Title, *Text;
};
// The two languages sit side by side, so a new letter needs both texts.
struct Letter {
  Int Picture = 0;
  bool Urgent = false;
  Json Reward = Json::object();
  LetterText English, Polish;
};

const std::map<std::string, Letter> Letters = {
    {"welcome",
     {.Picture = 3650,
      .Reward = {{"en", 25}, {"gems", 50}},
      .English = {"Welcome to the league!",
                  "Your guild is glad to have you, and so are we. Here is something for your first battle.\n"
                  "[file=help_dice]\n"
                  "Three of a kind always wins. You'll find the other rules in the settings."},
      .Polish = {"Witaj w lidze!",
                 "Twoja gildia cieszy się, że jesteś. My też! Oto coś na pierwszą bitwę.\n"
                 "[file=help_dice]\n"
                 "Trzy takie same zawsze wygrywają. Pozostałe zasady znajdziesz w ustawieniach."}}},
    {"season",
     {.Picture = 3651,
      .Reward = {{"en", 30}},
      .English = {"A new season begins!",
                  "All guilds start from zero, so everything is possible again. Take this and lead yours to the top!"},
      .Polish = {"Zaczyna się nowy sezon!",
                 "Wszystkie gildie startują od zera, więc znów wszystko jest możliwe. Weź to i poprowadź swoją na "
                 "szczyt!"}}},
    {"news",
     {.English = {"The bakers won the stadium race",
                  "The last lap was as close as it gets.\n[file=help_season]\nSee you at the next one!"},
      .Polish =
          {"Piekarze wygrali bieg na stadionie",
           "Do ostatniego okrążenia nikt nie był pewny wyniku.\n[file=help_season]\nDo zobaczenia na następnym!"}}},
};

void Write(InboxMessage& message, const std::string& language) {
  const auto found = Letters.find(message.Letter);
  // A message whose letter is no longer in the table keeps the wording that was saved last.
  if (found == Letters.end()) return;
  const Letter& letter = found->second;
  // Any language other than Polish gets the English text.
  const bool isPolish = language == "pl";
  const LetterText& text = isPolish ? letter.Polish : letter.English;
  message.Title = text.Title;
  message.Sender = isPolish ? "Liga" : "The league";
  message.Text = text.Text;
}

void SendLetter(Game& game, Player& player, const std::string& name) {
  // Throws for an unknown name, so callers pass a fixed name or check it first, as OrderLetter
  // does.
  const Letter& letter = Letters.at(name);
  InboxMessage& message = player.State<InboxState>().Messages[game.NewId()];
  // The reward is copied, so a later change to the table doesn't alter letters that are already in
  // an inbox. Title, sender and text stay empty until Write fills them in.
  message = {.SentAt = game.Now(),
             .ExpiresAt = game.Now() + 30 * SecondsPerDay,
             .Letter = name,
             .Picture = letter.Picture,
             .Urgent = letter.Urgent,
             .Reward = letter.Reward};
  Write(message, player.Language);
}

// In the player's present language.
Json OwnInbox(Game&, Player& me) {
  auto& messages = me.State<InboxState>().Messages;
  // The texts are also replaced in the saved messages, so after a change of language the whole
  // inbox follows, old letters included.
  for (auto& [id, message] : messages) Write(message, me.Language);
  return ObjectById(messages, &InboxMessage::View);
}

// Returns a reference into the saved inbox, so the handlers change the stored message and not a
// copy.
InboxMessage& RequestedMessage(Call& call) {
  auto& messages = call.Me.State<InboxState>().Messages;
  auto found = messages.find(call.Request.Number("msg_id"));
  if (found == messages.end()) throw Refusal("This message no longer exists");
  return found->second;
}

void AddUnreadCount(Call& call) {
  call.Answer["unread_messages"] = std::ranges::count_if(call.Me.State<InboxState>().Messages,
                                                         [](const auto& message) { return !message.second.Read; });
}

void MarkRead(Call& call) {
  RequestedMessage(call).Read = true;
  AddUnreadCount(call);
}

void CollectMessage(Call& call) {
  InboxMessage& message = RequestedMessage(call);
  if (message.Collected) throw Refusal("You have already collected this reward");
  // Marked before the reward is given, so that a second request is refused. Collecting counts as
  // reading, which is why the unread count is sent again.
  message.Collected = message.Read = true;
  GiveReward(call.Game, call.Me, message.Reward, call.Answer);
  AddUnreadCount(call);
}

// The first letter waits for the end of the tutorial. Returns whether there was one to send.
bool SendDueLetter(Game& game, Player& player) {
  // Nothing is recorded during the tutorial, so the welcome letter is still due when it ends.
  if (player.InTutorial) return false;
  auto& inbox = player.State<InboxState>();
  const Int season = game.World.Season.Number;
  // The season is noted even if the welcome letter goes out below. A newcomer in season 4 has 0
  // stored: this call sets 4 and sends the welcome, and the next one finds 4 and sends nothing.
  // Otherwise the season letter would follow at once.
  const bool isNewSeason = std::exchange(inbox.Season, season) != season;
  if (!std::exchange(inbox.Welcomed, true)) {
    SendLetter(game, player, "welcome");
    // A separate gift beside the letter's own reward; it goes to the gift list and lasts 30 days.
    SendGift(game, player, {{"layout", "Normal"}, {"type", "Energy"}, {"cnt", 20}, {"type2", "Gems"}, {"cnt2", 10}},
             30);
    return true;
  }
  if (isNewSeason) SendLetter(game, player, "season");
  return isNewSeason;
}

// The letter is sent before counting, so that a new one is already among the unread messages.
void AddInboxAtLogin(Call& call) {
  SendDueLetter(call.Game, call.Me);
  AddUnreadCount(call);
}

// For players who are online when their tutorial ends or a season begins.
void SendDueLetters(Game& game) {
  // Most ticks find nothing due, so a player is marked as changed only if a letter was really
  // sent.
  for (Int id : game.OnlinePlayers())
    if (SendDueLetter(game, game.PlayerOf(id))) game.MarkChanged(id);
}

// Leaves Welcomed and Season alone, so a letter ordered this way doesn't replace one that is still
// due.
void OrderLetter(Call& call, const CommandArguments& arguments) {
  const std::string name = arguments.Words.empty() ? "news" : arguments.Words[0];
  if (!Letters.contains(name)) throw Refusal("There is no such letter");
  SendLetter(call.Game, call.Me, name);
}

const FeatureRegistration InboxFeature(
    {.Name = "inbox",
     .Tasks = {{"messages/markread", MarkRead}, {"messages/collect", CollectMessage}},
     .Members = {{"player_messages", OwnInbox}},
     .Commands = {{"letter", "Sends you a letter: welcome, season or news", {"[name]"}, OrderLetter}},
     .OnLogin = AddInboxAtLogin,
     .OnTick = SendDueLetters});

}  // namespace

}  // namespace Server
