/*
 * Turns one received frame into a list of messages for the warehouse. The frame is split at the
 * separator, static data is passed on as raw text, and the other pieces are read into update
 * objects. A piece that cannot be read is logged with its secrets masked and left out, while the
 * rest of the frame is kept.
 */
#include "framework/net/DataParser.h"

#include "framework/core/ServiceLocator.h"
#include "framework/data/ServerDataScope.h"
#include "framework/net/ConnectionDebugger.h"

namespace Halvik {

namespace {

// Detects truncated JSON, which would otherwise be parsed partially and merged as if complete.
bool IsWhole(std::string_view json) {
  // Brackets are counted outside texts only. For {"a":[1 the depth ends at 2, so the message
  // counts as truncated.
  int depth = 0;
  bool isInText = false;
  for (std::size_t at = 0; at < json.size(); ++at) {
    char c = json[at];
    if (isInText) {
      // Skips the escaped character, so that \" does not end the text.
      if (c == '\\') ++at;
      isInText = c != '"';
    } else if (c == '"') {
      isInText = true;
    } else if (c == '{' || c == '[') {
      ++depth;
    } else if (c == '}' || c == ']') {
      --depth;
    }
  }
  return depth == 0 && !isInText;
}

}  // namespace

std::vector<std::string_view> SplitMessages(std::string_view frame, std::string_view separator) {
  std::vector<std::string_view> messages;
  while (!frame.empty()) {
    std::string_view message = frame.substr(0, frame.find(separator));
    // The last piece may have no separator after it, hence the limit. With "ab", a separator and
    // "c", first 4 of 5 characters go, then 1 instead of 3.
    frame.remove_prefix(std::min(message.size() + separator.size(), frame.size()));
    if (!message.empty()) messages.push_back(message);
  }
  return messages;
}

DataParser::DataParser(std::shared_ptr<ILogger> logger, ReadRoot read)
    : _logger(std::move(logger)), _read(std::move(read)) {}

std::shared_ptr<NetworkResponse> DataParser::Parse(std::string_view frame) {
  // Lowers the count on every way out, including an exception, so IsParsingData cannot stay true.
  struct Count {
    explicit Count(std::atomic<std::int32_t>& count) : Counted(count) { ++Counted; }
    ~Count() { --Counted; }
    std::atomic<std::int32_t>& Counted;
  } count(_parsing);
  auto response = std::make_shared<NetworkResponse>();
  if (Services::Initialized()) {
    response->Timestamp = Services::Core()->TimestampGenerator->GetMillisecondsFromStartupDouble();
  }
  for (std::string_view message : SplitMessages(frame, SEPARATOR)) ParseMessage(message, *response);
  return response;
}

void DataParser::ParseMessage(std::string_view message, NetworkResponse& response) {
  if (message.starts_with(STATIC_DATA) || message.starts_with(STATIC_DATA_AB)) {
    void(response.Messages.push_back({nullptr, std::string(message)}));
    return;
  }
  try {
    const ServerDataScope scope;
    auto update = IsWhole(message) ? _read(message) : nullptr;
    if (!update) {
      _logger->Error("cannot parse data", {MaskSecrets(message)});
      return;
    }
    response.Messages.push_back({std::move(update), std::string(message)});
  } catch (const std::exception& error) {
    _logger->Error(std::string("error parsing json: \n") + error.what(), {MaskSecrets(message)});
  }
}

}  // namespace Halvik
