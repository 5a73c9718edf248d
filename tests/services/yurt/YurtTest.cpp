/*
 * Sets up a playable client for the account tests: a real server in the process, a network client
 * connected to it, scripted social logins, and a panel stack with the account card on its main
 * panel. The constructor ends with a new logged-in player. The helpers then act as the player
 * would, and nearly all of their waiting goes through FramesUntil, which keeps network replies,
 * panels and layout moving. Collected log text is shared state that Log and PostCount read.
 */
#include "tests/services/yurt/YurtTest.h"

#include "engine/controls/TextInput.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/device/MailComposer.h"

namespace Halvik {

TYPE(YurtTestPlayer, Bridge) {
  Member("id", &YurtTestPlayer::Id);
  Member("yurtid", &YurtTestPlayer::YurtId);
}
TYPE(YurtTestRoot, Connection::Model::Root) {
  Member("login", &YurtTestRoot::Login);
  Member("player", &YurtTestRoot::Player);
}
TYPE(YurtTestPanels, PanelsManagerBase) {}

class YurtTestHome : public GamePanel<> {};
TYPE(YurtTestHome, GamePanel<>) {}

namespace {

// Anchors at the parent's corners with zero offsets make the object fill its parent at any size,
// so it follows when Picture resizes the screen.
SceneObject& AddStretched(const std::string& name, SceneObject* parent) {
  SceneObject& object = SceneObject::Create(name, parent, false);
  object.Rect().SetAnchors({0, 0}, {1, 1});
  object.Rect().SetOffsets({}, {});
  return object;
}

}  // namespace

YurtTest::YurtTest() {
  Application::Start({.DataFolder = Folder});
  Theme::Load(Application::ContentFolder() / "theme.json");
  Templates::Forget();
  Root->GetComponent<Canvas>()->SetReferenceSize({1080, 1920});
  UseLanguage("en");
  // Subscribed before the server and client exist, so that what they log during startup is
  // collected too.
  Core->Logger->LogAdded.Subscribe(this, &YurtTest::AddToLog);

  Server = std::make_unique<Server::GameServer>(
      Server::Options{.Content = Application::ContentFolder(), .Speed = 1e-5, .Developer = true});
  const std::string address = "://127.0.0.1:" + std::to_string(Server->Port()) + "/";
  Connection->Servers = {{"dev", "ws" + address, "http" + address}};
  // Longer than the 60 seconds that FramesUntil allows, so a stuck request ends as a failed wait
  // with its description before the client gives up.
  Connection->WebClientConfig.ConnectionTimeoutSec = Connection->WebClientConfig.TimeoutSec = 90;
  Client = std::make_shared<GameNetworkClient>(Connection, [] {});
  Client->Initialize(Core->Logger,
                     {.Data = LiveData::Of(Live),
                      .Restart = [] {},
                      .ServerTypeProvider = [] { return "dev"; },
                      .UnLoggedMessageParams = [](NetworkMessage& message) { message.Add("version", "1.0"); },
                      .LoggedMessageParams =
                          [this](NetworkMessage& message) {
                            message.Add("version", "1.0");
                            // Read through the fixture when a message is built, so messages sent
                            // after a restart carry the new player's token.
                            message.Add("token", _gameToken);
                          }});

  Core->AddService(CredentialStore::Create(*Core, Folder / "key"));
  Core->AddService<IFacebook>(Facebook);
  Core->AddService<IGoogleSignIn>(Google);
  Yurt = YurtInitializer::Create(Live, Switches);
  Core->EventsHub->Subscribe<YurtTestPlayer>(this);
  Core->EventsHub->Subscribe<ErrorEventData>(this);

  SceneObject& panels = AddStretched("panels", Root);
  Panels = &panels.AddComponent<YurtTestPanels>();
  Home = &AddStretched("Main", &panels);
  Home->AddComponent<YurtTestHome>();
  Home->AddComponent<Image>().SetTint(*Color::Parse("blue"));
  panels.SetActive(true);
  Core->AddSceneService<IPanelsManager>(Panels);
  Panels->ShowPanel("Main");
  Templates::Create("YurtAccountCard", Home);

  BecomeNewPlayer();
}

YurtTest::~YurtTest() {
  // Done first, so that lines logged during the teardown no longer reach this object. The scene
  // and the client then end while Core is still there to serve them.
  Core->Logger->LogAdded.Unsubscribe(this, &YurtTest::AddToLog);
  SceneTree::DestroyAll();
  Client->StopClient("the test ends");
  Core->Shutdown();
}

void YurtTest::UseLanguage(const std::string& code) {
  std::ifstream file("content/texts/" + code + "/yurt.txt");
  // The first word is the tag and the rest of the line its text, without leading spaces. A T_YURT_
  // tag must have text after it, since substr throws if nothing but spaces follows.
  for (std::string tag, text; file >> tag && std::getline(file, text);) {
    if (tag.starts_with("T_YURT_")) Localization->Texts[tag] = text.substr(text.find_first_not_of(' '));
  }
  Core->EventsHub->Rise(std::make_shared<LocalizationChangedEvent>(code));
}

void YurtTest::Frame() {
  Core->Tick();
  FrameLoop::Step(0.1);
}

// The condition is tested before the first frame, so one that already holds costs no time. After a
// failure in the test it gives up at once, which spares the remaining waits their 60 seconds.
bool YurtTest::FramesUntil(const std::function<bool()>& condition) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
  while (!condition()) {
    if (HasFailure() || std::chrono::steady_clock::now() > end) return false;
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

void YurtTest::Await(const Promise<>& promise) {
  ASSERT_TRUE(FramesUntil([&] { return !promise.IsPending(); }));
  EXPECT_TRUE(promise.IsResolved());
  // One more frame lets work that was triggered by the reply finish before the caller looks.
  Frame();
}

void YurtTest::BecomeNewPlayer() {
  Await(Client->Send(std::make_shared<UnLoggedMessage>("createplayer")));
  RestartWithLastLogin();
}

void YurtTest::RestartWithLastLogin() {
  ASSERT_TRUE(Live->Login);
  // Must be read before Clear, which drops the login data; the init message below is sent with
  // this token.
  _gameToken = Live->Login->Token.Value();
  Live->Clear();
  Await(Client->Send(std::make_shared<LoggedMessage>("player/init")));
}

void YurtTest::Console(const std::string& command) {
  const auto message = std::make_shared<LoggedMessage>("player/console");
  message->Add("param", command);
  Await(Client->Send(message));
}

std::string YurtTest::MailedCode(const std::string& email) {
  const std::string letter = Server::Tests::Get(Server->Port(), "/mail/" + email).second;
  // The code is the last six characters of the letter, so the letter must end with it.
  return letter.substr(letter.size() - 6);
}

// Goes straight to the server and not through the game's client, so it neither shows in the log
// nor counts in PostCount.
std::string YurtTest::Post(const std::string& endpoint, const std::string& form) {
  return Server::Tests::Post(Server->Port(), "/account/" + endpoint + "/", form).second;
}

void YurtTest::CreateAccount() {
  // Escaping is needed because a plain plus sign in form data would be read as a space.
  const std::string email = "email=" + MailComposer::EscapeText(Email);
  Post("register", email + "&acceptTerms=True&password=" + MailComposer::EscapeText(Password));
  ASSERT_EQ(Post("confirm-email", email + "&token=" + MailedCode()), R"({"status":"ok"})");
}

void YurtTest::TapOn(const std::string& path) {
  Vector2 point;
  // The target has to be the single match, have the same centre in two frames running, and be the
  // frontmost graphic there. With centres of 300, 320 and 320, the tap comes after the third
  // frame, so a sliding panel is not tapped too early.
  const auto isTouchable = [&] {
    Frame();
    const auto found = OnScreen::Find(path);
    if (found.size() != 1) return false;
    const RectTransform& rect = found[0]->Rect();
    const Vector2 before = std::exchange(point, rect.ToWorld().Point(rect.LocalRect().Center()));
    const auto hits = Canvas::GraphicsAt(point);
    return point == before && !hits.empty() && hits.front()->Host().IsWithin(*found[0]);
  };
  ASSERT_TRUE(FramesUntil(isTouchable)) << path << "\n" << OnScreen::Describe();
  Tap(point);
}

void YurtTest::Enter(const std::string& path, const std::string& text) {
  // If the tap fails, nothing may be typed, or the text would land in whichever field has the
  // focus. The key press that follows selects the old text, so writing replaces it.
  ASSERT_NO_FATAL_FAILURE(TapOn(path));
  Press(Key::A, false, true);
  ControlTest::Write(text);
}

void YurtTest::SubmitLogin(const std::string& password) {
  Enter("YurtLoginFormView/email", Email);
  Enter("YurtLoginFormView/password", password);
  TapOn("YurtLoginFormView/submit");
}

std::string YurtTest::OpenPanels() const {
  std::string names;
  for (const PanelType& type : Panels->BackStack()) {
    if (type != "Main") names += (names.empty() ? "" : " ") + type.Name();
  }
  return names;
}

void YurtTest::WaitForPanels(const std::string& names) {
  // Picks the last name, the panel on top: "A B" gives "B". For a single name rfind returns npos,
  // which wraps to 0 when 1 is added and keeps the whole string.
  const std::string top = names.substr(names.rfind(' ') + 1);
  const auto isShown = [&] {
    return !Panels->IsLoadingPanel() && (top.empty() || !OnScreen::Find(top + "/card").empty());
  };
  ASSERT_TRUE(FramesUntil([&] { return OpenPanels() == names && isShown(); }))
      << "expected " << names << " but found " << OpenPanels() << "\n"
      << OnScreen::Describe();
}

void YurtTest::WaitForMessage(const std::string& panel, const std::string& tag) {
  // Checked first because looking up an unknown tag below would add an empty text, which an empty
  // message would then match.
  ASSERT_TRUE(Localization->Texts.contains(tag)) << tag;
  ASSERT_TRUE(FramesUntil([&] { return TextOf(panel + "/message") == Localization->Texts[tag]; }))
      << "expected " << tag << " but found " << TextOf(panel + "/message");
}

std::string YurtTest::TextOf(const std::string& path) {
  const auto found = OnScreen::Find(path);
  // "(not shown)" keeps a missing or ambiguous object apart from one that is shown with an empty
  // text.
  return found.size() == 1 ? OnScreen::TextOf(*found[0]).value_or("") : "(not shown)";
}

void YurtTest::Picture(const std::string& name) {
  const Vector2 size = Screen::Size();
  const auto take = [&](const char* language, Vector2 pixels) {
    UseLanguage(language);
    Screen::SetSize(pixels);
    for (int frame = 0; frame < 4; ++frame) Frame();
    Screen::TakePicture(PicturesFolder("accounts") / (name + "-" + language + ".png"));
  };
  take("pl", {768, 1024});
  // English comes last because the tests compare against English texts afterwards. The screen size
  // is put back as well, so a picture can be taken in the middle of a dialogue.
  take("en", {540, 960});
  Screen::SetSize(size);
}

void YurtTest::AddToLog(LogData& data) {
  // Lines can arrive from other threads, so writing takes the same lock under which Log makes its
  // copy.
  const std::scoped_lock lock(_logLock);
  _log += data.Message;
}

std::string YurtTest::Log() {
  const std::scoped_lock lock(_logLock);
  return _log;
}

int YurtTest::PostCount() {
  Frame();
  const std::string log = Log();
  int count = 0;
  // Moving on by one after a hit keeps find from returning the same place again; the loop ends
  // when nothing more is found.
  for (std::size_t at = 0; (at = log.find("Sending request to", at)) != log.npos; ++at) ++count;
  return count;
}

}  // namespace Halvik
