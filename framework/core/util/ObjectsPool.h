/*
 * Keeps reusable objects in two lists, free and dispatched, guarded by one mutex. GetOrCreate
 * moves an object from the free list to the dispatched one, or creates it when no free object is
 * valid, and Return moves it back after BeforeReturn. The lock covers single list operations, not
 * whole methods, so callbacks may call the pool again, and the lists may change between two steps.
 * Missing callbacks and wrong returns go to the logger instead of being thrown.
 */
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/ILogger.h"

namespace Halvik {

// A thread-safe pool of reusable objects, handed out last in, first out. T is a pointer or a Ref. Callbacks run without
// the lock held.
template <class T>
class ObjectsPool {
 public:
  struct Functions {
    std::function<T()> Create;
    std::function<void(const T&)> Destroy;
    std::function<bool(const T&)> Validate;  // optional; by default any non-null item is valid
    std::function<void(const T&)> BeforeReturn;
  };

  ObjectsPool(std::shared_ptr<ILogger> logger, Functions functions)
      : _logger(std::move(logger)), _functions(std::move(functions)) {
    // Not fatal: without Create the pool can still hand out objects that were returned to it.
    if (!_functions.Create) LogMissingFunction("createFunction");
  }

  std::size_t FreeItemsCount() const {
    return Locked([this] { return _waiting.size(); });
  }
  std::size_t DispatchedItemsCount() const {
    return Locked([this] { return _dispatched.size(); });
  }
  std::vector<T> GetDispatchedObjects() const {
    return Locked([this] { return _dispatched; });
  }

  // Invalid pooled items are discarded.
  T GetOrCreate() {
    T item = TakeFree();
    while (!IsValid(item) && FreeItemsCount() > 0) item = TakeFree();
    // Reached with a null or invalid item once the free list has run out.
    if (!IsValid(item)) item = Create();
    // An item that Create failed to make is not tracked, but the caller still receives it and must
    // check it.
    if (IsValid(item)) Locked([&] { _dispatched.push_back(item); });
    return item;
  }

  void Return(const T& given) {
    const T item = given;  // `given` may refer to an element that is erased below
    if (!IsValid(item)) return LogError("Trying to return invalid object");
    if (Locked([&] { return Contains(_waiting, item); })) {
      return LogError("Cannot return item to pool: already returned");
    }
    // An unknown object is logged but still accepted, so it joins the free list below.
    if (!Locked([&] { return Contains(_dispatched, item); })) LogError("Cannot find object in dispatched objects");
    if (_functions.BeforeReturn) _functions.BeforeReturn(item);
    Locked([&] {
      std::erase(_dispatched, item);
      // BeforeReturn ran without the lock, so another thread may have returned the same item
      // meanwhile. Checking again keeps it from being listed twice.
      if (!Contains(_waiting, item)) _waiting.push_back(item);
    });
  }
  void ReturnAll() {
    // Works on a copy because Return erases from the list. Going backwards preserves the order: A,
    // B, C go back as C, B, A, so A is on top and is handed out first again.
    const std::vector<T> all = GetDispatchedObjects();
    for (auto item = all.rbegin(); item != all.rend(); ++item) Return(*item);
  }

  // Returns the number of objects created.
  std::uint32_t WarmUp(std::uint32_t objectsToCreate) {
    std::uint32_t made = 0;
    for (; objectsToCreate > 0 && _functions.Create; --objectsToCreate) {
      const T item = Create();
      // A failed creation uses up its turn: 5 requested with 1 failure gives 4.
      if (!IsValid(item)) continue;
      Locked([&] { _waiting.push_back(item); });
      ++made;
    }
    if (!_functions.Create) LogMissingFunction("_createFunction");
    return made;
  }

  // Destroys all objects, including those in use.
  void ClearAll() {
    if (!_functions.Destroy) LogMissingFunction("_destroyFunction");
    // The list is emptied in one locked step, so Destroy runs on a private copy.
    for (const T& item : Locked([this] { return std::exchange(_dispatched, {}); })) Destroy(item);
    TrimFree(0);
  }

  // Destroys free objects until at most `value` remain.
  void TrimFreeInstancesToValue(std::size_t value) {
    const std::vector<std::string> names = TrimFree(value);
    if (names.empty() || !_logger) return;
    _logger->Info(Format("Trimmed object with name: {0}. Trimmed count: {1}", names.front(), names.size()));
  }

 private:
  // The mutex is not recursive, so an action must not call a method that locks, such as
  // FreeItemsCount. The plain auto return type makes results copies, which stay valid after
  // unlocking.
  template <class F>
  auto Locked(F action) const {
    std::scoped_lock guard(_lock);
    return action();
  }
  static bool Contains(const std::vector<T>& list, const T& item) {
    return std::ranges::find(list, item) != list.end();
  }

  // The null check comes first, so Validate is not called with a null item.
  bool IsValid(const T& item) const { return item && (!_functions.Validate || _functions.Validate(item)); }
  T TakeFree() {
    std::scoped_lock guard(_lock);
    if (_waiting.empty()) return {};
    T item = std::move(_waiting.back());
    _waiting.pop_back();
    return item;
  }
  T Create() {
    if (_functions.Create) return _functions.Create();
    LogMissingFunction("_createFunction");
    return {};
  }
  // Returns whether the item was valid, even when there is no Destroy callback, so TrimFree can
  // count it.
  bool Destroy(const T& item) {
    if (!IsValid(item)) return false;
    if (_functions.Destroy) _functions.Destroy(item);
    return true;
  }
  std::vector<std::string> TrimFree(std::size_t left) {
    std::vector<std::string> names;
    // The count is taken once, so the loop ends even if a callback puts objects back. With 5 free
    // and `left` 2, it takes 3.
    for (std::size_t count = FreeItemsCount(); count > left; --count) {
      const T item = TakeFree();
      // The name is read first because the object may be gone after Destroy.
      std::string name = item ? NameOf(*item) : std::string();
      if (Destroy(item)) names.push_back(std::move(name));
    }
    return names;
  }
  template <class TObject>
  static std::string NameOf(const TObject& object) {
    if constexpr (requires { std::string(object.Name()); }) {
      return std::string(object.Name());
    } else {
      return std::string(ShortTypeName(typeid(object)));
    }
  }

  void LogError(std::string_view text) const {
    if (_logger) _logger->Error(text);
  }
  void LogMissingFunction(const std::string& function) const {
    if (_logger) _logger->Exception(std::make_exception_ptr(std::invalid_argument(function)));
  }

  const std::shared_ptr<ILogger> _logger;
  const Functions _functions;
  mutable std::mutex _lock;
  std::vector<T> _waiting;     // most recently returned last
  std::vector<T> _dispatched;  // in dispatch order
};

}  // namespace Halvik
