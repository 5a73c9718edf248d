#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/GameActions.h"
#include "game/shell/accounts/LoginHelper.h"
#include "game/shell/accounts/SignedInIds.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "parts/core/controller/PartsContainer.h"
#include "services/accounts/AccountsController.h"
#include "services/platform/IFacebook.h"

namespace Zemlo {

namespace {

Messages::PlatformIds SignedInAccounts() {
  Messages::PlatformIds ids = SignedInFacebookIds();
  const Messages::PlatformIds mobile = SignedInMobilePlatformIds();
  ids.AppleId = mobile.AppleId;
  ids.GooglePlayId = mobile.GooglePlayId;
  return ids;
}

}  // namespace

// Logs in as soon as there is a player. Before that it links the signed-in accounts to the hero, and asks whether an
// account may be taken from another hero.
class PlayerLogin : public ListeningTo<Component, GameStateEventData, ErrorEventData> {
 public:
  void OnEvent(GameStateEventData& event) override {
    if (Live().IsGameClosed() || event.Is<GameStateStartup>()) {
      Cancel();
    } else if (event.Is<GameStatePlayerCreated>()) {
      Cancel();
      _login = StartSequence(LinkAccountsAndLogIn());
    } else if (event.Is<GameStatePlayerLoggedIn>()) {
      Cancel();
      SettleAccounts();
    }
  }
  void OnEvent(ErrorEventData&) override {
    if (Live().IsGameClosed()) Cancel();
  }

 private:
  void Cancel() {
    StopSequence(_login);
    _relinkAnswer = nullptr;
  }

  Sequence LinkAccountsAndLogIn() {
    const LocalDataManager& localData = *GameServices::LocalData();
    const bool isFirstFacebookConnect = localData.IsFirstFacebookConnect->Get();
    co_await Until([&] { return !localData.Token->Get().empty(); });

    const Promise<> linked;
    GameServices::Game()->SocialActions->SetPlatformId(
        SignedInAccounts(), [linked](bool) { linked.Resolve(); },
        WhileAlive(this, [this](Finished answer) { AskToRelinkAccount(std::move(answer)); }));
    co_await linked;
    co_await NextFrame();  // a restart closes the question too, and ends this login

    const auto* facebook = FindService<IFacebook>();
    const bool uploadsAvatar = isFirstFacebookConnect && facebook != nullptr && facebook->IsLoggedIn();
    GameServices::Game()->GameActions->CreateOrLoginPlayer({}, uploadsAvatar ? Done(UploadFirstAvatar) : Done());
  }

  // The login waits for the answer, so a dialog that is refused or dismissed counts as a no.
  void AskToRelinkAccount(Finished answer) {
    if (!_login.IsRunning()) return;
    _relinkAnswer = std::move(answer);
    const auto onAnswer = WhileAlive(this, [this](bool isConfirmed) { AnswerRelinkQuestion(isConfirmed); });
    PanelsManager::Open(PanelType::Confirm,
                        std::make_shared<ConfirmPanelConfig>(onAnswer, "T_ACCOUNT_ALREADY_EXISTS_WARNING"))
        .Then(this, [this] { AnswerRelinkQuestion(false); });
  }
  void AnswerRelinkQuestion(bool isConfirmed) {
    if (const auto answer = std::exchange(_relinkAnswer, nullptr)) answer(isConfirmed);
  }

  static void UploadFirstAvatar() {
    LoginHelper::UploadFirstFacebookAvatar();
    GameServices::LocalData()->IsFirstFacebookConnect->Set(false);
  }

  static void SettleAccounts() {
    const auto& player = Live().Player;
    if (!player) return;
    // The first start may have been interrupted between the creation of the hero and its link.
    if (player->IsTutorialUser.Value() && !player->HasAccount()) {
      GameServices::Game()->SocialActions->SetPlatformId(SignedInAccounts(), {});
      return;
    }
    // A Facebook sign-in may be left over from a linking dialogue that was never answered.
    const auto* parts = FindService<PartsContainer>();
    const auto* accounts = parts == nullptr ? nullptr : parts->GetController<AccountsController>();
    const bool willBeAskedAgain = accounts != nullptr && accounts->HasStepToResume();
    if (!player->IsConnectedToFacebook() && !willBeAskedAgain) SignOut(true, false);
  }

  SequenceHandle _login;
  Finished _relinkAnswer;  // set while the login waits for the player's decision
};

TYPE(PlayerLogin, Component) {}

}  // namespace Zemlo
