/*
 * Copies a message template under the spawn position and keeps a reference to the copy until it is
 * destroyed. The copy's OnFinishAnimation calls back into OnFinished, which removes it from the
 * list and destroys it.
 */
#include "parts/dormant/clicker/view/messages/FloatingMessages.h"

#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/WhileAlive.h"

namespace Parts::ClickerMiniGames {

TYPE(FloatingMessage, Component) {
  Handler("OnFinishAnimation", &FloatingMessage::OnFinishAnimation);
}
TYPE(FloatingMessages, Component) {
  Field("_refreshTime", &FloatingMessages::_refreshTime);
  Field("_spawnPosition", &FloatingMessages::_spawnPosition);
  Handler("Show", &FloatingMessages::Show);
}

void FloatingMessage::OnFinishAnimation() {
  if (_onFinish) _onFinish(*this);
}

void FloatingMessages::Show(Ref<FloatingMessage> messageTemplate) {
  // A dropped message is not queued: with a refresh time of 1, one that comes after 0.4 seconds is
  // lost.
  if (!messageTemplate || _lastTimeRefreshed > 0) return;
  SceneObject& copy = ResourceManager::InstantiateInactive(messageTemplate->Host(), _spawnPosition.Get());
  auto* message = copy.GetComponent<FloatingMessage>();
  _instances.emplace_back(message);
  message->Setup(WhileAlive(this, [this](FloatingMessage& finished) { OnFinished(finished); }));
  // The callback must be in place before the copy becomes active and its animation can end.
  copy.SetActive(true);
  _lastTimeRefreshed = _refreshTime;
}

void FloatingMessages::Update() {
  _lastTimeRefreshed -= Time::DeltaTime();
}

void FloatingMessages::OnFinished(FloatingMessage& message) {
  std::erase(_instances, Ref(&message));
  ResourceManager::Destroy(message.Host());
}

void FloatingMessages::DestroyAll() {
  // The list is emptied first, so a second call, from OnDestroy after OnDisable, finds nothing
  // left to destroy.
  for (const Ref<FloatingMessage>& message : std::exchange(_instances, {})) {
    if (message) ResourceManager::Destroy(message->Host());
  }
}

}  // namespace Parts::ClickerMiniGames
