/*
 * Checks that a request's callback receives the update number of its own answer, even if a later
 * message is merged in the same frame. Four kinds of request go through the same steps: the server
 * is told not to answer, the request is sent, and the test pushes the answer itself, joined with
 * an unrelated change.
 */
#include "engine/base/Format.h"
#include "framework/net/DataParser.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/shop/ShopActions.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "tests/game/flow/GameFixture.h"

namespace Zemlo {
namespace {

using ServerAnswerTest = GameTest;

// Notes the update number that the strategy is given, then calls onSuccess to hand control back.
// The number is compared with the callback's at the end of the test.
struct RecordingStrategy : GuildActions::IGiftCollectingStrategy {
  void BeforeRequest(const GiftConfig&) override {}
  void OnSuccess(const GiftConfig&, ServerAnswer answer, Done onSuccess) override {
    UpdateNumber = answer.UpdateNumber();
    onSuccess();
  }
  void OnFail(const GiftConfig&, Done) override {}

  std::int32_t UpdateNumber = 0;
};

TEST_F(ServerAnswerTest, CallbacksGetTheirOwnUpdateNumberWhenAPushArrivesInTheSameFrame) {
  LogIn();
  const auto strategy = std::make_shared<RecordingStrategy>();
  // Lines are counted from zero, so the last one is the count minus one.
  const Logic::BattleActions::Roll roll{.Line = MyBattle()->LinesCount.Value() - 1, .BattleId = MyBattle()->Id};
  const std::pair<std::string, std::function<void(Answered)>> actions[] = {
      {"logged/battle/move", [&](Answered onAnswer) { Play().BattleActions->BattleRollDices(roll, onAnswer, {}); }},
      {"logged/player/shopbuy",
       [&](Answered onAnswer) {
         // Copies onAnswer, since this callback runs after the enclosing function has returned. An
         // outcome without an answer would throw in value().
         Play().ShopActions->BuyShopProduct(1, [=](RequestOutcome outcome) { onAnswer(outcome.Answer.value()); });
       }},
      {"logged/player/console", [&](Answered onAnswer) { Play().ShopActions->FakeBuyOffer(101).Then(onAnswer); }},
      {"logged/player/collectgift",
       [&](Answered onAnswer) { Play().GuildActions->CollectGifts({1}, strategy, onAnswer, {}); }}};

  std::int32_t received = 0;
  int amount = 1000;
  for (const auto& [task, action] : actions) {
    SCOPED_TRACE(task);
    received = 0;
    // Must come before the request; otherwise the server's real answer could compete with the
    // pushed one.
    Server->Faults.NeverAnswer(task);
    action([&](ServerAnswer answer) {
      received = answer.UpdateNumber();
      EXPECT_GT(Live().UpdateNumber(), received) << "the push is merged before the callback runs";
      EXPECT_EQ(Live().BattleMove->UpdateNumber(), received);
    });
    const std::int32_t requestId = NoOpMessage().Id - 1;  // ids are consecutive
    // The first part answers the request and the second changes the gems. The model's number
    // therefore moves past the answer's, while BattleMove keeps the answer's number. The amount
    // grows from 1001 to 1004, so no round repeats earlier values.
    Push(Format(R"({{"req_id":{0},"move":{{"val":{1},"slots":["Xp","Xp","Xp"]}}}}{2}{{"player":{{"gems":{1}}}}})",
                requestId, ++amount, DataParser::SEPARATOR));
    // Still zero if the callback did not run during the push, in which case its checks would have
    // been skipped silently.
    EXPECT_NE(received, 0);
  }
  // Collecting gifts is the last action, so received still holds the number from that round.
  EXPECT_EQ(strategy->UpdateNumber, received);
}

}  // namespace
}  // namespace Zemlo
