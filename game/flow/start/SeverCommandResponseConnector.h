#pragma once

#include "framework/core/EventsHub.h"
#include "framework/core/ServiceLocator.h"
#include "game/flow/start/PlatformServices.h"
#include "game/model/session/Answers.h"

namespace Zemlo {

// Shows a developer what the server answered to his command, for as long as there is a console.
class SeverCommandResponseConnector : public Tracked, public IEventListener<Model::Console> {
 public:
  explicit SeverCommandResponseConnector(EventsHub& eventsHub) { eventsHub.Subscribe<Model::Console>(this); }

  void OnEvent(Model::Console& console) override {
    if (console.Response.Value().empty()) return;  // whoever asked has read it already
    auto* shell = Services::Core()->TryGetService<IDeveloperConsole>();
    if (shell) shell->Print(!console.Success.Value(), console.Response.Value());
  }
};

}  // namespace Zemlo
