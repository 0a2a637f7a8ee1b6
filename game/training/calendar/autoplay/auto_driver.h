#pragma once

#include "framework/core/mode.h"
#include "framework/core/singleton.h"
#include "game/api/play/event_end.h"
#include "game/data/auto_play.h"
#include "game/training/calendar/autoplay/auto_rules.h"
#include "game/ui/training/auto_overlay.h"

namespace HttpRequest::Adv {
struct SvAdvCalendarBlock;
}

namespace Vexa::Scenes::Training::Calendar {

// Plays a chapter in the player's place. The calendar asks when to begin the next day, and each day asks
// whether it can pass without being played: the server then hears its end at once, and only what it brought
// is shown.
class ADVAutoPlayUIManager final : public QRVFW::Common::Singleton<ADVAutoPlayUIManager>,
                                   public AutoPlayTimes,
                                   public AutoPlayOverlay {
 public:
  STATES(State, None, Send)
  using Reply = std::shared_ptr<::HttpRequest::Adv::ChapterEventStartResponse>;
  using Block = platform::Shared<::HttpRequest::Adv::SvAdvCalendarBlock>;

  // The one of this run, made when it is asked for first.
  static platform::Ref<ADVAutoPlayUIManager> Instance();

  // What the calendar gives it: a way to enter one of its states, and its gauge.
  platform::Callback<int> changeStateAction;
  void setGaugeAction(platform::Callback<int> show, platform::Callback<int> climb,
                      const platform::Ref<platform::Node>& score);

  // Asked once a frame; true when the next day shall begin.
  bool UpdateAutoNextDay();
  // A day has been tapped, by AUTO or by the player where AUTO has left the choice to them.
  void BeginDay() const;
  // True when it has taken the day over.
  bool SkipDrama(const Block& block, const Reply& reply);
  bool SkipMemberProduce(const Reply& reply, int chapter);
  // AUTO stops, and the calendar shows how things stand.
  void GiveUp();
  // The same for a player who wants to go on alone.
  static void Stop();

  void Send_Init();
  void update() override { mode_.proc(); }

 private:
  using End = std::shared_ptr<::HttpRequest::Adv::ChapterEventEndResponse>;
  using Skill = platform::Shared<::HttpRequest::Chara::SvCharaSkillGet>;

  void send(std::shared_ptr<::HttpRequest::Adv::ChapterEventEndRequest> request,
            platform::Callback<const End&> take);
  void removeMask();
  void resetCalendar() const;

  // ---- day_end.cpp: what the day has brought, one after the other

  void showUnit(const End& end);
  void showDay(const End& end);
  void showItems(const End& end);
  void showGrowth(const End& end);
  static std::vector<Skill> sortSkills(const End& end);
  void showSkills(const End& end, std::vector<Skill> skills);
  void finish(const End& end);
  platform::Routine callLater(platform::Callback<> act, float wait);

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<UI::MaskView> commonMask;
  Block block;
  std::vector<AutoRules::Member> unit_;
  float autoScheduleViewWait = 0;
  platform::Callback<int> gaugeDefault, gaugeStart;
  platform::Ref<platform::Node> scoreTrans;
};

}  // namespace Vexa::Scenes::Training::Calendar
