/*
 * Keeps a stack of entries for screens and popups, and creates, sets up, shows, hides and destroys
 * the panel instances behind them. A request is refused, queued or loaded; a loaded panel is
 * pushed, set up and activated, and the screens it replaces are retired once it has appeared. An
 * instance is shared by the entries of its type, so it is set up anew when a lower entry comes
 * back. Showing and closing run inside Apply, which puts off sorting and promise results until the
 * outermost change is over. Setup and activation may change the stack, so entries are looked up
 * again by id afterwards.
 */
#include "framework/ui/panels/PanelsManagerBase.h"

#include <algorithm>
#include <ranges>

#include "engine/app/Application.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/template/Templates.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/BackKeyHandler.h"

namespace Halvik {

TYPE(PanelsManagerBase, Component) {
  Field("_firstPanel", &PanelsManagerBase::_firstPanel);
  Field("_firstPanelTabIndex", &PanelsManagerBase::_firstPanelTabIndex);
  // Optional because Awake falls back on the manager's own object.
  Field("_panelsRoot", &PanelsManagerBase::_panelsRoot).Optional();
}

namespace {

std::string TextOf(std::optional<int> priority) {
  return priority ? std::to_string(*priority) : "null";
}

// A Ref may still be set while its object already counts as destroyed, so both tests are needed
// before a stored panel is used.
bool IsThere(const Ref<GamePanelBase>& panel) {
  return panel && !panel->Host().IsDestroyed();
}

}  // namespace

PanelsManagerBase::PanelsManagerBase() : _logger(LoggerFor("PANELS")) {}

void PanelsManagerBase::Awake() {
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<DiskIsFullEventData>(this);
  Application::BackPressed().Add(this, &PanelsManagerBase::OnBack);
  if (!_panelsRoot) _panelsRoot = &Host();
  // Adopts panels that are already in the scene. Inactive ones are only kept as instances for
  // reuse; active ones also get a stack entry, in child order, so the last child ends on top.
  // These entries have no showing, hence the null test in ClosePanel.
  for (const auto& child : _panelsRoot->Children()) {
    auto* panel = child->GetComponent<GamePanelBase>();
    if (panel == nullptr) continue;
    _instantiatedPanels.emplace_back(panel);
    if (!child->IsActive()) continue;
    const auto config = std::make_shared<PanelConfig>();
    // Must come before IsFullScreen is read below, which is false until the settings have been
    // generated.
    panel->GenerateSettings(*config);
    _panelsStack.push_back(
        {panel->Type(), config, 0, {}, ++_lastId, /*IsSetUp=*/true, panel->Settings().IsFullScreen()});
  }
  PrintStack();
}

void PanelsManagerBase::OnEvent(DiskIsFullEventData& arg) {
  Services::Log()->Exception(arg.Exception);
}

void PanelsManagerBase::OnBack() {
  const bool hasBackKey = DeviceInfo::Platform() == Platform::Android || DeviceInfo::IsEngineEditor();
  if (!hasBackKey || !IsRunning() || _isLoadingPanel || !AndroidBackButtonCanBeUsed()) return;
  // Nothing is left to go back to: either no panel, or the first panel alone. With a popup over
  // the first panel the size is 2, so the key goes to the popup instead.
  if (_panelsStack.empty() || (_panelsStack.size() == 1 && _panelsStack.front().Type == _firstPanel)) {
    if (IsPanelDue()) return;  // it would cover the question
    AskToCloseTheGame(WhileAlive(this, [this] {
      Log().Info("closing game");
      Application::Quit();
    }));
    return;
  }
  GamePanelBase* panel = FindCurrentPanel(_panelsStack.back().Type);
  if (panel == nullptr) return;
  // A handler inside the panel takes precedence, and the panel itself then does not hear of the
  // key.
  if (auto* inside = panel->Host().GetComponentInChildren<BackKeyHandler>()) {
    inside->OnBackKey();
  } else {
    panel->OnAndroidBackButton();
  }
}

// --- Showing panels

std::optional<Promise<PanelEnd>> PanelsManagerBase::OpenPanel(const PanelType& type, PanelConfigPtr config,
                                                              int tabIndex, std::optional<int> priority) {
  // The null showing marks a new request. One that comes from the queue already carries its own,
  // so the promise handed out at first stays valid.
  return Request({type, std::move(config), tabIndex, {.Weight = priority}, nullptr});
}

std::optional<Promise<PanelEnd>> PanelsManagerBase::Request(QueuedPanelConfig panel) {
  // Copied, because the request is moved away below while the type is still needed.
  const PanelType type = panel.PanelType;
  const auto refuse = [&](std::string_view reason) {
    Log().Info(Format("Not showing panel: {0}, reason: {1}", type.Name(), reason));
    return std::nullopt;
  };
  // Only the type counts here: a request with another config is refused too, as long as its panel
  // is on top. ReplaceConfig is the way to change the config of a panel that is shown.
  if (!_panelsStack.empty() && _panelsStack.back().Type == type) return refuse("panel is already visible");
  if (IsAskedForAgain(type, panel.Config)) {
    PrintQueuedPopupsStack();
    return refuse("panel is queued");
  }
  if (!panel.Showing) panel.Showing = NewShowing();
  // Taken before the request is moved. The caller gets this promise even if the panel has to wait.
  const Promise<PanelEnd> over = panel.Showing->Over;
  if (ShouldEnqueuePanel(panel)) {
    EnqueuePanel(std::move(panel));
    PrintQueuedPopupsStack();
    return over;
  }
  if (_isLoadingPanel) {
    // A second request for the panel that is loading is neither queued nor merged. Its showing is
    // dropped on return, so its promise resolves to NotShown while the first request goes on.
    const bool isComing = _loading && _loading->PanelType == type;
    if (!isComing) EnqueuePanelForImmediateRetry(std::move(panel));
    return over;
  }
  // Set before any asynchronous work, so that a second tap cannot create a second panel.
  _isLoadingPanel = true;
  // Stored before the load starts, since InstantiateOrReusePanel may call OnPanelLoaded before it
  // returns. CleanScreens also reads it, to spare an instance that is about to be used.
  _loading = std::move(panel);
  const auto load = WhileAlive(
      this, [this, type] { InstantiateOrReusePanel(type, [this](GamePanelBase* loaded) { OnPanelLoaded(loaded); }); });
  if (CallGuarded([&] { BeforePanelLoading(type, load); })) return over;
  _isLoadingPanel = false;  // otherwise no panel could be shown again
  _loading.reset();
  return std::nullopt;
}

void PanelsManagerBase::OnPanelLoaded(GamePanelBase* panel) {
  _isLoadingPanel = false;
  // Empty if DropQueuedPanels ran during the load. The instance then stays unused, but the loading
  // flag has been cleared and the queue can go on.
  if (auto request = std::exchange(_loading, std::nullopt)) {
    const PanelType type = request->PanelType;
    if (request->Priority.Weight && !_isFirstPanelDisplayed) {
      EnqueuePanel(std::move(*request));  // a screen such as that of a maintenance has come meanwhile
    } else if (panel != nullptr) {
      // Types are equal if their names are, so the instance may have been created from a mere
      // name. This hands it the type of the present request, with the enum value if there is one.
      panel->SetType(type);
      ShowPanelFromLoadedPrefab(*panel, std::move(*request));
    }
    // Reached even if the panel could not be loaded; otherwise a first panel that fails would hold
    // back the queue forever.
    OnEndPanelLoading(type);
  }
  ShowEnqueuedPanel();
}

// The deleter runs when the queue, the load and the stack have all dropped the showing.
std::shared_ptr<PanelShowing> PanelsManagerBase::NewShowing() {
  // The deleter only moves the showing to `_ended`, so that promise callbacks do not run in the
  // middle of a stack change. If the manager is gone, the showing is freed and its promise is not
  // resolved here.
  return {new PanelShowing, [manager = Ref(this)](PanelShowing* showing) {
            std::unique_ptr<PanelShowing> ended(showing);
            if (manager) manager->_ended.push_back(std::move(ended));
          }};
}

void PanelsManagerBase::ReportEnds() {
  // Tested anew for each showing, because a callback may open or close panels and so add further
  // ends. Each showing is removed before it is resolved, so a nested call goes on with the next
  // one and resolves none twice.
  while (_changes == 0 && !_ended.empty()) {
    const std::unique_ptr<PanelShowing> showing = std::move(_ended.front());
    _ended.pop_front();
    showing->Over.Resolve(showing->End);
  }
}

void PanelsManagerBase::PreloadPanel(const PanelType& type, std::function<void(GamePanelBase*)> onLoaded) {
  // Makes an instance without a request: nothing goes on the stack, and `_isLoadingPanel` stays as
  // it is. A request for the same type may therefore run at the same time, and whichever comes
  // second finds the instance of the other.
  InstantiateOrReusePanel(type, [this, type, onLoaded = std::move(onLoaded)](GamePanelBase* panel) {
    OnEndPanelLoading(type);
    if (onLoaded) onLoaded(panel);
  });
}

void PanelsManagerBase::OnEndPanelLoading(const PanelType& type) {
  if (type != _firstPanel || _isFirstPanelDisplayed) return;
  _isFirstPanelDisplayed = true;
  // Panels that queued up before the first panel are held back further, until OnHidden reports
  // that a panel has gone or a pushed panel vanishes during its Setup.
  _isCloseAwaited = !_panelsQueue.Panels().empty();
}

// `onLoaded` is not called if the manager has been destroyed.
void PanelsManagerBase::InstantiateOrReusePanel(const PanelType& type, OnLoaded onLoaded) {
  GamePanelBase* panel = FindCurrentPanel(type);
  OnStartPanelLoading(type, panel != nullptr);
  // Without another panel, the screen would be black meanwhile.
  const bool mayWait = panel == nullptr && !_panelsStack.empty();
  ICoroutineRunner* runner = mayWait ? FindService<ICoroutineRunner>() : nullptr;
  // An existing instance, an empty stack or a missing runner leads to an immediate call, so
  // `onLoaded` can run before this method returns. Callers must have their state ready.
  if (runner == nullptr) {
    onLoaded(panel != nullptr ? panel : Instantiate(type));
    return;
  }
  runner->Run(Load(this, type, std::move(onLoaded)));
}

// Waits one frame so that a loading indicator can appear before a large template is instantiated, and another one,
// because setting the panel up can take as long.
Sequence PanelsManagerBase::Load(Ref<PanelsManagerBase> manager, PanelType type, OnLoaded onLoaded) {
  co_await NextFrame();
  if (!manager) co_return;
  // An exception must not end the coroutine here: `onLoaded` still has to be called, with null if
  // need be, or the manager would wait for this load forever.
  manager->CallGuarded([&] {  // another request may have loaded it
    if (manager->FindCurrentPanel(type) == nullptr) manager->Instantiate(type);
  });
  co_await NextFrame();
  // Looked up again instead of kept, because the instance may have been destroyed during the frame
  // in between.
  if (manager) onLoaded(manager->FindCurrentPanel(type));
}

GamePanelBase* PanelsManagerBase::Instantiate(const PanelType& type) {
  const SceneObject* original = Templates::Find(type.Name());
  const auto fail = [&](const std::string& reason) {
    Log().Error(reason + type.Name());
    Log().Error("Could not find panel of type: " + type.Name());
    return nullptr;
  };
  if (original == nullptr) return fail("cannot find panel prefab resource path for type: ");
  Log().Info("loading panel from resources: " + type.Name());
  // Checked on the template, so that a failure leaves no useless instance behind.
  if (original->GetComponent<GamePanelBase>() == nullptr) return fail("cannot find panel: ");
  // The panel is activated after Setup.
  auto* panel = ResourceManager::InstantiateInactive(*original, _panelsRoot.Get()).GetComponent<GamePanelBase>();
  // The type comes before the registration, because FindCurrentPanel compares the types of the
  // registered instances.
  panel->SetType(type);
  _instantiatedPanels.emplace_back(panel);
  return panel;
}

// --- Changing the stack

void PanelsManagerBase::Apply(FunctionRef<void()> change) {
  // Calls nest: a panel that closes itself in Setup takes the count from 1 to 2 and back to 1, and
  // sorting and reporting wait until it is 0. CallGuarded swallows exceptions, so the count is
  // lowered in every case.
  ++_changes;
  CallGuarded(change);
  --_changes;
  // While a panel is hiding, nothing is sorted and the flag stays set. The Apply in OnHidden then
  // gets another chance.
  if (_changes == 0 && _isSortingDue) CallGuarded([&] { SortPanelsUnlessHiding(); });
  ReportEnds();
}

// Keeps an exception in panel or listener code from leaving the stack half changed. It is logged,
// and the steps after the call still run; the result tells whether the call went through.
bool PanelsManagerBase::CallGuarded(FunctionRef<void()> call) {
  try {
    call();
    return true;
  } catch (...) {
    Log().Exception(std::current_exception());
    return false;
  }
}

void PanelsManagerBase::ShowPanelFromLoadedPrefab(GamePanelBase& panel, QueuedPanelConfig request) {
  if (!request.Config) request.Config = std::make_shared<PanelConfig>();
  Apply([&] {
    // Finish any hide animation. Its completion destroys unused panels, so protect this one.
    const Ref<GamePanelBase> other = std::exchange(_returning, &panel);
    // `_returning` is set just for this call and then restored, since the callbacks may lead to
    // another panel being shown, which sets it as well.
    panel.FinishAnimation();
    _returning = other;

    // Precedes both tests below, because whether a panel is full screen may depend on the config.
    // If a test fails, the request is dropped and its promise gives NotShown.
    panel.GenerateSettings(*request.Config);
    if (IsAlreadyShown(panel)) {
      Log().Info("same panel " + panel.Type().Name() + ", skipping");
      return;
    }
    if (panel.Settings().IsFullScreen() && !MayReplaceScreen()) {
      Log().Info("the current screen must stay, skipping " + panel.Type().Name());
      return;
    }
    Push(panel, std::move(request));
    PrintStack();
  });
}

// For a full-screen panel, popups above it are ignored.
bool PanelsManagerBase::IsAlreadyShown(const GamePanelBase& panel) const {
  const auto isRival = [&](const PanelStackData& entry) {
    return !panel.Settings().IsFullScreen() || entry.IsFullScreen;
  };
  // Request compares only with the topmost entry, but this looks deeper. Take a screen Lobby with
  // a popup Shop over it: a request for Lobby skips Shop, finds Lobby and is a repetition. If Shop
  // were asked for again, it would be compared with the top entry, whatever that is.
  const auto rival = std::ranges::find_if(_panelsStack | std::views::reverse, isRival);
  return rival != _panelsStack.rend() && rival->Type == panel.Type();
}

void PanelsManagerBase::Push(GamePanelBase& panel, QueuedPanelConfig request) {
  const int id = ++_lastId, tabIndex = request.TabIndex;
  const PanelConfigPtr config = request.Config;
  // From here on the showing counts as having happened. ClosePanel changes the end to Closed for
  // entries of the type it was asked to close; all others keep this value.
  request.Showing->End = PanelEnd::Replaced;  // unless it is closed
  // IsSetUp is false until Setup has returned, so that UpdatePanelsVisibility does not activate
  // the panel too early if Setup changes the stack.
  _panelsStack.push_back({panel.Type(), config, tabIndex, request.Priority.Weight, id, /*IsSetUp=*/false,
                          panel.Settings().IsFullScreen(), std::move(request.Showing)});
  ++_stackVersion;
  panel.SetCloseAction(WhileAlive(this, [this](const PanelType& closed) { ClosePanel(closed, true); }));
  SortPanels();
  // Both the type and the tab must match. The first panel on another tab is treated like other
  // screens and leaves those below it that can return.
  const bool isFirst = panel.Type() == _firstPanel && tabIndex == _firstPanelTabIndex;
  if (isFirst || panel.Settings().IsFullScreen()) ClosePanelsBelowTop(isFirst);
  ConfigureTop();
  // The old panels are already closing and the top is configured when Setup runs. An exception in
  // Setup is logged, and the panel is shown all the same.
  CallGuarded([&] { panel.SetupShowing(id, config, tabIndex); });
  // Looked up by id, since Setup may have closed this panel or opened others, and a pointer into
  // the vector would no longer hold. The type would not do, as another entry may share it.
  PanelStackData* entry = FindEntry(id);
  if (entry == nullptr) {  // closed or replaced during Setup
    _isCloseAwaited = false;
    CleanScreens();
    return;
  }
  entry->IsSetUp = true;
  ShowPanelInternal(panel, entry->Priority ? SightGuard::Unexpected : SightGuard::Expected);
}

void PanelsManagerBase::ClosePanelsBelowTop(bool isFirst) {
  const PanelType top = _panelsStack.back().Type;
  std::vector<Closing> closing;
  std::vector<PanelStackData> ended;  // their configs may call back when they are destroyed
  // Runs from the top down, so that an erased entry only shifts those already visited. With Lobby,
  // which can return, then a popup, then the new screen, the popup is erased and Lobby keeps its
  // entry, though its panel closes as well. If `isFirst` is set, Lobby's entry goes too.
  for (auto index = static_cast<std::ptrdiff_t>(_panelsStack.size()) - 2; index >= 0; --index) {
    const auto entry = _panelsStack.begin() + index;
    GamePanelBase* panel = FindCurrentPanel(entry->Type);
    const bool canReturn = entry->IsFullScreen && panel != nullptr && panel->Settings().CanBackToThisPanel();
    // An older entry of the same type shares its instance with the new top, which must not be
    // closed.
    if (entry->Type != top) AddTo(closing, panel);
    if (isFirst || !canReturn) {
      ended.push_back(std::move(*entry));
      _panelsStack.erase(entry);
    }
  }
  ended.clear();
  ClosePanels(closing);
}

void PanelsManagerBase::ClosePanel(const PanelType& type, bool closePanelsAbove) {
  if (!type) return;
  const auto neglect = [this](const std::string& reason) {
    Log().Info(reason);
    PrintStack();
  };
  // A lone entry stays, even if it is a popup.
  if (_panelsStack.size() == 1) {
    neglect("last panel, not closing");
    return;
  }
  const Ref<GamePanelBase> panel = FindCurrentPanel(type);
  if (!panel) {
    neglect("panel to close is null: " + type.Name() + ", neglecting close");
    return;
  }
  const auto found = std::ranges::find(_panelsStack | std::views::reverse, type, &PanelStackData::Type);
  if (found == _panelsStack.rend()) {
    neglect("panel to close is not on stack: " + type.Name() + ", neglecting close");
    return;
  }

  // The base of a reverse iterator lies one past its element, hence the step back.
  auto place = std::prev(found.base());
  const auto to = closePanelsAbove ? _panelsStack.end() : std::next(place);
  // A screen that lies directly on itself closes at once.
  while (place->IsFullScreen && place != _panelsStack.begin() && std::prev(place)->Type == type) --place;

  // The last panel, and the last full-screen panel below the popups, never close.
  const bool isLast = place->IsFullScreen
                          ? std::ranges::none_of(_panelsStack.begin(), place, &PanelStackData::IsFullScreen)
                          : place == _panelsStack.begin() && closePanelsAbove;
  // The last panel is spared, but those above it still go: closing Lobby under a popup removes
  // only the popup. If `closePanelsAbove` is false, the range is empty and the call is neglected.
  // With Lobby, Shop, Shop and a popup, closing Shop starts at the lower Shop, removes three
  // entries and leaves Lobby.
  const auto from = isLast ? std::next(place) : place;
  if (from == to) {
    neglect("last panel, not closing");
    return;
  }

  Log().Info("closing panel: " + type.Name());
  // An id rather than a type, because the same screen may be on the stack twice with different
  // configs.
  const int before = TopFullScreen();
  std::vector<Closing> closing;
  for (auto entry = to; entry != from;) {
    --entry;
    AddTo(closing, FindCurrentPanel(entry->Type));
    // Panels that go along with the requested one keep Replaced. Entries made in Awake have no
    // showing.
    if (entry->Type == type && entry->Showing) entry->Showing->End = PanelEnd::Closed;
  }
  // Moved out first, so that the stack is complete and consistent by the time the configs are
  // destroyed inside Apply.
  std::vector<PanelStackData> ended(std::make_move_iterator(from), std::make_move_iterator(to));
  _panelsStack.erase(from, to);
  ++_stackVersion;
  const int now = TopFullScreen();
  Apply([&] {
    ended.clear();  // the configs may call back when they are destroyed
    ClosePanels(closing);
    // If another screen is now uppermost, it has to be set up and shown. Otherwise the screen
    // stays, and only what the closed popups covered is brought back.
    if (now != before) {
      ShowAgain(now);
    } else {
      RestartSight(SightGuard::Known);
      UpdatePanelsVisibility();
      UpdatePanelOnSurface();
    }
    ConfigureTop();
    // Only marked, since a popup that has just begun to hide must stay in front until it is gone.
    _isSortingDue = true;
  });
  PrintStack();
}

void PanelsManagerBase::ShowAgain(int id) {
  PanelStackData* entry = FindEntry(id);
  GamePanelBase* panel = entry == nullptr ? nullptr : FindCurrentPanel(entry->Type);
  if (panel == nullptr) return;
  SetupAs(*panel, *entry);
  // Setup may have closed the panel, or put something else in its place.
  if (FindEntry(id) == nullptr) return;
  if (!ShouldShow(*panel)) {
    // No show animation runs in this case, so nothing else would deactivate the screen that was
    // just closed.
    RetireReplaced();
    return;  // covered by a popup; shown when that closes
  }
  Log().Info("showing current panel: " + panel->Type().Name());
  SortPanels();
  ShowPanelInternal(*panel, SightGuard::Known);
}

PanelConfigPtr PanelsManagerBase::FindConfig(const PanelType& type) const {
  const PanelStackData* entry = FindEntry(type);
  return entry == nullptr ? nullptr : entry->Config;
}

void PanelsManagerBase::ReplaceConfig(const PanelType& type, PanelConfigPtr config) {
  // If the type is on the stack more than once, only its topmost entry changes.
  const auto found = std::ranges::find(_panelsStack | std::views::reverse, type, &PanelStackData::Type);
  if (found == _panelsStack.rend()) return;
  const int id = found->Id;
  const PanelConfigPtr former = std::exchange(found->Config, std::move(config));  // may call back when it is destroyed
  const Ref<GamePanelBase> panel = FindCurrentPanel(type);
  // A panel that is inactive needs nothing now: SetupAs reads the new config from the entry when
  // the panel comes back.
  if (!panel || !panel->Host().IsActive()) return;
  Apply([&] {
    panel->FinishAnimation();
    // Switched off and on around Setup so that OnEnable runs again with the new config. If Setup
    // removes the entry, the panel stays inactive. Activation may remove it as well, hence the
    // last test before the event.
    panel->Host().SetActive(false);
    if (PanelStackData* entry = FindEntry(id)) SetupAs(*panel, *entry);
    if (FindEntry(id) == nullptr) return;
    panel->Host().SetActive(true);
    RestartSight(SightGuard::Expected);
    if (FindEntry(id) != nullptr) CallGuarded([&] { _panelOpened.Raise(*panel); });
  });
}

void PanelsManagerBase::DropQueuedPanels() {
  // Both are moved to locals, so the members are already empty when the configs and showings are
  // destroyed and may call back. The loading flag stays set, because the load itself goes on until
  // OnPanelLoaded.
  const auto loading = std::exchange(_loading, std::nullopt);
  const auto dropped = std::exchange(_panelsQueue, {});
}

void PanelsManagerBase::ForceCloseAllPanels() {
  // Collected first, since the panels are found through the entries that the next line removes.
  const std::vector<GamePanelBase*> panels = PanelsFromTop();
  std::exchange(_panelsStack, {}).clear();  // the configs may call back when they are destroyed
  ++_stackVersion;
  for (GamePanelBase* panel : panels) {
    // There are no hide animations here. Panels that were inactive raise no event.
    if (!panel->Host().IsActive()) continue;
    panel->Host().SetActive(false);
    CallGuarded([&] { _panelClosed.Raise(*panel); });
  }
  RetireReplaced();  // a screen that was being replaced starts anew if it is shown next
  PrintStack();
}

// --- One panel

// The global menus lie beside the panels, and change with them.
void PanelsManagerBase::RestartSight(SightGuard::Delay delay) {
  if (_panelsRoot) SightGuard::Restart(*_panelsRoot, delay);
}

void PanelsManagerBase::ShowPanelInternal(GamePanelBase& panel, SightGuard::Delay delay) {
  Log().Info("showing panel " + panel.Type().Name());
  panel.FinishAnimation();  // or a pending hide animation would deactivate it
  panel.Host().SetActive(true);
  if (FindEntry(panel.Type()) == nullptr) return;  // it closed itself on activation
  RestartSight(delay);
  // Runs after the show animation, so the old screen remains behind the new one while that
  // appears. Covered panels are hidden and unused ones destroyed only then.
  auto onShown = WhileAlive(this, [this] {
    Apply([&] {
      RetireReplaced();
      UpdatePanelsVisibility();
      CleanScreens();
    });
  });
  const auto isBelow = [&](const Ref<GamePanelBase>& other) {
    return IsThere(other) && other != &panel && other->Host().IsActive();
  };
  const bool isAlone = std::ranges::none_of(_instantiatedPanels, isBelow);  // it would fade in over an empty screen
  // StartShowAnimation does not call back when it returns false, so the callback is called by
  // hand; without it the replaced screen would stay active.
  if (!panel.StartShowAnimation(onShown, /*instant=*/isAlone)) onShown();
  // Raised when the animation has started, not when it is over, unless the panel appeared at once.
  CallGuarded([&] { _panelOpened.Raise(panel); });
}

void PanelsManagerBase::AddTo(std::vector<Closing>& panels, GamePanelBase* panel) {
  // One instance may stand behind several entries but must be closed once. The show count is noted
  // so that ClosePanels can tell whether the panel has been shown again since.
  const bool isNew = std::ranges::find(panels, Ref(panel), &Closing::Panel) == panels.end();
  if (panel != nullptr && isNew) panels.push_back({panel, panel->ShowCount()});
}

void PanelsManagerBase::ClosePanels(const std::vector<Closing>& panels) {
  // Noted before an animation is finished below, since that may run RetireReplaced, which
  // deactivates screens without raising the closed event. Panels that are already hiding are left
  // out, because their event came when the hiding began.
  std::vector<Ref<GamePanelBase>> openScreens;
  for (const auto& [panel, showCount] : panels) {
    if (IsThere(panel) && panel->Host().IsActive() && panel->Settings().IsFullScreen() && !panel->IsHiding()) {
      openScreens.push_back(panel);
    }
  }
  for (const auto& [panel, showCount] : panels) {
    if (panel) panel->FinishAnimation();
    // A callback of this or an earlier panel may have shown it again.
    if (!panel || panel->ShowCount() != showCount) continue;
    if (IsThere(panel) && panel->Host().IsActive()) {
      ClosePanelInternal(*panel);
    } else if (std::ranges::count(openScreens, panel) > 0) {
      // Finishing a show animation has already deactivated the replaced screen.
      CallGuarded([&] { _panelClosed.Raise(*panel); });
    }
  }
}

void PanelsManagerBase::ClosePanelInternal(GamePanelBase& panel) {
  // Holds a Ref, as the panel may be destroyed before the animation ends.
  auto onHidden = WhileAlive(this, [this, closed = Ref(&panel)] { OnHidden(closed); });
  if (!panel.StartHideAnimation(onHidden)) onHidden();
  CallGuarded([&] { _panelClosed.Raise(panel); });
}

void PanelsManagerBase::OnHidden(const Ref<GamePanelBase>& panel) {
  Apply([&] {
    // Only popups are switched off here. A full-screen panel is left to RetireReplaced, so that no
    // gap appears before its successor does.
    if (IsThere(panel) && !panel->Settings().IsFullScreen()) {
      panel->Host().SetActive(false);
      // With the popups Info, Offer and Info on the stack, closing the upper Info hides the
      // instance that the lower one needs as well. Unless Offer covers everything, it is set up
      // again with the lower entry's config, and UpdatePanelsVisibility activates it.
      const PanelStackData* below = FindEntry(panel->Type());
      if (below != nullptr && ShouldShow(*panel)) {  // it is also lower on the stack
        SetupAs(*panel, *FindEntry(below->Id));
        ConfigureTop();
        UpdatePanelsVisibility();
      }
    }
    CleanScreens();
    // Something has closed, so the queue held back by OnEndPanelLoading may move on.
    if (_isFirstPanelDisplayed) _isCloseAwaited = false;
  });
}

void PanelsManagerBase::SetupAs(GamePanelBase& panel, PanelStackData& entry) {
  panel.GenerateSettings(*entry.Config);
  // Stored again, because the new settings may differ from those at the time of the push.
  entry.IsFullScreen = panel.Settings().IsFullScreen();
  const PanelStackData showing = entry;  // the panel may change the stack
  CallGuarded([&] { panel.SetupShowing(showing.Id, showing.Config, showing.TabIndex); });
}

void PanelsManagerBase::ConfigureTop() {
  GamePanelBase* top = _panelsStack.empty() ? nullptr : FindCurrentPanel(_panelsStack.back().Type);
  if (top != nullptr) CallGuarded([&] { AdditionalConfiguration(top->Settings()); });
}

void PanelsManagerBase::UpdatePanelOnSurface() {
  GamePanelBase* top = _panelsStack.empty() ? nullptr : FindCurrentPanel(_panelsStack.back().Type);
  // Needed only if the screen has stayed the same; ShowAgain calls Setup on a screen that returns.
  if (top != nullptr && top->Settings().UpdateOnSurface()) SetupAs(*top, _panelsStack.back());
}

// --- All panels

// A full-screen panel stays active until its replacement has appeared.
void PanelsManagerBase::RetireReplaced() {
  const PanelStackData* top = FindEntry(TopFullScreen());
  const GamePanelBase* shown = top == nullptr ? nullptr : FindCurrentPanel(top->Type);
  // Works on a copy, because deactivating a panel can run code that changes the list of instances.
  for (const Ref<GamePanelBase>& panel : std::vector(_instantiatedPanels)) {
    if (IsThere(panel) && panel != shown && panel->Settings().IsFullScreen()) panel->Host().SetActive(false);
  }
}

bool PanelsManagerBase::ShouldShow(const GamePanelBase& panel) const {
  // From the top down, panels show up to and including the first that covers all. With a popup
  // over Shop over Lobby, both of them screens, the popup and Shop show and Lobby does not.
  for (const GamePanelBase* shown : PanelsFromTop()) {
    if (shown == &panel) return true;
    if (CoversAll(*shown)) return false;
  }
  return false;
}

bool PanelsManagerBase::CoversAll(const GamePanelBase& panel) {
  return panel.Settings().IsFullScreen() || panel.Settings().CoverWholeScreen();
}

void PanelsManagerBase::UpdatePanelsVisibility() {
  // Activation below may change the stack and make the list of panels outdated. The version
  // reveals this, and the method starts over with the new stack.
  const int version = _stackVersion;
  bool isCovered = false;
  for (GamePanelBase* panel : PanelsFromTop()) {
    // PanelsFromTop returns only panels that have an entry, so the lookup finds one. The skipped
    // panel does not yet cover those below, which stay visible until it appears.
    if (!FindEntry(panel->Type())->IsSetUp) continue;  // about to be shown
    if (isCovered) {
      panel->ChangeVisibility(false);
      continue;
    }
    if (!panel->IsVisible()) {
      panel->Host().SetActive(true);
      RestartSight(SightGuard::Known);
      // Brought back at once and without a callback, as the panel was merely hidden and replaces
      // nothing.
      panel->StartShowAnimation(nullptr, true);
      if (version != _stackVersion) {
        UpdatePanelsVisibility();
        return;  // activation changed the stack
      }
    } else if (!panel->TakesInput() && !panel->IsHiding()) {
      panel->ChangeVisibility(true);  // it was closed without an animation and is back on top before it was hidden
    }
    isCovered = CoversAll(*panel);
  }
  PrintStack();
}

void PanelsManagerBase::CleanScreens() {
  const auto isUnused = [this](const Ref<GamePanelBase>& panel) {
    // Visible panels are spared, among them popups that are still fading out; they are handled
    // when their animation has ended.
    if (!IsThere(panel) || panel == _returning || panel->IsVisible()) return false;
    const bool isLoading = _loading && _loading->PanelType == panel->Type();
    return !isLoading && FindEntry(panel->Type()) == nullptr;
  };
  bool anyDestroyed = false;
  const std::vector<Ref<GamePanelBase>> panels = _instantiatedPanels;
  // Iterates over a copy, since the loop erases from the member.
  for (const Ref<GamePanelBase>& panel : panels | std::views::reverse) {
    if (!isUnused(panel)) continue;
    // A kept panel is reset instead, so that its next showing starts like that of a new instance.
    if (KeepScreen(panel->Type())) {
      panel->Clean();
    } else {
      // Unregistered before it is destroyed, so that FindCurrentPanel cannot return it in between.
      std::erase(_instantiatedPanels, panel);
      DestroyPanel(*panel);
      anyDestroyed = true;
    }
  }
  const auto isLost = [](const Ref<GamePanelBase>& panel) { return !IsThere(panel); };  // destroyed externally
  if (std::erase_if(_instantiatedPanels, isLost) > 0) Log().Error("null panel in instantiated panels");
  OnCleaningScreensFinished(anyDestroyed);
}

void PanelsManagerBase::DestroyPanel(GamePanelBase& panel) {
  ResourceManager::Destroy(panel.Host());
}

void PanelsManagerBase::SortPanels() {
  // Cleared first, so that a change during sorting can ask for another round.
  _isSortingDue = false;
  std::vector<GamePanelBase*> order = PanelsFromTop();
  std::ranges::reverse(order);
  // From the bottom up, each panel becomes the last sibling in turn, so the top of the stack ends
  // last. Panels without an entry are left behind them all.
  for (GamePanelBase* panel : order) panel->Host().SetAsLastSibling();
  AdditionalSorting(order);
}

// Sorting moves the stack to the front, which would hide a closing popup behind its screen.
void PanelsManagerBase::SortPanelsUnlessHiding() {
  if (!IsAnyHiding()) SortPanels();
}

// --- Queries

GamePanelBase* PanelsManagerBase::GetCurrentPanel() const {
  GamePanelBase* top = _panelsStack.empty() ? nullptr : FindCurrentPanel(_panelsStack.back().Type);
  // The top entry may not be active yet, for example while its Setup runs; callers then get null.
  return top != nullptr && top->Host().IsActive() ? top : nullptr;
}

GamePanelBase* PanelsManagerBase::FindCurrentPanel(const PanelType& type) const {
  // Searches all instances, whether or not they are on the stack. Panels are told apart by name
  // alone.
  const auto isIt = [&](const Ref<GamePanelBase>& panel) { return IsThere(panel) && panel->Type() == type; };
  const auto found = std::ranges::find_if(_instantiatedPanels, isIt);
  return found == _instantiatedPanels.end() ? nullptr : found->Get();
}

bool PanelsManagerBase::IsAnyHiding() const {
  return std::ranges::any_of(_instantiatedPanels,
                             [](const auto& panel) { return IsThere(panel) && panel->IsHiding(); });
}

std::vector<PanelType> PanelsManagerBase::BackStack() const {
  std::vector<PanelType> types;
  // From the bottom to the top.
  for (const PanelStackData& entry : _panelsStack) types.push_back(entry.Type);
  return types;
}

const PanelsManagerBase::PanelStackData* PanelsManagerBase::FindEntry(const PanelType& type) const {
  // Finds the topmost entry of the type. Use the id to reach a particular one; either pointer
  // holds only until the stack changes.
  const auto found = std::ranges::find(_panelsStack | std::views::reverse, type, &PanelStackData::Type);
  return found == _panelsStack.rend() ? nullptr : &*found;
}
PanelsManagerBase::PanelStackData* PanelsManagerBase::FindEntry(int id) {
  const auto found = std::ranges::find(_panelsStack, id, &PanelStackData::Id);
  return found == _panelsStack.end() ? nullptr : &*found;
}

int PanelsManagerBase::TopFullScreen() const {
  const auto found = std::ranges::find_if(_panelsStack | std::views::reverse, &PanelStackData::IsFullScreen);
  // 0 stands for no full-screen entry.
  return found == _panelsStack.rend() ? 0 : found->Id;
}

std::vector<GamePanelBase*> PanelsManagerBase::PanelsFromTop() const {
  std::vector<GamePanelBase*> panels;
  for (const PanelStackData& entry : _panelsStack | std::views::reverse) {
    GamePanelBase* panel = FindCurrentPanel(entry.Type);
    // A panel with several entries counts once, at its highest place: Lobby, Info, Offer, Info
    // gives Info, Offer, Lobby.
    if (panel != nullptr && std::ranges::find(panels, panel) == panels.end()) panels.push_back(panel);
  }
  return panels;
}

void PanelsManagerBase::PrintStack() const {
  std::string text = "STACK:\n";
  for (const PanelStackData& entry : _panelsStack) {
    const GamePanelBase* panel = FindCurrentPanel(entry.Type);
    const auto flagText = [&](bool isSo) { return panel == nullptr ? "null" : isSo ? "True" : "False"; };
    // The arguments are evaluated before `flagText` tests for null, so they need their own test.
    text += entry.Type.Name() + " enabled: " + flagText(panel != nullptr && panel->Host().IsActive()) +
            " visible: " + flagText(panel != nullptr && panel->IsVisible()) + " priority: " + TextOf(entry.Priority) +
            "\n";
  }
  Log().Info(text);
}

// --- Queued panels

bool PanelsManagerBase::IsQueued(const PanelType& type) const {
  // Counts the request that is loading too, which IsAskedForAgain does not.
  return _panelsQueue.IsQueued(type) || (_loading && _loading->PanelType == type);
}

const PanelsManagerBase::PanelStackData* PanelsManagerBase::TopmostWithPriority() const {
  const auto hasPriority = [](const PanelStackData& entry) { return entry.Priority.has_value(); };
  const auto found = std::ranges::find_if(_panelsStack | std::views::reverse, hasPriority);
  return found == _panelsStack.rend() ? nullptr : &*found;
}

bool PanelsManagerBase::IsOutranked(std::optional<int> priority) const {
  const PanelStackData* shown = TopmostWithPriority();
  // Equal values block as well: with 5 on the stack, 5 and 7 wait while 3 may open. A request
  // without a priority is never outranked.
  return priority && shown != nullptr && *shown->Priority <= *priority;
}

bool PanelsManagerBase::IsPanelDue() const {
  const auto isDue = [this](const QueuedPanelConfig& panel) {
    // A running hide animation is left out on purpose, as it ends by itself in a moment; the
    // obstacles listed here may last.
    return !IsOnWrongScreen(panel.Config) && !IsQueuedBlocked(panel.PanelType) && !IsOutranked(panel.Priority.Weight);
  };
  return _isLoadingPanel ||
         (_isFirstPanelDisplayed && !_isCloseAwaited && std::ranges::any_of(_panelsQueue.Panels(), isDue));
}

bool PanelsManagerBase::IsOnWrongScreen(const PanelConfigPtr& config) const {
  if (!config || !NeedsFirstPanel(*config)) return false;
  const auto screen = std::ranges::find_if(_panelsStack | std::views::reverse, &PanelStackData::IsFullScreen);
  // Popups do not matter, only the uppermost screen. Without a screen on the stack, nothing is
  // wrong.
  return screen != _panelsStack.rend() && screen->Type != _firstPanel;
}

// A panel that waits for the first one does not keep the player from opening it elsewhere.
bool PanelsManagerBase::IsAskedForAgain(const PanelType& type, const PanelConfigPtr& config) const {
  if (config && config->IgnoresQueued) return false;
  return std::ranges::any_of(_panelsQueue.Panels(), [&](const QueuedPanelConfig& queued) {
    // If the queued panel waits for the first screen and the new request does not need it, the new
    // one may go ahead. If both need it, or the queued one is not held back by the screen, the new
    // one is a repetition.
    return queued.PanelType == type && (IsOnWrongScreen(config) || !IsOnWrongScreen(queued.Config));
  });
}

bool PanelsManagerBase::ShouldEnqueuePanel(const QueuedPanelConfig& panel) const {
  const std::optional<int> priority = panel.Priority.Weight;
  // Without a priority a panel does not wait here; with one, a single obstacle is enough.
  return priority && (!_isFirstPanelDisplayed || IsOnWrongScreen(panel.Config) || !MayShowQueued(panel.PanelType) ||
                      IsOutranked(priority));
}

// Returns the first panel of the queue that nothing holds back now, or null.
const QueuedPanelConfig* PanelsManagerBase::FirstThatMayShow() const {
  const auto mayShow = [this](const QueuedPanelConfig& panel) {
    // A blocked panel does not hold up those behind it: the search goes on to the first that may
    // show.
    return panel.Priority.ShowImmediately || (!IsAnyHiding() && !ShouldEnqueuePanel(panel));
  };
  const auto& panels = _panelsQueue.Panels();
  const auto next = std::ranges::find_if(panels, mayShow);
  // The wait for a close gives way only if the panel at the front is to be shown immediately.
  const bool isWaitingForClose = _isCloseAwaited && !panels.empty() && !panels.front().Priority.ShowImmediately;
  return next == panels.end() || isWaitingForClose ? nullptr : &*next;
}

void PanelsManagerBase::EnqueuePanel(QueuedPanelConfig panel) {
  Log().Info("Enqueueing panel: " + panel.PanelType.Name());
  // Needs a weight, which both callers have checked.
  panel.Priority = PanelShowPriority::QueuedPanelPriority(*panel.Priority.Weight);
  _panelsQueue.Add(std::move(panel));
}

void PanelsManagerBase::EnqueuePanelForImmediateRetry(QueuedPanelConfig panel) {
  Log().Info("Enqueueing panel for immediate show retry: " + panel.PanelType.Name());
  // For a request that came while another panel was loading. It may have no weight, and in the
  // queue it passes the tests that FirstThatMayShow applies to others.
  panel.Priority = PanelShowPriority::ImmediateRetryPriority(panel.Priority.Weight);
  _panelsQueue.Add(std::move(panel));
}

void PanelsManagerBase::Update() {
  // Catches ends that arose outside Apply, such as those of requests dropped from the queue.
  ReportEnds();
  ShowEnqueuedPanel();
}

void PanelsManagerBase::ShowEnqueuedPanel() {
  const QueuedPanelConfig* next = _isLoadingPanel ? nullptr : FirstThatMayShow();
  if (next == nullptr) return;
  Log().Info("trying to show panel from queue: " + next->PanelType.Name());
  // Taken out of the queue first, or Request would find the panel there and refuse it as a
  // repetition. The result is not needed, since the original caller already holds the promise.
  Request(_panelsQueue.Take(*next));
}

void PanelsManagerBase::PrintQueuedPopupsStack() const {
  std::string text = "Queued popups stack:\n";
  // Printed first, since its priority is the one that queued panels are measured against.
  if (const PanelStackData* shown = TopmostWithPriority()) {
    text += Format("last visible with priority: {0}, priority: {1}\n", shown->Type.Name(), *shown->Priority);
  }
  for (const QueuedPanelConfig& panel : _panelsQueue.Panels()) {
    const std::optional<int> weight = panel.Priority.Weight;
    text += Format("{0}, showImmediately: {1}, priority: {2})\n", panel.PanelType.Name(),
                   panel.Priority.ShowImmediately, weight ? std::to_string(*weight) : "");
  }
  Log().Info(text);
}

}  // namespace Halvik
