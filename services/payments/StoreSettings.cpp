/*
 * Registers the fields of the settings by name and builds product ids for the current platform and
 * build. Ids get the bundle id as a prefix, and outside production builds the last part of the
 * bundle id also gets DevSuffix.
 */
#include "services/payments/StoreSettings.h"

#include "engine/base/Type.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/util/ReplaceAll.h"

namespace Halvik {

TYPE(ProductData, void) {
  Member("Id", &ProductData::Id);
  Member("Type", &ProductData::Type);
  Member("DevPrice", &ProductData::DevPrice);
}

TYPE(StoreSettings, void) {
  Member("AndroidBundleId", &StoreSettings::AndroidBundleId);
  Member("IosBundleId", &StoreSettings::IosBundleId);
  Member("DevSuffix", &StoreSettings::DevSuffix);
  Member("Products", &StoreSettings::Products);
}

std::string StoreSettings::BundleId() const {
  if (DeviceInfo::Platform() == Platform::Android) return AndroidBundleId;
  return DeviceInfo::Platform() == Platform::IOS ? IosBundleId : "";
}

std::string StoreSettings::GetFullProductId(const std::string& id) const {
  const std::string bundleId = BundleId();
  // An empty bundle id counts as a prefix of any string, so without one the id comes back
  // unchanged.
  return id.empty() || id.starts_with(bundleId) ? id : bundleId + "." + id;
}

std::string StoreSettings::ConvertToDevProduct(const std::string& id) const {
  const std::string bundleId = BundleId();
  // Without a dot rfind gives npos, and npos + 1 is 0, so the whole bundle id becomes the name.
  const std::string name = bundleId.substr(bundleId.rfind('.') + 1);
  const std::string devName = "." + name + DevSuffix + ".";
  return id.find(devName) != std::string::npos ? id : ReplaceAll(id, "." + name + ".", devName);
}

std::string StoreSettings::GetPlatformProductId(const std::string& id) const {
  return DeviceInfo::IsProdBuild() ? GetFullProductId(id) : ConvertToDevProduct(GetFullProductId(id));
}

std::string StoreSettings::GetCatalogueId(const ProductData& product) const {
  std::string prefix = BundleId();
  // Trims outer dots so that the join adds exactly one: ".x.y.game." and "gems" give
  // "x.y.game.gems". A prefix of dots alone becomes empty.
  prefix.erase(prefix.find_last_not_of('.') + 1);
  prefix.erase(0, prefix.find_first_not_of('.'));
  const std::string id = prefix.empty() ? product.Id : prefix + "." + product.Id;
  return DeviceInfo::IsProdBuild() ? id : ConvertToDevProduct(id);
}

}  // namespace Halvik
