/*
 * Decides for each request whether the game is open, using one AvailabilityState that the whole
 * world shares. Commands write the versions and the maintenance window; RefuseIfUnavailable turns
 * requests away by them, and AddAvailabilityNotices puts the same reason into answers. The tick
 * tells online players once when maintenance begins. No step closes or reopens the game: that
 * follows from comparing the clock with the window.
 */
#include <algorithm>
#include <charconv>

#include "server/base/Text.h"
#include "server/features/accounts/Accounts.h"
#include "server/game/Game.h"

// Which clients may play, and when: client versions, scheduled maintenance and the privacy prompt.

namespace Server {

namespace {

constexpr Int DefaultMaintenanceSeconds = 600;

struct AvailabilityState {
  std::string LatestVersion;    // if empty, every client counts as up to date
  std::string RequiredVersion;  // if empty, every client may play
  Int MaintenanceStart = 0, MaintenanceEnd = 0;
  bool IsMaintenanceReported = false;  // the online players have been told that it began
  bool ShowsPrivacyPrompt = true;

  SAVED_FIELDS(AvailabilityState, LatestVersion, RequiredVersion, MaintenanceStart, MaintenanceEnd,
               IsMaintenanceReported, ShowsPrivacyPrompt)
};

const AvailabilityState& Availability(const Game& game) {
  return game.World.State<AvailabilityState>();
}

// Returns an empty list unless the text is two to four numbers separated by dots.
std::vector<Int> VersionNumbers(const std::string& text) {
  std::vector<Int> numbers;
  for (const std::string& part : Split(text, '.')) {
    const char* end = part.data() + part.size();
    // from_chars accepts a leading minus and stops at the first character it cannot use, so both
    // are checked: "1.-2" and "1.2x" give an empty list, as do an empty part and a number too
    // large for Int.
    const auto [stop, error] = std::from_chars(part.data(), end, numbers.emplace_back());
    if (error != std::errc() || stop != end || numbers.back() < 0) return {};
  }
  return numbers.size() >= 2 && numbers.size() <= 4 ? numbers : std::vector<Int>();
}

bool IsClientOutdated(const Game& game, const Request& request) {
  const std::string& required = Availability(game).RequiredVersion;
  if (required.empty() || !request.Has("version")) return false;
  try {
    // Lists compare number by number, so 1.9 is older than 1.10, which a comparison of texts would
    // get wrong, and 1.2 is older than 1.2.0, because it is a prefix of it. A version that cannot
    // be read becomes an empty list, older than any valid one.
    return VersionNumbers(request.Text("version")) < VersionNumbers(required);
  } catch (const Refusal&) {
    return true;  // the version is not even a text
  }
}

Int ScheduledMaintenanceLeft(const Game& game) {
  const auto& state = Availability(game);
  // Gives 0 both before the window and after it. For a window from 1000 to 1600 the result is 0 at
  // 999, 600 at 1000, 1 at 1599 and 0 at 1600.
  return game.Now() < state.MaintenanceStart ? 0 : std::max<Int>(0, state.MaintenanceEnd - game.Now());
}

// The status requests are always answered, because their answers carry the reason why the game is closed.
void RefuseIfUnavailable(AnonymousCall& call) {
  const std::string& task = call.Request.Task();
  if (task == "unlogged/getpreconfig" || task == "unlogged/checkmaintenance" || task == "unlogged/nop") return;
  // Maintenance is checked before the version, as in AddAvailabilityNotices, so an outdated client
  // is told to update only once the game is open again.
  if (ScheduledMaintenanceLeft(call.Game) > 0) throw Refusal("{{T_MAINTENANCE}}");
  if (IsClientOutdated(call.Game, call.Request)) throw Refusal("{{T_UPDATE_REQUIRED}}");
}

void AddAvailabilityNotices(const Game& game, const Request& request, Json& answer) {
  if (const Int left = ScheduledMaintenanceLeft(game)) {
    answer["maintenance_on"] = left;
  } else if (IsClientOutdated(game, request)) {
    answer["version_required"] = Availability(game).RequiredVersion;
  }
}

void GetPreconfig(AnonymousCall& call) {
  call.Answer["setup"] = {{"show_privacy_policy_prompt", Availability(call.Game).ShowsPrivacyPrompt},
                          {"assets_url", call.Game.Address + "/assets"}};
  call.Answer["setup"].update(AccountSwitches());
  call.Answer["staticdata_ts"] = call.Game.StaticData.Timestamp();
}

void GetLatestVersion(AnonymousCall& call) {
  const std::string& latest = Availability(call.Game).LatestVersion;
  // With no latest version set, the client gets its own version back and so finds nothing newer.
  call.Answer["version_latest"] = latest.empty() ? call.Request.Text("version", "1.0.0") : latest;
}

void AnnounceMaintenanceAtLogin(Call& call) {
  const Int start = Availability(call.Game).MaintenanceStart;
  if (start > call.Game.Now()) call.Answer["maintenance_upcomming"] = start;
}

void ReportMaintenanceStart(Game& game) {
  const Int left = ScheduledMaintenanceLeft(game);
  if (left == 0 || Availability(game).IsMaintenanceReported) return;
  game.World.State<AvailabilityState>().IsMaintenanceReported = true;
  game.Push(game.OnlinePlayers(), {{"maintenance_on", left}});
}

std::string VersionArgument(const CommandArguments& arguments) {
  // No argument gives an empty text, which lifts the requirement or withdraws the offer.
  if (arguments.Words.empty()) return {};
  if (VersionNumbers(arguments.Words[0]).empty()) throw Refusal("A version looks like 1.2.3");
  return arguments.Words[0];
}

void LatestVersionCommand(Call& call, const CommandArguments& arguments) {
  call.Game.World.State<AvailabilityState>().LatestVersion = VersionArgument(arguments);
}

void RequireVersionCommand(Call& call, const CommandArguments& arguments) {
  call.Game.World.State<AvailabilityState>().RequiredVersion = VersionArgument(arguments);
}

void MaintenanceCommand(Call& call, const CommandArguments& arguments) {
  const Int delay = arguments.Number(0), duration = arguments.Number(1, DefaultMaintenanceSeconds);
  if (delay < 0 || duration < 1) throw Refusal("Maintenance needs a start that is not in the past and a duration");
  auto& state = call.Game.World.State<AvailabilityState>();
  // The new window replaces the earlier one, so a delay of 0 and a duration of 1 end a running
  // maintenance after one second.
  state.MaintenanceStart = call.Game.Now() + delay;
  state.MaintenanceEnd = state.MaintenanceStart + duration;
  // Without this, the start of a second maintenance would not be reported.
  state.IsMaintenanceReported = false;
  // With no delay the next tick reports the start itself, so the notice of a coming maintenance is
  // left out.
  if (delay > 0) call.Game.Push(call.Game.OnlinePlayers(), {{"maintenance_upcomming", state.MaintenanceStart}});
}

void PrivacyPromptCommand(Call& call, const CommandArguments& arguments) {
  call.Game.World.State<AvailabilityState>().ShowsPrivacyPrompt = arguments.Number(0, 1) != 0;
}

const FeatureRegistration AvailabilityFeature(
    {.Name = "availability",
     .AnonymousTasks = {{"getpreconfig", GetPreconfig},
                        {"checkmaintenance", Acknowledge},
                        {"getlatestclientversion", GetLatestVersion}},
     .Commands = {{"latestversion", "Offers this version as an update, or none", {"[version]"}, LatestVersionCommand},
                  {"requireversion", "Locks older clients out, or none", {"[version]"}, RequireVersionCommand},
                  {"maintenance", "Closes the game after a delay", {"[delay]", "[seconds]"}, MaintenanceCommand},
                  {"privacyprompt", "Whether new devices see the privacy prompt", {"0|1"}, PrivacyPromptCommand}},
     .BeforeAnyRequest = RefuseIfUnavailable,
     .AddNotices = AddAvailabilityNotices,
     .OnLogin = AnnounceMaintenanceAtLogin,
     .OnTick = ReportMaintenanceStart});

}  // namespace

}  // namespace Server
