/*
 * Binds one item to one cell of a collection in three layers: the first holds the item, the second
 * adds a hook for filling the view, and the third adds selection state and clicks. Setup runs from
 * the base layer outwards, so the item is stored before the view is filled or a state is shown.
 * The third layer does not decide what is selected. It asks a state source for its state and
 * reports an accepted click through an action, and SelectableGridCollectionExtension supplies
 * both.
 */
#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/base/Type.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

// Neutral means that nothing is selected at all, while NotSelected means that the selection lies
// elsewhere.
enum class SelectedState { Neutral, NotSelected, Selected, NotAvailable };

// Shows one item of a collection. Items are compared by identity.
template <class T>
class GridCollectionSlot : public Component {
 public:
  using ItemPtr = std::shared_ptr<T>;

  // Shared by all slots of a collection.
  struct Config {
    // Makes Config polymorphic, which the dynamic_cast to SelectableConfig in
    // SelectableGridCollectionSlot::Setup requires.
    virtual ~Config() = default;
    std::function<bool(const ItemPtr&, SelectedState)> CanSelectionStateChange;  // optional; always allowed by default
    std::function<void(const ItemPtr&)> ClickedNotSelectableAction;
  };
  using ConfigPtr = std::shared_ptr<const Config>;

  const ItemPtr& Item() const { return _item; }
  virtual void Setup(const ConfigPtr& /*config*/, const ItemPtr& item) { _item = item; }

 private:
  ItemPtr _item;
};

// Subclasses fill their view in SetupItem.
template <class T>
class BasicGridCollectionSlot : public GridCollectionSlot<T> {
 public:
  using typename GridCollectionSlot<T>::ConfigPtr;
  using typename GridCollectionSlot<T>::ItemPtr;

  // The base stores the item first, so SetupItem can already rely on Item().
  void Setup(const ConfigPtr& config, const ItemPtr& item) override {
    GridCollectionSlot<T>::Setup(config, item);
    SetupItem(config, item);
  }

 protected:
  virtual void SetupItem(const ConfigPtr& config, const ItemPtr& item) = 0;
};

// A slot that shows its selection state. Its template's buttons call OnClickToSelect and OnHintClick.
template <class T>
class SelectableGridCollectionSlot : public BasicGridCollectionSlot<T> {
 public:
  using typename BasicGridCollectionSlot<T>::ConfigPtr;
  using typename BasicGridCollectionSlot<T>::ItemPtr;
  struct SelectableConfig : GridCollectionSlot<T>::Config {
    std::function<void(const ItemPtr&)> HintClickedAction;
  };

  // A static member of a class template is instantiated only if it is used, so without this
  // mention the type would not be registered.
  SelectableGridCollectionSlot() { static_cast<void>(IsRegistered); }

  // The config must not be null, because it is dereferenced for the fallback action.
  void Setup(const ConfigPtr& config, const ItemPtr& item) override {
    BasicGridCollectionSlot<T>::Setup(config, item);
    _config = config;
    // A plain Config fails the cast and a SelectableConfig may leave its hint action empty. In
    // both cases a hint press runs ClickedNotSelectableAction instead.
    const auto* selectable = dynamic_cast<const SelectableConfig*>(config.get());
    const bool hasHint = selectable != nullptr && selectable->HintClickedAction;
    _onHintPressed = hasHint ? selectable->HintClickedAction : config->ClickedNotSelectableAction;
    if (_stateSource) SetIsSelected(_stateSource());
  }
  void SetupSelectable(std::function<SelectedState()> stateSource) { _stateSource = std::move(stateSource); }
  void SetItemSelectedAction(std::function<void(SelectableGridCollectionSlot*)> action) {
    _itemSelectedAction = std::move(action);
  }
  virtual void SetIsSelected(SelectedState state) {
    _currentSelectedState = state;
    if (_selectedStateSwitch) _selectedStateSwitch->SetState(state);
  }

  // Callbacks get copies, because they may set up the collection and this slot again.
  void OnClickToSelect() {
    const ConfigPtr config = _config;
    const ItemPtr item = this->Item();
    // The predicate receives the state before the click, so it can allow selecting an item but
    // refuse to deselect it.
    if (!config->CanSelectionStateChange || config->CanSelectionStateChange(item, _currentSelectedState)) {
      ExecuteItemSelectedAction();
    } else if (config->ClickedNotSelectableAction) {
      config->ClickedNotSelectableAction(item);
    }
  }
  void OnHintClick() {
    if (const auto action = _onHintPressed) action(ItemPtr(this->Item()));
  }

 protected:
  virtual void ExecuteItemSelectedAction() {
    if (const auto action = _itemSelectedAction) action(this);
  }

 private:
  struct Table : TypeBuilder<SelectableGridCollectionSlot> {
    explicit Table(Type& type) : TypeBuilder<SelectableGridCollectionSlot>(type) {}
    void Build() {
      this->Field("_selectedStateSwitch", &SelectableGridCollectionSlot::_selectedStateSwitch).Optional();
      this->Handler("OnClickToSelect", &SelectableGridCollectionSlot::OnClickToSelect);
      this->Handler("OnHintClick", &SelectableGridCollectionSlot::OnHintClick);
    }
  };
  static inline const TypeRegistration IsRegistered = RegisterType<SelectableGridCollectionSlot, Component, Table>();

  Ref<MultiSwitch> _selectedStateSwitch;

  // Starts as an empty config rather than null, so a click that arrives before Setup finds no
  // predicate and is accepted.
  ConfigPtr _config = std::make_shared<SelectableConfig>();
  std::function<SelectedState()> _stateSource;
  SelectedState _currentSelectedState = SelectedState::Neutral;
  std::function<void(SelectableGridCollectionSlot*)> _itemSelectedAction;
  std::function<void(const ItemPtr&)> _onHintPressed;
};

}  // namespace Halvik
