/*
 * Fills a group's named values from its stored file or from single lines. Load and ProcessLine
 * both hand lines to Store, which finds the member by key, in the container itself or in an
 * extension, and gives it the text. Members parse that text themselves, so the parsing totals are
 * summed from them on request.
 */
#include "framework/staticdata/LazyContainer.h"

#include "framework/core/util/StringExtensions.h"
#include "framework/staticdata/GroupFile.h"

namespace Halvik {

std::vector<ILazyObject*> LazyContainer::AllMembers() const {
  std::vector<ILazyObject*> members = GetAll();
  for (const auto& extension : _extensions) {
    members.insert(members.end(), extension->GetAllExtensions().begin(), extension->GetAllExtensions().end());
  }
  return members;
}

std::int32_t LazyContainer::ParsingCounts() const {
  std::int32_t sum = 0;
  for (const ILazyObject* member : AllMembers()) sum += member->ParsingCounts();
  return sum;
}
double LazyContainer::ParsingTimeMs() const {
  double sum = 0;
  for (const ILazyObject* member : AllMembers()) sum += member->ParsingTimeMs();
  return sum;
}

void LazyContainer::Load() {
  ClearCachedData();
  ++_loading.Count;
  const Stopwatch stopwatch;
  const std::optional<std::string> text = ReadStoredFile();
  if (!text) return;

  std::vector<ILazyObject*> pending = AllMembers();
  // Store returns the member it filled, or null for an unknown key, which erases nothing. What
  // remains in `pending` has no line in the file and is cleared below, so values from an earlier
  // load do not linger.
  ForEachLine(*text, [&](std::string_view line) { std::erase(pending, Store(line)); });
  for (ILazyObject* member : pending) member->Clear();
  _loading.Ms += stopwatch.Ms();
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
  // If two members share a key, the first one gets the line, and the container's own members come
  // before those of extensions.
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
  if (_loading.Count > 0) Load();
}

}  // namespace Halvik
