/*
 * Answers a few fixed HTTP paths with constant JSON; the path alone selects the reply, because
 * neither handler looks at the game or the request.
 */
#include "server/game/Game.h"

// HTTP routes for client reports.

namespace Server {

namespace {

HttpResponse AnswerOk(Game&, const HttpRequest&) {
  return {200, "application/json", R"({"status":"ok"})"};
}

HttpResponse GetCountry(Game&, const HttpRequest&) {
  return {200, "application/json", R"({"country_code":"PL"})"};
}

const FeatureRegistration WebFeature(
    {.Name = "web",
     .HttpRoutes = {{"/ping/", AnswerOk}, {"/debug/", AnswerOk}, {"/client/", AnswerOk}, {"/check", GetCountry}}});

}  // namespace

}  // namespace Server
