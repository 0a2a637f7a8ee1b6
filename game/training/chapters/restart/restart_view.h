/*
 * Holds the widgets for an interrupted chapter and the little state that must outlast a call. The
 * scene's Control makes the view through Create, hands in the button actions and then the record
 * to show.
 */
#pragma once

#include "game/training/chapters/detail/item_window.h"
#include "game/training/chapters/select/chapter_select_res.h"
#include "game/training/common/idol_info_cell.h"
#include "game/training/common/scene_base.h"
#include "game/ui/buttons/ui_btn.h"
#include "game/ui/idols/chapter_lists.h"
#include "game/ui/idols/idol_icon.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Training::Restart {

// An interrupted chapter as it stands: the days that are left, the score, the unit, prizes and goals.
class View final : public Training::Scene::ViewBase {
 public:
  // The last three members are not listed, since they are set by the view's own methods.
  FIELDS_AFTER(ViewBase, txt_txt_dsc, txt02_txt_dsc, txt03_txt_dsc, btnBlue, btnRed, btnAbout, cell_idol_info,
               member_character_icon, itemList, goalItemLIst, scrollrect)
  static constexpr const char* GroupName = "Restart";

  static inline platform::Ref<View> instance;
  static platform::Ref<View> Create() {
    return CreateOnce<View>("Prefabs/UI/Adv/ui_restart_window", GroupName);
  }
  void Setup();
  // Without actions the buttons do nothing.
  void initBtn(platform::Callback<> goOn, platform::Callback<> discard);
  // `closed` is only stored here, and goes to the item window when that is made.
  void setItemAbout(platform::Callback<> about, platform::Callback<> closed);
  void setDispParam(const ::HttpRequest::Adv::SvAdvRestart& restart);
  void setItemAobutDialog(int chapterId);

  void start() override { scrollrect->setNormalizedPosition(1, 1); }
  void destroy() override;

 private:
  platform::Ref<platform::Text> txt_txt_dsc, txt02_txt_dsc, txt03_txt_dsc;  // name, title, days left
  Vexa::Common::UI::uiBtnBase btnBlue, btnRed, btnAbout;
  platform::Ref<UI_cell_idol_info> cell_idol_info;
  platform::Ref<UI_member_character_icon> member_character_icon;
  platform::Ref<UI_itemList> itemList;
  platform::Ref<UI_goal_item> goalItemLIst;
  platform::Ref<platform::ScrollView> scrollrect;

  // Set by setItemAbout; may be empty.
  platform::Callback<> onClickDialogClose;
  platform::Ref<ChapterSelect::ItemWindow::View> itemWindow;
  // Kept by setDispParam, which must run before setItemAobutDialog. Without a border the item
  // window words its text for missing rank prizes differently.
  platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder> mgm_border;
};

}  // namespace Vexa::Scenes::Training::Restart
