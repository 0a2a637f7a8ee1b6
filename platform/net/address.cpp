/*
 * Examines and changes addresses, and tells whether a request to one has a chance. reachable()
 * asks a replacement first if one is set, then lets loopback pass, and only then looks at the
 * network interfaces, at most about once a second.
 */
#include "platform/net/address.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <strings.h>

#include "platform/net/http_client.h"

namespace platform {
namespace {

std::function<bool()>& answer() {
  static std::function<bool()> answer;
  return answer;
}

// Whether the device has an address by which others can be reached.
bool hasNetwork() {
  ifaddrs* all = nullptr;
  if (::getifaddrs(&all) != 0) return true;  // then the request itself will show it
  bool found = false;
  for (ifaddrs* each = all; each; each = each->ifa_next) {
    bool up = (each->ifa_flags & (IFF_UP | IFF_RUNNING)) == (IFF_UP | IFF_RUNNING);
    // An interface may come without an address, so the pointer is checked before its family is
    // read.
    int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
    found |= up && !(each->ifa_flags & IFF_LOOPBACK) && (family == AF_INET || family == AF_INET6);
  }
  ::freeifaddrs(all);
  return found;
}

}  // namespace

std::string secureAddress(std::string url) {
  // The colon is compared but not replaced. "HTTP:" becomes "https:", while "https:" differs at
  // the fifth character and stays.
  if (::strncasecmp(url.c_str(), "http:", 5) == 0) url.replace(0, 4, "https");
  return url;
}

bool isLoopback(std::string_view url) {
  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
  char* text = nullptr;
  // The host is taken from the parsed address, so "localhost" in a path or user name doesn't
  // count. What can't be parsed isn't loopback.
  if (curl_url_set(parts.get(), CURLUPART_URL, std::string(url).c_str(), 0) != CURLUE_OK ||
      curl_url_get(parts.get(), CURLUPART_HOST, &text, 0) != CURLUE_OK)
    return false;
  std::string host = text;
  curl_free(text);
  in_addr number{};
  bool is127 = ::inet_pton(AF_INET, host.c_str(), &number) == 1 && ntohl(number.s_addr) >> 24 == 127;
  return ::strcasecmp(host.c_str(), "localhost") == 0 || is127 || host == "[::1]";
}

bool HttpClient::reachable(std::string_view url) {
  if (answer()) return answer()();
  if (isLoopback(url)) return true;
  // It is asked in every frame of a request.
  using Clock = std::chrono::steady_clock;
  static Clock::time_point asked;
  static bool has = false;
  // A time point of zero means that nobody has asked yet.
  if (auto now = Clock::now(); asked == Clock::time_point() || now - asked > std::chrono::seconds(1)) {
    asked = now;
    has = hasNetwork();
  }
  return has;
}

void HttpClient::setReachable(std::function<bool()> reachable) { answer() = std::move(reachable); }

}  // namespace platform
