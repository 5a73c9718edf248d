/*
 * Maps the short keys of the season data to the fields of a season and its set of images. The key
 * strings must match the data, while the C++ field names can change freely. Key has no mapping
 * here because it is set through SetKey.
 */
#include "game/config/season/StaticSeasons.h"

namespace Zemlo {

TYPE(StaticSeasonBackground, Bridge) {
  Member("s", &StaticSeasonBackground::MainBackground);
  Member("r", &StaticSeasonBackground::PreviewBannerBg);
  Member("h", &StaticSeasonBackground::HomeBg);
  Member("bl", &StaticSeasonBackground::BattleLocation);
  Member("bp", &StaticSeasonBackground::BattlePreviewLocation);
  Member("pbg", &StaticSeasonBackground::SeasonStartPopupBg);
  Member("pt", &StaticSeasonBackground::SeasonStartPopupCustomTitle);
  Member("sp", &StaticSeasonBackground::SeasonPassBackground);
  Member("c1", &StaticSeasonBackground::CompetitionsScreenBackground);
  Member("c2", &StaticSeasonBackground::CompetitionsLeagueBanner);
}

TYPE(StaticSeason, Bridge) {
  Member("n", &StaticSeason::Name);
  Member("nt", &StaticSeason::NameTag);
  Member("no", &StaticSeason::No);
  // A nested object, read with the StaticSeasonBackground mapping above.
  Member("bg", &StaticSeason::Background);
  Member("g_tr", &StaticSeason::GuildTrophyAssetId);
  Member("p_tr", &StaticSeason::PlayerTrophyAssetId);
  Member("c_key", &StaticSeason::ChestKeyIcon);
  Member("sc", &StaticSeason::SeasonCalendarType);
}

}  // namespace Zemlo
