/*
 * Keeps up to 20 uploaded performance sessions in the world state and serves them back as indented
 * JSON from the same route.
 */
#include "server/game/Form.h"
#include "server/game/Game.h"

namespace Server {

namespace {

constexpr std::size_t MaxPerformanceUploads = 20;

struct PerformanceUploads {
  std::vector<Json> Sessions;  // oldest first

  SAVED_FIELDS(PerformanceUploads, Sessions)
};

// A POST stores the session in its form. A GET lists the stored sessions.
HttpResponse HandlePerformanceUpload(Game& game, const HttpRequest& request) {
  auto& sessions = game.World.State<PerformanceUploads>().Sessions;
  if (request.Method != "POST") return {200, "application/json", Json(sessions).dump(2)};

  Form form = ReadForm(request);
  // The parser drops values nested deeper than 16 levels instead of refusing the whole upload.
  // With exceptions turned off, malformed text gives a discarded value, which then fails the type
  // check below.
  const auto isShallow = [](int depth, Json::parse_event_t, Json&) { return depth <= 16; };
  const Json main = Json::parse(form["main"], isShallow, false);
  const Json extra = form["extra"].empty() ? Json::array() : Json::parse(form["extra"], isShallow, false);
  if (!main.is_object() || !extra.is_array()) return {400, "application/json", R"({"status":"error"})"};
  // At 20 stored sessions the oldest makes room first, so an upload does not push the list past
  // the limit.
  if (sessions.size() >= MaxPerformanceUploads) sessions.erase(sessions.begin());
  sessions.push_back({{"main", main}, {"extra", extra}});
  return {200, "application/json", R"({"status":"ok"})"};
}

const FeatureRegistration PerformanceFeature({.Name = "performance",
                                              .HttpRoutes = {{"/client/performance/", HandlePerformanceUpload}}});

}  // namespace

}  // namespace Server
