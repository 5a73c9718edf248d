#include "game/model/DataProvider.h"

#include "framework/core/FindService.h"

namespace Zemlo {

namespace {

DataProvider* Current() {
  return FindService<DataProvider>();
}

}  // namespace

Root* DataProvider::CurrentRoot() {
  DataProvider* provider = Current();
  return provider == nullptr ? nullptr : provider->Root.get();
}

StaticData* DataProvider::CurrentStaticData() {
  DataProvider* provider = Current();
  return provider == nullptr ? nullptr : provider->StaticData.get();
}

}  // namespace Zemlo
