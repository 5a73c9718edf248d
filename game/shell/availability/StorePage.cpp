/*
 * Picks the Android or iOS store address from the game settings, checks that it is a web address
 * and hands it to the system to open.
 */
#include "game/shell/availability/StorePage.h"

#include "engine/app/SystemLinks.h"
#include "framework/ui/widgets/UrlOpener.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameSettings.h"

namespace Zemlo {

void OpenStorePage() {
  const auto* settings = FindService<GameSettings>();
  const Platform platform = DeviceInfo::Platform();
  // Without settings the call ends silently too; only a malformed address is logged.
  if (!settings || (platform != Platform::Android && platform != Platform::IOS)) return;
  const std::string& url = platform == Platform::Android ? settings->AndroidStoreURL : settings->IOSStoreURL;
  if (!UrlOpener::IsValidUrl(url)) {
    Services::Log()->Error("the store page is not a web address", {url});
    return;
  }
  SystemLinks::Open(url);
}

}  // namespace Zemlo
