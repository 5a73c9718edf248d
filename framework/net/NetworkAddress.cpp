/*
 * Splits a URL into its connection parts with libcurl's parser and decides from them whether
 * secrets may be sent. IsSafeForSecrets relies on Parse throwing for a malformed or foreign URL,
 * which then counts as unsafe in a production build.
 */
#include "framework/net/NetworkAddress.h"

#include <memory>
#include <stdexcept>

#include <boost/asio/ip/address.hpp>
#include <curl/curl.h>

#include "framework/core/device/DeviceInfo.h"

namespace Halvik {

namespace {

// A part that the URL lacks comes back as an empty string, which Parse uses to detect a missing
// port or query.
std::string PartOf(CURLU* url, CURLUPart part, unsigned flags = 0) {
  char* text = nullptr;
  if (curl_url_get(url, part, &text, flags) != CURLUE_OK) return {};
  std::string copy = text;
  curl_free(text);
  return copy;
}

}  // namespace

NetworkAddress NetworkAddress::Parse(const std::string& url) {
  const std::unique_ptr<CURLU, void (*)(CURLU*)> parsed(curl_url(), curl_url_cleanup);
  // The flag lets the parser accept schemes that libcurl itself cannot transfer; the check below
  // then narrows them to four.
  if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK) {
    throw std::invalid_argument("not a URL: " + url);
  }
  const std::string scheme = PartOf(parsed.get(), CURLUPART_SCHEME);
  NetworkAddress address{.IsEncrypted = scheme == "https" || scheme == "wss"};
  if (!address.IsEncrypted && scheme != "http" && scheme != "ws") {
    throw std::invalid_argument("not a network URL: " + url);
  }
  address.Host = address.HostHeader = PartOf(parsed.get(), CURLUPART_HOST);
  if (address.Host.empty()) throw std::invalid_argument("URL has no host");
  // For "[::1]" Host becomes "::1", while HostHeader keeps the brackets.
  if (address.Host.starts_with('[')) address.Host = address.Host.substr(1, address.Host.size() - 2);
  address.Port = PartOf(parsed.get(), CURLUPART_PORT);
  // This must come before the default is filled in, or HostHeader would gain a port that the URL
  // does not have.
  if (!address.Port.empty()) address.HostHeader += ":" + address.Port;
  if (address.Port.empty()) address.Port = address.IsEncrypted ? "443" : "80";
  address.Target = PartOf(parsed.get(), CURLUPART_PATH);
  if (const std::string query = PartOf(parsed.get(), CURLUPART_QUERY); !query.empty()) address.Target += "?" + query;
  return address;
}

bool NetworkAddress::IsThisMachine() const {
  // No name is looked up: a host that is not a numeric address counts as local only if it is
  // exactly "localhost".
  boost::system::error_code isName;
  const auto number = boost::asio::ip::make_address(Host, isName);
  return isName ? Host == "localhost" : number.is_loopback();
}

bool IsSafeForSecrets(const std::string& url) {
  if (!DeviceInfo::IsProdBuild()) return true;
  try {
    const auto address = NetworkAddress::Parse(url);
    return address.IsEncrypted || address.IsThisMachine();
  } catch (const std::invalid_argument&) {
    return false;
  }
}

}  // namespace Halvik
