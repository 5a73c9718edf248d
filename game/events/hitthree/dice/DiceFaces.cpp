/*
 * Puts the pictures of running events on the dice and switches effects on when a roll shows an
 * event's symbol. The provider starts loading the picture configs of the running events and keeps
 * their handles by file id. The setters find it as a service, ask for the sprite of their symbol
 * and go back to the sprite they saved first when the answer is null. The celebration does not use
 * the provider: it clears itself when a roll starts and compares the symbols with the running
 * event's once the dice animation has finished.
 */
#include "game/events/hitthree/dice/DiceFaces.h"

#include <algorithm>

#include "engine/ui/graphic/Image.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/FindService.h"
#include "game/battle/roll/dice/Dice.h"
#include "game/battle/roll/dice/DieCube.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"

namespace Zemlo {

ENUM_AS(RollSlotSpriteTypeNames, CustomDiceFaceConfig::RollSlotSpriteType, CardIcon, CardSprite);

TYPE(CustomDiceFaceConfig, DataAsset) {
  Field("_cardIcon", &CustomDiceFaceConfig::_cardIcon);
  Field("_cardSprite", &CustomDiceFaceConfig::_cardSprite);
}
TYPE(DiceFaceSpriteProvider, Component) {}
TYPE(DiceFaceAssetSetterBase, Component) {
  Field("_spriteType", &DiceFaceAssetSetterBase::_spriteType);
  Field("_slotType", &DiceFaceAssetSetterBase::_slotType);
}
TYPE(DiceFaceSpriteSetter, DiceFaceAssetSetterBase) {
  Field("_die", &DiceFaceSpriteSetter::_die);
}
TYPE(DiceWonIconSetter, DiceFaceAssetSetterBase) {
  Field("_image", &DiceWonIconSetter::_image).OrOnSameObject();
}
TYPE(DiceEffectEnabler, Component) {
  Field("_object", &DiceEffectEnabler::_object);
}
TYPE(HitThreeEventDiceEffect, Component) {
  Field("_dice", &HitThreeEventDiceEffect::_dice);
  Field("_singleDiceEffectParent", &HitThreeEventDiceEffect::_singleDiceEffectParent);
  Field("_tripleDicesEffectParent", &HitThreeEventDiceEffect::_tripleDicesEffectParent);
}

namespace {

// Returns the first running event with this symbol, or null. None stands for any symbol.
std::shared_ptr<StaticHitThreeEvent> FindEventWithFace(RollSlotType symbol) {
  const auto schedule = HitThreeDataProvider::SeasonHitThreeEvents();
  if (!schedule) return nullptr;
  for (const auto& running : schedule->GetCurrentEvents(GameServices::GetCurrentTimestamp())) {
    // An event without static data is passed over, so a later one can still match.
    const auto event = HitThreeDataProvider::StaticEvent(running->Id.Value());
    if (event && (symbol == RollSlotType::None || event->Type == symbol)) return event;
  }
  return nullptr;
}

// While the tutorial flag has not been sent the answer is false, so the dice keep their usual
// faces until the player's data is there. With a required level of 5, a player at level 5 passes
// and one at level 4 does not.
bool HasCustomDice() {
  const auto& player = Live().Player;
  return player && player->IsTutorialUser.IsSent() && !player->IsTutorialUser.Value() &&
         player->Level.Value() >= HitThreeLogic::RequiredLevel();
}

}  // namespace

std::shared_ptr<Sprite> CustomDiceFaceConfig::GetAsset(RollSlotSpriteType type) const {
  return type == RollSlotSpriteType::CardSprite ? _cardSprite : _cardIcon;
}

void DiceFaceSpriteProvider::OnEnable() {
  // The service is registered before listening starts and removed after it ends, so the provider
  // can be found for as long as it listens.
  Services::Core()->AddSceneService<DiceFaceSpriteProvider>(this);
  ListeningWhileEnabled::OnEnable();
}
void DiceFaceSpriteProvider::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  GameServices::RemoveService<DiceFaceSpriteProvider>(this);
}

// Starts the loads early, so that a picture may be ready when a setter asks for it. The returned
// handles can be dropped here because the map keeps them.
void DiceFaceSpriteProvider::Refresh() {
  const auto schedule = HitThreeDataProvider::SeasonHitThreeEvents();
  if (!schedule) return;
  for (const auto& running : schedule->GetCurrentEvents(GameServices::GetCurrentTimestamp())) {
    if (const auto event = HitThreeDataProvider::StaticEvent(running->Id.Value()))
      LoadCustomFaceAsset(event->DiceAssetId);
  }
}

// Returns the handle of a file and starts its load only on the first call for that id. The map
// owns the handle, so callers must not keep the pointer beyond the provider's life.
AssetHandle* DiceFaceSpriteProvider::LoadCustomFaceAsset(std::uint64_t fileId) {
  auto* loader = FindService<AssetsLoader>();
  // This check has to come before the insertion: an entry made without a loader would stay empty,
  // and later calls would take it for a load already started.
  if (fileId == 0 || loader == nullptr) return nullptr;
  const auto [loaded, isNew] = _loadedAssets.try_emplace(fileId);
  if (isNew) loaded->second = loader->TryLoadAssetAsync(fileId);
  return loaded->second.Get();
}

// The player, the event and the handle are checked in turn, and the first one that is missing
// resolves the promise with null at once. Otherwise the answer comes when the load completes, and
// it is still null if the file holds no such config.
Promise<std::shared_ptr<Sprite>> DiceFaceSpriteProvider::GetCurrentCustomFaceAsset(SpriteType spriteType,
                                                                                   RollSlotType slotType) {
  Promise<std::shared_ptr<Sprite>> found;
  const auto event = HasCustomDice() ? FindEventWithFace(slotType) : nullptr;
  AssetHandle* handle = event ? LoadCustomFaceAsset(event->DiceAssetId) : nullptr;
  if (handle == nullptr) {
    found.Resolve(nullptr);
    return found;
  }
  // The callback captures the promise by value, because this function may have returned long
  // before the load completes.
  handle->OnCompleted([found, spriteType](AssetHandle& completed) {
    const auto config = completed.GetAsset<CustomDiceFaceConfig>();
    found.Resolve(config ? config->GetAsset(spriteType) : nullptr);
  });
  return found;
}

void DiceFaceAssetSetterBase::Refresh() {
  auto* provider = FindService<DiceFaceSpriteProvider>();
  if (provider == nullptr) return;
  // Numbers the requests so that late answers can be told apart. If request 2 starts before answer
  // 1 arrives, 1 no longer equals _request and the answer is dropped; without this a slow old load
  // could replace the newer picture.
  const int request = ++_request;
  provider->GetCurrentCustomFaceAsset(_spriteType, _slotType)
      .Then(this, [this, request](const std::shared_ptr<Sprite>& asset) {
        if (request == _request) SetAssetOrDefault(asset);
      });
}

void DiceFaceSpriteSetter::SetAssetOrDefault(const std::shared_ptr<Sprite>& asset) {
  const int face = Dice::FaceOf(SlotType());
  // The usual picture has to be read before the first replacement below, or an event's picture
  // would be kept as the default.
  if (!_defaultSprite) _defaultSprite = _die->Picture(face);
  _die->SetPicture(face, asset ? asset : _defaultSprite);
}

void DiceWonIconSetter::SetAssetOrDefault(const std::shared_ptr<Sprite>& asset) {
  // An image that was not assigned is looked up on the component's own object, and this must
  // happen before its sprite is read as the default.
  if (!_image) _image = Host().GetComponent<Image>();
  if (!_defaultSprite) _defaultSprite = _image->CurrentSprite();
  _image->SetSprite(asset ? asset : _defaultSprite);
}

void DiceEffectEnabler::Setup(RollSlotType result) {
  // None is ruled out first because FindEventWithFace takes it for any symbol, which would switch
  // the effect on during every event with static data.
  _object->SetActive(result != RollSlotType::None && FindEventWithFace(result) != nullptr);
}

void HitThreeEventDiceEffect::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // Effects left on from before the component was disabled must not show again.
  Clear();
}
void HitThreeEventDiceEffect::Clear() {
  for (const auto& die : _dice) die->Setup(RollSlotType::None);
  _singleDiceEffectParent->SetActive(false);
  _tripleDicesEffectParent->SetActive(false);
}

void HitThreeEventDiceEffect::OnEvent(DiceRollEventData& event) {
  if (event.Action == DiceRollEventData::ActionType::Start) Clear();
}

// Marks each die that shows the running event's symbol, then picks one effect for the whole roll.
// With three dice, two matches show the single effect and three show the triple one.
void HitThreeEventDiceEffect::OnEvent(DiceAnimationFinishedEventData& event) {
  const auto running = HasCustomDice() ? HitThreeDataProvider::RunningEvent() : nullptr;
  const auto counted = running ? HitThreeDataProvider::StaticEvent(running->Id.Value()) : nullptr;
  if (!counted || !event.Move || !event.Move->Slots) return;
  const auto& symbols = event.Move->Slots->Value();
  std::size_t matches = 0;
  // The shorter of the two lists sets the limit, so neither is read past its end if the move has
  // more or fewer symbols than there are dice.
  for (std::size_t index = 0; index < std::min(symbols.size(), _dice.size()); ++index) {
    const bool isMatch = symbols[index] == counted->Type;
    if (isMatch) ++matches;
    _dice[index]->Setup(isMatch ? symbols[index] : RollSlotType::None);
  }
  // Leaving here also keeps an empty _dice list from passing as a full match, since 0 would equal
  // its size.
  if (matches == 0) return;
  if (matches == _dice.size()) {
    ShowTripleDiceEffect();
  } else {
    ShowSingleDiceEffect();
  }
}

}  // namespace Zemlo
