/*
 * Collects a request's parameters as name and value pairs, with each value already encoded as
 * JSON, and joins them into one object in Get. The constructor adds the id first, so it leads the
 * output, and the task name is written last.
 */
#include "framework/net/NetworkMessage.h"

#include <atomic>

#include "framework/core/ServiceLocator.h"

namespace Halvik {

namespace {
// Atomic, so that messages created on different threads still get different ids.
std::atomic<std::int32_t> lastId{0};
}

NetworkMessage::NetworkMessage(std::string_view group, std::string_view name)
    : Id(++lastId), _group(group), _name(name) {
  Add("req_id", Id);
  if (Services::Initialized()) {
    Add("platform", Services::Core()->DeviceInfo->PlatformName());
  } else {
    // AddJson stores nothing for an empty value, so the platform is left out here.
    AddJson("platform", {});
  }
}

std::string NetworkMessage::GetFullMessageName() const {
  return std::string(_group) + "/" + std::string(_name);
}

void NetworkMessage::AddText(std::string_view name, std::string_view text) {
  JsonWriter writer;
  writer.Text(text);
  AddJson(name, writer.Take());
}

void NetworkMessage::AddJson(std::string_view name, std::string json) {
  if (name.empty() || json.empty()) {
    if (!Services::Initialized()) return;
    std::string what = name.empty() ? "" : std::string(name) + " ";
    Services::Log()->Warning("empty param " + what + "addition in " + std::string(_name));
    return;
  }
  // A linear search in a vector, because a map would lose the order of insertion.
  auto found = std::ranges::find(_parameters, name, &std::pair<std::string, std::string>::first);
  if (found == _parameters.end()) {
    _parameters.emplace_back(name, std::move(json));
  } else {
    found->second = std::move(json);
  }
}

WebSocketMessage NetworkMessage::Get() const {
  WebSocketMessage message{.ReqId = Id, .Timeout = TimeoutSeconds};
  message.Name = _group.empty() ? std::string(_name) : GetFullMessageName();
  JsonWriter writer;
  writer.BeginObject();
  for (const auto& [name, json] : _parameters) {
    writer.Key(name);
    // Written raw because the value is JSON already; Text would quote it a second time.
    writer.Raw(json);
  }
  writer.Key("task");
  writer.Text(message.Name);
  writer.EndObject();
  message.Bytes = writer.Take();
  return message;
}

}  // namespace Halvik
