#include "framework/staticdata/LazyContainer.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/staticdata/GroupFile.h"
#include "framework/staticdata/Stopwatch.h"

namespace Halvik {

std::vector<ILazyObject*> LazyContainer::AllMembers() const {
  std::vector<ILazyObject*> members = GetAll();
  for (const auto& extension : _extensions) {
    members.insert(members.end(), extension->GetAll().begin(), extension->GetAll().end());
  }
  return members;
}

LazyInfo LazyContainer::Info() const {
  LazyInfo info = _info;
  for (const ILazyObject* member : AllMembers()) info += member->Info();
  return info;
}

void LazyContainer::Load() {
  ClearCachedData();
  _wasLoaded = true;
  ++_info.LoadCount;
  const Stopwatch stopwatch;
  const std::string path = FilePath();
  IFileStorage* storage = Services::Initialized() ? Services::Core()->FileStorage.get() : nullptr;
  if (storage == nullptr || !storage->FileExists(path)) {
    return Services::Log()->Info("static data file doesn't exist: " + path);
  }
  std::exception_ptr error;
  const std::optional<std::string> text = LoadFile(*storage, path, error);
  if (error) Services::Log()->Exception(error, {path});
  if (!text) return;

  std::vector<ILazyObject*> pending = AllMembers();
  ForEachLine(*text, [&](std::string_view line) { std::erase(pending, Store(line)); });
  for (ILazyObject* member : pending) member->Clear();
  _info.LoadDurationMs += stopwatch.Ms();
  Publish();
}

bool LazyContainer::ProcessLine(std::string_view line) {
  ClearCachedData();
  return Store(line) != nullptr;
}

ILazyObject* LazyContainer::Store(std::string_view line) {
  const std::string_view key = GroupFile::GetId(line);
  if (key.empty()) return nullptr;
  const std::vector<ILazyObject*> members = AllMembers();
  const auto found = std::ranges::find(members, key, [](ILazyObject* member) { return std::string_view(member->Key); });
  if (found == members.end()) return nullptr;
  (*found)->SetData(line, key.size() + 1);
  return *found;
}

void LazyContainer::Clear() {
  ClearCachedData();
  for (ILazyObject* member : AllMembers()) member->Clear();
}

void LazyContainer::AddExtension(std::shared_ptr<ILazyContainerExtension> extension) {
  _extensions.push_back(std::move(extension));
  if (_wasLoaded) Load();
}

}  // namespace Halvik
