#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "framework/data/updates/ITimedEvent.h"

namespace Zemlo {

// A reason why a set is closed. Each kind has its own class.
class ICollectibleSetLock {
 public:
  virtual ~ICollectibleSetLock() = default;
};

// Supplies the parameters of a localized text.
class ITextSetterParamsProvider {
 public:
  virtual ~ITextSetterParamsProvider() = default;
  virtual std::vector<std::string> GetTextSetterParams() const = 0;
};

// The set opens later.
class UnlockTimeCollectibleSetLock : public ICollectibleSetLock, public ITimedEvent {
 public:
  explicit UnlockTimeCollectibleSetLock(std::int64_t unlockTimestamp) : _unlockTimestamp(unlockTimestamp) {}
  std::vector<std::int64_t> GetUpdateTimestamps() const override { return {_unlockTimestamp}; }

 private:
  const std::int64_t _unlockTimestamp;
};

// The set's card event is over.
class ExpiredEventCollectibleSetLock : public ICollectibleSetLock {};
// The player has not unlocked the campaign set.
class InactiveCollectibleSetLock : public ICollectibleSetLock {};
// The set is locked, and the album is another player's.
class OtherPlayerLock : public ICollectibleSetLock {};
// Has a view of its own, but no set gets this lock.
class FirstCollectibleSetLock : public ICollectibleSetLock {};

// The player's level is too low.
class RequiredLevelCollectibleSetLock : public ICollectibleSetLock, public ITextSetterParamsProvider {
 public:
  explicit RequiredLevelCollectibleSetLock(std::int64_t level) : Level(level) {}
  std::vector<std::string> GetTextSetterParams() const override { return {std::to_string(Level)}; }

  const std::int64_t Level;
};

// All the reasons why a set is closed, at most one of each kind. An open set has none.
class CollectibleSetLocks {
 public:
  using Locks = std::vector<std::shared_ptr<ICollectibleSetLock>>;

  CollectibleSetLocks() = default;
  explicit CollectibleSetLocks(const Locks& locks) {
    for (const auto& lock : locks) Add(lock);
  }

  const Locks& SetLocks() const { return _locks; }
  bool IsEmpty() const { return _locks.empty(); }
  // Returns null if there is no lock that is a T.
  template <class T>
  const T* Find() const {
    for (const auto& lock : _locks) {
      if (const T* found = dynamic_cast<const T*>(lock.get())) return found;
    }
    return nullptr;
  }
  template <class T>
  bool Contains() const {
    return Find<T>() != nullptr;
  }
  // Ignores a second lock of the same class.
  void Add(std::shared_ptr<ICollectibleSetLock> lock) {
    const auto isSameKind = [&](const auto& held) { return typeid(*held.get()) == typeid(*lock.get()); };
    if (std::ranges::none_of(_locks, isSameKind)) _locks.push_back(std::move(lock));
  }

 private:
  Locks _locks;
};

// Determines why sets are closed. With a player, it is that player's album; without one, only the times of card events
// count.
class CollectibleSetLockFactory {
 public:
  explicit CollectibleSetLockFactory(std::optional<std::int64_t> playerId) : _playerId(playerId) {}
  // For the logged-in player's album.
  static CollectibleSetLockFactory ForMyPlayer();

  CollectibleSetLocks GetCollectibleSetLocks(std::uint64_t collectibleSetId) const;

 private:
  const std::optional<std::int64_t> _playerId;
};

}  // namespace Zemlo
