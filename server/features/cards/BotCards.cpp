/*
 * Lets bots take part in a guild's card trading, driven by the game tick. Each tick visits the
 * guilds that have a player online, may post a card request by a bot, and then sends the answers
 * that are due. Both timers live in the guild's state: AnswerCardRequestLater notes a due time
 * under the request's id, and the tick later looks up that id in the guild's card channel. A
 * request is open while its req_id is not 0, and answering it sets that field to 0.
 */
#include "server/features/cards/BotCards.h"

#include <algorithm>

#include "server/base/Text.h"
#include "server/features/cards/Cards.h"
#include "server/features/chat/Chats.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/Rules.h"

// Bots ask their guild for cards, and send those that players ask for.

namespace Server {

namespace {

constexpr Int MaxOpenRequests = 2;  // of the bots of a guild
constexpr Int RequestDays = 7;      // for which clients offer to send the card

struct BotCardState {
  Int NextRequestAt = 0;          // Unix seconds; 0: not scheduled
  std::map<Int, Int> AnswersDue;  // Unix seconds, by request id

  SAVED_FIELDS(BotCardState, NextRequestAt, AnswersDue)
};

// The purpose gives draws for the same guild in the same second a sequence of their own.
Random RandomFor(Game& game, const Guild& guild, const char* purpose) {
  return Random(static_cast<std::uint64_t>(game.Now() * 1000 + guild.Id), purpose);
}

std::vector<Int> BotsIn(Game& game, const Guild& guild) {
  std::vector<Int> bots = guild.Members;
  std::erase_if(bots, [&](Int id) { return !game.PlayerOf(id).IsBot(); });
  return bots;
}

// Cards that can be traded at any time. Those that an online member could send come up more often.
std::vector<Int> WantedCards(Game& game, const Guild& guild) {
  std::vector<Int> wanted;
  const auto isFree = [&](Int card) {
    const Json& item = game.StaticData.Entry("static_items", card);
    return !item.empty() && !item.value("gc", false) && !item.value("dc", false);
  };
  // Each online owner of a spare copy adds nine entries and each place in a campaign set adds one,
  // so a card with two such owners and one place is in the list 19 times.
  for (Int id : guild.Members) {
    if (!game.IsOnline(id)) continue;
    for (auto [item, count] : game.PlayerOf(id).Items)
      if (count > 1 && ItemType(game, item) == "Card" && isFree(item)) wanted.insert(wanted.end(), 9, item);
  }
  for (const auto& [key, set] : game.StaticData.Entries("static_carddecks")) {
    if (set.value("t", "") != "Campaign") continue;
    for (int position = 1; position <= 9; ++position)
      if (Int card = set.value("c" + std::to_string(position), Int{0}); isFree(card)) wanted.push_back(card);
  }
  return wanted;
}

constexpr Int LongestPause = 240;

// A moment that is further away comes from before the clock was set back.
bool IsAhead(const Game& game, Int moment) {
  // Also false for 0, so an unscheduled request passes. Stored delays must not exceed
  // LongestPause, or they would be taken for leftovers of another clock and fall due at once.
  return moment > game.Now() && moment <= game.Now() + LongestPause;
}

void AskForCards(Game& game, Guild& guild) {
  auto& state = guild.State<BotCardState>();
  if (IsAhead(game, state.NextRequestAt)) return;
  Random random = RandomFor(game, guild, "card request");
  const bool isFirst = state.NextRequestAt == 0;
  // Set before the checks below, so an attempt that posts nothing also waits for the next pause.
  // The first visit merely picks a start 10 to 20 seconds away.
  state.NextRequestAt = game.Now() + (isFirst ? random.Between(10, 20) : random.Between(90, LongestPause));
  if (isFirst) return;
  const Channel channel{Channel::Kind::Cards, guild.Id};
  const Int oldest = (game.Now() - RequestDays * SecondsPerDay) * NanosecondsPerSecond;
  Int open = 0;
  // Keys are an underscore followed by the time in nanoseconds, hence the substr. Requests older
  // than RequestDays no longer hold back new ones.
  for (const auto& [key, message] : Messages(game, channel).items())
    if (message.value("req_id", Int{0}) != 0 && ToNumber(key.substr(1)).value_or(0) > oldest)
      if (game.PlayerOf(message["p"]).IsBot()) ++open;
  const auto cards = WantedCards(game, guild);
  if (cards.empty() || open >= MaxOpenRequests) return;
  const Int card = random.Pick(cards);
  auto bots = BotsIn(game, guild);
  std::erase_if(bots, [&](Int bot) { return !CanReceive(game, game.PlayerOf(bot), card); });
  if (bots.empty()) return;
  PostMessage(game, channel, random.Pick(bots),
              {{"msg", ""}, {"t", "CollectibleRequest"}, {"sc_id", card}, {"req_id", game.NewId()}, {"ex_id", 0}});
}

void SendRequestedCard(Game& game, Guild& guild, Int request) {
  const Channel channel{Channel::Kind::Cards, guild.Id};
  Json& messages = Messages(game, channel);
  for (auto& [key, message] : messages.items()) {
    // Finds nothing if a player was faster, as the message then holds 0, and no second card goes
    // out.
    if (message.value("req_id", Int{0}) != request) continue;
    const auto bots = BotsIn(game, guild);
    auto receiver = game.FindPlayer(message["p"]);
    if (bots.empty() || !receiver) return;
    Random random = RandomFor(game, guild, "card answer");
    message["req_id"] = 0;
    PublishMessage(game, channel, key, 0);
    const Int sender = random.Pick(bots);
    MarkBotSeen(game, sender);
    SendGift(game, *receiver,
             {{"layout", "ItemSent"}, {"sender", sender}, {"items", {message["sc_id"]}}, {"items_amount", {1}}});
    return;
  }
}

void TickBotCards(Game& game) {
  std::set<Int> guilds;
  for (Int id : game.OnlinePlayers())
    if (auto player = game.FindPlayer(id); player && player->Guild != 0) guilds.insert(player->Guild);
  for (Int id : guilds) {
    Guild& guild = game.GuildOf(id);
    AskForCards(game, guild);
    auto& due = guild.State<BotCardState>().AnswersDue;
    for (auto answer = due.begin(); answer != due.end();) {
      if (IsAhead(game, answer->second)) {
        ++answer;
        continue;
      }
      SendRequestedCard(game, guild, answer->first);
      // Removed even when nothing was sent, for instance because the guild has no bots, so a
      // request gets one attempt.
      answer = due.erase(answer);
    }
  }
}

const FeatureRegistration BotCardsFeature({.Name = "bot cards", .OnTick = TickBotCards});

}  // namespace

void AnswerCardRequestLater(Game& game, Guild& guild, Int request) {
  guild.State<BotCardState>().AnswersDue[request] =
      game.Now() + RandomFor(game, guild, "card answer time").Between(15, 30);
}

}  // namespace Server
