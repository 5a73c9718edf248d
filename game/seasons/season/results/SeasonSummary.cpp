/*
 * Shows the summary of a finished season, which arrives as a gift, and offers two ways to open it.
 * FindSummary picks the gift for both the home icon and the popup opener, and SeasonSummaryConfig
 * carries its id to the panel. The panel looks the gift up again by that id and publishes the id
 * through _giftId, from which the cards fetch their own numbers. Setting up the panel also stores
 * the current time, and the opener compares this with the gift's timestamp to tell a new summary
 * from a seen one.
 */
#include "game/seasons/season/results/SeasonSummary.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/home/main/IHomeIcon.h"
#include "game/model/session/Tutorial.h"
#include "game/seasons/season/results/SeasonResultPopups.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(SeasonSummaryPanel, HomePopup) {
  Field("_giftId", &SeasonSummaryPanel::_giftId);
  Field("_seasonNo", &SeasonSummaryPanel::_seasonNo);
  Field("_cardIndexSwitch", &SeasonSummaryPanel::_cardIndexSwitch);
  Handler("RefreshCardIndex", &SeasonSummaryPanel::RefreshCardIndex);
}
TYPE(SeasonSummaryCard, Collectable) {
  Field("_value", &SeasonSummaryCard::_value);
  Field("_percent", &SeasonSummaryCard::_percent);
  Field("_percentSwitch", &SeasonSummaryCard::_percentSwitch);
  Handler("OnPropertyChanged", &SeasonSummaryCard::OnPropertyChanged);
}

namespace {

GiftPtr FindGift(std::int64_t id) {
  return GetOrDefault(Live().Gifts, id);
}

GiftPtr FindSummary() {
  return GameServices::Game()->GiftsInventory->GetFirstGiftOrDefault(GiftGroup::SeasonWrapped);
}

}  // namespace

void SeasonSummaryPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  // A config of another type counts as gift id 0, and a gift that isn't found shows season number
  // 0.
  HomePopup::Setup(config, tabIndex);
  const auto* own = dynamic_cast<const Config*>(config.get());
  const std::int64_t id = own == nullptr ? 0 : own->GiftId;
  const GiftPtr gift = FindGift(id);
  // The id goes out before SortCards, because sorting reads the gift that the cards look up in
  // OnPropertyChanged.
  _giftId->SetValue(id);
  SortCards();
  _seasonNo->SetText(gift ? gift->SeasonNumber.Value() : 0);
  // Stored on setup, not on closing, so a summary opened from the home icon counts as seen for
  // SeasonSummaryPopupOpener, too.
  GameServices::LocalData()->SeasonSummaryGiftTs->Set(GameServices::GetCurrentTimestamp());
}

// The summary begins with what the player has achieved.
void SeasonSummaryPanel::SortCards() {
  auto cards = Host().GetComponentsInChildren<SeasonSummaryCard>(/*withInactive=*/true);
  // Cards with a value above 0 move to the front, and both groups keep their order: values of 0,
  // 5, 0, 3 become 5, 3, 0, 0.
  std::ranges::stable_partition(cards, &SeasonSummaryCard::IsAnythingAchieved);
  const auto count = static_cast<float>(cards.size());
  for (int index = 0; auto* card : cards) {
    // Gives the cards equal shares of the width. With four cards, the second one has left = 1 and
    // spans 0.25 to 0.5. Without cards the loop doesn't run, so nothing is divided by zero.
    const auto left = static_cast<float>(index);
    card->Host().SetSiblingIndex(index++);
    card->Host().Rect().SetAnchors({left / count, 0}, {(left + 1) / count, 1});
  }
}

void SeasonSummaryPanel::RefreshCardIndex(int index) {
  _cardIndexSwitch->SetState(index);
}

void SeasonSummaryCard::OnPropertyChanged(Ref<GiftIdProperty> property) {
  // Without a property the card looks for id 0. The gift has to be stored first, since Value and
  // Percent read from it.
  _gift = FindGift(property ? property->Value() : 0);
  _value->SetText(Value());
  _percent->SetText(Percent());
  // The switch is on for growth only; a percentage of zero or below turns it off.
  _percentSwitch->SetState(Percent() > 0);
}

float SeasonSummaryCard::Read(std::string_view member) const {
  // A card without a gift reads 0 as well, so SortCards puts it behind those with an achievement.
  return _gift ? _gift->GetExtensionData<float>(member) : 0;
}

// The card classes differ just in the two names they read from the gift's extension data. A new
// kind of card needs such a pair and its own TYPE entry.
class SeasonSummaryCardCards : public SeasonSummaryCard {
  float Value() const override { return Read("cardpoints"); }
  float Percent() const override { return Read("cardpoints_pct"); }
};
class SeasonSummaryCardGoals : public SeasonSummaryCard {
  float Value() const override { return Read("goals"); }
  float Percent() const override { return Read("goals_pct"); }
};
class SeasonSummaryCardLevels : public SeasonSummaryCard {
  float Value() const override { return Read("levels"); }
  float Percent() const override { return Read("levels_pct"); }
};
class SeasonSummaryCardTrophies : public SeasonSummaryCard {
  float Value() const override { return Read("trophies"); }
  float Percent() const override { return Read("trophies_pct"); }
};

TYPE(SeasonSummaryCardCards, SeasonSummaryCard) {}
TYPE(SeasonSummaryCardGoals, SeasonSummaryCard) {}
TYPE(SeasonSummaryCardLevels, SeasonSummaryCard) {}
TYPE(SeasonSummaryCardTrophies, SeasonSummaryCard) {}

// Opens the summary again for as long as the server keeps it.
class SeasonSummaryHomeIcon : public RefreshedOn<Component, Gifts>, public IHomeIcon {
 public:
  bool IsEnabled() const override { return FindSummary() != nullptr; }
  Event<bool>& OnEnabledChanged() override { return _onEnabledChanged; }

 private:
  friend struct SeasonSummaryHomeIconType;

  void Refresh() override {
    // Listeners are told on each refresh, even if the state is the same as before.
    _switch->SetState(IsEnabled());
    _onEnabledChanged.Invoke(IsEnabled());
  }
  void Open() {
    // Looked up again on opening, because the gift may have gone since the last refresh.
    if (const GiftPtr gift = FindSummary()) {
      PanelsManager::Show(PanelType::SeasonSummary, std::make_shared<SeasonSummaryConfig>(gift->Id));
    }
  }

  Ref<MultiSwitch> _switch;
  Event<bool> _onEnabledChanged;
};

TYPE(SeasonSummaryHomeIcon, Component) {
  Field("_switch", &SeasonSummaryHomeIcon::_switch);
  Handler("Open", &SeasonSummaryHomeIcon::Open);
}

// Shows each summary once.
class SeasonSummaryPopupOpener : public HomePopupOpener {
 public:
  // Calls onOpen on every path, with false during a tutorial, without a summary, for a seen one or
  // if the panel can't be enqueued.
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    const GiftPtr gift = IsAnyTutorialActive() ? nullptr : FindSummary();
    // For a gift of time 1000 and a panel last set up at 1200, 1200 < 1000 is false and the popup
    // stays away. A later gift of time 1500 opens it again. A null gift makes isNew false, which
    // also protects the use of gift->Id below.
    const bool isNew = gift && GameServices::LocalData()->SeasonSummaryGiftTs->Get() < gift->Timestamp;
    onOpen(isNew && PanelsManager::EnqueueHomePopup(
                        PanelType::SeasonSummary, std::make_shared<SeasonSummaryConfig>(gift->Id, std::move(onClose))));
  }
};

TYPE(SeasonSummaryPopupOpener, HomePopupOpener) {}

}  // namespace Zemlo
