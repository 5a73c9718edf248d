#pragma once

#include "framework/core/IEventListener.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

template <class TOwner, class TEvent>
class RefreshListener : public IEventListener<TEvent> {
 public:
  void OnEvent(TEvent&) override { static_cast<TOwner*>(this)->Refresh(); }
};

// A component that shows something that can change: while it is enabled, it refreshes after each of the events.
//
//   class MembersCount : public RefreshedOn<Component, Guilds> {
//     void Refresh() override { … }
//   };
template <class TBase, class... TEvents>
class RefreshedOn : public TBase, public RefreshListener<RefreshedOn<TBase, TEvents...>, TEvents>... {
 public:
  virtual void Refresh() = 0;

 protected:
  void OnEnable() override {
    TBase::OnEnable();
    (GameServices::Subscribe<TEvents>(this), ...);
    Refresh();
  }
  void OnDisable() override {
    (GameServices::Unsubscribe<TEvents>(this), ...);
    TBase::OnDisable();
  }
};

}  // namespace Zemlo
