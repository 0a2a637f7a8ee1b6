/*
 * Shows the details of a finished mini-game in a window with a menu and several pages. Create
 * picks the prefab by the game's type; for songs and dramas it then lets the menu collect its
 * buttons, labels them from the results in the shared context, opens the page of totals and ties
 * each button to a page. A press marks the button, closes the other pages and opens its own with
 * the button's index. That index is the link between menu and pages, so the order of the buttons
 * in the prefab has to match the numbers used here.
 */
#include "game/minigame/result/detail/detail_window.h"

#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::CommonPageMenu)
KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::ContentsCell)
KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::View)

namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow {

using platform::Callback;
using platform::Image;
using platform::Node;
using platform::Ref;
using Sounds = Util::Sound::Player;

// Either background may be missing from a page, so each is tested by itself.
void InfoPageBase::showBackground(bool all) {
  if (bg) bg->setActive(!all);
  if (allBg) allBg->setActive(all);
}

// Loads the idol's picture by the alias in the master data. The image is enabled only when the
// texture is there; for an unknown idol it stays as it was.
void showIdol(const Ref<platform::RawImage>& image, int idol) {
  auto base = Context::data().basedata()->GetCharaBase(idol);
  if (!base || !image) return;
  auto show = [image](const std::shared_ptr<platform::Texture>& picture) {
    image->setTexture(picture);
    image->setEnabled(true);
  };
  MGCommonLoad<platform::Texture>("img_sd_" + base->alias + "_l_00_0.png", {}, {image.get(), show});
}

// ---------------------------------------------------------------- an idol's line

void ContentsCell::OnSetUp(int idol, float fill, const Sprite& role, int score, int passion, int skill) {
  showIdol(charIcon, idol);
  passionGauge->setFillAmount(fill);
  passionGauge->node().parent()->setActive(fill > 0);  // sums have none
  if (auto base = Context::data().basedata()->GetCharaBase(idol)) charNameText->setText(base->name);
  roleIcon->setSprite(role);
  roleIcon->setEnabled(role != nullptr);
  getScoreText->setText(amount(score));
  passionScoreText->setText("+" + amount(passion));
  // The two extras have different limits: a passion of 0 still shows as "+0" and only a negative
  // one hides it, while a skill score of 0 is hidden.
  passionBase->setActive(passion >= 0);
  skillScoreBase->setActive(skill >= 1);
  if (skill >= 1) skillScoreBase->find("score")->component<platform::Text>()->setText("+" + amount(skill));
}

// ---------------------------------------------------------------- the menu

void CommonPageMenu::OnInitialize(const Ref<View>& window) {
  view = window;
  // The order in which the buttons are found gives them their indexes, which the rest of the menu
  // relies on. Buttons with another node name don't count.
  for (auto& button : node().componentsBelow<platform::Button>(true))
    if (button->node().name() == "btn_anim_root")
      ButtonActList.push_back({.Anim = button->component<platform::Animator>(),
                               .Btn = button,
                               .BaseObj = button->node().parent()});
  auto& used = MGContext::data().UseParamList;
  // Stops at the shorter list, so surplus icons keep the sprite they have.
  for (std::size_t i = 0; i < paramIconAry.size() && i < used.size(); ++i)
    paramIconAry[i]->setSprite(view->parameterIcon(used[i]));
}

// Ties `act` to a button; an index without a button is ignored, so a prefab with fewer buttons
// still works.
void CommonPageMenu::SetButtonAction(int index, Callback<int> act) {
  if (index < 0 || index >= static_cast<int>(ButtonActList.size())) return;
  auto pressed = [this, index, act = std::move(act)] {
    // A press on the button already chosen does nothing, so its page isn't opened again and no
    // sound plays.
    if (ButtonActList[index].IsActive) return;
    choose(index);
    act(index);
  };
  ButtonActList[index].Btn->onClick().add({this, pressed});
}

// Marks a button and moves the cursor without calling its action. The set-up uses this to mark the
// totals, whose page it has opened itself.
void CommonPageMenu::choose(int index) {
  if (index < 0 || index >= static_cast<int>(ButtonActList.size())) return;
  UnSelectAll(index);
  ButtonActList[index].IsActive = true;
  cursol->setPosition(ButtonActList[index].BaseObj->position());
}

void CommonPageMenu::UnSelectAll(int kept) {
  for (int i = 0; i < static_cast<int>(ButtonActList.size()); ++i) {
    auto& button = ButtonActList[i];
    // The kept button is skipped before the exchange, so its flag survives. For the others the
    // exchange clears the flag and tells whether it was set, so "Normal" is triggered just on the
    // button that loses the choice.
    if (i == kept || !std::exchange(button.IsActive, false)) continue;
    if (button.Anim) button.Anim->setTrigger("Normal");
  }
}

// Checks the upper end only; the callers pass indexes from 0 up.
void CommonPageMenu::setRole(int button, int parameter) {
  if (button < static_cast<int>(ButtonActList.size()))
    ButtonActList[button].Btn->node().find("role")->component<Image>()->setSprite(
        view->parameterIcon(parameter));
}

void CommonPageMenu::setResult(int button, bool isSuccess) {
  if (button >= static_cast<int>(ButtonActList.size())) return;
  auto& face = ButtonActList[button].Btn->node();
  face.find("txt/txt_1")->setActive(isSuccess);
  face.find("txt/txt_2")->setActive(!isSuccess);
}

// Buttons 0 to 4 are the parts of the song and button 5 is the appeal. A part's reactionType is
// the index into kReactions: 1 shows GOOD and hides the other three texts, and a value outside the
// list hides all four.
void CommonPageMenu::SetupLive() {
  static constexpr const char* kReactions[] = {"txt/txt_EXCELLENT", "txt/txt_GOOD", "txt/txt_OK",
                                               "txt/txt_BAD"};
  constexpr int kParts = 5;
  auto& play = MGContext::data();
  auto& parts = play.LiveDeepResultData.supportActionList;
  auto& asked = play.liveTimingData.mParamList;
  for (int i = 0; i < std::min<int>(kParts, static_cast<int>(parts.size())); ++i) {
    if (i < static_cast<int>(asked.size())) setRole(i, asked[i]);
    // setRole checks the index itself, but the line below uses the list directly.
    if (i >= static_cast<int>(ButtonActList.size())) break;
    for (int reaction = 0; reaction < static_cast<int>(std::size(kReactions)); ++reaction)
      ButtonActList[i].Btn->node().find(kReactions[reaction])->setActive(parts[i].reactionType == reaction);
  }
  setResult(kParts, play.LiveDeepResultData.specialAppealData.isSuccess);
}

void CommonPageMenu::SetupDrama() {
  constexpr int kCuts = 5;
  auto& result = MGContext::data().DramaDeepResultData;
  // Button 0 is the waiting room, so photo 0 belongs to button 1 and the appeal comes after the
  // cuts, at 6.
  for (int i = 0; i < std::min<int>(kCuts, static_cast<int>(result.photoList.size())); ++i)
    setRole(i + 1, result.photoList[i].param);
  setResult(kCuts + 1, result.specialAp.isSuccess);
}

// ---------------------------------------------------------------- the window

Ref<View> View::Create(const std::string& title, int gameType) {
  const std::string folder = "Prefabs/Scenes/MiniGame/MGResult/UI/DeepInfoWindow/";
  auto path = gameType == Kind::Live    ? folder + "ui_MGResult_info_window_live"
              : gameType == Kind::Drama ? folder + "ui_MGResult_info_window_act"
                                        : "Prefabs/UI/MG/ui_MGResult_info_window_act";
  auto window = CreateBase<View>(title, path, {});
  if (!window) return {};
  window->OpenWindow();
  // A variety show gets no menu and no pages, just an OK button that closes the window by itself.
  if (gameType == Kind::Variety) {
    window->SetButton(0, "OK", BUTTON_COLOR::White, {}, true);
    return window;
  }
  auto close = [window] {
    Sounds::PlayCancel();
    window->CloseWindow();
  };
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {window.get(), close}, false);
  // The menu has to collect its buttons before setUpLive or setUpDrama runs; until then its list
  // is empty and labels and actions would be dropped.
  window->commonPageMenu->OnInitialize(window);
  gameType == Kind::Live ? window->setUpLive() : window->setUpDrama();
  return window;
}

// Parameters count from 1, so 3 takes paramSprite[2]; 0, a negative number or one past the list
// gives no sprite.
Sprite View::parameterIcon(int parameter) const {
  bool isKnown = parameter > 0 && parameter <= static_cast<int>(paramSprite.size());
  return isKnown ? paramSprite[parameter - 1] : nullptr;
}

// Gives null for a type past the end of pageAry. ClosePage and connect skip such a page, but the
// set-up opens Info_All without a test, so the prefab must have that one.
Ref<InfoPageBase> View::page(ePageType type) const {
  auto index = static_cast<std::size_t>(type);
  return index < pageAry.size() ? pageAry[index] : nullptr;
}

void View::ClosePage(ePageType first, ePageType second, ePageType third) {
  for (auto type : {first, second, third})
    if (auto closed = page(type)) closed->OnClose();
}

// Several buttons can lead to one page, and `id` tells the page which was pressed. The other pages
// close before the chosen one opens. The chosen page is left out of the closing, so going from one
// part of a song to another calls OnOpen on it without an OnClose.
void View::connect(int button, ePageType shown) {
  commonPageMenu->SetButtonAction(button, {this, [this, shown](int id) {
                                             Sounds::Play(Vexa::Sound::SE::SE_00_0001);
                                             for (auto type : {Info_All, Info_A, Info_B, Info_C})
                                               if (auto other = page(type); other && type != shown)
                                                 other->OnClose();
                                             if (auto chosen = page(shown)) chosen->OnOpen(id, true);
                                           }});
}

void View::setUpLive() {
  constexpr int kParts = 5, kAppeal = 5, kTotals = 6;
  commonPageMenu->SetupLive();
  // The totals are opened directly, not through a press, so no sound plays, and OnOpen gets false
  // where a press gives true.
  page(Info_All)->OnOpen(kTotals, false);
  ClosePage(Info_A, Info_B, None);
  commonPageMenu->choose(kTotals);
  // All five parts share Info_A; part 2 opens it with the id 2.
  for (int part = 0; part < kParts; ++part) connect(part, Info_A);
  connect(kAppeal, Info_B);
  connect(kTotals, Info_All);
}

// Works like setUpLive with one more page and other numbers: the waiting room comes first, which
// moves the cuts to 1 to 5, the appeal to 6 and the totals to 7. SetupDrama labels the buttons by
// the same numbers, so both must change together.
void View::setUpDrama() {
  constexpr int kWaitingRoom = 0, kCuts = 5, kAppeal = 6, kTotals = 7;
  commonPageMenu->SetupDrama();
  page(Info_All)->OnOpen(kTotals, false);
  ClosePage(Info_A, Info_B, Info_C);
  commonPageMenu->choose(kTotals);
  connect(kWaitingRoom, Info_B);
  for (int cut = 1; cut <= kCuts; ++cut) connect(cut, Info_A);
  connect(kAppeal, Info_C);
  connect(kTotals, Info_All);
}

}  // namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow
