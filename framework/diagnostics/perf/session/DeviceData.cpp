/*
 * Defines the JSON form of the device description and of the main part of an upload, along with a
 * readable text for people. The type tables fix the key names, and both serializers go through one
 * helper that adds the explicit null for a missing user.
 */
#include "framework/diagnostics/perf/session/DeviceData.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"

namespace Halvik::PerformanceMonitoring {

TYPE(DeviceData, void) {
  Member("version", &DeviceData::Version);
  Member("platform", &DeviceData::Platform);
  Member("device_name", &DeviceData::Device);
  Member("model", &DeviceData::Model);
  Member("memory", &DeviceData::RamMemory);
  Member("gpu", &DeviceData::GPU);
  Member("device_id", &DeviceData::DeviceID);
  Member("operating_system", &DeviceData::OS);
  Member("timestamp", &DeviceData::Timestamp);
  Member("environment", &DeviceData::Environment);
  Member("user_id", &DeviceData::UserId);
  Member("game_name", &DeviceData::GameName);
}

// Names DeviceData as its base, so the device fields and "session" belong to one object.
TYPE(MainData, DeviceData) {
  Member("session", &MainData::Session);
}

namespace {

// The format has "user_id": null, whereas a type table leaves an empty member out.
template <class T>
std::string SerializeWithUserId(const T& data) {
  std::string json = ToJson(data);
  // Index 1 is just after the opening brace: {"version":"1"} becomes
  // {"user_id":null,"version":"1"}. The trailing comma relies on at least one other member
  // following.
  if (!data.UserId) json.insert(1, R"("user_id":null,)");
  return json;
}

}  // namespace

std::string SerializeDeviceData(const DeviceData& data) {
  return SerializeWithUserId(data);
}

std::string SerializeDeviceData(const MainData& data) {
  return SerializeWithUserId(data);
}

std::string DeviceData::ToString() const {
  return Format(
      "Device Name: {0}\nDevice Model: {1}\nPlatform: {2}\nOperating System: {3}\nOS Version: {4}\nGPU: {5}\n"
      "RAM Memory: {6} MB\nDevice ID: {7}\nGame Name: {8}\nEnvironment: {9}\nUser ID: {10}\nTimestamp: {11}",
      Device, Model, Platform, OS, Version, GPU, RamMemory, DeviceID, GameName, Environment, UserId.value_or(""),
      Timestamp);
}

}  // namespace Halvik::PerformanceMonitoring
