/*
 * Plays card exchange events and joker exchanges on a client connected to a test server. The
 * fixture logs in, raises the player's level and picks a guild mate to receive cards. Some tests
 * send cards as plain requests, others press their way through the panels, and both compare card
 * amounts, limits or the panel stack. Events are driven by the clock, so a test moves on by
 * skipping the length of one.
 */
#include "engine/template/Templates.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/exchange/ExchangeEventPopupConfig.h"
#include "game/cards/exchange/Jokers.h"
#include "game/cards/trading/TradingLimits.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesHubConfig.h"
#include "server/game/World.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

constexpr std::uint64_t House = 3019, Griffin = 3039, Organ = 3066, Serpent = 3067;
// 172800 seconds. One skip of this length ends the running event and lands in the next one.
constexpr int ExchangeSeconds = 48 * 3600;

class CardExchangeTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("CardServices", &canvas);
    Templates::Create("ItemViews", &canvas);
  }
  // Hides ShellTest::LogIn. A test that needs a player of low level calls the base version and
  // adds the experience later.
  void LogIn() {
    ShellTest::LogIn();
    ServerCommand("addxp 6000");  // opens the event sets
    Server->WithWorld([&](Server::World& world) {
      const std::vector<Server::Int>& members = world.Guilds[world.Players[MyId()].Guild].Members;
      // Needs a second member in the player's guild, because the search result is dereferenced
      // directly.
      Mate = *std::ranges::find_if(members, [&](Server::Int id) { return id != MyId(); });
    });
  }
  void Give(std::uint64_t card, int copies) {
    ServerCommand("additem " + std::to_string(card) + " " + std::to_string(copies));
  }
  // Event numbers start at 1, so callers add one to a zero-based index.
  bool Sends(std::uint64_t card, std::uint64_t event) {
    return IsAnswered(SendRequest<Messages::CardsSendRequestedItemMessage>(card, Mate, event));
  }

  std::int64_t Mate = 0;
};

// The events follow each other. The first one then comes back, with new limits.
TEST_F(CardExchangeTest, TradesEachKindOfCardInItsOwnEvent) {
  LogIn();
  const std::vector<std::uint64_t> cards = {House, Griffin, Organ, Serpent};
  for (const std::uint64_t card : cards) Give(card, 4);
  // Five turns over four cards: turn 4 gives 4 % 4 = 0, which is event 1 with House again.
  for (std::size_t turn = 0; turn < 5; ++turn) {
    const std::size_t running = turn % cards.size();
    for (const std::uint64_t card : cards) {
      EXPECT_EQ(Sends(card, running + 1), card == cards[running]) << "turn " << turn << ", card " << card;
    }
    // Copies are still left here (three of House in turn 0), so the refusal comes from the event's
    // limit and not from a lack of cards.
    EXPECT_FALSE(Sends(cards[running], running + 1)) << "one card per event, turn " << turn;
    EXPECT_FALSE(TradingLimits()->CanSendExchangeEventItem(running + 1));
    Skip(ExchangeSeconds);
  }
  // House was sent in turns 0 and 4, so 4 - 2 = 2 remain. Serpent was sent in turn 3 alone, so 4 -
  // 1 = 3 remain.
  EXPECT_EQ(PlayerItemsExtensions::GetAmount(House), 2);
  EXPECT_EQ(PlayerItemsExtensions::GetAmount(Serpent), 3);
}

TEST_F(CardExchangeTest, ClosesWithTheEvent) {
  LogIn();
  Give(House, 2);
  Open(CollectiblesPanelType::ExchangeEventPopup, std::make_shared<ExchangeEventPopupConfig>(1));
  Press("cardToSend");
  WaitForPanel(CollectiblesPanelType::SelectCollectibleForEventSendPanel);
  // The event ends while the selection panel lies on top of the popup. Both have to go, without a
  // key press, until the stack is just Main.
  Skip(ExchangeSeconds);
  EXPECT_TRUE(FramesUntil([] { return Stack() == "Main"; })) << Stack();
  EXPECT_FALSE(Sends(House, 1));
  EXPECT_EQ(PlayerItemsExtensions::GetAmount(House), 2);
}

TEST_F(CardExchangeTest, KeepsJokersUntilTheCardIsGranted) {
  LogIn();
  ServerCommand("gift joker 2");
  WaitForPanel(CollectiblesPanelType::JokerReceivedPanel);
  ServerCommand("gift joker 1");
  // Remembers the joker at the end of the list. The last check finds this one left over, which
  // shows that the other one was spent.
  const std::int64_t later = GetValidJokers().back()->Id;
  Press("choose");
  WaitForPanel(CollectiblesPanelType::JokerExchange);
  EXPECT_EQ(TextAt("JokerExchange/chosen"), "0 of 2 chosen");
  Press("CardChoice[0]");

  // The chosen card is not pressed again between calls, so the choice has to survive both a "no"
  // and a refused request.
  const auto exchange = [this](const char* answer) {
    Press("act");
    WaitForPanel(CollectiblesPanelType::JokerExchangeConfirm);
    Press(answer);
  };
  exchange("no");
  Server->Faults.Refuse("player/collectgift", "closed");
  exchange("yes");
  ASSERT_TRUE(FramesUntil([] { return Alert() == "closed"; }));
  // After the refusal both jokers must count as valid again, and the exchange panel must still be
  // open for another attempt.
  ASSERT_TRUE(FramesUntil([] { return GetValidJokers().size() == 2; }));
  Settle();
  EXPECT_EQ(Stack(), "Main JokerExchange");
  Server->Faults.Clear();
  exchange("yes");
  WaitForPanel(CollectiblesPanelType::JokerRewardsPopup);
  ASSERT_EQ(GetValidJokers().size(), 1u);
  EXPECT_EQ(GetValidJokers().front()->Id, later);
}

TEST_F(CardExchangeTest, OffersJokersOnceForEachVisitToTheAlbum) {
  TolerateError("cannot find service: Zemlo.ChestsLogic");  // this scene has no chests
  // Skips the experience, so the player is still below level 10 and the joker cannot be used yet.
  ShellTest::LogIn();
  ServerCommand("gift joker");
  WaitForPanel(CollectiblesPanelType::JokerReceivedPanel);
  Press("choose");
  WaitForPanel(CollectiblesPanelType::JokerExchange);
  EXPECT_EQ(TextAt("JokerExchange/complete/text"), "Card events open at level 10.");
  PressBack();
  Open(CollectiblesPanelType::CollectiblesHub, std::make_shared<CollectiblesHubConfig>(MyId()));
  Settle();
  // With card events still locked, visiting the album does not bring up the joker exchange.
  EXPECT_EQ(Stack(), "Main CollectiblesHub");
  PressBack();

  ServerCommand("addxp 6000");
  Open(CollectiblesPanelType::CollectiblesHub, std::make_shared<CollectiblesHubConfig>(MyId()));
  WaitForPanel(CollectiblesPanelType::JokerExchange);
  PressBack();
  // Opening a panel above the album and returning is the same visit, so the jokers are not offered
  // again.
  Open(CollectiblesPanelType::CollectiblePointsExchangePanel);
  PressBack();
  Settle();
  EXPECT_EQ(Stack(), "Main CollectiblesHub");

  ShellTest::LogIn();
  Pass(3);
  EXPECT_EQ(Stack(), "Main") << "the joker was kept for later";
  // A joker kept from before stays quiet after a login, while a newly given one is announced.
  ServerCommand("gift joker");
  WaitForPanel(CollectiblesPanelType::JokerReceivedPanel);
}

}  // namespace
}  // namespace Zemlo
