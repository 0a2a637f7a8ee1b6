/*
 * Sends requests and turns each outcome into a call of `finished`, a message, a change of scene or
 * a return to the title. `Http::Send` ties the request's events to one shared Call, which holds
 * the waiting mark; a server code goes through `serverRefused` and the rule table, a network
 * failure through `networkFailed`. `Http::SendUnseen` shows neither mark nor message and hands
 * failures straight to the caller.
 */
#include "game/data/connection.h"

#include "framework/core/settings.h"
#include "framework/http/define.h"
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
using Any = QRVFW::Common::Server::ResCode;
using Game = QRVFW::Server::ResCode;
// The first matching row wins, so where ranges overlap the earlier one decides. A row that leads
// to a scene must name it, because `toScene` passes the pointer on as it is.
constexpr Rule kRules[] = {
    {Any::TRANSFER_PASSWORD_LENGTH_SHORT, Any::TRANSFER_PASSWORD_TERM_AFTER, Way::HandBack},
    {Any::CP_LESS, Any::CP_LESS, Way::HandBack},
    {Game::ERR_LESS_ITEM_COUNT, Game::ERR_LESS_ITEM_COUNT, Way::HandBack},
    {Game::USER_BIRTHDAY_INVALID, Game::USER_BIRTHDAY_INVALID, Way::HandBack},
    {Game::GACHA_INVALID_TYPE, Game::GACHA_INVALID_TYPE, Way::HandBack},
    {Game::GACHA_FINISH, Game::GACHA_FINISH, Way::HandBack},
    {Game::GACHA_CONTINUOUS_DISCOUNT_FINISH, Game::GACHA_LIMIT_COUNT_OVER, Way::HandBack},
    {Game::ERR_MISSION_OUT_TERM, Game::ERR_MISSION_DONT_CLEARED, Way::HandBack},
    {Game::ERR_HOME_RECOVER_OVER, Game::ERR_HOME_RECOVER_OVER, Way::HandBack},

    {Any::SECURE_ID_CHECK_FAILURE, Any::BAN_USER, Way::TellThenTitle},
    {Any::SESSION_TIMEOUT, Any::ERROR, Way::TellThenTitle},
    {Any::DATA_VERSION_UPDATE, Any::DOUBLE_LOGIN, Way::TellThenTitle},
    {Any::FATAL_ERROR_EMPTY_QUERY_PARAMETER, Any::FATAL_ERROR_EMPTY_QUERY_PARAMETER, Way::TellThenTitle},
    {Game::ILLEGAL_ARGUMENT, Game::DATA_NOT_EXIST, Way::TellThenTitle},
    {Game::ERR_CHAPTER_EVENT_NOT_START, Game::ERR_CHAPTER_EVENT_NOT_START, Way::TellThenTitle},
    {Game::GACHA_ERROR, Game::GACHA_ERROR, Way::TellThenTitle},

    {Any::CLIENT_VERSION_UPDATE, Any::CLIENT_VERSION_UPDATE, Way::Store},
    {Any::MAINTENANCE_NOW, Any::MAINTENANCE_NOW, Way::News},

    {Game::LOCK_ERR, Game::LOCK_ERR, Way::TellThenScene, "Home"},
    {Game::ERR_OUT_OF_TERM, Game::ERR_OUT_OF_TERM, Way::TellThenScene, "Home"},
    {Game::ERR_OUT_OF_TERM_CHAPTER, Game::ERR_OUT_OF_TERM_CHAPTER, Way::TellThenScene,
     "Training.ChapterResult"},
    {Game::ERR_CHAPTER_ENOUGH_POINT, Game::ERR_CHAPTER_ENOUGH_POINT, Way::TellThenScene,
     "ChapterSelect.Category"},
    {Game::ERR_CHAPTER_OUT_PERIOD, Game::ERR_CHAPTER_OUT_PERIOD, Way::TellThenScene,
     "ChapterSelect.Category"},

    {Game::ERR_SHOP_OUT_OF_TERM, Game::ERR_SHOP_CNT_OVER, Way::TellThenHandBack},
    {Game::ERR_NOT_OPEN_STORY, Game::ERR_NOT_OPEN_STORY, Way::TellThenHandBack},
    {Game::ERR_HOME_PRESENT_OUT_OF_TERM, Game::ERR_HOME_PRESENT_OUT_OF_TERM, Way::TellThenHandBack},

    {Game::SERVICE_END, Game::SERVICE_END, Way::Scene, "Closed"},
};

Rule ruleOf(int code, bool retry) {
  for (const Rule& rule : kRules)
    if (code >= rule.from && code <= rule.to) return rule;
  // `retry` matters only for codes without a row. Of these, a negative one always offers a retry;
  // one of 0 or above does so only if the caller asked for it, and otherwise is shown and handed
  // back.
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
    // The exchange makes repeated starts count once, and `stop` does the same, so several
    // listeners may call it and the hooks still get matching pairs.
    if (!std::exchange(on_, true)) dataHooks().startWaiting();
  }
  void stop() {
    if (std::exchange(on_, false)) dataHooks().stopWaiting();
  }

 private:
  bool on_ = false;
};

// Shared by the request's listeners and by the buttons of an open message, so it lasts until the
// last of them is gone.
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
    // The mark gives way to the message; `sendAgain` raises it again if the player chooses to
    // retry.
    waiting.stop();
    dataHooks().showMessage({text, large, buttons, Callback<int>::always(std::move(pressed))});
  }
};
using CallRef = std::shared_ptr<Call>;

// The choice to retry is offered here whatever the caller passed as `retry`.
void networkFailed(const CallRef& call, const char* text) {
  call->ask(text, true, Buttons::RetryTitle,
            [call](int button) { button == 0 ? call->sendAgain() : call->toTitle(); });
}

void serverRefused(const CallRef& call, int code, const std::string& rawMessage) {
  std::string message = AdvTextUtil::ReplaceLineBreak(rawMessage);
  // Captures by reference, which works because it is called only before this function returns. The
  // button handlers run later, so they copy what they need, including `call`.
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
      // The caller hears the code before the request exits. No message is shown on this way, so
      // `ask` doesn't lower the mark and it has to be done here.
      call->handBack(code, message);
      call->request->Exit();
      return call->waiting.stop();
    case Way::TellThenHandBack:
      return tell(Buttons::OK, [=](int) {
        call->handBack(code, message);
        call->request->Exit();
      });
    case Way::TellThenScene: return tell(Buttons::OK, [=](int) { call->toScene(rule.scene); });
    case Way::TellThenTitle: return tell(Buttons::Title, [=](int) { call->toTitle(); });
    case Way::Scene: call->waiting.stop(); return call->toScene(rule.scene);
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

// `finished` runs on success and when a code is handed back. It is not called when the player is
// led to the title, another scene or the store, so a caller must not rely on it for cleaning up.
void Http::Send(std::shared_ptr<QRVFW::Http::Request> request, Finished finished, bool retry, bool) {
  using QRVFW::Http::Request;
  // Call has no constructor: the arguments fill its fields in the order of their declaration, so a
  // new field belongs after these.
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
  // The table lives only until this function returns; the listener therefore keeps `text`, which
  // points to a literal, and not the row.
  for (auto [event, text] : failures)
    event->add(Callback<Request&>::always([call, text = text](Request&) { networkFailed(call, text); }));
}

void Http::SendUnseen(std::shared_ptr<QRVFW::Http::Request> request, Finished finished) {
  using QRVFW::Http::Request;
  // Stands for all three network failures, so the caller can't tell them apart; server codes
  // arrive unchanged. In each case the request exits before `finished` runs, and an abort is not
  // reported.
  constexpr int kNoAnswer = -1;
  request->onSuccess.add(
      Callback<const std::shared_ptr<QRVFW::Http::Response>&>::always([finished](auto& reply) {
        Request::waitTime = reply->client_wait;
        finished(reply, 0, std::string());
      }));
  // Held weakly, since a listener that owned its own request would keep it alive.
  std::weak_ptr<Request> held = request;
  request->onError.add(Callback<int, const std::string&>::always([=](int code, const std::string& message) {
    held.lock()->Exit();
    finished(nullptr, code, message);
  }));
  for (auto* event : {&request->onUnavailable, &request->onClientError, &request->onTimeout})
    event->add(Callback<Request&>::always([finished](Request& request) {
      request.Exit();
      finished(nullptr, kNoAnswer, std::string());
    }));
}

}  // namespace Vexa::Connection
