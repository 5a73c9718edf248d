/*
 * Keeps only the data that a lock's text is made from, a translation tag or a level. The text
 * itself is looked up at each call of LockReason, so no translated text is stored in a lock.
 */
#pragma once

#include <cstdint>
#include <string>

// Why a single card is locked.

namespace Zemlo {

class ICollectibleLock {
 public:
  virtual ~ICollectibleLock() = default;
  virtual std::string LockReason() const = 0;  // translated
};

class GenericCollectibleLock : public ICollectibleLock {
 public:
  explicit GenericCollectibleLock(std::string translationTag) : _translationTag(std::move(translationTag)) {}
  std::string LockReason() const override;

 private:
  const std::string _translationTag;
};

class LevelCollectibleLock : public ICollectibleLock {
 public:
  explicit LevelCollectibleLock(std::int64_t requiredLevel) : _requiredLevel(requiredLevel) {}
  std::string LockReason() const override;

 private:
  const std::int64_t _requiredLevel;
};

}  // namespace Zemlo
