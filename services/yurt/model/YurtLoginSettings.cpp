/*
 * Holds the account service's addresses and picks one by build type: Uri and YurtUrl each take the
 * production or the development field, then complete it if it is only a path.
 */
#include "services/yurt/model/YurtLoginSettings.h"

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/net/ConnectionSettings.h"

namespace Halvik {

TYPE(YurtLoginSettings, void) {
  Member("_appName", &YurtLoginSettings::_appName);
  Member("_uri", &YurtLoginSettings::_uri);
  Member("_uriDev", &YurtLoginSettings::_uriDev);
  Member("_yurtUrl", &YurtLoginSettings::_yurtUrl);
  Member("_yurtUrlDev", &YurtLoginSettings::_yurtUrlDev);
}

namespace {

// Completes an address that starts with "/" and returns others unchanged. One trailing slash of
// the host is dropped: "h/" with "/api" gives "h/api". Without a settings provider the bare path
// comes back.
std::string AbsoluteYurtAddress(const std::string& address) {
  auto* servers = FindService<INetworkSettingsProvider>();
  if (!address.starts_with('/') || servers == nullptr) return address;
  std::string host = servers->GetHttpUrl();
  if (host.ends_with('/')) host.pop_back();
  return host + address;
}

}  // namespace

std::shared_ptr<YurtLoginSettings> YurtLoginSettings::Get() {
  return Resources::Load<YurtLoginSettings>("Halvik/YurtLoginSettings");
}

std::string YurtLoginSettings::Uri() const {
  return AbsoluteYurtAddress(DeviceInfo::IsProdBuild() ? _uri : _uriDev);
}

std::string YurtLoginSettings::YurtUrl() const {
  return AbsoluteYurtAddress(DeviceInfo::IsProdBuild() ? _yurtUrl : _yurtUrlDev);
}

// Replaces only the production base address; the development address and both web pages keep their
// values.
void YurtLoginSettings::SetSettings(std::string appName, std::string uri) {
  _appName = std::move(appName);
  _uri = std::move(uri);
}

}  // namespace Halvik
