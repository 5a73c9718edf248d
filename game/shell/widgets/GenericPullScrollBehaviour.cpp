/*
 * Turns the end of a pull on a scroll rectangle into a load request. It listens only while
 * enabled, and _isLoading both drives the switch and blocks further pulls until the promise
 * settles.
 */
#include "game/shell/widgets/GenericPullScrollBehaviour.h"

#include "framework/ui/lists/scroll/ScrollRectEx.h"

namespace Zemlo {

TYPE(GenericPullScrollBehaviour, Component) {
  Field("_scrollRect", &GenericPullScrollBehaviour::_scrollRect);
  Field("_isLoading", &GenericPullScrollBehaviour::_isLoading);
}

void GenericPullScrollBehaviour::Setup(OnPulled onPulled) {
  _isLoading = false;
  _onPulled = std::move(onPulled);
}

void GenericPullScrollBehaviour::OnEnable() {
  if (_scrollRect) _scrollRect->OnPullEnd.Add(this, &GenericPullScrollBehaviour::OnPullEnd);
}

void GenericPullScrollBehaviour::OnDisable() {
  if (_scrollRect) _scrollRect->OnPullEnd.Remove(this, &GenericPullScrollBehaviour::OnPullEnd);
}

void GenericPullScrollBehaviour::OnPullEnd() {
  if (_isLoading.Value() || !_onPulled) return;
  const std::optional<Promise<>> loaded = OnPulled(_onPulled)();  // a copy, because the callback may call Setup
  // Set before Finally is attached, so that the reset to false comes last even if the promise has
  // already settled.
  _isLoading = loaded.has_value();
  if (loaded) loaded->Finally(this, [this] { _isLoading = false; });
}

}  // namespace Zemlo
