#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/bundle/DataAsset.h"
#include "framework/assets/handles/ScopedAssetHandle.h"
#include "framework/core/ICustomService.h"
#include "game/events/hitthree/model/HitThreeTimes.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"

namespace Engine {
class Image;
}

namespace Zemlo {

class DieCube;

// The pictures that an event puts on the dice.
class CustomDiceFaceConfig : public DataAsset {
 public:
  enum class RollSlotSpriteType { CardIcon, CardSprite };

  std::shared_ptr<Sprite> GetAsset(RollSlotSpriteType type) const;

 private:
  friend struct CustomDiceFaceConfigType;

  std::shared_ptr<Sprite> _cardIcon;    // on a clear ground, for results
  std::shared_ptr<Sprite> _cardSprite;  // a whole face
};

// Loads the dice faces of the running events.
class DiceFaceSpriteProvider : public RefreshedAfter<Component, HitThreeEventUpdateData, Season>,
                               public ICustomService {
 public:
  using SpriteType = CustomDiceFaceConfig::RollSlotSpriteType;

  // Resolves with null if the dice show their usual face. Any event will do for the symbol None.
  Promise<std::shared_ptr<Sprite>> GetCurrentCustomFaceAsset(SpriteType spriteType, RollSlotType slotType);

  void Refresh() override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  AssetHandle* LoadCustomFaceAsset(std::uint64_t fileId);

  std::map<std::uint64_t, ScopedAssetHandle> _loadedAssets;  // by file id
};

// Shows the face of a running event instead of the usual one.
class DiceFaceAssetSetterBase : public RefreshedOn<Component, HitThreeEventUpdateData> {
 public:
  void Refresh() override;

 protected:
  virtual void SetAssetOrDefault(const std::shared_ptr<Sprite>& asset) = 0;

  RollSlotType SlotType() const { return _slotType; }

 private:
  friend struct DiceFaceAssetSetterBaseType;

  CustomDiceFaceConfig::RollSlotSpriteType _spriteType = CustomDiceFaceConfig::RollSlotSpriteType::CardIcon;
  RollSlotType _slotType = RollSlotType::None;

  int _request = 0;  // only the latest answer counts
};

// For a face of a die.
class DiceFaceSpriteSetter : public DiceFaceAssetSetterBase {
 protected:
  void SetAssetOrDefault(const std::shared_ptr<Sprite>& asset) override;

 private:
  friend struct DiceFaceSpriteSetterType;

  Ref<DieCube> _die;
  std::shared_ptr<Sprite> _defaultSprite;
};

// For the picture of what a roll has won.
class DiceWonIconSetter : public DiceFaceAssetSetterBase {
 protected:
  void SetAssetOrDefault(const std::shared_ptr<Sprite>& asset) override;

 private:
  friend struct DiceWonIconSetterType;

  Ref<Image> _image;
  std::shared_ptr<Sprite> _defaultSprite;
};

// Switches an effect on while a die shows the symbol of a running event.
class DiceEffectEnabler : public Component {
 public:
  void Setup(RollSlotType result);

 private:
  friend struct DiceEffectEnablerType;

  Ref<SceneObject> _object;
};

// Celebrates the symbols of a running event when the dice have stopped.
class HitThreeEventDiceEffect : public ListeningTo<Component, DiceAnimationFinishedEventData, DiceRollEventData> {
 public:
  void OnEvent(DiceAnimationFinishedEventData& event) override;
  void OnEvent(DiceRollEventData& event) override;

 protected:
  void OnEnable() override;

 private:
  friend struct HitThreeEventDiceEffectType;

  void Clear();
  void ShowSingleDiceEffect() { _singleDiceEffectParent->SetActive(true); }
  void ShowTripleDiceEffect() { _tripleDicesEffectParent->SetActive(true); }

  std::vector<Ref<DiceEffectEnabler>> _dice;  // from left to right
  Ref<SceneObject> _singleDiceEffectParent;
  Ref<SceneObject> _tripleDicesEffectParent;
};

}  // namespace Zemlo
