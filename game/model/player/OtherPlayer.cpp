/*
 * Turns a stored player name into the one to display: the reserved name "Dummy" is translated and
 * other names pass through unchanged.
 */
#include "game/model/player/OtherPlayer.h"

#include "framework/core/FindService.h"
#include "framework/ui/text/ILocalization.h"

namespace Zemlo {

std::string ShownPlayerName(const Primitive<std::string>& nameData) {
  if (nameData.Value() != "Dummy") return nameData.Value();
  auto* localization = FindService<ILocalization>();
  // Without a localization service the result is empty; the raw "Dummy" is not shown.
  return localization == nullptr ? std::string() : localization->Translate("T_DUMMY");
}

}  // namespace Zemlo
