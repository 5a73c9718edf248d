/*
 * Plays one long evening against the test server, from the first login to a last look before bed,
 * and checks the player's state on the way. Every scene is a method that starts from what the
 * scene before it left behind, so the order in the test matters: the name, guild, energy and gems
 * carry over. All scenes share one phone, one server world and one simulated clock, which also
 * stamps the printed log. Most scenes follow the same pattern: remember a value, act, wait,
 * compare, and then tell the story.
 */
#include <chrono>
#include <cstdio>

#include "engine/base/Format.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/config/shop/StaticShops.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/flow/shop/ShopActions.h"
#include "game/flow/start/GameActions.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayerMessages.h"
#include "game/model/player/PlayersInfo.h"
#include "parts/core/gifts/GiftSelect.h"
#include "parts/core/gifts/Gifts.h"
#include "server/game/World.h"
#include "tests/game/flow/GameFixture.h"

namespace Zemlo {
namespace {

// An end-to-end play session that prints a first-person log.
struct EveningThreads : GameTest {
  static constexpr double Hour = 3600;

  // The tunnel scene stops the server and starts it again, and the player must find the same
  // account, gems and guild afterwards.
  EveningThreads() : GameTest(true) { KeepWorldAcrossRestarts(); }

  template <class... TArgs>
  void Narrate(std::string_view text, const TArgs&... args) const {
    // The remainder of a day is the time since midnight UTC, so 66600 seconds print as 18:30.
    const std::chrono::hh_mm_ss time(std::chrono::seconds(Clock->GetUnixTimeSeconds() % 86400));
    std::printf("%02d:%02d  %s\n", int(time.hours().count()), int(time.minutes().count()),
                Format(text, args...).c_str());
    // Flushed line by line, so that the log is complete up to the point where a run breaks off.
    std::fflush(stdout);
  }

  void Later(int minutes) { Skip(60 * minutes); }
  void WaitUntilBack() {
    WaitForState("Refresh");
    // Emptying the recorded states keeps this Refresh from being taken for the next one.
    Phone->Shell.States.clear();
  }

  // Looked up on each call instead of being kept, because a new login can bring a new model.
  const Player& Me() const { return *Live().Player; }
  std::string Purse() const { return Format("{0} energy, {1} gems", Me().Energy.Value(), Me().Gems.Value()); }

  void ComeIn() {
    // Integer division rounds down to midnight: 1,800,000,000 becomes 1,799,971,200, and adding
    // 18.5 hours gives 1,800,037,800. This comes before the first Narrate, so that the log starts
    // at 18:30.
    Clock->SetUnixTime(1'800'000'000 / 86400 * 86400 + 18 * 3600 + 30 * 60);
    Narrate("I start the game for the first time.");
    LogIn();
    // Resets the claim on the server's side, so that the next scene has a daily reward to collect.
    Server->WithWorld([&](Server::World& world) { world.Players[MyId()].DailyTaken = 0; });
    Narrate("I am in, as a guest. They call me {0} and gave me {1}.", Me().Name.Value(), Purse());
    ASSERT_TRUE(Succeeds([&](Finished onFinished) { Play().PlayerActions->ChangePlayerName("Annabel", onFinished); }));
    Narrate("My name is {0} now.", Me().Name.Value());
    Narrate("My guild is {0}, {1} players.", MyGuild()->Name.Value(), MyGuild()->MembersCount());
  }

  void CollectWhatIsThere() {
    const std::int64_t gems = Me().Gems.Value();
    ASSERT_TRUE(Succeeds([&](Finished onFinished) { Play().PlayerActions->ClaimDailyRewards(onFinished); }));
    // The second claim on the same day has to be refused.
    EXPECT_FALSE(Succeeds([&](Finished onFinished) { Play().PlayerActions->ClaimDailyRewards(onFinished); }));
    Narrate("Today's reward is mine, once. Now I have {0}.", Purse());
    for (const auto& letter : Live().PlayerMessages->GetMessages()) {
      // Letters without a reward, or with one already taken, have nothing to claim and would make
      // the assertion below fail.
      if (!letter->Reward || letter->IsTaken()) continue;
      // Copied before the claim, so that the log line does not depend on what the claim does to
      // the letter.
      const std::string title = letter->Title.Value();
      ASSERT_TRUE(
          Succeeds([&](Finished onFinished) { Play().PlayerActions->ClaimMessageRewards(letter->Id, onFinished); }));
      Narrate("A letter, \"{0}\", had something in it: {1}.", title, Purse());
    }
    EXPECT_GT(Me().Gems.Value(), gems);
  }

  void Talk() {
    const auto sent = Play().ChatActions->SendGuildChat("Hello everybody! Where do you need me?", nullptr);
    // The promise must have settled before its result is read with Get.
    ASSERT_TRUE(FramesUntil([&] { return !sent.IsPending(); }));
    EXPECT_EQ(sent.Get(), ChatMessageStatus::Ok);
    Narrate("I say hello to the guild.");
    const std::int64_t before = Clock->GetUnixTimeSeconds();
    std::shared_ptr<ChatEntry> answer;
    ASSERT_TRUE(FramesUntil([&] {
      Pass(0.01);  // bots reply after a delay
      answer = Live().Chat->GetLastMessage([&](const ChatEntry& entry) {
        // Skips the player's own greeting and anything stamped no later than the second in which
        // the wait began, so older guild chat does not pass for an answer.
        return entry.SenderId.Value() != Me().GetId() && entry.TimestampSeconds > before;
      });
      return answer != nullptr;
    }));
    Narrate("{0}: \"{1}\"", Play().PlayersCache->GetPlayerName(answer->SenderId.Value()), answer->Message.Value());
  }

  // The highest multiplier allowed by the current energy.
  std::int32_t HighestMultiplier() const {
    // Starting at 1 gives a valid multiplier even when the energy is below every requirement. The
    // loop keeps the maximum, so the order of the choices does not matter: with 50 energy and
    // choices of 2 from 20 energy and 5 from 100, the result is 2.
    std::int32_t highest = 1;
    for (const auto& choice :
         Phone->Game.DataProvider->StaticData->GameSettings->RollMultiplierReqEnergy.Value()->Value()) {
      if (choice->RequiredEnergy <= Me().Energy.Value()) highest = std::max(highest, choice->Multiplier);
    }
    return highest;
  }

  void RollOnce(std::int32_t multiplier, RollSlotType luck = RollSlotType::None) {
    const auto battle = MyBattle();
    ASSERT_NE(battle, nullptr);
    // Lines are counted from 0, so the newest of three lines has index 2.
    const Logic::BattleActions::Roll roll{
        .Multiplier = multiplier, .Line = battle->LinesCount.Value() - 1, .BattleId = battle->Id, .ForcedMove = luck};
    ASSERT_TRUE(Succeeds([&](Finished onFinished) {
      // The return value tells whether the client accepted the roll at all; the outcome arrives
      // later through Yes or No. Both have to be good.
      ASSERT_TRUE(Play().BattleActions->BattleRollDices(roll, Yes(onFinished), No(onFinished)));
    }));
  }
  std::int64_t MyPoints() const { return MyBattle()->GetActions<BattleActions>()->GetMyScore(Me().GetId()).Champion; }

  std::string WhatTheDiceGave() const {
    // Reads the latest move from the live model, so this describes a roll only until the next one
    // is made.
    const BattleMove& move = *Live().BattleMove;
    const std::int64_t amount = move.Amount.Value();
    switch (move.Type.Value()) {
      case RollSlotType::Attack:
        return Format("{0} points", amount);
      case RollSlotType::Crit:
        return Format("a critical hit, {0} points", amount);
      case RollSlotType::Energy:
        return Format("{0} energy", amount);
      case RollSlotType::Xp:
      case RollSlotType::BigXp:
        return Format("{0} experience", amount);
      case RollSlotType::Shield:
        return "a shield";
      case RollSlotType::Gift:
        return "a gift for somebody";
      default:
        return "nothing";
    }
  }

  void Roll(int times) {
    for (; times > 0; --times) {
      ASSERT_NO_FATAL_FAILURE(RollOnce(1));
      std::string dice;
      // Each name brings its own trailing space, which is why the format below has none before the
      // dash.
      for (RollSlotType slot : Live().BattleMove->Slots->Value()) dice += std::string(NameOf(slot)) + " ";
      Narrate("I roll. {0}- {1}.", dice, WhatTheDiceGave());
      Later(1);
    }
    Narrate("I made {0} points for us on the last line.", MyPoints());
  }

  void RollUntilTired() {
    const std::int64_t points = MyPoints();
    int rolls = 0, gifts = 0;
    // One roll is made even if the energy is already at 40 or below, because the points check
    // after the loop needs a scoring roll.
    for (; rolls == 0 || Me().Energy.Value() > 40; ++rolls) {
      // Force attacks on the first roll and after 50, so that points are scored and the loop ends.
      const bool isSure = rolls == 0 || rolls > 50;
      // The multiplier is worked out anew for each roll, since the energy it depends on keeps
      // changing.
      ASSERT_NO_FATAL_FAILURE(RollOnce(HighestMultiplier(), isSure ? RollSlotType::Attack : RollSlotType::None));
      if (!Live().GiftSelect || Live().GiftSelect->Value().empty()) continue;
      ++gifts;
      EXPECT_TRUE(Play().GuildActions->SendBattleGift(1));
      EXPECT_TRUE(Live().GiftSelect->Value().empty()) << "the selection is cleared immediately";
      // Lets the gift request finish before the next roll.
      Settle();
    }
    EXPECT_GT(MyPoints(), points);
    // One minute for ten full rolls: 37 rolls take 3 minutes, and fewer than ten take none.
    Later(rolls / 10);
    Narrate("{0} rolls later I have {1} points, am on level {2}. Gifts given away: {3}. {4}.", rolls, MyPoints(),
            Me().Level.Value(), gifts, Purse());
  }

  void Shop() {
    const std::int64_t energy = Me().Energy.Value();
    const std::int64_t promised = Phone->Game.DataProvider->StaticData->StaticShops->Get(1)->Rewards->Energy.Value();
    // With a promise of 0 the exact comparison below would hold even if the purchase delivered
    // nothing.
    EXPECT_GT(promised, 0);
    ASSERT_TRUE(Succeeds([&](Finished onFinished) { Play().ShopActions->BuyShopProduct(1, onFinished); }));
    EXPECT_EQ(Me().Energy.Value(), energy + promised);
    EXPECT_TRUE(Succeeds([&](Finished onFinished) { Play().ShopActions->BuyFreeOffer(110, onFinished); }));
    // The offer is free once, so taking it again right away must fail.
    EXPECT_FALSE(Succeeds([&](Finished onFinished) { Play().ShopActions->BuyFreeOffer(110, onFinished); }));
    Narrate("In the shop I buy a sip of energy and take what is free today. {0}.", Purse());
  }

  void HaveDinner() {
    Narrate("Dinner. The phone goes into the pocket.");
    const auto battle = MyBattle();
    const std::int32_t lines = battle->FinishedLinesCount.Value();
    const std::int64_t energy = Me().Energy.Value();
    Phone->Application->NotifyApplicationPaused(true);
    Skip(1.5 * Hour);
    Phone->Application->NotifyApplicationPaused(false);
    WaitUntilBack();
    // Energy has to grow while the game is paused, and the client must know of it after the
    // refresh.
    EXPECT_GT(Me().Energy.Value(), energy);
    Narrate("Back. Meanwhile I got {0} energy.", Me().Energy.Value() - energy);
    const std::int32_t decided = battle->FinishedLinesCount.Value() - lines;
    // Whether a line ends during dinner depends on the battle, so this is only told and not
    // checked.
    if (decided > 0) Narrate("{0} of our lines ended without me.", decided);
  }

  void RideThroughTheTunnel() {
    Later(15);
    // Finishes open requests first, so that the gems noted next are final and the purchase is what
    // meets the missing server.
    Settle();
    const std::int64_t gems = Me().Gems.Value();
    Narrate("The tram goes through the tunnel: no network.");
    StopServer();
    EXPECT_FALSE(Succeeds([&](Finished onFinished) { Play().ShopActions->BuyShopProduct(1, onFinished); }));
    Narrate("I tried to buy something. It says that this did not work.");
    Skip(90);
    StartServer();
    WaitUntilBack();
    // The failed purchase must not cost anything, neither at once nor after the reconnection.
    EXPECT_EQ(Me().Gems.Value(), gems);
    Narrate("Daylight. The game goes on where it was, and I paid nothing: {0}.", Purse());
  }

  void ChangeGuild() {
    Later(25);
    const std::int64_t next = AnotherGuild();
    const std::string old = MyGuild()->Name.Value();
    ASSERT_TRUE(Succeeds([&](Finished onFinished) { Play().GuildActions->JoinGuild(next, {}, false, onFinished); }));
    // Joining makes the client refresh, and the new guild is read only after that.
    WaitUntilBack();
    EXPECT_NE(MyGuild()->Name.Value(), old);
    Narrate("I leave {0}. {1} took me in at once.", old, MyGuild()->Name.Value());
  }

  void SayGoodNight() {
    Phone->Game.LocalData->PreferredLanguage->Set("pl");
    // Translated right after the setting has changed, with no new login in between.
    Narrate("My cousin wants to see it in Polish: \"{0}\".",
            Phone->Game.DataProvider->StaticData->ClientStrings->Translate("T_NOW"));
    // These are copies, because they must outlive the session that ends below and be compared with
    // the next one.
    const std::string guild = MyGuild()->Name.Value();
    const std::int64_t gems = Me().Gems.Value();
    const std::int64_t me = Me().GetId();
    EndGame();
    Narrate("Good night.");
    Clock->Step(60);
    LogIn();
    // The id is compared first: a fresh guest account would make the other comparisons
    // meaningless.
    EXPECT_EQ(Me().GetId(), me);
    EXPECT_EQ(Me().Gems.Value(), gems);
    EXPECT_EQ(MyGuild()->Name.Value(), guild);
    Narrate("One last look. All is where I left it: {0}.", Purse());
  }
};

TEST_F(EveningThreads, PlaysAFullSession) {
  for (auto scene : {&EveningThreads::ComeIn, &EveningThreads::CollectWhatIsThere, &EveningThreads::Talk}) {
    // A fatal assertion only leaves the method it stands in. The wrapper ends the whole test as
    // well, so that no scene runs on the remains of a failed one.
    ASSERT_NO_FATAL_FAILURE((this->*scene)());
  }
  // Roll takes an argument and therefore cannot stand in the lists of scenes.
  ASSERT_NO_FATAL_FAILURE(Roll(4));
  for (auto scene : {&EveningThreads::Shop, &EveningThreads::RollUntilTired, &EveningThreads::HaveDinner,
                     &EveningThreads::RideThroughTheTunnel}) {
    ASSERT_NO_FATAL_FAILURE((this->*scene)());
  }
  ASSERT_NO_FATAL_FAILURE(Roll(2));
  ASSERT_NO_FATAL_FAILURE(ChangeGuild());
  ASSERT_NO_FATAL_FAILURE(SayGoodNight());
}

}  // namespace
}  // namespace Zemlo
