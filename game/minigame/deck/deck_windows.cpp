/*
 * Builds the small windows of the deck screen: a look at the deck, questions about free skill
 * places and stamina, recommendations and the choice of the shown parameter. Each Create makes the
 * window from its prefab, returns an empty reference if that fails, adds buttons and callbacks,
 * and opens it last. The windows change no deck themselves; the player's choice goes back to the
 * caller through callbacks. Some need a further call after Create to fill in idols or numbers.
 */
#include "game/minigame/deck/deck_windows.h"

#include "framework/ui/icon_text.h"
#include "framework/ui/text_manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/idols/idol_icon.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::CheckDeck::View)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::CheckSetSkillDialog::View)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::CheckSPDialog::View)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::RecommendWindow::View)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::RecommendSet::View)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::ParamSort::View)

namespace Vexa::Scenes::MiniGame::MGDeck {

using platform::Callback;
using platform::Ref;
using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;
using Vexa::Common::UI::CommonButton::ButtonManager;
using Vexa::Sound::SE;
using Color = ContentViewBase::BUTTON_COLOR;

namespace {

// Shared by the windows that have nothing to confirm. The button's action closes the window
// itself, after its sound.
void addClose(const Ref<ContentViewBase>& window) {
  window->SetButton(0, "閉じる", Color::White,
                    {window.get(),
                     [window] {
                       Sound::Play(SE::SE_00_0009);
                       window->CloseWindow();
                     }},
                    false);
}

}  // namespace

Ref<CheckDeck::View> CheckDeck::View::Create(const std::string& title) {
  auto window = CreateBase<View>(title, "Prefabs/Scenes/MiniGame/MGDeck/UI/ui_check_deck_window", {});
  if (!window) return {};
  addClose(window);
  window->OpenWindow();
  return window;
}

// ---------------------------------------------------------------- free skill places

Ref<CheckSetSkillDialog::View> CheckSetSkillDialog::View::Create(const std::string& title, Callback<> yes,
                                                                 Callback<> no, Callback<> closed) {
  // The callbacks come as yes, no, but button 0 is the refusal and button 1 the consent. Mixing
  // them up would still compile, as both have the same type.
  auto window = CreateBase<View>(title, "Prefabs/Scenes/MiniGame/MGDeck/UI/ui_mg_deck_window_skill", {});
  if (!window) return {};
  // The two answers are passed on as they are; no closing is added here as it is in addClose or
  // ParamSort.
  window->SetButton(0, "いいえ", Color::Red, std::move(no), false);
  window->SetButton(1, "はい", Color::Blue, std::move(yes), false);
  window->AddCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

// To be called on the window that Create returned. Each call adds icons and doesn't remove earlier
// ones.
void CheckSetSkillDialog::View::SetUpIconList(const std::vector<int>& idols) {
  using Icon = Vexa::Common::UI::SDCharaIconView::SDCharaIconView;
  std::vector<Ref<Icon>> icons;
  for (int idol : idols) {
    auto icon = Maker::Create<Icon>("Prefabs/UI/Common/ui_character_icon_s_item", {.root = rootIcons});
    // If an icon can't be created, the rest are left out and the order below isn't changed.
    if (!icon) return;
    icon->OnInitialize(idol, false);
    icons.push_back(icon);
  }
  // As they stand on the stage.
  if (icons.size() >= 3) icons[2]->node().setAsFirst();
  // For idols A to E the first step gives C A B D E and this one E C A B D. With three the result
  // is C A B, with four C A B D. The fifth must be moved after the third, or C would stand at the
  // edge.
  if (icons.size() == 5) icons[4]->node().setAsFirst();
}

// ---------------------------------------------------------------- stamina

Ref<CheckSPDialog::View> CheckSPDialog::View::Create(const std::string& title, Callback<> ok,
                                                     Callback<> cancel, Callback<> closed) {
  // The same arrangement as the skill question: 0 cancels, 1 confirms, and the answers' callbacks
  // get no closing added here.
  auto window = CreateBase<View>(title, "Prefabs/Scenes/MiniGame/MGDeck/UI/ui_deck_confirmation_window", {});
  if (!window) return {};
  window->SetButton(0, "キャンセル", Color::Red, std::move(cancel), false);
  window->SetButton(1, "OK", Color::Blue, std::move(ok), false);
  window->AddCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

// Create doesn't fill these texts, so the caller has to do it for each window. Stamina is shown in
// whole numbers, the two factors with the one decimal that the pattern asks for.
void CheckSPDialog::View::OnSetUpSpBonus(int before, int after, float drop, float point) {
  haveSpBefore->setText(std::to_string(before));
  haveSpAfter->setText(std::to_string(after));
  dropMagnification->setText(platform::formatNumber(drop, "#.0"));
  pointMagnification->setText(platform::formatNumber(point, "#.0"));
}

// ---------------------------------------------------------------- recommendations

Ref<RecommendWindow::View> RecommendWindow::View::Create(const std::string& title, bool isAdv,
                                                         Callback<> idols, Callback<> skills, Callback<> all,
                                                         Callback<> closed) {
  auto window = CreateBase<View>(title, "Prefabs/Scenes/MiniGame/MGDeck/UI/ui_recommend_window", {});
  if (!window) return {};
  addClose(window);
  // `closed` is attached to the window rather than to a button, so it also follows a choice that
  // closes the window.
  window->AddCloseWindowDelegate(std::move(closed));
  window->SetUp(isAdv, std::move(idols), std::move(skills), std::move(all));
  window->OpenWindow();
  return window;
}

// In a chapter the idols are fixed, so just the skills can be recommended. The texts follow two
// separate conditions: chapter or not, and Variety or another type.
void RecommendWindow::View::SetUp(bool isAdv, Callback<> idols, Callback<> skills, Callback<> all) {
  attentionText->setActive(isAdv);
  allText->setActive(!isAdv);
  bool isForFun = MGContext::data().GetGameType() == Kind::Variety;
  usualText->setActive(!isForFun);
  forFunText->setActive(isForFun);
  // Wraps a choice so that it is carried out first and the window closes afterwards; `closed`
  // therefore finds the deck already changed.
  auto closing = [this](Callback<> act) {
    return Callback<>(this, [this, act] {
      act();
      CloseWindow();
    });
  };
  struct Choice {
    const char* label;
    Callback<> act;
    bool isFree;
  };
  // Skills are passed without the wrapper, so that choice doesn't close this window by itself. The
  // order here is the order of the places in rootBtnAry.
  const Choice choices[] = {{"アイドル", closing(std::move(idols)), !isAdv},
                            {"スキル", std::move(skills), true},
                            {"すべて", closing(std::move(all)), !isAdv}};
  // Stops at the shorter of the two lists, so a prefab with fewer places shows fewer buttons.
  for (std::size_t i = 0; i < std::size(choices) && i < rootBtnAry.size(); ++i) {
    auto button = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, choices[i].label, rootBtnAry[i],
                                              choices[i].act);
    // A choice that isn't free is still created, and then disabled, so the other buttons keep
    // their places.
    if (button) button->button()->setInteractable(choices[i].isFree);
  }
}

// Has no title and takes no choice; the caller just learns when it is closed.
Ref<RecommendSet::View> RecommendSet::View::Create(Callback<> closed) {
  auto window = CreateBase<View>({}, "Prefabs/Scenes/MiniGame/MGDeck/UI/ui_recommend_set_window", {});
  if (!window) return {};
  addClose(window);
  window->AddCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

// ---------------------------------------------------------------- the shown parameter

Ref<ParamSort::View> ParamSort::View::Create(const std::string& title, int paramId,
                                             const std::vector<std::string>& names, Callback<int> decided) {
  auto window = CreateBase<View>(title, "Prefabs/Scenes/MiniGame/MGDeck/UI/FrontUI/ui_sort_window", {});
  if (!window) return {};
  // Cancelling doesn't call `decided`, so whatever was tapped in the window is dropped with it.
  window->SetButton(0, "キャンセル", Color::Red,
                    {window.get(),
                     [window] {
                       Sound::PlayCancel();
                       window->CloseWindow();
                     }},
                    false);
  window->SetButton(1, "決定", Color::Blue,
                    {window.get(),
                     [window, decided] {
                       // The choice is handed over while the window is still open, as it is stored
                       // in the window.
                       decided(window->currentParamId);
                       Sound::PlayOk();
                       window->CloseWindow();
                     }},
                    false);
  // Done before opening, so the current parameter is already marked when the window appears.
  window->SetUpSortBtn(paramId, names);
  window->OpenWindow();
  return window;
}

void ParamSort::View::SetUpSortBtn(int paramId, const std::vector<std::string>& names) {
  using QRVFW::uGUI::TextManager;
  using Vexa::Common::UI::CommonButton::CollapseButtonView;
  // Set first, so that confirming without a tap gives back the parameter that was shown before.
  currentParamId = paramId;
  for (std::size_t i = 0; i < rootSortBtn.size() && i < names.size(); ++i) {
    auto view = Maker::Create<CollapseButtonView>("Prefabs/Scenes/MiniGame/MGDeck/UI/FrontUI/ui_mg_sort_btn",
                                                  {.root = rootSortBtn[i]});
    if (!view) return;
    // Parameters count from 1: the first name has id 1 and the icon ending in parameter01.
    int id = static_cast<int>(i) + 1;
    std::string label = "[cus icon=ui_icon_txt_parameter0" + std::to_string(id) + "] " + names[i];
    // The button has separate texts for its normal and its active look. Both need the label, or it
    // would change when the button is pressed.
    for (auto& text :
         {view->node().find("btn_anim_root/null_txt/txt_01"), view->ActiveObj()->find("null_txt/txt_01")})
      if (text) TextManager::SetTextRaw(text->component<QRVFW::uGUI::TextWithPictures>(), label);
    auto toggle = view->toggle();
    toggle->setGroup(toggleBase);
    // The first state is set before the listener is added, so opening the window plays no sound.
    // For the same reason the look has to be set by hand on the next line.
    toggle->setOn(id == paramId);
    view->SetPressButton(id == paramId);
    toggle->onValueChanged().add({this, [this, view, id](bool on) {
                                    view->SetPressButton(on);
                                    // Within the group a tap switches one button off and another
                                    // on. The one going off just changes its look; the one going
                                    // on plays the sound and sets the id.
                                    if (!on) return;
                                    Sound::Play(SE::SE_00_0001);
                                    currentParamId = id;
                                  }});
  }
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck
