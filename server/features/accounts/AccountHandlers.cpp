#include <algorithm>

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include "server/base/Secrets.h"
#include "server/base/Text.h"
#include "server/game/Game.h"

// Cross-game accounts: registration, sign-in and linking a player. Emails are not sent; read them at /mail/<address>.

namespace Server {

namespace {

constexpr int PasswordHashRounds = 100'000;
constexpr std::size_t MinPasswordLength = 6;

using Form = std::map<std::string, std::string>;

std::string UrlDecode(std::string_view text) {
  std::string plain;
  for (std::size_t at = 0; at < text.size(); ++at) {
    if (text[at] == '%' && at + 2 < text.size()) {
      plain += static_cast<char>(std::strtol(std::string(text.substr(at + 1, 2)).c_str(), nullptr, 16));
      at += 2;
    } else {
      plain += text[at] == '+' ? ' ' : text[at];
    }
  }
  // Invalid UTF-8 could not be saved as JSON.
  if (Json::parse(Json(plain).dump(-1, ' ', false, Json::error_handler_t::ignore)) != plain)
    throw Refusal("The form is not valid UTF-8");
  return plain;
}

Form ReadForm(const HttpRequest& request) {
  Form form;
  for (const auto& field : Split(request.Body, '&')) {
    auto equals = std::min(field.find('='), field.size());
    form[UrlDecode(field.substr(0, equals))] =
        UrlDecode(std::string_view(field).substr(std::min(equals + 1, field.size())));
  }
  return form;
}

// Passwords are stored as salted PBKDF2 hashes.
std::string HashPassword(const std::string& password, const std::string& salt) {
  std::string key(32, '\0');
  PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                    reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                    PasswordHashRounds, EVP_sha256(), static_cast<int>(key.size()),
                    reinterpret_cast<unsigned char*>(key.data()));
  return Digest(key);
}

Json& Accounts(Game& game) {
  Json& accounts = game.Notes("game accounts");
  if (accounts.is_null()) accounts = Json::object();
  return accounts;
}

HttpAnswer StatusAnswer(const char* status) {
  return {200, "application/json", Json{{"status", status}}.dump()};
}

void SetPassword(Json& account, const std::string& password) {
  account["salt"] = NewToken();
  account["password"] = HashPassword(password, account["salt"]);
}

void SendCode(Json& account) {
  std::uint32_t number = 0;
  RAND_bytes(reinterpret_cast<unsigned char*>(&number), sizeof number);
  account["code"] = fmt::format("{:06}", number % 1'000'000);
  account["tries"] = 0;
}

bool TakeCode(Json& account, const std::string& code) {
  std::string sent = account.value("code", "");
  if (sent.empty()) return false;
  bool matches = SecretsEqual(sent, code);
  account["tries"] = account["tries"].get<Int>() + 1;
  if (matches || account["tries"] >= 5) account["code"] = "";
  return matches;
}

// Social accounts are stored under keys without "@" and must not be reachable by email or password.
Json* FindAccount(Game& game, const std::string& email) {
  if (email.find('@') == std::string::npos) return nullptr;
  auto found = Accounts(game).find(ToLower(Trim(email)));
  return found == Accounts(game).end() ? nullptr : &*found;
}

HttpAnswer Register(Game& game, Form& form) {
  std::string email = ToLower(Trim(form["email"]));
  if (email.find('@') == std::string::npos || email.size() > 100) return StatusAnswer("invalid_email");
  if (form["password"].size() < MinPasswordLength) return StatusAnswer("password_too_short");
  if (form["acceptTerms"] != "True") return StatusAnswer("accept_terms");
  if (Json* known = FindAccount(game, email); known && known->value("confirmed", false))
    return StatusAnswer("email_taken");
  Json& account = Accounts(game)[email];
  account = {{"id", game.NewId()}, {"email", email}, {"confirmed", false}};
  SetPassword(account, form["password"]);
  SendCode(account);
  return StatusAnswer("confirm_email");
}

HttpAnswer ConfirmEmail(Game& game, Form& form) {
  Json* account = FindAccount(game, form["email"]);
  if (!account || !TakeCode(*account, form["token"])) return StatusAnswer("wrong_code");
  (*account)["confirmed"] = true;
  return StatusAnswer("ok");
}

// The answer does not reveal whether the address is registered.
HttpAnswer ResetPassword(Game& game, Form& form) {
  if (Json* account = FindAccount(game, form["email"])) SendCode(*account);
  return StatusAnswer("confirm_email");
}

HttpAnswer ConfirmReset(Game& game, Form& form) {
  if (form["password"].size() < MinPasswordLength) return StatusAnswer("password_too_short");
  Json* account = FindAccount(game, form["email"]);
  if (!account || !TakeCode(*account, form["token"])) return StatusAnswer("wrong_code");
  SetPassword(*account, form["password"]);
  account->erase("token");  // invalidates the session opened with the old password
  return StatusAnswer("ok");
}

Player* JoiningPlayer(Game& game, const std::string& token) {
  const Json& tokens = game.Notes("joining tokens");
  auto found = tokens.find(Digest(token));
  return token.empty() || found == tokens.end() ? nullptr : game.FindPlayer(*found);
}

HttpAnswer SignedIn(Game& game, Form& form, Json& account) {
  Player* player = JoiningPlayer(game, form["game_token"]);
  Int linked = account.value("player", Int{0});
  if (player && linked == 0 && form["confirm_assign"] == "1") {
    account["player"] = linked = player->Id;
    player->Platforms |= 8;
    player->Notes["yurtid"] = account["id"];
    game.MarkChanged(player->Id);
  }
  std::string token = NewToken();
  account["token"] = Digest(token);
  return {200, "application/json",
          Json{{"status", "ok"},
               {"token", token},
               {"email", account["email"]},
               {"yurt_id", account["id"]},
               {"assign_possible", player && linked == 0 ? 1 : 0},
               {"game_connected", linked != 0 ? 1 : 0}}
              .dump()};
}

HttpAnswer PasswordLogin(Game& game, Form& form) {
  Json* account = FindAccount(game, form["email"]);
  bool matches = account && SecretsEqual((*account)["password"].get<std::string>(),
                                         HashPassword(form["password"], (*account)["salt"]));
  if (!matches) return StatusAnswer("wrong_login");
  if (!account->value("confirmed", false)) return StatusAnswer("confirm_email");
  return SignedIn(game, form, *account);
}

HttpAnswer SocialLogin(Game& game, Form& form) {
  if (form["token"].empty()) return StatusAnswer("wrong_login");
  std::string name = Digest(form["token"]);
  if (!Accounts(game).contains(name)) {
    if (form["acceptTerms"] != "True") return StatusAnswer("accept_terms");
    Accounts(game)[name] = {{"id", game.NewId()}, {"email", ""}, {"confirmed", true}};
  }
  return SignedIn(game, form, Accounts(game)[name]);
}

template <HttpAnswer (*Serve)(Game&, Form&)>
HttpAnswer WithForm(Game& game, const HttpRequest& request) {
  if (request.Method != "POST") return {405, "text/plain", "Method not allowed"};
  Form form = ReadForm(request);
  return Serve(game, form);
}

HttpAnswer ReadMail(Game& game, const HttpRequest& request) {
  Json* account = FindAccount(game, UrlDecode(request.Path.substr(6)));
  std::string code = account ? account->value("code", "") : "";
  return {200, "text/plain", code.empty() ? "No mail" : "Your code is " + code};
}

void GetJoiningToken(Call& call) {
  std::string token = NewToken();
  Json& tokens = call.Game.Notes("joining tokens");
  if (tokens.is_null()) tokens = Json::object();
  std::erase_if(tokens.get_ref<Json::object_t&>(), [&](const auto& entry) { return entry.second == call.Me.Id; });
  tokens[Digest(token)] = call.Me.Id;
  call.Answer["yurt"] = {{"joining_token", token}};
}

void GetCoins(Call& call) {
  call.Answer["yurt"] = {{"ycoins", 0}};
}

void LoginByAccount(AnonymousCall& call) {
  std::string token = Digest(call.Request.Text("yurt_token"));
  for (const auto& account : Accounts(call.Game)) {
    if (account.value("token", "") != token) continue;
    Player* player = call.Game.FindPlayer(account.value("player", Int{0}));
    if (!player) throw Refusal("No player is linked to this account");
    std::string login = NewToken();
    call.Game.AddToken(*player, login);
    call.Answer["login"] = {{"id", player->Id}, {"token", login}};
    return;
  }
  throw Refusal("Please sign in again");
}

Json AccountId(Game&, Player& me) {
  auto id = me.Notes.find("yurtid");
  return {{"yurtid", id == me.Notes.end() ? Json(0) : id->second}};
}

void AddAccountSetup(Call& call) {
  call.Answer["setup"].update(
      {{"yurt_enabled", true}, {"yurt_fb_login_enabled", true}, {"yurt_startup_login_enabled", false}});
}

const FeatureRegistration AccountsFeature({.Name = "accounts",
                                           .AnonymousTasks = {{"loginbyyurtid", LoginByAccount}},
                                           .Tasks = {{"yurt/getjoiningtoken", GetJoiningToken},
                                                     {"yurt/getycoins", GetCoins}},
                                           .Members = {{"player", AccountId}},
                                           .HttpRoutes = {{"/account/login/", WithForm<PasswordLogin>},
                                                          {"/account/facebook-login/", WithForm<SocialLogin>},
                                                          {"/account/gmail-login/", WithForm<SocialLogin>},
                                                          {"/account/register/", WithForm<Register>},
                                                          {"/account/confirm-email/", WithForm<ConfirmEmail>},
                                                          {"/account/reset-password/", WithForm<ResetPassword>},
                                                          {"/account/reset-password-confirm/", WithForm<ConfirmReset>},
                                                          {"/mail/", ReadMail}},
                                           .OnLogin = AddAccountSetup});

}  // namespace

}  // namespace Server
