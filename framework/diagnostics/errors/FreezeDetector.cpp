/*
 * Collects breadcrumbs while frames run and turns them into one error when the frames stop. The
 * tap collector, FreezeDetectorInfo events and opened panels all end in TapInfo, which stamps each
 * text with frame and time and keeps the newest ones. OnStall runs on the pool thread, so _lock
 * guards the breadcrumbs and the panel names. The mutex is not recursive: no method may call
 * TapInfo or GetLogInfo while holding it.
 */
#include "framework/diagnostics/errors/FreezeDetector.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "framework/ui/panels/IPanelsManager.h"

namespace Halvik::ErrorLogger {

// Describes each touch that begins or ends.
class ScreenTapCollector : public Component {
 public:
  WeakEvent<std::string> TapInfo;

 private:
  void Update() override {
    const Platform platform = DeviceInfo::Platform();
    if (!DeviceInfo::IsEngineEditor() && platform != Platform::Android && platform != Platform::IOS) {
      Services::Log()->Error("unsupported platform for freeze detection");
      // Deactivating the host ends the updates, so the error is not logged again each frame.
      Host().SetActive(false);
      return;
    }
    for (const Touch& touch : Input::Touches()) {
      if (touch.Phase == TouchPhase::Began) Raise("BEGAN", touch.Position);
      if (touch.Phase == TouchPhase::Ended) Raise("ENDED", touch.Position);
    }
    // With a touch present the mouse is skipped, so a touch that also shows up as a mouse button
    // is not described twice.
    if (!Input::Touches().empty()) return;
    for (const int button : {0, 1}) {  // on a desktop the mouse is the finger
      if (Input::WentDown(button)) Raise("BEGAN", Input::Position());
      if (Input::WentUp(button)) Raise("ENDED", Input::Position());
    }
  }

  void Raise(std::string_view phase, Vector2 position) {
    TapInfo.Raise(
        Format("touch {0}, position {1}x{2}", phase, static_cast<int>(position.X), static_cast<int>(position.Y)));
  }
};

TYPE(ScreenTapCollector, Component) {}

std::shared_ptr<FreezeDetector> FreezeDetector::Create(ServiceLocator& core) {
  auto detector = std::make_shared<FreezeDetector>(core);
  // Needs the shared_ptr made above: it hands further shared pointers to the pool action and the
  // ticker, which keep the detector alive.
  detector->Watch(core, "halvik_FreezeDetector", STEP_MS);
  SceneObject& collector = SceneObject::Create("ScreenTapCollector");
  collector.KeepAlive();
  collector.AddComponent<ScreenTapCollector>().TapInfo.Subscribe(detector.get(), &FreezeDetector::TapInfo);
  core.EventsHub->Subscribe<FreezeDetectorInfo>(detector.get());
  core.OnServiceCreated<IPanelsManager>().Then(detector.get(), [watcher = detector.get()](IPanelsManager* panels) {
    panels->PanelOpenedEvent().Subscribe(watcher, &FreezeDetector::OnPanelOpened);
  });
  return detector;
}

// The screen size is taken once; a later change does not show in the summary.
FreezeDetector::FreezeDetector(const ServiceLocator& core)
    : _logger(core.Logger), _timestampGenerator(core.TimestampGenerator), _screen(Screen::Size()) {}

void FreezeDetector::OnEvent(FreezeDetectorInfo& event) {
  if (event.Info == FreezeDetectorInfo::InfoType::CustomInfo) {
    TapInfo(event.Message);
    return;
  }
  TapInfo("panel opened: " + event.Message);
  const std::scoped_lock lock(_lock);
  // With "Shop" current, opening "Inbox" leaves "Shop" as previous and "Inbox" as current.
  _previousPanel = std::exchange(_currentPanel, event.Message);
}

void FreezeDetector::OnPanelOpened(GamePanelBase& panel) {
  FreezeDetectorInfo opened(panel.Type().Name(), FreezeDetectorInfo::InfoType::PanelOpened);
  OnEvent(opened);
}

void FreezeDetector::TapInfo(const std::string& text) {
  const auto milliseconds = static_cast<std::int64_t>(_timestampGenerator->GetMillisecondsFromStartupDouble());
  const std::scoped_lock lock(_lock);
  _info.push_back(Format("[{0}] [{1}] {2}", Time::FrameCount(), milliseconds, text));
  // The 65th entry pushes out the oldest.
  if (_info.size() > MaxBreadcrumbs) _info.pop_front();
}

std::string FreezeDetector::GetLogInfo() const {
  const std::scoped_lock lock(_lock);
  std::string text =
      Format("screen: {0}x{1}\ncurrent panel: {2}\nprevious panel: {3}\nlog: [frame] [ms_from_startup] info \n",
             static_cast<int>(_screen.X), static_cast<int>(_screen.Y), _currentPanel, _previousPanel);
  for (const std::string& breadcrumb : _info) text += breadcrumb + "\n";
  if (!_info.empty()) text.pop_back();
  return text;
}

bool FreezeDetector::OnStall(std::int64_t milliseconds) {
  const std::int32_t delay = _delayMS;
  // False makes the watcher ask again after the next step. With the default delay of 5000 and
  // steps of 500, the calls after a frame come with 1000, 1500 and so on, and the one with 5000
  // reports.
  if (delay <= 0 || milliseconds < delay) return false;
  std::unique_lock lock(_lock);
  const std::string panel = _currentPanel;
  lock.unlock();
  _logger->Error("main thread freeze " + panel, {GetLogInfo()});
  return true;
}

}  // namespace Halvik::ErrorLogger
