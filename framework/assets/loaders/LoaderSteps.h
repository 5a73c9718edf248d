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

// Waits in developer builds only.
Sequence WaitForDeveloperDelay(std::int32_t milliseconds);

// Reads and unpacks a bundle on a background thread. Logs an error and leaves `result` null on failure.
Sequence OpenBundleInBackground(IBackgroundWorker& worker, ILogger& logger, std::filesystem::path file,
                                std::shared_ptr<Bundle>& result);

}  // namespace Halvik
