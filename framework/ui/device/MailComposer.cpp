/*
 * Builds a support mail and hands it to the system as a mailto link. SendToSupport reads the
 * address and topic from the settings, gets the details from UserInfo and passes everything to
 * SendMail. SendMail escapes the title and body before joining them into the link. Missing
 * settings or empty details end the process before a mail app is opened.
 */
#include "framework/ui/device/MailComposer.h"

#include <ctime>

#include "engine/app/Application.h"
#include "engine/app/DeviceFacts.h"
#include "engine/app/SystemLinks.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/ui/base/GeneralSettings.h"

namespace Halvik {
namespace {

// The string takes its length from strftime, which returns the characters written without the
// terminator: 19 for this format, well within the buffer.
std::string TimeText(const std::tm& time) {
  char text[32];
  return {text, std::strftime(text, sizeof(text), "%m/%d/%Y %H:%M:%S", &time)};
}

std::string_view NetworkName(NetworkKind network) {
  switch (network) {
    case NetworkKind::None:
      return "no network";
    case NetworkKind::Carrier:
      return "carrier data network";
    // Kinds without a case of their own are also reported as a local network.
    default:
      return "local area network";
  }
}

}  // namespace

void MailComposer::SendToSupport(std::string_view gameVersion, std::string_view playerId, std::string_view playerName) {
  const std::shared_ptr<GeneralSettings> settings = GeneralSettings::Get();
  if (!settings) return;
  const std::string info = UserInfo(gameVersion, playerId, playerName);
  if (info.empty()) return;
  // The blank lines come first, leaving the player room to write above the details.
  SendMail(settings->SupportMail, SafeFormat(settings->SupportTopicFormat, Application::ProductName()),
           "\n\n\n" + info);
}

std::string MailComposer::UserInfo(std::string_view gameVersion, std::string_view playerId,
                                   std::string_view playerName) {
  if (!Services::Initialized()) {
    Services::Log()->Error("cannot send mail, device info is missing");
    return {};
  }
  // Both times come from this one reading, so they differ only by the device's UTC offset.
  const std::time_t now = Services::Core()->UnixTimeProvider->GetUnixTimeSeconds();
  std::tm local{};
  std::tm utc{};
  localtime_r(&now, &local);
  gmtime_r(&now, &utc);
  const DeviceInfo& device = *Services::Core()->DeviceInfo;
  const std::pair<std::string_view, std::string> lines[] = {
      {"----- DO NOT DELETE -----", ""},
      {"Time: ", TimeText(local)},
      {"Time UTC: ", TimeText(utc)},
      {"Version: ", std::string(gameVersion)},
      {"Player ID: ", std::string(playerId)},
      {"Player name: ", std::string(playerName)},
      {"Device: ", device.Model()},
      {"Device ID: ", device.DeviceId()},
      {"System: ", device.OperatingSystem()},
      {"Memory: ", std::to_string(DeviceInfo::PhysicalMemoryMB())},
      {"Graphics: ", device.GraphicsDeviceName()},
      {"Language: ", device.Locale()->LanguageCode()},
      {"Country: ", device.Locale()->CountryCode()},
      {"Network type: ", std::string(NetworkName(DeviceFacts::Network()))},
      {"-------------------------", ""},
  };
  std::string text;
  for (const auto& [label, value] : lines) text.append(label).append(value).append("\n");
  return text;
}

void MailComposer::SendMail(std::string_view mail, std::string_view title, std::string_view body) {
  const std::string link =
      "mailto:" + std::string(mail) + "?subject=" + EscapeText(title) + "&body=" + EscapeText(body);
  Services::Log()->Info("sending mail:\n" + link);
  SystemLinks::Open(link);
}

// Percent-encodes each byte outside the plain set, so that an ampersand or line break in the text
// cannot end or split a link parameter. A space (0x20) becomes %20, and a two-byte UTF-8 character
// becomes two escapes.
std::string MailComposer::EscapeText(std::string_view text) {
  constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.!*()";
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string escaped;
  for (const char c : text) {
    if (plain.find(c) != std::string_view::npos) {
      escaped += c;
    } else {
      // Where char is signed, bytes from 0x80 up are negative and would give a wrong table index
      // without this cast.
      const auto byte = static_cast<unsigned char>(c);
      escaped += {'%', digits[byte >> 4], digits[byte & 15]};
    }
  }
  return escaped;
}

}  // namespace Halvik
