/*
 * Keeps the loaders in the order they were added and looks them up by extension and variant. Add
 * refuses a second loader for the same pair, so an exact match is unique.
 */
#include "framework/assets/loaders/FileLoadersProvider.h"

#include <algorithm>

#include "engine/base/Format.h"

namespace Halvik {

FileLoadersProvider::FileLoadersProvider(const std::shared_ptr<ILogger>& logger)
    : _logger(logger ? logger->GetWrapper("FILE_LOADERS") : nullptr) {}

void FileLoadersProvider::Add(std::shared_ptr<IAssetFileLoader> loader) {
  if (!loader) {
    if (_logger) _logger->Error("cannot add null file loader");
    return;
  }
  // Loaders that share an extension are accepted if their variants differ. For an equal pair, the
  // one added first stays.
  const bool exists = std::ranges::any_of(_loaders, [&](const auto& other) {
    return other->Extension() == loader->Extension() && other->Variant() == loader->Variant();
  });
  if (exists) {
    if (_logger) _logger->Warning("file loader already exists, skipping...");
    return;
  }
  _loaders.push_back(std::move(loader));
}

std::shared_ptr<IAssetFileLoader> FileLoadersProvider::GetFileLoader(std::string_view extension,
                                                                     std::int32_t variant) const {
  std::shared_ptr<IAssetFileLoader> other;
  for (const auto& loader : _loaders) {
    if (loader->Extension() != extension) continue;
    if (loader->Variant() == variant) return loader;
    // Each mismatch replaces the previous one, so the last added loader is the fallback: with
    // variants 0 and 1 present, a request for 2 gets variant 1.
    other = loader;
  }
  if (!_logger) return other;
  if (other) {
    _logger->Info(Format("file loader found with different variant (expected: {0} current: {1}), returning it", variant,
                         other->Variant()));
  } else {
    _logger->Error("missing file loader for file extension: " + std::string(extension));
  }
  return other;
}

void FileLoadersProvider::SetDelayMilliseconds(std::int32_t milliseconds) {
  // Stored for the getter, then passed on to the loaders already in the list.
  _delayMilliseconds = milliseconds;
  for (const auto& loader : _loaders) loader->SetDelayMilliseconds(milliseconds);
}

}  // namespace Halvik
