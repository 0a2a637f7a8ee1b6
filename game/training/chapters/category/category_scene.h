#pragma once

#include "game/training/chapters/category/category_view.h"
#include "game/training/chapters/select/chapter_select_res.h"
#include "game/ui/screen/system_bg.h"

namespace Vexa::Scenes::ChapterSelect::Category {

struct Argument {
  int chapter_id = 0;  // the chapter to open directly; -1 or 0 for none
  bool fromBanner = false;

  Argument() = default;
  Argument(int id, bool fromBanner) : chapter_id(id), fromBanner(fromBanner) {}
};

// The entrance of the training mode. It asks which chapters there are, and lets the player choose a category.
// With a chapter that was interrupted it leads there, with a chapter that another screen has named to that
// one's category.
class Control final : public Training::Scene::ControlBase {
 public:
  STATES(State, None, Connect, CategorySelect, NormalSelect, BoostSelect, EventSelect, RestartSelect, Term)
  static constexpr const char* GroupName = View::GroupName;
  using Holder = Training::ChapterSelect::ChapterSelectRes;

  platform::Ref<QRVFW::Scene::Base> scene_;
  std::shared_ptr<Argument> model_;

  void OnInit() override { mode_.set(State::None); }
  void OnStart() override;
  void OnOverrideDestroy() override;
  void update() override { mode_.proc(); }

  void Connect_Init();
  void CategorySelect_Init();
  void NormalSelect_Init() { selectChapterGroup(View::Normal, res); }
  void BoostSelect_Init() { selectChapterGroup(View::Boost, res); }
  void EventSelect_Init() { selectChapterGroup(View::Event, res); }
  void RestartSelect_Init();

  void OnClickNormal() { choose(State::NormalSelect); }
  void OnClickBoost() { choose(State::BoostSelect); }
  void OnClickEvent() { choose(State::EventSelect); }
  static void selectChapterGroup(int tab, const std::shared_ptr<Holder>& res);

  // What the buttons show, by the places of their tabs.
  struct Status {
    bool isLocked = false, isNew = false;
    bool isServerLocked = false;  // not only for want of chapters
    std::string opens;            // how the first one does that is still closed
  };
  static std::array<Status, 3> Read(const Holder::Reply& reply);
  // The tab with a chapter; the last one when there are several, 0 when there is none.
  static int TabOf(const Holder::Reply& reply, int chapter_id);

 private:
  void Setup();
  void choose(State category);
  void startGuide();

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<View> view_;
  platform::Ref<::Vexa::Common::UI::SystemBG::View> bg_view_;
  std::shared_ptr<Holder> res = std::make_shared<Holder>();
  bool isStarted = false;
};

class Scene final : public Training::Scene::SceneOf<Control, Argument> {
 public:
  ARGUMENTS(std::shared_ptr<Argument>)

 private:
  void ReceiveArgument(const std::string&, const std::shared_ptr<Argument>& given) {
    model_->chapter_id = given->chapter_id;
  }
};

}  // namespace Vexa::Scenes::ChapterSelect::Category
