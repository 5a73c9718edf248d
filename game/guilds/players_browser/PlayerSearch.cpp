/*
 * Runs the player search and holds its outcome. SearchPlayers clears the old outcome and sends the
 * request; on success TakeResult copies the result code and the ids from the data root and merges
 * the rows into the shared PlayersInfo, where views look the players up. A running search number
 * ties each answer to its request.
 */
#include "game/guilds/players_browser/PlayerSearch.h"

#include <strings.h>

#include "framework/net/SendRequest.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"

namespace Zemlo {

TYPE(SearchedPlayer, PlayerInfo) {
  Member("id", &SearchedPlayer::PlayerId);
}

static const Data::RootMember<PlayerSearchResult> PlayerSearchResultMember("player_search_result");
static const Data::RootMember<PlayerSearchRows> PlayerSearchRowsMember("player_search_rows");

bool PlayerSearchResult::UpdateInternal(Bridge& other, bool /*keepDeleted*/) {
  // The other object must be of this same type. True is returned even if the text has not changed.
  _value = static_cast<PlayerSearchResult&>(other)._value;
  return true;
}

void SearchedPlayer::OnUpdate() {
  PlayerInfo::OnUpdate();
  // The row carries its id as a field of its own, which is copied to the Id that other code reads.
  Id = PlayerId;
}

PlayersBrowserController& PlayersBrowserController::Instance() {
  // Lives until the program ends, so the request's callback can hold a bare this.
  static PlayersBrowserController instance;
  return instance;
}

void PlayersBrowserController::Clear() {
  // Makes any answer still under way stale, even when no new search follows.
  ++_search;
  _result.clear();
  _found.clear();
  if (const auto& result = Live().Get<PlayerSearchResult>()) result->Clear();
  if (const auto& rows = Live().Get<PlayerSearchRows>()) rows->Clear();
}

void PlayersBrowserController::SearchPlayers(const std::string& name, Finished onFinish) {
  Clear();
  AttachCallback(SendRequest<Messages::PlayerSearchMessage>(name, std::nullopt),
                 [this, search = _search, onFinish = std::move(onFinish)](bool isSuccess) {
                   if (search != _search) return;
                   // Comes before onFinish, which may read the new result and ids.
                   if (isSuccess) TakeResult();
                   if (onFinish) onFinish(isSuccess);
                 });
}

void PlayersBrowserController::TakeResult() {
  Root& root = *GameServices::Data();
  if (const auto& result = root.Get<PlayerSearchResult>()) _result = result->Value();
  const auto& rows = root.Get<PlayerSearchRows>();
  if (!rows || rows->Value().empty()) return;
  std::string players;
  for (const auto& row : rows->Value()) {
    if (!row || row->PlayerId == 0) continue;
    _found.push_back(row->PlayerId);
    // Builds an object keyed by player id, as PlayersInfo expects: ids 7 and 9 give
    // "7":{...},"9":{...}. Rows that are null or have no id are left out.
    players += (players.empty() ? "\"" : ",\"") + std::to_string(row->PlayerId) + "\":" + ToJson(row);
  }
  if (!root.PlayersInfo) root.PlayersInfo = std::make_shared<PlayersInfo>();
  root.PlayersInfo->Update(*Json::Deserialize<PlayersInfo>("{" + players + "}"));
}

bool PlayersBrowserController::IsSuccessfulResult() const {
  // Letter case does not matter. Before any answer the result is empty, which is not a success.
  return strcasecmp(_result.c_str(), "ok") == 0;
}

std::string PlayersBrowserController::GetResultInfo() const {
  if (IsSuccessfulResult()) return {};
  std::string tag = "PLAYER_SEARCH_RESULT_" + _result;
  // A code such as not_found becomes PLAYER_SEARCH_RESULT_NOT_FOUND. The parameter is unsigned
  // because toupper is undefined for negative values.
  std::ranges::transform(tag, tag.begin(), [](unsigned char c) { return std::toupper(c); });
  std::string text;
  ILocalization* texts = GameServices::Localization();
  const bool isKnown = texts != nullptr && texts->TryTranslate(text, tag);
  // A code without a translation is shown as it came.
  return isKnown && !text.empty() ? text : _result;
}

}  // namespace Zemlo
