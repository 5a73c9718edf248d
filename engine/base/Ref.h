#pragma once

#include <atomic>
#include <cstdint>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/base/Namespaces.h"

namespace Engine {

// The control block shared by an object and its references.
struct LifeRecord {
  std::atomic<std::uint32_t> Holders{1};
  std::atomic<bool> IsOver{false};

  void Hold() noexcept { Holders.fetch_add(1, std::memory_order_relaxed); }
  void Release() noexcept {
    if (Holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
  }
};

// Base class for objects that can be weakly referenced: scene objects, components, services and data objects. Costs one
// pointer, plus one allocation when first referenced.
//
// References can be created and tested on any thread, but the result is reliable only on the thread that destroys the
// object. Use std::shared_ptr across threads.
class Tracked {
 protected:
  Tracked() = default;
  Tracked(const Tracked&) noexcept {}
  Tracked& operator=(const Tracked&) noexcept { return *this; }
  ~Tracked();

  // Makes all references null, even though the object has not been freed yet.
  void EndLife() noexcept;

 private:
  friend class Life;
  LifeRecord* Record() const;

  mutable std::atomic<LifeRecord*> _record{nullptr};
};

// A reference-counted handle that reports whether an object is still alive.
class Life {
 public:
  Life() = default;
  explicit Life(const Tracked* object) : _record(object == nullptr ? nullptr : object->Record()) { Hold(); }
  Life(const Life& other) noexcept : _record(other._record) { Hold(); }
  Life(Life&& other) noexcept : _record(std::exchange(other._record, nullptr)) {}
  Life& operator=(const Life& other) noexcept {
    Life(other).Swap(*this);
    return *this;
  }
  Life& operator=(Life&& other) noexcept {
    Life(std::move(other)).Swap(*this);
    return *this;
  }
  ~Life() {
    if (_record != nullptr) _record->Release();
  }

  bool IsOver() const noexcept { return _record == nullptr || _record->IsOver.load(std::memory_order_acquire); }
  bool operator==(const Life&) const = default;

 private:
  void Swap(Life& other) noexcept { std::swap(_record, other._record); }
  void Hold() noexcept {
    if (_record != nullptr) _record->Hold();
  }

  LifeRecord* _record = nullptr;
};

[[noreturn]] void ThrowGone(const std::type_info& type);

// A weak reference that becomes null when its object is destroyed. It keeps nothing alive: check it after each wait,
// and hold data objects by std::shared_ptr. A destroyed scene object stays usable until the end of the frame.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : _life(object), _object(object) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

  T* Get() const { return _life.IsOver() ? nullptr : _object; }
  explicit operator bool() const { return !_life.IsOver(); }

  // Dereferencing a null reference throws instead of crashing.
  T* operator->() const {
    if (_life.IsOver()) ThrowGone(typeid(T));
    return _object;
  }
  T& operator*() const { return *operator->(); }

  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }

 private:
  Life _life;
  T* _object = nullptr;
};

}  // namespace Engine
