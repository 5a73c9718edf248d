/*
 * Passes each call on to the credential store under the prefixed tag. Failed writes are not
 * reported to the caller; the store retries them.
 */
#include "services/platform/SecretsStorage.h"

#include "services/platform/CredentialStore.h"

namespace Halvik {

void SecretsStorage::Delete(const std::string& tag) {
  _credentials->Delete(_prefix + tag);
}
void SecretsStorage::SaveText(const std::string& tag, const std::string& text) {
  _credentials->Keep(_prefix + tag, text);
}
std::optional<std::string> SecretsStorage::LoadText(const std::string& tag) {
  return _credentials->Read(_prefix + tag);
}

}  // namespace Halvik
