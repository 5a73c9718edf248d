/*
 * Chooses, whenever a scope is created, whether undeclared keys are logged, by passing the base
 * scope either the logging function or null.
 */
#include "framework/data/ServerDataScope.h"

#include "engine/base/Format.h"
#include "engine/base/Suggest.h"
#include "engine/base/Type.h"
#include "engine/stepping/BackgroundWork.h"
#include "framework/core/ILogger.h"
#include "framework/core/device/DeviceInfo.h"

namespace Halvik {

namespace {

// Read without synchronization and never reset. Setting it affects only scopes created afterwards.
bool reportsInAllBuilds = false;

void LogUndeclaredKey(const Type& type, std::string_view key) {
  std::vector<std::string_view> names;
  for (const MemberInfo& member : type.Members) names.push_back(member.Name);
  LoggerFor("JSON")->Error(Format("{0} has no member \"{1}\"{2}", type.Name, key, Suggest(key, names)));
}

bool ReportsUndeclaredKeys() {
  // Stepped background work turns reporting on even in a production build.
  const bool isPlayedByWalk = BackgroundWork::IsStepped();
  return reportsInAllBuilds || isPlayedByWalk || !DeviceInfo::IsProdBuild();
}

}  // namespace

ServerDataScope::ServerDataScope() : Scope(ReportsUndeclaredKeys() ? LogUndeclaredKey : nullptr) {}

void ServerDataScope::ReportInAllBuilds() {
  reportsInAllBuilds = true;
}

}  // namespace Halvik
