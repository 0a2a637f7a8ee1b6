#pragma once

#include "game/api/records/chapter.h"
#include "game/api/records/chara_master.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// One of the cast, large. A guest's place tells who can take it.
class ChapterSelectMember final : public platform::Component {
 public:
  FIELDS(TeamRoot, image, nameTxt, bgRoot, nameRoot, guestRoot, guestImage, guestButton)
  void setCharacter(const ::HttpRequest::Chara::SvCharaBase& chara);
  void setShiftPanel(const ::HttpRequest::Array<int>& ids);

 private:
  std::vector<platform::Ref<platform::Node>> TeamRoot;  // by unit, from 1
  platform::Ref<platform::RawImage> image, guestImage;  // of a guest only a shade is seen
  platform::Ref<platform::Text> nameTxt;
  platform::Ref<platform::Node> bgRoot, nameRoot, guestRoot;
  platform::Ref<platform::Button> guestButton;
};

// A chapter before it is chosen: who takes part, and what there is to win.
class RootSelectWindow final : public ::Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, PrefabCellChapterSelectMember, rootMember, rootItemIcon, rootWhiteBtn,
               rootClearItemIcon, rootSummaryBtn, rootBaseClearBonus, imageBG, txtDescItem)
  using Prize = platform::Shared<::HttpRequest::Util::SvPrize>;

  // The one that is open, or still leaves.
  static inline platform::Ref<RootSelectWindow> instance;

  // A new one for each chapter. `isEnable`: it can be played; `decided` runs when the player wants to, and
  // `closed` in any case. `tab` decides about the picture.
  static platform::Ref<RootSelectWindow> Create(const std::string& txtTitle, int tab, bool isEnable,
                                                platform::Callback<> decided, platform::Callback<> closed);
  platform::Ref<platform::Button> getButton(int id) const { return BaseWindowView()->GetButton(id); }
  void setCharacter(const ::HttpRequest::Adv::SvAdvChapterBase& chapterData);
  void setItem(const ::HttpRequest::Records<::HttpRequest::Util::SvPrize>& prizes);
  void setBonus(const Prize& prize, bool isAlreadyGet);
  void setDetailButton(platform::Callback<> act);
  void setSummaryButton(platform::Callback<> act);

 private:
  void setUp(int tab);

  platform::Ref<platform::Node> PrefabCellChapterSelectMember;
  platform::Ref<platform::Node> rootMember, rootItemIcon, rootWhiteBtn, rootClearItemIcon, rootSummaryBtn,
      rootBaseClearBonus;
  platform::Ref<platform::RawImage> imageBG;
  platform::Ref<platform::Text> txtDescItem;
};

}  // namespace Vexa::Scenes::Training::ChapterSelect
