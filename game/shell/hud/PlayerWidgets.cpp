/*
 * Ties scene objects to the player's live data. The views built on RefreshedOn rebuild their
 * content in Refresh and cache nothing, while the avatar is set up on enabling and the profile is
 * opened by a click. GoalsCountLabel works differently: a bound property tells it whose goals to
 * show, which may be another player's. For a guild member's row it also remembers the id, so that
 * later guild events can update the count.
 */
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerHandler.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Setup.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/contracts/configs/HeroPanelConfig.h"
#include "game/shell/contracts/services/ITutorialManager.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/settings/PlayerExtensions.h"
#include "game/shell/utils/TextSetterExtensions.h"

// Views of the logged-in player for any screen.

namespace Zemlo {

// Counts down to the next energy point and to full energy. Hidden while energy is full.
class EnergyTimer : public RefreshedOn<Component, Player> {
  friend struct EnergyTimerType;

  // In seconds: energy that will be full within this time already counts as full.
  static constexpr std::int64_t MarginOfError = 1;
  static constexpr std::int64_t SecondsInMonth = 30 * TimeFormatter::SECONDS_PER_DAY;

  void Refresh() override;
  void Hide();

  Ref<TextSetter> _lastRenew;
  Ref<GenericTimerBehaviour> _timerToMax;
  Ref<GenericTimerBehaviour> _timerToNext;
};

TYPE(EnergyTimer, Component) {
  Field("_lastRenew", &EnergyTimer::_lastRenew).Optional();
  Field("_timerToMax", &EnergyTimer::_timerToMax).Optional();
  Field("_timerToNext", &EnergyTimer::_timerToNext);
}

void EnergyTimer::Refresh() {
  const auto& player = Live().Player;
  const auto* energy = FindService<PlayerHandler>();
  // Without a player or the handler there are no times to show, so the views stay as they are.
  if (!player || energy == nullptr) return;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  const std::int64_t full = energy->MaxEnergyTimestamp();
  const std::int64_t next = energy->NextEnergyTimestamp();
  // At time 1000, a full time of 1001 or earlier hides everything and 1002 does not. A next point
  // more than 30 days ahead is not counted down to either.
  if (now + MarginOfError >= full || now + SecondsInMonth < next) {
    Hide();
    return;
  }
  if (_lastRenew) {
    // Room for the eight characters of a time such as 12:34:56 and the terminating null. A longer
    // format needs a larger array, since strftime leaves the contents unspecified when the result
    // does not fit.
    std::array<char, 9> text{};
    const std::tm time = TimeUtils::TimestampToDateTime(player->EnergyLastRenewTimestamp.Value());
    std::strftime(text.data(), text.size(), "%H:%M:%S", &time);
    _lastRenew->SetText(std::string(text.data()));
    // Hide switches this object off, so it has to be switched on again here.
    _lastRenew->Host().SetActive(true);
  }
  if (_timerToMax) _timerToMax->SetTimer(GameServices::GetCurrentTimestamp, full);
  _timerToNext->SetTimer(GameServices::GetCurrentTimestamp, next);
}

void EnergyTimer::Hide() {
  if (_timerToMax) _timerToMax->StopAndHideTimer();
  _timerToNext->StopAndHideTimer();
  if (_lastRenew) _lastRenew->Host().SetActive(false);
}

class MyHeroName : public RefreshedOn<Component, Player> {
  friend struct MyHeroNameType;

  void Refresh() override {
    const auto& player = Live().Player;
    // Without a player the label is emptied, so it does not keep an earlier name.
    if (_heroName) _heroName->SetText(player ? player->Name.Value() : "");
  }

  Ref<Label> _heroName;
};

TYPE(MyHeroName, Component) {
  Field("_heroName", &MyHeroName::_heroName).Optional();
}

class MyUserAvatar : public Component {
  friend struct MyUserAvatarType;

  void OnEnable() override {
    // The id is read at each enabling, so after another login the avatar is right once the object
    // is enabled again.
    _avatar->Setup(UserAvatarConfig(MyPlayerId(), _showLevel, _showOnline, _showCountryFlag, _checkDivisionLevelCap));
  }

  Ref<UserAvatar> _avatar;
  bool _showLevel = false;
  bool _showOnline = false;
  bool _showCountryFlag = true;
  bool _checkDivisionLevelCap = false;
};

TYPE(MyUserAvatar, Component) {
  Field("_avatar", &MyUserAvatar::_avatar);
  Field("_showLevel", &MyUserAvatar::_showLevel);
  Field("_showOnline", &MyUserAvatar::_showOnline);
  Field("_showCountryFlag", &MyUserAvatar::_showCountryFlag);
  Field("_checkDivisionLevelCap", &MyUserAvatar::_checkDivisionLevelCap);
}

// Opens the player's own profile.
class SwitchToMyHeroPanel : public Component {
  friend struct SwitchToMyHeroPanelType;

  void SwitchPanel() { PanelsManager::Show(PanelType::Hero, std::make_shared<HeroPanelConfig>(MyPlayerId())); }
};

TYPE(SwitchToMyHeroPanel, Component) {
  Handler("SwitchPanel", &SwitchToMyHeroPanel::SwitchPanel);
}

// The amount of energy that the next renewal gives.
class EnergyGainAmount : public RefreshedOn<Component, TutorialStepChangedDataSet, TutorialStoppedEventData> {
  friend struct EnergyGainAmountType;

  static constexpr std::int32_t DefaultGain = 1;
  static constexpr std::int32_t DefaultTutorialGain = 5;

  // The pending energy training decides which of the two setup fields is read and which default
  // stands in for it. If the training is pending and no amount was sent, the label shows 5; if 3
  // was sent, it shows 3. The choice rests on IsSent and not on the value, so a sent 0 is shown as
  // 0.
  void Refresh() override {
    const auto* tutorials = FindService<ITutorialManager>();
    const bool isTraining = tutorials != nullptr && tutorials->IsEnergyTrainingPending();
    const Setup* setup = Live().Setup.get();
    const auto amount = isTraining ? &Setup::TutorialNextEnergyGainAmount : &Setup::NextEnergyGainAmount;
    const std::int32_t usual = isTraining ? DefaultTutorialGain : DefaultGain;
    _gainAmount->SetText(setup != nullptr && (setup->*amount).IsSent() ? (setup->*amount).Value() : usual);
  }

  Ref<TextSetter> _gainAmount;
};

TYPE(EnergyGainAmount, Component) {
  Field("_gainAmount", &EnergyGainAmount::_gainAmount);
}

// The number of goals that a player has scored.
class GoalsCountLabel : public ListeningTo<Collectable, Guilds> {
  friend struct GoalsCountLabelType;

  void OnEvent(Guilds& guilds) override {
    // A member who is no longer found leaves the last count in place.
    const auto member = guilds.FindGuildMember(_memberId);
    if (member) Show(PlayerExtensions::GoalsCount(*member));
  }

  void OnPropertyChanged(Ref<PropertyBase> property) {
    // The label can be bound again to someone else. Without this reset, a guild event could
    // overwrite the new count with that of the member shown before.
    _memberId = 0;
    if (const auto* hero = dynamic_cast<HeroIdProperty*>(property.Get())) Show(GoalsOf(hero->Value()));
    if (const auto* slot = dynamic_cast<GuildMemberSlotProperty*>(property.Get())) {
      const auto& config = slot->Value();
      if (config && config->GuildMember) _memberId = config->GuildMember->Id;
      // An empty slot is shown as 0, which also turns off the optional switch.
      Show(config && config->GuildMember ? PlayerExtensions::GoalsCount(*config->GuildMember) : 0);
    }
  }

  // The first source that knows the player wins: the logged-in player, then the loaded player
  // infos, then the guild's members. A player whom none of them knows counts as 0.
  static std::int32_t GoalsOf(std::int64_t playerId) {
    const Root& root = Live();
    if (root.Player && root.Player->GetId() == playerId) return PlayerExtensions::GoalsCount(*root.Player);
    if (const auto info = root.PlayersInfo ? root.PlayersInfo->GetPlayer(playerId) : nullptr) {
      return PlayerExtensions::GoalsCount(*info);
    }
    const auto member = root.Guilds ? root.Guilds->FindGuildMember(playerId) : nullptr;
    return member ? PlayerExtensions::GoalsCount(*member) : 0;
  }

  void Show(std::int32_t count) {
    _count->SetText(count);
    SetStateSafe(_enabled, count > 0);
  }

  Ref<TextSetter> _count;
  Ref<MultiSwitch> _enabled;

  std::int64_t _memberId = 0;  // 0 unless the label belongs to a member's row in a guild
};

TYPE(GoalsCountLabel, Collectable) {
  Field("_count", &GoalsCountLabel::_count);
  Field("_enabled", &GoalsCountLabel::_enabled).Optional();
  Handler("OnPropertyChanged", &GoalsCountLabel::OnPropertyChanged);
}

}  // namespace Zemlo
