#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "framework/core/ServiceLocator.h"
#include "game/shell/panels/HomePopup.h"

namespace Zemlo {

// Offers a newer version of the game, at most once a day.
class UpdateChecker : public HomePopupOpener {
 public:
  static constexpr std::int64_t DAY_IN_SECONDS = 86400;

  // May ask the server first, so `onOpen` can come later.
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override;
  // Queues the popup if the latest version that the server has named is newer than the running one.
  static void TryShowUpdatePanel(const std::function<void(bool isOpened)>& onOpen, std::function<void()> onClose);

  // A missing part is lower than any number. Returns false if `latest` is not a version.
  static bool IsNewer(const std::string& latest, const Version& running);

 private:
  std::int64_t _askAgainTs = 0;  // until then, the server's last answer counts
};

}  // namespace Zemlo
