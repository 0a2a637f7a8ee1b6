#pragma once

#include "game/training/chapters/select/chapter_select_res.h"
#include "game/training/chapters/select/chapter_select_view.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// The choice of a chapter. First it opens new chapters before the player's eyes, one after the other,
// wherever they stand; then the screen is the player's.
class Control final : public Training::Scene::ControlBase {
 public:
  STATES(State, None, Connect, Create, OpenCheck, ChapterTypeChange, ChapterMove, ChapterOpen, ChapterSelect,
         Wait, SelectWindow, Term, ReturnHome)
  using Reply = ChapterSelectRes::Reply;

  platform::Ref<QRVFW::Scene::Base> scene_;
  std::shared_ptr<Argument> model_;

  void OnInit() override { mode_.set(State::None); }
  void OnStart() override;
  void OnOverrideDestroy() override;
  void update() override { mode_.proc(); }
  void destroy() override { PendingOpenings::CleanOpenChapter(); }

  void Connect_Init();
  void Create_Init();
  void OpenCheck_Init();
  void ChapterTypeChange_Init();
  void ChapterMove_Init();
  void ChapterOpen_Init();
  void ChapterSelect_Init();
  void SelectWindow_Init() { scene_->enableBack = false; }
  void SelectWindow_Term() { scene_->enableBack = true; }
  void ReturnHome_Init();

  void OnClickChapter(int chapter_id);
  void OnOpenWindow(bool isEnable);
  void OnClickBanner();

 private:
  static void startGuide();
  bool hasChapters() const;  // of the tab that was asked for
  void collectOpenings();
  void showFirstOpening();
  void showTips();
  void SetUpClickAction();
  void monthChange(int month);
  void setTab(int tab);

  // Runs `act` behind a cover; FadeOut takes it away, if there is one.
  void FadeIn(platform::Callback<> act) { startRoutine(cover(std::move(act))); }
  void FadeOut(State next);
  platform::Routine cover(platform::Callback<> act);
  platform::Routine uncover(State next);
  platform::Routine enterLater(State next, float seconds);
  platform::Routine endOpening();

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<View> view_;
  platform::Ref<::Vexa::Common::UI::SystemBG::View> bg_view;
  std::shared_ptr<ChapterSelectRes> holder_;
  std::shared_ptr<Reply> res;
  int defaultGroup = -1;  // the tab that was asked for
  int monthID = -1;
  bool isStarted = false, isFade = false, enableOpenWindow = false;
};

class Scene final : public Training::Scene::SceneOf<Control, Argument> {
 public:
  ARGUMENTS(std::shared_ptr<Argument>)

 private:
  void ReceiveArgument(const std::string&, const std::shared_ptr<Argument>& given) { *model_ = *given; }
};

}  // namespace Vexa::Scenes::Training::ChapterSelect
