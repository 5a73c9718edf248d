#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/data/Array.h"
#include "game/flow/Actions.h"
#include "game/model/player/PlayersInfo.h"
#include "game/net/Request.h"

namespace Zemlo {

// The result code of the last search, a bare text: "ok", or the reason why it found nothing.
class PlayerSearchResult : public Bridge {
 public:
  const std::string& Value() const { return _value; }
  void Clear() override { _value.clear(); }

  void ReadJson(JsonReader& reader) { ReadValue(reader, _value); }
  void WriteJson(JsonWriter& writer) const { writer.Text(_value); }

 protected:
  bool UpdateInternal(Bridge& other, bool keepDeleted) override;

 private:
  std::string _value;
};

class SearchedPlayer : public PlayerInfo {
 public:
  std::int32_t Index = 0;
  std::int64_t PlayerId = 0;

  void SetIndex(std::int32_t index) { Index = index; }

 protected:
  void OnUpdate() override;
};

class PlayerSearchRows : public Array<SearchedPlayer> {};

namespace Messages {

struct PlayerSearchMessage : Request<"player/searchplayer", Text<"name">, TextIfGiven<"country">> {
  using Request::Request;
};

}  // namespace Messages

// Searches players by name. The found players become known to all views. Answers to earlier searches are ignored.
class PlayersBrowserController {
 public:
  static PlayersBrowserController& Instance();

  // The callback is skipped if another search has begun.
  void SearchPlayers(const std::string& name, Finished onFinish);
  void Clear();

  bool IsSuccessfulResult() const;
  // Explains a failed search in the player's language. Empty after a successful one.
  std::string GetResultInfo() const;
  const std::vector<std::int64_t>& Found() const { return _found; }  // player ids

 private:
  void TakeResult();

  int _search = 0;
  std::string _result;
  std::vector<std::int64_t> _found;
};

}  // namespace Zemlo
