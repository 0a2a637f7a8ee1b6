/*
 * Builds the window that shows a chapter before it is chosen, and the cells for its cast. Create
 * makes the window, sets its picture and buttons and opens it; the caller then fills in cast,
 * prizes, bonus and extra buttons on the window it gets back. The window's setCharacter goes
 * through the cast columns and lets ChapterSelectMember show either one idol or a guest's place.
 * Cells and icons are added under root nodes and not removed here, so filling the same window
 * twice would add them twice.
 */
#include "game/training/chapters/detail/chapter_detail_window.h"

#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/training/calendar/idol_info_rows.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/items/item_icon.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::ChapterSelectMember)
KNOWN(Vexa::Scenes::Training::ChapterSelect::RootSelectWindow)

namespace Vexa::Scenes::Training::ChapterSelect {

using platform::Callback;
using QRVFW::uGUI::Manager;
using Loader = Util::Loader::Manager;
using Sound = Util::Sound::Player;
using Common = ::Vexa::Common::UI::CommonButton::ButtonManager;
using Icon = ::Vexa::Common::UI::Item::ItemIconView;

// ---------------------------------------------------------------- the cast

static void showIdol(const ::HttpRequest::Chara::SvCharaBase& chara,
                     const platform::Ref<platform::RawImage>& image) {
  // Off before the load is asked for, so that a picture already in the prefab isn't seen in the
  // meantime.
  image->setEnabled(false);
  Loader::LoadTexture("img_chara_" + chara.alias + "_l_00_0.png", {}, image);
}

void ChapterSelectMember::setCharacter(const ::HttpRequest::Chara::SvCharaBase& chara) {
  bgRoot->setActive(true);
  nameRoot->setActive(true);
  guestRoot->setActive(false);
  showIdol(chara, image);
  nameTxt->setText(chara.name);
  // Units count from 1 in the order of TeamRoot: with unit_id 2 the second node is on and the
  // others are off. A unit_id without a node turns them all off.
  for (int unit = 1; auto& team : TeamRoot) team->setActive(unit++ == chara.unit_id);
}

// The ids must not be empty, since the first one lends the picture; the window's setCharacter
// skips empty columns before it comes here.
void ChapterSelectMember::setShiftPanel(const ::HttpRequest::Array<int>& ids) {
  bgRoot->setActive(false);
  nameRoot->setActive(false);
  guestRoot->setActive(true);
  if (auto first = Context::data().basedata()->GetCharaBase(ids[0])) showIdol(*first, guestImage);
  if (!guestButton) return;
  // Takes a copy of ids, because the tap comes after this call has returned.
  guestButton->onClick().add({this, [ids] {
                                Sound::PlayOk();
                                Calendar::Menu::IdolInfo::ShiftCharaView::Create(
                                    "Prefabs/UI/Adv/ui_adv_guest_member_window", ids, {});
                              }});
}

void RootSelectWindow::setCharacter(const ::HttpRequest::Adv::SvAdvChapterBase& chapterData) {
  auto master = Context::data().basedata();
  for (auto& column : chapterData.chara_column) {
    if (column.empty()) continue;
    // Only a column of one id is looked up. {12} gives an idol or is skipped, while {12, 15}
    // leaves idol null and so ends in the guest look below.
    auto idol = column.size() == 1 ? master->GetCharaBase(column[0]) : nullptr;
    if (column.size() == 1 && !idol) continue;  // the master data doesn't know her
    auto member = Manager::Create<ChapterSelectMember>(PrefabCellChapterSelectMember, {.root = rootMember});
    if (!member) return;
    if (idol)
      member->setCharacter(*idol);
    else
      member->setShiftPanel(column);
  }
}

// ---------------------------------------------------------------- the window

platform::Ref<RootSelectWindow> RootSelectWindow::Create(const std::string& txtTitle, int tab, bool isEnable,
                                                         Callback<> decided, Callback<> closed) {
  using Type = ::Vexa::Common::UI::BaseWindow::Frame::BUTTON_TYPE;
  // Places of the buttons. Place 1 is filled only if the chapter can be played, and the tutorial
  // guide in chapter_decision.cpp asks for it by that number.
  enum { kClose, kNext };
  instance = CreateBase<RootSelectWindow>(
      txtTitle, "Prefabs/Scenes/Training/ChapterSelect/UI/ui_chapter_select_root_window", {});
  if (!instance) return {};
  instance->setUp(tab);
  // Type2 goes with two buttons and Type1 with the close button alone, so this has to agree with
  // the SetButton calls below.
  instance->BaseWindowView()->SetButtonType(isEnable ? Type::Type2 : Type::Type1);
  instance->SetButton(kClose, "閉じる", BUTTON_COLOR::White, Callback<>::always(Sound::PlayCancel), true);
  if (isEnable) instance->SetButton(kNext, "次へ", BUTTON_COLOR::Blue, std::move(decided), true);
  instance->SetCloseWindowDelegate(std::move(closed));
  instance->OpenWindow();
  return instance;
}

void RootSelectWindow::setUp(int tab) {
  static constexpr const char* kPictures[] = {"img_chapter_info_main_01", "img_chapter_info_event_01",
                                              "img_chapter_info_strengthening_01"};
  // Tab 2 takes kPictures[1]. A tab outside 1 to 3 loads nothing, and the picture stays off.
  imageBG->setEnabled(false);
  if (tab >= 1 && tab <= 3)
    Loader::LoadTexture(std::string(kPictures[tab - 1]) + ".png", "ChapterSelect", imageBG);
}

void RootSelectWindow::setItem(const ::HttpRequest::Records<::HttpRequest::Util::SvPrize>& prizes) {
  txtDescItem->node().setActive(prizes.empty());
  if (prizes.empty()) return txtDescItem->setText("目玉アイテムなし");
  for (auto& prize : prizes) {
    // A null prize or an icon that can't be made is passed over, and the prizes after it still
    // appear.
    auto icon = prize ? Manager::Create<Icon>(Icon::TAPPABLE_PATH, {.root = rootItemIcon}) : nullptr;
    if (!icon) continue;
    icon->SetPrize(std::make_shared<PrizeData>(prize), true, false);
    icon->AddItemDetailed(prize, true);
    icon->OnSetActiveSelected(false);
    icon->OnSetActiveFeatureTag(true);
  }
}

void RootSelectWindow::setBonus(const Prize& prize, bool isAlreadyGet) {
  // Without a prize the whole bonus part is hidden, not just the icon.
  rootBaseClearBonus->setActive(prize != nullptr);
  if (!prize) return;
  auto icon = Manager::Create<Icon>(Icon::TAPPABLE_PATH, {.root = rootClearItemIcon});
  if (!icon) return;
  icon->SetPrize(std::make_shared<PrizeData>(prize), true, false);
  icon->OnSetActiveSelected(false);
  icon->AddItemDetailed(prize, true);
  icon->OnSetActiveObtainedTagObj(isAlreadyGet);
}

void RootSelectWindow::setDetailButton(Callback<> act) {
  Common::CreateButton(Common::Type::WhiteM, "詳細", rootWhiteBtn, std::move(act));
}

void RootSelectWindow::setSummaryButton(Callback<> act) {
  Common::CreateButton(Common::Type::WhiteL, "ここまでのあらすじ", rootSummaryBtn, std::move(act));
}

}  // namespace Vexa::Scenes::Training::ChapterSelect
