#include "framework/device/native_plugin.h"

#include "framework/core/time.h"
#include "platform/core/node.h"
#include "platform/files/preferences.h"
#include "platform/services/device.h"
#include "platform/services/notifications.h"
#include "platform/values/strings.h"

namespace QRVFW::Common::NativePlugin {

namespace {

constexpr char kSeparator = ';';
const std::string kLinks = "QrvfwCustomScheme";
platform::Device& device() { return platform::DeviceService::get(); }

}  // namespace

void Clipboard::SetTextToClipboard(const std::string& text) { device().setClipboard(text); }

bool CustomScheme::AnalyzeCustomScheme() {
  std::vector<std::string> launched = device().takeLaunchLinks(), links = GetURLSchemeList();
  for (std::string& link : launched) {
    for (std::size_t at; (at = link.find(kSeparator)) != link.npos;) link.replace(at, 1, "%3B");
    links.push_back(link);
  }
  if (!launched.empty()) SetURLSchemeList(links);
  return isReady = true;
}

std::vector<std::string> CustomScheme::GetURLSchemeList() {
  std::string stored = platform::Preferences::read(kLinks, std::string());
  std::vector<std::string> links;
  for (std::string_view link : platform::split(stored, kSeparator))
    if (!link.empty()) links.emplace_back(link);
  return links;
}

void CustomScheme::SetURLSchemeList(const std::vector<std::string>& links) {
  std::string stored;
  for (const std::string& link : links) (stored += stored.empty() ? "" : std::string(1, kSeparator)) += link;
  platform::Preferences::write(kLinks, stored);
}

std::optional<std::string> CustomScheme::FindURLScheme(std::string_view scheme) {
  for (const std::string& link : GetURLSchemeList())
    if (std::size_t end = link.find("://"); end != link.npos && link.substr(0, end) == scheme) return link;
  return {};
}

void CustomScheme::EraseURLScheme(std::string_view link) {
  std::vector<std::string> links = GetURLSchemeList();
  if (std::erase(links, link)) SetURLSchemeList(links);
}

std::string DeviceInfo::GetDeviceLocale() { return device().locale(); }
std::string DeviceInfo::GetDeviceCountryCode() { return device().country(); }
std::string DeviceInfo::GetDeviceRegion() { return device().region(); }

void LocalPush::RegisterLocalPush(int id, std::string message, const platform::DateTime& deviceTime,
                                  std::string sound) {
  std::int64_t time = Time::UnixTime::ConvertUnixTime(deviceTime);
  platform::LocalNotificationService::get().add({id, std::move(message), time, std::move(sound)});
}
void LocalPush::UnregisterLocalPush(int id) { platform::LocalNotificationService::get().remove(id); }

std::int64_t Memory::TotalMemory() { return device().totalMemory() / 1024; }
std::int64_t Memory::FreeMemory() { return device().freeMemory() / 1024; }
std::int64_t Memory::UseMemory() { return device().usedMemory() / 1024; }

void Log::SaveLogs() { device().saveLogs(); }

void Review::Init(const std::string& object, const std::string& method) {
  device().onReviewAnswer = [object, method](const std::string& answer) {
    auto node = platform::Node::any(object);
    if (!node || !node->call(method, {0, answer}))
      platform::Log::error("nobody hears the answer to a review: " + object + "." + method);
  };
}

void Review::Open(std::string title, std::string message, std::string reviewButton, std::string cancelButton,
                  std::string address) {
  device().openReview({std::move(title), std::move(message), std::move(reviewButton), std::move(cancelButton),
                       std::move(address)});
}

platform::Box ScreenInfo::GetNativeSafeArea() { return device().displayArea(); }
platform::Vec2 ScreenInfo::GetNativeSize() { return device().displaySize(); }

}  // namespace QRVFW::Common::NativePlugin
