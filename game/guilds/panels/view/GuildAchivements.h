#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/guilds/GuildsHistory.h"

namespace Engine {
class Label;
}

namespace Halvik {
class AssetImage;
class MultiSwitch;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GuildHistoryTrophyProperty;
class GuildIdProperty;
class Guilds;
class PlayersInfo;
class UserAvatar;

// One of the best players in a guild's history.
class GuildHistoryHero : public ListeningTo<Component, PlayersInfo, Guilds> {
 public:
  void Setup(std::int64_t guildId, const std::shared_ptr<GuildHistoryTopPlayer>& playerHistory);
  void Refresh();

  void OnEvent(PlayersInfo&) override { Refresh(); }
  void OnEvent(Guilds&) override { Refresh(); }

 private:
  friend struct GuildHistoryHeroType;

  Ref<UserAvatar> _avatar;
  Ref<Label> _name;
  Ref<TextSetter> _killed;
  Ref<TextSetter> _mvps;
  Ref<TextSetter> _seasons;
  bool _showLevel = true;
  bool _showOnline = false;

  std::int64_t _guildId = 0;
  std::shared_ptr<GuildHistoryTopPlayer> _playerHistory;
};

// A trophy that a guild has won.
class GuildTrophy : public Component {
 public:
  void Setup(std::int64_t guildId, const std::shared_ptr<GuildHistoryTrophy>& trophy);

 private:
  friend struct GuildTrophyType;

  Ref<AssetImage> _image;
  Ref<TextSetter> _seasonNumber;
  Ref<TextSetter> _division;
  Ref<MultiSwitch> _type;  // takes a GuildHistoryTrophyType
  Ref<GuildHistoryTrophyProperty> _trophy;
  Ref<GuildIdProperty> _guildId;
};

// A smaller view of a trophy, for lists of guilds.
class GuildAchievementSlot : public Component {
 public:
  void Setup(const std::shared_ptr<GuildHistoryTrophy>& trophy);  // may be null

 private:
  friend struct GuildAchievementSlotType;

  Ref<AssetImage> _image;
  Ref<TextSetter> _place;
  Ref<MultiSwitch> _type;  // takes a GuildHistoryTrophyType
  Ref<MultiSwitch> _noTrophySwitch;
};

// A guild's best players and trophies. The guild's history must have been requested.
class GuildAchivements : public RefreshedOn<Component, GuildsHistory> {
 public:
  // Requests the history, and shows what is known until it arrives.
  void Load(std::int64_t guildId);

 private:
  friend struct GuildAchivementsType;
  enum class State { Loaded, Loading, Failed };

  void Retry() { Load(_guildId); }
  void Refresh() override;
  void Setup(const GuildHistory* history);  // null while it is loading

  std::vector<Ref<GuildHistoryHero>> _topPlayers;
  Ref<MultiSwitch> _isEmpty;
  Ref<Slots> _trophies;
  Ref<MultiSwitch> _loading;  // takes a State

  std::int64_t _guildId = 0;
  bool _isMissing = false;  // the last request has failed
};

}  // namespace Zemlo
