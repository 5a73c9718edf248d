/*
 * Fills the popups that show what was won in a season, and collects the gifts when the player
 * claims them. Setup takes the gifts out of the config and draws everything from them; Claim
 * empties the popup's own pointers while it passes the gifts to CollectShownGift, then closes. The
 * result popups share one Setup, which leaves the winner, the trophy image and the text for an
 * unknown rank to virtual methods. The popup for uncollected rewards instead merges the contents
 * of many gifts into one list.
 */
#include "game/seasons/season/results/SeasonResultPopups.h"

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/config/season/StaticSeasons.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/seasons/season/SeasonData.h"
#include "game/seasons/season/results/SeasonGiftsOpener.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/items/RebuildRewards.h"

namespace Zemlo {

TYPE(SeasonResultPopup, HomePopup) {
  Field("_rank", &SeasonResultPopup::_rank);
  Field("_seasonNumber", &SeasonResultPopup::_seasonNumber);
  Field("_seasonName", &SeasonResultPopup::_seasonName);
  Field("_rewardSlots", &SeasonResultPopup::_rewardSlots).Optional().ListOf<ItemSpawner>();
  Field("_trophyImage", &SeasonResultPopup::_trophyImage).Optional();
  Handler("Claim", &SeasonResultPopup::Claim);
}
TYPE(SeasonGuildResultPopup, SeasonResultPopup) {
  Field("_guildBanner", &SeasonGuildResultPopup::_guildBanner).Optional();
  Field("_guildName", &SeasonGuildResultPopup::_guildName);
}
TYPE(SeasonIndividualResultPopup, SeasonResultPopup) {
  Field("_playerName", &SeasonIndividualResultPopup::_playerName).Optional();
  Field("_avatar", &SeasonIndividualResultPopup::_avatar).Optional();
}
TYPE(SeasonGuildRewardPanel, SeasonGuildResultPopup) {}
TYPE(SeasonGuildTrophyPanel, SeasonGuildResultPopup) {}
TYPE(SeasonGuildTrophyAndRewardsPanel, SeasonGuildResultPopup) {}
TYPE(SeasonIndividualRewardPanel, SeasonIndividualResultPopup) {}
TYPE(SeasonIndividualTrophyPanel, SeasonIndividualResultPopup) {}
TYPE(SeasonIndividualTrophyAndRewardsPanel, SeasonIndividualResultPopup) {}
TYPE(SeasonPassRewardsPopup, HomePopup) {
  Field("_label", &SeasonPassRewardsPopup::_label);
  Field("_description", &SeasonPassRewardsPopup::_description);
  Field("_rewards", &SeasonPassRewardsPopup::_rewards).ListOf<ItemSpawner>();
  Handler("Claim", &SeasonPassRewardsPopup::Claim);
}

// A config of another type leaves both gifts null. The popup then shows season 0, the text for an
// unknown rank, no rewards and no trophy.
void SeasonResultPopup::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  const auto* own = dynamic_cast<const Config*>(config.get());
  _rewards = own == nullptr ? nullptr : own->Rewards;
  _trophy = own == nullptr ? nullptr : own->Trophy;

  const std::int32_t seasonNo = Find(&Gift::SeasonNumber, 0), rank = Find(&Gift::Rank, 0);
  const auto season = FindSeason(seasonNo);
  _seasonNumber->SetText(seasonNo);
  ShowSeasonName(*_seasonName, season.get());
  _rank->SetText(rank > 0 ? std::to_string(rank) : UnknownRank());
  // The 0 needs the type of the member, since T is deduced from both arguments of Find.
  ShowWinner(Find(&Gift::GuildId, std::int64_t{0}));
  SetupRewards();
  SetupTrophy(season.get());
}

template <class T>
T SeasonResultPopup::Find(Primitive<T> Gift::* member, T otherwise) const {
  // The rewards are asked first and the trophy fills the gaps. If the rewards came without a rank
  // and the trophy has rank 3, the result is 3.
  for (const GiftPtr& gift : {_rewards, _trophy}) {
    if (gift && ((*gift).*member).IsSent()) return ((*gift).*member).Value();
  }
  return otherwise;
}

void SeasonResultPopup::SetupRewards() {
  // Rebuilds with an empty list if there is no rewards gift.
  if (_rewardSlots) RebuildRewards(*_rewardSlots, _rewards ? _rewards->GetRewards() : ItemConfigs());
}

void SeasonResultPopup::SetupTrophy(const StaticSeason* season) {
  if (!_trophyImage) return;
  _trophyImage->Host().SetActive(_trophy != nullptr);
  // A trophy whose season is not in the static data still loads, with asset id 0. The null test
  // also protects the call, which needs a season.
  if (_trophy) _trophyImage->LoadAssetAsync(season == nullptr ? 0 : GetTrophyAssetId(*season));
}

// The position is taken before anything is collected or closed, from the reward slots if the
// layout has them and otherwise from the popup. Exchanging the pointers for null makes a second
// tap collect nothing.
void SeasonResultPopup::Claim() {
  const Vector2 from = (_rewardSlots ? _rewardSlots->Host() : Host()).Rect().WorldPosition();
  CollectShownGift(std::exchange(_trophy, nullptr), from);
  CollectShownGift(std::exchange(_rewards, nullptr), from);
  ForceClose();
}

// The banner is set up from the id even if the guild is not found; only the name is then left
// empty.
void SeasonGuildResultPopup::ShowWinner(std::int64_t guildId) {
  const auto guild = FindGuild(guildId);
  if (_guildBanner) _guildBanner->Setup(guildId, /*showCap=*/true, /*joinEnabled=*/false);
  _guildName->SetText(guild ? guild->Name.Value() : "");
}

std::uint64_t SeasonGuildResultPopup::GetTrophyAssetId(const StaticSeason& season) const {
  return season.GuildTrophyAssetId;
}

// Ignores the guild, since the winner shown here is the player of this client.
void SeasonIndividualResultPopup::ShowWinner(std::int64_t /*guildId*/) {
  const auto& player = Live().Player;
  if (_playerName) _playerName->SetText(player ? player->Name.Value() : "");
  if (_avatar) _avatar->Setup(UserAvatarConfig(MyPlayerId(), /*showLevel=*/true, /*showOnline=*/false));
}

std::uint64_t SeasonIndividualResultPopup::GetTrophyAssetId(const StaticSeason& season) const {
  return season.PlayerTrophyAssetId;
}

void SeasonPassRewardsPopup::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  const auto* own = dynamic_cast<const Config*>(config.get());
  _gifts = own == nullptr ? std::vector<GiftPtr>() : own->Gifts;
  _label->SetText(own == nullptr ? "" : ClientStringsExt::Translate(own->LabelTag));
  _description->SetText(own == nullptr ? "" : ClientStringsExt::Translate(own->DescriptionTag));
  ItemConfigs all;
  // The gifts in the list must not be null, as they are used unchecked here.
  for (const GiftPtr& gift : _gifts) std::ranges::copy(gift->GetRewards(), std::back_inserter(all));
  RebuildRewards(*_rewards, JoinItemConfigs(all));
}

// Items for which IsSameAs holds are combined into one entry at the place of the first. Amounts
// are summed apart and appended last, so gems of 50 and 30 around an item give the item and then
// 80 gems. A sum of 0 adds no entry, and null entries are dropped.
ItemConfigs SeasonPassRewardsPopup::JoinItemConfigs(const ItemConfigs& items) {
  ItemConfigs joined;
  std::uint64_t gems = 0, energy = 0, xp = 0;
  for (const auto& item : items) {
    if (const auto* gem = dynamic_cast<const GemConfig*>(item.get())) {
      gems += gem->Amount;
    } else if (const auto* drink = dynamic_cast<const EnergyConfig*>(item.get())) {
      energy += drink->Amount;
    } else if (const auto* experience = dynamic_cast<const XpConfig*>(item.get())) {
      xp += experience->Amount;
    } else if (dynamic_cast<const ItemConfig*>(item.get()) != nullptr) {
      const auto same = std::ranges::find_if(joined, [&](const auto& other) { return other->IsSameAs(*item); });
      if (same == joined.end()) {
        joined.push_back(item);
      } else {
        *same = (*same)->CombineWith(*item);
      }
    }
  }
  if (gems > 0) joined.push_back(std::make_shared<GemConfig>(gems));
  if (energy > 0) joined.push_back(std::make_shared<EnergyConfig>(energy));
  if (xp > 0) joined.push_back(std::make_shared<XpConfig>(xp));
  return joined;
}

void SeasonPassRewardsPopup::Claim() {
  const Vector2 from = _rewards->Host().Rect().WorldPosition();
  // The list is emptied before the first request goes out, so a repeated tap finds no gifts.
  for (const GiftPtr& gift : std::exchange(_gifts, {})) CollectShownGift(gift, from);
  Close();
}

}  // namespace Zemlo
