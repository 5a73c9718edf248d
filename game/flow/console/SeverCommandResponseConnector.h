/*
 * Listens for server command responses and prints them in the console shell, as information on
 * success and as an error otherwise.
 */
#pragma once

#include <memory>

#include "framework/core/EventsHub.h"
#include "framework/diagnostics/console/IShell.h"
#include "game/model/session/Answers.h"

namespace Zemlo {

// Prints server command responses in the developer console.
class SeverCommandResponseConnector final : public Tracked, public IEventListener<Model::Console> {
 public:
  SeverCommandResponseConnector(std::weak_ptr<DevConsole::IShell> shell, EventsHub& eventsHub)
      : _shell(std::move(shell)) {
    eventsHub.Subscribe<Model::Console>(this);
  }

  void OnEvent(Model::Console& console) override {
    // The shell is held weakly, so this listener does not keep it alive; responses that arrive
    // after it is gone are dropped.
    const auto shell = _shell.lock();
    if (!shell || console.Response.Value().empty()) return;  // an empty response was already consumed
    shell->Print(console.Success.Value() ? Priority::Info : Priority::Error, console.Response.Value());
  }

 private:
  const std::weak_ptr<DevConsole::IShell> _shell;
};

}  // namespace Zemlo
