/*
 * Fits the shared game base class to this product: it creates the network client, registers the
 * deep links, adds settings, offers and gift timers, and puts parameters on messages. A logged-in
 * player's messages carry the version, the token and, where a tutorial step applies, its progress;
 * the others carry the version only. One client object serves as both network client and
 * connection status. It is created in the constructor and gets its logger and connection setup
 * later, in InitializeNetworkClient().
 */
#include "product/boot/Game.h"

#include <stdexcept>

#include "framework/core/FindService.h"
#include "framework/net/GameNetworkClient.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/events/hitthree/model/HitThreeTimes.h"
#include "game/events/lottery/keys/LotteryEventKeysOffers.h"
#include "game/net/BattleRequests.h"
#include "game/shell/boot/DeepLinks.h"
#include "game/shell/contracts/services/ITutorialManager.h"
#include "game/shell/settings/ProductLocalData.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "game/shop/multioffers/MultiOffers.h"
#include "parts/view/autoaction/AutoActionSettings.h"
#include "product/boot/GameVersion.h"

namespace Wavecrest {

namespace {

void AddTutorialParams(NetworkMessage& message) {
  const auto* tutorial = FindService<ITutorialManager>();
  const auto step = tutorial ? tutorial->CurrentStepReport() : std::nullopt;
  // A step without an endpoint is reported with every message, otherwise only with the message of
  // that name: if SaveOnEndpoint is "roll", a message named "spin" gets no tutorial parameters.
  if (!step || (!step->SaveOnEndpoint.empty() && step->SaveOnEndpoint != message.Name())) return;
  // It has the name of a training roll, but answers an earlier one.
  if (dynamic_cast<const Messages::TutorialCritGameMessage*>(&message) != nullptr) return;
  message.Add("tutorial_version", step->TutorialVersion);
  message.Add("tut_step_no", step->Number);
  message.Add("step_all", step->TotalSteps);
  message.Add("step_name", step->Name);
  if (step->ReturnToStep) message.Add("return_to_step", *step->ReturnToStep);
}

}  // namespace

// The callback holds a bare pointer to this game, so it must not be called after the game is
// destroyed.
Game::Game() : _client(ConnectionClientFactory::Create([this] { Restart(); })) {}

Promise<> Game::Initialize() {
  // One object registered under two types, so that users of the class and of the interface share
  // its state. This comes before the base class's initialization, which can then already find it.
  const auto deepLinks = std::make_shared<DeepLinks>();
  Services::Core()->AddService<DeepLinks>(deepLinks);
  Services::Core()->AddService<IDeepLinks>(deepLinks);
  return Zemlo::Game::Initialize();
}

INetworkClient& Game::NetworkClient() {
  return *_client;
}

IConnectionStatus& Game::ConnectionStatus() {
  return *_client;
}

bool Game::IsAnyTutorialActive() const {
  // Without a tutorial service the answer is false.
  const auto* tutorial = FindService<ITutorialManager>();
  return tutorial && tutorial->IsAnyTutorialActive();
}

std::string Game::VersionString() const {
  return GameVersion::VersionString();
}

Halvik::Version Game::Version() const {
  return GameVersion::Version();
}

void Game::InitializeNetworkClient() {
  _client->Initialize(Logger, ConnectionSetup());
}

void Game::AddMessageParamsUnLogged(NetworkMessage& message) {
  message.Add("version", VersionString());
}

void Game::AddMessageParamsLogged(NetworkMessage& message) {
  AddMessageParamsUnLogged(message);
  const std::string token = LocalData->Token->Get();
  // An event may still ask for the player's data while the player logs out.
  if (token.empty()) throw std::runtime_error("nobody is logged in");
  message.Add("token", token);
  AddTutorialParams(message);
}

std::shared_ptr<StaticData> Game::CreateStaticData() {
  // The extensions add to the settings that the base class made. LocalData is dereferenced here,
  // so it must exist before the static data is created.
  auto data = Zemlo::Game::CreateStaticData();
  data->GameSettings->AddExtension(std::make_shared<StaticGameSettingsExtensions>());
  data->GameSettings->AddExtension(std::make_shared<AutoActionGameSettingsExtensions>(LocalData->AutoActionEnabled));
  return data;
}

std::shared_ptr<Zemlo::LocalDataManager> Game::CreateLocalManager(std::shared_ptr<ILocalDataStorage> storage,
                                                                  std::shared_ptr<CredentialStore> credentials) {
  return std::make_shared<ProductLocalDataManager>(Logger, std::move(storage), std::move(credentials),
                                                   Services::Core()->EventsHub);
}

PlayerOffers::AdditionalOffers Game::GetAdditionalOffers() {
  const auto& eventsHub = Services::Core()->EventsHub;
  // Each call builds new objects, which share the data provider, the local data and the events
  // hub.
  return {std::make_shared<MultiOffers>(DataProvider, LocalData, eventsHub),
          std::make_shared<LotteryEventKeysOffers>(DataProvider, LocalData, eventsHub)};
}

GiftsInventory::TimestampsProviders Game::GetTimedGiftsTimestampProviders() {
  return {std::make_shared<CollectibleEventTimedGiftsTimestampsProvider>(),
          std::make_shared<HitThreeEventTimedGiftsTimestampsProvider>()};
}

}  // namespace Wavecrest
