#pragma once

#include <string>

#include "game/net/StartRequests.h"

namespace Halvik {
class IFacebookLogin;
}

namespace Zemlo {

// Build the ids by which the server links an outside account or logs in with it.
Messages::PlatformIds FacebookIds(const IFacebookLogin& login);
Messages::PlatformIds MobilePlatformIds(const std::string& userId);  // Apple on iOS, Google Play on Android

// The same for the user who is signed in now. Empty if there is none.
Messages::PlatformIds SignedInFacebookIds();
Messages::PlatformIds SignedInMobilePlatformIds();

// Call it before another player may use this device. Otherwise the game links the signed-in accounts to the next hero.
void SignOut(bool ofFacebook = true, bool ofMobilePlatform = true);

// Logs in to the hero that is linked to the ids, then restarts the game, also after a failure.
void SwitchToLinkedHero(const Messages::PlatformIds& ids);
void RestartGame();

}  // namespace Zemlo
