/*
 * Keeps a journal of recent connection messages for the "network." log command, and offers a
 * function that masks secrets in JSON text. Log stores its message as given, so masking is up to
 * the caller and has to happen first. MaskSecrets scans the text without building a JSON tree, so
 * everything outside the masked values is copied unchanged.
 */
#include "framework/net/ConnectionDebugger.h"

#include "engine/base/Command.h"
#include "framework/core/util/threading/ConcurrentCircularBuffer.h"

namespace Halvik {

namespace {

// A local static is created on first use, so logging does not depend on the order in which globals
// are initialized.
ConcurrentCircularBuffer<std::string>& Journal() {
  static ConcurrentCircularBuffer<std::string> journal(32);
  return journal;
}

// Matches every key ending in "token". "tkn" usually means "taken", so those keys are listed explicitly.
bool IsSecret(std::string_view key) {
  return key.ends_with("token") || key == "fb_tkn" || key == "fb_tkn_auth" || key == "s_tkn" || key == "shop_auth" ||
         key == "transaction_data" || key == "code" || key == "email";
}

// Returns the index after the closing quote of the string at `start`, or the input size if it is unterminated.
std::size_t EndOfText(std::string_view json, std::size_t start) {
  for (std::size_t at = start + 1; at < json.size(); ++at) {
    // Skips the escaped character, so the \" inside "a\"b" does not end the string.
    if (json[at] == '\\') {
      ++at;
    } else if (json[at] == '"') {
      return at + 1;
    }
  }
  return json.size();
}

std::size_t EndOfValue(std::string_view json, std::size_t start) {
  if (start < json.size() && json[start] == '"') return EndOfText(json, start);
  // Numbers, true, false and null have no closing quote, so they run up to the next delimiter or
  // the end of the input.
  return std::min(json.find_first_of(",}]", start), json.size());
}

}  // namespace

COMMANDS("network.") {
  Command("log", &ConnectionDebugger::GetLog, "shows recent connection activity");
}

void ConnectionDebugger::Log(std::string_view message) {
  Journal().Push(std::string(message));
}

std::string ConnectionDebugger::GetLog() {
  std::string log;
  Journal().ForEach([&](const std::string& entry) { log += entry + "\n-\n"; });
  return log;
}

// In {"code":"ab","id":1} the key starts at 1, its colon is at 7 and its value spans 8 to 11. The
// text before 8 is copied, "***" is added and `kept` moves to 12, which gives
// {"code":"***","id":1}. An empty `otherKey` matches nothing.
std::string MaskSecrets(std::string_view json, std::string_view otherKey) {
  std::string masked;
  std::size_t kept = 0;
  for (std::size_t at = json.find('"'); at < json.size(); at = json.find('"', at)) {
    std::size_t end = EndOfText(json, at);
    std::string_view text = json.substr(at + 1, end - at - 1);
    at = json.find_first_not_of(" \t\r\n", end);
    // A string with no colon after it is a value, not a key, so the search goes on from the next
    // character.
    if (at >= json.size() || json[at] != ':') continue;
    text.remove_suffix(text.ends_with('"') ? 1 : 0);
    if (!IsSecret(text) && (otherKey.empty() || text != otherKey)) continue;
    std::size_t value = std::min(json.find_first_not_of(" \t\r\n", at + 1), json.size());
    masked.append(json, kept, value - kept).append("\"***\"");
    at = kept = EndOfValue(json, value);
  }
  return masked.append(json.substr(kept));
}

}  // namespace Halvik
