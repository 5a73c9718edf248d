/*
 * Creates or logs in the player of this device, then serves requests on the account, other
 * players' profiles and rewards. Startup branches on the stored token: without one a player is
 * created and its token saved, with one the static data is downloaded before the login request
 * goes out. Answers are read from the shared Root model, so steps that need the player run after
 * the answer. Flags in this object and in Gameplay keep repeated logins from reporting or
 * announcing the same thing twice. Messages are changed locally before their request is answered,
 * and restored if it fails.
 */
#include "game/flow/player/PlayerActions.h"

#include "framework/core/FindService.h"
#include "framework/core/ICallDelayer.h"
#include "framework/core/IDevTools.h"
#include "framework/core/InputBlock.h"
#include "framework/diagnostics/perf/MarkersExtensions.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/Game.h"
#include "game/flow/GameStates.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/flow/start/PlatformServices.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Live.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayerMessages.h"
#include "game/net/PlayerRequests.h"
#include "game/net/StartRequests.h"
#include "services/notifications/INotificationScheduler.h"
#include "services/platform/CredentialStore.h"

namespace Zemlo {

namespace {
constexpr std::int32_t MillisecondsBetweenDiskChecks = 1000;
}

// Login.

Promise<> PlayerActions::CreateOrLoginPlayer(const Tracked* run, std::shared_ptr<IEventData> customFinishEvent) {
  LogInfo("creating or logging player");
  // Creation ends with a stored token and the player-created state, not with a login, so the
  // finish event goes only to Init.
  return Game.LocalData->Token->Get().empty() ? Create(run) : Init(run, std::move(customFinishEvent));
}

Promise<> PlayerActions::Create(const Tracked* run) {
  PerformanceMonitoring::StepStartupFlow("creating_player");
  // Copies of this promise share one state: the delayed check resolves its own copy, and the steps
  // chained below go on.
  const Promise<> hasSpace;
  ResolveWhenTokenHasSpace(hasSpace, Life(run));
  // With enough space the promise is already resolved here, and the disk-full state is skipped.
  if (hasSpace.IsPending()) {
    LogInfo("the disk is full, waiting before creating the player");
    EnterGameState<GameStateDiskIsFull>();
  }
  return hasSpace
      .Then(run,
            [this] {
              LogInfo("creating player");
              return SendRequest<Messages::CreatePlayerMessage>();
            })
      .Then([this] {
        // Store the token before notifying listeners, which use it to log in.
        const auto& login = Root().Login;
        // An answer without a login or with an empty token leaves the stored token as it was, so a
        // usable one is not overwritten.
        if (login && !login->Token.Value().empty()) Game.LocalData->Token->Set(login->Token.Value());
        LogInfo("player created");
        EnterGameState<GameStatePlayerCreated>();
      });
}

void PlayerActions::ResolveWhenTokenHasSpace(const Promise<>& hasSpace, const Life& run) {
  // Ends the chain of checks and leaves the promise pending, so an abandoned run sends no creation
  // request.
  if (run.IsOver()) return;
  auto* credentials = FindService<CredentialStore>();
  if (credentials == nullptr || credentials->ReserveSpace()) {
    hasSpace.Resolve();
    return;
  }
  Services::Core()->CallDelayer->TryToDelayCall(MillisecondsBetweenDiskChecks,
                                                [hasSpace, run] { ResolveWhenTokenHasSpace(hasSpace, run); });
}

Promise<> PlayerActions::Init(const Tracked* run, std::shared_ptr<IEventData> customFinishEvent) {
  LogInfo("init player");
  PerformanceMonitoring::StepStartupFlow("static_data_ab_download");
  return Gameplay.ServerActions->DownloadStaticDataAb()
      .Then(run,
            [this] {
              if (auto* assets = FindService<IStartAssets>()) assets->RemoveUnknownFiles();
              PerformanceMonitoring::StepStartupFlow("player_init");
              // This and the next call prepare the local model for the login answer, so both must
              // come before the request is sent.
              RemoveUnconfirmedEntries();
              ExpectWholeGuild();
              Messages::PlayerInitMessage init;
              const auto* scheduler = FindService<INotificationScheduler>();
              // The exchange sets the flag and returns its old value, so only the first login
              // carries the launch details. Without a scheduler it is not evaluated, and a later
              // login can still send them.
              if (scheduler && !std::exchange(_appLaunchNotificationInfoSent, true)) {
                const std::string message = scheduler->AppStartNotificationMessage();
                init.Add("applaunch", message.empty() ? "normal" : "notification");
                init.AddIfNotEmpty("notification_title", message);
              }
              return SendRequest<Messages::PlayerInitMessage>(init);
            })
      .Then(run, [this, customFinishEvent] {
        SendNotificationStatus();
        auto* monitor = FindService<PerformanceMonitoring::IPerformanceMonitor>();
        if (monitor != nullptr && Root().Player) monitor->SetUserId(std::to_string(Root().Player->GetId()));
        FinishLogin(customFinishEvent);
      });
}

// The login answer repeats the player's guild and its battles. Members and fighters that it does not name are gone.
void PlayerActions::ExpectWholeGuild() const {
  const Zemlo::Root& root = Root();
  const std::int64_t id = MyGuildId();
  // Going on with 0 would also mark battles in which a side has the guild id 0.
  if (id == 0) return;
  const auto guild = GetOrDefault(root.Guilds, id);
  // Nothing is removed yet: the members stay readable while the answer is awaited.
  if (guild && guild->Members) guild->Members->ClearWhenKeysAreDifferentOnce = true;
  if (!root.BattleLog) return;
  for (const auto& battle : root.BattleLog->GetAllBattles()) {
    // The guild may stand on either side. For guild 7, a battle of 7 against 5 or of 5 against 7
    // counts, one of 5 against 8 does not.
    const bool isOwn = battle->Guild1Id.Value() == id || battle->Guild2Id.Value() == id;
    if (isOwn && battle->Type() == BattleType::Battle) battle->MarkFightersDirty();
  }
}

void PlayerActions::SendNotificationStatus() {
  const bool isWanted = Game.DataProvider->StaticData->GameSettings->CheckNotificationsState.Value();
  if (_notificationStatusSent || !isWanted) return;
  const auto* scheduler = FindService<INotificationScheduler>();
  const auto areEnabled = scheduler ? scheduler->NotificationsEnabled() : std::nullopt;
  // An unknown state leaves the flag unset, so the next login asks again.
  if (!areEnabled) return;
  // Set before the answer is known, so a failed request is not repeated by later logins.
  _notificationStatusSent = true;
  SendRequest<Messages::PlayerSetNotificationEnabledMessage>(*areEnabled);
}

void PlayerActions::FinishLogin(const std::shared_ptr<IEventData>& customFinishEvent) {
  if (Root().AccountMarkedForDeletion.Value() > 0) return;  // already reported by the network client
  // A custom event replaces the usual ending: the logged-in flag, the game state and the server
  // commands are left alone.
  if (customFinishEvent) {
    Services::Core()->EventsHub->Rise(customFinishEvent);
    return;
  }
  const bool onlyOnce = Game.DataProvider->StaticData->GameSettings->PreventFormDoubledLoggedIn.Value();
  if (onlyOnce && Gameplay.PlayerLoggedIn) return;
  // Set before the state is entered, so code that runs on entry already sees the player as logged
  // in.
  Gameplay.PlayerLoggedIn = true;
  EnterGameState<GameStatePlayerLoggedIn>();
  TryGetServerCommands();
}

bool PlayerActions::IsPlayerLoggedIn() const {
  return Gameplay.PlayerLoggedIn;
}

bool PlayerActions::IsLoggingBySocials() const {
  return Gameplay.LoggingBySocials;
}

void PlayerActions::TryGetServerCommands() {
  const auto& tools = Services::Core()->DevTools;
  if (tools && tools->Enabled() && !Gameplay.ServerCommandsAdded) Gameplay.ServerActions->GetServerCommands();
}

// The account.

void PlayerActions::CheckPlayerName(const std::string& name) {
  if (name.empty()) return;
  const auto answer = SendRequest<Messages::CheckNameMessage>(name, Game.LocalData->Token->Get());
  // A name that cannot be checked may be saved: the server checks it once more.
  answer.Catch(this, [this](const std::exception_ptr& error) {
    if (!IsRefusal(error)) return;  // the name is checked again after the reconnection
    // Shares ownership with Root but points at its CheckName, so listeners get the model's own
    // object, and Root lives as long as they hold it.
    const std::shared_ptr<CheckName> unchecked(Game.DataProvider->Root, &Root().CheckName);
    unchecked->Update("");
    Services::Core()->EventsHub->RiseAs(unchecked);
  });
}

void PlayerActions::ChangePlayerName(const std::string& name, Finished onFinish) {
  AttachCallback(SendRequest<Messages::ChangePlayerName>(name), std::move(onFinish));
}

void PlayerActions::SetPlayerInfoMessage(const std::string& text) {
  SendRequest<Messages::PlayerSetInfoMessage>(text);
}

void PlayerActions::ActivateMount(std::uint64_t skinId, Done onFinished) {
  // Returns without calling onFinished, so a caller must not wait for it after passing 0.
  if (skinId == 0) return;
  AttachCallback(SendRequest<Messages::PlayerActivateMountMessage>(skinId), std::move(onFinished));
}

// Calls for one item share a single request while it is under way. If three slots ask for item 42,
// the first sends and the other two get the same promise.
Promise<ServerAnswer> PlayerActions::AddPredefinedItem(std::uint64_t itemId) {
  // Every slot that shows the item asks for it.
  if (const auto found = _unresolvedItems.find(itemId); found != _unresolvedItems.end()) return found->second;
  const auto answer = SendRequest<Messages::PlayerAddPredefinedItemMessage>(itemId);
  if (!answer.IsPending()) return answer;
  // Stored before Finally is attached: an erase that ran first would leave a settled promise here,
  // to be returned for each later call.
  _unresolvedItems.emplace(itemId, answer);
  // Runs on failure too, so an item whose request failed can be asked for again.
  answer.Finally([this, itemId] { _unresolvedItems.erase(itemId); });
  return answer;
}

void PlayerActions::SetNotifications(std::uint64_t options) {
  SendRequest<Messages::PlayerSetNotificationOptMessage>(options);
}

void PlayerActions::SkipTutorial(Answered onFinish) {
  AttachCallback(SendRequest<Messages::SkipTutorialMessage>(), std::move(onFinish));
}

// Other players.

void PlayerActions::GetHeroHistory(std::int64_t heroId) {
  if (heroId > 0) SendRequest<Messages::PlayerGetHistoryMessage>(heroId);
}

void PlayerActions::GetPlayerProfile(std::int64_t id, bool checkInvitationStatus, Finished onFinished) {
  // An invalid id sends nothing and leaves onFinished uncalled, as does an empty list in
  // GetPlayersProfile.
  if (id <= 0) return;
  AttachCallback(SendRequest<Messages::PlayerGetProfileMessage>(id, checkInvitationStatus), std::move(onFinished));
}

void PlayerActions::GetPlayersProfile(std::vector<std::int64_t> ids, Finished onFinished) {
  if (!ids.empty()) AttachCallback(SendRequest<Messages::PlayerGetProfilesMessage>(ids), std::move(onFinished));
}

bool PlayerActions::IsLevelKnown(std::int64_t playerId) const {
  // A level of 0 counts as unknown, even if the player himself is in the cache.
  return Gameplay.PlayersCache->GetPlayerLevel(playerId) > 0;
}

// Rewards.

void PlayerActions::ClaimDailyRewards(Settled onEnd) {
  // Input stays blocked until the answer arrives, so a second tap cannot send another claim
  // meanwhile.
  AttachCallback(BlockInputUntil(SendRequest<Messages::CollectDailyRewardsMessage>()), std::move(onEnd));
}

void PlayerActions::UseGiftCode(const std::string& code, Answered onFinished) {
  AttachCallback(SendRequest<Messages::CollectGiftCodeMessage>(code), std::move(onFinished));
}

void PlayerActions::ClaimMessageRewards(std::int64_t messageId, Settled onFinished) {
  const auto message = GetOrDefault(Root().PlayerMessages, messageId);
  if (messageId < 1 || !message || message->IsTaken()) return;
  // Read before SetAsTaken changes it, as this is the value that a failure brings back.
  const std::int32_t before = message->Taken.Value();
  message->SetAsTaken();
  const auto answer = SendRequest<Messages::ClaimPlayerMessageRewardsMessage>(messageId);
  ShowUntilAnswered(answer, message, &PlayerMessage::Taken, before, Announcing(Root().PlayerMessages));
  AttachCallback(answer, std::move(onFinished));
}

void PlayerActions::MarkMessageAsRead(std::int64_t messageId) {
  const auto message = GetOrDefault(Root().PlayerMessages, messageId);
  // As the message is marked before the answer arrives, a second call in the meantime stops here
  // and sends nothing.
  if (messageId < 1 || !message || message->IsRead()) return;
  const std::int32_t before = message->Read.Value();
  message->SetAsRead();
  const auto answer = SendRequest<Messages::MarkMessageAsReadMessage>(messageId);
  ShowUntilAnswered(answer, message, &PlayerMessage::Read, before, Announcing(Root().PlayerMessages));
}

}  // namespace Zemlo
