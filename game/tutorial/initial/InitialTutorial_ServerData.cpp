/*
 * Writes a guild and its members as JSON and merges both into the live root. One loop produces the
 * two member lists, so that the guild lists the same ids under which the players name the guild.
 */
#include "game/tutorial/initial/InitialTutorial_ServerData.h"

#include <string>

#include "framework/data/Json.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"

namespace Zemlo {

namespace {

template <class T>
void MergeInto(std::shared_ptr<T>& live, const std::string& json) {
  const std::shared_ptr<T> added = Json::Deserialize<T>(json);
  // An existing object is updated in place, so whoever holds it sees the additions; the new one is
  // stored only if there was none.
  if (live) {
    live->Update(*added);
  } else {
    live = added;
  }
}

}  // namespace

void InitialTutorial_ServerData::Setup() {
  Root& root = *DataProvider::CurrentRoot();
  // ToJson adds the quotes, so the format strings below have none around the names.
  const std::string memberName = ToJson(ClientStringsExt::Translate("T_DUMMY"));
  std::string members, players;
  for (int index = 0; index < MemberCount; ++index) {
    const std::string separator = index == 0 ? "" : ",";
    // The ids run from -100 down to -105.
    const std::int64_t id = FirstMemberId - index;
    members += separator + Format(R"("{0}":{{"name":{1},"gm":{2},"cc":""}})", id, memberName, index == 0 ? 1 : 0);
    players += separator + Format(R"("{0}":{{"name":{1},"guild":{2}}})", id, memberName, GuildId);
  }
  const std::string name = ToJson(ClientStringsExt::Translate("T_TUTORIAL_BAND_OF_DUMMIES"));
  MergeInto(root.PlayersInfo, "{" + players + "}");
  MergeInto(root.Guilds, Format(R"({{"{0}":{{"n":{1},"p":999,"banner":[1,2,2,2,1,2],"members":{{{2}}}}}}})", GuildId,
                                name, members));
}

}  // namespace Zemlo
