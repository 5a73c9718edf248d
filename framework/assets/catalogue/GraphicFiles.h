#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "framework/assets/catalogue/GraphicFile.h"
#include "framework/staticdata/LazyMap.h"

namespace Halvik {

// The catalogue of all loadable files, by file id. A line is "id,name,extension,download type,[version rows]". Main
// thread only.
class GraphicFiles : public LazyMap<std::uint64_t, GraphicFileVersions> {
 public:
  using LazyMap::LazyMap;

  std::uint64_t GetId(std::string_view name) const;  // 0 if there is no such file
  std::string GetName(std::uint64_t id) const;       // empty if there is no such file
  std::string GetExtension(std::uint64_t id) const;  // "png" if none is given

  std::vector<std::uint64_t> GetAllKeys() const { return Keys(); }
  std::set<std::string> GetAllNames() const;
  // Returns the ids of one download type, such as "pre".
  std::vector<std::uint64_t> GetAll(std::string_view downloadType) const;

  // Unlike the methods above, the indexes still list deleted files.
  const IndexData<std::uint64_t, std::string>& NameIndex = AddIndex<std::string>("NameIndex");
  const IndexData<std::uint64_t, std::string>& ExtensionIndex = AddIndex<std::string>("ExtensionIndex");
  const IndexData<std::uint64_t, std::string>& DownloadTypeIndex = AddIndex<std::string>("DownloadTypeIndex");

 private:
  bool Has(std::uint64_t id) const { return FindJson(id).has_value(); }
};

}  // namespace Halvik
