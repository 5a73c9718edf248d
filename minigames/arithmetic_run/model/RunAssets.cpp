/*
 * Starts the loading of object templates by id and joins their promises into one. The preloader
 * keeps shared pointers to the assets in a map with unique ids; a load gathers the promises for
 * the requested ids and hands them to WhenAll.
 */
#include "minigames/arithmetic_run/model/RunAssets.h"

#include <stdexcept>

#include "engine/base/Format.h"

namespace Zemlo::ArithmeticRun {

Promise<> WhenAll(const std::vector<Promise<>>& promises) {
  Promise<> all;
  // With an empty list no callback would ever run, so the result has to be resolved here.
  if (promises.empty()) all.Resolve();
  const auto pending = std::make_shared<std::size_t>(promises.size());
  for (const Promise<>& promise : promises) {
    promise
        .Then([all, pending] {
          // A promise that rejects does not count down, so the result cannot resolve after a
          // failure.
          if (--*pending == 0) all.Resolve();
        })
        .Catch([all](std::exception_ptr error) { all.Reject(std::move(error)); });
  }
  return all;
}

ObjectAssetsPreloader::ObjectAssetsPreloader(std::span<const ObjectAssetsLoadConfig> configs) {
  for (const ObjectAssetsLoadConfig& config : configs) {
    if (!_assets.emplace(config.Id, config.Assets).second) {
      throw std::invalid_argument(Format("two objects have the id {0}", config.Id));
    }
  }
}

Promise<> ObjectAssetsPreloader::LoadAssets(std::span<const std::int32_t> ids) const {
  std::vector<Promise<>> loads;
  for (const std::int32_t id : ids) {
    const auto found = _assets.find(id);
    if (found == _assets.end()) throw std::invalid_argument(Format("there is no object with the id {0}", id));
    for (const auto& asset : found->second) loads.push_back(asset->Load());
  }
  return WhenAll(loads);
}

}  // namespace Zemlo::ArithmeticRun
