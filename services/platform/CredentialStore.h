#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "framework/core/ICustomService.h"
#include "framework/core/ILogger.h"
#include "framework/core/files/IFileStorage.h"

namespace Halvik {

// Keeps the player's secrets, sign-ins above all: one encrypted file among his data. Its key lies elsewhere, readable
// by its owner only, so that a copy of the data folder tells nobody anything. Main thread only.
class CredentialStore : public ICustomService {
 public:
  static constexpr const char* FilePath = "halvik/local_data/credentials";
  static constexpr const char* UnreadablePath = "halvik/local_data/credentials.unreadable";

  CredentialStore(std::shared_ptr<IFileStorage> files, std::filesystem::path keyFile);

  // Where this user's key belongs: in the folder of his configuration.
  static std::filesystem::path UserKeyFile(const std::string& productName);

  std::optional<std::string> Read(const std::string& name) const;
  // False when it could not be written: then it lasts until the end of this run.
  bool Keep(const std::string& name, std::string secret);
  bool Delete(const std::string& name);

 private:
  void Load();
  bool Save();
  std::string Key() const;

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IFileStorage> _files;
  const std::filesystem::path _keyFile;
  std::map<std::string, std::string> _secrets;
};

}  // namespace Halvik
