/*
 * Tests the gifts panel, its badge among the home icons, the panel for sending a gift and the type
 * check of message slots. ShowGifts replaces the client's gifts with pushed JSON, whereas the
 * tests that collect a gift let the server create it through ServerCommand. Server->Faults makes
 * chosen requests fail, and the tests then compare the number of requests with what the player
 * sees. BattleForPoints lets a test choose the battle that receives attack points.
 */
#include <algorithm>
#include <chrono>

#include "engine/template/Templates.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/home/gifts/GiftCollectingStrategy.h"
#include "game/home/gifts/slots/GiftSlot.h"
#include "game/model/player/PlayerMessages.h"
#include "parts/core/gifts/Gifts.h"
#include "tests/game/home/HomeFixture.h"

namespace Zemlo {
namespace {

class BattleForPoints : public HomeBattleLogic {
 public:
  std::optional<std::int64_t> GetBattleToUseAttackPoints() override { return BattleId; }
  // While this is empty, an attempt to use attack points only raises an alert.
  std::optional<std::int64_t> BattleId;
};

class GiftsPanelTest : public HomeTest {
 protected:
  GiftsPanelTest() {
    IsDeveloper = true;
    UseBlankPanel(PanelType::Main, {"_isFullScreen", "_canBackToThisPanel"});
  }
  void OnSceneCreated(SceneObject& canvas) override {
    HomeTest::OnSceneCreated(canvas);
    Templates::Create("ItemViews", &canvas);
    Templates::Create("IdentityServices", &canvas);
    // The base class has just registered its own Logic. Points takes its place, so changes to
    // Logic have no effect on the service in these tests.
    Phone->Core->RemoveService<IBattleLogic>();
    Phone->Core->AddService<IBattleLogic>(Points);
  }
  // Replaces the gifts of the first login.
  void ShowGifts(const std::string& gifts) {
    // GiftIds returns a copy of the keys, so removing gifts does not disturb the loop.
    for (const std::int64_t id : GiftIds()) Live().Gifts->RemoveKey(id);
    Push(R"({"gifts":{)" + gifts + "}}");
    // Later calls change the gifts under the open panel, which then has two frames to follow.
    if (!PanelsManager::IsPanelShowed(PanelType::Gifts)) Open(PanelType::Gifts);
    Frame();
    Frame();
  }
  std::vector<std::int64_t> GiftIds() const {
    std::vector<std::int64_t> ids;
    for (const auto& [id, gift] : Live().Gifts->Value()) ids.push_back(id);
    return ids;
  }

  std::shared_ptr<BattleForPoints> Points = std::make_shared<BattleForPoints>();
};

TEST_F(GiftsPanelTest, EachGiftGetsTheLookOfItsKind) {
  LogIn();
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  ShowGifts(Filled(R"("1":{"ts":$,"expts":$,"layout":"Normal","type":"Energy","cnt":5},
                      "2":{"ts":$,"expts":$,"layout":"Facebook","type":"Gems","cnt":3},
                      "3":{"ts":$,"expts":0,"layout":"XpLost","type":"XpLost","cnt":50,"sender":-1})",
                   {now, now + 20 * 3600, now - 60, now + 48 * 3600, now - 120}));
  EXPECT_TRUE(IsShown("GiftSlotPresent/expiry/pill"));
  EXPECT_TRUE(IsShown("GiftSlotPresent/collect"));
  EXPECT_FALSE(IsShown("GiftSlotFriend/expiry/pill")) << "it lasts more than a day";
  EXPECT_FALSE(IsShown("GiftSlotLoss/expiry/pill")) << "it never expires";
  // The push holds a count of 50 and the sender -1; the slot itself adds the minus sign and
  // chooses the sender's text.
  EXPECT_EQ(TextAt("GiftSlotLoss/first/amount"), "-50");
  EXPECT_EQ(TextAt("GiftSlotLoss/sender"), Translated("T_DUMMY"));
  EXPECT_FALSE(IsShown("GiftSlotLoss/buttons/collect"));

  // The first gift reaches its end after these 20 hours and must vanish without a push; the second
  // has 28 hours left.
  Skip(20 * 3600);
  Frame();
  EXPECT_FALSE(IsShown("GiftSlotPresent"));
  EXPECT_TRUE(IsShown("GiftSlotFriend"));

  ShowGifts("");
  // Either view is accepted for a panel without gifts.
  EXPECT_TRUE(IsShown("Gifts/empty") || IsShown("Gifts/offer"));
}

TEST_F(GiftsPanelTest, AGiftIsCollectedOnceAndComesBackAfterAFailure) {
  LogIn();
  ShowGifts("");
  ServerCommand("gift friend");
  ASSERT_TRUE(FramesUntil([] { return IsShown("GiftSlotFriend"); }));
  const std::int64_t gems = Live().Player->Gems.Value();

  // The faults must be set before the press, since they apply to the request that it sends.
  Server->Faults.Refuse("player/collectgift", "closed");
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the next line
  Press("GiftSlotFriend/collect");
  // The first request is still unanswered, so this press must not send another.
  Press("GiftSlotFriend/collect");
  Settle();
  EXPECT_EQ(CountRequests("player/collectgift"), 1);
  ASSERT_TRUE(FramesUntil([] { return IsShown("GiftSlotFriend"); }));

  Server->Faults.Clear();
  Frame();
  Frame();
  Press("GiftSlotFriend/collect");
  Settle();
  EXPECT_FALSE(IsShown("GiftSlotFriend"));
  // The count includes the refused request, while the five gems are added just once.
  EXPECT_EQ(CountRequests("player/collectgift"), 2);
  EXPECT_EQ(Live().Player->Gems.Value(), gems + 5);
}

TEST_F(GiftsPanelTest, AttackPointsGoToTheBattleThatThePlayerConfirms) {
  LogIn();
  ShowGifts("");
  ServerCommand("gift points");
  ASSERT_TRUE(FramesUntil([] { return IsShown("GiftSlotPresent/use"); }));
  Press("GiftSlotPresent/use");
  EXPECT_EQ(Alert(), Translated("T_THERE_MUST_BE_ACTIVE_BATTLE"));
  EXPECT_EQ(Stack(), "Main Gifts");

  // With a battle to choose, the same button opens the confirmation instead of the alert.
  Points->BattleId = MyBattle()->Id;
  Press("GiftSlotPresent/use");
  WaitForPanel(PanelType::UseAttackPointsPanel);
  EXPECT_EQ(TextAt("left/name"), MyBattle()->Actions()->GetTeam1Name());
  EXPECT_EQ(TextAt("versus/points"), "+500");
  // Opening the confirmation must not use up the gift; the request goes out after the second
  // press.
  EXPECT_EQ(CountRequests("player/collectgift"), 0);
  Press("UseAttackPointsPanel/use");
  Settle();
  EXPECT_EQ(CountRequests("player/collectgift"), 1);
  EXPECT_FALSE(IsShown("GiftSlotPresent"));
}

TEST_F(GiftsPanelTest, TheBadgeMarksNewsBeforeItCounts) {
  LogIn();
  SceneObject& icons = Templates::Create("HomeIconsLeft", &Panels().Host());
  icons.SetActive(true);
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  ShowGifts(Filled(R"("1":{"ts":$,"expts":0,"layout":"Normal","type":"Energy","cnt":5},
                      "2":{"ts":$,"expts":0,"layout":"Normal","type":"Energy","cnt":5})",
                   {now, now - 5}));
  EXPECT_TRUE(IsShown("gifts/news/attention"));
  PressBack();
  // Closing the panel saves the time of the newest gift, so neither gift counts as news any longer
  // and the badge changes to the number 2.
  EXPECT_EQ(Phone->Game.LocalData->GiftsLastSeenTs->Get(), now);
  Frame();
  EXPECT_FALSE(IsShown("gifts/news/attention"));
  EXPECT_EQ(TextAt("gifts/news/counter"), "2");
  // Its time, now - 9, lies before the saved one, so it is no news by age; only its end within an
  // hour can bring the mark back.
  Push(Filled(R"({"gifts":{"3":{"ts":$,"expts":$,"layout":"Normal","type":"Xp","cnt":5}}})", {now - 9, now + 3600}));
  EXPECT_TRUE(IsShown("gifts/news/attention")) << "it expires soon";
}

TEST_F(GiftsPanelTest, AStrategyAsksForTheGiftsAgainAfterAFailure) {
  LogIn();
  ServerCommand("gift friend");
  const std::vector<std::int64_t> ids = GiftIds();
  Server->Faults.Refuse("player/collectgift", "closed");
  bool hasFailed = false;
  Play().GuildActions->CollectGifts(ids, GiftCollectingStrategy::Default(), {}, [&] { hasFailed = true; });
  // The gifts leave the list at once, before the server has answered.
  EXPECT_TRUE(GiftIds().empty());
  ASSERT_TRUE(FramesUntil([&] { return hasFailed; }));
  EXPECT_EQ(CountRequests("player/getgifts"), 1);
  // The gifts come back with the server's answer, and their order does not matter.
  EXPECT_TRUE(std::ranges::is_permutation(GiftIds(), ids));
}

TEST_F(GiftsPanelTest, OneOfTheOfferedGiftsIsSent) {
  LogIn();
  // Two gifts are offered, so the third card must stay hidden. The name for player 7 comes from
  // the "pinfo" part of the same message.
  const char* offer = R"({"giftselect":[{"t":"Energy","v":20,"pl":7},{"t":"Gems","v":4,"pl":8}],
                          "pinfo":{"7":{"name":"Ann"}}})";
  Push(offer);
  Open(PanelType::Battle);
  Open(PanelType::GiftSend);
  EXPECT_TRUE(IsShown("GiftSend/two/card"));
  EXPECT_FALSE(IsShown("GiftSend/three/card")) << "there is nothing to send";
  EXPECT_EQ(TextAt("GiftSend/one/amount"), "20");
  EXPECT_EQ(TextAt("GiftSend/one/name"), "Ann");

  const auto send = [&] {
    // The requests are not cleared between the two calls, so the wait below compares with the
    // count from before the presses.
    const int before = CountRequests("battle/sendgift");
    Press("GiftSend/two/card");
    // A second card is pressed right after the first, yet only one gift may be sent.
    Press("GiftSend/one/card");
    // Waits at most 60 frames of 0.05 seconds, which is 3 seconds.
    for (int frame = 0; frame < 60 && CountRequests("battle/sendgift") == before; ++frame) Frame(0.05);
    Settle();
    FinishAnimations();
  };
  Server->Faults.AnswerWith("battle/sendgift", {{"giftselect", Server::Json::array()}});
  send();
  EXPECT_EQ(Stack(), "Main Battle");
  // The first answer carried an empty list, so the offer has to be pushed again before the panel
  // can show it.
  Push(offer);
  Open(PanelType::GiftSend);
  Server->Faults.Refuse("battle/sendgift", "sent");
  send();
  EXPECT_EQ(Stack(), "Main Battle") << "it has been sent on another device";
  // Four presses in two rounds have led to one request each round.
  EXPECT_EQ(CountRequests("battle/sendgift"), 2);
}

TEST(GiftSlotsTest, ASlotForMessagesRefusesGifts) {
  const MessageSlotTypeValidation messages;
  const PlayerMessage message;
  const Gift gift;
  EXPECT_TRUE(messages.IsValid(&message));
  EXPECT_FALSE(messages.IsValid(&gift));
  EXPECT_FALSE(messages.IsValid(nullptr));
}

}  // namespace
}  // namespace Zemlo
