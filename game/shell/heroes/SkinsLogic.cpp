#include "game/shell/heroes/SkinsLogic.h"

#include "game/config/items/StaticSkins.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/model/player/PlayersInfo.h"

namespace Zemlo {

namespace {

struct SkinSettings : ILazyContainerExtension {
  LazyObject<std::uint64_t> Default{*this, "skin_default"};
  LazyObject<std::uint64_t> Bot{*this, "skin_bot"};
};
const SettingsExtension<SkinSettings> skinSettings;

std::uint64_t DefaultSkin(LazyObject<std::uint64_t> SkinSettings::* setting) {
  StaticData* data = GameServices::StaticData();
  return data == nullptr ? 0 : (data->GameSettings->GetExtension<SkinSettings>()->*setting).Value();
}

// The first record that has the player decides. The server sends the key undeclared.
std::uint64_t FindChoice(std::int64_t playerId, std::string_view key) {
  const Root* root = GameServices::Data();
  if (root == nullptr) return 0;
  const auto choice = [&](const auto& record) { return record->template GetExtensionData<std::uint64_t>(key); };
  if (root->Player && root->Player->GetId() == playerId) return choice(root->Player);
  if (const auto info = GetOrDefault(root->PlayersInfo, playerId)) return choice(info);
  const auto fighter = root->BattleLog ? root->BattleLog->GetAnyBattleFighter(playerId) : nullptr;
  if (fighter) return choice(fighter);
  const auto member = root->Guilds ? root->Guilds->FindGuildMember(playerId) : nullptr;
  return member ? choice(member) : 0;
}

}  // namespace

std::uint64_t SkinsLogic::GetSkinId(std::int64_t playerId) {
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

}  // namespace Zemlo
