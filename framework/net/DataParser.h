#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/ILogger.h"
#include "framework/net/model/Root.h"

namespace Halvik {

// One message of a frame.
struct ServerMessage {
  std::shared_ptr<Connection::Model::Root> Update;  // null for static data messages
  std::string RawData;
};

// The messages of one server frame, in the order they apply.
struct NetworkResponse {
  std::vector<ServerMessage> Messages;
  double Timestamp = 0;  // when it arrived, in milliseconds since start-up
};

// Parses frames, possibly on several pool threads at once. Never accesses the live data.
class DataParser {
 public:
  static constexpr std::string_view SEPARATOR{"\0\n", 2};
  static constexpr std::string_view STATIC_DATA = "###STATICDATA###";
  static constexpr std::string_view STATIC_DATA_AB = "###STATICDATA_AB###";

  // Parses an update as the game's root class. Returns null on failure.
  using ReadRoot = std::function<std::shared_ptr<Connection::Model::Root>(std::string_view json)>;

  DataParser(std::shared_ptr<ILogger> logger, ReadRoot read);

  bool IsParsingData() const { return _parsing > 0; }
  std::shared_ptr<NetworkResponse> Parse(std::string_view frame);

 private:
  void ParseMessage(std::string_view message, NetworkResponse& response);

  std::shared_ptr<ILogger> _logger;
  ReadRoot _read;
  std::atomic<std::int32_t> _parsing{0};
};

// Splits the frame at the separator, skipping empty pieces.
std::vector<std::string_view> SplitMessages(std::string_view frame, std::string_view separator);

}  // namespace Halvik
