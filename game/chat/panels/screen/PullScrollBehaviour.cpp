/*
 * Turns the end of a pull into a load, one at a time, and shows one of three texts for the state.
 * When the callback returns true, its owner must call UpdateFinished later, since further pulls
 * are ignored until then.
 */
#include "game/chat/panels/screen/PullScrollBehaviour.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"

namespace Zemlo {

TYPE(PullScrollBehaviour, Component) {
  Field("_scrollRect", &PullScrollBehaviour::_scrollRect);
  Field("_pullText", &PullScrollBehaviour::_pullText);
  Field("_updatingText", &PullScrollBehaviour::_updatingText);
  Field("_noMoreText", &PullScrollBehaviour::_noMoreText);
}

void PullScrollBehaviour::Awake() {
  _scrollRect->OnPullEnd.Add(this, &PullScrollBehaviour::OnPullEnd);
}

void PullScrollBehaviour::OnPullEnd() {
  if (_isUpdating || !IsRunning()) return;
  // A missing callback counts as one that started nothing.
  _isUpdating = _onPulled && _onPulled();
  ShowState();
}

void PullScrollBehaviour::UpdateFinished(bool moreLoaded) {
  _isUpdating = false;
  _moreLoaded = moreLoaded;
  ShowState();
}

void PullScrollBehaviour::ShowState() {
  _pullText->SetActive(!_isUpdating && _moreLoaded);
  _updatingText->SetActive(_isUpdating);
  _noMoreText->SetActive(!_isUpdating && !_moreLoaded);
}

}  // namespace Zemlo
