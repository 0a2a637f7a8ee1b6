#pragma once

#include <cstdint>
#include <string>

namespace QRVFW::Ab {

// The names are folders on the asset server.
enum class Language : std::int32_t { All = -1, ja, en, zh_hans, zh_hant, fr, it, de, es, nl, ko, pt, ru };
enum class Platform : std::int32_t { None = -1, All, Windows, OSX, Android, iOS, PSP2 };

constexpr const char* LIST_FILENAME = "ab_list.txt";
constexpr const char* BUILT_IN_VERSION = "internal";

// Where the assets lie: on the server, on the device, and in the app itself. The asset manager offers these
// operations too.
class Location {
 public:
  static void Initialize(std::string url, std::string version, Language language);
  static const std::string& HostUrl() { return hostUrl; }
  static const std::string& DataVersion() { return dataVersion; }
  static Ab::Language CurrentLanguage() { return language; }
  static std::string LanguageString() { return nameOf(language); }
  static std::string PlatformString() { return "Android"; }

  // Each ends with "/".
  static std::string DownloadUrl(Ab::Language language);
  static std::string BuiltInAssetsPath(Ab::Language language);
  static std::string AssetPath();
  static std::string LoadPathAtWWW() { return "file://" + AssetPath(); }

 private:
  static std::string nameOf(Ab::Language language);
  static inline std::string hostUrl, dataVersion;
  static inline Ab::Language language = Ab::Language::ja;
};

}  // namespace QRVFW::Ab
