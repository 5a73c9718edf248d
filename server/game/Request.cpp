/*
 * Turns a raw frame into a Request and converts its parameters on demand. Read checks just the
 * envelope, req_id and task, so a bad parameter shows up later, when a handler asks for it, as a
 * ClientFault that names the key. The getters with a fallback use it for an absent key; a present
 * but unusable value still throws.
 */
#include "server/game/Request.h"

#include <cmath>

#include <fmt/format.h>

#include "server/base/Text.h"
#include "server/game/ClientFault.h"

namespace Server {

namespace {

constexpr int MaxRequestDepth = 16;

[[noreturn]] void RefuseParameter(const char* key) {
  throw ClientFault(fmt::format("\"{}\" is missing or invalid", key));
}

}  // namespace

std::optional<Request> Request::Read(std::string_view frame) {
  bool tooDeep = false;  // requests are flat; copying deeply nested JSON would overflow the stack
  // Once set, tooDeep stays set, and returning false makes the parser drop what it reads from then
  // on.
  auto limitDepth = [&](int depth, Json::parse_event_t, Json&) { return !(tooDeep |= depth > MaxRequestDepth); };
  Json body = Json::parse(frame, limitDepth, false);
  // With exceptions off, a syntax error yields a discarded value. That is no object either, so it
  // ends here too.
  if (tooDeep || !body.is_object()) return {};
  auto id = body.find("req_id"), task = body.find("task");
  if (id == body.end() || !id->is_number_integer() || task == body.end() || !task->is_string()) return {};
  Int number = id->get<Int>();
  if (number < 1 || number > INT32_MAX) return {};
  std::string name = *task;
  return Request(std::move(body), number, std::move(name));
}

Int Request::Number(const char* key) const {
  auto found = _body.find(key);
  if (found == _body.end()) RefuseParameter(key);
  if (found->is_number_integer()) return found->get<Int>();
  if (found->is_number_float()) {  // some requests send flags as 1.0
    auto value = found->get<double>();
    // 1.0 becomes 1 and 1.5 is refused. Below 2^53 a double holds whole numbers exactly, so the
    // cast loses nothing.
    if (value == std::trunc(value) && std::abs(value) < 0x1p53) return static_cast<Int>(value);
  }
  if (found->is_string())
    if (auto number = ToNumber(found->get_ref<const std::string&>())) return *number;
  RefuseParameter(key);
}

Int Request::Number(const char* key, Int fallback) const {
  return Has(key) ? Number(key) : fallback;
}

std::string Request::Text(const char* key) const {
  auto found = _body.find(key);
  if (found == _body.end()) RefuseParameter(key);
  if (found->is_string()) return *found;
  if (found->is_number_integer()) return found->dump();
  RefuseParameter(key);
}

std::string Request::Text(const char* key, std::string fallback) const {
  return Has(key) ? Text(key) : fallback;
}

std::vector<Int> Request::List(const char* key) const {
  std::vector<Int> numbers;
  for (const auto& part : Split(Text(key, ""), ',')) {
    auto number = ToNumber(part);
    // One bad part rejects the whole list: "11,x" throws instead of returning 11.
    if (!number) RefuseParameter(key);
    numbers.push_back(*number);
  }
  return numbers;
}

}  // namespace Server
