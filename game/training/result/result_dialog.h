#pragma once

#include "game/api/player/user.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/idols/idol_icon.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Training::ChapterResult {

// The window in which a chapter's result announces what has changed, one thing at a time. Whoever creates it
// fills one form and opens it:
//
//   auto window = RankUpDialogView::Create("能力値", next);
//   window->Set(entry);
//   window->OpenWindow();
class RankUpDialogView final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, topTitleText, rankMaxParentObj, rankMaxText, pRankView, idolRankView,
               idolParamView, limitBreakView, openChapterView, idolRankSprManager)
  using NodeRef = platform::Ref<platform::Node>;
  using Text = platform::Ref<platform::Text>;
  using Chapters = ::HttpRequest::Records<::HttpRequest::Adv::SvAdvOpenChapter>;

  // None when there is no such template; `closed` is called then.
  static platform::Ref<RankUpDialogView> Create(const std::string& title, platform::Callback<> closed);

  void Set(const ::HttpRequest::Chara::SvCharaUp& up);                 // an idol's rank has risen
  void Set(int idol, const ::HttpRequest::Chara::SvCharaParamUp& up);  // a parameter can't rise further
  void Set(const ::HttpRequest::Chara::SvCharaSkillGet& get);          // neither can a skill
  void Set(const ::HttpRequest::Chara::SvCharaParamMaxLvUp& up);       // but this parameter can again
  void Set(const ::HttpRequest::User::SvUserUp& up,                    // the producer's rank has risen
           const platform::Shared<::HttpRequest::User::SvUserApUp>& ap);
  void SetProducerRankMax();
  void SetCommonText(const std::string& heading, const std::string& text);
  // A ticket for each; the heading stays. `chosen` hears where the player wants to go, and the window closes.
  void SetOpenChapterList(const Chapters& chapters, platform::Callback<int> chosen = {});

 private:
  struct RankBaseView {
    FIELDS(parent)
    NodeRef parent;
  };
  struct ProducerRankView : RankBaseView {
    FIELDS_AFTER(RankBaseView, oldRankText, newRankText, oldAPText, newAPText, root02Base, textTransform)
    Text oldRankText, newRankText, oldAPText, newAPText;
    NodeRef root02Base, textTransform;
  };
  struct IdolRankView : RankBaseView {
    FIELDS_AFTER(RankBaseView, nullIdolIcon, oldRankImage, newRankImage, rankUpInfoText)
    NodeRef nullIdolIcon;
    platform::Ref<platform::Image> oldRankImage, newRankImage;
    Text rankUpInfoText;
  };
  struct IdolParamView : RankBaseView {
    FIELDS_AFTER(RankBaseView, nullIdolIcon, newParamText, paramMaxInfoText)
    NodeRef nullIdolIcon;
    Text newParamText, paramMaxInfoText;
  };
  struct ParamLimitBreakView : RankBaseView {
    FIELDS_AFTER(RankBaseView, nullIdolIcon, paramName, oldLimitText, newLimitText, infoText)
    NodeRef nullIdolIcon;
    Text paramName, oldLimitText, newLimitText, infoText;
  };
  struct ParamNewOpenChapterView : RankBaseView {
    FIELDS_AFTER(RankBaseView, contentRoot, row, scrollRect)
    NodeRef contentRoot, row;  // the template of a row
    platform::Ref<platform::ScrollView> scrollRect;
  };

  void begin(const std::string& heading);
  void ResetView();
  // The idol's face; her name, or none when there is no such idol.
  static std::optional<std::string> showIdol(const NodeRef& place, int idol);
  void showMaximum(int idol, int level, const std::string& format, const std::string& what);
  void addTicket(const ::HttpRequest::Adv::SvAdvChapterBase& chapter, const platform::Callback<int>& chosen);

  Text topTitleText, rankMaxText;
  NodeRef rankMaxParentObj;
  ProducerRankView pRankView;
  IdolRankView idolRankView;
  IdolParamView idolParamView;
  ParamLimitBreakView limitBreakView;
  ParamNewOpenChapterView openChapterView;
  platform::Ref<Vexa::Common::UI::SpriteManager> idolRankSprManager;
};

}  // namespace Vexa::Scenes::Training::ChapterResult
