#pragma once

#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/base/Values.h"
#include "framework/core/WeakEvent.h"
#include "framework/data/DataAccess.h"

namespace Halvik {

namespace Detail {
// Few of the hundred thousand scalars of a login have listeners: their events live beside them.
WeakEvent<>& EventOf(const void* primitive);
void RaiseEventOf(const void* primitive);
void ForgetEventOf(const void* primitive);
}  // namespace Detail

// One value that the server may send or leave out. It lives inside its owner and remembers whether it was ever sent.
// A named kind passes itself as the second argument and may have a public OnUpdate(), or OnUpdate(T old), which runs
// after each update, also on the thread that parses.
template <class T, class TSelf = void>
class Primitive {
 public:
  using MergedInPlace = MergedData;

  Primitive() = default;
  Primitive(const Primitive& other) : _value(other._value), _isSent(other._isSent) {}
  Primitive& operator=(const Primitive& other) {
    _value = other._value;
    _isSent = other._isSent;
    return *this;
  }
  ~Primitive() {
    if (_isHeard) Detail::ForgetEventOf(this);
  }

  const T& Value() const { return _value; }
  bool IsSent() const { return _isSent; }

  // As if the server had sent it: counts as a change even when the value is the same.
  void Update(T value) {
    Change([&] { _value = std::move(value); });
  }
  // False when the text is no such value; then nothing changes.
  bool UpdateFromText(std::string_view text) {
    T value{};
    if (!ReadTextForm(text, value)) return false;
    Update(std::move(value));
    return true;
  }
  void Clear() { _value = T{}; }

  // Raised after each update.
  IWeakObservable<>& AfterUpdateEvent() {
    _isHeard = true;
    return Detail::EventOf(this);
  }

  // For the merge and the JSON reader.
  bool MergeFrom(Primitive& incoming) {
    if (!incoming._isSent) return false;
    Update(std::move(incoming._value));
    return true;
  }
  void ReadJson(JsonReader& reader) {
    Change([&] { ReadValue(reader, _value); });
  }
  void WriteJson(JsonWriter& writer) const { WriteValue(writer, _value); }

 private:
  template <class F>
  void Change(F&& setValue) {
    if constexpr (requires(TSelf * self, const T& old) { self->OnUpdate(old); }) {
      T old = _value;
      setValue();
      _isSent = true;
      static_cast<TSelf*>(this)->OnUpdate(old);
    } else {
      setValue();
      _isSent = true;
      if constexpr (requires(TSelf * self) { self->OnUpdate(); }) static_cast<TSelf*>(this)->OnUpdate();
    }
    if (_isHeard) Detail::RaiseEventOf(this);
  }

  T _value{};
  bool _isSent = false;
  bool _isHeard = false;
};

// Also remembers the value before the last update, so that a counter can run from there to the new one.
template <class T>
class PrimitiveBuffered : public Primitive<T, PrimitiveBuffered<T>> {
 public:
  // The first value shows no step: until the second update this is the value itself.
  const T& Previous() const { return _hasPrevious ? _previous : this->Value(); }

  void OnUpdate(const T& old) {
    _previous = _hasPrevious ? old : this->Value();
    _hasPrevious = true;
  }

 private:
  T _previous{};
  bool _hasPrevious = false;
};

}  // namespace Halvik
