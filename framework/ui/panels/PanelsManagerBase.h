#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/base/FunctionRef.h"
#include "framework/core/IEventListener.h"
#include "framework/core/ILogger.h"
#include "framework/core/files/DiskIsFullEventData.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "framework/ui/panels/PanelsQueue.h"

namespace Halvik {

// The panel stack: what is shown over what, and what comes back when something closes.
//
// A full-screen panel takes the place of everything below it, except full-screen panels that say that one can go back
// to them. Popups lie on top. The last panel never closes. Panels are made from the template of their name when they
// are first shown, and kept for as long as KeepScreen says.
//
// Panels close themselves and show others whenever they like, also while they are being set up or moved. So each
// operation first brings the stack into its new order and then tells the panels, and after everything that it tells it
// looks at the stack anew.
class PanelsManagerBase : public Component, public IPanelsManager, public IEventListener<DiskIsFullEventData> {
 public:
  PanelsManagerBase();

  // --- IPanelsManager ---
  GamePanelBase* GetCurrentPanel() const override;
  bool ShowPanel(const PanelType& type, PanelConfigPtr config = nullptr, int tabIndex = 0,
                 std::optional<int> priority = {}) override;
  void ClosePanel(const PanelType& type, bool closePanelsAbove = true) override;
  IWeakObservable<GamePanelBase>& PanelOpenedEvent() override { return _panelOpened; }
  IWeakObservable<GamePanelBase>& PanelClosedEvent() override { return _panelClosed; }

  void ForceCloseAllPanels();
  // Makes it ready without showing it; none when it has no template.
  void PreloadPanel(const PanelType& type, std::function<void(GamePanelBase*)> onLoaded = nullptr);

  GamePanelBase* FindCurrentPanel(const PanelType& type) const;
  std::vector<PanelType> BackStack() const;  // the lowest first
  bool IsFirstPanelDisplayed() const { return _isFirstPanelDisplayed; }
  bool IsLoadingPanel() const { return _isLoadingPanel; }
  void PrintStack() const;

  void OnEvent(DiskIsFullEventData& arg) override;

 protected:
  // --- What the game adds ---

  // Work before a panel is loaded. Calls `onFinish` exactly once.
  virtual void BeforePanelLoading(const PanelType& /*type*/, std::function<void()> onFinish) { onFinish(); }
  virtual void OnStartPanelLoading(const PanelType& /*type*/, bool /*inCache*/) {}
  virtual void OnEndPanelLoading(const PanelType& type);  // also when it failed
  // The global menus that belong over the topmost panel.
  virtual void AdditionalConfiguration(const PanelSettings& settings) = 0;
  // The panels as they are drawn now, the lowest first.
  virtual void AdditionalSorting(std::span<GamePanelBase* const> order) = 0;
  // Whether a panel that nobody sees stays in memory.
  virtual bool KeepScreen(const PanelType& /*type*/) const { return true; }
  virtual void DestroyPanel(GamePanelBase& panel);
  virtual void OnCleaningScreensFinished(bool /*anyScreenDestroyed*/) {}
  virtual bool AndroidBackButtonCanBeUsed() const { return true; }
  virtual void AskToCloseTheGame(std::function<void()> onClose) = 0;

  const std::string& FirstPanel() const { return _firstPanel; }
  int FirstPanelTabIndex() const { return _firstPanelTabIndex; }
  void SetFirstPanelDisplayed(bool isDisplayed) { _isFirstPanelDisplayed = isDisplayed; }
  ILogger& Log() const { return *_logger; }

  void Awake() override;

 private:
  friend struct PanelsManagerBaseType;
  using OnLoaded = std::function<void(GamePanelBase*)>;

  // One showing of a panel.
  struct PanelStackData {
    PanelType Type;
    PanelConfigPtr Config;
    int TabIndex = 0;
    std::optional<int> Priority;
    int Id = 0;
    bool IsSetUp = false;
  };
  // One that was decided to go, unless it is shown again before its turn.
  struct Closing {
    Ref<GamePanelBase> Panel;
    int ShowCount = 0;
  };

  void OnBack();
  void InstantiateOrReusePanel(const PanelType& type, OnLoaded onLoaded);
  static Sequence Load(Ref<PanelsManagerBase> manager, PanelType type, OnLoaded onLoaded);
  GamePanelBase* Instantiate(const PanelType& type);

  // Changes may lead to others. Once all are through, each panel that has closed lets one go that waits.
  void Apply(FunctionRef<void()> change);
  // Whatever a panel throws, the stack goes on. False when it did.
  bool CallGuarded(FunctionRef<void()> call);

  void ShowPanelFromLoadedPrefab(GamePanelBase& panel, PanelConfigPtr config, int tabIndex,
                                 std::optional<int> priority);
  bool IsAlreadyShown(const GamePanelBase& panel) const;
  void Push(GamePanelBase& panel, const PanelConfigPtr& config, int tabIndex, std::optional<int> priority);
  void ClosePanelsBelowTop(bool isFirst);
  void ShowAgain(int id);

  void ShowPanelInternal(GamePanelBase& panel);
  static void AddTo(std::vector<Closing>& panels, GamePanelBase* panel);
  void ClosePanels(const std::vector<Closing>& panels);
  void ClosePanelInternal(GamePanelBase& panel);
  void OnHidden(const Ref<GamePanelBase>& panel);
  void SetupAs(GamePanelBase& panel, const PanelStackData& entry);
  void ConfigureTop();
  void UpdatePanelOnSurface();

  bool ShouldShow(const GamePanelBase& panel) const;
  void RetireReplaced();
  static bool CoversAll(const GamePanelBase& panel);
  void UpdatePanelsVisibility();
  void CleanScreens();
  void SortPanels();
  void SortPanelsUnlessHiding();

  const PanelStackData* FindEntry(const PanelType& type) const;  // the topmost one
  PanelStackData* FindEntry(int id);
  bool IsFullScreen(const PanelStackData& entry) const;
  int TopFullScreen() const;  // the id of its entry; 0 when there is none
  // Each panel once, at its topmost place.
  std::vector<GamePanelBase*> PanelsFromTop() const;

  const PanelStackData* TopmostWithPriority() const;
  bool ShouldEnqueuePanel(std::optional<int> priority) const;
  void EnqueuePanel(const PanelType& type, PanelConfigPtr config, int tabIndex, int priority);
  void EnqueuePanelForImmediateRetry(const PanelType& type, PanelConfigPtr config, int tabIndex,
                                     std::optional<int> priority);
  void ShowEnqueuedPanel();
  void ShowPanelQueuedForImmediateRetry();
  void ShowNextOfQueue();
  void PrintQueuedPopupsStack() const;

  std::string _firstPanel = "Main";
  int _firstPanelTabIndex = 0;
  Ref<SceneObject> _panelsRoot;  // its children are the first panels

  std::shared_ptr<ILogger> _logger;
  bool _isFirstPanelDisplayed = false;
  bool _isLoadingPanel = false;
  std::vector<Ref<GamePanelBase>> _instantiatedPanels;
  std::vector<PanelStackData> _panelsStack;  // the lowest first
  Ref<GamePanelBase> _returning;             // off the stack, but wanted again
  int _stackVersion = 0;
  PanelsQueue _panelsQueue;
  int _lastId = 0;
  int _changes = 0;
  int _finishedCloses = 0;
  bool _isSortingDue = false;

  WeakEvent<GamePanelBase> _panelOpened;
  WeakEvent<GamePanelBase> _panelClosed;
};

}  // namespace Halvik
