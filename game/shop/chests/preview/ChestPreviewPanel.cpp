/*
 * Shows one chest with its prices, pictures, featured items and remaining time, and starts its
 * opening. OnSetup looks up the static definition in _chest and fills the panel from it, while
 * Refresh redoes just the parts that depend on the player's keys. The four buttons meet in
 * OpenChest, which checks the state and the payment before it hands over to ChestsLogic.
 * _isOpening links the parts: it blocks a second opening and holds back the timer's closing until
 * the first one has reported back.
 */
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitchSprite.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/Root.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/help/Qmark.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/chests/ChestsPanelType.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/preview/ChestFeaturedItem.h"
#include "game/shop/chests/preview/ChestLoader.h"
#include "game/shop/chests/preview/ChestPreviewPanelConfig.h"
#include "game/shop/chests/preview/ChestRewardsPreviewConfig.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Zemlo {

TYPE_AS(ChestModelType, Chest, Component) {}
TYPE(ChestLoader, ObjectLoader) {}

// Shows a chest and opens it, once or ten times, for gems or for keys.
class ChestPreviewPanel : public RefreshedAfter<ConfiguredPanel<ChestPreviewPanelConfig>, PlayerItems> {
 public:
  void Refresh() override;  // the keys

 protected:
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct ChestPreviewPanelType;
  using OpenType = ChestsLogic::OpenType;

  void SetupPrices();
  void SetupPictures();
  void SetupFeaturedItems();
  void SetupTimer();
  Sequence CloseAfterOpening();
  void OnItemSelected(ChestFeaturedItem& cell);

  std::shared_ptr<SeasonChest> AvailableChest() const;
  std::int64_t GetKeysAmount() const;
  std::shared_ptr<StaticItem> EventKey() const;

  void OnClickX1() { OpenChest(1, false); }
  void OnClickX10() { OpenChest(10, false); }
  void OnClickFree() { OpenChest(1, true); }
  void OnClickFreeX10() { OpenChest(10, true); }
  // `usingKey` selects how the opening is requested. An event chest is checked against the keys
  // even when it is false.
  void OpenChest(std::int32_t amount, bool usingKey);
  bool CanPay(std::int32_t amount, bool usingKey) const;
  void ShowRewardsPreview();

  Ref<TextSetter> _priceX1;
  Ref<TextSetter> _normalPriceX10;
  Ref<TextSetter> _priceX10;
  std::vector<Ref<ChestFeaturedItem>> _featuredItems;
  Ref<AssetImageLoader> _backgroundLoader;
  Ref<AssetImageLoader> _heroBackgroundLoader;
  Ref<AssetImageLoader> _chestBackgroundLoader;
  Ref<AssetImageLoader> _chestKeyLoader;
  std::vector<Ref<AssetImageLoader>> _keyPrices;  // on the buttons that take keys
  Ref<ChestLoader> _chestLoader;
  Ref<MultiSwitch> _forFreeSwitch;
  Ref<MultiSwitch> _forFreeX10Switch;
  Ref<TextSetter> _freeChestsCount;
  Ref<MultiSwitch> _freeChestsCountSwitch;
  Ref<GenericTimerBehaviour> _endsInTimer;
  Ref<Qmark> _qmark;
  std::vector<Ref<AssetImageLoader>> _currencyIcons;
  Ref<MultiSwitchSprite> _buttonX10SpriteSwitch;
  Ref<TextSetter> _name;

  // Null when the config has no chest or its id is unknown; the panel then shows empty texts and
  // its buttons open nothing.
  std::shared_ptr<StaticChest> _chest;
  std::set<std::uint64_t> _selectedSkins;
  bool _isOpening = false;  // until the panel with the contents has closed
};

TYPE(ChestPreviewPanel, GamePanel) {
  Field("_priceX1", &ChestPreviewPanel::_priceX1);
  Field("_normalPriceX10", &ChestPreviewPanel::_normalPriceX10);
  Field("_priceX10", &ChestPreviewPanel::_priceX10);
  Field("_featuredItems", &ChestPreviewPanel::_featuredItems);
  Field("_backgroundLoader", &ChestPreviewPanel::_backgroundLoader);
  Field("_heroBackgroundLoader", &ChestPreviewPanel::_heroBackgroundLoader);
  Field("_chestBackgroundLoader", &ChestPreviewPanel::_chestBackgroundLoader);
  Field("_chestKeyLoader", &ChestPreviewPanel::_chestKeyLoader);
  Field("_keyPrices", &ChestPreviewPanel::_keyPrices).Optional();
  Field("_chestLoader", &ChestPreviewPanel::_chestLoader);
  Field("_forFreeSwitch", &ChestPreviewPanel::_forFreeSwitch);
  Field("_forFreeX10Switch", &ChestPreviewPanel::_forFreeX10Switch);
  Field("_freeChestsCount", &ChestPreviewPanel::_freeChestsCount);
  Field("_freeChestsCountSwitch", &ChestPreviewPanel::_freeChestsCountSwitch);
  Field("_endsInTimer", &ChestPreviewPanel::_endsInTimer);
  Field("_qmark", &ChestPreviewPanel::_qmark);
  Field("_currencyIcons", &ChestPreviewPanel::_currencyIcons);
  Field("_buttonX10SpriteSwitch", &ChestPreviewPanel::_buttonX10SpriteSwitch);
  Field("_name", &ChestPreviewPanel::_name).Optional();
  Handler("OnClickX1", &ChestPreviewPanel::OnClickX1);
  Handler("OnClickX10", &ChestPreviewPanel::OnClickX10);
  Handler("OnClickFree", &ChestPreviewPanel::OnClickFree);
  Handler("OnClickFreeX10", &ChestPreviewPanel::OnClickFreeX10);
  Handler("ShowRewardsPreview", &ChestPreviewPanel::ShowRewardsPreview);
}

namespace {

// An id of 0 stands for no item and is not looked up.
std::shared_ptr<StaticItem> FindItem(std::uint64_t id) {
  return id == 0 ? nullptr : GameServices::StaticData()->StaticItems->GetItem(id);
}

// The male variant serves for all players here. No item gives 0.
std::uint64_t IconOf(const std::shared_ptr<StaticItem>& item) {
  return item ? item->GetIconAsset(PlayerGender::Male) : 0;
}

}  // namespace

void ChestPreviewPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  // Comes first because the setup steps below read _chest.
  _chest = config.Chest ? ChestsDataProvider::GetChest(config.Chest->Id.Value()) : nullptr;
  const bool isEvent = _chest && _chest->IsEventChest();
  _qmark->SetupTag(isEvent ? "Q_EVENT_CHEST_PREVIEW_PANEL" : "Q_CHEST_PREVIEW_PANEL");
  _buttonX10SpriteSwitch->SetState(isEvent);
  if (_name) {
    _name->ShowTag(_chest ? _chest->ChestNameTag() : "");
  }
  SetupPrices();
  SetupPictures();
  Refresh();
  SetupFeaturedItems();
  SetupTimer();
}

void ChestPreviewPanel::SetupPrices() {
  const bool isEvent = _chest && _chest->IsEventChest();
  for (const Ref<AssetImageLoader>& icon : _currencyIcons) icon->Setup(IconOf(EventKey()));
  // Ten times the single price is an amount in gems, so it is hidden for an event chest.
  _normalPriceX10->Host().SetActive(!isEvent);
  if (!_chest) {
    for (const auto& price : {_priceX1, _normalPriceX10, _priceX10}) price->SetText();
    return;
  }
  _priceX1->SetText(isEvent ? _chest->EventPrice : _chest->Price);
  _priceX10->SetText(isEvent ? _chest->EventPriceX10 : _chest->PriceX10);
  // Widened before multiplying: a price of 300,000,000 would give 3,000,000,000, which does not
  // fit in 32 bits.
  _normalPriceX10->SetText(std::int64_t{_chest->Price} * 10);
}

void ChestPreviewPanel::SetupPictures() {
  // The panel and the hero share one picture; the chest has its own.
  _backgroundLoader->Setup(_chest ? _chest->Background2Id : 0);
  _heroBackgroundLoader->Setup(_chest ? _chest->Background2Id : 0);
  _chestBackgroundLoader->Setup(_chest ? _chest->BackgroundId : 0);
  if (_chest && _chest->ChestPreviewAssetId != 0) {
    _chestLoader->LoadBundleAsync(_chest);
  } else {
    _chestLoader->Clear();
  }
}

void ChestPreviewPanel::SetupFeaturedItems() {
  const std::vector<std::uint64_t> featured = _chest ? _chest->FeaturedItems : std::vector<std::uint64_t>();
  // Everything starts out selected, in step with the `true` passed to each cell below.
  _selectedSkins = {featured.begin(), featured.end()};
  for (std::size_t index = 0; index < _featuredItems.size(); ++index) {
    if (!_featuredItems[index]) continue;
    // Cells beyond the list get id 0, hence no item, and hide themselves. With three featured
    // items and five cells, the last two disappear.
    _featuredItems[index]->Setup(FindItem(index < featured.size() ? featured[index] : 0), true,
                                 WhileAlive(this, [this](ChestFeaturedItem& cell) { OnItemSelected(cell); }));
  }
}

void ChestPreviewPanel::OnItemSelected(ChestFeaturedItem& cell) {
  if (!cell.Item) return;
  // The erase doubles as the test: it removes 1 if the item was selected and 0 if not, in which
  // case the item is added instead. The cell then shows the opposite of what it was.
  const bool wasSelected = _selectedSkins.erase(cell.Item->Key) > 0;
  if (!wasSelected) _selectedSkins.insert(cell.Item->Key);
  cell.ChangeSelectedState(!wasSelected);
}

void ChestPreviewPanel::SetupTimer() {
  // A timer from an earlier setup has to go even when this chest has no end time and the next line
  // returns.
  _endsInTimer->StopAndHideTimer();
  const auto& chest = CurrentConfig().Chest;
  if (!chest || !chest->EndTimestamp.IsSent()) return;
  _endsInTimer->SetTimer(GameServices::GetCurrentTimestamp, chest->EndTimestamp.Value(),
                         WhileAlive(this, [this] { StartSequence(CloseAfterOpening()); }));
}

// An opening that has begun before the chest's end is shown to its end.
Sequence ChestPreviewPanel::CloseAfterOpening() {
  // Keeps Close from running inside the timer's own callback.
  co_await NextFrame();
  co_await Until([this] { return !_isOpening; });
  Close();
}

std::shared_ptr<SeasonChest> ChestPreviewPanel::AvailableChest() const {
  return _chest ? FindService<ChestsLogic>()->Find(_chest->Key()) : nullptr;
}

std::int64_t ChestPreviewPanel::GetKeysAmount() const {
  const auto& chest = CurrentConfig().Chest;
  return _chest && chest ? ChestsLogic::GetKeysAmount(*chest) : 0;
}

// Null unless the chest is bought with one.
std::shared_ptr<StaticItem> ChestPreviewPanel::EventKey() const {
  // The config's chest needs no test here, because _chest is non-null only if OnSetup found it
  // through that chest.
  return _chest && _chest->IsEventChest() ? FindItem(CurrentConfig().Chest->ChestKey.Value()) : nullptr;
}

void ChestPreviewPanel::Refresh() {
  const auto available = AvailableChest();
  const bool opensForKeys = available && available->CanBeOpenedForKeys();
  const std::int64_t keys = GetKeysAmount();
  // An event chest shows the number of keys even when it cannot currently be opened for them.
  _freeChestsCountSwitch->SetState(opensForKeys || (_chest && _chest->IsEventChest()));
  _forFreeSwitch->SetState(opensForKeys && keys > 0);
  // Three keys switch on the single opening alone; ten switch on both.
  _forFreeX10Switch->SetState(opensForKeys && keys > 9);
  // KeyFor is asked for any chest, whereas EventKey gives an item for event chests alone.
  if (const auto key = CurrentConfig().Chest ? ChestsLogic::KeyFor(*CurrentConfig().Chest) : nullptr) {
    _chestKeyLoader->Setup(IconOf(key));
    for (const Ref<AssetImageLoader>& picture : _keyPrices) picture->Setup(IconOf(key));
  }
  _freeChestsCount->SetText(keys);
}

// Needs a non-null _chest, which OpenChest has checked. It tells the player what is lacking, so
// the caller can simply return.
bool ChestPreviewPanel::CanPay(std::int32_t amount, bool usingKey) const {
  if (usingKey || _chest->IsEventChest()) {
    if (GetKeysAmount() >= amount) return true;
    ErrorNotifier::ShowAlert("I_NOT_ENOUGH_CHEST_KEYS");
    return false;
  }
  const auto& player = Live().Player;
  // Without player data the balance counts as 0.
  const std::int64_t gems = player ? player->Gems.Value() : 0;
  // Any amount other than 1 is charged as ten. With prices of 100 and 900, 900 gems are enough for
  // ten openings.
  if (gems >= (amount == 1 ? _chest->Price : _chest->PriceX10)) return true;
  ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS");
  return false;
}

void ChestPreviewPanel::OpenChest(std::int32_t amount, bool usingKey) {
  // A second tap while an opening is under way is ignored, so it cannot request another one.
  if (!_chest || _isOpening) return;
  const auto available = AvailableChest();
  if (usingKey && available && !available->CanBeOpenedForKeys()) return;
  if (!CanPay(amount, usingKey)) return;
  // Set before the call, so that a callback that runs at once is not overwritten and the panel
  // does not stay locked.
  _isOpening = true;
  ChestsLogic::OpenChest(_chest->Key(), amount, usingKey ? OpenType::Keys : OpenType::PremiumCurrency,
                         FindService<ChestsLogic>()->OpeningStrategy(),
                         WhileAlive(this, [this](bool) { _isOpening = false; }));
}

void ChestPreviewPanel::ShowRewardsPreview() {
  // The preview is built from the definition, so without one there is just a log entry and no
  // panel.
  if (!_chest) {
    Services::Log()->Warning("chest not set");
    return;
  }
  PanelsManager::Show(ChestsPanelType::ChestRewardsPreview, std::make_shared<ChestRewardsPreviewConfig>(_chest));
}

}  // namespace Zemlo
