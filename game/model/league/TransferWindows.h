#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace Zemlo {

class Season;

// A period in which players may change their guild outside the guild search, too. Times are Unix seconds and belong to
// the period.
struct TransferWindow {
  std::int64_t StartTs = 0;
  std::int64_t EndTs = 0;
  std::uint64_t HomeBannerAsset = 0;  // file ids
  std::uint64_t InfoPopupAsset = 0;
};

// A season's transfer windows.
class TransferWindows {
 public:
  bool Enabled = false;
  std::vector<TransferWindow> Ranges;

  // The first window in the list that is open, and the first that opens later. Null if there is none.
  struct Windows {
    const TransferWindow* Current = nullptr;
    const TransferWindow* Next = nullptr;
  };
  Windows Get(std::int64_t currentTimestamp) const;
};

namespace SeasonExtensions {

// The season may be null. Returns nullopt if it has no transfer windows.
std::optional<TransferWindows> GetTransferWindows(const Season* season);

}  // namespace SeasonExtensions

}  // namespace Zemlo
