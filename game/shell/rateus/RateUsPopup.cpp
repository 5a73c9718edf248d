/*
 * Sends a rating to the server and hands out the energy that comes with it. The great rating and
 * the feedback form both go through Rate, which switches _waiting on until the answer arrives and
 * then runs the caller's callback. A successful answer ends in ClaimAndClose, while a failed one
 * leaves the popup open. Closing by hand goes through OnCloseButtonPressed instead, which may send
 * a refusal and sets the time before which the popup must not return. The count of showings and
 * that time are kept in the local data.
 */
#include "engine/controls/Button.h"
#include "framework/core/FindService.h"
#include "framework/core/util/Regex.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/GameActions.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"
#include "game/shell/availability/StorePage.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

// Asks the player to rate the game. The best rating leads to the store, any other to a form for feedback.
class RateUsPopup : public HomePopup {
 public:
  enum class State { RateUs, FeedbackForm };

  void Setup(const PanelConfigPtr& config, int tabIndex) override;

  void OnRateGreatButtonPressed();
  void OnRateFourOrLessButtonPressed() { _panelSwitch->SetState(State::FeedbackForm); }
  void OnSendFeedbackButtonPressed();
  void OnCloseButtonPressed();
  void Close() override { OnCloseButtonPressed(); }  // the back key, too
  void RequestRefreshedData() override;

 private:
  friend struct RateUsPopupType;
  static constexpr std::int64_t MINUTE_IN_SECONDS = 60;

  // `onFinished` is not called if the popup is gone by then.
  void Rate(const std::string& email, const std::string& message, std::int32_t stars, Settled onFinished);
  void ClaimAndClose(ServerAnswer answer);
  void SetWaiting(bool isWaiting);

  Ref<MultiSwitch> _panelSwitch;  // State
  Ref<MultiSwitch> _waiting;      // on until the server has answered
  Ref<MarletInputField> _emailInputField;
  Ref<MarletInputField> _suggestionsInputField;
  Ref<Button> _sendFeedbackButton;
  Ref<ItemSpawner> _reward;
};

TYPE(RateUsPopup, HomePopup) {
  Field("_panelSwitch", &RateUsPopup::_panelSwitch);
  Field("_waiting", &RateUsPopup::_waiting);
  Field("_emailInputField", &RateUsPopup::_emailInputField);
  Field("_suggestionsInputField", &RateUsPopup::_suggestionsInputField);
  Field("_sendFeedbackButton", &RateUsPopup::_sendFeedbackButton);
  Field("_reward", &RateUsPopup::_reward);
  Handler("OnRateGreatButtonPressed", &RateUsPopup::OnRateGreatButtonPressed);
  Handler("OnRateFourOrLessButtonPressed", &RateUsPopup::OnRateFourOrLessButtonPressed);
  Handler("OnSendFeedbackButtonPressed", &RateUsPopup::OnSendFeedbackButtonPressed);
  Handler("OnCloseButtonPressed", &RateUsPopup::OnCloseButtonPressed);
}

namespace {

// Checks the shape only: one or more permitted characters, an @, and a domain of non-empty parts
// separated by single dots. "ann@site" passes, but "ann@site..com" and "ann@site." do not. The
// closing \z ties the match to the very end of the text, so a trailing line break is refused too.
bool IsEmailAddress(std::string_view text) {
  static const Regex pattern(R"(^[^\s@<>()\[\],;:"\\]+@[^\s@<>()\[\],;:"\\.]+(\.[^\s@<>()\[\],;:"\\.]+)*\z)");
  return pattern.Match(text).has_value();
}

}  // namespace

void RateUsPopup::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  _panelSwitch->SetState(State::RateUs);
  SetWaiting(false);
  const auto& setup = Live().Setup;
  // Without setup data the reward is shown as 0 energy.
  _reward->Setup(std::make_shared<EnergyConfig>(setup ? setup->RatePopupEnergy.Value() : 0));
  const auto& shownCount = GameServices::LocalData()->RateUsPopupShownCount;
  // Counted when the popup is set up, not when the player answers, so a popup that is closed at
  // once uses up one showing as well.
  shownCount->Set(shownCount->Get() + 1);
}

void RateUsPopup::Rate(const std::string& email, const std::string& message, std::int32_t stars, Settled onFinished) {
  SetWaiting(true);
  // Waiting ends before the callback runs, so after a failure the send button is active again and
  // the player can retry.
  const auto onAnswered = [this, onFinished = std::move(onFinished)](RequestOutcome outcome) {
    SetWaiting(false);
    onFinished(outcome);
  };
  GameServices::Game()->GameActions->RateGame(email, message, stars, WhileAlive(this, onAnswered));
}

// The switch is more than decoration: OnCloseButtonPressed reads it to learn whether a rating is
// on its way.
void RateUsPopup::SetWaiting(bool isWaiting) {
  _waiting->SetState(isWaiting);
  _sendFeedbackButton->SetInteractable(!isWaiting);
}

void RateUsPopup::OnRateGreatButtonPressed() {
  Rate("", "Great!", 5, [this](RequestOutcome outcome) {
    // The store page opens after the answer even if the request failed. Only the energy and the
    // closing depend on success.
    OpenStorePage();
    if (outcome) ClaimAndClose(*outcome.Answer);
  });
}

void RateUsPopup::OnSendFeedbackButtonPressed() {
  // The address is checked first, so if both fields are wrong the player sees only the alert about
  // the address.
  const std::string& email = _emailInputField->Text();
  const std::string& feedback = _suggestionsInputField->Text();
  if (!IsEmailAddress(email)) {
    ErrorNotifier::ShowAlert("T_RATE_US_INVALID_EMAIL");
  } else if (feedback.empty()) {
    ErrorNotifier::ShowAlert("T_RATE_US_NO_FEEDBACK");
  } else {
    // The popup does not know how many stars were tapped, so feedback is sent as 4 stars whatever
    // the lower choice was.
    Rate(email, feedback, 4, [this](RequestOutcome outcome) {
      if (outcome) ClaimAndClose(*outcome.Answer);
    });
  }
}

// Declining does not wait for the server. A rating that is still being sent may fail, so it postpones the next popup
// too.
void RateUsPopup::OnCloseButtonPressed() {
  // State 1 means that a rating is under way. Sending the refusal as well would give the server
  // two contradictory answers.
  const bool isRated = _waiting->State() == 1;
  if (!isRated) GameServices::Game()->GameActions->RateGame("", "No thanks", -1, {});
  const std::int64_t minutes = FindStaticGameSettings()->RateUsCancelMinutes.Value();
  // The timestamp is in seconds and the setting in minutes: a setting of 30 puts the next popup at
  // least 1800 seconds away.
  GameServices::LocalData()->NextRateUsPopupTs->Set(GameServices::GetCurrentTimestamp() + minutes * MINUTE_IN_SECONDS);
  HomePopup::Close();
}

// The answer to a rating may have been lost with the connection.
void RateUsPopup::RequestRefreshedData() {
  const Root& root = Live();
  // This calls the base class because the popup's own Close would report "No thanks" for a player
  // who has already rated.
  if (root.Player && root.Player->GameWasRated.Value()) HomePopup::Close();
}

// The energy flies from the reward to its counter.
void RateUsPopup::ClaimAndClose(ServerAnswer answer) {
  // The position is read while the popup is still open, and the energy starts its flight from
  // there. The base Close then skips the refusal and the postponement, which SetWaiting(false)
  // would otherwise have let through.
  HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(answer).Release(_reward->Host().Rect().WorldPosition());
  HomePopup::Close();
}

}  // namespace Zemlo
