#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Component.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"

namespace Engine {
class Image;
}

namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

// Of the guild's division. They return 0 if there is none; `guild` may be null.
std::uint64_t DivisionIconOf(const Guild* guild);  // a file id
std::int32_t DivisionCapOf(const Guild* guild);

// True while players may change their guild.
bool IsTransferWindowOpen();

class GuildCountryFlag : public Component {
 public:
  void Setup(std::int64_t guildId) { Setup(FindGuild(guildId).get()); }
  void Setup(const Guild* guild);  // may be null
  void SetupCountry(std::string_view countryCode);

 private:
  friend struct GuildCountryFlagType;

  Ref<Image> _image;
};

// Shows a guild's power; nothing if there is no guild.
class GuildPower : public Component {
 public:
  void Setup(std::int64_t guildId) { Setup(FindGuild(guildId).get()); }
  void Setup(const Guild* guild);  // may be null
  void SetupAmount(std::int64_t amount);

 private:
  friend struct GuildPowerType;

  Ref<TextSetter> _label;
};

// Counts the fighters of a battle's team who are online. Team 1 is the one on the left.
class GuildMembersOnline : public Component {
 public:
  void Setup(std::int64_t battleId, std::int32_t teamNo);

 protected:
  void OnEnable() override;
  void OnDisable() override { StopSequence(_update); }

 private:
  friend struct GuildMembersOnlineType;

  Sequence UpdateEverySecond();
  void Refresh();

  Ref<TextSetter> _label;
  Ref<MultiSwitch> _anyOnlineSwitch;

  std::int64_t _battleId = 0;
  std::int32_t _teamNo = 0;
  SequenceHandle _update;
};

// Tells lists of guilds whether joining is possible now.
class IsJoiningToGuildAvailable : public Component {
 public:
  virtual bool IsAvailable() { return IsTransferWindowOpen(); }
};

}  // namespace Zemlo
