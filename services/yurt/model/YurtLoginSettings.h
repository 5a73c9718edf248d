#pragma once

#include <memory>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The account service's addresses for this build. An address that starts with "/" is on the game server's host, which
// is where the local server provides the service.
class YurtLoginSettings {
 public:
  // Returns null if the asset is missing.
  static std::shared_ptr<YurtLoginSettings> Get();

  const std::string& AppName() const { return _appName; }
  std::string Uri() const;      // the base address of the REST interface
  std::string YurtUrl() const;  // the account's web page

  // For build tools.
  void SetSettings(std::string appName, std::string uri);

 private:
  friend struct YurtLoginSettingsType;

  std::string _appName;
  std::string _uri = "https://accounts.example.com/api";
  std::string _uriDev = "https://dev.accounts.example.com/api";
  std::string _yurtUrl = "https://accounts.example.com";
  std::string _yurtUrlDev = "https://dev.accounts.example.com/";
};

}  // namespace Halvik
