/*
 * Opens the popups of the home screen one after another by asking a list of openers in order.
 * StartOpening waits until nothing is in the way, then Open asks the opener at _index, which
 * answers through OnPopupOpened. A refusal leads to the next opener, and a closed popup starts the
 * wait again. _active is set from the moment an opener is asked until it refuses or its popup
 * closes, and keeps a second round from starting meanwhile.
 */
#include "game/shell/homepopups/PopupOpenerManager.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/InputBlock.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/InputOverlay.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/model/league/Season.h"
#include "game/model/player/Levels.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/appearance/AppearanceArbiter.h"
#include "game/shell/contracts/ShellUpdateEvents.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

TYPE(PopupOpenerManager, Component) {
  Field("_popupOpeners", &PopupOpenerManager::_popupOpeners);
  Field("_additionalOpeners", &PopupOpenerManager::_additionalOpeners);
}

namespace {

template <class TEvent, class... TArgs>
void Raise(TArgs... arguments) {
  // Without services there is no hub to send to, and the event is dropped.
  if (Services::Initialized()) Services::Core()->EventsHub->Rise(std::make_shared<TEvent>(arguments...));
}

}  // namespace

void PopupOpenerManager::Awake() {
  // The additional openers come last in the order, and join before the loop so that they are set
  // up too.
  _popupOpeners.insert(_popupOpeners.end(), _additionalOpeners.begin(), _additionalOpeners.end());
  for (const Ref<HomePopupOpener>& opener : _popupOpeners) {
    if (opener) opener->Setup(WhileAlive(this, [this] { StartOpening(); }));
  }
  GameServices::Subscribe<TutorialStoppedEventData>(this);
  GameServices::Subscribe<Gifts>(this);
  GameServices::Subscribe<Season>(this);
  GameServices::Subscribe<LevelUpRewards>(this);
  GameServices::Subscribe<UpdateOffersEventData>(this);
  PanelsManager* panels = PanelsManager::Instance();
  if (panels != nullptr) panels->PanelClosedEvent().Subscribe(this, &PopupOpenerManager::OnPanelClosed);
}

void PopupOpenerManager::OnEnable() {
  _enabled = this;
  Raise<PopupOpenerChangedStateEvent>(true);
  StartOpening();
}
void PopupOpenerManager::OnDisable() {
  // Another manager may have been enabled before this one is disabled; its entry must stay.
  if (_enabled == this) _enabled = nullptr;
  Raise<PopupOpenerChangedStateEvent>(false);
}

bool PopupOpenerManager::IsOpeningPopups() {
  // The wait for a good moment counts as opening too, not just an open popup.
  return _enabled != nullptr && (_enabled->_active || _enabled->_opening.IsRunning());
}

void PopupOpenerManager::StartOpening(int index) {
  if (_active) {
    // Only noted, as an opener is still at work. OnPopupOpened looks at it if that opener refuses
    // late.
    _isRestartDue = true;
    return;
  }
  // At most one wait runs, and the latest index wins: a call for 0 replaces a wait for 3.
  StopSequence(_opening);
  _opening = StartSequence(OpenWhenPossible(index));
}

Sequence PopupOpenerManager::OpenWhenPossible(int index) {
  // A popup would open over the screen that is replacing the home screen, or below what the answer to a blocking
  // request opens.
  const auto* home = Host().GetComponentInParent<GamePanelBase>();
  const auto isPossible = [home] {
    const PanelsManager* panels = PanelsManager::Instance();
    return (home == nullptr || home->TakesInput()) && !InputBlock::IsAnyActive() && !InputOverlay::IsAnyShown() &&
           (panels == nullptr || !panels->IsPanelDue()) && !PanelsManager::IsPanelShowed(PanelType::LevelUp) &&
           AppearanceArbiter::MayAppear(Appearance::Popup);
  };
  do {
    co_await Until(isPossible);
    co_await WaitForFrames(2);  // an answer may lead to another request, as a chest in a gift does
  } while (!isPossible());
  Open(index);
}

void PopupOpenerManager::Open(int index) {
  _index = index;
  _isRestartDue = false;
  // The round is over. _index stays at the size of the list, by which OnPanelClosed knows it.
  if (index >= static_cast<int>(_popupOpeners.size())) return;
  _active = true;
  HomePopupOpener* opener = _popupOpeners[static_cast<std::size_t>(index)].Get();
  if (opener == nullptr || (!opener->CanOpenDuringTutorial() && IsAnyTutorialActive())) {
    OnPopupOpened(false);
    return;
  }
  // False only while OpenPopup runs, so OnPopupOpened can tell an answer given within the call
  // from one that comes later.
  _isAnswerLate = false;
  opener->OpenPopup(WhileAlive(this, [this](bool isOpened) { OnPopupOpened(isOpened); }),
                    WhileAlive(this, [this] { OnPopupClosed(); }));
  _isAnswerLate = true;
}

void PopupOpenerManager::OnPopupOpened(bool isOpened) {
  if (!isOpened) {
    // Has to be cleared before StartOpening, which would otherwise only note a restart.
    _active = false;
    // An opener may answer while the screen is being left, as DailyRewardsOpener does in
    // OnDisable.
    if (!IsRunning()) return;
    // While an opener waited for the server, another screen may have opened, and an earlier opener may have got a
    // reason.
    if (_isAnswerLate) {
      // After a late refusal by opener 2, the round goes on with 3, or from 0 if a restart was
      // asked for, and waits for a good moment again.
      StartOpening(_isRestartDue ? 0 : _index + 1);
    } else {
      Open(_index + 1);
    }
    return;
  }
  const HomePopupOpener& opener = *_popupOpeners[static_cast<std::size_t>(_index)];
  Services::Log()->Info(Format("PopupOpenerManager: OPENED index {0} {1}", _index, ShortTypeName(typeid(opener))));
  // This decides where OnPanelClosed goes on: with 0 the openers are asked from the first again,
  // otherwise from the one that opened this popup.
  if (!IsSettingOn(&StaticGameSettings::KeepHomePopupIndex)) _index = 0;
}

void PopupOpenerManager::OnPopupClosed() {
  _active = false;
  StartOpening();
}

// The popups go on where the level-up interrupted them.
void PopupOpenerManager::OnPanelClosed(GamePanelBase& panel) {
  if (panel.Type() != PanelType::LevelUp) return;
  // With five openers, an _index of 5 means a finished round and starts again at 0, while 2 asks
  // opener 2 once more.
  const bool isFinished = _index >= static_cast<int>(_popupOpeners.size());
  StartOpening(isFinished ? 0 : _index);
}

}  // namespace Zemlo
