#pragma once

#include <random>

#include "server/play/chapter.h"

namespace server {

// Somebody who plays for weeks by the server's own rules, without a client: what they choose depends on their
// habit, how their performances go is reckoned like the client does. Moves the server's clock.
class Season {
 public:
  enum class Habit {
    Thoughtful,  // four chapters and six performances a day, the best choice each time
    Random,      // as many, any choice
    Idle         // one each, and the game chooses; what was won is never spent but on photo shoots
  };
  Season(Habit habit, unsigned seed);

  void playDay();
  // Does one thing more.
  template <class Request, class... Values>
  typename Request::ReplyRecord ask(const Values&... values);

  // The best rank so far, from 1 (D) to 5 (S); 0 when it was never played.
  int chapterRank(int chapter);
  double stageRank(int stars);  // the average of the programs that were played
  // What the five best idols can do, on average over their parameters.
  double ability() const;
  // Photos, their blooms, and costumes: what is nice to have.
  int treasures() const;

  Player player;
  Progress progress;
  std::map<int, int> firstTries;       // the rank, by chapter
  std::map<int, std::int64_t> income;  // all that ever came, by item

 private:
  int any(std::size_t count) {
    return std::uniform_int_distribution<int>(0, static_cast<int>(count) - 1)(dice_);
  }

  void visit();    // what waits at home: presents, missions, photo shoots
  void collect();  // missions and achievements
  void shop();
  void strengthenPhotos();  // as far as the points go
  void raiseStyles();       // of those who have reached what they can
  void bloom(const std::vector<int>& photos);
  std::map<int, int> stocks() const;
  int nextChapter();
  void train(int chapter);
  void produce(const Chapter& chapter);
  // Who takes a place of the unit.
  int strongest(const Array<int>& column, const Minigame::SvMinigameBase* game = nullptr);
  void endDay(int choice, int learner);
  int learner(const Adv::SvAdvLesson& lesson);
  const Minigame::SvMinigameBase* nextStage();
  int stake();  // the stamina for it
  void perform(const Minigame::SvMinigameBase& game, bool isAdv);
  // The scores of the idols and of the special appeal.
  std::pair<Array<int>, int> play(const Minigame::SvMinigameBase& game, const Array<int>& unit, int appeal,
                                  bool isAdv);

  Habit habit_;
  int visits_ = 0;
  std::mt19937 dice_;
};

// A request's values stand in the order of its fields.
template <class Request, class... Values>
typename Request::ReplyRecord Season::ask(const Values&... values) {
  Request request;
  std::size_t index = 0;
  [[maybe_unused]] auto set = [&](const auto& value) {
    std::size_t at = 0;
    if constexpr (platform::Record<Request>)
      Request::eachField(request, [&](std::string_view, auto& field) {
        if constexpr (std::is_assignable_v<decltype(field), decltype(value)>)
          if (at == index) field = value;
        ++at;
      });
    ++index;
  };
  (set(values), ...);
  std::map<int, int> before = stocks();
  auto& play = PlayAnswer<Request>::rule();
  auto reply = play ? play(request, player, progress) : PlayerAnswer<Request>::rule()(request, player);
  for (auto [item, num] : stocks())
    if (num > before[item]) income[item] += num - before[item];
  return reply;
}

}  // namespace server
