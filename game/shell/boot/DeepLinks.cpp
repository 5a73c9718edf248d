#include "game/shell/boot/DeepLinks.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "game/flow/EventData.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/SocialActions.h"
#include "game/model/Root.h"
#include "services/platform/IAppLinks.h"

namespace Zemlo {

void DeepLinks::Add(std::string_view source, const std::string& link) {
  if (link.empty()) return;
  if (std::ranges::count(_linksToSend, link) == 0) _linksToSend.push_back(link);
  Services::Log()->Info(Format("added deep link (from {0}): {1}", source, LinkForLog(link)));
  SendDeepLinks();
}

void DeepLinks::SetLoggedIn(bool loggedIn) {
  _loggedIn = loggedIn;
  if (loggedIn) SendDeepLinks();
}

bool DeepLinks::CanSend() const {
  if (Live().IsGameClosed()) return false;
  const Game* game = Game::Instance();
  return _loggedIn && game && !game->IsAnyTutorialActive();
}

// One request runs at a time, so that no link is sent twice.
void DeepLinks::SendDeepLinks() {
  if (_isSending) {
    _isSendDue = true;
    return;
  }
  if (!CanSend()) return;
  const std::int64_t player = MyPlayerId();
  std::erase_if(_linksToSend, [&](const std::string& link) { return _redeemedLinks.contains({player, link}); });
  if (_linksToSend.empty()) return;
  _isSending = true;
  const auto onAnswer = [self = Ref(this), player, links = _linksToSend](bool isSuccess) {
    if (!self) return;
    self->_isSending = false;
    if (isSuccess) self->OnAnswered(player, links);
    if (std::exchange(self->_isSendDue, false)) self->SendDeepLinks();
  };
  GameServices::Game()->SocialActions->SendDeepLinks(GetLinksString(), onAnswer);
}

std::string DeepLinks::GetLinksString() const {
  std::string text;
  for (const std::string& link : _linksToSend) text += (text.empty() ? "" : ";") + link;
  return text;
}

// A link that came too early is forgotten, so that the player can open it again. Several links share one status, which
// can hide that one of them came too early.
void DeepLinks::OnAnswered(std::int64_t player, const std::vector<std::string>& links) {
  std::erase_if(_linksToSend, [&](const std::string& link) { return std::ranges::count(links, link) > 0; });
  const DeepLinkStatus& status = Live().DeepLinkStatus;
  if (links.size() > 1 || status.IsTooLowLevel() || status.IsBeforeActivation()) return;
  _redeemedLinks.insert({player, links.front()});
}

// Makes links wait again from a full restart until the next login, for the end of a tutorial and for the connection.
class DeepLinksManager
    : public ListeningTo<Component, GameStateEventData, TutorialStoppedEventData, PlayerLoggedInEventData> {
 public:
  void OnEvent(GameStateEventData& event) override {
    auto* links = FindService<DeepLinks>();
    if (links != nullptr && event.Is<GameStateStartup>()) links->SetLoggedIn(false);
  }
  void OnEvent(TutorialStoppedEventData&) override { Send(); }
  void OnEvent(PlayerLoggedInEventData&) override { Send(); }

 private:
  static void Send() {
    if (auto* links = FindService<DeepLinks>()) links->SendDeepLinks();
  }
};

TYPE(DeepLinksManager, Component) {}

}  // namespace Zemlo
