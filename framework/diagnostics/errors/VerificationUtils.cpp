/*
 * Filters error messages before they are reported and gives those that pass a key for spotting
 * repeats. ShouldSendMessage drops empty and ignored texts, strips the changing parts with
 * ClearMessage, hashes the rest with CalculateCrc and checks the hash against those already seen.
 * The ignored list can be replaced at run time, so it has a lock; the rules are only read after
 * construction.
 */
#include "framework/diagnostics/errors/VerificationUtils.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/core/util/Crypto.h"

namespace Halvik::ErrorLogger {

namespace {

constexpr std::string_view REPLACED_ASSET_BUNDLE_NAME = "<removed>.bundle";

// Matches are found in the original text, so a replacement is not searched again in the same call.
// Removing "ab" from "aabb" leaves "ab", and only a second call empties it.
std::string ReplaceMatches(const Regex& regex, const std::string& text, std::string_view replacement = {}) {
  std::string result;
  std::size_t copied = 0;
  for (const RegexMatch& match : regex.Matches(text)) {
    result.append(text, copied, match.Start() - copied).append(replacement);
    copied = match.End();
  }
  return result.append(text, copied);
}

// An empty entry matches nothing, or one bad row of data would silence every report.
bool ContainsAnyOf(const std::string& message, const std::vector<std::string>& texts) {
  return std::ranges::any_of(
      texts, [&](const std::string& text) { return !text.empty() && message.find(text) != std::string::npos; });
}

}  // namespace

// A pattern that Regex rejects costs only its own rule; the others keep their order, which matters
// because each works on the result of the one before.
VerificationUtils::VerificationUtils(std::shared_ptr<ILogger> logger, ErrorLoggerSettings settings)
    : _logger(std::move(logger)), _settings(std::move(settings)), _ignored(_settings.IgnoredErrors) {
  for (const ErrorLoggerSettings::ClearRegex& rule : _settings.ClearRegexes) {
    try {
      _rules.emplace_back(Regex(rule.Pattern), rule);
    } catch (const std::invalid_argument& error) {
      _logger->Info(Format("skipping invalid clearing rule {0}: {1}", rule.Pattern, error.what()));
    }
  }
}

void VerificationUtils::SetIgnoredErrors(std::vector<std::string> errors) {
  if (errors.empty()) return;
  _logger->Info(Format("setting ignored errors, count: {0}", errors.size()));
  const std::scoped_lock lock(_ignoredLock);
  _ignored = std::move(errors);
}

bool VerificationUtils::IsIgnored(const std::string& message) const {
  const std::scoped_lock lock(_ignoredLock);
  return ContainsAnyOf(message, _ignored);
}

bool VerificationUtils::IsErrorNeglected(const std::string& message) const {
  if (!message.empty() && !IsIgnored(message)) return false;
  _logger->Info(message.empty() ? "neglecting empty error" : "neglecting ignored error:\n" + message);
  return true;
}

std::optional<VerifiedMessage> VerificationUtils::ShouldSendMessage(const std::string& message) {
  if (IsErrorNeglected(message)) {
    _logger->Info("neglecting next error:\n" + message);
    return {};
  }
  VerifiedMessage verified{.Cleared = ClearMessage(message)};
  verified.Crc = CalculateCrc(verified.Cleared, verified.Numbers);
  // With the setting on, Add is not reached and no hash is remembered.
  if (_settings.LogSameErrorsInSingleSessionV2 || _savedCrc.Add(verified.Crc)) return verified;
  _logger->Info("neglecting error, already logged:\n" + message);
  return {};
}

std::string VerificationUtils::ClearMessage(std::string message) const {
  constexpr int LeadingFields = 3;  // time since start-up, clock time, frame
  // The pattern is anchored, so each pass takes only the field now in front: "[12.5] [7] Foo"
  // becomes "[7] Foo", then "Foo".
  for (int field = 0; field < LeadingFields; ++field) {
    if (const auto match = _timeRegex.Match(message)) message.erase(0, match->End());
  }
  message = ReplaceMatches(_priorityRegex, message);
  for (const auto& [regex, rule] : _rules) {
    for (int pass = 0; pass < std::max(1, rule.ExecuteMultipleTimes); ++pass) {
      std::string next = ReplaceMatches(regex, message, rule.Replacement);
      if (next == message) break;
      message = std::move(next);
    }
  }
  constexpr std::string_view Blanks = " \t\r\n\f\v";
  // In a text of blanks only, the search gives npos, and npos + 1 wraps to 0, so everything is
  // erased.
  message.erase(message.find_last_not_of(Blanks) + 1);
  return message.erase(0, message.find_first_not_of(Blanks));
}

// Works on a copy, so the cleared message keeps its digits. Bundle names go first and digits last:
// in "Load ab12.bundle failed 3 times", if bundles are replaced for it, 3 becomes a tag but 12
// does not.
std::string VerificationUtils::CalculateCrc(std::string message, std::vector<std::string>& numbers) const {
  if (message.empty()) return {};
  if (ContainsAnyOf(message, _settings.MessagesWithAssetBundles)) {
    message = ReplaceMatches(_assetBundle, message, REPLACED_ASSET_BUNDLE_NAME);
  }
  message = ReplaceMatches(_methodPostfixRegex, message);
  if (_settings.AddNumbersAsTags) {
    for (const RegexMatch& match : _numbersRegex.Matches(message)) numbers.emplace_back(match.Text());
  }
  if (_settings.ClearNumberInMessageCrc) std::erase_if(message, [](char c) { return c >= '0' && c <= '9'; });
  return Crypto::GenerateMd5(message);
}

}  // namespace Halvik::ErrorLogger
