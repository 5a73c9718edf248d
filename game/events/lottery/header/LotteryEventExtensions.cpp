/*
 * Provides the extensions that a LotteryEventBehaviour can list to show parts of an event. Its
 * Setup calls theirs with the same event data, and each copies its part into the widgets it refers
 * to. They keep no event data themselves, so a new Setup is what brings changed data to the
 * screen. Only the progress extension reads the player's data, and none here uses the season
 * event.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "game/config/rewards/ItemConfigUtils.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/events/lottery/header/LotteryEventBehaviour.h"
#include "game/events/lottery/header/LotteryRewards.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/shell/items/RebuildRewards.h"

namespace Zemlo {

// Loads the event's pictures. Each image is optional, so a screen sets only those it has, and an
// image without a reference is not requested.
class LotteryEventBehaviourAssetsExtension : public LotteryEventBehaviourExtension {
  friend struct LotteryEventBehaviourAssetsExtensionType;

  void Setup(const StaticLotteryEvent& event, const PlayerLotteryEvent&, const SeasonLotteryEvent*) override {
    if (_mainBackground) _mainBackground->LoadAssetAsync(event.MainBackgroundAssetId);
    if (_finishedBackground) _finishedBackground->LoadAssetAsync(event.FinishedBackgroundAssetId);
    if (_homeIcon) _homeIcon->LoadAssetAsync(event.HomeIconAssetId);
    if (_eventScore) _eventScore->LoadAssetAsync(event.EventScoreAssetId);
  }

  Ref<AssetImage> _mainBackground;
  Ref<AssetImage> _finishedBackground;
  Ref<AssetImage> _homeIcon;
  Ref<AssetImage> _eventScore;
};

TYPE(LotteryEventBehaviourAssetsExtension, LotteryEventBehaviourExtension) {
  Field("_mainBackground", &LotteryEventBehaviourAssetsExtension::_mainBackground).Optional();
  Field("_finishedBackground", &LotteryEventBehaviourAssetsExtension::_finishedBackground).Optional();
  Field("_homeIcon", &LotteryEventBehaviourAssetsExtension::_homeIcon).Optional();
  Field("_eventScore", &LotteryEventBehaviourAssetsExtension::_eventScore).Optional();
}

class LotteryEventBehaviourNameExtension : public LotteryEventBehaviourExtension {
  friend struct LotteryEventBehaviourNameExtensionType;

  void Setup(const StaticLotteryEvent& event, const PlayerLotteryEvent&, const SeasonLotteryEvent*) override {
    // An event without a sent name leaves the previous text in place. The tag is a key for
    // Translate, not the text to show.
    if (event.NameTag.IsSent()) _name->SetText(ClientStringsExt::Translate(event.NameTag.Value()));
  }

  Ref<TextSetter> _name;
};

TYPE(LotteryEventBehaviourNameExtension, LotteryEventBehaviourExtension) {
  Field("_name", &LotteryEventBehaviourNameExtension::_name);
}

// The completed stages. An unlimited event has no last one, so it shows only their number.
class LotteryEventBehaviourProgressExtension : public LotteryEventBehaviourExtension {
  friend struct LotteryEventBehaviourProgressExtensionType;

  void Setup(const StaticLotteryEvent& event, const PlayerLotteryEvent& player, const SeasonLotteryEvent*) override {
    const std::int32_t completed = player.StagesCompleted();
    // The two kinds of event write to different widgets. The bar and the text with a maximum are
    // left untouched for an unlimited event, and the plain number for a limited one, so old values
    // remain in them.
    if (event.IsUnlimited) {
      if (_stagesCompleted) _stagesCompleted->SetText(completed);
      return;
    }
    const std::int32_t stages = event.StagesCount();
    // An event without stages counts as full, which also avoids a division by zero. The casts keep
    // the fraction: 3 of 4 stages give 0.75, where whole numbers would give 0.
    if (_progressBar)
      _progressBar->SetValue(stages == 0 ? 1 : static_cast<float>(completed) / static_cast<float>(stages));
    if (_stagesCompletedWithMax) _stagesCompletedWithMax->SetText(completed, stages);
  }

  Ref<ProgressBarBase> _progressBar;
  Ref<TextSetter> _stagesCompletedWithMax;
  Ref<TextSetter> _stagesCompleted;
};

TYPE(LotteryEventBehaviourProgressExtension, LotteryEventBehaviourExtension) {
  Field("_progressBar", &LotteryEventBehaviourProgressExtension::_progressBar).Optional();
  Field("_stagesCompletedWithMax", &LotteryEventBehaviourProgressExtension::_stagesCompletedWithMax).Optional();
  Field("_stagesCompleted", &LotteryEventBehaviourProgressExtension::_stagesCompleted).Optional();
}

// Passes on the event's RandomChestSelection flag, so that the objects tied to the switch can
// differ between the two kinds of event.
class LotteryEventBehaviourRandomChestSelectionExtension : public LotteryEventBehaviourExtension {
  friend struct LotteryEventBehaviourRandomChestSelectionExtensionType;

  void Setup(const StaticLotteryEvent& event, const PlayerLotteryEvent&, const SeasonLotteryEvent*) override {
    _randomChestSelection = event.RandomChestSelection;
  }

  BoolMultiSwitchProperty _randomChestSelection;
};

TYPE(LotteryEventBehaviourRandomChestSelectionExtension, LotteryEventBehaviourExtension) {
  Field("_randomChestSelection", &LotteryEventBehaviourRandomChestSelectionExtension::_randomChestSelection);
}

// Shows rewards in up to three ways: those of the last stage, those of all stages together, and
// what the event's chest can contain. Each view is optional and is filled independently of the
// others.
class LotteryEventBehaviourRewardsExtension : public LotteryEventBehaviourExtension {
  friend struct LotteryEventBehaviourRewardsExtensionType;

  void Setup(const StaticLotteryEvent& event, const PlayerLotteryEvent&, const SeasonLotteryEvent*) override {
    // Stages are numbered from 1, so the count is also the number of the last stage. If there is
    // no such stage, the tooltip gets an empty list and says that nothing was found.
    const auto last = event.GetStage(event.StagesCount());
    if (_finalStageRewards)
      _finalStageRewards->Setup(UnwrapLotteryEventPoints(last ? last->GetRewards() : Configs(), &event));
    if (_allStagesRewards) RebuildRewards(*_allStagesRewards, AllRewards(event));
    // This view takes the whole event, because it looks up the chest itself and lets the player
    // turn the stages.
    if (_possibleRewards) _possibleRewards->Setup(event);
  }

  // Collects the rewards of stages 1 to StagesCount and skips a stage that is not found. The
  // combining runs once over the full list, so that it sees items from different stages together;
  // event points are unwrapped after that.
  static Configs AllRewards(const StaticLotteryEvent& event) {
    Configs all;
    for (std::int32_t stageNo = 1; stageNo <= event.StagesCount(); ++stageNo) {
      const auto stage = event.GetStage(stageNo);
      // The list has a name because the insert below needs begin and end of the same container.
      // Two separate calls of GetRewards could return two different lists.
      const Configs rewards = stage ? stage->GetRewards() : Configs();
      all.insert(all.end(), rewards.begin(), rewards.end());
    }
    return UnwrapLotteryEventPoints(ItemConfigUtils::CombineItems(all), &event);
  }

  Ref<Slots> _allStagesRewards;
  Ref<LotteryRewardsTooltip> _finalStageRewards;
  Ref<LotteryEventPossibleChestRewards> _possibleRewards;
};

TYPE(LotteryEventBehaviourRewardsExtension, LotteryEventBehaviourExtension) {
  Field("_allStagesRewards", &LotteryEventBehaviourRewardsExtension::_allStagesRewards)
      .Optional()
      .ListOf<ItemSpawner>();
  Field("_finalStageRewards", &LotteryEventBehaviourRewardsExtension::_finalStageRewards).Optional();
  Field("_possibleRewards", &LotteryEventBehaviourRewardsExtension::_possibleRewards).Optional();
}

}  // namespace Zemlo
