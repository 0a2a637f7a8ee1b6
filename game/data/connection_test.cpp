/*
 * Plays requests against a local TLS server and checks what the player is shown, which scene
 * follows and what the caller hears. The fixture fills the data hooks with recorders, so messages,
 * opened addresses, returns to the title and replies land in one list, `told`, in the order in
 * which they happen. A test queues its answers, asks, and runs frames until all is quiet. Answers
 * have to be queued before the request reaches the server, since one that finds none gets success.
 */
#include "game/data/connection.h"

#include <gmock/gmock.h>

#include <numeric>

#include "framework/http/endpoint_fields.h"
#include "framework/scene/manager.h"
#include "game/data/hooks.h"
#include "platform/net/testing/tls_server.h"
#include "platform/services/testing/phone.h"

// The scenes that result codes lead to.
#define SCENE(name)                     \
  namespace Vexa::Scenes::name {        \
  struct Scene : QRVFW::Scene::Base {}; \
  }                                     \
  KNOWN(Vexa::Scenes::name::Scene)
// A scene's id is its namespace below Vexa::Scenes written with dots: Training::ChapterResult is
// compared as "Training.ChapterResult".
SCENE(Home)
SCENE(Training::ChapterResult)
SCENE(ChapterSelect::Category)
SCENE(Closed)

namespace Vexa::Connection {
namespace {

using Buttons = SystemMessage::Buttons;
using platform::Loop;
using QRVFW::Http::Manager;
using testing::ElementsAre;
using testing::IsEmpty;

struct AskResponse : QRVFW::Http::Reply<AskResponse> {
  FIELDS(answer)
  int answer = 0;
};
struct AskRequest : QRVFW::Http::Endpoint<AskRequest, AskResponse> {
  static constexpr QRVFW::Http::EndpointInfo kInfo{"Ask.do", QRVFW::Http::Key::None};
};

// Opens nothing.
struct Phone final : platform::Phone {
  explicit Phone(std::vector<std::string>& told) : told(told) {}
  // The fixture's own list, so that opened addresses keep their place among the messages and
  // replies.
  std::vector<std::string>& told;
  bool openAddress(const std::string& address) override { return told.push_back("open " + address), true; }
};

// A server that answers with what is in `answers`, then with success, and a player who presses what is in
// `presses`.
class ConnectionTest : public testing::Test {
 protected:
  ConnectionTest() {
    Loop::reset();
    // The handler runs on a thread of the server, hence the lock around `answers`.
    server.http.Get("/Ask.do", [this](const httplib::Request&, httplib::Response& reply) {
      std::lock_guard lock(mutex);
      std::string answer = R"({"res_code":0,"answer":7})";
      if (!answers.empty()) answer = answers.front(), answers.erase(answers.begin());
      reply.set_content(answer, "application/json");
    });
    server.start();
    Manager::SetServerRoot("sim", server.url(""));
    auto boot = platform::Node::create("boot");
    boot->add<Manager>();
    boot->add<QRVFW::Scene::Manager>();
    QRVFW::Scene::Manager::Initialize("Vexa.Scenes");

    DataHooks& hooks = dataHooks();
    // Counted rather than switched, so that a start without its stop, or one stop too many, shows
    // up in a test.
    hooks.startWaiting = [this] { ++waiting; };
    hooks.stopWaiting = [this] { --waiting; };
    hooks.reboot = [this] { told.push_back("title"); };
    hooks.showMessage = [this](const SystemMessage& message) {
      EXPECT_EQ(waiting, 0) << "the mark shows behind a message";
      text = message.text;
      told.push_back(std::string(platform::enumName(message.buttons)) + (message.large ? " M" : " S"));
      // Kept instead of called at once: play() presses later, when nothing is under way.
      pressed = message.pressed;
    };
    platform::DeviceService::set(std::make_unique<Phone>(told));
  }
  // The hooks capture this fixture and a test's reachability check may capture its locals, so none
  // of them may outlast the test.
  ~ConnectionTest() override {
    Loop::reset();
    dataHooks() = {};
    platform::DeviceService::set(nullptr);
    platform::HttpClient::setReachable(nullptr);
  }

  // The reply goes into `told` as "answer 7", a missing one as "code 104" with the message
  // directly behind it. The mark has to show as soon as the request is made, before any frame has
  // run.
  std::shared_ptr<AskRequest> ask(bool retry = true) {
    auto request = AskRequest::Create();
    Http::Request(request, FinishedWith<AskResponse>::always([this](auto& reply, int code, auto& message) {
                    told.push_back(reply ? "answer " + std::to_string(reply->answer)
                                         : "code " + std::to_string(code) + message);
                  }),
                  retry);
    EXPECT_GT(waiting, 0);
    return request;
  }
  void frames(int count = 1) {
    while (count-- > 0) {
      platform::Outside::waitForWork(0.5);
      Loop::frame(0.01f);
    }
  }
  // Until nothing goes on by itself any more. All that happened.
  std::vector<std::string> play(std::vector<int> presses = {}) {
    // Ends after four quiet frames at the start, or three after a busy one, because a busy frame
    // sets the count to 0 and the loop then raises it to 1. The spare frames let follow-ups such
    // as a message or a new request begin.
    for (int quiet = 0; quiet < 4; ++quiet) {
      bool busy = waiting > 0 || platform::Outside::workUnderWay() > 0;
      // One press a frame, and only while nothing is under way. `pressed` stays after a press, so
      // two presses can go to the same message if it remains open.
      if (!busy && pressed && !presses.empty()) {
        pressed(presses.front());
        presses.erase(presses.begin());
        busy = true;
      }
      frames();
      if (busy) quiet = 0;
    }
    // A press left over means that fewer messages came than the test expected.
    EXPECT_THAT(presses, IsEmpty());
    // The next play() must not press a button of an old message.
    pressed = nullptr;
    return std::exchange(told, {});
  }
  void answer(const std::string& text) {
    std::lock_guard lock(mutex);
    answers.push_back(text);
  }
  // The message goes into the JSON as it is, so the caller has to escape it.
  static std::string refusal(int code, const std::string& message = "") {
    return R"({"res_code":)" + std::to_string(code) + R"(,"msg":")" + message + R"("})";
  }

  platform::TlsServer server;
  std::mutex mutex;
  std::vector<std::string> answers, told;
  // The text of the last message; unlike `told` it is still there after play().
  std::string text;
  int waiting = 0;
  platform::Callback<int> pressed;
};

TEST_F(ConnectionTest, EachResultCodeHasItsWay) {
  // One group of codes that are treated alike: the presses that the player makes, what is then
  // told in order, the `retry` flag of the request and the scene at the end, unchecked when empty.
  struct Row {
    std::vector<int> codes;
    std::vector<int> presses;
    std::vector<std::string> then;  // "#" stands for the code
    bool retry = true;
    std::string scene = "";
  };
  const std::string store = "open https://talvinn.example/store", news = "open https://talvinn.example/news";
  // The last rows show what `retry` is for. 50001 has no rule of its own, so with the flag the
  // player may try again, and without it the caller gets the code after an OK. -9 has a rule and
  // offers the retry even when the flag is false. A retry succeeds because the refusal was used up
  // and the server falls back to answer 7.
  const Row rows[] = {
      {{104, 105, 106, 107, 108, 109, 110, 201, 30000, 40000, 50002, 50004, 50007, 50008, 110001, 110002,
        150000},
       {},
       {"code #"}},
      {{101, 102, 103, -1, -2, -3, -6, -7, -100, 10000, 10001, 20012, 50000}, {0}, {"Title S", "title"}},
      {{-8}, {0, 0}, {"Store S", store, store}},
      {{-4}, {0, 0, 1}, {"TwitterTitle S", news, news, "title"}},
      {{10002, 140000}, {0}, {"OK S"}, true, "Home"},
      {{140001}, {0}, {"OK S"}, true, "Training.ChapterResult"},
      {{20000, 20005}, {0}, {"OK S"}, true, "ChapterSelect.Category"},
      {{120000, 120001, 130000, 150001}, {0}, {"OK S", "code #"}},
      {{10035}, {}, {}, true, "Closed"},
      {{-5, -9, -10}, {0}, {"RetryTitle S", "answer 7"}, false},
      {{-9, 50001}, {1}, {"RetryTitle S", "title"}},
      {{50001, 111, 20001}, {0}, {"RetryTitle S", "answer 7"}},
      {{50001, 111, 20001}, {0}, {"OK S", "code #"}, false},
  };
  for (const Row& row : rows)
    for (int code : row.codes) {
      SCOPED_TRACE(code);
      // The code before may have led to another scene, so each one starts from Home.
      QRVFW::Scene::Manager::BootScene("Home");
      frames(4);
      answer(refusal(code));
      auto request = ask(row.retry);
      std::vector<std::string> then = row.then;
      for (auto& what : then)
        if (what == "code #") what = "code " + std::to_string(code);
      EXPECT_EQ(play(row.presses), then);
      EXPECT_EQ(waiting, 0);
      // A request that stayed in the queue would hold up the next code's.
      EXPECT_TRUE(Manager::IsIdle()) << "the queue stands still";
      if (!row.scene.empty()) {
        // A change of scene takes some frames more than the message that caused it.
        frames(8);
        EXPECT_EQ(QRVFW::Scene::Manager::CurrentScene()->sceneId->text(), row.scene);
      }
    }
}

TEST_F(ConnectionTest, ANetworkFailureCanBeTriedAgain) {
  // This is no JSON, so it counts as a failed transfer and not as a result code; such messages are
  // the large ones, "M".
  answer("<html>");
  ask();
  EXPECT_THAT(play({0}), ElementsAre("RetryTitle M", "answer 7"));
  EXPECT_EQ(text, "通信に失敗しました\n再度通信してください");

  bool reachable = false;
  platform::HttpClient::setReachable([&] { return reachable; });
  ask();
  // The first press tries again and fails again, the second chooses the title.
  EXPECT_THAT(play({0, 1}), ElementsAre("RetryTitle M", "RetryTitle M", "title"));
  EXPECT_EQ(text, "電波が繋がっていません\n通信の設定を見直して、再度通信してください");
}

TEST_F(ConnectionTest, TheServerHasItsSay) {
  // In the raw string the JSON holds two backslashes and an n, which it reads as a backslash and
  // an n. Both that and <br> have to become line breaks, and the code is added in small type.
  answer(refusal(20012, R"(お休みです<br>また\\n明日)"));
  ask();
  play({0});
  EXPECT_EQ(text, "お休みです\nまた\n明日\n\n<size=22>[code:20012]</size>");

  // The server asks for a pause of 2.5 seconds before the next request. What this first reply told
  // is dropped by play(), so that only the second is compared below.
  answer(R"({"res_code":0,"client_wait":2.5})");
  ask();
  play();
  EXPECT_EQ(QRVFW::Http::Request::waitTime, 2.5f);
  ask();
  // Three frames are 0.03 seconds, far below 2.5, so the request is still held back while the mark
  // shows. One long frame then uses up the pause.
  frames(3);
  EXPECT_EQ(waiting, 1);
  Loop::frame(2.5f);
  EXPECT_THAT(play(), ElementsAre("answer 7"));
  EXPECT_EQ(QRVFW::Http::Request::waitTime, 0);
}

// The mark stays while anything is under way, and no longer, also when the queue is dropped or a caller
// fails.
TEST_F(ConnectionTest, TheWaitingMarkCountsTheCallsUnderWay) {
  answer(refusal(104));
  ask(), ask(), ask();
  EXPECT_EQ(waiting, 3);
  while (told.empty()) frames();
  // One request at a time is answered: the first is done, two still count.
  EXPECT_EQ(waiting, 2);
  Manager::Clear();
  EXPECT_EQ(waiting, 0);
  // The two dropped requests give back their marks, but their callers hear nothing.
  EXPECT_THAT(play(), ElementsAre("code 104"));

  // An exception from a caller must neither stop the queue nor leave its mark behind; the next
  // request is answered as usual.
  Http::Request(AskRequest::Create(), FinishedWith<AskResponse>::always([](auto&, int, auto&) {
                  throw std::runtime_error("a bad screen");
                }));
  ask();
  EXPECT_THAT(play(), ElementsAre("answer 7"));
  EXPECT_EQ(waiting, 0);
}

}  // namespace
}  // namespace Vexa::Connection
