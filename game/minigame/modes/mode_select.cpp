/*
 * Runs the screen with three doors and the list of games behind them. SetResData takes the
 * server's reply, fills the doors, creates the buttons and may open a door at once. SelectMode
 * only starts the door's animation; update() watches for its end, and openCarousel() then hands
 * the mode and this object to the list. ToModeSelect goes the other way. currentMinigameMode and
 * isToRepetoirSelect carry the choice from the tap to the moment the list opens.
 */
#include "game/minigame/modes/mode_select.h"

#include "framework/scene/manager.h"
#include "game/common/camera_registry.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/reward_window.h"
#include "game/minigame/modes/carousel.h"
#include "game/minigame/parts/info_window.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/window/text_window.h"
#include "platform/core/rect.h"
#include "platform/files/preferences.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MGModeSelect::View)
KNOWN(Vexa::Scenes::MiniGame::MGModeSelect::MGModeSelectBtn)
KNOWN(Vexa::Scenes::MiniGame::MGModeSelect::MGModeSelect)

namespace Vexa::Scenes::MiniGame::MGModeSelect {

using namespace Vexa::Common::UI;
using Loader = Util::Loader::Manager;
using platform::Callback;
using platform::Ref;
using Scenes = QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;

void View::awake() { lCanvas->setCamera(Util::Cam::Manager::GetCamera("")); }

void MGModeSelectBtn::SetOpen(bool isOpen) {
  gray->BuildObject();
  gray->m_gray = isOpen ? 0.f : 0.7f;
  mButton->setInteractable(isOpen);
  closed->setActive(!isOpen);
}

// ---------------------------------------------------------------- the doors

void MGModeSelect::awake() { modeSelectAnim->setInteger("OpenNo", -1); }

void MGModeSelect::hangPictures() {
  auto load = [](int kind, const Ref<platform::RawImage>& image) {
    // Picks one of several pictures: kind 2 with a 3 drawn loads img_mg_top_tmb_2_3.png.
    std::string picture = std::to_string(kind) + "_" + std::to_string(platform::Random::range(1, 6));
    Loader::LoadTexture("img_mg_top_tmb_" + picture + ".png", GroupName, image);
  };
  load(1, mTopTmbImageLiv);
  load(2, mTopTmbImageAct);
}

void MGModeSelect::SetResData(const std::shared_ptr<MinigameSelectResponse>& reply, eMinigameMode mode) {
  resData = reply;
  hangPictures();
  if (!reply->stage_up_group_list.empty()) OpenStageUpDialog(0);
  showDoors();
  showBackgrounds();
  // Has to come before SelectMode, which writes the label of infoBtn.
  createButtons();
  auto& play = MGContext::data();
  // A remembered game outranks the mode passed in. Types begin at 1 and modes at 0, so type 3
  // becomes Variety. With no game and Non passed in, isOpen finds an empty list and the doors stay
  // shut.
  if (int type = play.GetGameId() > 0 ? play.GetGameType() : 0) mode = static_cast<eMinigameMode>(type - 1);
  if (isOpen(*reply, mode)) SelectMode(mode, false);
}

void MGModeSelect::showDoors() {
  for (int i = 0; i < kModes; ++i)
    mMGModeSelectBtn.at(i)->SetOpen(isOpen(*resData, static_cast<eMinigameMode>(i)));
}

// They are there before a door opens.
void MGModeSelect::showBackgrounds() {
  auto master = Context::data().basedata();
  for (auto mode : {eMinigameMode::Live, eMinigameMode::Drama, eMinigameMode::Variety}) {
    auto game = master->GetMinigameBase(platform::Preferences::read(focusKey(mode), 1));
    auto& games = gamesOf(*resData, mode);
    // When the master data doesn't know the stored id, the first game on offer lends its picture;
    // with none on offer, the door keeps the one it has.
    if (!game && !games.empty() && games[0]) game = master->GetMinigameBase(games[0]->id);
    if (game) SetBG(mode, game->bg_thumbnail);
  }
}

void MGModeSelect::SetBG(eMinigameMode mode, const std::string& picture) {
  Loader::LoadTexture(picture + ".png", GroupName, mMGModeSelectBtn.at(static_cast<int>(mode))->BGImage);
}

void MGModeSelect::OnOpenRepertoireSelect(int mode) {
  if (isToRepetoirSelect) return;  // another one is opening
  Sound::PlayOk();
  SelectMode(static_cast<eMinigameMode>(mode), true);
}

void MGModeSelect::SelectMode(eMinigameMode mode, bool animated) {
  constexpr int kAtOnce = 10;
  currentMinigameMode = mode;
  int number = static_cast<int>(mode);
  // The number tells the animator which way to open: Drama is 1 with the animation, and 1 + 10 =
  // 11 at once.
  modeSelectAnim->setInteger("OpenNo", animated ? number : number + kAtOnce);
  // openCarousel() clears this once the animator is in a state tagged Opend. Until then, further
  // taps on doors are dropped.
  isToRepetoirSelect = true;
  // The open door can't be tapped again; showDoors() in ToModeSelect turns it back on.
  mMGModeSelectBtn.at(number)->mButton->setInteractable(false);
  SetInfoBtnText();
}

// Undoes both animations and puts the title bar back to choosing a door. Its back button now calls
// onBackAction, where OnHeaderSet had it call this method.
void MGModeSelect::ToModeSelect() {
  repertoirSelectAnim->setInteger("open", -1);
  modeSelectAnim->setInteger("OpenNo", -1);
  Sound::PlayCancel();
  HeadTitle::Manager::Reset({.title = "アイドル活動選択",
                             .info = "出演させる活動を選択",
                             .back = {this, [this] { onBackAction(); }},
                             .help_id = 25},
                            true);
  showDoors();
}

void MGModeSelect::update() {
  // Once true it stays true, so pictures asked for later, by SetBG for one, don't count as loading
  // again.
  if (!isLoadEnd) isLoadEnd = !Loader::IsLoadingGroup(GroupName);
  if (isToRepetoirSelect && modeSelectAnim->current().isTag("Opend")) openCarousel();
}

// ---------------------------------------------------------------- behind a door

void MGModeSelect::openCarousel() {
  isToRepetoirSelect = false;
  platform::Node& panel = repertoirSelectAnim->node();
  if (!panel.active()) {
    panel.setActive(true);
    btnGo->componentBelow<platform::Animator>(true)->play("btn_sp_move_entry");
  }
  repertoirSelectAnim->setInteger("open", 0);
  mMGMusicSelect->OpenRepertoirSelect(currentMinigameMode, this);
}

void MGModeSelect::OnHeaderSet() {
  const Kind& kind = kindOf(currentMinigameMode);
  HeadTitle::Manager::Reset({.title = kind.choose,
                             .info = kind.task,
                             .back = {this, [this] { ToModeSelect(); }},
                             .help_id = kind.helpToChoose},
                            true);
}

void MGModeSelect::SetSelected(bool isThere, bool isLocked) {
  // A locked game can be read about but not started: decide is off while the buttons in aboutGame
  // stay on, apart from the exception below. With no game, all of them are off.
  toNextBtn->setInteractable(isThere && !isLocked);
  for (auto& button : aboutGame) button->setInteractable(isThere);
  // A variety show is for fun: it has neither prizes nor a ranking.
  if (currentMinigameMode == eMinigameMode::Variety)
    for (auto& button : aboutGame)
      if (button != infoBtn->button()) button->setInteractable(false);
}

// ---------------------------------------------------------------- the buttons

Ref<CommonButton::ButtonView> MGModeSelect::addButton(const NodeRef& root, const std::string& label,
                                                      Callback<> act) {
  using CommonButton::ButtonManager;
  return ButtonManager::CreateButton(ButtonManager::Type::WhiteM, label, root, std::move(act));
}

void MGModeSelect::createButtons() {
  using CommonButton::ButtonManager;
  auto withSound = [this](auto act) {
    return Callback<>(this, [act] {
      Sound::PlayOk();
      act();
    });
  };
  auto go = ButtonManager::CreateButton(ButtonManager::Type::Sp, "決定", btnGo, withSound([this] {
                                          // Off before the action runs, so a second tap can't
                                          // start it twice. SetSelected can turn it on again.
                                          toNextBtn->setInteractable(false);
                                          onClickAction();
                                        }));
  go->node().rect()->stretch();
  toNextBtn = go->button();
  auto drops = addButton(
      btnDrop, "獲得アイテム",
      withSound([] { MiniGame::Common::UI::RewardItemWindow::View::Create(MGContext::data().GetGameId()); }));
  infoBtn =
      addButton(btnMusic, "演目情報", {this, [this] {
                                         // Asked at the tap and not before, as another game may be
                                         // in the middle by then; with none there, nothing opens.
                                         auto cell = mMGMusicSelect->GetSelectRepertoirData();
                                         if (cell)
                                           MGMusicSelect::MGSelectInfoView::Create(*cell->mBaseData, {});
                                       }});
  addButton(rootCommonBtnAry.at(1), "ランキング", withSound([] { Scenes::ChangeScene("Ranking.Table"); }));
  auto ranking =
      addButton(btnRanking, "ランキング",
                withSound([] { Scenes::ChangeScene("Ranking.Table", MGContext::data().GetGameId()); }));
  // The general ranking button isn't in here, so SetSelected leaves it on even with no game.
  aboutGame = {drops->button(), infoBtn->button(), ranking->button()};
}

void MGModeSelect::SetInfoBtnText() { infoBtn->SetOneLineLabel(kindOf(currentMinigameMode).about); }

// ---------------------------------------------------------------- news

// One for each unit, one after the other.
void MGModeSelect::OpenStageUpDialog(int index) {
  auto group = Context::data().basedata()->GetCharaGroupBase(resData->stage_up_group_list[index]);
  // With three units, the answer to window 0 opens 1 and the answer to that opens 2, where 2 + 1 <
  // 3 fails and the chain ends.
  auto next = [this, index](int) {
    if (index + 1 < static_cast<int>(resData->stage_up_group_list.size())) OpenStageUpDialog(index + 1);
  };
  auto window =
      TextWindow::View::Create("ランキング速報！",
                               "以下のユニットがシルバーランキングを制覇しました！\n"
                               "実績から特別ストーリーを受け取ることができますよ！\n 対象ユニット：" +
                                   (group ? group->name : std::string()),
                               {this, next}, TextWindow::View::BUTTON_TYPE::Type1, false);
  if (!window) return;
  // Each sentence has a line of its own.
  constexpr int kSmallest = 18;
  if (auto text = window->node().componentBelow<platform::Text>(true)) {
    // Unwrapped lines can only fit by shrinking, so the size may go from the text's own down to
    // 18.
    text->setWraps(false);
    text->setBestFit(true, kSmallest, text->fontSize());
  }
  window->SetButton(0, "閉じる", TextWindow::View::BUTTON_COLOR::White, {}, true);
  window->OpenWindow();
}

}  // namespace Vexa::Scenes::MiniGame::MGModeSelect
