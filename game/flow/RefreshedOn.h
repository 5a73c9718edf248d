#pragma once

#include "framework/core/IEventListener.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

template <class TBase, template <class TEvent> class TListener, class... TEvents>
class ListeningWhileEnabled : public TBase, public TListener<TEvents>... {
 public:
  using TListener<TEvents>::OnEvent...;

 protected:
  void OnEnable() override {
    TBase::OnEnable();
    (GameServices::Subscribe<TEvents>(this), ...);
  }
  void OnDisable() override {
    (GameServices::Unsubscribe<TEvents>(this), ...);
    TBase::OnDisable();
  }
};

// A component that receives events while it is enabled.
//
//   class ChatBadge : public ListeningTo<Component, Chat, PrivateChats> {
//     void OnEvent(Chat& chat) override { … }
//     void OnEvent(PrivateChats& chats) override { … }
//   };
template <class TBase, class... TEvents>
using ListeningTo = ListeningWhileEnabled<TBase, IEventListener, TEvents...>;

class IRefreshable {
 public:
  virtual ~IRefreshable() = default;
  virtual void Refresh() = 0;
};

template <class TEvent>
class RefreshListener : public virtual IRefreshable, public IEventListener<TEvent> {
 public:
  void OnEvent(TEvent&) override { Refresh(); }
};

// A component that shows something that can change: it refreshes when it is enabled, and while it is, after each of the
// events.
//
//   class MembersCount : public RefreshedOn<Component, Guilds> {
//     void Refresh() override { … }
//   };
template <class TBase, class... TEvents>
class RefreshedOn : public ListeningWhileEnabled<TBase, RefreshListener, TEvents...> {
 protected:
  void OnEnable() override {
    ListeningWhileEnabled<TBase, RefreshListener, TEvents...>::OnEnable();
    this->Refresh();
  }
};

}  // namespace Zemlo
