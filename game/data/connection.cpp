#include "game/data/connection.h"

#include "framework/core/settings.h"
#include "framework/scene/manager.h"
#include "game/data/adv_text_util.h"
#include "game/data/hooks.h"
#include "platform/services/device.h"

namespace Vexa::Connection {

using platform::Callback;
using platform::Log;
using Buttons = SystemMessage::Buttons;

namespace {

// ---------------------------------------------------------------- what follows from a result code

enum class Way {
  HandBack,          // the caller gets the code
  TellThenHandBack,  // after the player has read the message
  TellThenScene,
  TellThenTitle,
  Scene,  // without a word
  Retry,  // or back to the title
  Store,
  News,
};
struct Rule {
  int from, to;  // both included
  Way way;
  const char* scene = nullptr;
};
constexpr Rule kRules[] = {
    {104, 110, Way::HandBack},
    {201, 201, Way::HandBack},
    {30000, 30000, Way::HandBack},
    {40000, 40000, Way::HandBack},
    {50002, 50002, Way::HandBack},
    {50004, 50004, Way::HandBack},
    {50007, 50008, Way::HandBack},
    {110001, 110002, Way::HandBack},
    {150000, 150000, Way::HandBack},

    {101, 103, Way::TellThenTitle},
    {-3, -1, Way::TellThenTitle},
    {-7, -6, Way::TellThenTitle},
    {-100, -100, Way::TellThenTitle},
    {10000, 10001, Way::TellThenTitle},
    {20012, 20012, Way::TellThenTitle},
    {50000, 50000, Way::TellThenTitle},

    {-8, -8, Way::Store},
    {-4, -4, Way::News},

    {10002, 10002, Way::TellThenScene, "Home"},
    {140000, 140000, Way::TellThenScene, "Home"},
    {140001, 140001, Way::TellThenScene, "Training.ChapterResult"},
    {20000, 20000, Way::TellThenScene, "ChapterSelect.Category"},
    {20005, 20005, Way::TellThenScene, "ChapterSelect.Category"},

    {120000, 120001, Way::TellThenHandBack},
    {130000, 130000, Way::TellThenHandBack},
    {150001, 150001, Way::TellThenHandBack},

    {10035, 10035, Way::Scene, "Closed"},
};

Rule ruleOf(int code, bool retry) {
  for (const Rule& rule : kRules)
    if (code >= rule.from && code <= rule.to) return rule;
  return {code, code, code < 0 || retry ? Way::Retry : Way::TellThenHandBack};
}

// ---------------------------------------------------------------- one call

// One holder of the waiting mark. It goes with the request's listeners: the mark falls however the request
// ends, also when it is dropped unheard.
class Waiting {
 public:
  Waiting() = default;
  Waiting(const Waiting&) = delete;
  ~Waiting() { stop(); }
  void start() {
    if (!std::exchange(on_, true)) dataHooks().startWaiting();
  }
  void stop() {
    if (std::exchange(on_, false)) dataHooks().stopWaiting();
  }

 private:
  bool on_ = false;
};

struct Call {
  std::shared_ptr<QRVFW::Http::Request> request;
  Finished finished;
  bool retry;
  Waiting waiting;

  void handBack(int code, const std::string& message) { finished(nullptr, code, message); }
  void sendAgain() {
    if (request->phase() == QRVFW::Http::Request::Phase::Exit) return;  // the title came first
    waiting.start();
    request->Retry();
  }
  void toTitle() {
    request->Exit();
    dataHooks().reboot();
  }
  void toScene(const char* scene) {
    request->Exit();
    QRVFW::Scene::Manager::ChangeSceneNoReturn(scene);
  }
  void ask(const std::string& text, bool large, Buttons buttons, std::function<void(int)> pressed) {
    waiting.stop();
    dataHooks().showMessage({text, large, buttons, Callback<int>::always(std::move(pressed))});
  }
};
using CallRef = std::shared_ptr<Call>;

void networkFailed(const CallRef& call, const char* text) {
  call->ask(text, true, Buttons::RetryTitle,
            [call](int button) { button == 0 ? call->sendAgain() : call->toTitle(); });
}

void serverRefused(const CallRef& call, int code, const std::string& rawMessage) {
  std::string message = AdvTextUtil::ReplaceLineBreak(rawMessage);
  auto tell = [&](Buttons buttons, std::function<void(int)> pressed) {
    std::string text = message.empty() ? "サーバーでエラーが発生しました" : message;
    call->ask(text + "\n\n<size=22>[code:" + std::to_string(code) + "]</size>", false, buttons,
              std::move(pressed));
  };
  auto open = [](const char* page) {
    platform::DeviceService::get().openAddress(QRVFW::Common::Settings::get(page));
  };

  Rule rule = ruleOf(code, call->retry);
  switch (rule.way) {
    case Way::HandBack:
      call->handBack(code, message);
      call->request->Exit();
      return call->waiting.stop();
    case Way::TellThenHandBack:
      return tell(Buttons::OK, [=](int) {
        call->handBack(code, message);
        call->request->Exit();
      });
    case Way::TellThenScene:
      return tell(Buttons::OK, [=](int) { call->toScene(rule.scene); });
    case Way::TellThenTitle:
      return tell(Buttons::Title, [=](int) { call->toTitle(); });
    case Way::Scene:
      call->waiting.stop();
      return call->toScene(rule.scene);
    case Way::Retry:
      return tell(Buttons::RetryTitle,
                  [=](int button) { button == 0 ? call->sendAgain() : call->toTitle(); });
    case Way::Store:
      return tell(Buttons::Store, [=](int) {
        open("store_page");
        call->request->Exit();
      });
    case Way::News:
      return tell(Buttons::TwitterTitle,
                  [=](int button) { button == 0 ? open("news_page") : call->toTitle(); });
  }
}

}  // namespace

void Http::Send(std::shared_ptr<QRVFW::Http::Request> request, Finished finished, bool retry, bool) {
  using QRVFW::Http::Request;
  auto call = std::make_shared<Call>(request, std::move(finished), retry);
  call->waiting.start();

  request->onSuccess.add(Callback<const std::shared_ptr<QRVFW::Http::Response>&>::always([call](auto& reply) {
    Request::waitTime = reply->client_wait;
    call->finished(reply, 0, std::string());
  }));
  request->onError.add(Callback<int, const std::string&>::always(
      [call](int code, const std::string& message) { serverRefused(call, code, message); }));
  request->onFinished.add(Callback<Request&>::always([call](Request&) {
    Log::info(">>> Http onFinished !!!");
    call->waiting.stop();
  }));
  request->onAbort.add(Callback<Request&>::always([call](Request&) { call->waiting.stop(); }));

  const std::pair<platform::Event<Request&>*, const char*> failures[] = {
      {&request->onUnavailable, "電波が繋がっていません\n通信の設定を見直して、再度通信してください"},
      {&request->onClientError, "通信に失敗しました\n再度通信してください"},
      {&request->onTimeout, "通信がタイムアウトしました"},
  };
  for (auto [event, text] : failures)
    event->add(Callback<Request&>::always([call, text = text](Request&) { networkFailed(call, text); }));
}

}  // namespace Vexa::Connection
