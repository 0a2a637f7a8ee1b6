/*
 * Merges the packed master documents into one record, built on the first call and shared from then
 * on, and reads the server's own JSON tables as text.
 */
#include "server/tables.h"

#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/values/gzip.h"
#include "server/master.h"

namespace server {

const ::HttpRequest::BaseData::SvBaseData& master() {
  static const ::HttpRequest::BaseData::SvBaseData tables = [] {
    using namespace QRVFW::Common::Json;
    ::HttpRequest::BaseData::SvBaseData tables;
    for (auto& [type, document] : masterDocuments()) {
      Reader reader(platform::gunzip(document.bytes).value());
      // Takes the opening brace before readObject goes on behind it. A throw leaves the static
      // unset, so the next call builds it anew.
      if (reader.GetToken().type != Token::Type::ObjectBegin) throw BrokenText();
      readObject(reader, tables);  // each brings tables of its own
    }
    return tables;
  }();
  return tables;
}

std::string readTable(std::string_view name) {
  auto file = platform::Folders::content() / "server" / (std::string(name) + ".json");
  auto text = platform::Files::read(file);
  if (!text) throw std::runtime_error("the server has no table " + file.string());
  return *text;
}

}  // namespace server
