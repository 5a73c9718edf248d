#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/PlayerUpdatesListener.h"

namespace Zemlo {

// The base of the parts of an avatar. The template wires them to the avatar's config:
//
//   <UserAvatarConfigProperty _onPropertyChanged="#level.OnPropertyChanged; #flag.OnPropertyChanged"/>
class UserAvatarCollectable : public Collectable, public PlayerUpdatesListener {
 public:
  const std::optional<UserAvatarConfig>& Config() const { return _config; }
  void Setup() { Setup(_config, true); }

  void OnEvent(Guilds&) override { Setup(_config, false); }
  void OnEvent(PlayersInfo&) override { Setup(_config, false); }
  void OnEvent(Player& player) override;
  void OnEvent(BattleLog&) override { Setup(_config, false); }

 protected:
  virtual void OnPropertyChanged(Ref<UserAvatarConfigProperty> property);
  // `initialSetup` is false when only the game's data has changed.
  virtual void Setup(const std::optional<UserAvatarConfig>& config, bool initialSetup) = 0;

  void OnEnable() override;
  void OnDisable() override { UnsubscribeAll(this); }

  // What is known about the player. Unknown values are 0, empty or false.
  std::int64_t PlayerId() const { return _config ? _config->Id() : 0; }
  std::string GetName() const;
  std::int32_t GetLevel() const;
  std::int64_t GetGuildId() const;
  std::string GetCountryCode() const;
  bool IsPassActive() const;

 private:
  friend struct UserAvatarCollectableType;

  std::optional<UserAvatarConfig> _config;
};

}  // namespace Zemlo
