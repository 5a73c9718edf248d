#include "framework/staticdata/IStaticDataEntry.h"

#include "framework/core/ServiceLocator.h"
#include "framework/staticdata/GroupFile.h"

namespace Halvik {

LazyInfo& LazyInfo::operator+=(const LazyInfo& other) {
  ParsingCounts += other.ParsingCounts;
  ParsingTimeMs += other.ParsingTimeMs;
  LoadCount += other.LoadCount;
  LoadDurationMs += other.LoadDurationMs;
  return *this;
}

void IStaticDataEntry::Publish() {
  std::shared_ptr<IStaticDataEntry> self = weak_from_this().lock();
  if (self && Services::Initialized()) Services::Core()->EventsHub->Rise(std::move(self));
}

std::string IStaticDataEntry::FilePath() const {
  return GroupFile::PathOf(Name());
}

}  // namespace Halvik
