#pragma once

#include <gtest/gtest.h>

#include "framework/http/endpoint.h"

// What the tests of endpoints share.

namespace HttpRequest {

// Gives every field, however deep, a value of its own: 1, "t2", 3.5, 4, 5, ...; beyond 32 bits where it can
// be.
template <class T>
void fill(T& value, int& next) {
  if constexpr (requires { typename T::element_type; }) {
    value = std::make_shared<typename T::element_type>();
    fill(*value, next);
  } else if constexpr (platform::Record<T>) {
    T::eachField(value, [&](std::string_view, auto& field) { fill(field, next); });
  } else if constexpr (std::is_same_v<T, std::string>) {
    value = "t" + std::to_string(next++);
  } else if constexpr (std::is_same_v<T, bool>) {
    value = true;
  } else if constexpr (std::is_floating_point_v<T>) {
    value = static_cast<T>(next++ + 0.5);
  } else if constexpr (std::is_arithmetic_v<T>) {
    value = static_cast<T>(next++ + (sizeof(T) == 8 ? 5'000'000'000 : 0));
  } else {
    for (int i = 0; i < 2; ++i) fill(value.emplace_back(), next);
  }
}

// Reaches what only the request layer sees. Kept out of the template, which is made for every endpoint.
struct EndpointTest : QRVFW::Http::Request {
  using Response = QRVFW::Http::Response;

  static void prepare() {
    using QRVFW::Http::Manager;
    Manager::SetServerRoot("sim", "https://sim/");
    Manager::SetUserAgent("sim", "agent");
    Manager::AccountEncryptKey = "account";
    Manager::DefaultEncryptKey = "default";
  }
  static void expect(Request& asked, const char* path, const char* fields, QRVFW::Http::Key key,
                     void (*fillReply)(Response& reply), std::string (*toJson)(const Response& reply)) {
    SCOPED_TRACE(path);
    QRVFW::Http::Connection connection;
    (asked.*&EndpointTest::SetupField)(connection);
    EXPECT_EQ(connection.Fields(), fields);
    EXPECT_EQ(asked.Url(), path);
    EXPECT_EQ(asked.*&EndpointTest::server_, "https://sim/");
    EXPECT_EQ(asked.*&EndpointTest::userAgent_, "agent");
    EXPECT_EQ(asked.*&EndpointTest::encryptKey_, key == QRVFW::Http::Key::Account ? "account" : "default");
    EXPECT_EQ(asked.*&EndpointTest::timeoutTime_, 15);
    EXPECT_FALSE(asked.*&EndpointTest::isPostMethod_);

    auto reply = (asked.*&EndpointTest::MakeResponse)(), again = (asked.*&EndpointTest::MakeResponse)();
    fillReply(*reply);
    std::string json = toJson(*reply);
    QRVFW::Common::Json::Reader reader(json);
    EXPECT_TRUE(again->read(reader));
    EXPECT_EQ(toJson(*again), json);
  }
};

// The request is sent as told, and a reply written from its fields is read back equal.
template <class Asked>
void expectEndpoint(const char* path, const char* fields = "",
                    QRVFW::Http::Key key = QRVFW::Http::Key::Account) {
  using Reply = typename Asked::ReplyRecord;
  EndpointTest::prepare();
  auto asked = Asked::Create();
  int next = 1;
  if constexpr (platform::Record<Asked>) fill(*asked, next);
  EndpointTest::expect(
      *asked, path, fields, key,
      [](EndpointTest::Response& reply) {
        int next = 1;
        fill(static_cast<Reply&>(reply), next);
      },
      [](const EndpointTest::Response& reply) {
        return QRVFW::Common::Json::toJson(static_cast<const Reply&>(reply));
      });
}

}  // namespace HttpRequest
