#include "server/game/Feature.h"

// Requests that this server accepts but ignores: analytics, notification settings and features it does not simulate.
// The empty answer lets the client continue.

namespace Server {

namespace {

const FeatureRegistration IgnoredTasksFeature([] {
  Feature feature{.Name = "ignored tasks"};
  for (const char* task : {"player/setnotificationopt", "player/setnotificationenabled", "player/setnotificationtoken",
                           "player/userfriendcode", "player/nettest", "player/forgeupgrade", "player/biofferclick",
                           "player/bipopupclick", "player/biguildjoinfail", "player/arithmeticrunbi", "battle/setemoji",
                           "player/collectfacebookfriendsreward", "guild/getinfo", "guild/getmembers"})
    feature.Tasks.push_back({task, Acknowledge});
  for (const char* task : {"chat", "chatmultitest"}) feature.AnonymousTasks.push_back({task, Acknowledge});
  return feature;
}());

}  // namespace

}  // namespace Server
