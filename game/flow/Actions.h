#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <string_view>
#include <utility>

#include "framework/core/ILogger.h"
#include "framework/core/ServiceLocator.h"
#include "framework/data/Primitive.h"
#include "framework/net/INetworkClient.h"

namespace Zemlo {

class Game;
class Gameplay;
class Root;

// Runs once the answer has been merged, and never after a failure.
using Done = std::function<void()>;
// Runs either way.
using Finished = std::function<void(bool isSuccess)>;

// Screens turn what the player wants into one call of an action object. It refuses what cannot succeed, sends one
// request and tells the outcome; whoever is told sees the merged data before any view has heard of the change. An empty
// callback is skipped. Main thread only.
class Actions : public Tracked {
 public:
  Actions(Zemlo::Gameplay& gameplay, Zemlo::Game& game) : Game(game), Gameplay(gameplay) {}

  void Initialize(const std::shared_ptr<ILogger>& logger);  // without a logger nothing is logged

 protected:
  ~Actions() = default;

  // The live data.
  Zemlo::Root& Root() const;

  Promise<> Send(std::shared_ptr<NetworkMessage> message) const;
  template <std::derived_from<NetworkMessage> TMessage>
  Promise<> Send(TMessage message) const {
    return Send(std::make_shared<TMessage>(std::move(message)));
  }
  template <std::derived_from<NetworkMessage> TMessage>
  void Send(TMessage message, Done onDone) const {
    AttachCallback(Send(std::move(message)), std::move(onDone));
  }
  template <std::derived_from<NetworkMessage> TMessage>
  void Send(TMessage message, Finished onFinished) const {
    AttachCallback(Send(std::move(message)), std::move(onFinished));
  }
  static void AttachCallback(const Promise<>& answer, Done onDone);
  static void AttachCallback(const Promise<>& answer, Finished onFinished);

  // What tells the views of a member of the live data that it has changed, as after a message of the server.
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

// Views show what the player did before the server has confirmed it. When the request fails, the old state comes back
// unless somebody else has changed it meanwhile. `owner` is the data object that holds the value.
template <class TOwner, class T>
void ShowUntilAnswered(const Promise<>& answer, const std::shared_ptr<TOwner>& owner, Primitive<T> TOwner::*member,
                       std::type_identity_t<T> before, Done onPutBack = {}) {
  // Requests fail in the order in which they were sent: of several changes to one value, the last puts all back.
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

}  // namespace Zemlo
