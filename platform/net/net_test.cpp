/*
 * Runs the HTTP client, the downloader, the loopback certificates and the reachability check
 * against a real TLS server in the same process. The fixture owns that server; a test gives it
 * handlers, starts it and then drives the frame loop itself, because replies are posted to the
 * main thread and reach their callbacks only when a frame runs. Handlers run on the server's side
 * while the test goes on, so what both touch has to be atomic or left alone meanwhile.
 */
#include <gmock/gmock.h>
#include <sys/stat.h>

#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/net/address.h"
#include "platform/net/downloader.h"
#include "platform/net/testing/tls_server.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Optional;
using testing::StartsWith;
using Reply = HttpClient::Reply;

// The server takes its default folder from Folders::data() while it is being built, so the scratch
// data stands before it and outlives it.
struct NetTest : testing::Test {
  ScratchData data;
  TlsServer server;

  // Runs before the members are destroyed: the transfers are aborted and the network thread is
  // joined while the server is still there.
  ~NetTest() override { Loop::reset(); }
  // Runs frames until the condition holds, for ten seconds at most.
  template <class Condition>
  static bool wait(Condition condition) {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition() && std::chrono::steady_clock::now() < end) {
      Outside::waitForWork(0.1);
      Loop::frame(0.1f);
    }
    // Asked once more, so that a condition fulfilled by the very last frame counts although the
    // time is up.
    return condition();
  }
  // Sends one request and runs frames until its reply is there. The replies go into a list so that
  // a second call would show: one more frame runs before they are counted. If none came, at()
  // throws, which fails the test instead of reading past the end.
  static Reply ask(HttpClient::Request request) {
    std::vector<Reply> replies;
    HttpClient::send(std::move(request),
                     Callback<Reply&>::always([&](Reply& reply) { replies.push_back(std::move(reply)); }));
    EXPECT_TRUE(wait([&] { return !replies.empty(); }));
    Loop::frame(0.1f);
    EXPECT_EQ(replies.size(), 1u);
    EXPECT_EQ(Outside::workUnderWay(), 0);
    return replies.at(0);
  }
};

// Notes the order of the calls and joins the bytes. Chunks that follow one another count as one
// "data", since how a body is cut up depends on the network.
struct Receiver : DownloadReceiver {
  std::vector<std::string> calls;
  std::string bytes;
  std::size_t room = std::string::npos;

  void receiveContentLength(std::int64_t length) override {
    calls.push_back("length " + std::to_string(length));
  }
  bool receiveData(std::string_view chunk) override {
    if (calls.empty() || calls.back() != "data") calls.push_back("data");
    bytes += chunk;
    // The chunk that goes over the room is still kept, so `bytes` may end up longer than `room`.
    return bytes.size() <= room;
  }
  void completeContent() override { calls.push_back("end"); }
};

// Bytes that follow from their position, so that a chunk lost, doubled or swapped shows in a
// comparison. Index 0 gives 0, and index 1 gives 187: 2654435761 shifted right by 13 is 324027,
// whose low eight bits are 187.
std::string manyBytes(std::size_t size) {
  std::string bytes(size, '\0');
  for (std::size_t i = 0; i < size; ++i) bytes[i] = static_cast<char>(i * 2654435761u >> 13);
  return bytes;
}

TEST_F(NetTest, requestsAndReplies) {
  server.http.Get("/echo", [](const httplib::Request& request, httplib::Response& reply) {
    reply.set_header("X-Seen",
                     request.get_header_value("User-Agent") + "," + request.get_header_value("Connection"));
    reply.set_content(std::string(1000, 'x'), "text/plain");
  });
  server.http.Post("/form", [](const httplib::Request& request, httplib::Response& reply) {
    reply.set_content(request.get_header_value("Content-Type") + " " + request.get_param_value("a"),
                      "text/plain");
  });
  server.http.Get("/moved", [](auto&, httplib::Response& reply) { reply.set_redirect("/echo"); });
  server.start();

  // Cuts the five letters of "https" down to "http". The server speaks only TLS, so getting a
  // reply proves that the client changed the scheme back.
  std::string plain = server.url("/echo").replace(0, 5, "http");
  Reply reply = ask({.url = plain,
                     .headers = {{"User-Agent", "Talvinn"}, {"Accept-Encoding", "gzip"}},
                     .keepAlive = false});
  EXPECT_EQ(reply.error, "");
  EXPECT_EQ(reply.status, 200);
  EXPECT_THAT(reply.body, StartsWith("\x1f\x8b"));  // compressed, as it was sent
  EXPECT_THAT(reply.header("x-seen"), Optional(std::string("Talvinn,close")));
  EXPECT_EQ(ask({.url = server.url("/moved")}).body, std::string(1000, 'x'));
  // No Content-Type is given, so the form type is the library's default for a POST. The server
  // decodes the plus to a space and %26 to an ampersand.
  EXPECT_EQ(ask({.url = server.url("/form"), .body = "a=x+y%26"}).body,
            "application/x-www-form-urlencoded x y&");
}

TEST_F(NetTest, failures) {
  server.http.Get("/500", [](auto&, httplib::Response& reply) {
    reply.status = 500;
    reply.set_content("{}", "application/json");
  });
  server.http.Get("/cut", [](auto&, httplib::Response& reply) {
    // Promises 1000 bytes, writes 4 and then gives up, which closes the connection early. The
    // client must take the short body for a failure although the status was 200.
    reply.set_content_provider(1000, "text/plain", [](std::size_t at, std::size_t, httplib::DataSink& sink) {
      return at == 0 && sink.write("half", 4);
    });
  });
  server.http.Get("/slow", [](auto&, httplib::Response&) { ::usleep(500'000); });
  server.start();

  Reply refused = ask({.url = server.url("/500")});
  EXPECT_EQ(refused.error, "HTTP status 500");
  EXPECT_EQ(refused.status, 500);
  EXPECT_FALSE(ask({.url = server.url("/cut")}).ok());
  // The limit comes to 100 ms, and the handler sleeps for 500.
  EXPECT_THAT(ask({.url = server.url("/slow"), .timeout = 0.1f}).error, HasSubstr("Timeout"));
  EXPECT_FALSE(ask({.url = "file:///etc/hostname"}).ok());
  // Sent as it is, this value would end its line and add a Cookie header of its own. The exchange
  // ends before a connection is made.
  EXPECT_FALSE(ask({.url = server.url("/"), .headers = {{"User-Agent", "x\r\nCookie: y"}}}).ok());
}

TEST_F(NetTest, onlyTrustedServers) {
  server.http.Get("/", [](auto&, httplib::Response& reply) { reply.set_content("hello", "text/plain"); });
  server.start();
  EXPECT_EQ(ask({.url = server.url("/")}).body, "hello");

  auto others = LoopbackCertificates::in(Folders::data() / "others").value();
  ASSERT_TRUE(HttpClient::trust(others.authority));
  // Needs a connection of its own: one that was already open had its certificate checked under the
  // earlier authorities.
  Reply refused = ask({.url = server.url("/"), .keepAlive = false});
  EXPECT_FALSE(refused.ok());
  EXPECT_EQ(refused.body, "");
  // A key file can be read but holds no certificate, and a missing one counts as empty text. Both
  // add nothing, so trust() refuses them and keeps the authorities it had.
  EXPECT_FALSE(HttpClient::trust(others.key));
  EXPECT_FALSE(HttpClient::trust("missing"));
}

TEST_F(NetTest, certificatesAreKeptWhileTheyAreGood) {
  auto folder = Folders::data() / "own";
  auto made = LoopbackCertificates::in(folder).value();
  struct stat status;
  ASSERT_EQ(::stat(made.key.c_str(), &status), 0);
  // The mask drops the file type from the mode; what is left lets only the owner read and write
  // the key.
  EXPECT_EQ(status.st_mode & 0777, 0600u);
  auto key = Files::read(made.key);
  LoopbackCertificates::in(folder);
  EXPECT_EQ(Files::read(made.key), key);
  ASSERT_FALSE(Files::write(made.key, "damaged"));
  LoopbackCertificates::in(folder);
  EXPECT_THAT(Files::read(made.key), Optional(HasSubstr("PRIVATE KEY")));

  // Those from a time when the clock was ahead would lock the player out.
  constexpr int kDay = 24 * 60 * 60;
  std::time_t now = std::time(nullptr);
  LoopbackCertificates::in(folder, now + 340 * kDay);
  // Read again here, so that the comparison below tells only of what the call with the real time
  // did.
  key = Files::read(made.key);
  LoopbackCertificates::in(folder, now);
  EXPECT_NE(Files::read(made.key), key);
}

TEST_F(NetTest, cookiesAreKeptForTheRun) {
  // Sends the client's Cookie header back as the body, so the body tells what the client had kept
  // before this reply.
  server.http.Get("/", [](const httplib::Request& request, httplib::Response& reply) {
    reply.set_content(request.get_header_value("Cookie"), "text/plain");
    reply.set_header("Set-Cookie", "session=abc; Path=/; Secure");
  });
  server.start();
  EXPECT_EQ(ask({.url = server.url("/")}).body, "");
  // On a new connection, which shows that cookies belong to the run and not to the connection.
  EXPECT_EQ(ask({.url = server.url("/"), .keepAlive = false}).body, "session=abc");
  HttpClient::clearCookies();
  EXPECT_EQ(ask({.url = server.url("/")}).body, "");
}

TEST_F(NetTest, anAbortedRequestNeverCalls) {
  // The handler counts on the server's side while the test reads here.
  std::atomic<int> asked = 0;
  server.http.Get("/", [&](auto&, httplib::Response& reply) {
    ++asked;
    ::usleep(20'000);
    reply.set_content("late", "text/plain");
  });
  server.start();
  int calls = 0;
  auto count = Callback<Reply&>::always([&](Reply&) { ++calls; });
  // Aborted at once, on its way, and when its reply is there but not yet told.
  HttpClient::abort(HttpClient::send({.url = server.url("/")}, count));
  auto onItsWay = HttpClient::send({.url = server.url("/")}, count);
  for (int tries = 0; tries < 5000 && asked == 0; ++tries) ::usleep(1000);
  HttpClient::abort(onItsWay);
  auto ended = HttpClient::send({.url = server.url("/")}, count);
  // No frame has run since the request was sent, so a finished reply stays posted but undelivered,
  // and the abort has to keep it from being told.
  Outside::waitForWork(10);
  HttpClient::abort(ended);
  HttpClient::abort(ended);
  EXPECT_EQ(Outside::workUnderWay(), 0);
  // Gives a stray call 50 ms and five frames to turn up, more than the 20 ms that the handler
  // sleeps.
  for (int i = 0; i < 5; ++i) ::usleep(10'000), Loop::frame(0.1f);
  EXPECT_EQ(calls, 0);
}

TEST_F(NetTest, downloadsArriveInOrder) {
  // More than may wait for the main thread, which is slow here.
  std::string bytes = manyBytes(11'000'000);
  server.http.Get("/known", [&](auto&, httplib::Response& reply) { reply.set_content(bytes, "x/y"); });
  server.http.Get("/unknown", [&](auto&, httplib::Response& reply) {
    reply.set_chunked_content_provider("x/y", [&](std::size_t at, httplib::DataSink& sink) {
      // Five writes, at 0, 100,000 and so on up to 400,000; at 500,000 it is done. Sent in chunks,
      // the reply carries no Content-Length.
      if (at < 500'000) return sink.write(bytes.data() + at, 100'000);
      sink.done();
      return true;
    });
  });
  server.start();

  auto receiver = std::make_shared<Receiver>();
  Downloader known(server.url("/known"), receiver);
  float last = 0;
  // With 20 ms between frames the body can pile up to the limit, so that the transfer pauses and
  // goes on again.
  for (int tries = 0; tries < 1000 && !known.isDone(); ++tries) {
    ::usleep(20'000);
    EXPECT_GE(known.progress(), last);
    last = known.progress();
    Loop::frame(0.1f);
  }
  EXPECT_EQ(known.error(), "");
  EXPECT_EQ(known.progress(), 1);
  EXPECT_EQ(known.length(), 11'000'000);
  EXPECT_THAT(receiver->calls, ElementsAre("length 11000000", "data", "end"));
  // Compared as a bool, because a failing EXPECT_EQ would print megabytes.
  EXPECT_TRUE(receiver->bytes == bytes);

  Downloader unknown(server.url("/unknown"));
  ASSERT_TRUE(wait([&] { return unknown.isDone(); }));
  EXPECT_EQ(unknown.length(), 0);
  EXPECT_TRUE(unknown.bytes() == bytes.substr(0, 500'000));
}

TEST_F(NetTest, downloadsThatEndEarly) {
  server.http.Get("/cut", [](auto&, httplib::Response& reply) {
    reply.set_content_provider(1000, "x/y", [](std::size_t at, std::size_t, httplib::DataSink& sink) {
      return at == 0 && sink.write("half", 4);
    });
  });
  server.http.Get("/large",
                  [](auto&, httplib::Response& reply) { reply.set_content(manyBytes(9'000'000), "x/y"); });
  server.start();

  auto cut = std::make_shared<Receiver>();
  Downloader first(server.url("/cut"), cut);
  ASSERT_TRUE(wait([&] { return first.isDone(); }));
  EXPECT_NE(first.error(), "");
  EXPECT_LT(first.progress(), 1);
  // What had come is handed on, but a broken download gets no "end".
  EXPECT_THAT(cut->calls, ElementsAre("length 1000", "data"));

  auto full = std::make_shared<Receiver>();
  full->room = 10'000;
  Downloader second(server.url("/large"), full);
  ASSERT_TRUE(wait([&] { return second.isDone(); }));
  EXPECT_NE(second.error(), "");
  std::size_t had = full->bytes.size();
  EXPECT_LT(had, 9'000'000u);

  auto left = std::make_shared<Receiver>();
  auto third = std::make_unique<Downloader>(server.url("/large"), left);
  ASSERT_TRUE(wait([&] { return !left->bytes.empty(); }));
  // Destroying the downloader halfway must stop its receiver's calls; the count taken next has to
  // stay the same through five more frames.
  third.reset();
  std::size_t then = left->bytes.size();
  for (int i = 0; i < 5; ++i) ::usleep(10'000), Loop::frame(0.1f);
  EXPECT_EQ(left->bytes.size(), then);
  EXPECT_EQ(full->bytes.size(), had);
  EXPECT_EQ(Outside::workUnderWay(), 0);
}

TEST(Reachable, loopbackAlwaysIs) {
  for (const char* url : {"https://localhost:1/x", "https://127.0.0.1", "http://[::1]:80/"})
    EXPECT_TRUE(isLoopback(url) && HttpClient::reachable(url)) << url;
  // Beginning like a loopback name isn't enough, and a private address is still another machine.
  for (const char* url : {"https://127.example.com", "https://localhost.example.com", "https://10.0.0.1", ""})
    EXPECT_FALSE(isLoopback(url)) << url;
  HttpClient::setReachable([] { return false; });
  EXPECT_FALSE(HttpClient::reachable("https://localhost"));
  HttpClient::setReachable(nullptr);
  EXPECT_TRUE(HttpClient::reachable("https://localhost"));
}

}  // namespace
}  // namespace platform
