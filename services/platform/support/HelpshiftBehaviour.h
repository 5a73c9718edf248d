#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "framework/core/ILogger.h"

namespace Halvik {

// Passes the callbacks of the support desk SDK on to the IHelpshift service. There is at most one per process, and its
// existence marks the support desk as initialized.
class HelpshiftBehaviour : public Component {
 public:
  static bool Exists();
  static HelpshiftBehaviour& Create();

  // Named by the SDK.
  void didReceiveUnreadMessagesCount(const std::string& count);
  void helpshiftSessionEnded();

 protected:
  void Awake() override;

 private:
  void OnApplicationQuit();

  const std::shared_ptr<ILogger> _logger = LoggerFor("HELPSHIFT BEHAVIOUR");
};

}  // namespace Halvik
