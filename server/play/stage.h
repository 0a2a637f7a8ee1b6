#pragma once

#include "game/api/play/minigame_select.h"
#include "server/play/progress.h"

namespace server {

namespace Minigame = ::HttpRequest::Minigame;

// How mini-games are played; what the fields mean stands in content/server/stage.json.
struct StageRules {
  static constexpr const char* kFile = "stage";
  FIELDS(score, like, appeals, min_sp, max_sp, sp, event_rate, passion, conditions, drop, open_diff, pass,
         actions, point_score, opening, speed, seconds, reach)
  int score = 0;
  float like = 1;
  int appeals = 1;
  int min_sp = 0, max_sp = 0, sp = 0;
  Array<float> event_rate, passion;
  Array<int> conditions;
  int drop = 0, open_diff = 0, pass = 0, actions = 0, point_score = 1;
  int opening = 0, speed = 1, seconds = 0, reach = 100;
};

// An idol as she stands for a program: with her levels, or with what she has learned in the chapter.
std::shared_ptr<Minigame::SvMinigameCharaInfo> castInfo(const Player& player,
                                                        const Minigame::SvMinigameBase& game, int chara,
                                                        const Member* member = nullptr);

// Those who can take part.
Records<Minigame::SvMinigameCharaInfo> casts(const Player& player, const Progress& progress,
                                             const Minigame::SvMinigameBase& game, bool isAdv);
// A deck with its skills; without a choice, those that each idol's record names.
Records<Minigame::SvMinigameDeckData> deckData(const Records<Minigame::SvMinigameCharaInfo>& casts,
                                               const Array<int>& charas,
                                               const Array<Array<int>>& skills = {});
Records<Item::SvItem> supportItems(const Player& player);

struct Event;
const Minigame::SvMinigameBase& gameOf(int id);              // refuses an unknown one
const Event* eventOf(const Minigame::SvMinigameBase& game);  // in which it counts now
const Event* eventOfChapter(const Progress& progress);       // likewise; of the chapter under way
// A variety show is for fun: it has no ranks, chapters open it, and it reports no end.
bool isForFun(const Minigame::SvMinigameBase& game);
// The program that has to be played before; null when there is none.
const Minigame::SvMinigameBase* before(const Minigame::SvMinigameBase& game);
bool isOpen(const Player& player, Progress& progress, const Minigame::SvMinigameBase& game);

// Ends the play under way. What it cost comes back if it never began.
void giveUp(Player& player, Progress& progress);
// Whoever asks for another screen has left the variety show.
void closeShow(Player& player, Progress& progress);

// Whether the play under way can have had this result by now: its program takes time, and its deck has
// limits.
bool isPossible(const Player& player, Progress& progress, const Array<int>& scores, int appealScore);

// The points on stage for an ability or a level, and the rank that a score reaches.
int stagePoints(int ability);
int rankOf(const Minigame::SvMinigameBase& game, std::int64_t score);

}  // namespace server
