#pragma once

#include <algorithm>
#include <vector>

#include "framework/core/WeakEvent.h"

namespace Zemlo::ArithmeticRun {

// A view that takes time to show a change.
class IChangesApplier {
 public:
  virtual bool AllChangesApplied() const = 0;

 protected:
  ~IChangesApplier() = default;
};

template <class TChange>
class IChangesEmitter {
 public:
  // True if every view has finished showing the last change.
  virtual bool AllChangesApplied() const = 0;
  // The handler must belong to the applier.
  virtual void AddChangesApplier(const IChangesApplier& applier, const WeakEventHandler<TChange>& handler) = 0;
  virtual void RemoveChangesApplier(const IChangesApplier& applier, const WeakEventHandler<TChange>& handler) = 0;

 protected:
  ~IChangesEmitter() = default;
};

// Publishes changes to views and knows when they have been shown.
template <class TChange>
class ChangesEmitter : public IChangesEmitter<TChange> {
 public:
  void ApplyChange(TChange change) { _applyChangeEvent.Raise(change); }

  bool AllChangesApplied() const override {
    return std::ranges::all_of(_changeAppliers, [](const Entry& entry) {
      return !entry.Handler.IsAlive() || entry.Applier->AllChangesApplied();
    });
  }
  void AddChangesApplier(const IChangesApplier& applier, const WeakEventHandler<TChange>& handler) override {
    _changeAppliers.push_back({&applier, handler});
    _applyChangeEvent.Subscribe(handler);
  }
  void RemoveChangesApplier(const IChangesApplier& applier, const WeakEventHandler<TChange>& handler) override {
    const auto entry = std::ranges::find(_changeAppliers, &applier, &Entry::Applier);
    if (entry != _changeAppliers.end()) _changeAppliers.erase(entry);
    _applyChangeEvent.Unsubscribe(handler);
  }

 private:
  struct Entry {
    const IChangesApplier* Applier;
    WeakEventHandler<TChange> Handler;  // tells whether the applier still exists
  };
  std::vector<Entry> _changeAppliers;
  WeakEvent<TChange> _applyChangeEvent;
};

}  // namespace Zemlo::ArithmeticRun
