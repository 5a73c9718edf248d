#include "game/guilds/academies/AcademiesLogic.h"

#include "framework/core/InputBlock.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/academies/AcademyRequests.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildRecruitment.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

constexpr std::size_t MaxAcademies = 2;

}  // namespace

bool AmIGuildMaster() {
  const Root& root = Live();
  return root.Player && root.Player->AmIGuildMaster(root.Guilds.get());
}

std::string GuildTitle(const Guild* guild) {
  return guild != nullptr ? guild->Name.Value() : "";
}

AcademiesLogic& AcademiesLogic::Instance() {
  static AcademiesLogic instance;
  return instance;
}

bool AcademiesLogic::CanAddAnyAcademy(std::int64_t guildId, std::string& failReason) const {
  failReason.clear();
  if (guildId < 1 || MyGuildId() != guildId || !AmIGuildMaster()) return false;
  if (GuildExtensions::GetPrimeGuild(FindGuild(guildId).get())) return false;
  if (GuildExtensions::GetAcademies(FindGuild(guildId).get(), true).size() < MaxAcademies) return true;
  failReason = "T_ACADEMIES_LIMIT_REACHED";
  return false;
}

bool AcademiesLogic::CanAddAcademy(std::int64_t guildId, std::int64_t academyGuildId, std::string& failReason) const {
  if (!CanAddAnyAcademy(guildId, failReason) || academyGuildId == guildId) return false;
  const auto refuse = [&](const char* reason) {
    failReason = reason;
    return false;
  };
  const auto mine = FindMyGuild();
  if (GuildExtensions::GetAcademyInvite(mine.get())) return refuse("T_FIRST_YOU_HAVE_TO_CANCEL_ACADEMY_INVITE");
  const auto other = FindGuild(academyGuildId);
  if (GuildExtensions::GetPrimeGuild(other.get())) return refuse("T_GUILD_HAS_ALREADY_PRIME_GUILD");
  if (!GuildExtensions::GetAcademies(other.get(), true).empty()) return refuse("T_GUILD_HAS_ALREADY_ACADEMIES");
  const Academies academies = GuildExtensions::GetAcademies(mine.get(), true);
  if (std::ranges::count(academies, academyGuildId, &Academy::GuildId) > 0) return refuse("T_GUILD_ALREADY_INVITED");
  if (GuildExtensions::HasAcademyInvite(other.get())) return refuse("T_GUILD_HAS_ALREADY_ACADEMY_INVITE");
  return true;
}

void AcademiesLogic::SendAcademyRequest(std::int64_t guildId) const {
  std::string failReason;
  if (CanAddAcademy(MyGuildId(), guildId, failReason)) {
    BlockInputUntil(SendRequest<AcademyRequestMessage>(guildId));
  } else if (!failReason.empty()) {
    ErrorNotifier::ShowAlert(failReason);
  }
}

void AcademiesLogic::Accept(Done onFinish) const {
  const auto answer = BlockInputUntil(SendRequest<ConfirmAcademyMessage>(1.f));
  answer.Then([this] { UpdateLastSeenAcademies(); });
  AttachCallback(answer, std::move(onFinish));
}

void AcademiesLogic::Reject(Done onFinish) const {
  AttachCallback(BlockInputUntil(SendRequest<ConfirmAcademyMessage>(0.f)), std::move(onFinish));
}

void AcademiesLogic::RemoveAcademy(std::int64_t guildId) const {
  BlockInputUntil(SendRequest<RemoveAcademyMessage>(guildId)).Then([this] { UpdateLastSeenAcademies(); });
}

bool AcademiesLogic::CanGiveUpAcademy() const {
  return AmIGuildMaster() && GuildExtensions::GetPrimeGuild(FindMyGuild().get());
}

void AcademiesLogic::GiveUpAcademy() const {
  if (!CanGiveUpAcademy()) return;
  const std::string name = GuildTitle(GuildExtensions::GetPrimeGuild(FindMyGuild().get()).get());
  const auto onAnswer = [this, name](bool isConfirmed) {
    if (!isConfirmed) return;
    UpdateLastSeenAcademies();
    const auto prime = GuildExtensions::GetPrimeGuild(FindMyGuild().get());
    BlockInputUntil(SendRequest<RemoveAcademyMessage>(prime ? prime->Id : 0)).Then([name] {
      if (!GuildExtensions::GetPrimeGuild(FindMyGuild().get())) {
        ErrorNotifier::ShowAlert("T_YOU_ARE_NO_LONGER_ACADEMY", PlayerText(name));
      }
    });
  };
  PanelsManager::Show(PanelType::Confirm,
                      std::make_shared<ConfirmPanelConfig>(onAnswer, "T_ARE_YOU_SURE_TO_GIVE_UP_ACADEMY",
                                                           std::vector<TextParameter>{PlayerText(name)}));
}

bool AcademiesLogic::ShouldDisplayAcademyTab(std::int64_t guildId) const {
  return !GuildExtensions::GetPrimeGuild(FindGuild(guildId).get());
}

Academies AcademiesLogic::GetAcademiesPreview(std::int64_t guildId) const {
  const auto mine = FindMyGuild();
  const bool isMine = mine && mine->Id == guildId;
  return GuildExtensions::GetAcademies(FindGuild(guildId).get(), /*includeRequests=*/isMine && AmIGuildMaster());
}

bool AcademiesLogic::DidISeeAcademyInvite() const {
  const auto inviting = GuildExtensions::GetAcademyInvite(FindMyGuild().get());
  return !inviting || GameServices::LocalData()->SeenAcademyInvite->Get() == inviting->Id;
}

void AcademiesLogic::UpdateLastSeenAcademies() const {
  LocalDataManager::Ids ids{MyGuildId()};
  for (const Academy& academy : GuildExtensions::GetAcademies(FindMyGuild().get(), false)) {
    ids.push_back(academy.GuildId);
  }
  GameServices::LocalData()->LastGuildAcademies->Set(ids);
}

void AcademiesLogic::AcademiesSearch(const std::string& name, const std::string& country, Finished onFinish) const {
  const Root& root = Live();
  if (root.GuildSearchResult) {
    root.GuildSearchResult->Clear();
    root.GuildSearchResult->ManualClear = true;
    Services::Core()->EventsHub->RiseAs(root.GuildSearchResult);
  }
  AttachCallback(SendRequest<AcademySearchMessage>(name, country), std::move(onFinish));
}

}  // namespace Zemlo
