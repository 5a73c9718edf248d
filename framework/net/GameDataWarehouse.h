#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"
#include "framework/core/ILogger.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/util/threading/ConcurrentQueue.h"
#include "framework/net/DataParser.h"

namespace Halvik {

// A response that has been merged into the live data.
struct NetworkResponseArrived {
  std::int32_t ReqId = 0;  // 0 for a server push
  bool Success = true;
  std::string RawData;
  std::int32_t UpdateNumber = 0;  // the root's update number after the merge
  double Timestamp = 0;           // when the answer arrived
};

// Merges server messages into the live data. Each message is passed to the listener and then merged. Once per frame,
// the changed members are published on the events hub and the responses are reported.
class GameDataWarehouse : public ICustomService, public IMainThreadTicker {
 public:
  static constexpr int MaxResponsesPerTick = 9;

  using Root = Connection::Model::Root;
  using OnDataUpdate = std::function<void(Root& update, Root& live)>;
  using OnResponseArrived = std::function<void(const NetworkResponseArrived&)>;

  void Initialize(const std::shared_ptr<ILogger>& logger, OnResponseArrived onResponseArrived, OnDataUpdate listener,
                  std::shared_ptr<Root> data);

  // Any thread.
  void OnNetworkDataReceived(std::shared_ptr<NetworkResponse> response);
  void DropReceivedData() { _responses.Clear(); }

  void Tick() override;

  // Merges one update. Returns the changed members that are events, in declaration order.
  std::vector<std::shared_ptr<IEventData>> Update(Root& update);

  const std::shared_ptr<Root>& Data() const { return _data; }

 private:
  using Events = std::vector<std::shared_ptr<IEventData>>;

  void Handle(ServerMessage& message, double timestamp, Events& toRaise, std::vector<NetworkResponseArrived>& answers);
  NetworkResponseArrived MakeAnswer(const Events& updated);
  void SaveStaticData(std::string_view message);

  std::shared_ptr<ILogger> _logger;
  OnResponseArrived _onResponseArrived;
  OnDataUpdate _onDataUpdate;
  ConcurrentQueue<std::shared_ptr<NetworkResponse>> _responses;
  std::shared_ptr<Root> _data;
};

}  // namespace Halvik
