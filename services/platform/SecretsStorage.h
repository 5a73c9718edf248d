/*
 * Lets code that works with the general local data interface keep its values in the encrypted
 * credential store. The base class calls the protected text methods, and prefix plus tag forms the
 * name of a credential.
 */
#pragma once

#include <memory>

#include "framework/core/files/ILocalDataStorage.h"

namespace Halvik {

class CredentialStore;

// Stores secret settings in the device's credential store. Backups are not supported.
class SecretsStorage : public ILocalDataStorage {
 public:
  SecretsStorage(std::shared_ptr<CredentialStore> credentials, std::string prefix)
      : _credentials(std::move(credentials)), _prefix(std::move(prefix)) {}

  void Delete(const std::string& tag) override;
  void LoadBackupFile(const std::string&, std::string_view) override {}
  void MakeBackupFile(const std::string&) override {}

 protected:
  void SaveText(const std::string& tag, const std::string& text) override;
  std::optional<std::string> LoadText(const std::string& tag) override;
  void ReportUnreadable(const std::string&, const std::type_info&) override {}

 private:
  const std::shared_ptr<CredentialStore> _credentials;
  // Must stay the same between runs, or values saved earlier are no longer found.
  const std::string _prefix;
};

}  // namespace Halvik
