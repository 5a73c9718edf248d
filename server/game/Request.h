#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "server/base/Json.h"

namespace Server {

// What a rule forbids. The text is shown to the player; nothing may have changed before it is thrown.
class Refusal : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One request as it came over the wire. Whatever is missing or of the wrong kind refuses the request. Numbers may come
// as text and the other way round, because clients write ids both ways.
class Request {
 public:
  static std::optional<Request> Read(std::string_view frame);  // none: not a request at all

  Int Id() const { return _id; }
  const std::string& Task() const { return _task; }

  bool Has(const char* key) const { return _body.contains(key); }
  Int Number(const char* key) const;
  Int Number(const char* key, Int fallback) const;
  bool Flag(const char* key) const { return Number(key, 0) != 0; }
  std::string Text(const char* key) const;
  std::string Text(const char* key, std::string fallback) const;
  std::vector<Int> List(const char* key) const;  // "11,12,13"; empty when left out

 private:
  Request(Json body, Int id, std::string task) : _body(std::move(body)), _id(id), _task(std::move(task)) {}

  Json _body;
  Int _id;
  std::string _task;
};

}  // namespace Server
