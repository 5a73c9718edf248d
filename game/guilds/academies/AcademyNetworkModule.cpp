#include "game/guilds/academies/AcademyNetworkModule.h"

namespace Zemlo {

ConfirmAcademyMessage::ConfirmAcademyMessage(float status) : LoggedMessage("guild/academyconfim") {
  Add("accept", std::clamp(status, 0.f, 1.f));
}

AcademySearchMessage::AcademySearchMessage(const std::string& name, const std::string& country)
    : GuildSearchMessage(name, country) {
  Add("for_academy", 1);
}

namespace {

template <class TMessage>
void SendAcademyMessage(TMessage message, Finished onFinish = {}) {
  auto* client = FindService<INetworkClient>();
  if (client == nullptr) return;
  const Promise<ServerAnswer> answer =
      client->Send(std::shared_ptr<NetworkMessage>(std::make_shared<TMessage>(std::move(message))));
  if (!onFinish) return;
  answer.Then([onFinish] { onFinish(true); });
  answer.Catch([onFinish] { onFinish(false); });
}

Finished OnSuccess(Done onFinish) {
  return [onFinish = std::move(onFinish)](bool isSuccess) {
    if (isSuccess && onFinish) onFinish();
  };
}

}  // namespace

void AcademyNetworkModule::SendAcademyRequest(std::int64_t guildId) const {
  SendAcademyMessage(AcademyRequestMessage(guildId));
}

void AcademyNetworkModule::Confirm(float status, Done onFinish) const {
  SendAcademyMessage(ConfirmAcademyMessage(status), OnSuccess(std::move(onFinish)));
}

void AcademyNetworkModule::Remove(std::int64_t guildId, Done onFinish) const {
  SendAcademyMessage(RemoveAcademyMessage(guildId), OnSuccess(std::move(onFinish)));
}

void AcademyNetworkModule::Search(const std::string& name, const std::string& country, Finished onFinish) const {
  SendAcademyMessage(AcademySearchMessage(name, country), std::move(onFinish));
}

}  // namespace Zemlo
