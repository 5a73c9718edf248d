#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Values.h"

namespace Halvik {

// A serialized request.
struct WebSocketMessage {
  std::int32_t ReqId = 0;
  std::string Name;
  std::optional<std::int32_t> Timeout;  // seconds
  std::string Bytes;
};

// Base class of all requests to the game server. A request adds its parameters in its constructor, in wire order.
// Adding an existing key replaces the value and keeps its position.
class NetworkMessage {
 public:
  // With an empty group, the request is sent under its bare name and without the common parameters.
  NetworkMessage(std::string_view group, std::string_view name);
  virtual ~NetworkMessage() = default;

  const std::int32_t Id;  // unique in the process, from 1

  std::string_view Name() const { return _name; }
  std::string_view Group() const { return _group; }
  std::string GetFullMessageName() const;  // "logged/player/void"

  std::optional<std::int32_t> TimeoutSeconds;  // overrides the default timeout
  bool IsBlocking = false;                     // blocks player input until answered

  // Set on success: the raw response and the number of the merge that applied it.
  std::string RawData;
  std::int32_t UpdateNumber = 0;

  template <class T>
  void Add(std::string_view name, const T& value) {
    if constexpr (std::is_convertible_v<const T&, std::string_view>) {
      AddText(name, value);
    } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
      AddJson(name, std::to_string(value));
    } else {
      AddJson(name, ToJson(value));
    }
  }
  // noinline avoids a false GCC 12 warning about empty optionals in these two functions.
  template <class T>
  [[gnu::noinline]] void Add(std::string_view name, const std::optional<T>& value) {
    value ? Add(name, *value) : AddJson(name, {});
  }

  // Special encodings that the server expects for some values.
  template <class T>
  [[gnu::noinline]] void AddIfGiven(std::string_view name, const std::optional<T>& value) {
    if (value) Add(name, *value);
  }
  void AddIfNotEmpty(std::string_view name, std::string_view text) {
    if (!text.empty()) AddText(name, text);
  }
  void AddFlag(std::string_view name, bool value) { AddJson(name, value ? "1" : "0"); }
  void AddIfSet(std::string_view name, bool value) {
    if (value) AddJson(name, "1");
  }
  void AddDigits(std::string_view name, std::integral auto value) { AddText(name, std::to_string(value)); }
  template <std::integral T>
  void AddList(std::string_view name, const std::vector<T>& numbers) {  // "1,2,3"
    std::string text;
    for (T number : numbers) (text.empty() ? text : text += ',') += std::to_string(number);
    AddText(name, text);
  }

  WebSocketMessage Get() const;

 private:
  void AddText(std::string_view name, std::string_view text);
  void AddJson(std::string_view name, std::string json);  // an empty string means no value

  const std::string_view _group;
  const std::string_view _name;
  std::vector<std::pair<std::string, std::string>> _parameters;
};

// A request that requires a logged-in player.
class LoggedMessage : public NetworkMessage {
 public:
  explicit LoggedMessage(std::string_view name) : NetworkMessage("logged", name) {}
};

// A request that may be sent before login.
class UnLoggedMessage : public NetworkMessage {
 public:
  explicit UnLoggedMessage(std::string_view name) : NetworkMessage("unlogged", name) {}
};

class NoOpMessage : public UnLoggedMessage {
 public:
  NoOpMessage() : UnLoggedMessage("nop") {}
};

}  // namespace Halvik
