/*
 * Turns engine events into notifications for subscribed handlers. Quitting arrives straight from
 * Application, while pause and focus arrive through a component on a scene object that the
 * constructor creates. Pause and focus go out through weak events, but quit handlers sit in a
 * plain list that is walked by hand.
 */
#include "framework/core/engine/ApplicationController.h"

#include "engine/app/Application.h"
#include "engine/base/Format.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Services.h"
#include "framework/core/engine/DoNotDestroyOnLoad.h"

namespace Halvik {

namespace {

class ApplicationControllerBehaviour : public Component {
 public:
  void SetApplicationController(ApplicationController* controller) { _controller = controller; }

 private:
  void OnApplicationPause(bool isPaused) override {
    // Events that arrive before SetApplicationController are ignored.
    if (_controller) _controller->NotifyApplicationPaused(isPaused);
  }
  void OnApplicationFocus(bool hasFocus) override {
    if (_controller) _controller->NotifyApplicationFocused(hasFocus);
  }

  Ref<ApplicationController> _controller;
};

}  // namespace

ApplicationController::ApplicationController() {
  Application::Quitting().Add(this, &ApplicationController::NotifyApplicationQuitting);
  SceneObject& object = SceneObject::Create("ApplicationController");
  object.AddComponent<DoNotDestroyOnLoad>();
  object.AddComponent<ApplicationControllerBehaviour>().SetApplicationController(this);
}

// A null handler is reported and dropped, and a handler already in the list is not added twice, so
// it runs once on quit.
void ApplicationController::AddOnApplicationQuit(const WeakEventHandler<Empty>& eventHandler) {
  if (eventHandler.IsNull()) {
    Detail::WarnAboutHandler(nullptr, "handler is null");
    return;
  }
  if (std::ranges::find(_quitHandlers, eventHandler) != _quitHandlers.end()) return;
  // Clears out dead handlers on each real addition, which keeps the list from growing as
  // subscribers come and go.
  std::erase_if(_quitHandlers, [](const auto& handler) { return !handler.IsAlive(); });
  _quitHandlers.push_back(eventHandler);
}

void ApplicationController::AddOnApplicationPause(const WeakEventHandler<bool>& eventHandler) {
  _pauseEvent.Subscribe(eventHandler);
}

void ApplicationController::AddOnApplicationFocus(const WeakEventHandler<bool>& eventHandler) {
  _focusEvent.Subscribe(eventHandler);
}

void ApplicationController::NotifyApplicationPaused(bool paused) {
  Services::Log()->Info(Format("application paused: {0}", paused));
  _pauseEvent.Raise(paused);
}

void ApplicationController::NotifyApplicationFocused(bool focused) {
  Services::Log()->Info(Format("application focused: {0}", focused));
  _focusEvent.Raise(focused);
}

void ApplicationController::NotifyApplicationQuitting() {
  Services::Log()->Info("application quitting");
  // Iterates over a copy, because a handler that subscribes another one would change _quitHandlers
  // and could invalidate the iterators.
  const auto handlers = _quitHandlers;
  for (const auto& handler : handlers) {
    try {
      Empty nothing;
      handler.Invoke(nothing);
    } catch (...) {
      // Logs the exception and moves on to the next handler.
      Services::Log()->Exception(std::current_exception());
    }
  }
}

}  // namespace Halvik
