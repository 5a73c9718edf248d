/*
 * Flies copies of a template from a chest to a place on the screen. ItemAnimator builds one tween
 * sequence per item, with two legs and a pause between them, and keeps a handle to each flight so
 * that disabling can stop it. LotteryEventItemAnimator is found as a scene service and chooses
 * among three such animators by the type of the reward. Its Setup has to supply the key id before
 * keys can be told from other items.
 */
#include "game/events/lottery/board/LotteryEventItemAnimator.h"

#include "framework/core/FindService.h"
#include "framework/ui/base/ResourceManager.h"
#include "game/events/lottery/keys/LotteryEventKeys.h"
#include "game/shell/items/ItemSpawner.h"

namespace Zemlo {

TYPE(ItemAnimator, Component) {
  Field("_itemTemplate", &ItemAnimator::_itemTemplate).With<ItemSpawner>();
  Event("_onFinished", &ItemAnimator::_onFinished);
  Field("_stopPosition", &ItemAnimator::_stopPosition);
  Field("_endPosition", &ItemAnimator::_endPosition);
  Field("_inDuration", &ItemAnimator::_inDuration);
  Field("_stopDuration", &ItemAnimator::_stopDuration);
  Field("_outDuration", &ItemAnimator::_outDuration);
  Field("_curve", &ItemAnimator::_curve);
  Field("_endScale", &ItemAnimator::_endScale);
}
TYPE(LotteryEventItemAnimator, Component) {
  Field("_gatheredItems", &LotteryEventItemAnimator::_gatheredItems);
  Field("_chestKeys", &LotteryEventItemAnimator::_chestKeys);
  Field("_rankingPoints", &LotteryEventItemAnimator::_rankingPoints);
}

Promise<> ItemAnimator::AnimateItem(const SceneObject& start, const std::shared_ptr<Config>& config) {
  SceneObject& view = ResourceManager::Instantiate(*_itemTemplate, &Host());
  const Ref<ItemSpawner> item = view.GetComponent<ItemSpawner>();
  view.SetActive(true);
  item->Setup(config);
  RectTransform& place = view.Rect();
  place.SetWorldPosition(start.Rect().WorldPosition());
  // Starts the copy at the width of the start object: a start 50 wide and a copy 100 wide give a
  // scale of 0.5, which the first leg brings to 1. The lower bound of 1 avoids a division by zero.
  place.SetScale(start.Rect().Width() / std::max(place.Width(), 1.f));

  const Promise<> arrived;
  // The tweens move local positions, so both targets are converted to the host's space. This
  // happens once, so a target that moves later does not redirect the flight.
  const Vector2 stop = Host().Rect().ToLocal(_stopPosition->Rect().WorldPosition());
  const Vector2 end = Host().Rect().ToLocal(_endPosition->Rect().WorldPosition());
  const TweenSequence flight = TweenSequence::Create(this);
  flight.Append(Tween::LocalPosition(view, stop, _inDuration).SetEase(_curve))
      .Join(Tween::Scale(view, {1, 1}, _inDuration).SetEase(_curve))
      .AppendInterval(_stopDuration)
      .Append(Tween::LocalPosition(view, end, _outDuration).SetEase(_curve))
      .Join(Tween::Scale(view, {_endScale, _endScale}, _outDuration).SetEase(_curve))
      .OnComplete([this, item, arrived] {
        // Removes the copy and its handle first, so that whoever waits for the arrival runs after
        // the cleanup.
        Finish(item);
        arrived.Resolve();
        _onFinished.Invoke();
      });
  _animations.push_back({item, flight});
  return arrived;
}

void ItemAnimator::Finish(const Ref<ItemSpawner>& item) {
  std::erase_if(_animations, [&](const AnimationHandle& one) { return one.Item == item; });
  if (!item) return;
  item->Host().SetActive(false);
  ResourceManager::Destroy(item->Host());
}

void ItemAnimator::OnDisable() {
  // Walks over a copy of the list, because Finish erases from _animations.
  for (const AnimationHandle& one : std::vector(_animations)) {
    one.Flight.Kill();
    Finish(one.Item);
  }
}

void LotteryEventItemAnimator::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<LotteryEventItemAnimator>(this);
}
void LotteryEventItemAnimator::OnDestroy() {
  // Another instance may have taken over the service, and that registration must stay.
  if (FindService<LotteryEventItemAnimator>() == this) Services::Core()->RemoveService<LotteryEventItemAnimator>();
}

Promise<> LotteryEventItemAnimator::AnimateItem(const SceneObject& start, const std::shared_ptr<Config>& rewardedItem) {
  if (dynamic_cast<const IconConfig*>(rewardedItem.get()) != nullptr) {
    return _rankingPoints->AnimateItem(start, rewardedItem);
  }
  const auto* item = dynamic_cast<const ItemConfig*>(rewardedItem.get());
  // An empty _keyId differs from every id, so before Setup keys fly to the gathered items as well.
  // With key id 7, item 7 goes to the key counter and item 8 to the gathered items.
  if (item == nullptr || item->Id != _keyId) return _gatheredItems->AnimateItem(start, rewardedItem);
  const Promise<> arrived = _chestKeys->AnimateItem(start, rewardedItem);
  arrived.Then(this, [this] { OnKeysAnimationFinished(); });
  return arrived;
}

void LotteryEventItemAnimator::OnKeysAnimationFinished() const {
  if (Services::Initialized()) Services::Core()->EventsHub->Rise(std::make_shared<LotteryEventKeys::UpdateExecute>());
}

}  // namespace Zemlo
