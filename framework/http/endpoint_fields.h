#pragma once

#include "framework/http/endpoint.h"

// How endpoints handle their fields. Only the source file beside a family's header includes this, and lists
// its endpoints there, outside all namespaces:
//
//   using namespace HttpRequest::Gacha;
//   ENDPOINTS(GachaRequest, GachaHistoryRequest)

#define ENDPOINT(Asked) template class QRVFW::Http::Endpoint<Asked, Asked::ReplyRecord>;
#define ENDPOINTS(...) FOR_EACH(ENDPOINT, __VA_ARGS__)

namespace QRVFW::Http {

// Adds a field as text; a list becomes one pair for each of its items.
template <class T>
void addField(Connection& connection, std::string_view name, const T& value) {
  if (name.ends_with('_')) name.remove_suffix(1);
  if constexpr (std::is_same_v<T, bool>) {
    connection.AddField(name, value ? "true" : "false");
  } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    if constexpr (std::is_floating_point_v<T>)
      connection.AddField(name, Common::Json::toText(value));
    else
      connection.AddField(name, std::to_string(static_cast<std::int64_t>(value)));
  } else if constexpr (Common::Json::Sequence<T>) {
    for (const auto& item : value) addField(connection, name, item);
  } else {
    connection.AddField(name, value);
  }
}

// Made along with the endpoints that need it, since several may share a reply.
template <class Self>
const Common::Json::Members& Reply<Self>::recordTable() {
  return Common::Json::Members::make<Self>();
}

template <class Self, class ReplyType>
void Endpoint<Self, ReplyType>::SetupField(Connection& connection) {
  if constexpr (platform::Record<Self>)
    Self::eachField(static_cast<Self&>(*this),
                    [&](std::string_view name, const auto& field) { addField(connection, name, field); });
}

template <class Self, class ReplyType>
std::shared_ptr<Response> Endpoint<Self, ReplyType>::MakeResponse() {
  return std::make_shared<ReplyType>();
}

}  // namespace QRVFW::Http
