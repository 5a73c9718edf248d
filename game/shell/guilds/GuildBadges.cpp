/*
 * Turns live guild data into badge switches and counters. RefreshedOn names the model types and
 * events that lead to Refresh, which computes the state anew from Live() instead of adjusting a
 * count. What the player has seen is kept in the local settings as lists of ids, which IsSeen
 * searches for both badges.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/DataProvider.h"
#include "game/model/guilds/GuildRecruitment.h"
#include "game/model/guilds/Guilds.h"

// Badges for applications to the player's guild and invitations to others.

namespace Zemlo {

namespace {

// False without a player; either rank is enough.
bool LeadsGuild() {
  const Root& root = Live();
  return root.Player && (root.Player->AmIGuildMaster(root.Guilds.get()) || root.Player->AmIDeputy(root.Guilds.get()));
}

// Takes a pointer to the member, so that one search serves both the list of applications and that
// of invitations.
bool IsSeen(LocalDataManager::Setting<LocalDataManager::Ids> LocalDataManager::* setting, std::int64_t id) {
  return std::ranges::count((GameServices::LocalData()->*setting)->Get(), id) > 0;
}

}  // namespace

// Only the guild's master and deputies see applications.
class GuildApplicationBadge
    : public RefreshedOn<Component, Player, Guilds, GuildApplicationList, GuildApplicationSeenEventData> {
  friend struct GuildApplicationBadgeType;

  void Refresh() override {
    const auto& list = Live().GuildApplicationList;
    const bool mayAnswer = LeadsGuild();
    const std::int64_t total = list ? std::ssize(list->Value()) : 0;
    // With 5 applications of which 2 are seen, a master gets 3 here and 5 in total. Ordinary
    // members get 0 here and both switches off, though _counterAll still receives 5.
    const std::int64_t unseen = list && mayAnswer ? GetNew(*list) : 0;
    SetStateSafe(_switch, unseen > 0);
    _counter->SetText(std::to_string(unseen));
    SetStateSafe(_switchAll, mayAnswer && total > 0);
    if (_counterAll) _counterAll->SetText(std::to_string(total));
  }
  static std::int64_t GetNew(const GuildApplicationList& list) {
    // The key of an entry is the id that is compared with the seen ones.
    const auto isNew = [](const auto& entry) { return !IsSeen(&LocalDataManager::SeenGuildApplications, entry.first); };
    return std::ranges::count_if(list.Value(), isNew);
  }

  Ref<MultiSwitch> _switch;  // for applications that the player has not seen yet
  Ref<Label> _counter;
  Ref<MultiSwitch> _switchAll;  // for all applications
  Ref<Label> _counterAll;
};
TYPE(GuildApplicationBadge, Component) {
  Field("_switch", &GuildApplicationBadge::_switch);
  Field("_counter", &GuildApplicationBadge::_counter);
  Field("_switchAll", &GuildApplicationBadge::_switchAll).Optional();
  Field("_counterAll", &GuildApplicationBadge::_counterAll).Optional();
}

// On while there is an invitation that the player has not seen yet.
class GuildInvitationBadge
    : public RefreshedOn<Component, NewGuildInvitation, GuildInvitationList, GuildInvitationsSeenEventData> {
  friend struct GuildInvitationBadgeType;

  void Refresh() override { SetStateSafe(_switch, HasNew()); }
  static bool HasNew() {
    const Root& root = Live();
    const auto& newest = root.NewGuildInvitation;
    // An invitation to the guild that the player is already in is no news.
    const bool hasJoined = newest && newest->Guild && newest->Guild->Id == MyGuildId();
    if (newest && newest->Id > 0 && !newest->Seen && !hasJoined) return true;
    // Also reached when the newest invitation is absent or seen: an id in the list that is not
    // among the seen ones still turns the badge on. Empty entries are skipped.
    return root.GuildInvitationList &&
           std::ranges::any_of(root.GuildInvitationList->Value(), [](const auto& invitation) {
             return invitation && !IsSeen(&LocalDataManager::SeenGuildInvitation, invitation->Id);
           });
  }

  Ref<MultiSwitch> _switch;
};
TYPE(GuildInvitationBadge, Component) {
  Field("_switch", &GuildInvitationBadge::_switch);
}

}  // namespace Zemlo
