#pragma once

#include <memory>
#include <vector>

#include "framework/net/GameNetworkClient.h"

namespace Zemlo {

class Root;

namespace Logic {

// Forwards each update to the listeners, in order, before it is merged.
class DataHandler final : public IDataUpdateListener<Root> {
 public:
  using Listeners = std::vector<std::shared_ptr<IDataUpdateListener<Root>>>;
  explicit DataHandler(Listeners listeners) : _listeners(std::move(listeners)) {}

  void OnDataUpdate(Root& update, Root& live) override {
    for (const auto& listener : _listeners) listener->OnDataUpdate(update, live);
  }

 private:
  const Listeners _listeners;
};

}  // namespace Logic
}  // namespace Zemlo
