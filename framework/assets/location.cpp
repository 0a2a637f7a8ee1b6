/*
 * Joins platform, version and language into the places where assets lie. Results are built anew at
 * each call, the server's from what Initialize stored, so that has to run before a download
 * address is asked for.
 */
#include "framework/assets/location.h"

#include "platform/core/enum_names.h"
#include "platform/files/folders.h"

namespace QRVFW::Ab {
namespace {

std::string withSlash(std::string part) { return part.ends_with('/') ? part : part + "/"; }

}  // namespace

void Location::Initialize(std::string url, std::string version, Ab::Language chosen) {
  hostUrl = std::move(url);
  dataVersion = std::move(version);
  language = chosen;
}

std::string Location::nameOf(Ab::Language language) {
  return language == Language::All ? "All" : std::string(platform::enumName(language));
}

std::string Location::DownloadUrl(Ab::Language language) {
  // Host "h" and version "7" give "h/Android/7/All/" for All; "h/" gives the same, as withSlash
  // adds no second slash.
  return withSlash(hostUrl) + withSlash(PlatformString()) + withSlash(dataVersion) + nameOf(language) + "/";
}

std::string Location::BuiltInAssetsPath(Ab::Language language) {
  return platform::Folders::content() / "contents" / PlatformString() / BUILT_IN_VERSION / nameOf(language) /
         "";
}

std::string Location::AssetPath() { return platform::Folders::persistent() / ".AssetBundle" / ""; }

}  // namespace QRVFW::Ab
