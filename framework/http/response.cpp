/*
 * Reads a reply as one JSON object: read takes the keys in whatever order they come and hands each
 * to the virtual parseResponse, which must consume exactly the value behind it.
 */
#include "framework/http/response.h"

#include "framework/json/record.h"

namespace QRVFW::Http {

using Common::Json::Token;

bool Response::read(Common::Json::Reader& reader) {
  if (reader.GetToken().type != Token::Type::ObjectBegin) return false;
  for (;;) {
    Token key = reader.GetToken();
    if (key.type == Token::Type::ObjectEnd) return true;
    if (key.type != Token::Type::String) return false;
    parseResponse(key.key(), reader);
  }
}

void Response::parseResponse(std::string_view key, Common::Json::Reader& reader) {
  if (key == "res_code") {
    Token code = reader.GetToken();
    if (code.ends()) throw Common::Json::BrokenText();  // 0 would mean success
    res_code = code.Int();
  } else if (key == "msg") {
    msg = reader.GetToken().String();
  } else if (key == "client_wait") {
    client_wait = reader.GetToken().Float();
  } else if (key == "server_time") {
    server_time = reader.GetToken().Long();
  } else {
    // The whole value goes, nested parts too, so that a res_code inside it is not taken for the
    // reply's own.
    skipRest(reader, reader.GetToken());
  }
}

}  // namespace QRVFW::Http
