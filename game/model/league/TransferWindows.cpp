/*
 * Reads a season's transfer windows from its extension data and picks the current and the next one
 * for a given time. The windows are plain values, and the result of Get points into the Ranges
 * vector. The TransferWindows object must therefore outlive that result, and its list must not
 * change meanwhile.
 */
#include "game/model/league/TransferWindows.h"

#include "framework/data/BoolConverter.h"
#include "game/model/league/Season.h"

namespace Zemlo {

TYPE(TransferWindow, void) {
  Member("s", &TransferWindow::StartTs);
  Member("e", &TransferWindow::EndTs);
  Member("h", &TransferWindow::HomeBannerAsset);
  Member("p", &TransferWindow::InfoPopupAsset);
}
TYPE(TransferWindows, void) {
  Member("enabled", &TransferWindows::Enabled).Read<BoolConverter>();
  Member("ranges", &TransferWindows::Ranges);
}

TransferWindows::Windows TransferWindows::Get(std::int64_t currentTimestamp) const {
  Windows found;
  if (!Enabled) return found;
  for (const TransferWindow& window : Ranges) {
    // Both ends are inclusive: a window from 100 to 200 is open at 100 and still open at 200.
    const bool isOpen = window.StartTs <= currentTimestamp && currentTimestamp <= window.EndTs;
    // The null test keeps the first match in list order when windows overlap.
    if (isOpen && found.Current == nullptr) found.Current = &window;
    if (window.StartTs >= currentTimestamp && found.Next == nullptr) found.Next = &window;
  }
  return found;
}

std::optional<TransferWindows> SeasonExtensions::GetTransferWindows(const Season* season) {
  // The caller gets its own object and has to keep it while using pointers obtained from its Get.
  return season != nullptr ? season->GetExtensionData<std::optional<TransferWindows>>("twindows") : std::nullopt;
}

}  // namespace Zemlo
