/*
 * Fills the middle of the deck scene: the background picture, the program's plate and the
 * recommend button with its window. The window's three choices call back into the middle view,
 * which writes idols and skills into the shared deck manager and then has the front view's panels
 * recompute from it. Idols go in before skills, because skills are picked for the idols already
 * placed.
 */
#include "game/minigame/deck/middle_view.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/deck_windows.h"
#include "game/minigame/deck/front_view.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::BaseUI::View)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::MiddleUI::View)

namespace Vexa::Scenes::MiniGame::MGDeck {

using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

void BaseUI::View::start() {
  auto game = Context::data().basedata()->GetMinigameBase(MGContext::data().GetGameId());
  // With an unknown game id the texture stays as it was.
  if (game) Util::Loader::Manager::LoadTexture(game->bg_thumbnail + ".png", "MGDeckScene", bgTexture);
}

namespace MiddleUI {

void View::OnInitialize() {
  using Vexa::Common::UI::CommonButton::ButtonManager;
  CreateRepertoireInfo();
  RecommendBtn = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "おすすめ", rootRecommendBtn,
                                             {this, [this] { openRecommend(); }});
  if (RecommendBtn) RecommendBtn->node().rect()->stretch();
}

void View::CreateRepertoireInfo() {
  auto& play = MGContext::data();
  gameInfo = Maker::Create<RepertoireInfo>("Prefabs/Scenes/MiniGame/MGDeck/UI/MiddleUI/ui_minigame_info_item",
                                           {.root = gameInfoRoot});
  // Without the plate the rest of the setup still goes on.
  if (!gameInfo) return;
  gameInfo->SetGameId(play.GetGameId(), play.IsEvent, play.EventRarity);
  gameInfo->Entry();
}

platform::Ref<platform::Camera> View::UICamera() const { return Maker::CameraUI(); }

void View::hideRecommend() { rootRecommendBtn->setActive(false); }

// ---------------------------------------------------------------- recommendations

void View::openRecommend() {
  // Presses are dropped while idols are loading or while a window is held, so a second window
  // can't be stacked on the first.
  if (MiniGameDataManager::LoadingCount > 0 || recommendView) return;
  DeckManager->frontView->SkillSelect()->OnClose();
  recommendView = RecommendWindow::View::Create(
      "おすすめ選択", DeckManager->IsAdv, {this, [this] { recommendIdols(false); }},
      {this, [this] { recommendSkills(); }}, {this, [this] { recommendIdols(true); }});
}

// Places without a recommendation stay as they are.
bool View::setIdols() {
  auto& asked = DeckManager->ResData.recommand_deck;
  // The shorter side decides: five recommended idols and three usable places fill slots 0 to 2.
  int slots = std::min(static_cast<int>(asked.size()), DeckManager->UseCharacterNum);
  if (slots == 0) return false;
  for (int slot = 0; slot < slots; ++slot) DeckManager->moveTo(slot, asked[slot]);
  return true;
}

void View::refresh() {
  auto front = DeckManager->frontView;
  // The appeal is settled before the gauge is drawn, because the prediction reads its CurrentID.
  auto appeal = front->ScoreCheck()->SettingSpAppeal();
  appeal->SetSpAppeal(false);
  appeal->showCurrent();
  // Null asks for the deck's own prediction instead of a given border.
  front->ScoreCheck()->ParamInfo()->OnSetScoreGauge(nullptr);
  front->CharSelect()->UpdataCurrentCharaIcon();
  front->CharSelect()->CalcCharaParam();
  front->CharSelect()->CalcParamHighOrLow();
}

void View::recommendIdols(bool withSkills) {
  // With no idols recommended, the skills stay untouched too and no notice appears.
  if (!setIdols()) return;
  if (withSkills) DeckManager->frontView->SkillSelect()->SetRecommendSkill();
  refresh();
  RecommendSet::View::Create({})->SetUp(withSkills ? "アイドルとアイドルスキル" : "アイドル");
}

void View::recommendSkills() {
  auto told = RecommendSet::View::Create({});
  // Skills hang on placed idols. With the set incomplete, the notice tells what is missing and the
  // recommendation window stays open.
  if (!DeckManager->CheckCharaSet()) return told->MissingSkillSet();
  DeckManager->frontView->SkillSelect()->SetRecommendSkill();
  told->SetUp("アイドルスキル");
  if (recommendView) recommendView->CloseWindow();
}

}  // namespace MiddleUI

}  // namespace Vexa::Scenes::MiniGame::MGDeck
