/*
 * Sends the quest requests through the network client and turns each result into one callback. The
 * three methods build their message and share one helper, which reports success as an outcome
 * holding the answer and failure as an empty one.
 */
#include "game/events/quests/logic/QuestsNetworkModule.h"

#include "framework/core/FindService.h"

namespace Zemlo {

namespace {

// Without a client, onSettled runs at once, before the caller gets control back, so callers must
// be ready for that.
template <class TMessage>
void SendQuestsMessage(TMessage message, const Settled& onSettled) {
  auto* client = FindService<INetworkClient>();
  if (client == nullptr) {
    onSettled({});
    return;
  }
  const Promise<ServerAnswer> answer = client->Send(std::move(message));
  answer.Then([onSettled](ServerAnswer merged) { onSettled({merged}); });
  answer.Catch([onSettled] { onSettled({}); });
}

}  // namespace

void QuestsNetworkModule::GetQuests(Done onFinished) const {
  // The outcome is dropped here: onFinished runs on success only, and a failure stays silent.
  SendQuestsMessage(Messages::QuestsGetQuestsMessage(), [onFinished](RequestOutcome outcome) {
    if (outcome && onFinished) onFinished();
  });
}

void QuestsNetworkModule::CollectQuest(std::uint64_t questId, std::uint64_t groupId, Settled onSettled) const {
  if (questId != 0) SendQuestsMessage(Messages::QuestsCollectMessage(questId, groupId), onSettled);
}

void QuestsNetworkModule::CollectQuestGroup(std::uint64_t groupId, std::optional<std::int32_t> milestoneNo,
                                            Settled onSettled) const {
  if (groupId != 0) SendQuestsMessage(Messages::QuestsCollectGroupMessage(groupId, milestoneNo), onSettled);
}

}  // namespace Zemlo
