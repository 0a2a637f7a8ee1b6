#pragma once

#include <stdexcept>
#include <string>

#include "framework/http/manager.h"
#include "framework/json/record.h"
#include "platform/values/shared.h"

// An endpoint is two records: what is asked, and what comes back. Their field lists are the whole format, for
// the client and for the server that answers it.
//
//   struct GachaResponse : Reply<GachaResponse> { FIELDS(cards)  platform::Array<...> cards; };
//   struct GachaRequest : Endpoint<GachaRequest, GachaResponse> {
//     static constexpr EndpointInfo kInfo{"Gacha.do"};
//     FIELDS(id, count)
//     int id = 0, count = 1;
//   };
//   auto request = GachaRequest::Create(3, 10);   // in the order of the fields; it is queued at once
//
// What handles the fields is compiled once: the family's source file lists its endpoints (endpoint_fields.h).

namespace QRVFW::Http {

enum class Key { None, Default, Account };

struct EndpointInfo {
  const char* path;
  Key key = Key::Account;
  float timeout = Request::DEFAULT_TIMEOUT_TIMER;
  bool post = false;
  const char* server = "sim";
};

template <class Self>
struct Reply : Response {
  [[gnu::noinline]] static const Common::Json::Members& recordTable();

 protected:
  void parseResponse(std::string_view key, Common::Json::Reader& reader) override {
    if (!recordTable().readMember(reader, key, static_cast<Self*>(this), next_))
      Response::parseResponse(key, reader);
  }

 private:
  std::size_t next_ = 0;
};

// What all endpoints have in common.
class EndpointRequest : public Request {
 protected:
  // Takes the addresses and keys as they are now, and queues the request.
  static void start(const std::shared_ptr<EndpointRequest>& request, const EndpointInfo& info);
};

template <class Self, class ReplyType>
class Endpoint : public EndpointRequest {
 public:
  using ReplyRecord = ReplyType;

  template <class... Values>
  static std::shared_ptr<Self> Create(const Values&... values) {
    auto request = std::make_shared<Self>();
    if constexpr (sizeof...(Values) > 0) {
      static_assert(platform::Record<Self>);
      std::size_t index = 0;
      Self::eachField(*request, [&](std::string_view, auto& field) { assign(field, index++, values...); });
      if (index < sizeof...(Values))
        throw std::logic_error("too many values: " + platform::className(typeid(Self)));
    }
    EndpointRequest::start(request, Self::kInfo);
    return request;
  }
  // The reply as its own class; null before it has come.
  platform::Shared<ReplyType> Result() const { return std::static_pointer_cast<ReplyType>(JsonResult()); }

 protected:
  void SetupField(Connection& connection) override;
  std::shared_ptr<Response> MakeResponse() override;

 private:
  template <class Field, class... Values>
  static void assign(Field& field, std::size_t index, const Values&... values) {
    std::size_t at = 0;
    (
        [&] {
          if (at++ != index) return;
          // A text would take a number as a character.
          constexpr bool isText = std::is_same_v<Field, std::string>;
          if constexpr (std::is_assignable_v<Field&, const Values&> &&
                        !(isText && std::is_arithmetic_v<Values>))
            field = values;
          else
            throw std::logic_error("a value for a field of another type: " +
                                   platform::className(typeid(Self)));
        }(),
        ...);
  }
};

}  // namespace QRVFW::Http
