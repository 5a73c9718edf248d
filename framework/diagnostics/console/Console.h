#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "framework/core/ICustomService.h"
#include "framework/core/files/IFileStorage.h"
#include "framework/diagnostics/console/CommandsGatherer.h"
#include "framework/diagnostics/console/IShell.h"

namespace Halvik::DevConsole {

// The developer console: a registry of commands and the shell that runs them. Registered only when developer tools are
// enabled. Unrelated to Engine::Console, the low-level log.
class Console final : public ICustomService, public Tracked {
 public:
  // The logger and the file storage may be null.
  Console(const std::shared_ptr<ILogger>& logger, const std::shared_ptr<IConsoleOutput>& consoleOutput,
          IFileStorage* fileStorage);

  const std::shared_ptr<IShell>& Shell() const { return _shell; }
  ICommandGatherer& CommandGatherer() const { return _shell->CommandGatherer(); }

 private:
  std::shared_ptr<IShell> _shell;
};

}  // namespace Halvik::DevConsole
