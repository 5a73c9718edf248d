/*
 * Keeps and runs the calls of an event: wires, which are looked up by handler name through
 * reflection, and listeners added in code. Wiring compares argument types up front, because
 * invoking passes the argument on as an untyped pointer. Invoke goes through the wires first and
 * the listeners second, with a separate exception guard around each call. Calls whose target or
 * owner has ended are skipped at that point.
 */
#include "engine/scene/Event.h"

#include <stdexcept>

#include "engine/base/Console.h"
#include "engine/base/TypeName.h"

namespace Engine {

namespace {

// Logs an exception instead of passing it on, so the calls after this one still run. The target
// only supplies the path for the log.
void Guard(const Object* target, FunctionRef<void()> call) {
  try {
    call();
  } catch (...) {
    Console::WriteException("event", target == nullptr ? std::string() : target->ScenePath());
  }
}

}  // namespace

const HandlerInfo& EventBase::Find(Object& target, std::string_view handler) const {
  // Uses the dynamic type, so handlers of a derived class are found through an Object reference.
  // Wire keeps a pointer to the result, which must therefore outlive the wire.
  const Type& type = Type::Of(typeid(target));
  if (const HandlerInfo* found = type.FindHandler(handler)) return *found;
  throw std::runtime_error(std::string(type.Name) + " has no handler \"" + std::string(handler) + "\"");
}

void EventBase::Wire(Object& target, std::string_view handler) {
  const HandlerInfo& found = Find(target, handler);
  if (found.Argument != nullptr) {
    // Two reference types may differ here, as the object is only known at invocation, where
    // InvokeWired converts it. A handler without an argument fits any event.
    const bool isSame = _argument != nullptr && *found.Argument->Id == *_argument->Id;
    const bool isReference = _argument != nullptr && found.Argument->Refer != nullptr && _argument->Refer != nullptr;
    if (!isSame && !isReference) {
      throw std::runtime_error("handler \"" + std::string(handler) + "\" takes " +
                               std::string(ShortTypeName(*found.Argument->Id)) + ", but the event passes " +
                               (_argument == nullptr ? "no argument" : std::string(ShortTypeName(*_argument->Id))));
    }
  }
  _calls.push_back({&target, &found, nullptr});
}

void EventBase::Wire(Object& target, std::string_view handler, std::string_view fixedArgument) {
  const HandlerInfo& found = Find(target, handler);
  std::shared_ptr<void> fixed;
  if (found.Argument != nullptr && found.Argument->Make != nullptr) fixed = found.Argument->Make();
  // The test of fixed comes first: it is only set if Argument is not null, so the later tests may
  // dereference Argument.
  if (!fixed || found.Argument->Parse == nullptr || !found.Argument->Parse(fixedArgument, fixed.get())) {
    throw std::runtime_error("handler \"" + std::string(handler) + "\" does not take \"" + std::string(fixedArgument) +
                             "\"");
  }
  _calls.push_back({&target, &found, std::move(fixed)});
}

void EventBase::Wire(Object& target, std::string_view handler, Object& fixedArgument) {
  const HandlerInfo& found = Find(target, handler);
  std::shared_ptr<void> fixed;
  if (found.Argument != nullptr && found.Argument->Make != nullptr) fixed = found.Argument->Make();
  // A refused object is reported here, when wiring, and not at the first invocation.
  if (!fixed || found.Argument->Refer == nullptr || !found.Argument->Refer(fixed.get(), &fixedArgument)) {
    throw std::runtime_error("handler \"" + std::string(handler) + "\" does not take a " +
                             std::string(ShortTypeName(typeid(fixedArgument))));
  }
  _calls.push_back({&target, &found, std::move(fixed)});
}

void EventBase::CopyWiresFrom(const EventBase& other, FunctionRef<Object*(Object*)> map) {
  // This copy shares the fixed arguments with the other event. Those that contain references are
  // replaced below by a copy of their own, since remapping a shared one would also change the
  // original's argument.
  _calls = other._calls;
  for (Call& call : _calls) {
    if (Object* target = call.Target.Get()) call.Target = map(target);
    const ValueType* taken = call.Handler->Argument;
    if (!call.Fixed || taken->MapReferences == nullptr) continue;
    const std::shared_ptr<void> own = taken->Make();
    taken->Copy(own.get(), call.Fixed.get());
    taken->MapReferences(own.get(), map);
    call.Fixed = own;
  }
}

void EventBase::InvokeWired(const void* argument, Object* argumentObject) const {
  for (std::size_t index = 0; index < _calls.size(); ++index) {
    // A handler may wire or unwire this event, so the call is copied, which also keeps its fixed
    // argument alive, and the size is read again in each round. A wire appended by a handler still
    // runs in this invocation.
    const Call call = _calls[index];
    Object* target = call.Target.Get();
    if (target == nullptr) continue;
    Guard(target, [&] {
      const ValueType* taken = call.Handler->Argument;
      // Fixed is tested before the ids because an event without an argument has a null _argument.
      // Wire refuses to combine such an event with a handler that needs the event's argument.
      if (taken == nullptr || call.Fixed || *taken->Id == *_argument->Id) {
        call.Handler->Call(target, call.Fixed ? call.Fixed.get() : argument);
        return;
      }
      // Convert between references to related classes.
      const std::shared_ptr<void> converted = taken->Make();
      // For a null reference Refer is skipped and the handler gets the newly made value.
      if (argumentObject != nullptr && !taken->Refer(converted.get(), argumentObject)) {
        throw std::runtime_error("\"" + std::string(call.Handler->Name) + "\" does not take a " +
                                 std::string(ShortTypeName(typeid(*argumentObject))));
      }
      call.Handler->Call(target, converted.get());
    });
  }
}

// Returns the size of the list if there is no match.
std::size_t EventBase::Find(const Listener& wanted) const {
  std::size_t index = 0;
  while (index < _listeners.size() &&
         !(_listeners[index].Owner == wanted.Owner && _listeners[index].Method == wanted.Method)) {
    ++index;
  }
  return index;
}

void EventBase::AddOnce(const Listener& listener) {
  if (Find(listener) < _listeners.size()) return;
  // An event that is hardly ever invoked must not collect the listeners of destroyed objects.
  if (_listeners.size() == _listeners.capacity()) {
    // Scanning only when the list is full keeps adding cheap. With 4 of 4 slots taken and one
    // owner gone, 3 remain and push_back needs no new memory.
    std::erase_if(_listeners, [](const Listener& other) { return other.Owner.IsOver(); });
  }
  _listeners.push_back(listener);
}

void EventBase::Remove(const Listener& listener) {
  const std::size_t index = Find(listener);
  if (index < _listeners.size()) _listeners.erase(_listeners.begin() + static_cast<std::ptrdiff_t>(index));
}

void EventBase::RemoveListeners(const Tracked* owner) {
  // Matches by owner alone, so methods and callables both go.
  std::erase_if(_listeners, [life = Life(owner)](const Listener& listener) { return listener.Owner == life; });
}

void EventBase::Invoke(const void* argument, Object* argumentObject) const {
  InvokeWired(argument, argumentObject);
  InvokeListeners(argument);
}

void EventBase::InvokeListeners(const void* argument) const {
  if (_listeners.empty()) return;
  std::erase_if(_listeners, [](const Listener& listener) { return listener.Owner.IsOver(); });
  // Iterate over a copy: a listener may add or remove listeners, or destroy the event.
  const std::vector<Listener> now = _listeners;
  for (const Listener& listener : now) {
    // Checked again because an earlier listener in this round may have ended the owner. A listener
    // removed during the round still gets this call from the copy, and one added waits for the
    // next.
    if (!listener.Owner.IsOver()) Guard(nullptr, [&] { listener.Invoke(listener, argument); });
  }
}

}  // namespace Engine
