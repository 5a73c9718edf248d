/*
 * Maps the skin columns, registers the table and selects skins or frames from it.
 */
#include "game/config/items/StaticSkins.h"

#include "framework/data/BoolConverter.h"
#include "framework/staticdata/StaticData.h"

namespace Zemlo {

TYPE(StaticSkin, Bridge) {
  Member("i", &StaticSkin::AssetId);
  Member("p", &StaticSkin::PreviewAssetId);
  Member("female", &StaticSkin::Gender);
  Member("is", &StaticSkin::IsStarting).Read<BoolConverter>();
  Member("frame", &StaticSkin::IsFrame).Read<BoolConverter>();
}

// Constructing this object registers the group, so it is needed although nothing here refers to
// it.
static const Data::StaticGroup<StaticSkins> skins("static_externalskins");

std::vector<StaticSkins::Held> StaticSkins::GetSkins(const std::vector<std::uint64_t>& ids) const {
  std::vector<Held> skins;
  for (const std::uint64_t id : ids) {
    // Order and duplicates are kept: 7, 99, 7 with 99 unknown gives skin 7 twice.
    if (const Held& skin = Get(id)) skins.push_back(skin);
  }
  return skins;
}

std::vector<StaticSkins::Held> StaticSkins::GetStarting(bool isFrame) const {
  std::vector<Held> skins = GetAll();
  std::erase_if(skins, [&](const Held& skin) { return !skin->IsStarting || skin->IsFrame != isFrame; });
  return skins;
}

}  // namespace Zemlo
