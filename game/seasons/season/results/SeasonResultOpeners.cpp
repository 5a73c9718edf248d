/*
 * Decides which gifts of a finished season are offered in a popup on the home screen, and collects
 * them once shown. OpenPopup asks the TryOpen of the concrete opener, which picks gifts from the
 * inventory and hands them to Offer; that queues the panel and remembers the gift ids in the
 * opener until it is enabled again. Collecting is separate: the popups call CollectShownGift,
 * which sends the request and releases the held rewards when the answer comes. A console command
 * shows the result popups without going through the openers.
 */
#include "engine/base/Command.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/model/session/Tutorial.h"
#include "game/seasons/season/results/SeasonGiftsOpener.h"
#include "game/seasons/season/results/SeasonResultPopups.h"
#include "game/shell/contracts/HeldRewards.h"

namespace Zemlo {

TYPE(SeasonGiftsOpener, HomePopupOpener) {}

void SeasonGiftsOpener::OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) {
  // During a tutorial TryOpen is not even called, so no gift is marked as offered and it can still
  // come up later. The caller gets its answer through onOpen in either case.
  onOpen(!IsAnyTutorialActive() && TryOpen(*GameServices::Game()->GiftsInventory, std::move(onClose)));
}

// Null is accepted so that a popup can pass both of its gifts without testing them. The position
// is captured by value because the answer may come after the caller has closed.
void CollectShownGift(const std::shared_ptr<Gift>& gift, Vector2 from) {
  if (!gift) return;
  GameServices::Game()->GuildActions->CollectGift(gift->Id,
                                                  [from](ServerAnswer answer) { HeldRewards(answer).Release(from); });
}

namespace {

// For a popup that shows the newest gift of one group, or of two.
template <PanelType Panel, GiftGroup Rewards, GiftGroup Trophy>
class SeasonResultOpener : public SeasonGiftsOpener {
 protected:
  // With rewards of season 7 and a trophy of season 8, the rewards are dropped and the trophy is
  // offered alone. If both are of season 8, one popup shows them together. If neither is there,
  // Offer counts the nulls as offered and opens nothing.
  bool TryOpen(const GiftsInventory& gifts, std::function<void()> onClose) override {
    GiftPtr rewards = gifts.GetFirstGiftOrDefault(Rewards), trophy = gifts.GetFirstGiftOrDefault(Trophy);
    // Of two seasons, the later one comes first.
    if (rewards && trophy && rewards->SeasonNumber.Value() != trophy->SeasonNumber.Value()) {
      (rewards->SeasonNumber.Value() < trophy->SeasonNumber.Value() ? rewards : trophy) = nullptr;
    }
    return Offer<SeasonResultConfig>(Panel, {rewards, trophy}, rewards, trophy, std::move(onClose));
  }
};

}  // namespace

// This opener and the five below differ only in their panel and gift groups, so a change to the
// TryOpen above reaches all six.
class SeasonGuildRewardPopupOpener
    : public SeasonResultOpener<PanelType::SeasonGuildReward, GiftGroup::League, GiftGroup::None> {};
class SeasonGuildTrophyPopupOpener
    : public SeasonResultOpener<PanelType::SeasonGuildTrophy, GiftGroup::None, GiftGroup::GTrophy> {};
class SeasonGuildTrophyAndRewardsPopupOpener
    : public SeasonResultOpener<PanelType::SeasonGuildTrophyAndRewards, GiftGroup::League, GiftGroup::GTrophy> {};
class SeasonIndividualRewardPopupOpener
    : public SeasonResultOpener<PanelType::SeasonIndividualReward, GiftGroup::SeasonRank, GiftGroup::None> {};
class SeasonIndividualTrophyPopupOpener
    : public SeasonResultOpener<PanelType::SeasonIndividualTrophy, GiftGroup::None, GiftGroup::PTrophy> {};
class SeasonIndividualTrophyAndRewardsPopupOpener
    : public SeasonResultOpener<PanelType::SeasonIndividualTrophyAndRewards, GiftGroup::SeasonRank,
                                GiftGroup::PTrophy> {};

class SeasonBattlesRewardsPopupOpener : public SeasonGiftsOpener {
 protected:
  bool TryOpen(const GiftsInventory& gifts, std::function<void()> onClose) override {
    const auto rewards = gifts.GetGifts(GiftGroup::AClaimedBattle);
    // The list goes in twice, first for the test of what was offered and then into the config. If
    // gifts 11 and 12 were offered and 13 is new, the popup shows all three again. An empty list
    // opens nothing.
    return Offer<SeasonPassRewardsConfig>(PanelType::SeasonRewardsPopup, rewards, rewards, "T_BATTLE_REWARDS",
                                          "T_BATTLE_REWARDS_DESCRIPTION", std::move(onClose));
  }
};

class SeasonPassRewardsPopupOpener : public SeasonGiftsOpener {
 protected:
  bool TryOpen(const GiftsInventory& gifts, std::function<void()> onClose) override {
    const auto rewards = gifts.GetGifts(GiftGroup::AClaimedSPass);
    return Offer<SeasonPassRewardsConfig>(PanelType::SeasonRewardsPopup, rewards, rewards, "T_SEASON_REWARDS",
                                          "T_SEASON_REWARDS_DESCRIPTION", std::move(onClose));
  }
};

namespace {

// Also reaches the popups that show the reward or the trophy on its own.
std::string ShowSeasonResult(const std::string& panel) {
  const Gameplay* game = GameServices::Game();
  if (game == nullptr || !game->GiftsInventory) return "log in first";
  // Picks the gifts by the words in the panel's name. "SeasonGuildTrophyAndRewards" contains both
  // words and "Guild", so it gets the League and the GTrophy gift; "SeasonIndividualTrophy" gets
  // only the PTrophy gift and null for the rewards.
  const auto find = [&](std::string_view word, GiftGroup ofGuild, GiftGroup ofPlayer) {
    const bool isGuild = panel.find("Guild") != std::string::npos;
    return panel.find(word) == std::string::npos
               ? nullptr
               : game->GiftsInventory->GetFirstGiftOrDefault(isGuild ? ofGuild : ofPlayer);
  };
  // Unlike the openers, this neither compares the seasons of the two gifts nor marks them as
  // offered.
  const auto config =
      std::make_shared<SeasonResultConfig>(find("Reward", GiftGroup::League, GiftGroup::SeasonRank),
                                           find("Trophy", GiftGroup::GTrophy, GiftGroup::PTrophy), nullptr);
  return PanelsManager::Show(panel, config) ? "" : "the panel was not shown; see the log";
}

}  // namespace

COMMANDS("season.") {
  Command("result", &ShowSeasonResult, "shows a popup with the season's result that waits to be collected",
          {Arg("panel").Default("SeasonGuildReward")});
}

TYPE(SeasonGuildRewardPopupOpener, SeasonGiftsOpener) {}
TYPE(SeasonGuildTrophyPopupOpener, SeasonGiftsOpener) {}
TYPE(SeasonGuildTrophyAndRewardsPopupOpener, SeasonGiftsOpener) {}
TYPE(SeasonIndividualRewardPopupOpener, SeasonGiftsOpener) {}
TYPE(SeasonIndividualTrophyPopupOpener, SeasonGiftsOpener) {}
TYPE(SeasonIndividualTrophyAndRewardsPopupOpener, SeasonGiftsOpener) {}
TYPE(SeasonBattlesRewardsPopupOpener, SeasonGiftsOpener) {}
TYPE(SeasonPassRewardsPopupOpener, SeasonGiftsOpener) {}

}  // namespace Zemlo
