#pragma once

#include <map>
#include <string>

namespace server {

// The master data that the server gives out: one compressed JSON document a type, made once from the files in
// content/master.
struct MasterDocument {
  std::string bytes;    // gzip
  std::string version;  // their digest
};
const std::map<std::string, MasterDocument>& masterDocuments();
MasterDocument masterDocument(const std::string& json);

}  // namespace server
