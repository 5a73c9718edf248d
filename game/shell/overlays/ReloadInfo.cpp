/*
 * Switches a blocker on and off as game states report reloads, social logins and downloads. After
 * a background restore or soft reload it waits for the login event, then Check repeats every few
 * frames until no request or social login is running. Hard reloads, critical errors and a closed
 * game can lift the blocker without that check. At most one check is meant to be pending, and
 * _check holds its handle.
 */
#include "engine/base/Format.h"
#include "engine/frame/Time.h"
#include "framework/core/FindService.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Blocks the screen while the game resynchronizes with the server, and until no request is in flight afterwards.
class ReloadInfo : public Component,
                   public IEventListener<GameStateEventData>,
                   public IEventListener<ErrorEventData>,
                   public IEventListener<PlayerLoggedInEventData> {
 public:
  void OnEvent(GameStateEventData& event) override;
  void OnEvent(ErrorEventData& event) override;
  void OnEvent(PlayerLoggedInEventData& event) override;

 private:
  friend struct ReloadInfoType;

  static void Log(std::string_view text) { Services::Log()->Info("reload info: " + std::string(text)); }
  static bool IsLoggingBySocials();

  void Awake() override;
  void OnPause(bool isPaused);

  // Without a blocker object this is false, so the code that depends on a running block is
  // skipped.
  bool IsBlocking() const { return _blocker && _blocker->State() == 1; }
  void SetBlocking(bool isBlocking, std::string_view logLine);
  void StopBlockingClosedGame();
  void StopCheck();
  void ScheduleCheck();
  void Check();

  Ref<MultiSwitch> _blocker;
  int _checkDelayFrames = 10;
  int _blockerMinSeconds = 10;  // a shorter stay in the background shows no blocker

  SequenceHandle _check;
  std::optional<double> _pausedAt;
  double _lastTimeInBackground = 0;
  bool _isBlockingForDownload = false;  // and for no other reason
};

TYPE(ReloadInfo, Component) {
  Field("_blocker", &ReloadInfo::_blocker);
  Field("_checkDelayFrames", &ReloadInfo::_checkDelayFrames);
  Field("_blockerMinSeconds", &ReloadInfo::_blockerMinSeconds);
}

void ReloadInfo::Awake() {
  GameServices::Subscribe<GameStateEventData>(this);
  GameServices::Subscribe<ErrorEventData>(this);
  if (Services::Initialized() && Services::Core()->ApplicationController) {
    Services::Core()->ApplicationController->AddOnApplicationPause({this, &ReloadInfo::OnPause});
  }
}

void ReloadInfo::OnPause(bool isPaused) {
  if (isPaused) {
    Log("stopwatch restart");
    _pausedAt = Time::RealtimeSinceStartup();
    return;
  }
  // Taking the value out of _pausedAt makes a resume without a pause before it keep the last
  // measured time.
  if (_pausedAt) _lastTimeInBackground = Time::RealtimeSinceStartup() - *std::exchange(_pausedAt, std::nullopt);
  Log("stopwatch stop");
}

void ReloadInfo::OnEvent(GameStateEventData& event) {
  // Tested before the other states, so that none of them can switch the blocker on once the game
  // is closed.
  if (Live().IsGameClosed()) {
    StopBlockingClosedGame();
  } else if (event.Is<GameStateBackgroundRestoreStarted>()) {
    Log(Format("last time in background: {0}, min: {1}", _lastTimeInBackground, _blockerMinSeconds));
    // Paused at 100 and resumed at 115 seconds gives 15, which blocks with the default minimum of
    // 10. A stay of exactly 10 does not.
    if (_lastTimeInBackground > _blockerMinSeconds) SetBlocking(true, "enable");
  } else if (event.Is<GameStateSoftReloadStarted>() || event.Is<GameStateSocialLoggingStarted>()) {
    SetBlocking(true, "enable");
  } else if (event.Is<GameStateBackgroundRestoreFinished>() || event.Is<GameStateSoftReloadFinished>()) {
    // The end of the reload does not lift the blocker yet. The login event that follows starts the
    // checks, and it is listened to only while there is a block to lift.
    if (IsBlocking()) GameServices::Subscribe<PlayerLoggedInEventData>(this);
  } else if (event.Is<GameStateSocialLoggingFinished>() || event.Is<GameStateStaticDataDownloaded>() ||
             (event.Is<GameStateStaticDataDownloadFailed>() && _isBlockingForDownload)) {
    // Check may schedule a successor and overwrite _check, after which an older pending check
    // could no longer be stopped.
    StopCheck();
    Check();
  } else if (event.Is<GameStateHardReloadFinished>()) {
    // A hard reload can finish in the middle of a social login. The blocker then keeps its state,
    // and the end of the social login runs the check.
    if (IsLoggingBySocials()) {
      Log(Format("still logging by socials, blocker state - {0}", _blocker ? _blocker->State() : 0));
      return;
    }
    SetBlocking(false, "disable (hard reload)");
  } else if (event.Is<GameStateCritical>()) {
    SetBlocking(false, "disable (critical)");
  } else if (event.Is<GameStateStaticDataDownloading>() && !IsBlocking() &&
             !PanelsManager::IsPanelShowed(PanelType::Loading)) {  // which shows the progress itself
    // Reached only if nothing blocks yet. Otherwise the flag would mark a block held for another
    // reason, and a failed download would trigger its check. The flag is set after the call
    // because SetBlocking clears it.
    SetBlocking(true, "static data downloading");
    _isBlockingForDownload = true;
  }
}

void ReloadInfo::OnEvent(ErrorEventData&) {
  if (Live().IsGameClosed()) StopBlockingClosedGame();
}

// No login follows, and the screen that says why must stay uncovered.
void ReloadInfo::StopBlockingClosedGame() {
  if (IsBlocking()) SetBlocking(false, "disable (game closed)");
}

void ReloadInfo::OnEvent(PlayerLoggedInEventData&) {
  // The subscription serves one login and is made anew by the next reload that blocks.
  GameServices::Unsubscribe<PlayerLoggedInEventData>(this);
  StopCheck();
  ScheduleCheck();
}

bool ReloadInfo::IsLoggingBySocials() {
  return GameServices::Game()->PlayerActions->IsLoggingBySocials();
}

void ReloadInfo::SetBlocking(bool isBlocking, std::string_view logLine) {
  // A check left from an earlier block could otherwise lift the new one too early.
  StopCheck();
  Log(logLine);
  _isBlockingForDownload = false;
  SetStateSafe(_blocker, isBlocking);
}

void ReloadInfo::StopCheck() {
  if (auto* runner = FindService<ICoroutineRunner>()) runner->Stop(_check);
}

void ReloadInfo::ScheduleCheck() {
  auto* runner = FindService<ICoroutineRunner>();
  if (runner == nullptr) return;
  // A configured delay of 0 or less still waits one frame, so Check never reschedules itself
  // without a pause.
  _check = runner->ScheduleWithFrames(std::max(_checkDelayFrames, 1), WhileAlive(this, [this] { Check(); }));
}

void ReloadInfo::Check() {
  // Ends the chain of checks if the blocker was lifted in the meantime.
  if (!IsBlocking()) return;
  // Both conditions must hold in the same check. A request that starts between two checks
  // therefore prolongs the block.
  if (GameServices::Game()->RequestsInProgressCount() == 0 && !IsLoggingBySocials()) {
    SetBlocking(false, "disable");
  } else {
    ScheduleCheck();
  }
}

}  // namespace Zemlo
