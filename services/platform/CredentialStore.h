#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Ref.h"
#include "framework/core/ICustomService.h"
#include "framework/core/ILogger.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/files/IFileStorage.h"

namespace Halvik {

class IUnixTimeProvider;
class ServiceLocator;

// Stores credentials in one encrypted file in the data folder. The key is stored elsewhere with owner-only permissions,
// so a copy of the data folder reveals nothing. Main thread only.
class CredentialStore : public ICustomService,
                        public IMainThreadTicker,
                        public Tracked,
                        public std::enable_shared_from_this<CredentialStore> {
 public:
  static constexpr const char* FilePath = "halvik/local_data/credentials";
  static constexpr const char* UnreadablePath = "halvik/local_data/credentials.unreadable";

  // Creates a store that retries a failed write every few seconds, and once more when the application quits.
  static std::shared_ptr<CredentialStore> Create(ServiceLocator& services, std::filesystem::path keyFile);
  CredentialStore(std::shared_ptr<IFileStorage> files, std::filesystem::path keyFile);

  // Returns the key's path in the user's configuration folder.
  static std::filesystem::path UserKeyFile(const std::string& productName);

  std::optional<std::string> Read(const std::string& name) const;
  // Return false if the file could not be written. The change stays in memory until a retry succeeds.
  bool Keep(const std::string& name, std::string secret);
  bool Delete(const std::string& name);
  // Allocates the space for one more credential, so that Keep can store it even if the disk fills up meanwhile. Returns
  // false if the disk is full or cannot be written.
  bool ReserveSpace();
  // Returns true if the data folder holds only credentials that this user's key cannot decrypt, for example because the
  // folder comes from another computer.
  bool IsUnreadable() const;

  void Tick() override;

 private:
  void SaveIfPending();
  void Load();
  bool ReadFrom(const std::string& path);
  std::string Encrypted() const;
  bool Save();
  void OnFailure(const char* message);
  std::string Key() const;

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IFileStorage> _files;
  const std::shared_ptr<IUnixTimeProvider> _clock;
  const std::filesystem::path _keyFile;
  std::map<std::string, std::string> _secrets;
  std::optional<std::int64_t> _failedAt;  // Unix seconds of the last write, if it failed
};

}  // namespace Halvik
