/*
 * Queues toasts by priority and shows them one after another. Modules hand in notifications
 * through the action they get in Awake, and new gifts are offered to the modules, which may answer
 * with a notification. ShowNext moves the front of the queue into _current and starts a slot,
 * whose finish callback clears _current and calls ShowNext again. Update retries while nothing is
 * shown and interrupts a toast that may no longer appear. A restart empties the queue and forgets
 * which gifts were seen.
 */
#include "game/shell/toasts/LocalNotificationManager.h"

#include <ranges>

#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/SlotsInternal.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/shell/appearance/AppearanceArbiter.h"
#include "game/shell/contracts/services/ITutorialManager.h"

namespace Zemlo {

TYPE(LocalNotificationManager, Component) {
  Field("_modules", &LocalNotificationManager::_modules);
  Field("_content", &LocalNotificationManager::_content);
}

namespace {

constexpr std::int64_t SecondsUntilOld = 60;
constexpr std::int64_t SecondsToRead = 2;

// Tutorials make up gifts without a positive id.
bool IsCollected(const NotificationConfig& waiting) {
  const auto* config = dynamic_cast<const NotificationSlotGiftConfig*>(waiting.Config.get());
  const Root& root = Live();
  // While there is no gift list, no gift counts as collected, and its toast stays in the queue.
  return config != nullptr && config->GiftId > 0 && root.Gifts && !root.Gifts->Has(config->GiftId);
}

}  // namespace

void LocalNotificationManager::Awake() {
  GameServices::Subscribe<Gifts>(this);
  GameServices::Subscribe<GameStateEventData>(this);
  for (const Ref<LocalNotificationModule>& module : _modules) {
    if (!module) continue;
    module->Setup(
        WhileAlive(this, [this](NotificationConfig notification) { QueueNotification(std::move(notification)); }));
  }
}

// --- The queue

void LocalNotificationManager::QueueNotification(NotificationConfig notification) {
  // The config must not be null, since IsQueued dereferences it.
  if (IsQueued(notification)) return;
  notification.QueuedAt = GameServices::GetCurrentTimestamp();
  // A new toast goes behind those of equal priority: into a queue of 0, 1, 1 another 1 goes last,
  // and a 0 goes second.
  const auto place = std::ranges::upper_bound(_queue, notification.Priority, {}, &NotificationConfig::Priority);
  _queue.insert(place, std::move(notification));
  ShowNext();
}

bool LocalNotificationManager::IsQueued(const NotificationConfig& notification) const {
  // The template is compared too, so two modules with different templates may both announce the
  // same gift.
  const auto isSame = [&](const NotificationConfig& other) {
    return other.Slot == notification.Slot && other.Config->Subject() == notification.Config->Subject();
  };
  return (_current && isSame(*_current)) || std::ranges::any_of(_queue, isSame);
}

void LocalNotificationManager::Update() {
  if (!_current) {
    // A toast that was turned away gets no signal once the screen is free, so each frame tries
    // again.
    ShowNext();
  } else if (!AppearanceArbiter::MayAppear(Appearance::Toast)) {
    Interrupt();
  }
}

void LocalNotificationManager::Interrupt() {
  if (const auto slot = std::exchange(_spawnedSlot, nullptr)) slot->Host().Destroy();
  NotificationConfig interrupted = *std::exchange(_current, std::nullopt);
  // The time runs from ShowNext and so includes the slide-in. A toast cut off earlier keeps its
  // QueuedAt and can still grow too old while it waits.
  const bool wasRead = GameServices::GetCurrentTimestamp() - _currentSince >= SecondsToRead;
  if (!wasRead) _queue.push_front(std::move(interrupted));
}

// A toast that cannot be shown is dropped, so that it does not hold up the others.
void LocalNotificationManager::ShowNext() {
  if (_queue.empty() || !AppearanceArbiter::MayAppear(Appearance::Toast)) return;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // A toast queued at 100 may still be shown at 160 but is dropped at 161.
  std::erase_if(_queue, [=](const NotificationConfig& waiting) {
    return now - waiting.QueuedAt > SecondsUntilOld || waiting.Config->IsOver(now) || IsCollected(waiting);
  });
  // A failure empties _current, so the loop goes on to the next toast. A success leaves it set and
  // ends the loop.
  while (!_current && !_queue.empty()) {
    _current = std::move(_queue.front());
    _currentSince = now;
    _queue.pop_front();
    _spawnedSlot = GetOrCreate(*_current);
    try {
      if (!_spawnedSlot) throw std::runtime_error("the toast has no template");
      _spawnedSlot->Setup(_current->Config, WhileAlive(this, [this] { OnFinished(); }));
      // A slot without a rect finishes within this call, which empties _current and runs ShowNext
      // again from inside.
      _spawnedSlot->Show();
    } catch (...) {
      Services::Log()->Exception(std::current_exception());
      // The slot may be only half set up, so it is not kept for the next toast.
      if (_spawnedSlot) _spawnedSlot->Host().Destroy();
      _spawnedSlot = nullptr;
      _current.reset();
    }
  }
}

void LocalNotificationManager::OnFinished() {
  // _spawnedSlot is kept, so that GetOrCreate can use the instance again.
  _current.reset();
  ShowNext();
}

// A panel opened from a toast would replace the loading screen, and the game would never get home.
void LocalNotificationManager::Dismiss() {
  _queue.clear();
  _current.reset();
  if (const auto slot = std::exchange(_spawnedSlot, nullptr)) slot->Host().Destroy();
}

LocalNotificationSlotBase* LocalNotificationManager::GetOrCreate(const NotificationConfig& notification) {
  const LocalNotificationSlotBase* slotTemplate = notification.Slot.Get();
  if (_spawnedSlot) {
    const LocalNotificationSlotBase& spawned = *_spawnedSlot;
    if (slotTemplate != nullptr && typeid(spawned) == typeid(*slotTemplate)) return _spawnedSlot.Get();
    _spawnedSlot->Host().Destroy();
  }
  if (slotTemplate == nullptr) return nullptr;
  return dynamic_cast<LocalNotificationSlotBase*>(
      SlotsInternal::CreateSlot(SlotType::Of<LocalNotificationSlotBase>(), &slotTemplate->Host(), _content.Get()));
}

// --- Gifts

void LocalNotificationManager::OnEvent(GameStateEventData& state) {
  if (state.Is<GameStatePlayerLoggedIn>()) _lastSeenTimestamp = GameServices::GetCurrentTimestamp();
  if (state.Is<GameStateStartup>()) {
    Dismiss();
    ClearCache();
  }
}

void LocalNotificationManager::OnEvent(Gifts& gifts) {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // Without a starting point, the first gift event only sets one, so gifts that the player already
  // has are not announced.
  if (!_lastSeenTimestamp) {
    _lastSeenTimestamp = now;
    return;
  }
  const Gifts::List newGifts = GameServices::Game()->GiftsInventory->GetNewVisibleGifts(*_lastSeenTimestamp, now);
  for (const auto& gift : newGifts | std::views::reverse) QueueNextNotification(gift);
  const auto newest = gifts.GetNewestGift();
  // The newest gift's own time is stored rather than the clock's. With a gift stamped 100 and the
  // clock at 105, the next search starts from 100, so a gift stamped 103 that arrives late is not
  // passed over.
  _lastSeenTimestamp = newest ? newest->Timestamp : std::max(*_lastSeenTimestamp, now);
}

void LocalNotificationManager::QueueNextNotification(const std::shared_ptr<Gift>& gift) {
  if (!gift || !CanShowNotification(*gift)) return;
  for (const Ref<LocalNotificationModule>& module : _modules) {
    if (module) module->QueueNotification(gift);
  }
}

bool LocalNotificationManager::CanShowNotification(const Gift& gift) const {
  const auto* tutorials = FindService<ITutorialManager>();
  return gift.Id <= 0 || tutorials == nullptr || !tutorials->BlockLocalNotifications();
}

// The next player's gifts are not new either.
void LocalNotificationManager::ClearCache() {
  _lastSeenTimestamp.reset();
  for (const Ref<LocalNotificationModule>& module : _modules) {
    if (module) module->ClearCache();
  }
}

}  // namespace Zemlo
