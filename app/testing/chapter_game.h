/*
 * Gives tests a player at home, and ways to get further by requests instead of screens. Requests
 * go through the client's connection to a server whose routes a test can replace: the first
 * replacement keeps the server's own answer in own_, and allow or the destructor puts it back. A
 * chapter has to be entered and its scripts loaded before its days are lived. Days are then passed
 * in a loop of calendar, event, stage and end, each step using what the reply before it told.
 */
#pragma once

#include "app/testing/whole_game.h"
#include "game/api/play/calendar.h"
#include "game/api/play/chapter_end.h"
#include "game/api/play/chapter_list.h"
#include "game/api/play/event_end.h"
#include "game/api/play/event_start.h"
#include "game/api/play/minigame_play.h"
#include "game/api/play/script.h"
#include "game/api/records/minigame_master.h"
#include "game/data/connection.h"
#include "game/story/script/script_manager.h"
#include "server/clock.h"
#include "server/route.h"

// A player who stands on the home screen, and can be brought into a chapter without the screens before it.
class ChapterGame : public WholeGame {
 protected:
  using Answer = decltype(server::Route::answer);

  // Each allow takes one entry out, which ends the loop. The key is copied because its entry goes
  // away during the call.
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
  // The server's answer must be kept before it is overwritten; afterwards there would be nothing
  // to give back.
  void refuse(const std::string& path, int code = kHandedBack) {
    own(path);
    server::routes()[path].answer = [code](auto&, auto&) { return refusal(code); };
  }
  // Or the request never gets there.
  void lose(const std::string& path) {
    own(path);
    server::routes()[path].answer = [](auto&, auto&) -> std::string { throw server::Unavailable(); };
  }
  // Works on the server's own answer even if the path was refused before, so replacements don't
  // pile up. The lambda holds a copy and doesn't depend on own_ afterwards.
  void alter(const std::string& path, std::function<std::string(std::string)> change) {
    server::routes()[path].answer = [own = own(path), change](auto& fields, auto& caller) {
      return change(own(fields, caller));
    };
  }
  // A path that was never replaced is left alone.
  void allow(const std::string& path) {
    if (auto own = own_.extract(path)) server::routes()[path].answer = own.mapped();
  }

  void start() {
    switchOn();
    waitsFor("Home", [&] {
      for (const char* what : Driver::kWayHome)
        if (Driver::tappable(what)) taps({what});
      return scene() == "Home";
    });
  }
  // Home is free: what it has told is closed.
  void startAtHome() {
    start();
    frames(60);
    if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
    frames(30);
  }

  // Sends a request and runs the game until its callback has come. The flag and not the answer
  // ends the wait, so a reply without a record is reported as a failure at once; the caller then
  // gets null.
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
  // The kept scripts are loaded first because their hash goes into the request, or an empty text
  // if there is none. Loading and saving both run on after the call, and what reads a script needs
  // the second to be over.
  static void loadScripts(int chapter) {
    auto store = Vexa::Scenes::Drama::ScriptManager::Get();
    store->load(chapter);
    waitsFor("kept scripts", [&] { return !store->isRunning(); });
    store->save(
        chapter,
        ask<::HttpRequest::Adv::ChapterScriptContainerRequest>(store->hash().value_or(""))->script_container);
    waitsFor("scripts", [&] { return !store->isRunning(); });
  }

  // Lives through days of the chapter under way by requests alone: the best idol in each lesson, and so much
  // scored on stage by each idol on average.
  static void liveDays(int most, int score) {
    using namespace ::HttpRequest::Adv;
    while (most-- > 0) {
      auto home = ask<ChapterHomeRequest>();
      if (home->is_end) return;
      // The first block in state 1 or 3, in the calendar's order. Its id is needed only if no
      // sudden event comes before it.
      std::shared_ptr<SvAdvCalendarBlock> today;
      for (auto& block : home->calendar->block_list)
        if (!today && (block->state == 1 || block->state == 3)) today = block;
      auto told = home->calendar->sudden_info ? ask<ChapterEventInfoRequest>()
                                              : ask<ChapterEventStartRequest>(today->id);
      if (int game = told->data ? told->data->minigame_id : 0) perform(game, score);
      // Starting from -1 lets an idol with a score of 0 be chosen. Of equals the first stays: 30,
      // 50, 50 picks the second idol. If the day has no lesson, learner remains -1 and the day
      // ends without a choice.
      int learner = -1, best = -1;
      if (told->data && told->data->lesson)
        for (auto& idol : told->data->lesson->chara_list)
          if (!idol->exclusion && idol->score > best) learner = idol->chara_id, best = idol->score;
      if (learner == -1)
        ask<ChapterEventEndRequest>();
      else
        ask<ChapterEventEndRequest>(platform::Array<int>{-1}, learner, platform::Array<int>(),
                                    platform::Array<int>(6, -1));
    }
  }
  // Goes through a stage in the order of its requests: deck, choice of deck, preparation, start,
  // result. The deck proposed by the server is used unchanged.
  static void perform(int game, int score) {
    using namespace ::HttpRequest::Minigame;
    using platform::Array;
    auto deck = ask<MinigameDeckSelectRequest>(game, 1);
    // One list for each place in the deck. An empty skill slot is sent as 0, so the skills after
    // it keep their positions.
    Array<int> skills[5];
    for (std::size_t slot = 0; slot < deck->deck_data.size(); ++slot)
      for (auto& skill : deck->deck_data[slot]->set_skill_data) skills[slot].push_back(skill ? skill->id : 0);
    ask<MinigameDeckFixedRequest>(game, 0, deck->recommand_deck, skills[0], skills[1], skills[2], skills[3],
                                  skills[4], deck->link_skill_list.at(0)->id, 1);
    ask<MinigamePreStartRequest>(game, Array<std::int64_t>(), 1);
    ask<MinigameStartRequest>(1);
    // No time is really spent on stage, so the server's clock is put two minutes ahead before the
    // result is sent.
    server::clockLead += 2 * 60'000;
    // Each brings her share, as far as playing well can take her: the server believes no more.
    constexpr double kPlayedWell = 1.35;
    auto program = Vexa::Context::data().basedata()->GetMinigameBase(game);
    std::vector<double> plain;
    double sum = 0;
    for (int idol : deck->recommand_deck)
      for (auto& info : deck->chara_info_list) {
        if (info->id != idol) continue;
        double points = 0;
        // Parameters count from 1 and the list from 0. The bonus is added once for each parameter
        // of the program.
        for (int parameter : program->program_param_list)
          points += info->score.at(parameter - 1) + info->plus_param_score;
        plain.push_back(points);
        sum += points;
      }
    // Raises or lowers all by one factor so that their average becomes `score`. Five idols with
    // 50000 together and a score of 12000 give 12000 * 5 / 50000 = 1.2. A score of 20000 would
    // need 2.0, so 1.35 is used and the average stays below what was asked.
    double factor = std::min(kPlayedWell, score * static_cast<double>(plain.size()) / sum);
    Array<int> scores(0);
    for (double points : plain) scores.push_back(static_cast<int>(points * factor));
    ask<MinigameResultRequest>(game, scores, deck->recommand_deck, 1, score / 10);
  }

 private:
  // What the server answers by itself.
  const Answer& own(const std::string& path) {
    // emplace does nothing if the path is there already, so a second replacement can't take the
    // first for the server's own answer.
    return own_.emplace(path, server::routes()[path].answer).first->second;
  }
  // A path is in here exactly as long as its route is replaced.
  std::map<std::string, Answer> own_;
};
