/*
 * Maps the address of a primitive to its event, which is created on first request and dropped when
 * the primitive is destroyed. One mutex guards the table.
 */
#include "framework/data/Primitive.h"

#include <mutex>
#include <unordered_map>

#include "framework/data/CallGuarded.h"

namespace Halvik::Detail {

namespace {

std::mutex lock;
std::unordered_map<const void*, std::shared_ptr<WeakEvent<>>>& Events() {
  static auto* events = new std::unordered_map<const void*, std::shared_ptr<WeakEvent<>>>;
  return *events;
}

}  // namespace

WeakEvent<>& EventOf(const void* primitive) {
  std::lock_guard guard(lock);
  auto& event = Events()[primitive];
  if (!event) event = std::make_shared<WeakEvent<>>();
  return *event;
}

void RaiseEventOf(const void* primitive) {
  std::shared_ptr<WeakEvent<>> event;
  {
    std::lock_guard guard(lock);
    event = Events()[primitive];
  }
  // Raised outside the lock, because a listener may call EventOf. The copied pointer keeps the
  // event alive if the primitive is destroyed meanwhile.
  if (event) CallGuarded([&] { event->Raise(); });
}

void ForgetEventOf(const void* primitive) {
  std::lock_guard guard(lock);
  Events().erase(primitive);
}

}  // namespace Halvik::Detail
