/*
 * Looks up the registered provider on each call and hands out raw, non-owning pointers, or null
 * while no provider is registered.
 */
#include "game/model/DataProvider.h"

#include "framework/core/FindService.h"

namespace Zemlo {

Root* DataProvider::CurrentRoot() {
  const auto* provider = FindService<DataProvider>();
  return provider == nullptr ? nullptr : provider->Root.get();
}

StaticData* DataProvider::CurrentStaticData() {
  const auto* provider = FindService<DataProvider>();
  return provider == nullptr ? nullptr : provider->StaticData.get();
}

}  // namespace Zemlo
