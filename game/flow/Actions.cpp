/*
 * Holds the shared parts of the player actions: access to the live data, the hand-over of request
 * results to callbacks, and a list of removals whose outcome is unknown because no answer came.
 */
#include "game/flow/Actions.h"

#include "framework/net/IsRefusal.h"
#include "game/flow/Game.h"
#include "game/model/Root.h"

namespace Zemlo {

void Actions::Initialize(const std::shared_ptr<ILogger>& logger) {
  Logger = logger ? logger->GetWrapper("ACTIONS") : nullptr;
}

Root& Actions::Root() const {
  return *Game.DataProvider->Root;
}

void AttachCallback(const Promise<ServerAnswer>& answer, Done onDone) {
  if (onDone) answer.Then(std::move(onDone));
}

void AttachCallback(const Promise<ServerAnswer>& answer, Answered onAnswered) {
  if (onAnswered) answer.Then(std::move(onAnswered));
}

void AttachCallback(const Promise<ServerAnswer>& answer, Settled onSettled) {
  if (!onSettled) return;
  // The callback is copied into both handlers, since either may be the one that runs; the failure
  // handler passes an outcome without an answer.
  answer.Then([onSettled](ServerAnswer received) { onSettled({received}); });
  answer.Catch([onSettled] { onSettled({}); });
}

namespace {

std::vector<Done>& UnconfirmedRemovals() {
  static std::vector<Done> removals;
  return removals;
}

}  // namespace

void RemoveUnconfirmedEntries() {
  // The list is emptied before the removals run, so each runs once and one that adds an entry does
  // not disturb the loop.
  for (const Done& remove : std::exchange(UnconfirmedRemovals(), {})) remove();
}

void RememberUnconfirmedRemoval(const std::exception_ptr& error, Done remove) {
  if (!IsRefusal(error)) UnconfirmedRemovals().push_back(std::move(remove));
}

bool IsRefusal(const std::exception_ptr& error) {
  return Halvik::IsRefusal(error);
}

}  // namespace Zemlo
