/*
 * Answers lookups by joining the indexes with a check that the id still has an entry, since an
 * index hit alone may belong to a deleted file.
 */
#include "framework/assets/catalogue/GraphicFiles.h"

namespace Halvik {

std::uint64_t GraphicFiles::GetId(std::string_view name) const {
  const std::uint64_t id = NameIndex.IndexToKey(name).value_or(0);
  return Has(id) ? id : 0;
}

std::string GraphicFiles::GetName(std::uint64_t id) const {
  return Has(id) ? NameIndex.KeyToIndex(id).value_or("") : "";
}

std::string GraphicFiles::GetExtension(std::uint64_t id) const {
  // The fallback covers both an id without an entry and one that the extension index does not
  // know.
  return Has(id) ? ExtensionIndex.KeyToIndex(id).value_or("png") : "png";
}

std::set<std::string> GraphicFiles::GetAllNames() const {
  std::set<std::string> names;
  for (const std::uint64_t id : Keys()) {
    if (auto name = NameIndex.KeyToIndex(id)) names.insert(*std::move(name));
  }
  return names;
}

std::vector<std::uint64_t> GraphicFiles::GetAll(std::string_view downloadType) const {
  std::vector<std::uint64_t> ids = DownloadTypeIndex.TryGetIndexToKeys(downloadType);
  std::erase_if(ids, [this](std::uint64_t id) { return !Has(id); });
  return ids;
}

}  // namespace Halvik
