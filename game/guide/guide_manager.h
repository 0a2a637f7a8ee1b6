#pragma once

#include <map>

#include "framework/core/singleton.h"
#include "game/api/records/player_master.h"
#include "game/guide/guide_view.h"

namespace Vexa::Scenes::Tutorial::GuideSystem {

// Plays one guide at a time over the current screen: the steps that the master data lists under the flag that
// remembers the guide. A screen that has something to explain says what its steps are about:
//   if (Tutorial::Manager::CheckTutorialStatus(flag) == 0 && GuideSystem::Manager::Create(flag)) {
//     GuideSystem::Manager::SetOnClickButton("button1", start);
//     GuideSystem::Manager::SetEndFunc({this, [] {...}});
//     GuideSystem::Manager::Start();
//   }
// Buttons and targets may come later, too; the step waits for them.
class Manager final : public QRVFW::Common::Singleton<Manager> {
 public:
  using GuideFormat = HttpRequest::Tutorial::SvTutorialGuideBase;
  using GuideList = std::vector<std::shared_ptr<const GuideFormat>>;
  static constexpr const char* GroupName = "TutorialSystem";

  // False, and nothing changes, when there is no such guide. Another one that is running is over.
  static bool Create(int flag);
  // Also goes on with one that sleeps.
  static void Start();
  // Prepared, running or asleep.
  static bool IsNowGuideActive(int flag);
  // Whether the last tap fell on what was pointed out.
  static bool IsTargetTapped();
  static void Dispose();

  // ---- for the guide that was created last

  static void SetEndFunc(platform::Callback<> ended);
  // For the steps that name this action; it gets the step's index.
  static void SetActionFunc(const std::string& name, platform::Callback<int> action);
  static void SetTargetTransform(const std::string& key, const platform::Ref<platform::Node>& target);
  // A button, toggle or anything else that can be pressed.
  static void SetOnClickButton(const std::string& key, const platform::Ref<platform::Component>& control);

  // ---- what the steps themselves can do

  void OnGuideSleep(int step);
  void OnGuideEnd(int step);
  // Gives the guide up. Nobody hears of it.
  void Close();

  void CheckNextGuide(const platform::PointerEvent& tap);
  void update() override;

 private:
  void OnSingletonDestroy() override;
  void createView();
  bool isWindow() const;
  const GuideFormat& step() const { return *guide_list.at(guide_count); }
  void SetNextGuide();
  void SetupGuideData();
  platform::Routine SetArrowTarget();
  platform::Routine CheckNextGuideWait();
  bool canPress(const std::string& key) const;
  void act(const std::string& name);
  bool isLost() const;
  void clear();

  platform::Ref<UI::View> ui_view_;
  platform::Ref<platform::Component> window_;  // for a guide with pages, in place of the view
  GuideList guide_list;                        // empty when there is none
  int now_guide_id = -1, guide_count = 0;
  int started_ = 0;  // how many guides there have been
  bool is_start = false, is_sleep = false, is_target_tapped_ = false;
  float lost_time_ = 0;

  platform::Event<> end_func;
  std::vector<std::pair<std::string, platform::Callback<int>>> action_func_list;
  std::map<std::string, platform::Ref<platform::Node>> target_transform_list;
  std::map<std::string, platform::Ref<platform::Component>> onclick_button_list;
  platform::Ref<platform::Running> arrow_wait_, tap_wait_;
  platform::PointerEvent tap_;
};

}  // namespace Vexa::Scenes::Tutorial::GuideSystem
