/*
 * Compresses each JSON file of content/master on the first request for the map, then serves the
 * same map for as long as the process runs. A version is the digest of the compressed bytes, not
 * of the JSON.
 */
#include "server/master.h"

#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/values/digest.h"
#include "platform/values/gzip.h"

namespace server {

MasterDocument masterDocument(const std::string& json) {
  std::string bytes = platform::gzip(json);
  return {bytes, platform::md5Text(bytes)};
}

const std::map<std::string, MasterDocument>& masterDocuments() {
  static const std::map<std::string, MasterDocument> documents = [] {
    std::map<std::string, MasterDocument> read;
    // With an error code, a folder that can't be opened gives an empty map instead of an
    // exception.
    std::error_code missing;
    for (auto& entry :
         std::filesystem::directory_iterator(platform::Folders::content() / "master", missing)) {
      auto text = entry.path().extension() == ".json" ? platform::Files::read(entry.path()) : std::nullopt;
      if (text) read[entry.path().stem().string()] = masterDocument(*text);
    }
    return read;
  }();
  return documents;
}

}  // namespace server
