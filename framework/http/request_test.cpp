/*
 * Runs requests through the Manager against a local TLS server and checks the order of the calls
 * their owners get. The fixture points the server name "sim" at that server; answer puts a handler
 * into script, and a GET takes one from the front or falls back on success. ask makes a request
 * whose events are written to told, while heard collects what the server received. Frames are
 * driven by hand, so a test decides how much time passes and when a request may take its next
 * step.
 */
#include <gmock/gmock.h>

#include "framework/http/endpoint_fields.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/net/testing/tls_server.h"

namespace QRVFW::Http {
namespace {

using platform::Callback;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Phase = Request::Phase;

struct AskResponse : Reply<AskResponse> {
  FIELDS(answer)
  int answer = 0;
};
struct AskRequest : Endpoint<AskRequest, AskResponse> {
  static constexpr EndpointInfo kInfo{"Ask.do", Key::None};
  FIELDS(name)
  std::string name;
};
using Asked = std::shared_ptr<AskRequest>;

// A server that answers as it is told, and success when it is told nothing.
class RequestTest : public testing::Test {
 protected:
  using Handler = std::function<void(httplib::Response&)>;

  RequestTest() {
    platform::Loop::reset();
    server.http.Get("/Ask.do", [this](const httplib::Request& request, httplib::Response& reply) {
      Handler handler;
      {
        // The server calls this on a thread of its own, so script and heard are touched under the
        // lock. The scripted answer runs outside it, as some of them sleep.
        std::lock_guard lock(mutex);
        heard.push_back(request.get_param_value("name") + " " + request.get_param_value("_tm_") + " " +
                        request.get_header_value("Connection"));
        if (!script.empty()) handler = std::move(script.front()), script.pop_front();
      }
      // The success is set first, and a scripted handler then overwrites what it wants changed.
      reply.set_content(R"({"res_code":0,"answer":7})", "application/json");
      if (handler) handler(reply);
    });
    server.start();
    Manager::SetServerRoot("sim", server.url(""));
    platform::Node::create("boot")->add<Manager>();
  }
  ~RequestTest() override {
    // Before the members go, since requests left in the Manager's lists hold listeners that point
    // to this fixture.
    platform::Loop::reset();
    platform::HttpClient::setReachable(nullptr);
  }

  // Every call that it gets is told as "NAME call".
  Asked ask(const std::string& name) {
    Asked request = AskRequest::Create(name);
    auto tell = [this, name](const std::string& call) { told.push_back(name + " " + call); };
    request->onSuccess.add(
        Callback<const std::shared_ptr<Response>&>::always([=](auto&) { tell("success"); }));
    request->onError.add(Callback<int, const std::string&>::always([=](int code, const std::string& message) {
      tell("error " + std::to_string(code) + " " + message);
    }));
    std::pair<platform::Event<Request&>*, const char*> calls[] = {{&request->onFinished, "finished"},
                                                                  {&request->onUnavailable, "unavailable"},
                                                                  {&request->onTimeout, "timeout"},
                                                                  {&request->onClientError, "client error"},
                                                                  {&request->onAbort, "abort"}};
    // It holds itself, as the game's requests often do.
    for (auto [event, call] : calls)
      event->add(Callback<Request&>::always([=, self = request](Request&) { tell(call); }));
    return request;
  }
  void answer(Handler handler) {
    std::lock_guard lock(mutex);
    script.push_back(std::move(handler));
  }
  void answer(const std::string& text) {
    answer([text](httplib::Response& reply) { reply.set_content(text, "text/html"); });
  }
  static void frame(float seconds = 0.01f) {
    platform::Outside::waitForWork(0.5);
    platform::Loop::frame(seconds);
  }
  // Without a frame.
  void untilHeard(std::size_t count) {
    for (int i = 0; i < 500; ++i, ::usleep(10'000)) {
      std::lock_guard lock(mutex);
      if (heard.size() == count) return;
    }
    FAIL() << "the server heard nothing";
  }
  template <class Done>
  static void until(Done done) {
    // Gives up after 200 frames, so a request that hangs fails the test and does not block it.
    for (int i = 0; i < 200 && !done(); ++i) frame();
    ASSERT_TRUE(done());
  }
  static auto phaseIs(const Asked& request, Phase phase) {
    return [=] { return request->phase() == phase; };
  }

  platform::ScratchData data;
  std::mutex mutex;  // guards the next two
  std::deque<Handler> script;
  std::vector<std::string> heard;
  std::vector<std::string> told;
  // Declared last and so destroyed first, while the mutex and the lists that its handler uses
  // still exist.
  platform::TlsServer server;
};

TEST_F(RequestTest, OneAfterTheOther) {
  Asked first = ask("a"), second = ask("b"), third = ask("c");
  EXPECT_EQ(first->phase(), Phase::Begin);  // nothing before the next frame
  until([&] { return !told.empty(); });
  EXPECT_THAT(told, ElementsAre("a success", "a finished"));
  // Remove puts b at the end of the list that Step is walking, so the same pass still reaches it
  // and sends it.
  EXPECT_EQ(second->phase(), Phase::ReqWait);  // in the same frame
  EXPECT_EQ(third->phase(), Phase::Begin);
  EXPECT_EQ(first->Result()->answer, 7);
  until(Manager::IsIdle);
  EXPECT_THAT(told,
              ElementsAre("a success", "a finished", "b success", "b finished", "c success", "c finished"));
  EXPECT_THAT(heard, ElementsAre(HasSubstr("a "), HasSubstr("b "), HasSubstr("c ")));
}

TEST_F(RequestTest, EveryFailureHoldsTheQueueUntilTheOwnerDecides) {
  struct Case {
    const char* call;
    Handler reply;
  };
  auto text = [](const char* text) {
    return [=](httplib::Response& reply) { reply.set_content(text, "application/json"); };
  };
  auto status500 = [](httplib::Response& reply) { reply.status = 500; };
  // Promises 1000 bytes, sends the 14 of the first piece and then reports failure, so the reply
  // breaks off.
  auto cut = [](httplib::Response& reply) {
    reply.body.clear();
    reply.set_content_provider(1000, "application/json",
                               [](std::size_t at, std::size_t, httplib::DataSink& sink) {
                                 return at == 0 && sink.write(R"({"res_code":0,)", 14);
                               });
  };
  // The first reply is whole JSON with a result code, written as a string, and so ends in onError;
  // the others cannot be used and end in onClientError.
  std::vector<Case> cases = {
      {"error 12 full", text(R"({"msg":"full","res_code":"12"})")},
      {"client error", text("<html>Please log in to this network</html>")},
      {"client error", text(R"({"res_code":0,"answer":)")},
      {"client error", text(R"({"res_code":0,"answer":[1]})")},
      {"client error", text("\x1F\x8B no gzip")},
      {"client error", text("")},
      {"client error", status500},
      {"client error", cut},
  };
  for (auto& [call, reply] : cases) {
    told.clear(), heard.clear();
    // Two bad answers, for the first attempt and the first Retry; the second Retry finds the
    // script empty and succeeds.
    answer(reply);
    answer(reply);
    Asked failing = ask("a"), waiting = ask("b");
    until(phaseIs(failing, Phase::Pause));
    frame(), frame();
    EXPECT_THAT(told, ElementsAre(std::string("a ") + call));
    EXPECT_TRUE(failing->IsAccessing());
    failing->Retry();
    until([&] { return told.size() == 2; });
    EXPECT_EQ(failing->Counter(), 2);
    ASSERT_EQ(heard.size(), 2u);
    // heard holds name, counter and Connection header in this order, so a first line that begins
    // the second shows that name and counter are unchanged.
    EXPECT_EQ(heard[1].substr(0, heard[0].size()), heard[0]);  // the same counter
    EXPECT_THAT(heard[1], HasSubstr(" close"));
    failing->Retry();
    until(Manager::IsIdle);
    EXPECT_THAT(told, ElementsAre(std::string("a ") + call, std::string("a ") + call, "a success",
                                  "a finished", "b success", "b finished"));
  }
}

TEST_F(RequestTest, TimeOutAndNoNetwork) {
  // The answer takes 0.3 seconds of real time, while the frames only claim their 15, so the
  // timeout comes first.
  answer([](auto&) { ::usleep(300'000); });
  Asked request = ask("a");
  // This frame sends the request and sets its timer to zero, so the next 14.9 seconds stay under
  // the limit of 15 and only the 0.1 after them reaches it.
  platform::Loop::frame(0.1f);
  untilHeard(1);
  platform::Loop::frame(14.9f);
  EXPECT_THAT(told, IsEmpty());
  platform::Loop::frame(0.1f);
  EXPECT_THAT(told, ElementsAre("a timeout"));
  ::usleep(400'000);
  platform::Loop::frame(0.1f);  // the late reply changes nothing
  EXPECT_EQ(request->phase(), Phase::Pause);

  platform::HttpClient::setReachable([] { return false; });
  // Without a network the attempt ends in check, before anything is sent, so the server has still
  // heard only one.
  request->Retry();
  platform::Loop::frame(0.1f);
  EXPECT_EQ(heard.size(), 1u);
  platform::HttpClient::setReachable(nullptr);
  // Slow enough that the network can vanish while the reply is awaited, the second place where it
  // is checked.
  answer([](auto&) { ::usleep(100'000); });
  request->Retry();
  platform::Loop::frame(0.1f);
  untilHeard(2);
  platform::HttpClient::setReachable([] { return false; });
  platform::Loop::frame(0.1f);
  EXPECT_THAT(told, ElementsAre("a timeout", "a unavailable", "a unavailable"));
  request->Exit();
  platform::Loop::frame(0.1f);
  EXPECT_EQ(told.back(), "a finished");
  EXPECT_TRUE(Manager::IsIdle());
}

TEST_F(RequestTest, WaitsAsLongAsTheServerWants) {
  // The first frame only enters Wait with its timer at zero. The next two add 1 each, which is
  // short of 2.5, and the last 0.5 reaches it.
  Request::waitTime = 2.5f;
  Asked request = ask("a");
  platform::Clock::setScale(0);  // play may stand still
  platform::Loop::frame(1);
  platform::Loop::frame(1);
  platform::Loop::frame(1);
  EXPECT_EQ(request->phase(), Phase::Wait);
  platform::Loop::frame(0.5f);
  EXPECT_EQ(request->phase(), Phase::ReqWait);
  until(Manager::IsIdle);

  request = ask("b");
  platform::Loop::frame(0.1f);
  // The limit is compared afresh in each step, so lowering it frees a request that already waits.
  Request::waitTime = 0;
  platform::Loop::frame(0.1f);
  EXPECT_EQ(request->phase(), Phase::ReqWait);
}

TEST_F(RequestTest, OwnersDecideInsideTheCall) {
  answer(R"({"res_code":5})");
  answer(R"({"res_code":5})");
  Asked leaving = ask("a"), again = ask("b");
  leaving->onError.add(Callback<int, const std::string&>::always([&](auto...) { leaving->Exit(); }));
  again->onError.add(Callback<int, const std::string&>::always([&](auto...) { again->Retry(); }));
  until([&] { return !told.empty(); });
  EXPECT_THAT(told, ElementsAre("a error 5 ", "a finished"));  // in one step
  until(Manager::IsIdle);
  EXPECT_THAT(told, ElementsAre("a error 5 ", "a finished", "b error 5 ", "b success", "b finished"));
}

// Whatever way a request goes, nothing of it stays.
TEST_F(RequestTest, AbortedAndDroppedRequestsLeaveNothing) {
  // Only weak references are kept here, so a listener that still held its own request would show
  // up as one that has not expired.
  std::vector<std::weak_ptr<Request>> all = {ask("a"), ask("b"), ask("c")};
  frame(0);
  Manager::Clear();
  EXPECT_THAT(told, ElementsAre("a abort"));
  frame();
  EXPECT_THAT(told, ElementsAre("a abort", "a finished"));
  EXPECT_TRUE(Manager::IsIdle());

  all.push_back(ask("d"));
  until(Manager::IsIdle);
  all.push_back(ask("e"));
  all.push_back(ask("f"));
  platform::Loop::frame(0.01f);
  // e is under way and f waits; the reset drops both without telling their owners.
  platform::Loop::reset();
  for (auto& request : all) EXPECT_TRUE(request.expired());
  EXPECT_THAT(told, ElementsAre("a abort", "a finished", "d success", "d finished"));
}

}  // namespace
}  // namespace QRVFW::Http
