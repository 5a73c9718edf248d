/*
 * Stores a token and an email address per player id, in two maps with separate storage behind
 * them. Tokens go to the credential store and emails to a JSON file; where the backing service is
 * unavailable, a storage that discards everything takes its place and values last only as long as
 * the cache. Get and Set work the same way on either map.
 */
#include "services/yurt/model/YurtLocalData.h"

#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "services/platform/CredentialStore.h"
#include "services/platform/SecretsStorage.h"

namespace Halvik {

namespace {

constexpr const char* YurtStoragePrefix = "HalvikYurtTokens";

// Discards everything, which leaves a setting with only its cached value.
class DiscardingStorage : public ILocalDataStorage {
 public:
  void Delete(const std::string&) override {}
  void LoadBackupFile(const std::string&, std::string_view) override {}
  void MakeBackupFile(const std::string&) override {}

 protected:
  void SaveText(const std::string&, const std::string&) override {}
  std::optional<std::string> LoadText(const std::string&) override { return {}; }
  void ReportUnreadable(const std::string&, const std::type_info&) override {}
};

std::shared_ptr<ILocalDataStorage> YurtTokenStorage(ILogger& logger) {
  if (auto* credentials = FindService<CredentialStore>()) {
    return std::make_shared<SecretsStorage>(credentials->shared_from_this(), YurtStoragePrefix);
  }
  logger.Warning("no credential store, tokens are kept for this run only");
  return std::make_shared<DiscardingStorage>();
}

std::shared_ptr<ILocalDataStorage> YurtEmailStorage() {
  // Must come before Services::Core() is dereferenced below.
  if (!Services::Initialized()) return std::make_shared<DiscardingStorage>();
  // Despite its name, this file receives the email addresses, not the tokens.
  return JsonFileLocalDataStorage::Create(*Services::Core(), YurtStoragePrefix, "yurt_tokens.dat");
}

}  // namespace

// The token storage needs the logger, and the parameter has already been moved from, so it uses
// _logger. That works because _logger is declared before both values and is therefore initialized
// first.
YurtLocalData::YurtLocalData(std::shared_ptr<ILogger> logger)
    : _logger(std::move(logger)),
      YurtTokensByPlayerId{"token", {YurtTokenStorage(*_logger), "yurt_tokens_by_player_id"}},
      EmailsByPlayerId{"email", {YurtEmailStorage(), "emails_by_player_id"}} {}

std::string YurtLocalData::Get(Value& value, std::int64_t playerId) {
  const auto& texts = value.Stored.Get();
  const auto found = texts.find(playerId);
  return found == texts.end() ? "" : found->second;
}

void YurtLocalData::Set(Value& value, std::int64_t playerId, const std::string& text) {
  // Logs the kind of value and the player id, but not the text, which may be a token.
  _logger->Info(Format("saving {0} for player id: {1}", value.NameInLog, playerId));
  value.Stored.Modify([&](auto& texts) { texts[playerId] = text; });
}

}  // namespace Halvik
