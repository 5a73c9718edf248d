/*
 * Builds a ZIP archive in memory with libzip. CreateZip opens an archive over a growable source,
 * adds the entries, closes the archive, which writes the data into that source, and reads the
 * source back. One failed entry makes the whole result empty.
 */
#include "framework/core/util/Packer.h"

#include <memory>

#include <zip.h>

namespace Halvik {

namespace {

using Source = std::unique_ptr<zip_source_t, decltype(&zip_source_free)>;
using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

bool AddEntry(zip_t* archive, const Packer::Entry& entry, CompressionLevel level) {
  const auto& [name, content] = entry;
  // The buffer is not copied, so the entry must stay alive until the archive is closed.
  zip_source_t* source = zip_source_buffer(archive, content.data(), content.size(), 0);
  const zip_int64_t index = name.empty() ? -1 : zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
  if (index < 0) {
    // A successful zip_file_add takes over the source; otherwise it is still ours to free.
    zip_source_free(source);
    return false;
  }
  const bool isStored = level == CompressionLevel::NoCompression;
  // For deflate, 1 is the fastest level and 0 the library's default.
  return zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), isStored ? ZIP_CM_STORE : ZIP_CM_DEFLATE,
                                  level == CompressionLevel::Fastest ? 1 : 0) == 0;
}

std::string ReadAll(zip_source_t* source) {
  std::string bytes;
  if (zip_source_open(source) != 0) return bytes;
  zip_source_seek(source, 0, SEEK_END);
  // The end position is the length. A failed tell gives -1, which becomes 0.
  bytes.resize(static_cast<std::size_t>(std::max<zip_int64_t>(zip_source_tell(source), 0)));
  zip_source_seek(source, 0, SEEK_SET);
  if (zip_source_read(source, bytes.data(), bytes.size()) != static_cast<zip_int64_t>(bytes.size())) bytes.clear();
  zip_source_close(source);
  return bytes;
}

// The library cannot write an archive without entries.
const std::string EmptyArchive = std::string("PK\5\6") + std::string(18, '\0');

}  // namespace

std::string Packer::CreateZip(std::string_view entryName, std::string_view content, CompressionLevel compressionLevel) {
  const Entry entry(entryName, content);
  return CreateZip(std::span(&entry, 1), compressionLevel);
}

std::string Packer::CreateZip(std::span<const Entry> content, CompressionLevel compressionLevel) {
  if (content.empty()) return EmptyArchive;
  const Source target(zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free);
  if (!target) return {};
  zip_source_keep(target.get());  // closing the archive releases one reference
  Archive archive(zip_open_from_source(target.get(), ZIP_TRUNCATE, nullptr), zip_discard);
  if (!archive) {
    // The archive did not take its reference, so the one added above is released here.
    zip_source_free(target.get());
    return {};
  }
  for (const Entry& entry : content) {
    if (!AddEntry(archive.get(), entry, compressionLevel)) return {};
  }
  if (zip_close(archive.get()) != 0) return {};
  // A successful zip_close has already freed the archive, so the deleter must not discard it.
  archive.release();
  return ReadAll(target.get());
}

}  // namespace Halvik
