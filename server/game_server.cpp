/*
 * Runs an HTTPS server on the loopback address in a thread of its own. The constructor binds a
 * handler to each entry of the route table, which must be filled by then, adds assets and pages,
 * and returns once the server listens. Requests for routes pass through Implementation::answer
 * under one lock: it finds the session by its cookie, unscrambles the fields, and either replays
 * the last reply to a repeated request or runs the route inside a store transaction. Exceptions
 * from a route are turned into replies there.
 */
#include "server/game_server.h"

#include <mutex>
#include <random>
#include <thread>

#include "framework/core/settings.h"
#include "framework/http/define.h"
#include "framework/http/wire.h"
#include "platform/net/certificates.h"
#include "platform/net/httplib.h"
#include "platform/values/format.h"
#include "server/clock.h"
#include "server/pages.h"
#include "server/route.h"

// These two only link the endpoints of both halves, which register themselves.
#include "server/home/player.h"
#include "server/play/progress.h"

namespace server {

using QRVFW::Common::Settings;
using QRVFW::Http::Key;

// A local static exists from its first use, so endpoints can enter themselves while the program's
// globals are still being initialized, in whatever order that happens.
std::map<std::string, Route, std::less<>>& routes() {
  static std::map<std::string, Route, std::less<>> table;
  return table;
}

// Gives the members without braces, so that a caller can put more beside them. The time is the
// server's own, with any lead it has.
std::string commonMembers(const QRVFW::Http::Response& reply) {
  std::string json = "\"res_code\":" + std::to_string(reply.res_code) + ",\"msg\":";
  QRVFW::Common::Json::writeText(json, reply.msg);
  json += ",\"client_wait\":";
  QRVFW::Common::Json::writeNumber(json, reply.client_wait);
  return json + ",\"server_time\":" + std::to_string(now());
}

namespace {

constexpr std::string_view kCookie = "sid=";

std::string refuse(int code, std::string message) {
  return "{" + commonMembers(refusal<QRVFW::Http::Response>(code, std::move(message))) + "}";
}
std::string sessionTimeout() { return refuse(-3, "しばらく操作がなかったため\nタイトル画面へ戻ります。"); }
std::string fatalError() { return refuse(-2, "サーバーで問題が起きました。\nタイトル画面へ戻ります。"); }
// The client may try again, and what it sent isn't lost.
std::string deviceFull(std::uintmax_t room) {
  // The division below rounds down: 1,500,000 free bytes are told as 1 MB.
  constexpr std::uintmax_t kMega = 1 << 20;
  return refuse(QRVFW::Common::Server::ResCode::CONNECTION_ERROR,
                platform::format("データを保存できませんでした。\n端末の空き容量は{0}MBです。\n\n"
                                 "空きを増やしてから\nリトライしてください。",
                                 static_cast<std::int64_t>(room / kMega)));
}

// Splits before it unescapes, so an escaped & or = stays part of its value. A pair without = gets
// an empty value: a=1&b gives a with 1 and b with nothing. The minimums keep the cuts inside the
// text where no separator follows.
Fields splitFields(std::string_view text) {
  Fields fields;
  while (!text.empty()) {
    std::string_view pair = text.substr(0, text.find('&'));
    text.remove_prefix(std::min(pair.size() + 1, text.size()));
    std::size_t equals = std::min(pair.find('='), pair.size());
    fields.emplace_back(QRVFW::Http::unescapeField(pair.substr(0, equals)),
                        QRVFW::Http::unescapeField(pair.substr(std::min(equals + 1, pair.size()))));
  }
  return fields;
}

std::string newSecret() {
  std::random_device random;
  std::string text;
  for (int i = 0; i < 32; ++i) text += "0123456789abcdef"[random() & 15];
  return text;
}

}  // namespace

// What no file holds.
static void writePage(const httplib::Request& request, httplib::Response& response) {
  auto writer = pages().find(request.matches[1]);
  // The pattern this is bound to allows at most six digits, so stoi can't overflow. An unknown
  // name and a writer that returns nothing both end as 404.
  std::string page = writer == pages().end() ? "" : writer->second(std::stoi(request.matches[2]));
  if (page.empty())
    response.status = 404;
  else
    response.set_content(page, "text/html; charset=utf-8");
}

class GameServer::Implementation {
 public:
  Implementation(const std::filesystem::path& folder, const std::filesystem::path& assets)
      : store_(folder / "server.db"),
        certificates_(platform::LoopbackCertificates::in(folder / "tls").value()),
        http_(certificates_.certificate.c_str(), certificates_.key.c_str()) {
    for (auto& [path, route] : routes()) {
      // The handler keeps references into the route table. They stay valid because a std::map
      // doesn't move its entries.
      auto handle = [this, &path = path, &route = route](const httplib::Request& request,
                                                         httplib::Response& response) {
        response.set_content(answer(path, route, request, response), "application/json; charset=utf-8");
      };
      if (route.post)
        http_.Post("/" + path, handle);
      else
        http_.Get("/" + path, handle);
    }
    if (!http_.set_mount_point("/assets", assets))
      platform::Log::warning("the server has no assets to offer in " + assets.string());
    http_.set_mount_point("/html", platform::Folders::content() / "html");  // pages to read in the game
    http_.Get(R"(/html/(\w+)/(\d{1,6})\.html)", writePage);
    http_.set_tcp_nodelay(true);  // a reply is sent in two parts
    constexpr std::size_t kLongestRequest = 1 << 20;
    http_.set_payload_max_length(kLongestRequest);
    constexpr std::size_t kMany = 1000;
    http_.set_keep_alive_max_count(kMany);  // a new device fetches hundreds of files, and greetings are slow
    port_ = http_.bind_to_any_port("127.0.0.1");
    // The port is bound before the thread starts, so url() is right from the beginning. The wait
    // below matters to the destructor: stop() does nothing to a server that isn't running yet, and
    // join would then wait forever.
    thread_ = std::thread([this] { http_.listen_after_bind(); });
    while (!http_.is_running()) std::this_thread::yield();
  }
  ~Implementation() {
    http_.stop();
    // The thread works with the members, so it has to end before they are destroyed.
    thread_.join();
  }
  std::string url() const { return "https://127.0.0.1:" + std::to_string(port_) + "/"; }
  std::filesystem::path authority() const { return certificates_.authority; }

 private:
  std::string answer(const std::string& path, const Route& route, const httplib::Request& request,
                     httplib::Response& response) {
    std::lock_guard lock(mutex_);  // one after the other: each sees what the one before did
    try {
      Session& session = sessionOf(request, response);
      // The fields of such a route are scrambled with the account's name, which a session has
      // after its login. Sessions live in memory, so after a restart clients that were logged in
      // end here.
      if (route.key == Key::Account && session.account.empty()) return sessionTimeout();
      auto sent = fieldsOf(route, request, session.account);
      if (!sent) {
        platform::Log::warning("the fields of " + path + " were scrambled with another key");
        return fatalError();
      }

      // A client that heard no answer asks again with the same counter; nothing is done twice.
      std::string asked = path + "?" + *sent;
      // Otherwise a registration whose reply got lost would make a second account. Path and fields
      // must both match, and a session remembers just its last request.
      if (asked == session.asked) return session.reply;

      // The route gets a copy of the account, or an empty one before the login; changes have to go
      // back through the store.
      Caller caller{store_, store_.find("account", session.account).value_or(Account{}), url()};
      caller.baseUrl.pop_back();
      Store::Transaction transaction(store_);
      std::string reply = route.answer(splitFields(*sent), caller);
      transaction.commit();
      // These come after the commit: if the route or the commit throws, the request isn't
      // remembered, and asking again runs it anew.
      session.asked = asked;
      session.reply = reply;
      if (!caller.loggedIn.empty()) session.account = caller.loggedIn;
      return reply;
    } catch (Unavailable) {
      response.status = 503;
      return {};
    } catch (const Store::Full& error) {
      platform::Log::error(path + " can't be kept: " + error.what());
      return deviceFull(store_.room());
    } catch (...) {
      platform::Log::exception("the server's answer to " + path);
      return fatalError();
    }
  }

  // One run of a client. It begins with the first question, so that the answer to the login may get lost,
  // too.
  struct Session {
    std::string account;       // after the login
    std::string asked, reply;  // the last request that was answered
  };
  Session& sessionOf(const httplib::Request& request, httplib::Response& response) {
    std::string cookies = request.get_header_value("Cookie");
    if (std::size_t at = cookies.find(kCookie); at != std::string::npos) {
      // The value ends at the next semicolon: "sid=ab12; x=1" yields ab12.
      std::string secret = cookies.substr(at + kCookie.size());
      auto found = sessions_.find(secret.substr(0, secret.find(';')));
      if (found != sessions_.end()) return found->second;
    }
    std::string secret = newSecret();
    response.set_header("Set-Cookie", std::string(kCookie) + secret + "; Secure; HttpOnly; Path=/");
    return sessions_[secret];
  }

  // The field string; none when its check fails.
  std::optional<std::string> fieldsOf(const Route& route, const httplib::Request& request,
                                      const std::string& account) {
    std::string text =
        route.post ? request.body
                   : request.target.substr(std::min(request.target.find('?') + 1, request.target.size()));
    if (route.key == Key::None) return text;
    constexpr std::string_view kParam = "param=";
    if (!text.starts_with(kParam)) return {};
    return QRVFW::Http::unscramble(text.substr(kParam.size()),
                                   route.key == Key::Default ? Settings::get("default_key") : account,
                                   Settings::get("key_pad"));
  }

  std::mutex mutex_;
  Store store_;
  std::map<std::string, Session> sessions_;
  // Declared before http_, which is built from the paths in here; members are initialized in the
  // order of their declaration.
  platform::LoopbackCertificates certificates_;
  httplib::SSLServer http_;
  int port_ = 0;
  std::thread thread_;
};

GameServer::GameServer(std::filesystem::path folder, const std::filesystem::path& assets)
    : implementation_(std::make_unique<Implementation>(folder, assets)) {}
// Stands here because unique_ptr needs the complete Implementation to delete it.
GameServer::~GameServer() = default;
std::string GameServer::url() const { return implementation_->url(); }
std::filesystem::path GameServer::authority() const { return implementation_->authority(); }

}  // namespace server
