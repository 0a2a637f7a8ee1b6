#pragma once

#include <deque>
#include <set>

#include "game/training/result/growth_cells.h"
#include "game/training/result/idol_view.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/idols/idol_icon.h"
#include "platform/ui/controls/scroll_view.h"
#include "platform/ui/controls/toggle.h"
#include "platform/values/ordered_map.h"

namespace Vexa::Scenes::Training::ChapterResult {

class View;
class RankUpDialogView;

// How the chapter's idols have grown: for the chosen one her six parameters or the skills that she has
// gained, and for each an arrow that tells how much she has learned beside the best.
class ParameterSkillView final : public platform::Component {
 public:
  FIELDS(idolRankIcons, titleText, titleBack, idolRankImage, nullTabHorizonObj, parameterScrollRect,
         skillScrollRect, idolScrollRect, noSkillGetObj, idolView, sprManager, newSkillMark)
  enum TabType : std::int32_t { PARAMETER, SKILL };
  using CharaUp = platform::Shared<::HttpRequest::Chara::SvCharaUp>;
  using SkillGet = platform::Shared<::HttpRequest::Chara::SvCharaSkillGet>;

  platform::Ref<View> chapterResultView;

  // ---- filling it, in this order

  void Init(const std::vector<int>& idols, int mvp);
  void SetParameter(const ::HttpRequest::Records<::HttpRequest::Chara::SvCharaUp>& ups);
  void SetSkill(const ::HttpRequest::Records<::HttpRequest::Chara::SvCharaSkillGet>& gets);
  void setClearRank(int rank) { clear_rank = rank; }  // it chooses what the idols say
  void setArrows();

  // ---- the count, which only the first idol plays

  // `done` is called once it runs.
  void StartParamUpAnime(platform::Callback<> done);
  void StartParamUpAnime(int idol);
  void SkipParamUpAnime();
  bool isAllParamUpEnd() const;
  void cancelParamUpAnim(int idol);

  // ---- what the player chooses

  void OnClickChara(int index, int idol);
  void OnClickTab(TabType tab);

  // ---- announcements, one window after the other; `done` comes after the last

  void OpenParamMaxWindow(platform::Callback<> done);
  void OpenSkillMaxWindow(platform::Callback<> done);
  void OpenRankUpWindow(platform::Callback<> done);

  void start() override;
  void update() override;
  void destroy() override;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  using Announcements = std::deque<std::function<void(RankUpDialogView&)>>;

  void SetIdolScroll();
  void addTab(TabType tab, const char* label);
  void select(const NodeRef& icon);
  void CallActiveTabInit();
  void SetCharaParam(int idol);
  void SetCharaSkill();
  void SetTitle();
  void DispIdolName(const std::string& name);
  void SetIdolRankIcon(int rank);
  void exclamationDisp() { exclamationObj->setActive(exclamation.contains(activeIdolIdx)); }
  static void PlayIdolVoice(int idol, int rank);
  void announce(const char* title, Announcements left, platform::Callback<> done);

  std::vector<std::shared_ptr<platform::Sprite>> idolRankIcons;  // by rank, from 1
  platform::Ref<platform::Text> titleText;
  platform::Ref<platform::Image> titleBack, idolRankImage;  // the first in the colour of her unit
  NodeRef nullTabHorizonObj, noSkillGetObj, newSkillMark;   // the last is the template of the mark
  platform::Ref<platform::ScrollView> parameterScrollRect, skillScrollRect, idolScrollRect;
  platform::Ref<IdolView> idolView;
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;

  TabType activeTab = PARAMETER;
  int activeIdolIdx = -1, mvpIdolId = -1, clear_rank = 0;
  std::vector<NodeRef> tabParamObject, charaIconObj;
  std::vector<platform::Ref<platform::Toggle>> tabToggles;
  std::vector<platform::Ref<CellParamInfoItem>> paramUpPool;
  std::vector<platform::Ref<CellSkillInfoItem>> skillInfoPool;
  std::vector<int> chapterCharaList;
  // All by the idol's id.
  platform::OrderedMap<int, CharaUp> charaParamMap;  // those who have gained experience
  std::map<int, int> charaTotalParamVal;             // how much
  platform::OrderedMap<int, std::vector<SkillGet>> charaUpSkillMap;
  std::map<int, platform::Ref<Vexa::Common::UI::IdolIconItem>> idolItemList;
  std::set<int> paramUpAnimeList;  // whose count hasn't been played
  std::set<int> exclamation;       // whose new skills haven't been seen
  NodeRef exclamationObj;
  platform::Callback<> paramEndActProc;
  bool isSkip = false;
};

}  // namespace Vexa::Scenes::Training::ChapterResult
