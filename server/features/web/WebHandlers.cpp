#include <fmt/format.h>
#include <openssl/evp.h>

#include "server/game/Form.h"
#include "server/game/Game.h"

// HTTP routes for avatars and client reports.

namespace Server {

namespace {

constexpr std::size_t MaxAvatarSize = 512 * 1024;
constexpr std::string_view PngSignature = "\x89PNG\r\n\x1a\n";

struct AvatarState {
  std::map<std::string, std::string> Pictures;  // Base64 PNG by player id

  SAVED_FIELDS(AvatarState, Pictures)
};

HttpAnswer AnswerOk(Game&, const HttpRequest&) {
  return {200, "application/json", R"({"status":"ok"})"};
}

std::string LastPathSegment(const HttpRequest& request) {
  return request.Path.substr(request.Path.rfind('/') + 1);
}

std::string EncodeBase64(std::string_view bytes) {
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
  bytes.resize(static_cast<std::size_t>(std::max(0, length)) - (text.ends_with("==")  ? 2
                                                                : text.ends_with('=') ? 1
                                                                                      : 0));
  return bytes;
}

HttpAnswer GetAvatar(Game& game, const HttpRequest& request) {
  const auto& pictures = game.World.State<AvatarState>().Pictures;
  auto found = pictures.find(LastPathSegment(request));
  if (found == pictures.end()) return {404, "text/plain", "This player has no avatar"};
  return {200, "image/png", DecodeBase64(found->second)};
}

HttpAnswer UploadAvatar(Game& game, const HttpRequest& request) {
  auto fields = ReadMultipartForm(request);
  Player* player = game.FindByToken(fields["token"]);
  if (!player) return {403, "text/plain", "Please log in"};
  const std::string& picture = fields["file"];
  if (!picture.starts_with(PngSignature) || picture.size() > MaxAvatarSize)
    return {400, "text/plain", "The avatar must be a PNG file of at most 512 KiB"};
  game.World.State<AvatarState>().Pictures[std::to_string(player->Id)] = EncodeBase64(picture);
  player->AvatarSince = game.Now();
  game.MarkChanged(player->Id);
  return {};
}

HttpAnswer GetCountry(Game&, const HttpRequest&) {
  return {200, "application/json", R"({"country_code":"PL"})"};
}

const FeatureRegistration WebFeature({.Name = "web",
                                      .HttpRoutes = {{"/ping/", AnswerOk},
                                                     {"/debug/", AnswerOk},
                                                     {"/client/", AnswerOk},
                                                     {"/check", GetCountry},
                                                     {"/avatar/", GetAvatar},
                                                     {"/api/uploadavatar/", UploadAvatar}}});

}  // namespace

}  // namespace Server
