#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/base/FunctionRef.h"
#include "engine/controls/SightGuard.h"
#include "framework/core/IEventListener.h"
#include "framework/core/ILogger.h"
#include "framework/core/files/DiskIsFullEventData.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "framework/ui/panels/PanelsQueue.h"

namespace Halvik {

// The panel stack.
//
// A full-screen panel replaces everything below it, except full-screen panels with CanBackToThisPanel. Popups stack on
// top. The last panel never closes. A panel is instantiated from the template of its name when first shown, and cached
// while KeepScreen returns true.
//
// Panels may close themselves or show others at any time, including during setup and animations. Each operation
// therefore updates the stack first, then notifies the panels, and re-reads the stack after every callback.
//
// Lifetime:
// - The manager owns the panels, one instance for each type. Hold them only as Ref<T>.
// - A panel that is off the stack is destroyed as soon as it is hidden, unless KeepScreen returns true. A kept panel
//   loses the rows of its lists (Clean) and is set up again for its next showing; its other fields stay as they are.
// - The stack holds a panel's config for as long as the panel is on it.
// - A panel that waits in the queue is only a type and a config: nothing is created before its turn. ClosePanel and
//   ForceCloseAllPanels leave it in the queue.
// - OpenPanel reports the end of each accepted request exactly once, also if it was dropped or never loaded. A panel is
//   over when it leaves the stack, before its hide animation ends.
// - A panel that is closed while others cover it leaves the stack together with those above it.
class PanelsManagerBase : public Component, public IPanelsManager, public IEventListener<DiskIsFullEventData> {
 public:
  PanelsManagerBase();

  // --- IPanelsManager
  GamePanelBase* GetCurrentPanel() const override;
  bool IsPanelDue() const override;
  bool ShowPanel(const PanelType& type, PanelConfigPtr config = nullptr, int tabIndex = 0,
                 std::optional<int> priority = {}) override {
    return OpenPanel(type, std::move(config), tabIndex, priority).has_value();
  }
  void ClosePanel(const PanelType& type, bool closePanelsAbove = true) override;
  IWeakObservable<GamePanelBase>& PanelOpenedEvent() override { return _panelOpened; }
  IWeakObservable<GamePanelBase>& PanelClosedEvent() override { return _panelClosed; }

  // As ShowPanel. Returns null if the request is refused, and otherwise a promise that resolves when the panel is over.
  virtual std::optional<Promise<PanelEnd>> OpenPanel(const PanelType& type, PanelConfigPtr config = nullptr,
                                                     int tabIndex = 0, std::optional<int> priority = {});

  // The config that a panel on the stack was last set up with, or null.
  PanelConfigPtr FindConfig(const PanelType& type) const;
  // Shows something else in a panel that is on the stack. A covered panel is set up when it returns.
  void ReplaceConfig(const PanelType& type, PanelConfigPtr config);

  void ForceCloseAllPanels();
  // Instantiates a panel without showing it. The callback receives null if there is no template.
  void PreloadPanel(const PanelType& type, std::function<void(GamePanelBase*)> onLoaded = nullptr);

  GamePanelBase* FindCurrentPanel(const PanelType& type) const;
  std::vector<PanelType> BackStack() const;    // bottom first
  bool IsQueued(const PanelType& type) const;  // or being loaded
  bool IsFirstPanelDisplayed() const { return _isFirstPanelDisplayed; }
  bool IsLoadingPanel() const { return _isLoadingPanel; }
  void PrintStack() const;

  void OnEvent(DiskIsFullEventData& arg) override;

 protected:
  void DropQueuedPanels();  // also the one that is being loaded
  // Runs a stack change, which may be nested. The ends of panels are reported after the outermost one.
  void Apply(FunctionRef<void()> change);

  // --- Hooks for the game

  // Runs before a panel is loaded. Must call `onFinish` exactly once.
  virtual void BeforePanelLoading(const PanelType& /*type*/, std::function<void()> onFinish) { onFinish(); }
  virtual void OnStartPanelLoading(const PanelType& /*type*/, bool /*inCache*/) {}
  virtual void OnEndPanelLoading(const PanelType& type);  // also called on failure
  // Configures the global menus for the topmost panel.
  virtual void AdditionalConfiguration(const PanelSettings& settings) = 0;
  // Receives the panels in draw order, bottom first.
  virtual void AdditionalSorting(std::span<GamePanelBase* const> order) = 0;
  // Returns true to keep an unused panel in memory.
  virtual bool KeepScreen(const PanelType& /*type*/) const { return true; }
  virtual void DestroyPanel(GamePanelBase& panel);
  virtual void OnCleaningScreensFinished(bool /*anyScreenDestroyed*/) {}
  virtual bool AndroidBackButtonCanBeUsed() const { return true; }
  // A full-screen panel is dropped instead of replacing the current screen while this returns false.
  virtual bool MayReplaceScreen() const { return true; }
  // A panel with a priority waits in the queue while this returns false.
  virtual bool MayShowQueued(const PanelType& /*type*/) const { return true; }
  // Returns true if that may take long, so that games must not wait for the panel.
  virtual bool IsQueuedBlocked(const PanelType& /*type*/) const { return false; }
  // A queued panel for which this returns true waits until the first panel is the current screen, and others pass it.
  virtual bool NeedsFirstPanel(const PanelConfig& /*config*/) const { return false; }
  virtual void AskToCloseTheGame(std::function<void()> onClose) = 0;

  const std::string& FirstPanel() const { return _firstPanel; }
  int FirstPanelTabIndex() const { return _firstPanelTabIndex; }
  void SetFirstPanelDisplayed(bool isDisplayed) { _isFirstPanelDisplayed = isDisplayed; }
  ILogger& Log() const { return *_logger; }

  void Awake() override;
  void Update() override;

 private:
  friend struct PanelsManagerBaseType;
  using OnLoaded = std::function<void(GamePanelBase*)>;

  // One entry of the stack.
  struct PanelStackData {
    PanelType Type;
    PanelConfigPtr Config;
    int TabIndex = 0;
    std::optional<int> Priority;
    int Id = 0;
    bool IsSetUp = false;
    bool IsFullScreen = false;  // a panel can be a screen for one config and a popup for another
    std::shared_ptr<PanelShowing> Showing;
  };
  // A panel scheduled to close. It is skipped if it has been shown again meanwhile.
  struct Closing {
    Ref<GamePanelBase> Panel;
    int ShowCount = 0;
  };

  void OnBack();
  std::optional<Promise<PanelEnd>> Request(QueuedPanelConfig panel);
  std::shared_ptr<PanelShowing> NewShowing();
  void ReportEnds();
  void OnPanelLoaded(GamePanelBase* panel);
  void InstantiateOrReusePanel(const PanelType& type, OnLoaded onLoaded);
  static Sequence Load(Ref<PanelsManagerBase> manager, PanelType type, OnLoaded onLoaded);
  GamePanelBase* Instantiate(const PanelType& type);

  // Logs any exception and returns false, so that a panel cannot break the stack.
  bool CallGuarded(FunctionRef<void()> call);

  void ShowPanelFromLoadedPrefab(GamePanelBase& panel, QueuedPanelConfig request);
  bool IsAlreadyShown(const GamePanelBase& panel) const;
  void Push(GamePanelBase& panel, QueuedPanelConfig request);
  void ClosePanelsBelowTop(bool isFirst);
  void ShowAgain(int id);

  void RestartSight(SightGuard::Delay delay);
  void ShowPanelInternal(GamePanelBase& panel, SightGuard::Delay delay);
  static void AddTo(std::vector<Closing>& panels, GamePanelBase* panel);
  void ClosePanels(const std::vector<Closing>& panels);
  void ClosePanelInternal(GamePanelBase& panel);
  void OnHidden(const Ref<GamePanelBase>& panel);
  void SetupAs(GamePanelBase& panel, PanelStackData& entry);
  void ConfigureTop();
  void UpdatePanelOnSurface();

  bool ShouldShow(const GamePanelBase& panel) const;
  void RetireReplaced();
  static bool CoversAll(const GamePanelBase& panel);
  void UpdatePanelsVisibility();
  void CleanScreens();
  void SortPanels();
  void SortPanelsUnlessHiding();

  const PanelStackData* FindEntry(const PanelType& type) const;  // the topmost match
  PanelStackData* FindEntry(int id);
  int TopFullScreen() const;  // returns the entry's id, or 0
  bool IsAnyHiding() const;
  // Lists each panel once, at its topmost position.
  std::vector<GamePanelBase*> PanelsFromTop() const;

  const PanelStackData* TopmostWithPriority() const;
  bool IsOutranked(std::optional<int> priority) const;
  bool IsOnWrongScreen(const PanelConfigPtr& config) const;  // see NeedsFirstPanel
  bool IsAskedForAgain(const PanelType& type, const PanelConfigPtr& config) const;
  bool ShouldEnqueuePanel(const QueuedPanelConfig& panel) const;
  const QueuedPanelConfig* FirstThatMayShow() const;
  void EnqueuePanel(QueuedPanelConfig panel);
  void EnqueuePanelForImmediateRetry(QueuedPanelConfig panel);
  void ShowEnqueuedPanel();  // if one may be shown now; called in each frame and after each load
  void PrintQueuedPopupsStack() const;

  std::string _firstPanel = "Main";
  int _firstPanelTabIndex = 0;
  Ref<SceneObject> _panelsRoot;  // its children are the initial panels

  std::shared_ptr<ILogger> _logger;
  bool _isFirstPanelDisplayed = false;
  bool _isLoadingPanel = false;
  std::deque<std::unique_ptr<PanelShowing>> _ended;  // to be reported; outlives those who hold a showing
  std::optional<QueuedPanelConfig> _loading;         // null if it was dropped meanwhile
  std::vector<Ref<GamePanelBase>> _instantiatedPanels;
  std::vector<PanelStackData> _panelsStack;  // bottom first
  Ref<GamePanelBase> _returning;             // off the stack but about to be shown again
  int _stackVersion = 0;
  PanelsQueue _panelsQueue;
  int _lastId = 0;
  int _changes = 0;
  bool _isSortingDue = false;
  // Popups from before the first panel wait until a panel has closed. See OnEndPanelLoading.
  bool _isCloseAwaited = false;

  WeakEvent<GamePanelBase> _panelOpened;
  WeakEvent<GamePanelBase> _panelClosed;
};

}  // namespace Halvik
