/*
 * Lets a group announce itself on the events hub and read its stored file, both through the
 * running services.
 */
#include "framework/staticdata/IStaticDataEntry.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/staticdata/GroupFile.h"

namespace Halvik {

void IStaticDataEntry::Publish() {
  // Null if no shared pointer owns the group; nothing is published then.
  std::shared_ptr<IStaticDataEntry> self = weak_from_this().lock();
  if (self && Services::Initialized()) Services::Core()->EventsHub->Rise(std::move(self));
}

bool IStaticDataEntry::HasStoredFile() const {
  IFileStorage* storage = Services::Initialized() ? Services::Core()->FileStorage.get() : nullptr;
  return storage != nullptr && storage->FileExists(GroupFile::PathOf(Name()));
}

std::optional<std::string> IStaticDataEntry::ReadStoredFile() const {
  const std::string path = GroupFile::PathOf(Name());
  // Besides the file, this confirms that the services and the storage exist, which the load below
  // relies on.
  if (!HasStoredFile()) {
    Services::Log()->Info("static data file doesn't exist: " + path);
    return std::nullopt;
  }
  std::exception_ptr error;
  std::optional<std::string> text = LoadFile(*Services::Core()->FileStorage, path, error);
  if (error) Services::Log()->Exception(error, {path});
  return text;
}

}  // namespace Halvik
