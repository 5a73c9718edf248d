/*
 * Keeps accounts that are opened by password or social token and can each be linked to one player.
 * The HTTP handlers create and confirm accounts and end in SignedIn, which opens a session. Its
 * token later lets LoginByAccount log in the linked player, or create one. To link an existing
 * player, the game first gets a joining token, which comes back in the sign-in form as
 * "game_token". The link is stored both in the account and in the player's state, so LinkAccount
 * and UnlinkAccount change the two together.
 */
#include <algorithm>

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include "server/base/Secrets.h"
#include "server/base/Text.h"
#include "server/features/accounts/Accounts.h"
#include "server/game/Form.h"
#include "server/game/Rules.h"

// Cross-game accounts: registration, sign-in and linking a player. Emails are not sent; read them at /mail/<address>.

namespace Server {

namespace {

// The number is not stored with the hashes, so changing it makes every existing password fail.
constexpr int PasswordHashRounds = 100'000;
// Counted in bytes, not in characters.
constexpr std::size_t MinPasswordLength = 6;
constexpr std::size_t MaxAccountSessions = 16;
constexpr Int MaxCodeAttempts = 5;

// Passwords are stored as salted PBKDF2 hashes.
std::string HashPassword(const std::string& password, const std::string& salt) {
  std::string key(32, '\0');
  PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                    reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                    PasswordHashRounds, EVP_sha256(), static_cast<int>(key.size()),
                    reinterpret_cast<unsigned char*>(key.data()));
  // Turns the raw key into hex digits, which can be saved as text.
  return Digest(key);
}

// A social account has no salt or password hash, and its email may be empty. Player mirrors
// LinkedAccountState on the other side.
struct Account {
  Int Id = 0;
  Int Player = 0;  // 0 until a player is linked
  std::string Email, Salt, PasswordHash;
  std::vector<std::string> SessionDigests;  // oldest first
  Int Coins = 0;
  bool Confirmed = false;
  std::string MailedCode;  // empty if no code is outstanding
  // Wrong tries since the current code was made.
  Int CodeAttempts = 0;

  SAVED_FIELDS(Account, Id, Player, Email, Salt, PasswordHash, SessionDigests, Coins, Confirmed, MailedCode,
               CodeAttempts)
};

struct AccountsState {
  // The two kinds of key cannot collide: an email contains "@", while a digest has only hex
  // digits.
  std::map<std::string, Account> Accounts;   // by email, or by the digest of a social token
  std::map<std::string, Int> JoiningTokens;  // player id by token digest

  SAVED_FIELDS(AccountsState, Accounts, JoiningTokens)
};

// The player's side of the link; 0 means no account.
struct LinkedAccountState {
  Int Account = 0;

  SAVED_FIELDS(LinkedAccountState, Account)
};

std::map<std::string, Account>& Accounts(Game& game) {
  return game.World.State<AccountsState>().Accounts;
}

// The HTTP status is 200 even for a refusal; the client has to read the "status" field.
HttpResponse StatusAnswer(std::string_view status) {
  return {200, "application/json", Json{{"status", status}}.dump()};
}

void SetPassword(Account& account, const std::string& password) {
  // A new salt each time, so setting the same password again gives a different hash.
  account.Salt = NewToken();
  account.PasswordHash = HashPassword(password, account.Salt);
}

void SendCode(Account& account) {
  std::uint32_t number = 0;
  RAND_bytes(reinterpret_cast<unsigned char*>(&number), sizeof number);
  // Padded to six digits, so 42 becomes "000042". It stays in the account, where ReadMail finds
  // it.
  account.MailedCode = fmt::format("{:06}", number % 1'000'000);
  account.CodeAttempts = 0;
}

// After too many attempts, a new code replaces the mailed one.
bool TakeCode(Account& account, const std::string& code) {
  // Without this, an empty input would match the empty string that means no code.
  if (account.MailedCode.empty()) return false;
  bool matches = SecretsEqual(account.MailedCode, Trim(code));
  // A code works only once. Wrong tries count 1 to 4, and the fifth makes a new code, which sets
  // the count back to 0.
  if (matches)
    account.MailedCode.clear();
  else if (++account.CodeAttempts >= MaxCodeAttempts)
    SendCode(account);
  return matches;
}

// Social accounts are stored under keys without "@" and must not be reachable by email or password.
Account* FindAccount(Game& game, const std::string& email) {
  if (email.find('@') == std::string::npos) return nullptr;
  // Must normalize as Register does for its keys, or accounts would not be found.
  auto found = Accounts(game).find(FoldCase(Trim(email)));
  return found == Accounts(game).end() ? nullptr : &found->second;
}

HttpResponse Register(Game& game, Form& form) {
  std::string email = FoldCase(Trim(form["email"]));
  if (email.find('@') == std::string::npos || email.size() > 100) return StatusAnswer("invalid_email");
  if (form["password"].size() < MinPasswordLength) return StatusAnswer("password_too_short");
  if (form["acceptTerms"] != "True") return StatusAnswer("accept_terms");
  // An unconfirmed account may be registered again. It could not sign in yet, so no session or
  // player link is lost.
  if (Account* known = FindAccount(game, email); known && known->Confirmed) return StatusAnswer("email_taken");
  Account& account = Accounts(game)[email];
  // Resets all other fields too, and gives the account a new id.
  account = {.Id = game.NewId(), .Email = email};
  SetPassword(account, form["password"]);
  SendCode(account);
  return StatusAnswer("confirm_email");
}

HttpResponse ConfirmEmail(Game& game, Form& form) {
  Account* account = FindAccount(game, form["email"]);
  if (!account || !TakeCode(*account, form["token"])) return StatusAnswer("wrong_code");
  account->Confirmed = true;
  return StatusAnswer("ok");
}

// The answer does not reveal whether the address is registered.
HttpResponse ResetPassword(Game& game, Form& form) {
  if (Account* account = FindAccount(game, form["email"])) SendCode(*account);
  return StatusAnswer("confirm_email");
}

HttpResponse ConfirmReset(Game& game, Form& form) {
  // Checked before the code is taken, so that a password that is too short does not use it up.
  if (form["password"].size() < MinPasswordLength) return StatusAnswer("password_too_short");
  Account* account = FindAccount(game, form["email"]);
  if (!account || !TakeCode(*account, form["token"])) return StatusAnswer("wrong_code");
  SetPassword(*account, form["password"]);
  account->Confirmed = true;        // the code proves the address
  account->SessionDigests.clear();  // ends the sessions opened with the old password
  return StatusAnswer("ok");
}

// Finds the player who asked for this token, or null if it is empty or unknown. The token is not
// used up, so it serves a first sign-in and then the one that confirms the link. NewJoiningToken
// replaces it.
Player* JoiningPlayer(Game& game, const std::string& token) {
  const auto& tokens = game.World.State<AccountsState>().JoiningTokens;
  auto found = tokens.find(Digest(token));
  return token.empty() || found == tokens.end() ? nullptr : game.FindPlayer(found->second);
}

Int AccountOf(const Player& player) {
  return player.State<LinkedAccountState>().Account;
}

// Links an account and a player, neither of which may be linked to another. Returns the status.
std::string_view LinkAccount(Game& game, Account& account, Player* player) {
  if (!player) return "wrong_game_token";
  // Comes before the next check, which would otherwise refuse a repeated confirmation.
  if (account.Player == player->Id) return "ok";
  if (account.Player != 0 || AccountOf(*player) != 0) return "already_connected";
  account.Player = player->Id;
  player->Platforms |= 8;
  // Both sides are set only after all checks, so a refused link changes nothing.
  player->State<LinkedAccountState>().Account = account.Id;
  game.MarkChanged(player->Id);
  return "ok";
}

// The common end of password and social sign-in; the caller has already established who owns the
// account. It links the player if asked, then opens a session.
HttpResponse SignedIn(Game& game, Form& form, Account& account) {
  Player* player = JoiningPlayer(game, form["game_token"]);
  if (form["confirm_assign"] == "1") {
    // A refused link ends the sign-in before a session is created.
    if (auto status = LinkAccount(game, account, player); status != "ok") return StatusAnswer(status);
  }
  // The client may name the player only once the link is confirmed.
  bool canAssign = account.Player == 0 && (!player || AccountOf(*player) == 0);
  std::string token = NewToken();
  auto& sessions = account.SessionDigests;
  // Drops the oldest session to make room, so the list never exceeds 16.
  if (sessions.size() >= MaxAccountSessions) sessions.erase(sessions.begin());
  // The token itself goes only to the client; LoginByAccount compares digests.
  sessions.push_back(Digest(token));
  return {200, "application/json",
          Json{{"status", "ok"},
               {"token", token},
               {"email", account.Email},
               {"yurt_id", account.Id},
               {"assign_possible", canAssign ? 1 : 0},
               {"game_connected", account.Player != 0 ? 1 : 0}}
              .dump()};
}

HttpResponse PasswordLogin(Game& game, Form& form) {
  Account* account = FindAccount(game, form["email"]);
  // An unknown email and a wrong password get the same answer. The password is checked before
  // Confirmed, so only its owner learns that the email awaits confirmation.
  bool matches = account && SecretsEqual(account->PasswordHash, HashPassword(form["password"], account->Salt));
  if (!matches) return StatusAnswer("wrong_login");
  if (account->Confirmed) return SignedIn(game, form, *account);
  // Keeps an outstanding code, so that another login attempt does not invalidate the one already
  // mailed.
  if (account->MailedCode.empty()) SendCode(*account);
  return StatusAnswer("confirm_email");
}

// There is no provider to ask, so the token is trusted. It has the form "identity" or "identity:email".
HttpResponse SocialLogin(Game& game, Form& form) {
  const std::string& token = form[form["token"].empty() ? "auth_token" : "token"];
  if (token.empty()) return StatusAnswer("wrong_login");
  auto colon = token.find(':');
  // Only the identity makes the key, so "abc" and "abc:me@home" lead to the same account.
  std::string name = Digest(token.substr(0, colon));
  // Terms and email matter only at the first sign-in; later ones leave the stored email as it is.
  if (!Accounts(game).contains(name)) {
    if (form["acceptTerms"] != "True") return StatusAnswer("accept_terms");
    // A colon with nothing after it means that the email was asked for but not given.
    if (token.ends_with(':')) return StatusAnswer("missing_email");
    std::string email = colon == token.npos ? "" : Truncate(token.substr(colon + 1), 100);
    Accounts(game)[name] = {.Id = game.NewId(), .Email = email, .Confirmed = true};
  }
  return SignedIn(game, form, Accounts(game)[name]);
}

// Turns a form handler into a route handler. As the handler is a template argument, each instance
// is a plain function that fits the route table.
template <HttpResponse (*Serve)(Game&, Form&)>
HttpResponse WithForm(Game& game, const HttpRequest& request) {
  if (request.Method != "POST") return {405, "text/plain", "Method not allowed"};
  Form form = ReadForm(request);
  return Serve(game, form);
}

HttpResponse ReadMail(Game& game, const HttpRequest& request) {
  // Skips the six characters of "/mail/".
  std::string email = UrlDecode(request.Path.substr(6));
  std::ranges::replace(email, ' ', '+');  // in a path, unlike in a form, "+" is not a space
  Account* account = FindAccount(game, email);
  // An unknown address and one without a code both read as "No mail".
  std::string code = account ? account->MailedCode : "";
  return {200, "text/plain", code.empty() ? "No mail" : "Your code is " + code};
}

HttpResponse AccountPage(Game&, const HttpRequest&) {
  return {200, "text/plain", "The account's web page would open here."};
}

void GetJoiningToken(Call& call) {
  // Each request invalidates the player's previous joining token.
  call.Answer["yurt"] = {{"joining_token", NewJoiningToken(call.Game, call.Me.Id)}};
}

// Searches all accounts for the one linked to the caller, or returns null. LinkAccount ensures
// that there is at most one.
Account* OwnAccount(Call& call) {
  for (auto& [key, account] : Accounts(call.Game))
    if (account.Player == call.Me.Id) return &account;
  return nullptr;
}

void GetCoins(Call& call) {
  const Account* account = OwnAccount(call);
  call.Answer["yurt"] = {{"ycoins", account ? account->Coins : 0}};
}

void AddAccountCoins(Call& call, const CommandArguments& arguments) {
  Account* account = OwnAccount(call);
  if (!account) throw Refusal("The player is not linked to an account");
  // A negative count adds nothing.
  account->Coins += std::max<Int>(0, arguments.Number(0, 100));
  // Puts the new balance into the answer.
  GetCoins(call);
}

// Trades an account session for a game login. The session stays open, so the same token can be
// used again.
void LoginByAccount(AnonymousCall& call) {
  std::string token = Digest(call.Request.Text("yurt_token"));
  for (auto& [key, account] : Accounts(call.Game)) {
    if (std::ranges::count(account.SessionDigests, token) == 0) continue;
    std::string login = NewToken();
    Player* player = call.Game.FindPlayer(account.Player);
    if (player) {
      // Adds a login token for the existing player.
      call.Game.AddToken(*player, login);
    } else {
      // The account has no player to return to, so it gets a new one, linked at once.
      player = &NewPlayer(call.Game, login);
      player->Country = Truncate(call.Request.Text("country_code", ""), 2);
      player->Language = Truncate(call.Request.Text("lang", "en"), 8);
      LinkAccount(call.Game, account, player);
    }
    call.Answer["login"] = {{"id", player->Id}, {"token", login}};
    return;
  }
  throw Refusal("Please sign in again");
}

Json AccountId(Game&, Player& me) {
  return {{"yurtid", AccountOf(me)}};
}

void AddAccountSetup(Call& call) {
  call.Answer["setup"].update(AccountSwitches());
}

// The handlers above are local to this file and are reached through this table.
const FeatureRegistration AccountsFeature(
    {.Name = "accounts",
     .AnonymousTasks = {{"loginbyyurtid", LoginByAccount}},
     .Tasks = {{"yurt/getjoiningtoken", GetJoiningToken}, {"yurt/getycoins", GetCoins}},
     .Members = {{"player", AccountId}},
     .HttpRoutes = {{"/account/login/", WithForm<PasswordLogin>},
                    {"/account/facebook-login/", WithForm<SocialLogin>},
                    {"/account/gmail-login/", WithForm<SocialLogin>},
                    {"/account/register/", WithForm<Register>},
                    {"/account/confirm-email/", WithForm<ConfirmEmail>},
                    {"/account/reset-password/", WithForm<ResetPassword>},
                    {"/account/reset-password-confirm/", WithForm<ConfirmReset>},
                    {"/account/page", AccountPage},
                    {"/mail/", ReadMail}},
     .Commands = {{"addycoins", "Gives coins to the linked account", {"count"}, AddAccountCoins}},
     .OnLogin = AddAccountSetup});

}  // namespace

Json AccountSwitches() {
  return {{"yurt_enabled", true}, {"yurt_fb_login_enabled", true}, {"yurt_startup_login_enabled", true}};
}

std::string NewJoiningToken(Game& game, Int player) {
  std::string token = NewToken();
  auto& tokens = game.World.State<AccountsState>().JoiningTokens;
  // Leaves at most one joining token per player.
  std::erase_if(tokens, [&](const auto& entry) { return entry.second == player; });
  tokens[Digest(token)] = player;
  return token;
}

// Clears both sides of the link. The account keeps its coins and sessions, and both it and the
// player can be linked again.
void UnlinkAccount(Game& game, Player& player) {
  for (auto& [key, account] : Accounts(game))
    if (account.Player == player.Id) account.Player = 0;
  player.State<LinkedAccountState>().Account = 0;
}

// Returns 0 both for an unknown account and for one without a player.
Int PlayerOfAccount(const Game& game, Int id) {
  for (const auto& [key, account] : game.World.State<AccountsState>().Accounts)
    if (account.Id == id) return account.Player;
  return 0;
}

}  // namespace Server
