/*
 * Fills the rows of the two lists in the guild form and makes the texts for levels and guild
 * types. The form uses the same text functions for its own labels, so a chosen row and the label
 * always read alike. A row keeps its value and a callback from Setup and hands the value back when
 * clicked.
 */
#include "game/guilds/panels/find/GuildCreateSlots.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(GuildRequiredLevelSlot, Component) {
  Field("_label", &GuildRequiredLevelSlot::_label);
  Field("_selected", &GuildRequiredLevelSlot::_selected);
  Handler("OnClick", &GuildRequiredLevelSlot::OnClick);
}
TYPE(GuildTypeSlot, Component) {
  Field("_label", &GuildTypeSlot::_label);
  Field("_selected", &GuildTypeSlot::_selected);
  Handler("OnClick", &GuildTypeSlot::OnClick);
}

std::string RequiredLevelText(std::int32_t level) {
  ILocalization* texts = GameServices::Localization();
  if (texts == nullptr) return "";
  const FormatArgument arguments[] = {FormatArgument(level)};
  // Levels below 1 mean that there is no limit, so 0 gives the text without a number, while 20 is
  // passed to the translation as its single argument.
  return level < 1 ? texts->Translate("T_GUILD_REQUIRED_LEVEL_NO_LIMIT")
                   : texts->Translate("T_GUILD_REQUIRED_LEVEL", {arguments, 1});
}

std::string GuildTypeText(GuildType type) {
  ILocalization* texts = GameServices::Localization();
  if (texts == nullptr) return "";
  return texts->Translate(type == GuildType::Open ? "T_GUILD_TYPE_OPEN" : "T_GUILD_TYPE_CLOSE");
}

void GuildRequiredLevelSlot::Setup(std::int32_t level, bool isSelected, std::function<void(std::int32_t)> onSelected) {
  _level = level;
  // The callback is replaced along with the value, so a row that is set up again reports its new
  // value to its new receiver.
  _onSelected = std::move(onSelected);
  _label->SetText(RequiredLevelText(level));
  _selected->SetState(isSelected);
}

void GuildTypeSlot::Setup(GuildType type, bool isSelected, std::function<void(GuildType)> onSelected) {
  _type = type;
  _onSelected = std::move(onSelected);
  _label->SetText(GuildTypeText(type));
  _selected->SetState(isSelected);
}

}  // namespace Zemlo
