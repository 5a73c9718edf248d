#pragma once

#include <memory>
#include <optional>

#include "framework/net/GameState.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/panels/PanelsManagerBase.h"
#include "game/flow/EventData.h"
#include "game/shell/contracts/PanelType.h"
#include "game/shell/contracts/services/IScreenLoadMonitor.h"
#include "game/shell/contracts/services/ITutorialHud.h"
#include "game/shell/panels/HudParts.h"

namespace Zemlo {

struct HomePopupConfig;

// The game's panel stack. Shows the screen that belongs to each game state and arranges the HUD around the panels.
// Registered as the services PanelsManager and IPanelsManager.
//
//   PanelsManager::Show(PanelType::RewardsPopup, std::make_shared<RewardsPopupConfig>(...));
//
// On the lifetime of panels see PanelsManagerBase. The server's settings decide which ones are kept (KeepScreen). A
// full restart closes all panels and drops the queue, and only popups open over the loading screen until the login. The
// screen of a ban, a maintenance, a required update or an account deletion also closes all panels and drops the queue,
// and no other panel opens until the game restarts.
class PanelsManager : public PanelsManagerBase,
                      public ITutorialHud,
                      public IEventListener<GameStateEventData>,
                      public IEventListener<RefreshDataEventData>,
                      public IEventListener<ErrorEventData> {
 public:
  // --- Static access. Without a manager these do nothing and return false or null.
  // A type is a value of any panel enumeration, or its name.

  static PanelsManager* Instance();

  // Return true if the panel is shown or queued. With a priority the panel waits for its turn; lower comes first.
  static bool Show(const Halvik::PanelType& type, PanelConfigPtr config = nullptr, std::optional<int> priority = {});
  static bool Show(const Halvik::PanelType& type, int tabIndex, std::optional<int> priority = {});
  static bool EnqueuePopup(const Halvik::PanelType& type, PanelConfigPtr config = nullptr, int priority = 0);
  // As Show. The promise resolves exactly once, when the panel is over; at once if the request is refused.
  static Promise<PanelEnd> Open(const Halvik::PanelType& type, PanelConfigPtr config = nullptr,
                                std::optional<int> priority = {});
  // For popups that open by themselves over the home screen. They wait while the player is on another one.
  static bool EnqueueHomePopup(const Halvik::PanelType& type, const std::shared_ptr<HomePopupConfig>& config);
  // Show ignores the request if the player is on that screen already. This closes the popups above it instead, and sets
  // it up with the new config.
  static void ShowOrReplace(const Halvik::PanelType& type, PanelConfigPtr config);
  // Also closes the panels above it.
  static void Close(const Halvik::PanelType& type);

  // The screen that the player is on, and the popups above it.
  static std::vector<Halvik::PanelType> ScreenAndPopups();
  static bool IsPanelShowed(const Halvik::PanelType& type);   // its object is active
  static bool IsPanelVisible(const Halvik::PanelType& type);  // and so are all of the object's ancestors
  template <class T = GamePanelBase>
  static T* GetShowedPanel(const Halvik::PanelType& type) {
    return dynamic_cast<T*>(FindActivePanel(type));
  }

  // --- The instance

  // False if this build has no template for the panel.
  bool IsAvailable(const Halvik::PanelType& type) const;
  // Refuses a panel that is not available. The end of a home popup runs its config's close action.
  std::optional<Promise<PanelEnd>> OpenPanel(const Halvik::PanelType& type, PanelConfigPtr config = nullptr,
                                             int tabIndex = 0, std::optional<int> priority = {}) override;
  // Closes up to `amount` panels from the top, but never the first panel.
  void Close(int amount);
  virtual void AfterJoinedGuild();

  // Resolves when the first panel has been shown. A restart replaces it with a pending one.
  Promise<> WasFirstPanelDisplayed() const { return _wasFirstPanelDisplayed; }

  void LoadCustomTutorialPrefabs(const SceneObject* topMenu, const SceneObject* bottomMenu,
                                 const SceneObject* chatNotifier) override;
  void ClearCustomTutorialPrefabs() override;

  void OnEvent(GameStateEventData& event) override;
  void OnEvent(RefreshDataEventData& event) override;
  void OnEvent(ErrorEventData& event) override;
  void OnEvent(DiskIsFullEventData&) override {}  // FullDiskAlert answers it

 protected:
  // Loads the screens that must open quickly. Runs after login, before the first screen is chosen.
  virtual Sequence PreloadScreens();
  // Loads the panel without showing it, provided that it would stay in memory.
  Sequence PreloadIfKept(Halvik::PanelType type);
  // Returns true if a tutorial has started and shows the first screen itself.
  virtual bool TryStartTutorial() { return false; }
  // Lets a product substitute its own panel in the static Show, EnqueuePopup and Close.
  virtual Halvik::PanelType OverridePanelType(const Halvik::PanelType& type) const { return type; }

  void BeforePanelLoading(const Halvik::PanelType& type, std::function<void()> onFinish) override;
  void OnStartPanelLoading(const Halvik::PanelType& type, bool inCache) override;
  void OnEndPanelLoading(const Halvik::PanelType& type) override;
  void AdditionalConfiguration(const PanelSettings& settings) override { _hud.Configure(settings); }
  void AdditionalSorting(std::span<GamePanelBase* const> order) override { _hud.Sort(order); }
  bool KeepScreen(const Halvik::PanelType& type) const override;
  void OnCleaningScreensFinished(bool anyScreenDestroyed) override;
  bool AndroidBackButtonCanBeUsed() const override;
  bool MayReplaceScreen() const override;
  bool MayShowQueued(const Halvik::PanelType& type) const override;
  bool IsQueuedBlocked(const Halvik::PanelType& type) const override;
  bool NeedsFirstPanel(const PanelConfig& config) const override;
  void AskToCloseTheGame(std::function<void()> onClose) override;

  void Awake() override;

 private:
  friend struct PanelsManagerType;

  static GamePanelBase* FindActivePanel(const Halvik::PanelType& type);

  void ShowLoadingScreen();
  void ShowBlockingScreen(PanelType type, PanelConfigPtr config = nullptr);
  void OnPanelOpened(GamePanelBase& panel);
  Sequence PreloadAndShowFirstScreen();
  void ShowFirstScreen();
  void InvalidateLoadRecord();

  Ref<SceneObject> _topMenu;
  Ref<SceneObject> _bottomMenu;
  Ref<SceneObject> _chatNotifier;

  HudParts _hud;
  Promise<> _wasFirstPanelDisplayed;
  std::unique_ptr<IScreenLoadRecord> _perfStat;
  SequenceHandle _firstScreen;             // is being prepared; a newer game state stops this
  std::optional<PanelType> _closedScreen;  // says why the player cannot play
};

}  // namespace Zemlo
