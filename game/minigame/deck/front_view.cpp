/*
 * Runs the deck screen's front layer by firing triggers on one animator and listening to what its
 * animations report. A panel's way in begins in fire, which blocks taps, and ends in a receiver
 * callback, which stamps the time that update reads before it frees them. The animations also tell
 * when the items take effect and when the layer is done, and there control passes to the deck
 * manager. DeckManager must be set before OnInitialize, since the panels and the menu read it.
 */
#include "game/minigame/deck/front_view.h"

#include "game/chara/animator_param.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/windows/reward_window.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/middle_view.h"
#include "game/minigame/parts/info_window.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::FrontUIAnimReceiver)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::CutIn)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::View)

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

using platform::Callback;
using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

const char* AnimTrigger::Type(eTriggerType type) {
  // Read by the enum's value, so the rows must keep the order of eTriggerType: Entry_UseItem_00 is
  // 9 and picks the tenth row. The size check below catches a missing row, but not two that are
  // swapped.
  static constexpr const char* kTriggers[] = {
      "01_score_check_entry",
      "02_character_change_01_score_check_entry",
      "03_skill_select_01_score_check_entry",
      "01_score_02_character_change_entry",
      "03_skill_select_02_character_change_entry",
      "01_score_03_skill_select_entry",
      "02_character_change_03_skill_select_entry",
      "04_cut_in_entry",
      "04_cut_in_entry_adv",
      "05_use_item_entry_out_00",
      "05_use_item_entry_out_01",
      "05_use_item_entry_out_02",
      "05_use_item_entry_out_03",
      "06_let_go_entry_out",
  };
  static_assert(std::size(kTriggers) == static_cast<std::size_t>(eTriggerType::Num));
  return kTriggers[static_cast<std::size_t>(type)];
}

void View::fire(eTriggerType type) {
  if (!rootAnim) return;
  // This leans on the enum's order: what stands before Entry_UseItem_00 blocks taps until an entry
  // callback comes, while using items and letting go leave IsEntry as it is.
  if (type < eTriggerType::Entry_UseItem_00) {
    IsEntry = true;
    rest->setActive(true);  // at once: a press that begins before it would be lost
  }
  rootAnim->setTrigger(AnimTrigger::Type(type));
}

void View::update() {
  constexpr double kSecondTap = 0.5;
  // A panel that came in at 10.0 keeps rest up until 10.5, so the second tap of a double tap
  // doesn't get through.
  bool rests = IsEntry || platform::Clock::unscaledTime() < entered_ + kSecondTap;
  if (rest->active() != rests) rest->setActive(rests);
}

void View::OnInitialize() {
  platform::Ref<View> self = this;
  scoreCheck->OnInitialize(self);
  skillSelect->OnInitialize(self);
  itemSelect->SetUp(self);
  // In a chapter the idols' panel gets no root, which its OnOpen reads, so nothing may open it
  // there.
  if (!DeckManager->IsAdv) charSelect->OnInitialize(self);
  createCutIn();
  CreateSubMenu();
  SettingAnimState();
  eventPop->setActive(DeckManager->ResData.ability);
}

void View::SetUpRestart() {
  itemSelect->SetUp(this);
  CreateSubMenu();
  Vexa::Common::SetAnimationContollerParam::SetTriggerX(rootAnim, "item_start");
  SettingAnimState();
}

void View::OnFadeIn() { fire(eTriggerType::Entry_ScoreCheck); }

// While the idols' panel is still coming in, a tap on another slot would meet half of it.
void View::OnOpenSelectWindow() {
  if (charSelect->IsOpen && !(rootAnim && rootAnim->current().isTag("chara_stay"))) return;
  charSelect->OnOpen();
}

void View::createCutIn() {
  CutIn = Maker::Create<FrontUI::CutIn>("Prefabs/UI/Common/ui_cut_in_item", {.root = cutinRoot});
  if (!CutIn) return;
  auto& node = CutIn->node();
  if (auto root = node.find("anim_root"))
    if (auto animator = root->component<platform::Animator>()) animator->setEnabled(false);
  const std::string texts = "anim_root/base_cut_in/txt_desc_0";
  node.find(texts + "1")->setActive(false);
  node.find(texts + "2")->setActive(false);
  auto text = node.find(texts + "3");
  text->setActive(true);
  text->componentBelow<platform::Text>(true)->setText("コンディション確定");
}

void View::CreateSubMenu() {
  using Entry = Training::Common::CommonMenu;
  if (!rootAnim) return;
  auto menu = Maker::Create("Prefabs/UI/Adv/ui_adv_menu_btn", {.root = rootAnim->node().find("menu")});
  if (!menu) return;
  CommonBtn = menu->add<Training::Common::CommonMenuBtn>();
  auto add = [this](const std::string& text, std::size_t icon,
                    std::function<Entry::Window(Callback<>)> open) {
    auto entry = CommonBtn->AddMenuContent("MGDeckScene");
    if (!entry) return;
    entry->txt->setText(text);
    // An icon number past the list leaves the entry with the sprite it came with.
    if (icon < subMenuIcon.size()) entry->img->setSprite(subMenuIcon[icon]);
    entry->SetWindow(std::move(open));
  };
  add(DeckManager->GameTypeName + "情報", 0, [this](Callback<> closed) -> Entry::Window {
    if (!DeckManager->BaseData) return {};
    return MGMusicSelect::MGSelectInfoView::Create(*DeckManager->BaseData, closed);
  });
  if (DeckManager->IsAdv || DeckManager->CurrentGameType == Kind::Variety) return;  // they bring none
  add("ドロップ\nアイテム", 1, [this](Callback<> closed) -> Entry::Window {
    return MiniGame::Common::UI::RewardItemWindow::View::Create(DeckManager->CurrentGameId, closed);
  });
}

void View::SettingAnimState() {
  auto receiver = rootAnim ? rootAnim->component<FrontUIAnimReceiver>() : nullptr;
  if (!receiver) return;
  // All four panels share this callback: IsEntry falls, but the stamp lets update hold taps back a
  // moment longer.
  Callback<> entered(this, [this] {
    IsEntry = false;
    entered_ = platform::Clock::unscaledTime();
  });
  receiver->scoreCheckEntered = receiver->charSelectEntered = receiver->skillSelectEntered =
      receiver->itemSelectEntered = entered;
  // The sound and the gain wait for the animation's own moment, not for the press of the button.
  receiver->itemsUsed = {this, [this] {
                           Sound::Play(Vexa::Sound::SE_MINIGAME::SE_20_0088);
                           itemSelect->OnChangeCondition();
                         }};
  receiver->ended = {this, [this] {
                       // Entry_LetGo lies past the entry triggers, so it doesn't raise IsEntry
                       // again.
                       fire(eTriggerType::Entry_LetGo);
                       DeckManager->OnSetAnimToGame();
                       DeckManager->middleView->CharFrameList()->OnInvisibleCondition();
                     }};
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
