/*
 * Lists the applications to the player's guild, with buttons to accept, reject or open a larger
 * preview. Opening the panel requests a new list and at the same time draws whatever the live
 * model already holds; a GuildApplicationList event draws it again. Every such redraw also stores
 * the ids of the listed applications as seen and raises an event about it. A row acts on its own
 * id and hides itself after an answer, leaving the list itself to the next redraw.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/panels/view/GuildApplicationPreviewPanelConfig.h"
#include "game/model/guilds/GuildRecruitment.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// A player who wants to join the guild.
class GuildApplicationSlot : public Component {
 public:
  void Setup(const std::shared_ptr<GuildApplication>& application);  // may be null

  // The preview receives nothing but the id and finds the application in the live list itself. If
  // it is no longer there, the preview opens on its first page.
  void ShowPreview() {
    PanelsManager::Show(PanelType::GuildApplicationPreview,
                        std::make_shared<GuildApplicationPreviewPanelConfig>(_applicationId));
  }
  void Accept() { Answer(&GuildActions::ConfirmGuildApplication); }
  void Reject() { Answer(&GuildActions::RejectGuildApplication); }

 private:
  friend struct GuildApplicationSlotType;

  // Shared by Accept and Reject, which pass the GuildActions method to call. A row set up with
  // null has id 0 and sends nothing.
  void Answer(void (GuildActions::*action)(std::int64_t id)) {
    if (_applicationId < 1) return;
    (GameServices::Game()->GuildActions.get()->*action)(_applicationId);
    Host().SetActive(false);  // until the list is rebuilt
  }

  Ref<HeroIdProperty> _heroIdProperty;
  Ref<UserAvatar> _avatar;
  Ref<TextSetter> _time;
  Ref<Label> _name;
  Ref<Label> _message;
  Ref<MultiSwitch> _messageActiveSwitch;

  // 0 while the row has no application.
  std::int64_t _applicationId = 0;
};

TYPE(GuildApplicationSlot, Component) {
  Field("_heroIdProperty", &GuildApplicationSlot::_heroIdProperty);
  Field("_avatar", &GuildApplicationSlot::_avatar);
  Field("_time", &GuildApplicationSlot::_time);
  Field("_name", &GuildApplicationSlot::_name);
  Field("_message", &GuildApplicationSlot::_message).Optional();
  Field("_messageActiveSwitch", &GuildApplicationSlot::_messageActiveSwitch).Optional();
  Handler("ShowPreview", &GuildApplicationSlot::ShowPreview);
  Handler("Accept", &GuildApplicationSlot::Accept);
  Handler("Reject", &GuildApplicationSlot::Reject);
}

// Fills every field even for a null application, with 0 or empty text, so a row that is used again
// shows nothing of its former applicant.
void GuildApplicationSlot::Setup(const std::shared_ptr<GuildApplication>& application) {
  _applicationId = application ? application->Id : 0;
  const std::int64_t playerId = application ? application->PlayerId.Value() : 0;
  const auto player = FindPlayerInfo(playerId);
  _heroIdProperty->SetValue(playerId);
  _avatar->Setup(UserAvatarConfig(playerId, /*showLevel=*/true, /*showOnline=*/false));
  // The name stays empty while the player's info is not known.
  _name->SetText(player ? player->Name() : "");
  _time->SetText(TimeFormatter::TimeTillNow(application ? application->Timestamp.Value() : 0,
                                            GameServices::Localization(), GameServices::GetCurrentTimestamp));
  const std::string message = application ? application->Message.Value() : "";
  // The label is optional in the layout and is therefore tested first. Unlike the preview, the row
  // passes an empty message on as it is and lets the switch below tell the two cases apart.
  if (_message) _message->SetText(message);
  SetStateSafe(_messageActiveSwitch, !message.empty());
}

// The applications to the player's guild.
class GuildApplicationsPanel : public ListeningTo<GamePanel, GuildApplicationList> {
 public:
  // The request comes first and the redraw does not wait for it, so known applications appear at
  // once and the answer updates them later through OnEvent.
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    RequestRefreshedData();
    Refresh();
  }
  void RequestRefreshedData() override { GameServices::Game()->GuildActions->GetApplicationList(); }
  void OnEvent(GuildApplicationList&) override { Refresh(); }

 private:
  friend struct GuildApplicationsPanelType;
  using Applications = std::vector<std::shared_ptr<GuildApplication>>;

  // Rebuilds all rows from the live list in chronological order. It also runs when there is no
  // list yet, which gives no rows.
  void Refresh() {
    const auto& list = Live().GuildApplicationList;
    const Applications applications = list ? list->GetInChronologicalOrder() : Applications();
    _slots->RebuildSlots<GuildApplicationSlot>(
        applications, [](GuildApplicationSlot& slot, const auto& application) { slot.Setup(application); });
    // A missing list is not the same as an empty one: the switch goes on when a list exists and
    // has no entries, so the panel does not claim that there are no applications before it knows.
    _isEmpty->SetState(list && applications.empty());
    MarkAsSeen(applications);
  }
  // Passes the ids of the entire shown list, not just those that are new since the last redraw.
  static void MarkAsSeen(const Applications& applications) {
    LocalDataManager::Ids seen;
    for (const auto& application : applications) seen.push_back(application->Id);
    GameServices::LocalData()->SeenGuildApplications->Set(seen);
    // Raised after the ids are stored, so that a listener reading them finds the new set.
    Services::Core()->EventsHub->Rise(std::make_shared<GuildApplicationSeenEventData>());
  }

  Ref<Slots> _slots;
  Ref<MultiSwitch> _isEmpty;
};

TYPE(GuildApplicationsPanel, GamePanel) {
  Field("_slots", &GuildApplicationsPanel::_slots).ListOf<GuildApplicationSlot>();
  Field("_isEmpty", &GuildApplicationsPanel::_isEmpty);
}

}  // namespace Zemlo
