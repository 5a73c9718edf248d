/*
 * Turns the bytes of a ZIP archive into a map from entry path to content. UnpackBundle walks the
 * entries in index order, checks the path and declared size of each one, and then has ReadZipEntry
 * read it whole. An irregular entry throws, so the caller gets the complete map or nothing.
 */
#include "engine/bundle/BundleArchive.h"

#include <algorithm>
#include <memory>
#include <stdexcept>

#include <zip.h>

#include "engine/bundle/Bundle.h"

namespace Engine {
namespace {

constexpr zip_int64_t MaxEntries = 512;
constexpr std::size_t MaxEntryPathLength = 128;

using ZipArchive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

bool IsEntryName(std::string_view name) {
  return !name.empty() && name.front() != '.' && std::ranges::all_of(name, [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-' ||
           c == '.';
  });
}

// Allows one slash at most, because the part after the first slash must pass IsEntryName, which
// rejects another: "pictures/a.png" passes, "a/b/c.png" and "../a.png" do not. An empty part fails
// too, so an explicit folder entry such as "pictures/" makes the whole archive invalid.
bool IsEntryPath(std::string_view path) {
  const std::size_t slash = path.find('/');
  if (path.size() > MaxEntryPathLength) return false;
  if (slash == std::string_view::npos) return IsEntryName(path);
  return IsEntryName(path.substr(0, slash)) && IsEntryName(path.substr(slash + 1));
}

ZipArchive OpenZip(std::string_view bytes) {
  if (bytes.empty()) throw std::runtime_error("not a ZIP archive");  // the library would accept it
  // The 0 leaves the buffer with the caller: libzip reads from it without copying or freeing it,
  // so the bytes must outlive the archive handle.
  zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr);
  ZipArchive archive(source == nullptr ? nullptr : zip_open_from_source(source, ZIP_RDONLY, nullptr), zip_discard);
  if (archive == nullptr) {
    zip_source_free(source);  // on success the archive owns it
    throw std::runtime_error("not a ZIP archive");
  }
  return archive;
}

std::string ReadZipEntry(zip_t& archive, const zip_stat_t& entry) {
  const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(&archive, entry.index, 0), zip_fclose);
  std::string content(entry.size, '\0');
  // Reading past the declared size verifies the checksum and exposes an entry that is larger than it claims.
  char extra = 0;
  if (file == nullptr || zip_fread(file.get(), content.data(), entry.size) != static_cast<zip_int64_t>(entry.size) ||
      zip_fread(file.get(), &extra, 1) != 0) {
    throw std::runtime_error(std::string(entry.name) + " is damaged");
  }
  return content;
}

}  // namespace

BundleEntries UnpackBundle(std::string_view bytes) {
  if (bytes.size() > Bundle::MaxBytes) throw std::runtime_error("the archive is too large");
  const ZipArchive archive = OpenZip(bytes);
  const zip_int64_t count = zip_get_num_entries(archive.get(), 0);
  if (count > MaxEntries) throw std::runtime_error("the archive has too many entries");

  BundleEntries entries;
  std::size_t bytesLeft = Bundle::MaxBytes;
  for (zip_int64_t index = 0; index < count; ++index) {
    zip_stat_t entry;
    if (zip_stat_index(archive.get(), static_cast<zip_uint64_t>(index), 0, &entry) != 0 || !IsEntryPath(entry.name)) {
      throw std::runtime_error("entry " + std::to_string(index) + " has an invalid name");
    }
    // All entries share one budget. The comparison comes before the subtraction, which therefore
    // cannot wrap, and before ReadZipEntry allocates a string of the declared size.
    if (entry.size > bytesLeft) throw std::runtime_error("the entries are too large");
    bytesLeft -= entry.size;
    if (!entries.emplace(entry.name, ReadZipEntry(*archive, entry)).second) {
      throw std::runtime_error(std::string(entry.name) + " occurs twice");
    }
  }
  return entries;
}

}  // namespace Engine
