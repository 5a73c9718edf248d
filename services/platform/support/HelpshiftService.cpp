#include "services/platform/support/HelpshiftService.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "services/platform/support/HelpshiftBehaviour.h"

namespace Halvik {

TYPE(HelpshiftDataProvider, Component) {}

TYPE(HelpshiftSettings, void) {
  Member("API_KEY", &HelpshiftSettings::API_KEY);
  Member("DOMAIN", &HelpshiftSettings::DOMAIN);
  Member("APP_ID_IOS", &HelpshiftSettings::APP_ID_IOS);
  Member("APP_ID_ANDROID", &HelpshiftSettings::APP_ID_ANDROID);
}

namespace {

constexpr double FloodProtectionSeconds = 3;

std::string SupportAppId(const HelpshiftSettings& settings) {
  if (DeviceInfo::Platform() == Platform::Android) return settings.APP_ID_ANDROID;
  return DeviceInfo::Platform() == Platform::IOS ? settings.APP_ID_IOS : "";
}

}  // namespace

HelpshiftService::HelpshiftService(ILogger& logger, std::shared_ptr<const HelpshiftSettings> settings,
                                   Ref<HelpshiftDataProvider> dataProvider)
    : _logger(logger.GetWrapper("HELPSHIFT")), _settings(std::move(settings)), _dataProvider(std::move(dataProvider)) {}

void HelpshiftService::Initialize() {
  _sdk = FindService<IHelpshiftSdk>();
  if (_sdk == nullptr || HelpshiftBehaviour::Exists()) return;
  if (!_settings || !_dataProvider) {
    _logger->Warning(_settings ? "data provider is null" : "settings are null");
    return;
  }
  _logger->Info("initializing");
  _sdk->Install(_settings->API_KEY, _settings->DOMAIN, SupportAppId(*_settings));
  _sdk->RegisterCallbacks(HelpshiftBehaviour::Create());
  Refresh();
}

void HelpshiftService::ShowFAQ() {
  _logger->Info("Show FAQ");
  if (PrepareToOpen()) _sdk->ShowFAQs(HelpCentreConfiguration());
}

void HelpshiftService::ShowFAQSection(const std::string& sectionId) {
  _logger->Info("Show FAQ, section: " + sectionId);
  if (PrepareToOpen()) _sdk->ShowFAQSection(sectionId, HelpCentreConfiguration());
}

void HelpshiftService::Refresh() {
  if (_sdk != nullptr) _sdk->RequestUnreadMessagesCount(true);
}

void HelpshiftService::OnApplicationQuit() {
  if (_sdk != nullptr) _sdk->OnApplicationQuit();
}

bool HelpshiftService::PrepareToOpen() {
  const double now = Services::Core()->TimestampGenerator->GetSecondsFromStartup();
  if (_lastOpened && now - *_lastOpened < FloodProtectionSeconds) {
    _logger->Info("Cannot open Helpshift FAQ: flood protection");
    return false;
  }
  _lastOpened = now;
  if (_sdk == nullptr) return false;
  UpdateMetadata();
  return true;
}

void HelpshiftService::UpdateMetadata() {
  const std::string name = _dataProvider ? _dataProvider->PlayerName() : "";
  _sdk->UpdateMetadata({{"player_id", PlayerId()}, {"user_id_meta", PlayerId()}, {"player_nickname", name}});
  if (name.empty() || name == _lastPlayerName) return;
  _logger->Info("Setting player name to: " + name);
  _lastPlayerName = name;
  _sdk->SetNameAndEmail(name, "");
}

IHelpshiftSdk::Configuration HelpshiftService::HelpCentreConfiguration() const {
  const std::string singleLine = "sl";
  IHelpshiftSdk::IssueFields fields;
  fields["app_version"] = {singleLine, _dataProvider ? _dataProvider->AppVersion() : ""};
  fields["user_id_field"] = {singleLine, std::to_string(PlayerId())};
  return {{"enableContactUs", "CONTACT_US_ALWAYS"}, {"hs-custom-issue-field", fields}};
}

}  // namespace Halvik
