#pragma once

#include "game/api/player/shop.h"
#include "game/api/player/user.h"
#include "server/home/player.h"
#include "server/testing/date.h"
#include "server/testing/server_test.h"

namespace server {

// A logged-in player. Every exchange goes through the client's queue and is checked both ways: the server
// must have read the very fields that were sent, and the client the very reply that was written.
class PlayerTest : public ServerTest {
 protected:
  PlayerTest() {
    beginOnTestDay();
    for (auto& [path, route] : routes())
      route.answer = [this, own = own_[path] = route.answer](const Fields& fields, Caller& caller) {
        heard_ = fields;
        return said_ = own(fields, caller);
      };
    EXPECT_EQ(logIn(), 0);
  }
  ~PlayerTest() override {
    stop();
    for (auto& [path, route] : routes()) route.answer = own_[path];
    clockLead = dayLead = 0;
  }

  // The client first: the server waits for its connections.
  void stop() {
    platform::Loop::reset();
    platform::HttpClient::trust({});
    server.reset();
  }

  // Null when the server refuses; `code` tells why.
  template <class Request, class... Values>
  std::shared_ptr<typename Request::ReplyRecord> ask(const Values&... values) {
    std::shared_ptr<typename Request::ReplyRecord> reply;
    bool isDone = false;
    auto request = Request::Create(values...);
    http(request, Login::HttpFinished::always([&](auto& answer, int result, auto&) {
           reply = std::static_pointer_cast<typename Request::ReplyRecord>(answer);
           code = result;
           isDone = true;
         }),
         false, false);
    until([&] { return isDone; });
    frames(1);

    SCOPED_TRACE(Request::kInfo.path);
    if constexpr (platform::Record<Request>) {
      Request read;
      Request::eachField(read, [&](std::string_view name, auto& field) { readField(heard_, name, field); });
      EXPECT_EQ(members(read), members(*request));
    }
    EXPECT_TRUE(!reply || said_.ends_with(members(*reply) + "}")) << said_.substr(0, 1000);
    return reply;
  }
  // For what must be accepted.
  template <class Request, class... Values>
  typename Request::ReplyRecord get(const Values&... values) {
    auto reply = ask<Request>(values...);
    EXPECT_TRUE(reply) << Request::kInfo.path << " refused with " << code;
    return reply ? *reply : typename Request::ReplyRecord();
  }
  template <class Request, class... Values>
  int refusal(const Values&... values) {
    return ask<Request>(values...) ? 0 : code;
  }

  // The client and the server end and begin again, with what they have kept.
  void restart() {
    stop();
    server = std::make_unique<GameServer>(folder_ / "server", folder_ / "assets");
    switchOn("device");
    EXPECT_EQ(logIn(), 0);
  }

  // Changes the player as the play side would.
  void change(const std::function<void(Player&)>& how) {
    Store store(folder_ / "server/server.db");
    Caller caller{store, *store.find("account", Login::Manager::Account()), ""};
    Player player = Player::load(caller);
    how(player);
    player.save(caller);
  }
  void win(int type, int id, int num) {
    change([&](Player& player) {
      Util::SvRewardPack pack;
      player.give(pack, prizeOf(type, id, num), AddCauseDef::NONE);
    });
  }
  int held(int item) {
    int sum = 0;
    for (auto& stack : get<Item::ItemListRequest>().item_list)
      if (stack->id == item) sum += stack->num;
    return sum;
  }
  int diamonds() {
    auto cp = get<User::UserDataRequest>().user_data->cp;
    return cp->buy + cp->free;
  }

  int code = 0;

 private:
  template <class T>
  static std::string members(const T& record) {
    std::string json;
    if constexpr (platform::Record<T>) Common::Json::writeMembers(json, record);
    return json;
  }
  std::map<std::string, decltype(Route::answer)> own_;
  Fields heard_;
  std::string said_;
};

}  // namespace server
