/*
 * Turns a declared list of parameters into a message class. Each parameter type ties a wire key to
 * a C++ argument type and to the NetworkMessage method that writes it. RequestIn takes one
 * argument per parameter, passes the endpoint to its base class and lets every parameter add
 * itself. Request, BlockingRequest and UnLoggedRequest pick the base class and the blocking
 * behaviour. The command registration reads Argument and Name from the same list.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/net/NetworkMessage.h"

// Most requests just forward their constructor arguments. Declare them by listing the parameters, in the order used by
// both the wire format and the constructor:
//
//   struct InviteToGuildMessage : Request<"player/invitetoguild", Digits<"player_id">, Text<"message">> {
//     using Request::Request;
//   };

namespace Zemlo::Messages {

// A string literal usable as a template argument.
template <std::size_t N>
struct Key {
  // N counts the terminating zero: "vote" gives N = 5, and the view below has length 4.
  consteval Key(const char (&text)[N]) { std::copy_n(text, N, Characters); }
  constexpr operator std::string_view() const { return {Characters, N - 1}; }
  // Must stay public, since a class with private members can't be the type of a template argument.
  char Characters[N];
};

template <Key K, class T>
struct Parameter {
  using Argument = T;
  // The view stays valid for the whole run because the object behind a class-type template
  // argument has static storage.
  static constexpr std::string_view Name = K;
};

template <Key K>
struct Number : Parameter<K, std::int64_t> {
  static void AddTo(NetworkMessage& message, std::int64_t value) { message.Add(K, value); }
};
// For ids that use the full unsigned range: 9223372036854775808 doesn't fit into the signed type
// of Number.
template <Key K>
struct Unsigned : Parameter<K, std::uint64_t> {
  static void AddTo(NetworkMessage& message, std::uint64_t value) { message.Add(K, value); }
};
// Omits the field only if there is no value; a given 0 counts as a value.
template <Key K>
struct NumberIfGiven : Parameter<K, std::optional<std::int64_t>> {
  static void AddTo(NetworkMessage& message, const std::optional<std::int64_t>& value) { message.AddIfGiven(K, value); }
};
// Takes the same argument type as Number but writes it with AddDigits. Exchanging the two compiles
// everywhere yet changes how the field is written, so keep to what the endpoint uses.
template <Key K>
struct Digits : Parameter<K, std::int64_t> {
  static void AddTo(NetworkMessage& message, std::int64_t value) { message.AddDigits(K, value); }
};
template <Key K>
struct UnsignedDigits : Parameter<K, std::uint64_t> {
  static void AddTo(NetworkMessage& message, std::uint64_t value) { message.AddDigits(K, value); }
};
template <Key K>
struct Text : Parameter<K, std::string> {
  static void AddTo(NetworkMessage& message, const std::string& value) { message.Add(K, value); }
};
template <Key K>
struct TextIfGiven : Parameter<K, std::optional<std::string>> {
  static void AddTo(NetworkMessage& message, const std::optional<std::string>& value) { message.AddIfGiven(K, value); }
};
// Takes a plain string and drops an empty one, whereas TextIfGiven decides by whether a value was
// passed.
template <Key K>
struct TextIfNotEmpty : Parameter<K, std::string> {
  static void AddTo(NetworkMessage& message, const std::string& value) { message.AddIfNotEmpty(K, value); }
};
template <Key K>
struct Flag : Parameter<K, bool> {  // 0 or 1
  static void AddTo(NetworkMessage& message, bool value) { message.AddFlag(K, value); }
};
template <Key K>
struct OnlyIfSet : Parameter<K, bool> {  // 1, or omitted
  static void AddTo(NetworkMessage& message, bool value) { message.AddIfSet(K, value); }
};
template <Key K>
struct List : Parameter<K, std::vector<std::int64_t>> {  // "1,2,3"
  static void AddTo(NetworkMessage& message, const std::vector<std::int64_t>& value) { message.AddList(K, value); }
};

template <class TGroup, Key N, class... TParameters>
struct RequestIn : TGroup {
  // Explicit for a single parameter, so that a bare number or string doesn't turn into a request
  // by accident. The fold over the comma operator runs from left to right, which keeps the fields
  // in declared order.
  explicit(sizeof...(TParameters) == 1) RequestIn(const typename TParameters::Argument&... values) : TGroup(N) {
    (TParameters::AddTo(*this, values), ...);
  }
};

template <Key N, class... TParameters>
struct Request : RequestIn<LoggedMessage, N, TParameters...> {
  using RequestIn<LoggedMessage, N, TParameters...>::RequestIn;
};

// Blocks player input until the response arrives.
template <Key N, class... TParameters>
struct BlockingRequest : RequestIn<LoggedMessage, N, TParameters...> {
  // Written out rather than inherited because the flag must be set after the base is constructed.
  explicit(sizeof...(TParameters) == 1) BlockingRequest(const typename TParameters::Argument&... values)
      : RequestIn<LoggedMessage, N, TParameters...>(values...) {
    this->IsBlocking = true;
  }
};

// Can be sent before login.
template <Key N, class... TParameters>
struct UnLoggedRequest : RequestIn<UnLoggedMessage, N, TParameters...> {
  using RequestIn<UnLoggedMessage, N, TParameters...>::RequestIn;
};

}  // namespace Zemlo::Messages
