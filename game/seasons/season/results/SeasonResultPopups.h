/*
 * Declares the popups for season results and for rewards left uncollected, together with the
 * configs that carry their gifts. An opener builds a config, and the popup's Setup casts it back
 * to its own Config type and keeps shared pointers to the gifts until they are claimed. Guild and
 * individual results derive from one base and override only how the winner, the trophy and an
 * unknown rank are shown. The panel classes at the end of each branch give each popup a type of
 * its own.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/shell/panels/HomePopup.h"
#include "parts/core/gifts/Gifts.h"

namespace Engine {
class Label;
}
namespace Halvik {
class AssetImage;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class StaticSeason;
class UserAvatar;

namespace Abstracts {
class GuildBanner;
}

using GiftPtr = std::shared_ptr<Gift>;

// What a guild or a player has won in a season. Either gift may be null.
struct SeasonResultConfig : HomePopupConfig {
  SeasonResultConfig() = default;
  SeasonResultConfig(GiftPtr rewards, GiftPtr trophy, std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)), Rewards(std::move(rewards)), Trophy(std::move(trophy)) {}

  GiftPtr Rewards;
  GiftPtr Trophy;
};

// The base of the popups that show a result of a season. Their button collects its gifts.
class SeasonResultPopup : public HomePopup {
 public:
  using Config = SeasonResultConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;

 protected:
  // Called on each Setup, with 0 if neither gift names a guild.
  virtual void ShowWinner(std::int64_t guildId) = 0;
  // Called only if there is a trophy and its season was found.
  virtual std::uint64_t GetTrophyAssetId(const StaticSeason& season) const = 0;
  // The text used if no gift has a rank above 0.
  virtual std::string UnknownRank() const { return ""; }

 private:
  friend struct SeasonResultPopupType;

  // Returns the first value that was sent, looking at the rewards before the trophy.
  template <class T>
  T Find(Primitive<T> Gift::* member, T otherwise) const;
  void SetupRewards();
  void SetupTrophy(const StaticSeason* season);
  void Claim();

  Ref<TextSetter> _rank;
  Ref<TextSetter> _seasonNumber;
  Ref<TextSetter> _seasonName;
  // Null in a layout without rewards, as is the image below in one without a trophy.
  Ref<Slots> _rewardSlots;
  Ref<AssetImage> _trophyImage;

  // Both gifts become null once claimed.
  GiftPtr _rewards;
  GiftPtr _trophy;
};

// Takes the winner from the guild id in the gifts.
class SeasonGuildResultPopup : public SeasonResultPopup {
 protected:
  void ShowWinner(std::int64_t guildId) override;
  std::uint64_t GetTrophyAssetId(const StaticSeason& season) const override;

 private:
  friend struct SeasonGuildResultPopupType;

  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Label> _guildName;
};

// Takes the winner from the live data of the player, not from the gifts.
class SeasonIndividualResultPopup : public SeasonResultPopup {
 protected:
  void ShowWinner(std::int64_t guildId) override;
  std::uint64_t GetTrophyAssetId(const StaticSeason& season) const override;

 private:
  friend struct SeasonIndividualResultPopupType;

  Ref<Label> _playerName;
  Ref<UserAvatar> _avatar;
};

class SeasonGuildRewardPanel : public SeasonGuildResultPopup {};
class SeasonGuildTrophyPanel : public SeasonGuildResultPopup {};
class SeasonGuildTrophyAndRewardsPanel : public SeasonGuildResultPopup {
 protected:
  // A gift without a rank is shown as first place here, where the popups for a single gift leave
  // the rank empty.
  std::string UnknownRank() const override { return "1"; }
};

class SeasonIndividualRewardPanel : public SeasonIndividualResultPopup {};
class SeasonIndividualTrophyPanel : public SeasonIndividualResultPopup {};
class SeasonIndividualTrophyAndRewardsPanel : public SeasonIndividualResultPopup {
 protected:
  std::string UnknownRank() const override { return "1"; }
};

// Rewards that the player has not collected in time. They are collected together.
struct SeasonPassRewardsConfig : HomePopupConfig {
  SeasonPassRewardsConfig() = default;
  SeasonPassRewardsConfig(std::vector<GiftPtr> gifts, std::string labelTag, std::string descriptionTag,
                          std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)),
        Gifts(std::move(gifts)),
        LabelTag(std::move(labelTag)),
        DescriptionTag(std::move(descriptionTag)) {}

  std::vector<GiftPtr> Gifts;
  // Both tags are keys that Setup translates, not texts to show.
  std::string LabelTag;
  std::string DescriptionTag;
};

class SeasonPassRewardsPopup : public HomePopup {
 public:
  using Config = SeasonPassRewardsConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;

  // Returns the items one by one, followed by the sums of gems, energy and experience. Leaves out everything else.
  static ItemConfigs JoinItemConfigs(const ItemConfigs& items);

 private:
  friend struct SeasonPassRewardsPopupType;
  void Claim();

  Ref<Label> _label;
  Ref<Label> _description;
  Ref<Slots> _rewards;

  // Kept apart from the merged list on screen, because collecting needs each gift's id.
  std::vector<GiftPtr> _gifts;
};

}  // namespace Zemlo
