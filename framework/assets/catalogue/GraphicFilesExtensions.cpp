/*
 * Resolves a file id or name to the file this device should load. Both Convert overloads fetch the
 * catalogue entry and pass it to Describe, which reads the device's platform and quality and calls
 * GetFileName. That picks the first valid row, then a variant of it, and builds the name from the
 * variant's digest.
 */
#include "framework/assets/catalogue/GraphicFilesExtensions.h"

#include "engine/base/Format.h"
#include "framework/assets/catalogue/AssetNameRules.h"

namespace Halvik::GraphicFilesExtensions {

namespace {

// Hash is a view into the row, so a variant must not outlive the row it was chosen from.
struct Variant {
  std::string_view Hash;
  std::int64_t Size = 0;
  DeviceGraphicsQuality Quality = DeviceGraphicsQuality::HD;
  std::string_view DefaultExtension = "bundle";
};

Variant ChooseVariant(const GraphicFile& row, Platform platform, bool hd) {
  using enum DeviceGraphicsQuality;
  if (platform == Platform::IOS || platform == Platform::Android) {
    const bool isIos = platform == Platform::IOS;
    const Variant high = isIos ? Variant{row.HashIos, row.SizeIos} : Variant{row.HashAndroid, row.SizeAndroid};
    const Variant low =
        isIos ? Variant{row.HashIosSd, row.SizeIosSd, SD} : Variant{row.HashAndroidSd, row.SizeAndroidSd, SD};
    // The wanted quality wins if it has a digest, otherwise the other one is tried. With hd set
    // and only an SD digest present, the SD bundle is chosen and reported as SD.
    const Variant& bundle = (hd ? high.Hash.empty() : !low.Hash.empty()) ? low : high;
    if (!bundle.Hash.empty()) return bundle;
  }
  // Without a bundle for the platform, sound takes precedence over PNG. A row that passed IsValid
  // for the same platform has at least one usable digest, so the result's digest is not empty.
  if (!row.HashSound.empty()) return {row.HashSound, row.SizeSound, HD, "bank"};
  return {row.HashPng, row.SizePng, HD, "png"};
}

AssetInfo Describe(const GraphicFiles& all, const GraphicFileVersions& rows, std::string name,
                   const Version& gameVersion) {
  const bool hd = DeviceInfo::PerformanceProfile().GetGraphicsQuality() == DeviceGraphicsQuality::HD;
  auto file = GetFileName(rows, name, all.GetExtension(rows.Key), gameVersion, DeviceInfo::Platform(), hd);
  // The name is built from catalogue text, so it is checked before it can become a path. A
  // rejected name gives the same result as no valid row: an info with id and name but no file
  // name.
  if (file && !AssetNameRules::IsSafeFileName(file->FileName)) {
    Services::Log()->Error(Format("invalid file name of graphic with id: {0}", rows.Key));
    file.reset();
  }
  if (!file) return {rows.Key, "", std::move(name)};
  return {rows.Key, std::move(file->FileName), std::move(name), file->Size};
}

std::string TotalCount(const GraphicFiles& all) {
  return Format("total bundles count: {0}", all.DataCount());
}

}  // namespace

std::optional<ChosenFile> GetFileName(const GraphicFileVersions& rows, std::string_view name,
                                      std::string_view extension, const Version& gameVersion, Platform platform,
                                      bool hd) {
  const GraphicFile* row = rows.FindValid(gameVersion, platform);
  if (row == nullptr) return std::nullopt;
  const Variant variant = ChooseVariant(*row, platform, hd);
  // The variant's default applies only to an empty extension: "hero" with a sound digest then ends
  // in ".bank".
  if (extension.empty()) extension = variant.DefaultExtension;
  std::string fileName(name);
  fileName.append("_").append(variant.Hash).append(".").append(extension);
  return ChosenFile{std::move(fileName), variant.Quality, variant.Size};
}

std::optional<AssetInfo> Convert(const GraphicFiles* all, const Version& gameVersion, std::uint64_t fileId,
                                 bool raiseErrorOnFail) {
  if (all == nullptr) return std::nullopt;
  const auto& rows = all->Get(fileId);
  // This only logs. An entry without a valid row still goes on to Describe, and an empty catalogue
  // is not reported as a missing file.
  if (raiseErrorOnFail && fileId != 0 && !(rows && rows->IsValid(gameVersion)) && all->DataCount() > 0) {
    Services::Log()->Warning(Format("cannot find graphic with id: {0}", fileId));
  }
  if (!rows) return std::nullopt;

  std::string name = all->GetName(fileId);
  if (name.empty()) {
    Services::Log()->Warning(Format("cannot convert id to name: {0}", fileId), {TotalCount(*all)});
    return AssetInfo();
  }
  return Describe(*all, *rows, std::move(name), gameVersion);
}

AssetInfo Convert(const GraphicFiles* all, const Version& gameVersion, std::string_view assetName) {
  if (all == nullptr || assetName.empty()) return {};
  const std::string name(assetName);
  const std::uint64_t id = all->GetId(name);
  if (id == 0) {
    if (all->DataCount() == 0) {
      Services::Log()->Info("empty data, cannot convert name to id: " + name);
    } else {
      Services::Log()->Warning("cannot convert bundle to id: " + name, {TotalCount(*all)});
    }
    return {};
  }
  const auto& rows = all->Get(id);
  // Unlike the overload by id, an entry without a valid row gives a completely empty info here.
  if (rows && rows->IsValid(gameVersion)) return Describe(*all, *rows, name, gameVersion);
  Services::Log()->Warning("cannot find asset bundle with name: " + name,
                           {Format("id: {0}\nbundle: {1}\n{2}", id, name, TotalCount(*all))});
  return {};
}

}  // namespace Halvik::GraphicFilesExtensions
