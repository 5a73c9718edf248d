#include "game/shell/boot/DeepLinks.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/SocialActions.h"
#include "game/model/Root.h"
#include "services/platform/IAppLinks.h"

namespace Zemlo {

void DeepLinks::Add(std::string_view source, const std::string& link) {
  if (link.empty() || _sentLinks.contains(link) || std::ranges::count(_linksToSend, link) > 0) return;
  _linksToSend.push_back(link);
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
  return _loggedIn && game && !game->IsAnyTutorialActive() && !_linksToSend.empty();
}

// One request runs at a time, so that no link is sent twice.
void DeepLinks::SendDeepLinks() {
  if (_isSending) {
    _isSendDue = true;
    return;
  }
  if (!CanSend()) return;
  _isSending = true;
  GameServices::Game()->SocialActions->SendDeepLinks(GetLinksString(),
                                                     [self = Ref(this), links = _linksToSend](bool isSuccess) {
                                                       if (!self) return;
                                                       self->_isSending = false;
                                                       if (isSuccess) self->MarkSent(links);
                                                       if (std::exchange(self->_isSendDue, false))
                                                         self->SendDeepLinks();
                                                     });
}

std::string DeepLinks::GetLinksString() const {
  std::string text;
  for (const std::string& link : _linksToSend) text += (text.empty() ? "" : ";") + link;
  return text;
}

void DeepLinks::Clear() {
  MarkSent(_linksToSend);
}

void DeepLinks::MarkSent(const std::vector<std::string>& links) {
  _sentLinks.insert(links.begin(), links.end());
  std::erase_if(_linksToSend, [this](const std::string& link) { return _sentLinks.contains(link); });
}

// Makes links wait again from a full restart until the next login, and for the end of a tutorial.
class DeepLinksManager : public ListeningTo<Component, GameStateEventData, TutorialStoppedEventData> {
 public:
  void OnEvent(GameStateEventData& event) override {
    auto* links = FindService<DeepLinks>();
    if (links != nullptr && event.Is<GameStateStartup>()) links->SetLoggedIn(false);
  }
  void OnEvent(TutorialStoppedEventData&) override {
    if (auto* links = FindService<DeepLinks>()) links->SendDeepLinks();
  }
};

TYPE(DeepLinksManager, Component) {}

}  // namespace Zemlo
