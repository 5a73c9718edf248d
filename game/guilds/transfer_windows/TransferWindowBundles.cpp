/*
 * Finds the season's current and next transfer windows by server time, and fills two loaded
 * bundles, the home banner and the popup's content, with a countdown to the window's end. A
 * bundle's Setup gets the window from its loader. The banner also opens the guild search and hides
 * itself when its countdown ends.
 */
#include "game/guilds/transfer_windows/TransferWindowBundles.h"

#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/model/league/Season.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(TransferWindowBanner, Component) {
  Field("_endTimer", &TransferWindowBanner::_endTimer);
  Handler("OpenGuildSearchPanel", &TransferWindowBanner::OpenGuildSearchPanel);
}
TYPE(TransferWindowInfoPanelBundle, Component) {
  Field("_timer", &TransferWindowInfoPanelBundle::_timer);
}
TYPE(TransferWindowBannerLoader, ObjectLoader) {}
TYPE(TransferWindowInfoPanelLoader, ObjectLoader) {}

FoundTransferWindows CurrentTransferWindows() {
  const auto windows = SeasonExtensions::GetTransferWindows(Live().Season.get());
  FoundTransferWindows found;
  if (!windows) return found;
  // Both results are pointers, null if there is no such window. Their targets are copied, so
  // callers hold no pointer into the season's data.
  const auto [current, next] = windows->Get(GameServices::GetCurrentTimestamp());
  if (current != nullptr) found.Current = *current;
  if (next != nullptr) found.Next = *next;
  return found;
}

void TransferWindowBanner::Setup(const TransferWindow& window) {
  Host().SetActive(true);  // the end of an earlier window has hidden it
  _endTimer->SetTimer(GameServices::GetCurrentTimestamp, window.EndTs, [self = Ref(this)] {
    if (self) self->Host().SetActive(false);
  });
}

void TransferWindowBanner::OpenGuildSearchPanel() {
  PanelsManager::Show(PanelType::GuildSearch, std::make_shared<GuildSearchPanelConfig>(true, true, true));
}

void TransferWindowInfoPanelBundle::Setup(const TransferWindow& window) {
  // No callback here: unlike the banner, this content is not hidden when the countdown ends.
  _timer->SetTimer(GameServices::GetCurrentTimestamp, window.EndTs);
}

}  // namespace Zemlo
