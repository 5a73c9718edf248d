/*
 * Shows up to three guilds from the automatic invitations and records that the player has seen
 * them. The opener puts the popup in the home queue when local data asks for it, no tutorial is
 * running and there is something to show. Setup then fills the slots, stores the seen ids, tells
 * listeners and reports how the popup was opened. Both classes take their invitations from the
 * same function, so they agree on what counts as a recommendation.
 */
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/panels/find/GuildSlot.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildRecruitment.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

// Leaves out null entries as well as other invitations, so callers can use each result without a
// test. A list that doesn't exist yet gives an empty result.
std::vector<std::shared_ptr<GuildInvitation>> AutomaticInvitations() {
  std::vector<std::shared_ptr<GuildInvitation>> found;
  const auto& all = Live().GuildInvitationList;
  if (!all) return found;
  for (const auto& invitation : all->Value()) {
    if (invitation && invitation->IsAuto()) found.push_back(invitation);
  }
  return found;
}

}  // namespace

// Adds to the home popup's config whether the game or the player opened it, which Setup reports.
struct GuildRecommendationPanelConfig : HomePopupConfig {
  GuildRecommendationPanelConfig(bool openedAutomatically, std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)), OpenedAutomatically(openedAutomatically) {}

  bool OpenedAutomatically;
};

// Offers the guilds that the server recommends.
class GuildRecommendationPanel : public HomePopup {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void SearchGuilds();

 private:
  friend struct GuildRecommendationPanelType;
  static constexpr std::size_t MaxOffers = 3;

  Ref<Slots> _slots;
};

TYPE(GuildRecommendationPanel, HomePopup) {
  Field("_slots", &GuildRecommendationPanel::_slots).ListOf<GuildSlot>();
  Handler("SearchGuilds", &GuildRecommendationPanel::SearchGuilds);
}

void GuildRecommendationPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  const auto invitations = AutomaticInvitations();
  _slots->RebuildSlots<GuildSlot>(
      static_cast<int>(std::min(invitations.size(), MaxOffers)), [&](GuildSlot& slot, int index) {
        const auto& target = invitations[static_cast<std::size_t>(index)]->Guild;
        // An invitation without a guild still takes up a slot, which is then set up with null.
        slot.Setup(target ? FindGuild(target->Id) : nullptr, /*isMyGuild=*/false, MaxGuildSize(), {});
      });

  LocalDataManager::Ids seen;
  // All automatic invitations count as seen, not only those with a slot. With five of them, three
  // are shown and five ids are stored.
  for (const auto& invitation : invitations) seen.push_back(invitation->Id);
  GameServices::LocalData()->SeenGuildRecommendation->Set(seen);
  // Raised after the ids are stored, so that listeners who read them find the new ones.
  Services::Core()->EventsHub->Rise(std::make_shared<GuildRecommendationSeenEventData>());

  const auto* own = dynamic_cast<const GuildRecommendationPanelConfig*>(config.get());
  // A config of another type, or none, is reported as "click". Only the opener below marks a popup
  // as automatic.
  GameServices::Game()->GuildActions->JoinPopupStatus(own != nullptr && own->OpenedAutomatically ? "auto" : "click");
}

void GuildRecommendationPanel::SearchGuilds() {
  // The popup closes first, so that the search doesn't open on top of it.
  Close();
  PanelsManager::Show(PanelType::GuildSearch, std::make_shared<GuildSearchPanelConfig>(true, true, true));
}

// Opens the recommendations once after each event that asks for them.
class GuildRecommendationPanelOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    // A reference into the local data, so the assignment below changes the stored flag and not a
    // copy.
    bool& isWanted = GameServices::LocalData()->ShowGuildRecommendationPanel;
    // If the popup can't open now, the flag stays set, so a later call can still show it, for
    // instance once the tutorial is over.
    if (!isWanted || IsAnyTutorialActive() || AutomaticInvitations().empty()) {
      onOpen(false);
      return;
    }
    // Cleared before queueing and whatever the queue answers, so one request leads to one attempt.
    isWanted = false;
    onOpen(PanelsManager::EnqueueHomePopup(
        PanelType::GuildRecommendation,
        std::make_shared<GuildRecommendationPanelConfig>(/*openedAutomatically=*/true, std::move(onClose))));
  }
};

TYPE(GuildRecommendationPanelOpener, HomePopupOpener) {}

}  // namespace Zemlo
