/*
 * Sends the requests to open a chest and to end its exchange cooldown, and reports how they ended.
 * An opening reports through the strategy, which gets `onFinish` wrapped with the outcome, while
 * skipping a cooldown calls `onFinish` directly. Gems are not deducted in advance here, unlike in
 * ChestsLogic::OpenChest.
 */
#include "game/shop/chests/logic/ChestsNetworkModule.h"

#include "framework/core/FindService.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/ChestsDataProvider.h"

namespace Zemlo {

namespace {

// The result can be called even if `onFinish` is empty.
Done Finishing(const Finished& onFinish, bool isSuccess) {
  return [onFinish, isSuccess] {
    if (onFinish) onFinish(isSuccess);
  };
}

}  // namespace

void ChestsNetworkModule::OpenChest(std::int64_t chestId, std::int32_t amount, OpenType openType,
                                    const std::shared_ptr<IChestOpeningStrategy>& strategy, Finished onFinish) const {
  if (strategy) strategy->BeforeRequest(chestId);
  if (const auto result = ChestsDataProvider::ChestResult()) result->Clear();
  auto* client = FindService<INetworkClient>();
  if (client == nullptr) return;
  const Promise<ServerAnswer> answer = client->Send(Messages::PlayerOpenChestMessage(chestId, amount, openType));
  // The request has been sent by now. Without a strategy, nobody is told of its outcome.
  if (!strategy) return;
  answer.Then([=](ServerAnswer merged) { strategy->OnSuccess(chestId, merged, Finishing(onFinish, true)); });
  answer.Catch([=] { strategy->OnFail(chestId, Finishing(onFinish, false)); });
}

void ChestsNetworkModule::SkipChestCooldown(std::int64_t chestId, Finished onFinish) const {
  auto* client = FindService<INetworkClient>();
  if (client == nullptr) return;
  const Promise<ServerAnswer> answer = client->Send(Messages::CardsResetExchangeTimerMessage(chestId));
  answer.Then([=](ServerAnswer) { Finishing(onFinish, true)(); });
  answer.Catch(Finishing(onFinish, false));
}

}  // namespace Zemlo
