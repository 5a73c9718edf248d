/*
 * Runs a bar of coloured fields whose moving cursor the player stops to win a bonus.
 * BonusBarPlayer shows the bar on request and returns a promise, while BonusBarBehaviour builds a
 * controller in Setup and ticks it from Update with a clock of its own. The chosen index comes
 * back from the controller through OnResult to the player's callback. It has to arrive before the
 * finish callback, which resolves the promise with whatever index is stored by then.
 */
#include "minigames/arithmetic_run/host/BonusBarBehaviour.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/math/Random.h"
#include "engine/space/SpaceWorld.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "game/battle/bonus_bar/BonusBarPaths.h"
#include "game/flow/GameServices.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/model/Gameplay.h"

namespace Zemlo::ArithmeticRun {

TYPE(ZirovBonusView, BonusView) {
  Field("Description", &ZirovBonusView::Description);
  Field("Bg", &ZirovBonusView::Bg);
}
TYPE(BonusSizeOnArc, BonusSize) {}
TYPE_AS(BonusDataType, BonusBarBehaviour::BonusData, void) {
  Field("Percentage", &BonusBarBehaviour::BonusData::Percentage);
  Field("Value", &BonusBarBehaviour::BonusData::Value);
  Field("Color", &BonusBarBehaviour::BonusData::Color);
}
TYPE(BonusBarBehaviour, Component) {
  Field("_selectedIndex", &BonusBarBehaviour::_selectedIndex);
  Field("_barView", &BonusBarBehaviour::_barView);
  Field("_fillTransform", &BonusBarBehaviour::_fillTransform);
  Field("_descriptionOffset", &BonusBarBehaviour::_descriptionOffset);
  Field("_animationTime", &BonusBarBehaviour::_animationTime);
  Field("_bouncing", &BonusBarBehaviour::_bouncing);
  Field("_bonuses", &BonusBarBehaviour::_bonuses);
  Field("_radialFillMin", &BonusBarBehaviour::_radialFillMin);
  Field("_radialFillMax", &BonusBarBehaviour::_radialFillMax);
}
TYPE(BonusBarPlayer, BonusBarResolver) {
  Field("_bar", &BonusBarPlayer::_bar);
}

struct BonusBarBehaviour::BarSettings : IFieldsBarSettings {
  std::vector<IFieldSetting> StaticFields() const override { return Fields; }
  std::vector<IFieldSetting> Fields;
};

// Without an ArcPositioner above it, the field stays where it is.
void BonusSizeOnArc::Setup(float min, float max) {
  const auto* arc = Host().GetComponentInParent<ArcPositioner>();
  if (arc != nullptr) Host().Rect().SetWorldPosition(arc->GetPosition((min + max) / 2));
}

// Built on the first call and then kept, so later changes to _bonuses have no effect. The bonuses
// must stay the same objects, because BonusBarPlayer finds the chosen one by its address.
const BonusBarBehaviour::BonusList& BonusBarBehaviour::Bonuses() {
  if (!_bonusList.empty()) return _bonusList;
  // The fields of a bouncing bar share only the first half of the range. Percentages of 50, 30 and
  // 20 give 0 to 0.25, 0.25 to 0.4 and 0.4 to 0.5 there, but 0 to 0.5, 0.5 to 0.8 and 0.8 to 1
  // without bouncing.
  const float length = _bouncing ? 200.f : 100.f;
  float sum = 0;
  for (const BonusData& bonus : _bonuses) {
    const float end = sum + bonus.Percentage;
    _bonusList.push_back(std::make_shared<BonusBarBonus>(sum / length, end / length, bonus.Value, bonus.Color));
    sum = end;
  }
  return _bonusList;
}

void BonusBarBehaviour::Setup(std::function<void()> onFinish,
                              std::function<void(const IBonusBarBonus&)> onResultIndexChanged) {
  _onFinish = std::move(onFinish);
  _onResultIndexChanged = std::move(onResultIndexChanged);

  // The server's clock would jump with each answer. Only the client judges the press.
  BonusBarController::Clock clock = [this] { return std::llround(_seconds * 1000); };
  auto start = std::make_shared<IBonusBarInitData>();
  // The clock counts milliseconds, so 1.5 seconds are 1500 there and 1,500,000,000 here. Both come
  // from _seconds, so start and current time can be compared.
  start->StartNanoSeconds = static_cast<std::uint64_t>(clock()) * 1'000'000;
  start->Start = Random::Shared().Float();

  auto settings = std::make_shared<BarSettings>();
  settings->AnimationTime = _animationTime;
  settings->Bouncing = _bouncing;
  // The fields keep the order of Bonuses(), because OnResult and SetupField use a field's index to
  // look up its bonus.
  for (const auto& bonus : Bonuses()) settings->Fields.push_back({bonus->Min(), bonus->Max()});

  _controller =
      std::make_shared<FieldsBonusBarController>(*_barView, std::move(start), std::move(settings), std::move(clock));
  // OnDisable ends this subscription and only Setup makes it, so a bar that was hidden needs a new
  // Setup before it reports a result again.
  _controller->OnResultIndexChanged.Subscribe(this, &BonusBarBehaviour::OnResult);
  _controller->Setup(_onFinish, [this](std::int32_t index, BonusView& view) { SetupField(index, view); });
}

void BonusBarBehaviour::Update() {
  // Time stands still while the world above the bar is disabled, though the controller goes on
  // ticking. A bar outside any SpaceWorld always runs.
  const auto* world = Host().GetComponentInParent<SpaceWorld>();
  if (world == nullptr || world->IsEnabled()) _seconds += Time::DeltaTime();
  if (_controller) _controller->Tick();
}

void BonusBarBehaviour::OnDisable() {
  if (_controller) _controller->OnResultIndexChanged.Unsubscribe(this, &BonusBarBehaviour::OnResult);
}

void BonusBarBehaviour::OnResult(const std::int32_t& index) {
  _selectedIndex = index;
  // An index without a bonus throws here, so the controller may report only indices of fields.
  if (_onResultIndexChanged) _onResultIndexChanged(*Bonuses().at(static_cast<std::size_t>(index)));
}

void BonusBarBehaviour::SetupField(std::int32_t index, BonusView& view) {
  // Views of another kind are left as they are.
  auto* field = dynamic_cast<ZirovBonusView*>(&view);
  if (field == nullptr) return;
  const IBonusBarBonus& bonus = *Bonuses().at(static_cast<std::size_t>(index));
  field->Description->SetText("+" + std::to_string(bonus.Value()));
  field->Bg->SetTint(bonus.Color());

  const Vector2 centre = _fillTransform->Rect().WorldPosition();
  const Vector2 way = field->Host().Rect().WorldPosition() - centre;
  const float distance = way.Length();
  // Moves the label from the centre towards its field. A way of (3, 4) has the length 5, so an
  // offset of 100 puts the label at (60, 80). A field exactly at the centre has no direction, and
  // the check avoids a division by zero.
  field->Description->Host().Rect().SetLocalPosition(distance > 0 ? way * (_descriptionOffset / distance) : Vector2{});
  // The fill reaches from the bar's start to this field's end. Doubling undoes the halved range of
  // a bouncing bar: a Max of 0.25 becomes 0.5, halfway between the two fill amounts, about 0.5
  // with the defaults.
  field->Bg->SetFillAmount(_radialFillMin + bonus.Max() * (_bouncing ? 2 : 1) * (_radialFillMax - _radialFillMin));
  field->Bg->Host().Rect().SetWorldPosition(centre);
  field->Host().SetSiblingIndex(0);  // each field covers the next one's beginning
}

// --- BonusBarPlayer

void BonusBarPlayer::OnEnable() {
  GameServices::Subscribe<LevelInitializedEventData>(this);
}

void BonusBarPlayer::OnEvent(LevelInitializedEventData& /*data*/) {
  // Hides a bar that is still open from before, so a new level begins without it.
  _bar->Host().SetActive(false);
}

Promise<std::int32_t> BonusBarPlayer::Resolve(std::shared_ptr<const IBonusBarData> /*bar*/) {
  const Promise<std::int32_t> chosen;
  // Shared by the two callbacks below, which run after this method has returned. It stays -1 if no
  // field is reported.
  const auto index = std::make_shared<std::int32_t>(-1);
  _bar->Host().SetActive(true);
  _bar->Setup(
      [chosen, index, bar = _bar] {
        // The bar may be destroyed before the cursor stops; the promise is resolved all the same.
        if (bar) bar->Host().SetActive(false);
        chosen.Resolve(*index);
      },
      [index, bar = _bar](const IBonusBarBonus& bonus) {
        const auto& bonuses = bar->Bonuses();
        // The callback gets only the bonus, so its index is found by comparing addresses with the
        // kept list.
        const auto found = std::ranges::find(bonuses, &bonus, &std::shared_ptr<const IBonusBarBonus>::get);
        *index = static_cast<std::int32_t>(found - bonuses.begin());
      });
  return chosen;
}

bool BonusBarPlayer::TryChooseNow() {
  if (!_bar->Host().IsActiveInHierarchy()) return false;
  // Raises the same event as the player's click, so the choice takes the usual way through the
  // controller and resolves the promise of Resolve.
  _bar->StopCursor();
  return true;
}

}  // namespace Zemlo::ArithmeticRun
