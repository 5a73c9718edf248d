#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string_view>
#include <utility>

#include "framework/core/ILogger.h"
#include "framework/data/Json.h"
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
    Tell(Send(std::move(message)), std::move(onDone));
  }
  template <std::derived_from<NetworkMessage> TMessage>
  void Send(TMessage message, Finished onFinished) const {
    Tell(Send(std::move(message)), std::move(onFinished));
  }
  static void Tell(const Promise<>& answer, Done onDone);
  static void Tell(const Promise<>& answer, Finished onFinished);

  void Warn(std::string_view text, LogLines lines = {}) const {
    if (Logger) Logger->Warning(text, lines);
  }
  void Fail(std::string_view text) const {
    if (Logger) Logger->Error(text);
  }
  void Note(std::string_view text) const {
    if (Logger) Logger->Info(text);
  }

  Zemlo::Game& Game;
  Zemlo::Gameplay& Gameplay;
  std::shared_ptr<ILogger> Logger;
};

// Views show what the player did before the server has confirmed it. When the request fails, the old state comes back
// unless somebody else has changed it meanwhile. `owner` is the data object that holds the value.
template <class TOwner, class TPrimitive, class T>
void ShowUntilAnswered(const Promise<>& answer, const std::shared_ptr<TOwner>& owner, TPrimitive TOwner::*member,
                       T before, Done onPutBack = {}) {
  answer.Catch([owner, member, before, onPutBack, shown = ((*owner).*member).Value()] {
    if (((*owner).*member).Value() != shown) return;
    ((*owner).*member).Update(before);
    if (onPutBack) onPutBack();
  });
}

// The same for a whole element: removes it from its map and returns what puts it back.
template <class TMap>
Done RemoveForNow(const std::shared_ptr<TMap>& map, const typename TMap::Key& key) {
  const std::string removed = "{\"" + std::to_string(key) + "\":" + ToJson(map->Get(key)) + "}";
  map->RemoveKey(key);
  return [map, key, removed] {
    if (!map->Has(key)) map->Update(*Json::Deserialize<TMap>(removed));
  };
}

}  // namespace Zemlo
