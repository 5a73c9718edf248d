/*
 * Numbers the searches of one screen: Begin gives each request the current number, and Cancel
 * raises it, which makes the earlier callbacks stale.
 */
#include "game/guilds/panels/find/GuildSearchRequest.h"

#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/model/guilds/GuildRecruitment.h"

namespace Zemlo {

Finished GuildSearchRequest::Begin(const Tracked* owner, std::function<void()> onAnswered) {
  Cancel();
  return WhileAlive(owner, [this, number = _number, onAnswered = std::move(onAnswered)](bool isSuccess) {
    // If a second search begins before the first is answered, the first one's number is behind
    // _number.
    if (number != _number) return;
    const Root& root = Live();
    if (isSuccess && root.GuildSearchResult) _found = root.GuildSearchResult->Value();
    _state = !isSuccess ? ListState::Failed : _found.empty() ? ListState::Empty : ListState::Rows;
    onAnswered();
  });
}

void GuildSearchRequest::Cancel() {
  ++_number;
  _found.clear();
  _state = ListState::Loading;
}

}  // namespace Zemlo
