/*
 * Queues a home popup for an open transfer window and fills it with that window's bundle. The
 * opener looks up the window, checks that it has not been announced before, and wraps it in a
 * config; the panel's Setup unwraps the config and starts the load. The key of the announced
 * window is remembered in the local data.
 */
#include "engine/base/Format.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/transfer_windows/TransferWindowBundles.h"
#include "game/model/league/Season.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

enum class TransferWindowPanelType { TransferWindowInfoPopup };
ENUM(TransferWindowPanelType, TransferWindowInfoPopup);

struct TransferWindowPanelConfig : HomePopupConfig {
  TransferWindowPanelConfig(const Zemlo::TransferWindow& window, std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)), TransferWindow(std::make_shared<const Zemlo::TransferWindow>(window)) {}

  // The member hides the type of the same name within this struct, hence the qualified
  // Zemlo::TransferWindow. It is shared so that the asynchronous load can keep the window alive.
  std::shared_ptr<const Zemlo::TransferWindow> TransferWindow;
};

// Tells the player that a transfer window is open.
class TransferWindowInfoPanel : public HomePopup {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    HomePopup::Setup(config, tabIndex);
    const auto* own = dynamic_cast<const TransferWindowPanelConfig*>(config.get());
    if (own != nullptr) _panelLoader->LoadBundleAsync(own->TransferWindow);
  }

  void OpenGuildSearchPanel() {
    ForceClose();
    PanelsManager::Show(PanelType::GuildSearch, std::make_shared<GuildSearchPanelConfig>(true, true, true));
  }

 private:
  friend struct TransferWindowInfoPanelType;

  Ref<TransferWindowInfoPanelLoader> _panelLoader;
};

TYPE(TransferWindowInfoPanel, HomePopup) {
  Field("_panelLoader", &TransferWindowInfoPanel::_panelLoader);
  Handler("OpenGuildSearchPanel", &TransferWindowInfoPanel::OpenGuildSearchPanel);
}

// Opens the popup once for each transfer window.
class TransferWindowInfoOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    const auto window = CurrentTransferWindows().Current;
    // The order matters. During a tutorial IsNews is not reached, so the window stays unseen and
    // can open later. IsNews runs even without a window and stores "none"; a newcomer who starts
    // then has a non-empty list, and the next window counts as news at any level.
    onOpen(!IsAnyTutorialActive() && IsNews(window ? KeyOf(*window) : "none") && window &&
           PanelsManager::EnqueueHomePopup(TransferWindowPanelType::TransferWindowInfoPopup,
                                           std::make_shared<TransferWindowPanelConfig>(*window, std::move(onClose))));
  }

 private:
  static std::string KeyOf(const TransferWindow& window) {
    const auto& season = Live().Season;
    // Season 12 with an EndTs of 5000 gives "12_5000"; a missing season counts as 0.
    return Format("{0}_{1}", season ? season->No.Value() : 0, window.EndTs);
  }

  // Remembers the window. On the first visit, a newcomer has just chosen a guild.
  static bool IsNews(const std::string& key) {
    const LocalDataManager* localData = GameServices::LocalData();
    // Copied before Set replaces the list, since the result depends on whether it was empty.
    const std::vector<std::string> seen = localData->SeenTransferWindows->Get();
    if (std::ranges::count(seen, key) > 0) return false;
    localData->SeenTransferWindows->Set({key});  // earlier windows never open again
    constexpr std::int32_t BeyondNewcomers = 8;  // the level of a player on a new device
    const auto& player = Live().Player;
    // An empty list means a first visit: level 7 gives false, level 8 true. A missing player also
    // gives false.
    return !seen.empty() || (player && player->Level.Value() >= BeyondNewcomers);
  }
};

TYPE(TransferWindowInfoOpener, HomePopupOpener) {}

}  // namespace Zemlo
