/*
 * Shows guild applications one to a page and lets the player accept or reject the one in view. The
 * panel takes a chronological copy of the live application list, builds the pages from it and
 * snaps to the application named in its config. An answer on a page goes to GuildActions first and
 * then back to the panel through a callback, which drops that application, rebuilds the pages and
 * closes the panel when none is left. Page changes arrive through the snap's event and refresh the
 * counter, the arrows and the request for the applicant's history.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/guilds/panels/view/GuildApplicationPreviewPanelConfig.h"
#include "game/model/guilds/GuildRecruitment.h"
#include "game/model/player/PlayersHistory.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// A page about one application.
class GuildApplicationPreview : public Component {
 public:
  using Action = std::function<void(std::int64_t applicationId)>;

  // Binds the page to an application and may be called again on the same page, so it overwrites
  // the id, the callback and the tab of the previous one. The callback runs after the player has
  // answered.
  void Setup(const GuildApplication& application, Action onApplicationHandled);

  void ChangeTab(int index) { _tabs->SetState(index); }
  void Accept() { Answer(&GuildActions::ConfirmGuildApplication); }
  void Reject() { Answer(&GuildActions::RejectGuildApplication); }

  std::int64_t ApplicationId = 0;

 private:
  friend struct GuildApplicationPreviewType;

  // Accept and Reject differ in nothing but the GuildActions method they pass here.
  void Answer(void (GuildActions::*action)(std::int64_t id));

  Ref<HeroIdProperty> _heroIdProperty;
  Ref<GuildIdProperty> _guildIdProperty;
  Ref<UserAvatar> _avatar;
  Ref<Label> _name;
  Ref<Label> _message;
  Ref<MultiSwitch> _tabs;

  Action _onApplicationHandled;
};

TYPE(GuildApplicationPreview, Component) {
  Field("_heroIdProperty", &GuildApplicationPreview::_heroIdProperty);
  Field("_guildIdProperty", &GuildApplicationPreview::_guildIdProperty);
  Field("_avatar", &GuildApplicationPreview::_avatar);
  Field("_name", &GuildApplicationPreview::_name);
  Field("_message", &GuildApplicationPreview::_message);
  Field("_tabs", &GuildApplicationPreview::_tabs);
  Handler("ChangeTab", &GuildApplicationPreview::ChangeTab);
  Handler("Accept", &GuildApplicationPreview::Accept);
  Handler("Reject", &GuildApplicationPreview::Reject);
}

void GuildApplicationPreview::Setup(const GuildApplication& application, Action onApplicationHandled) {
  ApplicationId = application.Id;
  _onApplicationHandled = std::move(onApplicationHandled);
  const std::int64_t playerId = application.PlayerId.Value();
  const auto player = FindPlayerInfo(playerId);
  _heroIdProperty->SetValue(playerId);
  // An applicant who is not among the known players gets guild id 0 here and an empty name below.
  // The avatar needs no such fallback, since it is set up from the id alone.
  _guildIdProperty->SetValue(player ? player->GuildId.Value() : 0);
  _avatar->Setup(UserAvatarConfig(playerId, /*showLevel=*/true, /*showOnline=*/false,
                                  /*showCountryFlag=*/true, /*checkDivisionLevelCap=*/true));
  _name->SetText(player ? player->Name() : "");
  const std::string message = application.Message.Value();
  // An empty message is replaced by a translated line that says so, which keeps the label from
  // standing blank.
  _message->SetText(message.empty() ? ClientStringsExt::Translate("T_GUILD_NO_MESSAGE") : message);
  // A page that is bound again must not stay on the tab chosen for the previous applicant.
  ChangeTab(0);
}

// Sends the answer and then tells the panel, without looking at any result of the action. An id
// below 1 means that the page holds no application, and nothing is sent.
void GuildApplicationPreview::Answer(void (GuildActions::*action)(std::int64_t id)) {
  if (ApplicationId < 1) return;
  // The id and the callback are both copied before the callback runs. It can lead back into Setup
  // of this same page, which overwrites ApplicationId and assigns _onApplicationHandled, and a
  // std::function must not be replaced while it is being executed.
  const std::int64_t id = ApplicationId;
  (GameServices::Game()->GuildActions.get()->*action)(id);
  if (const Action onHandled = _onApplicationHandled) onHandled(id);  // gives this page another application
}

// The applications to the player's guild, one a page.
class GuildApplicationPreviewPanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;

 protected:
  // Added on enable and removed on disable, so a panel that is shown repeatedly does not collect
  // several subscriptions.
  void OnEnable() override { _snap->TargetIndexChangedEvent.Add(this, &GuildApplicationPreviewPanel::OnIndexChanged); }
  void OnDisable() override { _snap->TargetIndexChangedEvent.RemoveAll(this); }

 private:
  friend struct GuildApplicationPreviewPanelType;

  void BuildPages();
  void ShowPosition(int index);
  void OnIndexChanged(int index);
  void OnApplicationHandled(std::int64_t applicationId);

  Ref<Slots> _slots;
  Ref<ScrollRectSnap> _snap;
  Ref<TextSetter> _position;  // "1/2"
  Ref<MultiSwitch> _hasSeveral;
  Ref<MultiSwitch> _hasPrevious;
  Ref<MultiSwitch> _hasNext;

  std::vector<std::shared_ptr<GuildApplication>> _applications;
  // Id of the application at the current index, or 0 when the index lies outside of the list.
  std::int64_t _currentApplication = 0;
  std::int64_t _requestedHistory = 0;  // the player whose history was requested last
};

TYPE(GuildApplicationPreviewPanel, GamePanel) {
  Field("_slots", &GuildApplicationPreviewPanel::_slots).ListOf<GuildApplicationPreview>();
  Field("_snap", &GuildApplicationPreviewPanel::_snap);
  Field("_position", &GuildApplicationPreviewPanel::_position);
  Field("_hasSeveral", &GuildApplicationPreviewPanel::_hasSeveral);
  Field("_hasPrevious", &GuildApplicationPreviewPanel::_hasPrevious);
  Field("_hasNext", &GuildApplicationPreviewPanel::_hasNext);
}

// Without a config nothing is loaded. A config of another type counts as application 0, which is
// not found and leads to the first page.
void GuildApplicationPreviewPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  if (!config) {
    Services::Log()->Warning("no application to show");
    return;
  }
  const auto* own = dynamic_cast<const GuildApplicationPreviewPanelConfig*>(config.get());
  _currentApplication = own != nullptr ? own->ApplicationId : 0;
  const auto& list = Live().GuildApplicationList;
  // The panel works on its own vector, so page indexes stay stable while the live list changes.
  // Handled applications are taken out in OnApplicationHandled.
  _applications = list ? list->GetInChronologicalOrder() : std::vector<std::shared_ptr<GuildApplication>>();
  // Lets a newly opened panel ask again for a player whose history was requested earlier but is
  // still unknown.
  _requestedHistory = 0;
  BuildPages();
  // The position in the vector is also the page index, so the pages have to be built from the same
  // order before the snap. An application that is gone falls back to index 0.
  const auto current = std::ranges::find(_applications, _currentApplication, &GuildApplication::Id);
  const int index = current != _applications.end() ? static_cast<int>(current - _applications.begin()) : 0;
  _snap->Snap(index, /*instant=*/true);
  // Called directly so that the counter, the arrows and the history are right at once, without
  // relying on an event from the snap.
  OnIndexChanged(index);
}

void GuildApplicationPreviewPanel::BuildPages() {
  const Root& root = Live();
  for (auto& application : _applications) {  // the list may have been replaced
    // Looks each application up again by id, so that a page shows the current object and not one
    // from a replaced list. One that the live list no longer has keeps its old object.
    const auto known = GetOrDefault(root.GuildApplicationList, application->Id);
    if (known) application = known;
  }
  _slots->RebuildSlots<GuildApplicationPreview>(
      _applications, [this](GuildApplicationPreview& page, const auto& application) {
        page.Setup(*application, WhileAlive(this, [this](std::int64_t id) { OnApplicationHandled(id); }));
      });
}

// The index counts from 0 and the text from 1. With three applications, index 1 gives 2 and 3 with
// both arrows on, while index 2 turns the next arrow off because 3 < 3 is false.
void GuildApplicationPreviewPanel::ShowPosition(int index) {
  const int count = static_cast<int>(_applications.size());
  _position->SetText(index + 1, count);
  _hasSeveral->SetState(count > 1);
  _hasPrevious->SetState(index > 0);
  _hasNext->SetState(index + 1 < count);
}

void GuildApplicationPreviewPanel::OnIndexChanged(int index) {
  ShowPosition(index);
  const bool isKnown = index >= 0 && index < std::ssize(_applications);
  _currentApplication = isKnown ? _applications[static_cast<std::size_t>(index)]->Id : 0;
  if (!isKnown) return;
  const std::int64_t playerId = _applications[static_cast<std::size_t>(index)]->PlayerId.Value();
  // History that is already in the live model is not requested again.
  if (playerId < 1 || GetOrDefault(Live().PlayersHistory, playerId)) return;
  // The exchange stores the new player and compares with the former one in a single step, so
  // repeated calls for one page send one request. Just the last player is remembered: going from A
  // to B and back asks for A again if the history has not arrived.
  if (std::exchange(_requestedHistory, playerId) == playerId) return;
  GameServices::Game()->PlayerActions->GetHeroHistory(playerId);
}

void GuildApplicationPreviewPanel::OnApplicationHandled(std::int64_t applicationId) {
  // The handled id is tested on its own, so it goes even if the live list still contains it.
  // Applications that have vanished from the live list meanwhile are dropped in the same pass.
  std::erase_if(_applications, [&](const auto& application) {
    return application->Id == applicationId || !GetOrDefault(Live().GuildApplicationList, application->Id);
  });
  // This has to come before the clamp below, whose upper bound would be -1 for an empty list.
  if (_applications.empty()) {
    ForceClose();
    return;
  }
  BuildPages();
  // The next application has taken the page.
  OnIndexChanged(std::clamp(_snap->CurrentTarget(), 0, static_cast<int>(_applications.size()) - 1));
}

}  // namespace Zemlo
