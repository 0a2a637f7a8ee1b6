#pragma once

#include "game/chara/sd_load_manager.h"
#include "game/lesson/bonus_cutin.h"
#include "game/lesson/grow_view.h"
#include "game/lesson/lesson_top.h"
#include "game/lesson/props.h"
#include "game/lesson/skill_cutin.h"
#include "game/lesson/start_title.h"
#include "game/ui/parts/fade_mask.h"
#include "game/ui/parts/tap_mask.h"

namespace Vexa::Scenes::Drama {

// The lesson of a day, from its title to the idol's last word. The story opens it with SetChoiceFrames; the
// player chooses who learns; whoever listens to OnClickIdol tells the server; then the lesson plays by
// itself, and IsChoiced says that it is over.
class LessonFrame final : public platform::Component {
 public:
  FIELDS(lesson_start_base, lesson_top_base, lesson_grow_base, lesson_skill_base, CharaRenderResult, fadeMask,
         otherTapTrigger, chara_start_type)
  using Event = platform::Shared<::HttpRequest::Adv::SvAdvChapterEvent>;
  using Border = platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder>;
  using CharaList = ::HttpRequest::Records<::HttpRequest::Adv::SvAdvChara>;
  using ChoiceCharaData = Lesson::ChoiceCharaData;
  using CardAndSkill = Lesson::CardAndSkill;
  using CharaParam = Lesson::CharaParam;
  using NodeRef = platform::Ref<platform::Node>;
  static constexpr const char* GroupName = "Lesson";  // of all that it loads
  static constexpr float guard_time = 0.3f;           // seconds without taps after each step

  // An idol has been chosen. Whoever listens tells the server, and then calls what it is given.
  platform::Event<platform::Callback<>> OnClickIdol;
  platform::Callback<> onStartTutorial;

  void SetChoiceFrames(const Event& event_data, const CharaList& chara_list, const Border& border);
  // The room has the hour of that place of the story.
  void SetHour(const std::string& place);
  // Nothing is to be seen of the story behind it.
  bool CoversAll() const;
  void Close() { node().setActive(false); }
  void End();

  bool IsOpen() const { return is_open; }
  bool IsChoiced() const { return choiced; }  // it has been shown to its end
  int ChoiceID() const { return choiced_id; }
  int ChoiceCharaID() const;  // stays after End; -1 while none is chosen
  bool isPairLesson() const { return lesson() && lesson()->pair != 0; }
  const std::string& logText() const { return log_text; }
  const Event& getGetChapterEvent() const { return now_event_data; }
  const platform::Ref<Lesson::Top::View>& getLessonTop() const { return view_top; }

  // ---- what the player taps; guides may do so in their place

  void OnClickChoiceFrame(int index);
  void OnClickCardFrame(int index);
  void OnClickOtherTap();
  void ResetClickGuard() { guard_t = guard_time; }

  void awake() override;
  void update() override;
  void destroy() override;

 private:
  using LessonType = platform::Shared<const ::HttpRequest::Adv::SvAdvLessonTypeBase>;
  // Each leads to the next; what still comes of an earlier one is ignored.
  enum class Step { Hidden, Title, Choosing, Loading, Growth, Practice, Result };

  platform::Shared<::HttpRequest::Adv::SvAdvLesson> lesson() const {
    return now_event_data ? now_event_data->lesson : nullptr;
  }
  const ChoiceCharaData& chosen() const {
    return ChoiceCharaDataList.at(static_cast<std::size_t>(choiced_id));
  }
  LessonType lessonType() const;
  std::string effectName() const;
  bool enter(Step from, Step to);  // false when it isn't there any more
  void after(float seconds, platform::Callback<> act);
  static platform::Routine wait(float seconds, platform::Callback<> act);

  // lesson_frame.cpp: the way to the choice
  void clear();
  void buildViews();
  void addBonusButton();
  void preload();
  platform::Routine openWithProps();
  void addProps();
  void endTitle();
  void select(int index);
  void decide();

  // lesson_show.cpp: the lesson itself
  void loadModels();
  void modelsLoaded();
  void loadVoices();
  void startGrowth();
  void startModels();
  void addBonusCutin();
  void endGrowth();
  void startPractice();
  void onModelEvent(int number);
  void startCutin();
  void complete();
  void skip();
  void finish();
  void showResult();
  void showEffect(const std::string& name);
  void playVoice(const std::string& sheet);
  void close();
  std::vector<platform::Ref<platform::Animator>> models() const;
  NodeRef roomPlace() const;
  void forgetVoices();

  // guide.cpp
  void startGuide();
  void endGuide();

  NodeRef lesson_start_base, lesson_top_base, lesson_grow_base, lesson_skill_base;
  NodeRef CharaRenderResult;  // the camera, with the places "ModelBase" and "ModelBasePair1" before it
  platform::Ref<FadeMask> fadeMask;
  platform::Ref<platform::Button> otherTapTrigger;           // all that lies behind the views
  std::vector<int> chara_start_type = std::vector<int>(18);  // how each idol begins, by her id

  platform::Vec3 far_{0};  // where the idols stand at first
  platform::Ref<Common::SDLoadManager> sdLoadManager;
  Lesson::LessonPropItemManager propItemManager;

  Step step_ = Step::Hidden;
  Event now_event_data;
  Border mgmBorder;
  std::vector<ChoiceCharaData> ChoiceCharaDataList;
  bool is_open = false, choiced = false;
  int choiced_id = -1;
  float guard_t = 0;
  std::string log_text;

  platform::Ref<Lesson::StartTitle::View> view_title;
  platform::Ref<Lesson::Top::View> view_top;
  platform::Ref<Lesson::Grow::View> view_grow;
  platform::Ref<Lesson::SkillCutin::View> view_skill;
  platform::Ref<Lesson::BonusCutin::View> bonus_cutin;
  NodeRef buttonBonusObject;
  platform::Ref<Training::Calendar::UI::MaskView> tapMask;

  std::vector<int> photoOrder_;
  std::string lessonStartVoice, lessonEndVoice;
  int voiceDLCount = 0, completions_ = 0;
  bool enableSyncMotion = false;
};

}  // namespace Vexa::Scenes::Drama
