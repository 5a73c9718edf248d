#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "server/base/Json.h"

namespace Server {

// Rejects a request that breaks a game rule. The text is shown to the player. Throw it before changing any state.
class Refusal : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A parsed request. The getters throw Refusal if a parameter is missing or has the wrong type. Numbers and strings are
// converted into each other, because clients send ids in both forms.
class Request {
 public:
  static std::optional<Request> Read(std::string_view frame);  // nullopt if the frame is malformed

  Int Id() const { return _id; }
  const std::string& Task() const { return _task; }

  bool Has(const char* key) const { return _body.contains(key); }
  Int Number(const char* key) const;
  Int Number(const char* key, Int fallback) const;
  bool Flag(const char* key) const { return Number(key, 0) != 0; }
  std::string Text(const char* key) const;
  std::string Text(const char* key, std::string fallback) const;
  std::vector<Int> List(const char* key) const;  // parses "11,12,13"; empty if the key is missing

 private:
  Request(Json body, Int id, std::string task) : _body(std::move(body)), _id(id), _task(std::move(task)) {}

  Json _body;
  Int _id;
  std::string _task;
};

}  // namespace Server
