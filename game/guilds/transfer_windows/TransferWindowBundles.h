/*
 * Declares the lookup of transfer windows and two pairs of a bundle component and its loader. A
 * loader takes the asset id from the window it is asked to show, and passes the same window to the
 * component's Setup when the bundle is set up. The two loaders differ in the asset field they
 * read, so one window can have both a banner and a popup content of its own.
 */
#pragma once

#include <optional>

#include "framework/assets/views/ObjectLoader.h"
#include "game/model/league/TransferWindows.h"

namespace Halvik {
class GenericTimerBehaviour;
}

namespace Zemlo {

// Copies, each empty if there is no such window. Between two windows Current is empty and Next is
// set.
struct FoundTransferWindows {
  std::optional<TransferWindow> Current;
  std::optional<TransferWindow> Next;
};
// Of the current season, by the server's clock.
FoundTransferWindows CurrentTransferWindows();

// On the template of a season's home banner.
class TransferWindowBanner : public Component {
 public:
  void Setup(const TransferWindow& window);
  void OpenGuildSearchPanel();

 private:
  friend struct TransferWindowBannerType;

  Ref<GenericTimerBehaviour> _endTimer;
};

// On the template that a season's information popup shows.
class TransferWindowInfoPanelBundle : public Component {
 public:
  void Setup(const TransferWindow& window);

 private:
  friend struct TransferWindowInfoPanelBundleType;

  Ref<GenericTimerBehaviour> _timer;
};

class TransferWindowBannerLoader : public BundleLoader<const TransferWindow, TransferWindowBanner> {
 protected:
  std::uint64_t GetFileId(const TransferWindow& window) const override { return window.HomeBannerAsset; }
  void SetupBundle(const std::shared_ptr<const TransferWindow>& window, TransferWindowBanner& banner) override {
    banner.Setup(*window);
  }
};

class TransferWindowInfoPanelLoader : public BundleLoader<const TransferWindow, TransferWindowInfoPanelBundle> {
 protected:
  std::uint64_t GetFileId(const TransferWindow& window) const override { return window.InfoPopupAsset; }
  void SetupBundle(const std::shared_ptr<const TransferWindow>& window, TransferWindowInfoPanelBundle& info) override {
    info.Setup(*window);
  }
};

}  // namespace Zemlo
