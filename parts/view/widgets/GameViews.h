#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Component.h"

// Abstract views that features embed and the game implements.

namespace Parts {

class IBattle;
class IItemConfig;

// Shows one reward, or an amount of one item.
class GenericItemSlot : public Component {
 public:
  virtual void Setup(const std::shared_ptr<IItemConfig>& reward) = 0;
};

class IUserAvatarConfig {
 public:
  virtual ~IUserAvatarConfig() = default;
  virtual std::int64_t Id() const = 0;  // player id
  virtual bool ShowLevel() const = 0;
  virtual bool ShowOnline() const = 0;
  virtual bool ShowCountryFlag() const = 0;
  virtual bool CheckDivisionLevelCap() const = 0;
};

class UserAvatarConfig final : public IUserAvatarConfig {
 public:
  // Bots have negative ids.
  UserAvatarConfig(std::int64_t userId, bool showLevel, bool showOnline, bool showCountryFlag = true,
                   bool checkDivisionLevelCap = false)
      : _id(userId),
        _showLevel(showLevel),
        _showOnline(showOnline),
        _showCountryFlag(showCountryFlag),
        _checkDivisionLevelCap(checkDivisionLevelCap) {}

  std::int64_t Id() const override { return _id; }
  bool ShowLevel() const override { return _showLevel; }
  bool ShowOnline() const override { return _showOnline; }
  bool ShowCountryFlag() const override { return _showCountryFlag; }
  bool CheckDivisionLevelCap() const override { return _checkDivisionLevelCap; }

  bool LimitLevelToDivisionCap = false;  // for the guild's member list; the avatar itself ignores it

 private:
  std::int64_t _id;
  bool _showLevel;
  bool _showOnline;
  bool _showCountryFlag;
  bool _checkDivisionLevelCap;
};

// Shows a player's avatar.
class GenericUserAvatar : public Component {
 public:
  virtual void Setup(const IUserAvatarConfig& config) = 0;
};

// A feature's addition to the game's battle line view.
class BattleLineSlotExtension : public Component {
 public:
  virtual void Setup(const std::shared_ptr<IBattle>& battle, std::int32_t lineIndex) = 0;
};

}  // namespace Parts
