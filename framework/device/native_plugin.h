#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/math.h"
#include "platform/values/date.h"

// What the device itself offers, as the framework and the game call it.

namespace QRVFW::Common::NativePlugin {

struct Clipboard {
  static void SetTextToClipboard(const std::string& text);
};

// The links with which the app was opened. They are kept over restarts until someone has made use of them.
struct CustomScheme {
  // Takes in the links of the last launch. False while the device isn't ready for that.
  static bool AnalyzeCustomScheme();
  // The list can be relied on.
  static bool IsReady() { return isReady; }
  static std::vector<std::string> GetURLSchemeList();
  static void SetURLSchemeList(const std::vector<std::string>& links);
  static int GetURLSchemeNum() { return static_cast<int>(GetURLSchemeList().size()); }
  // The first link that begins with the scheme and "://".
  static std::optional<std::string> FindURLScheme(std::string_view scheme);
  static void EraseURLScheme(std::string_view link);

 private:
  static inline bool isReady = false;
};

struct DeviceInfo {
  static std::string GetDeviceLocale();       // "ja_JP"
  static std::string GetDeviceCountryCode();  // "JP"
  static std::string GetDeviceRegion();
};

// Notices that the device shows while the app is closed. One with the same id is replaced.
struct LocalPush {
  static void RegisterLocalPush(int id, std::string message, const platform::DateTime& deviceTime,
                                std::string sound);
  static void UnregisterLocalPush(int id);
};

// In KiB.
struct Memory {
  static std::int64_t TotalMemory();
  static std::int64_t FreeMemory();
  static std::int64_t UseMemory();
};

// The device's own log, apart from the game's.
struct Log {
  static void SaveLogs();
  static void Dispose() {}
  // Nothing on this device: what the game logs is there already.
  static void Write(const std::string&) {}
  static void CreateFile(const std::string&) {}
};

struct Review {
  // Who is told the answer: an operation of an object, by their names.
  static void Init(const std::string& object, const std::string& method);
  // The address is that of the app's page in the store.
  static void Open(std::string title, std::string message, std::string reviewButton, std::string cancelButton,
                   std::string address);
};

struct ScreenInfo {
  // What the app may draw into, in the display's pixels from its upper left corner.
  static platform::Box GetNativeSafeArea();
  static platform::Vec2 GetNativeSize();  // of the whole display
};

}  // namespace QRVFW::Common::NativePlugin
