/*
 * Binds the server's game rules to their wire keys and works out what each battle line is worth.
 * GetRegularLinesOrder takes its values from GetLinePoints, so a change to the fallbacks there
 * also changes which lines it returns.
 */
#include "game/model/session/Setup.h"

namespace Zemlo {

TYPE(Setup, Bridge) {
  Member("guildcostgems", &Setup::GuildCreateCostGems);
  Member("guildmembers", &Setup::GuildMembersCount);
  Member("linepoints", &Setup::LinePoints);
  Member("skirmishbon", &Setup::SkirmishBon);
  Member("assets_url", &Setup::AssetsUrl);
  Member("max_en", &Setup::EnergyLimit);
  Member("max_en_pass", &Setup::EnergyLimitPass);
  Member("rate_en", &Setup::EnergyRenewIntervalSeconds);
  Member("rate_en_pass", &Setup::EnergyRenewIntervalPassSeconds);
  Member("avatar_url", &Setup::AvatarUrl);
  Member("skir_en", &Setup::SkirmishEnergy);
  Member("ratepopup_en", &Setup::RatePopupEnergy);
  Member("chat_max_len", &Setup::ChatMaxLen);
  Member("lines_count", &Setup::LinesCount);
  Member("next_en", &Setup::NextEnergyGainAmount);
  Member("tutorial_en", &Setup::TutorialNextEnergyGainAmount);
  Member("div_prom", &Setup::DivisionPromotionSetup);
  Member("show_privacy_policy_prompt", &Setup::ShowPrivacyPolicyPrompt);
}

std::int32_t Setup::GetLinePoints(std::int32_t lineIndex) const {
  if (lineIndex < 0) return 1;
  // With no table at all, lines from 0 up give 0, unlike a line past the table's end, which gives
  // 1.
  if (!LinePoints) return 0;
  const auto& points = LinePoints->Value();
  return static_cast<std::size_t>(lineIndex) < points.size() ? points[static_cast<std::size_t>(lineIndex)] : 1;
}

std::vector<std::int32_t> Setup::GetRegularLinesOrder(std::int32_t pointsForLine) const {
  std::vector<std::int32_t> lines;
  // Counts down so that the last line comes first. With 4 lines and points [3,1], asking for 1
  // gives 3, 2, 1 and asking for 3 gives 0. A count of 0 gives an empty list.
  for (std::int32_t line = LinesCount.Value() - 1; line >= 0; --line) {
    if (GetLinePoints(line) == pointsForLine) lines.push_back(line);
  }
  return lines;
}

}  // namespace Zemlo
