#pragma once

#include "app/testing/whole_game.h"
#include "game/api/play/chapter_end.h"
#include "game/api/play/chapter_list.h"
#include "game/api/play/script.h"
#include "game/data/connection.h"
#include "game/story/script/script_manager.h"
#include "server/route.h"

// A player who stands on the home screen, and can be brought into a chapter without the screens before it.
class ChapterGame : public WholeGame {
 protected:
  using Answer = decltype(server::Route::answer);

  ~ChapterGame() override {
    end();
    while (!own_.empty()) allow(std::string(own_.begin()->first));
  }
  // Until `allow` the server refuses a request, or answers what `change` makes of its answer.
  static constexpr int kHandedBack = 30000;  // the screen that asked hears of it
  static std::string refusal(int code = kHandedBack) {
    QRVFW::Http::Response reply;
    reply.res_code = code;
    return "{" + server::commonMembers(reply) + "}";
  }
  void refuse(const std::string& path, int code = kHandedBack) {
    own(path);
    server::routes()[path].answer = [code](auto&, auto&) { return refusal(code); };
  }
  void alter(const std::string& path, std::function<std::string(std::string)> change) {
    server::routes()[path].answer = [own = own(path), change](auto& fields, auto& caller) {
      return change(own(fields, caller));
    };
  }
  void allow(const std::string& path) {
    if (auto own = own_.extract(path)) server::routes()[path].answer = own.mapped();
  }

  void start() {
    switchOn();
    waitsFor("Home", [&] {
      for (const char* what : {"picture", "text:はじめから", "text:同意する", "text:開始"})
        if (Driver::tappable(what)) taps({what});
      return scene() == "Home";
    });
  }

  template <class Request, class... Values>
  static std::shared_ptr<typename Request::ReplyRecord> ask(const Values&... values) {
    std::shared_ptr<typename Request::ReplyRecord> answer;
    bool isDone = false;
    Vexa::Connection::Http::Request(
        Request::Create(values...),
        Vexa::Connection::FinishedWith<typename Request::ReplyRecord>::always([&](auto& reply, int, auto&) {
          answer = reply;
          isDone = true;
        }));
    waitsFor(Request::kInfo.path, [&] { return isDone; });
    EXPECT_TRUE(answer) << Request::kInfo.path;
    return answer;
  }

  static void enterChapter(int chapter) {
    ask<::HttpRequest::Adv::ChapterStartRequest>(chapter);
    loadScripts(chapter);
  }
  static void loadScripts(int chapter) {
    auto store = Vexa::Scenes::Drama::ScriptManager::Get();
    store->load(chapter);
    waitsFor("kept scripts", [&] { return !store->isRunning(); });
    store->save(
        chapter,
        ask<::HttpRequest::Adv::ChapterScriptContainerRequest>(store->hash().value_or(""))->script_container);
    waitsFor("scripts", [&] { return !store->isRunning(); });
  }

 private:
  // What the server answers by itself.
  const Answer& own(const std::string& path) {
    return own_.emplace(path, server::routes()[path].answer).first->second;
  }
  std::map<std::string, Answer> own_;
};
