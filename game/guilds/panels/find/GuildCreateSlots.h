/*
 * Declares the rows for choosing a guild's required level and type, with the functions that put
 * both into words. Setup gives a row its value and callback, and a click passes the value on
 * without changing the row's own mark.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/scene/Component.h"
#include "game/model/guilds/Guilds.h"

namespace Engine {
class Label;
}

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

// Empty without texts.
std::string RequiredLevelText(std::int32_t level);
std::string GuildTypeText(GuildType type);

// A required level to choose.
class GuildRequiredLevelSlot : public Component {
 public:
  void Setup(std::int32_t level, bool isSelected, std::function<void(std::int32_t)> onSelected);
  // Setup must have supplied a callback before a click can arrive, since calling an empty
  // std::function throws.
  void OnClick() { _onSelected(_level); }

 private:
  friend struct GuildRequiredLevelSlotType;

  Ref<Label> _label;
  Ref<MultiSwitch> _selected;

  std::int32_t _level = 0;
  std::function<void(std::int32_t)> _onSelected;
};

class GuildTypeSlot : public Component {
 public:
  void Setup(GuildType type, bool isSelected, std::function<void(GuildType)> onSelected);
  void OnClick() { _onSelected(_type); }

 private:
  friend struct GuildTypeSlotType;

  Ref<Label> _label;
  Ref<MultiSwitch> _selected;

  // Holds a valid type before Setup, but the row shows no text for it until then.
  GuildType _type = GuildType::Open;
  std::function<void(GuildType)> _onSelected;
};

}  // namespace Zemlo
