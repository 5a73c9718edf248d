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

// Stores credentials in one encrypted file in the data folder. The key is stored elsewhere with owner-only permissions,
// so a copy of the data folder reveals nothing. Main thread only.
class CredentialStore : public ICustomService {
 public:
  static constexpr const char* FilePath = "halvik/local_data/credentials";
  static constexpr const char* UnreadablePath = "halvik/local_data/credentials.unreadable";

  CredentialStore(std::shared_ptr<IFileStorage> files, std::filesystem::path keyFile);

  // Returns the key's path in the user's configuration folder.
  static std::filesystem::path UserKeyFile(const std::string& productName);

  std::optional<std::string> Read(const std::string& name) const;
  // Returns false if the file could not be written; the secret is then kept in memory only.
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
