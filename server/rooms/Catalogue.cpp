#include "server/game/Room.h"

// Requests that every client sends and that change nothing here: reports, notices, and features that this server does
// not play. The bare answer lets the client go on.

namespace Server {

namespace {

const OpenRoom kRoom([] {
  Room room{.Name = "catalogue"};
  for (const char* task :
       {"player/setnotificationopt", "player/setnotificationenabled", "player/setnotificationtoken",
        "player/sendappsflyerdata", "player/userfriendcode", "player/fbfriends", "player/nettest",
        "player/forgeupgrade", "player/biofferclick", "player/bipopupclick", "player/biguildjoinfail",
        "player/arithmeticrunbi", "battle/setemoji", "tournament/claimskirmishenergy",
        "tournament/claimobserveskirmishenergy", "guild/getinfo", "guild/getmembers"})
    room.Tasks.push_back({task, [](Call&) {}});
  for (const char* task : {"chat", "chatmultitest"}) room.OpenTasks.push_back({task, [](Visit&) {}});
  return room;
}());

}  // namespace

}  // namespace Server
