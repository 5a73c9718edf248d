/*
 * Registers the help pictures as a scene service and empties their folder when the first client
 * texts arrive.
 */
#include "game/shell/help/QmarkMessageImages.h"

#include "game/config/texts/ClientStrings.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(GuideImages, Component) {}
TYPE(QmarkMessageImages, GuideImages) {}

void QmarkMessageImages::Awake() {
  if (!Services::Initialized()) return;
  Services::Core()->AddSceneService<QmarkMessageImages>(this);
  GameServices::Subscribe<ClientStrings>(this);
}

void QmarkMessageImages::OnEvent(ClientStrings&) {
  // The exchange lets only the first event through; later ones would delete pictures stored since.
  if (!std::exchange(_cleared, true)) RemoveOldImages();
}

}  // namespace Zemlo
