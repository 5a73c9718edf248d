#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/data/Root.h"

// The server data that the connection itself uses. Each member has its own type, because listeners subscribe by type.

namespace Halvik::Connection::Model {

struct Error : Primitive<std::string, Error>, IEventData {};
struct ServerInfo : Primitive<std::string, ServerInfo>, IEventData {};
struct MaintenanceUpcoming : Primitive<std::int64_t, MaintenanceUpcoming>, IEventData {};  // server time
struct ReqId : Primitive<std::int32_t, ReqId>, IEventData {};
struct VersionRequired : Primitive<std::string, VersionRequired>, IEventData {};
struct AccountMarkedForDeletion : Primitive<std::int64_t, AccountMarkedForDeletion>, IEventData {};  // server time
struct StaticDataTs : Primitive<std::int64_t, StaticDataTs>, IEventData {};

// The seconds until the maintenance ends.
struct MaintenanceOn : Primitive<std::int64_t, MaintenanceOn>, IEventData {
  bool IsServerDown = false;  // the server is unreachable; no maintenance was announced

  std::int64_t EndTimestamp() const { return Value() + _localUpdateTime; }  // by the device's clock
  bool IsOn() const { return Value() > 0 || _isBeingChecked; }
  // Clears the value, because the server does not mention a maintenance that is over. The maintenance stays on until
  // the server names it again or the restart clears the data.
  void BeginCheck();
  void OnUpdate();
  void Clear();

 private:
  std::int64_t _localUpdateTime = 0;
  bool _isBeingChecked = false;
};

// The server's clock in Unix seconds. It advances between updates, regardless of changes to the device clock.
struct ServerTimestamp : Primitive<std::int64_t, ServerTimestamp>, IEventData {
  std::int64_t GetCurrentTimestampMilliseconds() const;  // uses the device clock until the first update
  std::int64_t GetCurrentTimestamp() const { return GetCurrentTimestampMilliseconds() / 1000; }

  static std::int64_t GetLocalTimestampMilliseconds();
  static std::int64_t GetLocalTimestamp() { return GetLocalTimestampMilliseconds() / 1000; }

  void OnUpdate();
  void Clear();

 private:
  std::optional<double> _updatedAt;  // milliseconds since start-up
};

class Root : public Data::Root {
 public:
  Model::Error Error;            // fails the request and enters the critical state
  Model::ServerInfo ServerInfo;  // fails the request; the player is shown the text
  Model::MaintenanceOn MaintenanceOn;
  Model::MaintenanceUpcoming MaintenanceUpcoming;
  Model::ReqId ReqId;  // the request that a message answers
  Model::VersionRequired VersionRequired;
  Model::ServerTimestamp ServerTimestamp;
  Model::AccountMarkedForDeletion AccountMarkedForDeletion;
  Model::StaticDataTs StaticDataTs;
};

}  // namespace Halvik::Connection::Model
