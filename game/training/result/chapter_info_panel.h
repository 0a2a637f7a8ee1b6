#pragma once

#include "framework/ui/gradient.h"
#include "game/ui/training/condition_info.h"
#include "game/ui/training/goal_gauge.h"

namespace Vexa::Scenes::Training::ChapterResult::UI::ChapterInfo {

// The goals of a chapter and its idol activity, whose score counts up on request and then gives its rank.
class View final : public platform::Component {
 public:
  FIELDS(colorIconTop, colorIconBottom, sprIconMiniGame)
  using Border = platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder>;

  void Setup(const AdvConditionInfo::List& missions, const Border& border, int rank);
  // A touch ends the count.
  void PlayGaugeAnime(platform::Callback<> ended);
  void update() override;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  void SetMissionInfo();
  void SetMiniGameInfo();
  void showNothing();
  void showRank();
  void write(std::string_view path, const std::string& text) const;
  static platform::Routine finish(platform::Ref<View> panel);

  // By the type of the mini-game; the first stands for none.
  std::vector<platform::Color> colorIconTop, colorIconBottom;
  std::vector<std::shared_ptr<platform::Sprite>> sprIconMiniGame;

  AdvConditionInfo::List missionInfo;
  Border miniGameBorder;
  int clearRank = 0;
  platform::Callback<> animeEndCb;
  bool isAnime = false;
  platform::Ref<Drama::Lesson::GoalParam::View> goalGaugeView;
  float value = 0, after_val = 0, add_val = 0;
};

}  // namespace Vexa::Scenes::Training::ChapterResult::UI::ChapterInfo
