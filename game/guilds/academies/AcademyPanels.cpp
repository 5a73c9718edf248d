#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/academies/AcademiesLogic.h"
#include "game/guilds/academies/AcademyViews.h"
#include "game/guilds/panels/find/GuildSearchRequest.h"
#include "game/guilds/panels/find/GuildSlot.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Where a guild master finds guilds to invite as academies.
class GuildForAcademySearchPanel : public GamePanel {
  friend struct GuildForAcademySearchPanelType;

  void Awake() override {
    GamePanel::Awake();
    _inputField->Submitted.Add(this, &GuildForAcademySearchPanel::Search);
  }
  void OnEnable() override { Search(); }
  void OnDisable() override { _search.Cancel(); }

  void Search() {
    AcademiesLogic::Instance().AcademiesSearch(_inputField->Text(), MyCountryCode(),
                                               _search.Begin(this, [this] { Refresh(); }));
    Refresh();
  }
  void Refresh() {
    const auto& found = _search.Found();
    _slots->RebuildSlots<GuildAcademySlot>(
        found, [](GuildAcademySlot& slot, std::int64_t guildId) { slot.Setup(guildId, {}); });
    _listState->SetState(_search.State());
  }

  Ref<Slots> _slots;
  Ref<MarletInputField> _inputField;
  Ref<MultiSwitch> _listState;  // takes a ListState

  GuildSearchRequest _search;
};
TYPE(GuildForAcademySearchPanel, GamePanel) {
  Field("_slots", &GuildForAcademySearchPanel::_slots).ListOf<GuildAcademySlot>();
  Field("_inputField", &GuildForAcademySearchPanel::_inputField);
  Field("_listState", &GuildForAcademySearchPanel::_listState);
  Handler("Search", &GuildForAcademySearchPanel::Search);
}
static const SwitchStates guildForAcademySearchPanelListState(typeid(GuildForAcademySearchPanel), "_listState",
                                                              StatesOf<ListState>());

struct MissingAcademyPanelConfig : PanelConfig {
  explicit MissingAcademyPanelConfig(std::int64_t guildId = 0) : GuildId(guildId) {}

  std::int64_t GuildId;
};

// Tells a guild master that an academy has left.
class MissingAcademyPanel : public ConfiguredPanel<MissingAcademyPanelConfig> {
  friend struct MissingAcademyPanelType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    const bool isKnown = config.GuildId < 1 || FindGuild(config.GuildId);
    Refresh();
    _switch->SetState(!isKnown);
    if (isKnown) return;
    GameServices::Game()->GuildActions->GetGuildInfo(config.GuildId, WhileAlive(this, [this](bool) { Refresh(); }));
  }
  void Refresh() {
    const std::int64_t id = CurrentConfig().GuildId;
    _switch->SetState(false);
    _textSetter->SetText(PlayerText(GuildTitle(FindGuild(id).get())));
    _guildBanner->Setup(id, /*showCap=*/true, /*joinEnabled=*/false);
  }

  Ref<TextSetter> _textSetter;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<MultiSwitch> _switch;  // on while the guild is loading
};
TYPE(MissingAcademyPanel, GamePanel) {
  Field("_textSetter", &MissingAcademyPanel::_textSetter);
  Field("_guildBanner", &MissingAcademyPanel::_guildBanner);
  Field("_switch", &MissingAcademyPanel::_switch);
}

// Announces each academy that has left since the last time.
class MissingAcademyOpener : public Component {
  friend struct MissingAcademyOpenerType;

  void OnEnable() override {
    if (!AmIGuildMaster()) return;
    const Academies academies = GuildExtensions::GetAcademies(FindMyGuild().get(), /*includeRequests=*/false);
    const LocalDataManager::Ids seen = GameServices::LocalData()->LastGuildAcademies->Get();
    const auto mine = FindMyGuild();
    const bool isSameGuild = mine && !seen.empty() && seen.front() == mine->Id;
    for (std::size_t at = 1; isSameGuild && at < seen.size(); ++at) {
      if (std::ranges::count(academies, seen[at], &Academy::GuildId) == 0) StartSequence(Announce(seen[at]));
    }
    AcademiesLogic::Instance().UpdateLastSeenAcademies();
  }
  Sequence Announce(std::int64_t guildId) {
    co_await NextFrame();
    PanelsManager::EnqueuePopup(AcademiesPanelType::MissingAcademy,
                                std::make_shared<MissingAcademyPanelConfig>(guildId));
  }
};
TYPE(MissingAcademyOpener, Component) {}

}  // namespace Zemlo
