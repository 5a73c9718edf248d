#include <fstream>
#include <sstream>

#include "server/base/Text.h"
#include "server/game/Game.h"

// HTTP routes for the catalogue's files and for the statistics of their downloads.

namespace Server {

namespace {

constexpr std::string_view AssetsPrefix = "/assets/";

// How many runs had to download a file, by file id: in their first minutes, and later.
struct AssetLoadStats {
  std::map<std::string, Int> Early;
  std::map<std::string, Int> Late;

  SAVED_FIELDS(AssetLoadStats, Early, Late)
};

// Serves only files directly in the assets folder, which rules out path traversal.
HttpResponse GetAsset(Game& game, const HttpRequest& request) {
  const std::string name = request.Path.substr(AssetsPrefix.size());
  const auto file = game.Options.Content / "assets" / name;
  const bool isPlainName = !name.starts_with('.') && name.find('/') == std::string::npos;
  if (game.Options.Content.empty() || !isPlainName || !std::filesystem::is_regular_file(file))
    return {404, "text/plain", "There is no such file"};
  std::ostringstream content;
  content << std::ifstream(file, std::ios::binary).rdbuf();
  return {200, "application/octet-stream", content.str()};
}

// A POST adds the ids in its form. Every request is answered with the totals.
HttpResponse CountAssetLoads(Game& game, const HttpRequest& request) {
  auto& stats = game.World.State<AssetLoadStats>();
  for (const std::string& field : Split(request.Method == "POST" ? request.Body : "", '&')) {
    const std::vector<std::string> parts = Split(field, '=');
    const std::optional<Int> id = parts.size() == 2 ? ToNumber(parts[1]) : std::nullopt;
    if (id && parts[0] == "FilesFirst") ++stats.Early[std::to_string(*id)];
    if (id && parts[0] == "FilesOther") ++stats.Late[std::to_string(*id)];
  }
  return {200, "application/json", Json{{"early", stats.Early}, {"late", stats.Late}}.dump()};
}

const FeatureRegistration AssetsFeature(
    {.Name = "assets", .HttpRoutes = {{AssetsPrefix, GetAsset}, {"/client/file-stats/", CountAssetLoads}}});

}  // namespace

}  // namespace Server
