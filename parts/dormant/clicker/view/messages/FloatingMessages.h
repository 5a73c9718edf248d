#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Component.h"

namespace Parts::ClickerMiniGames {

// A short message. Its animation ends with OnFinishAnimation.
class FloatingMessage : public Component {
 public:
  void Setup(std::function<void(FloatingMessage&)> onFinish) { _onFinish = std::move(onFinish); }
  void OnFinishAnimation();

 private:
  std::function<void(FloatingMessage&)> _onFinish;
};

// Shows copies of message templates. Messages that follow each other too soon are dropped.
class FloatingMessages : public Component {
 public:
  void Show(Ref<FloatingMessage> messageTemplate);

 protected:
  void Update() override;
  void OnDisable() override { DestroyAll(); }
  void OnDestroy() override { DestroyAll(); }

 private:
  friend struct FloatingMessagesType;
  void OnFinished(FloatingMessage& message);
  void DestroyAll();

  float _refreshTime = 1;
  Ref<SceneObject> _spawnPosition;

  float _lastTimeRefreshed = 0;  // the time left until the next message may be shown
  std::vector<Ref<FloatingMessage>> _instances;
};

}  // namespace Parts::ClickerMiniGames
