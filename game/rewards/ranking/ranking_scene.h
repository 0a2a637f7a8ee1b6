#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/data/ends_with_start.h"
#include "game/rewards/ranking/ranking_tabs.h"

namespace Vexa::Scenes::Ranking {

namespace UI {

// The screen: a tab for each stage.
class View final : public platform::Component {
 public:
  enum class StageType : std::int32_t { None, Bronze, Silver, Gold };
  struct TitleTextKey {
    FIELDS(header, description)
    std::string header = "アイドルランキング", description = "順位と報酬を確認";
  };
  struct Data {
    Info info;
    SilverTabList::Data silver;
    GoldTabList::Data gold;
  };
  struct Content {
    FIELDS(blueButton, tabContent, silverContent, goldContent, iconButton, situationButton)
    NodeRef blueButton;  // all buttons of the screen are copies of it
    TabVertical::Content tabContent;
    SilverTabList::ListContent silverContent;
    GoldTabList::ListContent goldContent;
    Btn iconButton, situationButton;  // headings
  };
  FIELDS(titleTextKey, content, missingText)

  void awake() override;
  void CreateViewTab();
  // From `viewData` as it is now.
  void SetupList();

  TitleTextKey titleTextKey;
  Data viewData;

 private:
  void OnGoSilverRanking();
  void OnGoGoldRanking(int minigameId);

  Content content;
  platform::Ref<platform::Node> missingText;  // there was no answer
  std::unique_ptr<RankingButton> icon_, situation_;
  SilverTabList tabSilverList;
  GoldTabList tabGoldList;
};

}  // namespace UI

// Where the rankings of the week begin: who plays in which stage, until when, and the way to the table.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(SceneState, None, Initialize, List)
  static constexpr const char* GroupName = "Ranking";

  // The tab that the player has left for the table, and finds open on the way back.
  static inline UI::View::StageType startStageType = UI::View::StageType::None;

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void List_Init() { view_->SetupList(); }

 private:
  static inline const EndsWithStart kEnds{startStageType};

  void RequestTop();
  void RequestSilver();
  void RequestGold();
  void SetFinishRequest() { mode_.set(SceneState::List); }

  QRVFW::Scene::PageMode<SceneState> mode_{*this};
  platform::Ref<UI::View> view_;
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::Ranking
