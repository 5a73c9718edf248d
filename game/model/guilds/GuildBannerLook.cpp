/*
 * Holds a banner look that reads from the server's values until it is edited, then from a local
 * copy. Reads go through GetRawData(), so they see whichever is current, and an update or Clear
 * returns to the server's values.
 */
#include "game/model/guilds/GuildBannerLook.h"

namespace Zemlo {

std::int32_t GuildBannerLook::GetElement(std::int32_t elementId) const {
  const auto& elements = GetRawData();
  return elementId >= 0 && elementId < DataCount() ? elements[static_cast<std::size_t>(elementId)] : 0;
}

std::string GuildBannerLook::GetKey() const {
  std::string key;
  for (std::int32_t element : GetRawData()) key += (key.empty() ? "" : "_") + std::to_string(element);
  return key;
}

void GuildBannerLook::Copy(const IGuildBannerLook& otherLook) {
  _rawData = std::vector(otherLook.GetRawData());
  // Set after copying: when a look copies itself, GetRawData() must still return the server's
  // values.
  _isChanged = true;
}

bool GuildBannerLook::ChangeElement(std::int32_t elementId, std::int32_t id) {
  if (elementId < 0) return false;
  // The first edit starts from the server's values so that the other elements are kept.
  if (!_isChanged) Copy(*this);
  const auto at = static_cast<std::size_t>(elementId);
  // New places are filled with 0: setting element 3 of {1, 2} to 7 gives {1, 2, 0, 7}.
  if (at >= _rawData.size()) _rawData.resize(at + 1);
  _rawData[at] = id;
  return true;
}

void GuildBannerLook::Clear() {
  Array::Clear();
  _isChanged = false;
}

void GuildBannerLookExtension::Set(IGuildBannerLook& banner, const IGuildBannerLook* other) {
  if (other != nullptr) banner.Copy(*other);
}
bool GuildBannerLookExtension::IsSame(const IGuildBannerLook& banner, const IGuildBannerLook* other) {
  return other != nullptr && banner.GetRawData() == other->GetRawData();
}
std::string GuildBannerLookExtension::GenerateKey(const IGuildBannerLook* banner) {
  return banner == nullptr ? std::string() : banner->GetKey();
}

}  // namespace Zemlo
