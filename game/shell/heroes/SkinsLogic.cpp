/*
 * Finds out which skin and frame a player has chosen, changes the choices of the logged-in player,
 * and lists what that player owns. A choice is an extension value on the player's records;
 * FindChoice searches them in a fixed order, and GetSkinId falls back to a skin from the settings.
 * A change is written to the live player first and announced as an event, then sent to the server,
 * and taken back if the request fails. Skins and frames share the same code and differ by their
 * key or by IsFrame.
 */
#include "game/shell/heroes/SkinsLogic.h"

#include "framework/net/SendRequest.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/items/StaticSkins.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/net/Request.h"

namespace Zemlo {

// ChangeSkin and ChangeFrame both send this, so a frame's id travels as skin_id too.
struct PlayerSetSkinMessage : Messages::Request<"player/setskin", Messages::Unsigned<"skin_id">> {
  using Request::Request;
};

std::uint64_t SkinExtensions::SkinId(const Bridge& player) {
  return player.GetExtensionData<std::uint64_t>(SKIN);
}
std::uint64_t SkinExtensions::FrameId(const Bridge& player) {
  return player.GetExtensionData<std::uint64_t>(FRAME);
}

namespace {

struct SkinSettings : ILazyContainerExtension {
  LazyObject<std::uint64_t> Default{*this, "skin_default"};
  LazyObject<std::uint64_t> Bot{*this, "skin_bot"};
};
const SettingsExtension<SkinSettings> skinSettings;

// The pointer to member picks the setting to read. Without static data the result is 0, so callers
// have to cope with no skin at all.
std::uint64_t DefaultSkin(LazyObject<std::uint64_t> SkinSettings::* setting) {
  StaticData* data = GameServices::StaticData();
  return data == nullptr ? 0 : (data->GameSettings->GetExtension<SkinSettings>()->*setting).Value();
}

// The first record that has the player decides.
std::uint64_t FindChoice(std::int64_t playerId, std::string_view key) {
  const Root& root = Live();
  // Generic, as the records below are of different types that all offer GetExtensionData.
  const auto choice = [&](const auto& record) { return record->template GetExtensionData<std::uint64_t>(key); };
  // A record that is found ends the search even when its choice is 0; the later ones are not
  // asked.
  if (root.Player && root.Player->GetId() == playerId) return choice(root.Player);
  if (const auto info = GetOrDefault(root.PlayersInfo, playerId)) return choice(info);
  const auto fighter = root.BattleLog ? root.BattleLog->GetAnyBattleFighter(playerId) : nullptr;
  if (fighter) return choice(fighter);
  const auto member = root.Guilds ? root.Guilds->FindGuildMember(playerId) : nullptr;
  return member ? choice(member) : 0;
}

const PlayerInventory& Inventory() {
  return *GameServices::Game()->PlayerInventory;
}

// Unlike Find, this does not check for static data, so call it only once that and the game exist.
SkinsLogic::Skins GetOwned(bool isFrame) {
  const auto& skins = GameServices::StaticData()->Get<StaticSkins>();
  SkinsLogic::Skins owned = isFrame ? skins.GetStartingFrames() : skins.GetStartingSkins();
  std::vector<std::uint64_t> won;
  for (const auto& item : Inventory().GetStaticItems(ItemType::Skin)) won.push_back(item->Skin);
  for (const auto& skin : skins.GetSkins(won)) {
    // A won item may unlock a skin that is in the list already, and it is listed once. The
    // pointers are compared, not the ids.
    if (skin->IsFrame == isFrame && std::ranges::count(owned, skin) == 0) owned.push_back(skin);
  }
  return owned;
}

void ShowChoice(const std::shared_ptr<Player>& player, std::string_view key, std::uint64_t id) {
  // The value has to be set before the event, as listeners such as SkinPreviewController read it
  // again through GetSkinId.
  player->SetExtensionData(key, id);
  Services::Core()->EventsHub->RiseAs(player);
}

Promise<> ChangeChoice(std::string_view key, std::uint64_t id) {
  const auto player = Live().Player;
  // Without a player this equals id, so the call ends below with no request, just as it does for a
  // choice already made.
  const std::uint64_t before = player ? player->GetExtensionData<std::uint64_t>(key) : id;
  if (before == id) return Promise<>::Resolved();
  ShowChoice(player, key, id);
  const auto answer = SendRequest<PlayerSetSkinMessage>(id);
  answer.Catch([player, key, id, before] {
    // Taken back only if the refused choice is still the current one: after 5, 7 and then 9, a
    // refusal of 7 leaves 9 in place.
    if (player->GetExtensionData<std::uint64_t>(key) == id) ShowChoice(player, key, before);
  });
  // This is the promise of the request itself, so the caller can react to a refusal as well.
  return answer;
}

}  // namespace

std::uint64_t SkinsLogic::GetSkinId(std::int64_t playerId) {
  // Negative ids are bots. They share one skin from the settings, and no record is searched for
  // them.
  if (playerId < 0) return DefaultSkin(&SkinSettings::Bot);
  const std::uint64_t choice = FindChoice(playerId, "skin");
  if (choice != 0) return choice;
  Services::Log()->Info(Format("missing skin asset for player id: {0}", playerId));
  return DefaultSkin(&SkinSettings::Default);
}

std::uint64_t SkinsLogic::GetFrameId(std::int64_t playerId) {
  return playerId < 0 ? 0 : FindChoice(playerId, "frame");
}

std::shared_ptr<StaticSkin> SkinsLogic::Find(std::uint64_t id) {
  StaticData* data = GameServices::StaticData();
  return data == nullptr ? nullptr : data->Get<StaticSkins>().Get(id);
}

SkinsLogic::Skins SkinsLogic::GetAllPlayerSkins() {
  return GetOwned(/*isFrame=*/false);
}
SkinsLogic::Skins SkinsLogic::GetAllPlayerFrames() {
  return GetOwned(/*isFrame=*/true);
}

Promise<> SkinsLogic::ChangeSkin(std::uint64_t skinId) {
  return ChangeChoice(SkinExtensions::SKIN, skinId);
}
Promise<> SkinsLogic::ChangeFrame(std::uint64_t frameId) {
  return ChangeChoice(SkinExtensions::FRAME, frameId);
}

bool SkinsLogic::IsItNewSkin(std::uint64_t id) {
  const auto skin = Find(id);
  // Frames, skins that everyone starts with and unknown ids are not marked.
  return skin && !skin->IsFrame && !skin->IsStarting && Inventory().IsItNewItem(id);
}

bool SkinsLogic::IsThereAnyNewSkin() {
  return Inventory().IsSomethingNew([](std::uint64_t staticItemId, std::uint64_t ownedItemId) {
    const auto item = GameServices::StaticData()->StaticItems->GetItem(staticItemId);
    const auto skin = item && item->Type == ItemType::Skin ? Find(staticItemId) : nullptr;
    return skin && !skin->IsFrame && Inventory().IsItNewItem(ownedItemId != 0 ? ownedItemId : staticItemId);
  });
}

std::shared_ptr<StaticItem> StaticItemsExtensions::GetStaticItem(StaticItems& staticItems, std::uint64_t skinId) {
  // Goes through the skin items in their order and returns the first match, even if several unlock
  // the skin.
  for (const std::uint64_t id : staticItems.GetItems(ItemType::Skin)) {
    const auto item = staticItems.GetItem(id);
    if (item && item->Skin == skinId) return item;
  }
  return nullptr;
}

}  // namespace Zemlo
