#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>

#include "engine/scene/Sequence.h"
#include "framework/core/ILogger.h"

// Steps that the file loaders share.

namespace Engine {
class Bundle;
}

namespace Halvik {

class AssetRequest;
class IBackgroundWorker;
class IDispatcher;

// Runs the sequence that ends a request on the main thread. Fails the request if the sequence cannot start or throws.
void RunRequestSequence(IDispatcher& dispatcher, std::shared_ptr<ILogger> logger, std::shared_ptr<AssetRequest> request,
                        std::function<Sequence()> makeSequence);
void FailOnMainThread(IDispatcher& dispatcher, const std::shared_ptr<AssetRequest>& request);

// Held by a background thread while it decodes a file. Only half of the cores may decode at once, so that many new
// files do not take the processor away from the main thread.
class DecodingTurn {
 public:
  DecodingTurn();
  ~DecodingTurn();
  DecodingTurn(const DecodingTurn&) = delete;
};

// Waits in developer builds only.
Sequence WaitForDeveloperDelay(std::int32_t milliseconds);

// Reads and unpacks a bundle on a background thread. Logs an error and leaves `result` null on failure.
Sequence OpenBundleInBackground(IBackgroundWorker& worker, ILogger& logger, std::filesystem::path file,
                                std::shared_ptr<Bundle>& result);

}  // namespace Halvik
