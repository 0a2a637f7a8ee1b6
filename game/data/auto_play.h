#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "game/data/ends_with_start.h"

namespace Vexa::Scenes::Training {

// In the AUTO mode a chapter plays by itself. Here is whether it runs, and what the player lets it do; the
// screens ask where they would wait for a tap:
//
//   if (ADVAutoPlayManager::Instance().isAutoPlayType(AutoPlayType::AUTO_ROUTE)) ...
class ADVAutoPlayManager {
 public:
  enum class AutoPlayType : std::int32_t {
    AUTO_SKIP_DRAMA,
    AUTO_MG,
    SKIP_BLOCK,  // offered no more
    SKIP_MEMBER_PRODUCE,
    AUTO_CHOICE_TEXT,
    SKIP_LESSON,
    AUTO_MG_SKILL,
    AUTO_MG_SP0,
    AUTO_ROUTE,
    SKIP_DAILY,
    SKIP_UNREAD_DAILY,
  };
  static constexpr const char* AUTOSETTING_IDENTIFIER = "AUTOSETTING";

  static ADVAutoPlayManager& Instance();

  bool isAutoPlay = false;  // never stored: the game starts without
  // The same for stories: each begins by itself and goes on, until the player stops it.
  bool isAutoStory = false;

  // False for every switch while AUTO is off.
  bool isAutoPlayType(AutoPlayType type) const { return isAutoPlay && getAutoPlayTypeStatus(type); }
  // How the switch stands, whether AUTO runs or not.
  bool getAutoPlayTypeStatus(AutoPlayType type) const;
  // Lasts for this run unless SaveLocal follows.
  void setAutoPlayType(AutoPlayType type, bool on) { autoPlayStatusMap[type] = on; }
  void SaveLocal() const;
  // What the settings window writes beside the switch.
  static std::string GetAutoDetailText(AutoPlayType type);

 private:
  ADVAutoPlayManager();

  std::map<AutoPlayType, bool> autoPlayStatusMap;

  static inline std::shared_ptr<ADVAutoPlayManager> instance;
  static inline const EndsWithStart kEnds{instance};
};

namespace Calendar {

// How long the AUTO mode shows things before it goes on, in seconds, and how much faster it plays animations.
// ADVAutoPlayUIManager, which drives the calendar, has them as its own.
struct AutoPlayTimes {
  static constexpr float AUTO_SCHEDULE_WAIT = 0.2f, AUTO_IDOLTALK_WAIT = 0, AUTO_DAYSKIP_WAIT = 0,
                         AUTO_SIMPLERESULT_WAIT = 0.3f, AUTO_MEMBERPRODUCE_WAIT = 0.5f,
                         AUTO_CHOICETEXT_WAIT = 0.7f, AUTO_STORY_RESULT_WAIT = 3;
  static constexpr float AUTO_RANDOMLESSON_SPEED = 5, AUTO_DAYSKIPUI_SPEED = 2,
                         AUTO_BONUSIDOLACTION_SPEED = 3, AUTO_BONUSEPISODE_SPEED = 3;
};

}  // namespace Calendar

}  // namespace Vexa::Scenes::Training
