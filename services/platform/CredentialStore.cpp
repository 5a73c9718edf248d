#include "services/platform/CredentialStore.h"

#include <cstdlib>

#include <unistd.h>

#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "services/platform/Cipher.h"

namespace Halvik {

namespace fs = std::filesystem;

namespace {
constexpr std::int64_t SecondsBetweenSaveAttempts = 5;
constexpr std::size_t LargestCredential = 2048;  // with its name, encrypted
}  // namespace

std::shared_ptr<CredentialStore> CredentialStore::Create(ServiceLocator& services, fs::path keyFile) {
  auto store = std::make_shared<CredentialStore>(services.FileStorage, std::move(keyFile));
  services.AddTicker(store);
  if (services.ApplicationController) {
    services.ApplicationController->AddOnApplicationQuit({store.get(), &CredentialStore::SaveIfPending});
  }
  return store;
}

CredentialStore::CredentialStore(std::shared_ptr<IFileStorage> files, fs::path keyFile)
    : _logger(LoggerFor("CREDENTIALS")),
      _files(std::move(files)),
      _clock(Services::Core()->UnixTimeProvider),
      _keyFile(std::move(keyFile)) {
  Load();
}

fs::path CredentialStore::UserKeyFile(const std::string& productName) {
  const auto folder = [](const char* variable) {
    const char* value = std::getenv(variable);
    return fs::path(value != nullptr && *value == '/' ? value : "");
  };
  fs::path configuration = folder("XDG_CONFIG_HOME");
  if (configuration.empty()) configuration = folder("HOME") / ".config";
  return fs::absolute(configuration) / productName / "credentials.key";
}

std::optional<std::string> CredentialStore::Read(const std::string& name) const {
  const auto at = _secrets.find(name);
  return at == _secrets.end() ? std::nullopt : std::optional(at->second);
}

bool CredentialStore::Keep(const std::string& name, std::string secret) {
  const bool isUpToDate = !_failedAt && Read(name) == secret;
  _secrets.insert_or_assign(name, std::move(secret));
  return isUpToDate || Save();
}

bool CredentialStore::Delete(const std::string& name) {
  const bool isUpToDate = _secrets.erase(name) == 0 && !_failedAt;
  return isUpToDate || Save();
}

bool CredentialStore::ReserveSpace() {
  if (_failedAt && !Save()) return false;  // a later retry would use up the space
  try {
    _files->CreateDirectory(fs::path(FilePath).parent_path());
    ReserveReplacement(_files->GetAbsolutePath(FilePath), Encrypted().size() + LargestCredential);
    return true;
  } catch (...) {
    OnFailure("failed to reserve space for credentials");
    return false;
  }
}

bool CredentialStore::IsUnreadable() const {
  return !_files->FileExists(FilePath) && _files->FileExists(UnreadablePath);
}

void CredentialStore::Tick() {
  // The device's clock may have been set back since the failure.
  if (_failedAt && std::abs(_clock->GetUnixTimeSeconds() - *_failedAt) >= SecondsBetweenSaveAttempts) Save();
}

void CredentialStore::SaveIfPending() {
  if (_failedAt) Save();
}

bool CredentialStore::ReadFrom(const std::string& path) {
  const auto encrypted = LoadFile(*_files, path).value_or(std::vector<std::byte>());
  const auto text = Cipher::Decrypt({reinterpret_cast<const char*>(encrypted.data()), encrypted.size()}, Key());
  return text && FromJson(*text, _secrets, [](std::string_view, std::string_view) {});
}

void CredentialStore::Load() {
  const bool exists = _files->FileExists(FilePath);
  try {
    if (exists && ReadFrom(FilePath)) return;
    // Two users of one data folder, or one with two home folders, take turns.
    if (_files->FileExists(UnreadablePath) && ReadFrom(UnreadablePath)) {
      if (!exists) {  // the other one has saved nothing
        _files->MoveFile(UnreadablePath, FilePath, true);
        return;
      }
      const std::string other = std::string(UnreadablePath) + ".other";
      _files->CopyFile(FilePath, other, true);
      _files->CopyFile(UnreadablePath, FilePath, true);
      _files->MoveFile(other, UnreadablePath, true);
      return;
    }
  } catch (...) {
    _logger->Exception(std::current_exception());
  }
  if (!exists) return;
  // Keep the file, because the key may still be restored from a backup.
  _logger->Error(Format("cannot read stored credentials with this user's key; file moved to {0}", UnreadablePath));
  _files->MoveFile(FilePath, UnreadablePath, true);
}

// Creates the key on first use.
std::string CredentialStore::Encrypted() const {
  return Cipher::Encrypt(ToJson(_secrets), Key());
}

bool CredentialStore::Save() {
  try {
    const fs::path file = _files->GetAbsolutePath(FilePath);
    _files->CreateDirectory(fs::path(FilePath).parent_path());
    const std::string encrypted = Encrypted();
    try {
      // Unlike other files, this one is synced to disk: it may hold a guest account's only token.
      ReplaceFile(file, encrypted);
    } catch (...) {
      // A player must be able to log out on a full disk, too.
      const bool fits = static_cast<std::int64_t>(encrypted.size()) <= _files->GetFileSize(FilePath);
      if (!fits || !FileStorage::IsDiskFullException(std::current_exception())) throw;
      OverwriteFile(file, encrypted);
    }
    _failedAt.reset();
    return true;
  } catch (...) {
    OnFailure("failed to save credentials, will retry");
    return false;
  }
}

// Logs only the first of several failures.
void CredentialStore::OnFailure(const char* message) {
  if (!_failedAt) _logger->Exception(std::current_exception(), {message});
  _failedAt = _clock->GetUnixTimeSeconds();
}

std::string CredentialStore::Key() const {
  if (const auto key = ReadFile(_keyFile)) return *key;
  if (fs::create_directories(_keyFile.parent_path())) {
    fs::permissions(_keyFile.parent_path(), fs::perms::owner_all);
  }
  // If two instances start at once, both use the key that is linked first.
  const fs::path made = _keyFile.native() + "." + std::to_string(::getpid());
  ReplaceFile(made, Cipher::RandomBytes(Cipher::KeySize));
  std::error_code exists;
  fs::create_hard_link(made, _keyFile, exists);
  fs::remove(made);
  const auto key = ReadFile(_keyFile);
  if (!key) throw std::system_error(exists, _keyFile.string());
  return *key;
}

}  // namespace Halvik
