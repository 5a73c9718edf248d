#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>

#include "framework/core/ILogger.h"
#include "framework/core/ServiceLocator.h"
#include "framework/data/Json.h"
#include "framework/data/Primitive.h"
#include "framework/net/SendRequest.h"

namespace Zemlo {

class Game;
class Gameplay;
class Root;

// Called after the response is merged. Not called on failure.
using Done = std::function<void()>;
// Called on both success and failure.
using Finished = std::function<void(bool isSuccess)>;

// How a request ended. Converts to bool, so a callback that only needs to know about success can take `bool`.
struct RequestOutcome {
  std::optional<ServerAnswer> Answer;  // empty after a failure

  operator bool() const { return Answer.has_value(); }
};
// Actions that can change a counter (energy, gems, items) take these in place of Done and Finished: a view needs the
// answer to hold the change back (HeldUpdate).
using Answered = std::function<void(ServerAnswer answer)>;
using Settled = std::function<void(RequestOutcome outcome)>;

// Passes the outcome of a request to a callback, which may be empty. Finished converts to Settled.
void AttachCallback(const Promise<ServerAnswer>& answer, Done onDone);
void AttachCallback(const Promise<ServerAnswer>& answer, Answered onAnswered);
void AttachCallback(const Promise<ServerAnswer>& answer, Settled onSettled);

// Base class for the player actions that screens call. An action validates its input, sends one request and reports the
// result. Callbacks run after the response is merged and before views are notified. Empty callbacks are skipped. Main
// thread only.
class Actions : public Tracked {
 public:
  Actions(Zemlo::Gameplay& gameplay, Zemlo::Game& game) : Game(game), Gameplay(gameplay) {}

  void Initialize(const std::shared_ptr<ILogger>& logger);  // a null logger disables logging

 protected:
  ~Actions() = default;

  // The live data.
  Zemlo::Root& Root() const;

  // The answer of an action that was called without anything to send, such as a player's id.
  static Promise<ServerAnswer> NotSent() { return Promise<ServerAnswer>::Rejected("there is nothing to send"); }

  // Returns a callback that notifies views that `member` changed, as a server update would.
  template <class T>
  static Done Announcing(std::shared_ptr<T> member) {
    return [member] { Services::Core()->EventsHub->RiseAs(member); };
  }

  void Warn(std::string_view text, LogLines lines = {}) const {
    if (Logger) Logger->Warning(text, lines);
  }
  void Fail(std::string_view text) const {
    if (Logger) Logger->Error(text);
  }
  void LogInfo(std::string_view text) const {
    if (Logger) Logger->Info(text);
  }

  Zemlo::Game& Game;
  Zemlo::Gameplay& Gameplay;
  std::shared_ptr<ILogger> Logger;
};

// Rolls back an optimistic update if the request fails, unless the value has changed again since. `owner` is the data
// object that holds the value.
template <class TOwner, class T>
void ShowUntilAnswered(const Promise<>& answer, const std::shared_ptr<TOwner>& owner, Primitive<T> TOwner::* member,
                       std::type_identity_t<T> before, Done onPutBack = {}) {
  // Requests fail in the order they were sent, so the last of several changes to a value rolls all of them back.
  struct Change {
    T Before, Shown;
    std::shared_ptr<Change> Later;
  };
  static std::map<const Primitive<T>*, std::weak_ptr<Change>> newest;

  const std::shared_ptr<Primitive<T>> value(owner, &((*owner).*member));
  if (value->Value() == before) return;
  const auto change = std::make_shared<Change>(Change{before, value->Value(), nullptr});
  if (const auto earlier = std::exchange(newest[value.get()], change).lock()) earlier->Later = change;
  answer.Finally([value, change] {
    if (!change->Later) newest.erase(value.get());
  });
  answer.Catch([value, change, onPutBack] {
    if (const auto& later = change->Later) {
      if (later->Before == change->Shown) later->Before = change->Before;
    } else if (value->Value() == change->Shown) {
      value->Update(change->Before);
      if (onPutBack) onPutBack();
    }
  });
}

// An entry restored after an unanswered request may still have been removed on the server, and logins do not report
// removals. Call this before logging in; the login restores the entries that still exist.
void RemoveUnconfirmedEntries();

// Whether the server refused the request, instead of the connection being lost.
bool IsRefusal(const std::exception_ptr& error);

// Keeps `remove` for RemoveUnconfirmedEntries, unless the error is a refusal by the server.
void RememberUnconfirmedRemoval(const std::exception_ptr& error, Done remove);

// Removes an entry from a map of the live data. The entry returns if the request fails while `owner` exists, unless the
// server has deleted it meanwhile: it also refuses to remove what another player has just removed.
template <class TMap>
void RemoveUntilAnswered(const Tracked* owner, const Promise<>& answer, const std::shared_ptr<TMap>& map,
                         std::int64_t id, Done announce) {
  const std::string removed = "{\"" + std::to_string(id) + "\":" + ToJson(map->Get(id)) + "}";
  map->RemoveKey(id);
  map->RemovedUntilAnswered.push_back(id);
  answer.Catch(owner, [map, id, removed, announce](const std::exception_ptr& error) {
    if (std::erase(map->RemovedUntilAnswered, id) == 0 || map->Has(id)) return;
    map->Update(*Json::Deserialize<TMap>(removed));
    announce();
    RememberUnconfirmedRemoval(error, [map, id] { map->RemoveKey(id); });
  });
}

}  // namespace Zemlo
