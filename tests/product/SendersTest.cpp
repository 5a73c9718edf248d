/*
 * Checks that senders of requests report failure to their caller when there is no network client,
 * instead of leaving it waiting. The table wraps each sender in a function with the same
 * completion callback, and Report adapts those that return a promise. The client is removed only
 * after the login, which needs it, and no frame runs between a call and its check, so the answer
 * has to come at once.
 */
#include "engine/scene/SceneObject.h"
#include "framework/core/InputBlock.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/lottery/logic/LotteryEventLogic.h"
#include "game/flow/player/PlayerActions.h"
#include "game/guilds/academies/AcademiesLogic.h"
#include "game/guilds/players_browser/PlayerSearch.h"
#include "game/model/Root.h"
#include "game/shell/heroes/SkinsLogic.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Throws while it is being constructed, so SendRequest has to turn the exception into a rejected
// promise.
struct UnbuildableMessage : LoggedMessage {
  UnbuildableMessage() : LoggedMessage("unbuildable") { throw std::runtime_error("a parameter is missing"); }
};

void Report(const Promise<>& answer, const Finished& onFinished) {
  answer.Then(Yes(onFinished));
  answer.Catch(No(onFinished));
}

TEST_F(ShellTest, EverySenderReportsThatNothingWasSent) {
  LogIn();
  const auto& lottery = SceneObject::Create("lottery").AddComponent<LotteryEventLogic>();
  const auto onUnbuildable = SendRequest<UnbuildableMessage>();
  EXPECT_TRUE(onUnbuildable.IsRejected());
  const struct {
    const char* What;
    std::function<void(Finished)> Send;
  } senders[] = {
      {"name", [&](Finished onFinished) { Play().PlayerActions->ChangePlayerName("Ann", onFinished); }},
      {"academies", [](Finished onFinished) { AcademiesLogic::Instance().AcademiesSearch("", "", onFinished); }},
      {"players", [](Finished onFinished) { PlayersBrowserController::Instance().SearchPlayers("Ann", onFinished); }},
      {"chest",
       [](Finished onFinished) {
         ChestsLogic::OpenChest(1, 1, ChestsLogic::OpenType::Keys, ChestOpeningStrategy::Default(), onFinished);
       }},
      {"lottery", [&](Finished onFinished) { Report(lottery.ReloadLotteryOffers(), onFinished); }},
      {"hit-three", [](Finished onFinished) { Report(HitThreeLogic::UpdateHitThreeEventRanking(1), onFinished); }},
      {"frame", [](Finished onFinished) { Report(SkinsLogic::ChangeFrame(7), onFinished); }},
  };
  Phone->Core->RemoveService<INetworkClient>();
  for (const auto& sender : senders) {
    // Collecting the outcomes as text also counts them: no callback leaves it empty, and two would
    // give "failedfailed".
    std::string outcomes;
    sender.Send([&](bool isSuccess) { outcomes += isSuccess ? "sent" : "failed"; });
    EXPECT_EQ(outcomes, "failed") << sender.What;
  }
  EXPECT_EQ(SkinsLogic::GetFrameId(MyId()), 0) << "the earlier choice is back";
  // A sender that blocked the input and failed without releasing it would show up in the check
  // below.
  AcademiesLogic::Instance().Accept({});
  EXPECT_FALSE(InputBlock::IsAnyActive());
}

}  // namespace
}  // namespace Zemlo
