#pragma once

#include "game/api/player/user.h"
#include "game/ui/parts/gauges.h"
#include "platform/animation/animator.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::ChapterResult {

// What the chapter has brought the producer: experience, which counts up level by level, and points for the
// stories of the photos.
class PLevelEpisodeView final : public platform::Component {
 public:
  FIELDS(headlineUserLevel, headlineDetail, playerLvText, playerExpGaugeImg, playerExpUpText, playerNextExp,
         episodePointText, episodeBonusIconObj, riseAnim)
  using User = platform::Shared<::HttpRequest::User::SvUserUp>;

  // As it stood before.
  void SetExp(const User& up);
  void SetEpisodePoint(int points, bool bonus);
  void StartExpAnime(platform::Callback<> done);
  void SkipExpAnime(const platform::Callback<>& done);

  void awake() override;
  void disable() override { StopSE(); }

 private:
  void showExp(int exp, int maxExp);
  void count(int from);
  void reachLevel();
  void StopSE();

  platform::Ref<platform::Text> headlineUserLevel, headlineDetail, playerLvText, playerExpUpText,
      playerNextExp, episodePointText;
  platform::Ref<platform::Image> playerExpGaugeImg;
  platform::Ref<platform::Node> episodeBonusIconObj;
  platform::Ref<platform::Animator> riseAnim;  // celebrates each new level; may be missing
  platform::Ref<Vexa::Common::UI::AnimationGauge> gauge_;

  User user;
  platform::Callback<> done_;
  int shownLv = 0, seChannel = -1;
};

}  // namespace Vexa::Scenes::Training::ChapterResult
