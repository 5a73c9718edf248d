/*
 * Exercises everyday card trading: answering requests in the chat, choosing cards to send, sending
 * them, and the daily limits. The fixture logs in a player with some experience and keeps the
 * canvas, so that tests can place single templates on it. Chat requests are pushed as raw server
 * messages, while cards come from server commands. Several tests compare the client's count with
 * the server's own world, since the two can differ while an answer is outstanding.
 */
#include "engine/controls/PointerSystem.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/trading/TradingLimits.h"
#include "game/cards/trading/chat/CollectiblesChatSlots.h"
#include "game/cards/trading/panels/SelectCollectiblesForSendPanel.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/GuildChatPanelConfig.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/World.h"
#include "tests/game/cards/CardIds.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class CardTradingTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    Canvas = &canvas;
    Templates::Create("CardServices", &canvas);
    Templates::Create("ItemViews", &canvas);
  }
  void LogIn() {
    ShellTest::LogIn();
    ServerCommand("addxp 2000");
  }
  // Somebody to whom the first set is open.
  std::int64_t AddReceiver() {
    const std::int64_t id = Server->CreatePlayer();
    // The level is written straight into the server's world, as this player has no client of its
    // own to earn it.
    Server->WithWorld([&](Server::World& world) { world.Players[id].Level = 3; });
    return id;
  }
  void Give(std::uint64_t card, int copies) {
    ServerCommand("additem " + std::to_string(card) + " " + std::to_string(copies));
  }

  // Delivers a request of another player.
  void DeliverRequest(std::int64_t time, std::uint64_t request) {
    // The key is the time in nanoseconds: the seconds followed by nine zeros, so 1800000000
    // becomes "_1800000000000000000". The sender is player 7 and the card asked for is 3011, which
    // ShowRequest looks up as Signpost.
    Push(R"({"chat":{"_)" + std::to_string(time) + R"(000000000":{"p":7,"t":"CollectibleRequest","msg":"","ic":true,)" +
         R"("sc_id":3011,"ex_id":0,"req_id":)" + std::to_string(request) + "}}}");
    Frame();
  }
  // Shows a request that is so many days old.
  void ShowRequest(CollectibleRequestChatSlot& slot, int days, std::uint64_t request) {
    // The extra five seconds put the request just past the full day count: 7 days give an age of
    // 604805 seconds.
    const std::int64_t time = GameServices::GetCurrentTimestamp() - days * 86400 - 5;
    DeliverRequest(time, request);
    auto config = std::make_shared<ChatSlotConfig>();
    config->Entry = GameServices::Data()->Chat->GetLastMessage([&](const ChatEntry& entry) {
      return entry.TimestampSeconds == time && ChatEntryExtensions::RequestedItem(entry) == Signpost;
    });
    // A failed ASSERT leaves just this helper, and the calling test runs on.
    ASSERT_TRUE(config->Entry);
    slot.Setup(config);
    Frame();
  }

  // Kept from scene creation, so that tests can hang further templates under the same canvas after
  // the login.
  Ref<SceneObject> Canvas;
};

TEST_F(CardTradingTest, OffersToAnswerOnlyOpenRequests) {
  LogIn();
  auto& slot = *Templates::Create("CardRequestSlot", Canvas.Get()).GetComponent<CollectibleRequestChatSlot>();
  ShowRequest(slot, 0, 5);
  EXPECT_FALSE(IsShown("CardRequestSlot/send"));
  Give(Signpost, 1);
  EXPECT_FALSE(IsShown("CardRequestSlot/send"));  // the last copy stays
  // The button has to appear on the slot as it stands, without another Setup, once the second copy
  // arrives.
  Give(Signpost, 1);
  EXPECT_TRUE(IsShown("CardRequestSlot/send"));
  // A request number of 0 makes the slot show the card as already given.
  ShowRequest(slot, 0, 0);
  EXPECT_TRUE(IsShown("CardRequestSlot/given"));
  // Seven days and five seconds old, which is enough for the request to count as expired.
  ShowRequest(slot, 7, 6);
  EXPECT_TRUE(IsShown("CardRequestSlot/expired"));
}

TEST_F(CardTradingTest, FillsTheEmptySlots) {
  LogIn();
  for (const std::uint64_t card : {Signpost, MilkCart, Boots, Inn}) Give(card, 2);
  auto& editor = *Templates::Create("SelectCollectiblesForSend", Canvas.Get())
                      .Find("frame")
                      ->GetComponent<CollectiblesSetEditor>();
  // Three places, the first already taken by Signpost.
  const auto selection = std::make_shared<ItemsSet>(3, std::vector{Signpost}, Services::Core()->Logger);
  // The set holds the cards that the receiver can get. Inn is owned but left out, so pressing it
  // must change nothing.
  editor.Setup(selection, std::set{Signpost, MilkCart, Boots});
  const auto cards = [&] {
    std::vector<std::uint64_t> ids;
    // An empty place is written as 0, which keeps the positions visible in the comparisons.
    for (const ItemSlotData& slot : selection->SelectedItemsData()) ids.push_back(slot.ItemId.value_or(0));
    return ids;
  };
  using Ids = std::vector<std::uint64_t>;
  Frame();
  Press("CardChoice[3]");  // the receiver cannot get this one
  EXPECT_EQ(cards(), (Ids{Signpost, 0, 0}));
  Press("CardChoice[1]");
  Press("CardChoice[2]");
  EXPECT_EQ(cards(), (Ids{Signpost, MilkCart, Boots}));
  EXPECT_FALSE(editor.ActiveSlot());
  // Pressing a chosen card again takes it out. Its place stays empty and Boots does not move up.
  Press("CardChoice[1]");
  EXPECT_EQ(cards(), (Ids{Signpost, 0, Boots}));
  Press("CardSendPlace[0]");
  EXPECT_EQ(cards(), (Ids{0, 0, Boots}));
  // Places 0 and 1 are both empty now. MilkCart goes to 0, although it was in 1 before.
  Press("CardChoice[1]");
  EXPECT_EQ(cards(), (Ids{MilkCart, 0, Boots}));
}

TEST_F(CardTradingTest, KeepsTheCardsIfTheyAreRefused) {
  LogIn();
  Give(Signpost, 3);
  // Starts as true, so the wait below can end only if the callback really reports false.
  bool wereSent = true;
  const auto config = std::make_shared<SelectCollectiblesForSendPanelConfig>();
  config->PlayerId = MyId();  // the server refuses a gift to oneself
  config->InitiallySelected = Signpost;
  config->OnContextLeft = [&](bool sent) { wereSent = sent; };
  Open(CollectiblesPanelType::SelectCollectiblesForSend, config);
  ASSERT_TRUE(FramesUntil([] { return IsShown("CardSendPlace[0]"); }));
  Press("act");
  ASSERT_TRUE(FramesUntil([&] { return !wereSent; }));
  EXPECT_EQ(Stack(), "Main");
  EXPECT_EQ(PlayerItemsExtensions::GetAmount(Signpost), 3);
}

TEST_F(CardTradingTest, SendsACardOnceThroughALostConnection) {
  LogIn();
  Give(Signpost, 4);
  const std::int64_t ann = AddReceiver();
  // Counts the copies in the server's world, which shows that the request was carried out even
  // while the client has no answer.
  const auto copies = [&] {
    std::int64_t own = 0;
    Server->WithWorld([&](Server::World& world) { own = world.Players[MyId()].Items[Signpost]; });
    return own;
  };
  // The server still handles the request, but its answer is held back. That leaves the client
  // unsure whether the card was sent.
  Server->Faults.NeverAnswer("logged/cards/sendrequesteditem");
  const Promise<> answer = SendRequest<Messages::CardsSendRequestedItemMessage>(Signpost, ann);
  ASSERT_TRUE(FramesUntil([&] { return copies() == 3; }));
  // Empties the recorded states, so that an earlier Refresh cannot satisfy the wait below.
  Phone->Shell.States.clear();
  Server->Faults.CutConnections();
  WaitForState("Refresh");
  // The promise is rejected although the card has left. The client learns the true amount through
  // the refresh, so callers must not take a rejection as proof that nothing was sent.
  EXPECT_TRUE(answer.IsRejected());
  EXPECT_EQ(copies(), 3);
  EXPECT_EQ(PlayerItemsExtensions::GetAmount(Signpost), 3);
  Server->WithWorld([&](Server::World& world) {
    // Exactly one gift has arrived, so the request was not repeated after the reconnection.
    EXPECT_EQ(std::ranges::count_if(Server::GiftsOf(world.Players[ann]),
                                    [](const auto& gift) { return gift.second.value("layout", "") == "ItemSent"; }),
              1);
  });
}

TEST_F(CardTradingTest, ATapIsNotMeantForARequestThatHasMovedUnderTheFinger) {
  LogIn();
  Application::AddContentFolder("tests/game/cards/content");
  // Forgetting the templates comes after adding the folder and before creating one, so that the
  // lookup takes the added content into account.
  Templates::Forget();
  Templates::Create("CardChannel", Canvas.Get());
  // Two copies are needed, since the last one is never offered and the send button would stay
  // hidden.
  Give(Signpost, 2);
  Open(PanelType::GuildChat, std::make_shared<GuildChatPanelConfig>(std::make_shared<CollectiblesChatConfig>()));
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // Asks whether a press on the first request's button would be accepted, without pressing it, so
  // one call does not disturb the next.
  const auto takesTapAfter = [this](double seconds) {
    Skip(seconds);
    Frame();
    return PointerSystem::TakesPress(OnScreen::Get("CardRequestSlot[0]/send"), {});
  };
  DeliverRequest(now, 5);
  EXPECT_TRUE(takesTapAfter(0.6));
  // A newer request shifts the rows. After 0.4 seconds a tap is still refused, and 0.2 seconds
  // later, at 0.6 in all, it is accepted. The button's pause therefore ends between these two
  // times.
  DeliverRequest(now + 1, 6);
  EXPECT_FALSE(takesTapAfter(0.4));
  EXPECT_TRUE(takesTapAfter(0.2));
}

// The server reports nothing when a limit ends.
TEST_F(CardTradingTest, LiftsTheLimitsAfterADay) {
  LogIn();
  Give(Signpost, 3);
  ASSERT_TRUE(IsAnswered(SendRequest<Messages::CardsSendRequestedItemMessage>(Signpost, AddReceiver())));
  ASSERT_TRUE(IsAnswered(SendRequest<Messages::CardsRequestItemMessage>(Inn)));
  Settle();
  // One of five sends is used up, and the single request for Inn blocks further ones.
  EXPECT_EQ(TradingLimits()->RemainingSendItemActions(), 4);
  EXPECT_FALSE(TradingLimits()->CanRequestItem());
  // A day plus two seconds of margin. The limits must lift by the client's own clock.
  Skip(86400 + 2);
  EXPECT_EQ(TradingLimits()->RemainingSendItemActions(), 5);
  EXPECT_TRUE(TradingLimits()->CanRequestItem());
}

}  // namespace
}  // namespace Zemlo
