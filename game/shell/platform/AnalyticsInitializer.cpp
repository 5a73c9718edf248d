/*
 * Starts the analytics, store, Firebase, notification, Facebook and support services from a list
 * of steps that a coroutine works through, then calls back. Awake registers the object, and the
 * first Initialize subscribes to game states and begins the run. The order of the steps matters,
 * as later ones look up services that earlier ones create. A missing service is skipped and an
 * exception is logged, so neither keeps the callback from coming. Afterwards, logins trigger the
 * sending of the attribution id, and Firebase links go to DeepLinks.
 */
#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/shell/boot/DeepLinks.h"
#include "game/shell/contracts/services/IPlatformStartup.h"
#include "game/shell/payments/StoreInitializer.h"
#include "game/shell/performance/GamePerformanceManager.h"
#include "game/shell/platform/NotificationsInitializer.h"
#include "services/platform/IAppLinks.h"
#include "services/platform/IAppTracking.h"
#include "services/platform/analytics/Analytics.h"
#include "services/platform/attribution/AppsFlyerService.h"
#include "services/platform/facebook/FacebookService.h"
#include "services/platform/firebase/FirebaseCore.h"
#include "services/platform/support/HelpshiftInitializer.h"

namespace Zemlo {

using AppsFlyer::AppsFlyerService;

// Starts the platform's services, one per frame so that the loading screen keeps moving.
class AnalyticsInitializer : public Component, public IPlatformStartup, public IEventListener<GameStateEventData> {
 public:
  void Initialize(std::function<void()> onFinishedOnce) override;
  void OnEvent(GameStateEventData& event) override;

 protected:
  void Awake() override { Services::Core()->AddSceneService<IPlatformStartup>(this); }

 private:
  friend struct AnalyticsInitializerType;

  struct Step {
    const char* Name;
    std::function<void()> Run;
  };

  std::vector<Step> Steps();
  Sequence RunSteps(std::function<void()> onFinished);
  void CreateFirebase();
  void OnDynamicLink(const std::string& link);

  Ref<StoreInitializer> _storeInitializer;
  Ref<NotificationsInitializer> _notificationsInitializer;
  Ref<HelpshiftInitializer> _helpshiftInitializer;

  const std::shared_ptr<ILogger> _logger = LoggerFor("INIT");
  // Set when the steps begin, not when they are done.
  bool _initialized = false;
};

TYPE(AnalyticsInitializer, Component) {
  Field("_storeInitializer", &AnalyticsInitializer::_storeInitializer);
  Field("_notificationsInitializer", &AnalyticsInitializer::_notificationsInitializer);
  Field("_helpshiftInitializer", &AnalyticsInitializer::_helpshiftInitializer).Optional();
}

namespace {

// Start and finish have to use the same name, as the manager finds the recording by it.
constexpr const char* StartupRecording = "analytics_init";

// Calls the method, unless its object is missing.
template <class T, class TMethod>
void CallIfPresent(T* object, TMethod method) {
  if (object != nullptr) (object->*method)();
}

void InitializeFacebook() {
  auto* facebook = FindService<IFacebook>();
  if (!facebook) return;
  facebook->Initialize();
  const auto* tracking = FindService<IAppTracking>();
  // Without a tracking service this passes false: only an explicit authorization turns tracking
  // on.
  facebook->SetAdvertiserTrackingEnabled(tracking && tracking->Status() == AuthorizationStatus::Authorized);
}

// If the server already knows the id, there is no answer, which also ends the attempts.
void SendAttributionId(const std::string& id, std::function<void(bool)> onFinished) {
  const LocalDataManager* localData = GameServices::LocalData();
  if (localData != nullptr && localData->Token->Get().empty()) {
    onFinished(false);  // logged out: tries again for the next player
    return;
  }
  const Root& root = Live();
  // A list that is absent counts as not containing the id, which is then sent.
  if (root.AppsflyerIds && std::ranges::count(root.AppsflyerIds->Value(), id) > 0) return;
  if (Gameplay* gameplay = GameServices::Game()) gameplay->ServerActions->SendAppsFlyerData(id, std::move(onFinished));
}

}  // namespace

void AnalyticsInitializer::Initialize(std::function<void()> onFinishedOnce) {
  // A repeated call is answered at once, even while the steps of the first are still running, so
  // its callback does not prove that the services are up.
  if (std::exchange(_initialized, true)) {
    if (onFinishedOnce) onFinishedOnce();
    return;
  }
  // Subscribes before the steps run, so that a login during them is not missed. OnEvent does
  // nothing if AppsFlyerService does not exist yet.
  GameServices::Subscribe<GameStateEventData>(this);
  StartSequence(RunSteps(std::move(onFinishedOnce)));
}

// The steps look up their services when they run, not when the list is built, because some do not
// exist until an earlier step has created them. For example, "firebase init" finds the
// FirebaseCore that "firebase create" made a frame before.
std::vector<AnalyticsInitializer::Step> AnalyticsInitializer::Steps() {
  std::vector<Step> steps{
      {"halvik analytics create", [] { Analytics::Create(*Services::Core()); }},
      {"apps flyer create", AppsFlyerService::Create},
      {"store setup", [this] { CallIfPresent(_storeInitializer.Get(), &StoreInitializer::Setup); }},
      {"firebase create", [this] { CreateFirebase(); }},
      {"firebase init", [] { CallIfPresent(FindService<FirebaseCore>(), &FirebaseCore::Initialize); }},
      {"notifications init",
       [this] { CallIfPresent(_notificationsInitializer.Get(), &NotificationsInitializer::Setup); }},
      {"notifications ask for token",
       [] { CallIfPresent(FindService<INotificationTokenHandler>(), &INotificationTokenHandler::AskForToken); }},
      {"facebook create", FacebookFactory::Create},
      {"facebook init", InitializeFacebook},
  };
  if (_helpshiftInitializer) {
    steps.push_back(
        {"helpshift init", [this] { CallIfPresent(_helpshiftInitializer.Get(), &HelpshiftInitializer::Setup); }});
  }
  // Stays last: Analytics is created before the other services but initialized after them.
  steps.push_back({"halvik analytics init", [] { CallIfPresent(FindService<Analytics>(), &Analytics::Initialize); }});
  return steps;
}

Sequence AnalyticsInitializer::RunSteps(std::function<void()> onFinished) {
  const Ref<GamePerformanceManager> performance = FindService<GamePerformanceManager>();
  _logger->Info("started");
  co_await NextFrame();
  if (performance) performance->StartRecording(StartupRecording, GamePerformanceManager::Stage::Analytics);
  // The list lives in the coroutine's frame for the whole loop, so `step` stays valid across the
  // waits. With helpshift there are 11 steps, which makes 12 waits in all, counting the one before
  // the recording.
  for (const Step& step : Steps()) {
    _logger->Info(step.Name);
    try {
      step.Run();
    } catch (...) {
      _logger->Exception(std::current_exception());  // one broken service must not stop the game from loading
    }
    // Outside the try block, so a step that failed also gives up its frame. C++ does not allow
    // co_await inside a catch handler.
    co_await NextFrame();
  }
  _logger->Info("finished");
  if (performance) performance->FinishRecording(StartupRecording);
  if (onFinished) onFinished();
}

void AnalyticsInitializer::CreateFirebase() {
  FirebaseCore::Create(*Services::Core());
  _logger->Info("firebase dynamic links");
  // Subscribes in this step, before "firebase init" runs, so that a link reported during the
  // initialization has a receiver.
  if (auto* sdk = FindService<IFirebaseSdk>()) {
    sdk->DynamicLinkReceived.Subscribe(this, &AnalyticsInitializer::OnDynamicLink);
  }
}

void AnalyticsInitializer::OnDynamicLink(const std::string& link) {
  // The log gets only the form made by LinkForLog, while DeepLinks gets the whole link.
  Services::Log()->Info("Received dynamic link " + LinkForLog(link));
  if (auto* links = FindService<DeepLinks>()) links->Add("firebase", link);
}

void AnalyticsInitializer::OnEvent(GameStateEventData& event) {
  if (!event.Is<GameStatePlayerLoggedIn>()) return;
  // Runs on each login, so a player who logs in later also gets a try; SendAttributionId decides
  // whether anything is sent.
  if (auto* attribution = FindService<AppsFlyerService>()) attribution->SendAccountData(SendAttributionId);
}

}  // namespace Zemlo
