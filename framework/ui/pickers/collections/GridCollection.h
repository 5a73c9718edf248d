/*
 * Shows a list of items in a virtual grid and lets other components on the same object change the
 * list first. Setup stores the items and the config and gives the grid a count; the grid calls
 * back with an element and an index, and the matching item is put into that slot and announced by
 * an event. The extendable collection runs a step before this: it initializes its extensions,
 * passes a copy of the items through three events, and keeps the unfiltered list so that a refresh
 * can filter it again.
 */
#pragma once

#include <vector>

#include "engine/base/Format.h"
#include "framework/core/Services.h"
#include "framework/core/WeakEvent.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/grids/InfinityGridControllerBase.h"
#include "framework/ui/pickers/collections/GridCollectionSlot.h"

namespace Halvik {

// A list of items shown in a virtual grid.
template <class T>
class GridCollectionBase : public Component {
 public:
  using Slot = GridCollectionSlot<T>;
  using ItemPtr = std::shared_ptr<T>;
  using Items = std::vector<ItemPtr>;
  struct Config {
    typename Slot::ConfigPtr ItemSlotConfig = std::make_shared<typename Slot::Config>();
  };

  virtual void Setup(const Config& config, const Items& items) = 0;
  virtual void Refresh() = 0;
};

template <class T>
class BasicGridCollection : public GridCollectionBase<T> {
 public:
  using Base = GridCollectionBase<T>;
  using typename Base::Config;
  using typename Base::ItemPtr;
  using typename Base::Items;
  using typename Base::Slot;
  struct GridItem {
    // A reference to the caller's pointer, valid while the event is being raised. A handler that
    // needs the item later must copy the pointer.
    const ItemPtr& Item;
    Ref<Slot> ItemSlot;
    int SlotIndex;
  };

  // A static member of a class template is instantiated only if something uses it. Naming
  // IsRegistered here makes the registration exist for each T whose constructor is used.
  BasicGridCollection() { static_cast<void>(IsRegistered); }

  void Setup(const Config& config, const Items& items) override {
    // The items and the config must be stored before the grid is set up, because OnSetupSlot reads
    // both.
    _items = items;
    _currentConfig = config;
    if (!_grid) {
      Services::Log()->Error("Null reference for InfinityGridControllerBase");
      return;
    }
    _grid->template Setup<Slot>(static_cast<int>(_items.size()), this, &BasicGridCollection::OnSetupSlot);
  }
  // Passes copies because Setup assigns to the members that the references would otherwise name.
  // The call is virtual, so a filtering subclass starts again from the full list: if 2 of 5 items
  // were hidden, its filters receive all 5.
  void Refresh() override { Setup(Config(_currentConfig), Items(_originalItems)); }
  // The stored items and config stay, so GetItemAtIndex still finds the items afterwards.
  void Clear() {
    if (_grid) _grid->Clear();
  }

  const Config& CurrentConfig() const { return _currentConfig; }
  const Items& OriginalItems() const { return _originalItems; }  // before filtering
  // Returns null if the index is out of range.
  ItemPtr GetItemAtIndex(int index) const {
    return index < 0 || index >= static_cast<int>(_items.size()) ? nullptr : _items[static_cast<std::size_t>(index)];
  }
  IWeakObservable<GridItem>& SetupGridItemEvent() { return _setupGridItemEvent; }

 protected:
  virtual void SetupGridItem(const ItemPtr& item, Slot& slot, int slotIndex) {
    // The slot is filled before the event, so handlers can adjust the result. An override that
    // does not call this version also drops the event.
    slot.Setup(_currentConfig.ItemSlotConfig, item);
    _setupGridItemEvent.Raise(GridItem{item, &slot, slotIndex});
  }
  void SetOriginalItems(const Items& items) { _originalItems = items; }

 private:
  struct Table : TypeBuilder<BasicGridCollection> {
    explicit Table(Type& type) : TypeBuilder<BasicGridCollection>(type) {}
    void Build() { this->Field("_grid", &BasicGridCollection::_grid).template ListOf<Slot>(); }
  };
  static inline const TypeRegistration IsRegistered = RegisterType<BasicGridCollection, Component, Table>();

  void OnSetupSlot(const InfinityGridElement& element) {
    Slot* slot = element.GetBehaviourAs<Slot>();
    if (!element.Behaviour) {
      Services::Log()->Warning("Items collection grid game object is null");
      return;
    }
    if (slot == nullptr) {
      Services::Log()->Warning("Items collection grid slot game object is not a GridCollectionSlot");
      return;
    }
    // GetItemAtIndex returns null for a bad index as well as for an empty entry. Testing the range
    // first gives the bad index its own warning.
    if (element.Index < 0 || element.Index >= static_cast<int>(_items.size())) {
      Services::Log()->Warning("Invalid item index", {Format("Index: {0}", element.Index)});
      return;
    }
    // This copy keeps the item alive, and the reference in GridItem valid, even if a handler
    // replaces the stored items.
    const ItemPtr item = GetItemAtIndex(element.Index);
    if (!item) {
      Services::Log()->Warning("Items collection grid item is null");
      return;
    }
    ChangeActive(&slot->Host(), true);
    SetupGridItem(item, *slot, element.Index);
  }

  Ref<InfinityGridControllerBase> _grid;

  Config _currentConfig;
  Items _items;
  Items _originalItems;
  WeakEvent<GridItem> _setupGridItemEvent;
};

template <class T>
class ExtendableGridCollection;

// Extends the ExtendableGridCollection on the same object.
template <class T>
class GridCollectionExtensionBase : public Component {
 public:
  void Initialize(ExtendableGridCollection<T>& collection) {
    // Runs on every setup of the collection but does its work once. The flag is set before
    // InitializeInternal, so a setup started from there does not initialize the extension again.
    if (std::exchange(_hasBeenInitialized, true)) return;
    _itemsCollection = &collection;
    InitializeInternal();
  }

 protected:
  // Requires that Initialize has run. InitializeInternal may already use it, because the
  // collection is stored first.
  ExtendableGridCollection<T>& ItemsCollection() const { return *_itemsCollection; }
  virtual void InitializeInternal() {}

 private:
  Ref<ExtendableGridCollection<T>> _itemsCollection;
  bool _hasBeenInitialized = false;
};

// A collection that other components can filter and extend without involving its screen.
template <class T>
class ExtendableGridCollection : public BasicGridCollection<T> {
 public:
  using Base = BasicGridCollection<T>;
  using typename Base::Config;
  using typename Base::Items;
  struct Filtering {
    // Both members refer to data of the running Setup call, so handlers must not keep them after
    // the event.
    const Config& CollectionConfig;
    Items& ShownItems;  // handlers may remove items
  };

  void Setup(const Config& config, const Items& items) override {
    // Comes before the events so that extensions which subscribe while being initialized can
    // already filter the first setup.
    for (auto* extension : this->Host().template GetComponents<GridCollectionExtensionBase<T>>()) {
      extension->Initialize(*this);
    }
    // Handlers edit this copy, which leaves the caller's list intact. They share it: if one
    // removes 2 of 5 items, the next sees 3.
    Items shown = items;
    for (const WeakEvent<Filtering>* event :
         {&_applyItemsFilterEvent, &_afterApplyItemsFilterEvent, &_beforeSetupEvent}) {
      event->Raise(Filtering{config, shown});
    }
    // Until this point OriginalItems() and CurrentConfig() still hold the values of the previous
    // setup, so filters must read the Filtering they receive. Setting the list before the base
    // setup lets slot handlers see the new one.
    this->SetOriginalItems(items);
    Base::Setup(config, shown);
  }

  // Raised in this order before each setup.
  IWeakObservable<Filtering>& ApplyItemsFilterEvent() { return _applyItemsFilterEvent; }
  IWeakObservable<Filtering>& AfterApplyItemsFilterEvent() { return _afterApplyItemsFilterEvent; }
  IWeakObservable<Filtering>& BeforeSetupEvent() { return _beforeSetupEvent; }

 private:
  WeakEvent<Filtering> _applyItemsFilterEvent;
  WeakEvent<Filtering> _afterApplyItemsFilterEvent;
  WeakEvent<Filtering> _beforeSetupEvent;
};

}  // namespace Halvik
