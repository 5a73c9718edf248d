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

// A component that receives events while it is enabled. Its source file includes the classes of the events.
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

// A component that refreshes after each of the events while it is enabled. Its Setup shows it for the first time.
template <class TBase, class... TEvents>
using RefreshedAfter = ListeningWhileEnabled<TBase, RefreshListener, TEvents...>;

// A component that shows something that can change: it refreshes when it is enabled, and while it is, after each of the
// events.
//
//   class MembersCount : public RefreshedOn<Component, Guilds> {
//     void Refresh() override { … }
//   };
template <class TBase, class... TEvents>
class RefreshedOn : public RefreshedAfter<TBase, TEvents...> {
 protected:
  void OnEnable() override {
    RefreshedAfter<TBase, TEvents...>::OnEnable();
    this->Refresh();
  }
};

}  // namespace Zemlo
