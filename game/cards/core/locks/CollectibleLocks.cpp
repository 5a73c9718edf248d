/*
 * Produces the translated reason for a locked card, from a fixed tag or from a tag plus the
 * required level, and an empty string when there is no localization service.
 */
#include "game/cards/core/locks/CollectibleLocks.h"

#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

std::string GenericCollectibleLock::LockReason() const {
  ILocalization* texts = GameServices::Localization();
  return texts == nullptr ? std::string() : texts->Translate(_translationTag);
}

std::string LevelCollectibleLock::LockReason() const {
  ILocalization* texts = GameServices::Localization();
  const FormatArgument level[] = {FormatArgument(_requiredLevel)};
  return texts == nullptr ? std::string() : texts->Translate("T_CARD_REQUIRED_LEVEL", level);
}

}  // namespace Zemlo
