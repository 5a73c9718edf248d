/*
 * Shows one guild by its id: texts, banner, flag, achievements and a list of members spread over
 * layers. Setup stores the id and draws what the client already knows, then asks the server for
 * the guild unless it is the player's own. The answer, like every Guilds or PlayersInfo event,
 * leads to Refresh, which looks the guild up again and passes it to UpdateInternal. No guild is
 * kept between calls; the id and the flag for a failed load are the state that the drawing depends
 * on.
 */
#include "game/guilds/panels/view/GuildPreviewPanel.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/guilds/panels/find/GuildSlot.h"
#include "game/guilds/panels/view/GuildAchivements.h"
#include "game/guilds/panels/view/GuildMemberSlot.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/guilds/GuildRequirements.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/guilds/MembersLayer.h"

namespace Zemlo {

// Fields marked Optional may be absent from the layout and are checked before use. The others are
// used without a check.
TYPE(GuildPreviewPanel, GamePanel) {
  Field("_slots", &GuildPreviewPanel::_slots).ListOf<GuildMemberSlot>();
  Field("_listState", &GuildPreviewPanel::_listState);
  Field("_guildPower", &GuildPreviewPanel::_guildPower);
  Field("_guildName", &GuildPreviewPanel::_guildName);
  Field("_guildDescription", &GuildPreviewPanel::_guildDescription);
  Field("_membersCount", &GuildPreviewPanel::_membersCount);
  Field("_guildBanner", &GuildPreviewPanel::_guildBanner).Optional();
  Field("_tabs", &GuildPreviewPanel::_tabs);
  Field("_achivements", &GuildPreviewPanel::_achivements);
  Field("_countryFlag", &GuildPreviewPanel::_countryFlag);
  Field("_guildType", &GuildPreviewPanel::_guildType).Optional();
  Field("_layers", &GuildPreviewPanel::_layers);
  Field("_guildId", &GuildPreviewPanel::_guildId);
  Field("_config", &GuildPreviewPanel::_config);
  Handler("OnClickTab", &GuildPreviewPanel::OnClickTab);
  Handler("RequestRefreshedData", &GuildPreviewPanel::RequestRefreshedData);
}
static const SwitchStates guildPreviewPanelGuildType(typeid(GuildPreviewPanel), "_guildType", StatesOf<GuildType>());
static const SwitchStates guildPreviewPanelListState(typeid(GuildPreviewPanel), "_listState", StatesOf<ListState>());

void GuildPreviewPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  // Null for a missing config or one of another type. The id is then 0 and the cap is shown.
  const auto own = std::dynamic_pointer_cast<const Config>(config);
  _guildId->SetValue(own ? own->GuildId : 0);
  _config->SetValue(own);
  _showCap = !own || own->ShowCap;
  // Reads the id from _guildId, so it has to come after the value is set.
  Setup();
  // A panel that is set up again stays on the tab that is open.
  if (!IsSetUpAgain()) OnClickTab(tabIndex);
}

void GuildPreviewPanel::Setup() {
  const std::int64_t id = _guildId->Value();
  // Forgets an earlier failure, so that an unknown guild shows as loading until the new answer
  // comes.
  _isMissing = false;
  _achivements->Load(id);
  Refresh();
  // The server keeps only the player's own guild up to date.
  if (FindGuild(id) == FindMyGuild() && FindGuild(id)) return;
  const auto onAnswer = [this, id](bool isSuccess) {
    // The panel may show another guild by the time the answer arrives. An answer for the former id
    // must not mark the present guild as missing.
    if (id != _guildId->Value()) return;
    _isMissing = !isSuccess;
    Refresh();
  };
  // The callback holds a bare this, so it must not run once the panel is gone.
  GameServices::Game()->GuildActions->GetGuildInfo(id, WhileAlive(this, onAnswer));
}

void GuildPreviewPanel::OnClickTab(int index) {
  _tabs->SetState(index);
}

void GuildPreviewPanel::Refresh() {
  UpdateInternal(FindGuild(_guildId->Value()));
}

void GuildPreviewPanel::UpdateInternal(const std::shared_ptr<Guild>& guild) {
  // The layers learn the guild before the rows are built, because SetupLayer asks them about each
  // member.
  for (const auto& layer : _layers) {
    if (layer) layer->Setup(_guildId->Value());
  }
  const auto members =
      guild && guild->Members ? guild->Members->GetMembers(/*botsAtTheEnd=*/true) : GuildMembers::List();
  // The callback refers to the local list and to the guild. Places are counted from 1, so index 0
  // shows as number 1.
  _slots->RebuildSlots<GuildMemberSlot>(static_cast<int>(members.size()), [&](GuildMemberSlot& slot, int index) {
    const auto& member = members[static_cast<std::size_t>(index)];
    slot.Setup({.Guild = guild, .GuildMember = member, .No = index + 1, .CheckCap = _showCap});
    SetupLayer(slot, *member);
  });
  // Known members win over a failed request: if the guild was loaded before and the new request
  // fails, its rows stay. A guild without a member list still counts as loading, or as failed
  // after a refusal.
  _listState->SetState(guild && guild->Members ? ListState::Rows : _isMissing ? ListState::Failed : ListState::Loading);

  // From here on a null guild gives zeros, empty texts and the Open type, so nothing of a guild
  // shown earlier remains.
  _guildPower->SetText(guild ? guild->Power.Value() : 0);
  _guildName->SetText(guild ? guild->Name.Value() : "");
  _guildDescription->SetText(guild ? guild->Description.Value() : "");
  _membersCount->SetText(guild ? guild->MembersCount() : 0, MaxGuildSize());
  _countryFlag->Setup(guild.get());
  if (_guildBanner) _guildBanner->Setup(guild ? guild->Banner.get() : nullptr);
  SetStateSafe(_guildType, guild ? guild->GuildType() : GuildType::Open);
}

// Puts the row under the first layer, in the order of _layers, that is not the main one and whose
// requirements the member meets. Everyone else goes to the main layer.
void GuildPreviewPanel::SetupLayer(GuildMemberSlot& slot, const GuildMember& member) {
  const auto main = std::ranges::find_if(_layers, [](const auto& layer) { return layer && layer->IsMain(); });
  if (main == _layers.end()) Services::Log()->Warning("Missing main members layer");
  const auto special = std::ranges::find_if(
      _layers, [&](const auto& layer) { return layer && !layer->IsMain() && layer->AreMetRequirements(member); });
  // Both are iterators into _layers, so if neither layer was found this is end() and the row keeps
  // its parent.
  const auto layer = special != _layers.end() ? special : main;
  if (layer != _layers.end()) slot.Host().SetParent((*layer)->Parent());
}

bool GuildPreviewPanel::CheckRequirements(std::int64_t guildId, std::int32_t maxGuildSize, bool apply,
                                          std::string& failReason) {
  // The reason is overwritten in either case, and an empty one means that the player may go on.
  failReason = CheckGuildRequirements(guildId, maxGuildSize, apply);
  return failReason.empty();
}

}  // namespace Zemlo
