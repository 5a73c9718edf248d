/*
 * Stores uploaded pictures as Base64 by player id in the world's state and serves them over HTTP.
 * GetAvatar looks for an upload first, then gives a bot a picture from the catalogue, and answers
 * 404 for others. An upload and the player's AvatarSince are set together, and cleared together
 * when the player is deleted.
 */
#include <fstream>
#include <sstream>

#include <openssl/evp.h>

#include "server/base/Text.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Form.h"
#include "server/game/Game.h"

// HTTP routes for the players' pictures.

namespace Server {

namespace {

constexpr std::size_t MaxAvatarSize = 512 * 1024;
constexpr std::string_view PngSignature = "\x89PNG\r\n\x1a\n";

struct AvatarState {
  std::map<std::string, std::string> Pictures;  // Base64 PNG by player id

  SAVED_FIELDS(AvatarState, Pictures)
};

std::string LastPathSegment(const HttpRequest& request) {
  return request.Path.substr(request.Path.rfind('/') + 1);
}

std::string EncodeBase64(std::string_view bytes) {
  // Base64 takes four characters for every three bytes begun, and EVP_EncodeBlock also writes a
  // closing zero byte, which the added 1 makes room for and resize cuts off. Four bytes need 4 *
  // (6 / 3) + 1 = 9 here and end as 8 characters.
  std::string text(4 * ((bytes.size() + 2) / 3) + 1, '\0');
  int length = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                               reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
  text.resize(static_cast<std::size_t>(length));
  return text;
}

std::string DecodeBase64(const std::string& text) {
  std::string bytes(3 * (text.size() / 4) + 1, '\0');
  int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                               reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
  // EVP_DecodeBlock counts padding as decoded zero bytes, so one byte is dropped for each "=" at
  // the end: "TQ==" yields 3 bytes, of which 1 remains.
  bytes.resize(static_cast<std::size_t>(std::max(0, length)) - (text.ends_with("==")  ? 2
                                                                : text.ends_with('=') ? 1
                                                                                      : 0));
  return bytes;
}

// Every bot has one of the catalogue's pictures whose names start with "avatar_".
std::optional<std::string> PictureOfBot(const Game& game, const Player& bot) {
  std::vector<std::filesystem::path> pictures;
  std::error_code ignored;
  // With the error code, a missing folder gives an empty iteration instead of an exception, and
  // the bot has no picture.
  for (const auto& file : std::filesystem::directory_iterator(game.Options.Content / "assets", ignored))
    if (file.path().filename().string().starts_with("avatar_")) pictures.push_back(file.path());
  if (pictures.empty()) return {};
  // The order of a directory listing is unspecified, and without sorting a bot's picture could
  // change between requests.
  std::ranges::sort(pictures);
  // The members of a guild have consecutive ids, and pictures of one character have similar names.
  constexpr std::size_t step = 83;
  std::ostringstream content;
  // With 10 pictures, the bots 1, 2 and 3 get the indexes 3, 6 and 9. Because 83 is prime,
  // consecutive ids use every picture before one repeats, unless the count is a multiple of 83.
  content
      << std::ifstream(pictures[static_cast<std::size_t>(bot.Id) * step % pictures.size()], std::ios::binary).rdbuf();
  return content.str();
}

HttpResponse GetAvatar(Game& game, const HttpRequest& request) {
  const std::string id = LastPathSegment(request);
  const auto& pictures = game.World.State<AvatarState>().Pictures;
  if (const auto uploaded = pictures.find(id); uploaded != pictures.end())
    return {200, "image/png", DecodeBase64(uploaded->second)};
  const Player* player = game.FindPlayer(ToNumber(id).value_or(0));
  const auto picture = player && player->IsBot() ? PictureOfBot(game, *player) : std::nullopt;
  return picture ? HttpResponse{200, "image/png", *picture}
                 : HttpResponse{404, "text/plain", "This player has no avatar"};
}

HttpResponse UploadAvatar(Game& game, const HttpRequest& request) {
  auto fields = ReadMultipartForm(request);
  Player* player = game.FindByToken(fields["token"]);
  if (!player) return {403, "text/plain", "Please log in"};
  const std::string& picture = fields["file"];
  if (!picture.starts_with(PngSignature) || picture.size() > MaxAvatarSize)
    return {400, "text/plain", "The avatar must be a PNG file of at most 512 KiB"};
  game.World.State<AvatarState>().Pictures[std::to_string(player->Id)] = EncodeBase64(picture);
  player->AvatarSince = game.Now();
  game.MarkChanged(player->Id);
  PushPlayer(game, *player);
  return {};
}

void EraseAvatar(Game& game, Player& player) {
  game.World.State<AvatarState>().Pictures.erase(std::to_string(player.Id));
  player.AvatarSince = 0;
}

const FeatureRegistration AvatarsFeature({.Name = "avatars",
                                          .HttpRoutes = {{"/avatar/", GetAvatar}, {"/api/uploadavatar/", UploadAvatar}},
                                          .OnDeletion = EraseAvatar});

}  // namespace

}  // namespace Server
