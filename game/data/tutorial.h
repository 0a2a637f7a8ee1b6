#pragma once

#include "game/api/player/menu.h"
#include "platform/core/callback.h"

namespace QRVFW::Server {

// The player's flags, by the numbers that the server knows them by. Below 10000 are the steps of the first
// run, above it the guides that show once, when the player first meets something.
struct TutorialFlagDef {
  enum : int {
    STEP_FIRST = 10,
    STEP_NAMEENTRY = 20,
    STEP_ADV_PROLOGUE = 30,
    STEP_ADV_PROLOGUE_START = 31,
    STEP_MOVIE = 40,
    STEP_HOME_1 = 50,
    STEP_ADV_CHAPTER_SELECT = 60,
    STEP_ADV_CHAPTER_SELECT_CATEGORY = 61,
    STEP_ADV_CHAPTER_MAIN = 70,
    STEP_ADV_CHAPTER_CAL = 71,
    STEP_ADV_CHAPTER_LESSON_1 = 72,
    STEP_ADV_CHAPTER_RESULT = 74,
    STEP_ADV_CHAPTER_DECK = 75,
    STEP_CHARASELECT_1 = 80,
    STEP_HOME_2 = 100,

    FREE_ = 10000,
    FREE_ADV_CHAPTER_SP_SELECT = 10010,
    FREE_ADV_CHAPTER_SP_CAL_1 = 10020,
    FREE_ADV_CHAPTER_SP_CAL_2 = 10021,
    FREE_ADV_CHAPTER_SP_CAL_3 = 10022,
    FREE_ADV_CHAPTER_SP_MG_DECK = 10030,
    FREE_ADV_CHAPTER_SP_MG_START = 10040,
    FREE_ADV_CHAPTER_SP_MG_RESULT = 10050,
    FREE_ADV_CHAPTER_SP_RESULT_1 = 10060,

    FREE_WINDOW_TEST = 11000,
    FREE_WINDOW_PHOTO_ENHANCE = 11010,
    FREE_WINDOW_PHOTO_BLOOMING = 11020,
    FREE_WINDOW_DRESS = 11030,
    FREE_WINDOW_PERFORMANCE = 11040,
    FREE_WINDOW_MISSION = 11050,
    FREE_WINDOW_PROFILE = 11060,
    FREE_WINDOW_IDOLSKILL = 11070,
    FREE_WINDOW_GUEST = 11080,
    FREE_WINDOW_BONUSEP = 11090,
    FREE_WINDOW_ADVITEM = 11100,
    FREE_WINDOW_SPAPPEAL = 11110,
    FREE_WINDOW_PAIRLESSON = 11120,
    FREE_WINDOW_AUTOPLAY = 11130,
    FREE_WINDOW_MG_HOME = 11200,
    FREE_WINDOW_MG_ACT = 11210,
    FREE_WINDOW_MG_VARIETY = 11220,
    FREE_WINDOW_MG_C_CLEAR = 11230,
    FREE_WINDOW_CHAPTER_C_CLEAR = 11231,
    FREE_WINDOW_RANKING_S = 11300,
    FREE_WINDOW_RANKING_G = 11400,

    FREE_EVENT_TYPE_1 = 12000,
    FREE_EVENT_TYPE_2 = 12001,
    FREE_ACT_CHARA_ADV = 50001,
    YELK_CPE_FLAG02 = 800002
  };
};

}  // namespace QRVFW::Server

namespace Vexa::Scenes::Tutorial {

// How far the player has come with the first run, and which guides they have seen. Screens ask before they
// show a guide:
//   if (Manager::CheckTutorialStatus(TutorialFlagDef::FREE_WINDOW_DRESS) == 0) ...
class Manager {
 public:
  using Flags = HttpRequest::Records<HttpRequest::Tutorial::SvTutorialFlag>;
  static constexpr int kSeen = 999;

  // The flags, as the last login got them. Until then all count as done.
  static inline std::shared_ptr<HttpRequest::Tutorial::TutorialStatusResponse> tutorial_status;
  // The step of the first run that is being played; 0 when there is none.
  static inline int NowTutorialID = 0;

  // 0: not done. During the first run every guide counts as seen.
  static int CheckTutorialStatus(int flag);
  // What a reply brings along.
  static void UpdateFromServer(const Flags& changed);
  // Tells the server. `done` is called once it has agreed, `failed` when it has refused.
  static void RequestTutorialClear(int flag, platform::Callback<> done, int value = 1,
                                   platform::Callback<> failed = {});
  // Finds the next step of the first run, and goes there when `changeScene` is set. False when it is over.
  static bool ChangeNextTutorialScene(bool changeScene);
  static bool IsTutorial();

 private:
  static void SetTutorialStatus(int flag, int value);
};

}  // namespace Vexa::Scenes::Tutorial
