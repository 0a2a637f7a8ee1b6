/*
 * Shows what raising a style by one level takes and brings, and sends the request that does it.
 * SetEnhanceData has to store the style before Setup, because show draws the page from
 * enhanceData. A press of the button passes the data on through onSetStyleData and sends the
 * request; success leads to the result scene, while a refusal fetches the styles again and redraws
 * the page. isAsking_ stays set from the press until that second answer and blocks both another
 * press and the way back.
 */
#include "game/styling/growth/material_view.h"

#include "framework/http/define.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/chara_data.h"
#include "game/data/connection.h"
#include "game/data/item_data.h"
#include "game/styling/parts/page_title.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/window/dialog_scene.h"

KNOWN(Vexa::Scenes::Styling::Enhance::MaterialView)

namespace Vexa::Scenes::Styling::Enhance {

using namespace ::HttpRequest::Chara;
using Common::UI::CommonButton::ButtonView;
using Maker = QRVFW::uGUI::Manager;

void MaterialView::Init(platform::Callback<> back, CallChangeScene change,
                        platform::Callback<const MaterialData&, SceneState> setStyleData) {
  onBack = std::move(back);
  changeScene = std::move(change);
  onSetStyleData = std::move(setStyleData);
  enhance_ = Maker::Create<ButtonView>(content.execBtn, {.root = content.execBtnBase});
  enhance_->Setup(content.execBtnStr, {this, [this] { OnButton(); }});
  content.rootObj->setActive(false);
}

void MaterialView::SetEnhanceData(const MaterialData& data, bool isFromEquip) {
  enhanceData = data;
  fromEquip = isFromEquip;
}

void MaterialView::Setup() {
  content.rootObj->setActive(true);
  // A second Setup without Clear in between just makes the root active again. Data set meanwhile
  // is not drawn by it.
  if (std::exchange(isSetup, true)) return;
  // A successful raise leaves the flag set, so it is reset here. Otherwise the button and the way
  // back would be dead on the next visit.
  isAsking_ = false;
  ShowTitle(content.titleTextKey, {this, [this] { OnBackButton(); }});
  show();
  content.anim->setTrigger("entry");
}

// ---------------------------------------------------------------- what it shows

void MaterialView::show() {
  // show also runs after a refused request, so what the last run made has to go first or it would
  // appear twice.
  removeIcons();
  bool isThere = enhanceData && enhanceData->baseStyle;
  // The button depends on lv_up alone. Without data or a base style it is disabled, and the method
  // ends once the hint is hidden.
  bool canRise = isThere && enhanceData->style->lv_up;
  enhance_->button()->setInteractable(canRise);
  content.hint->setActive(false);
  if (!isThere) return;
  auto& style = *enhanceData->baseStyle;
  showIcons(style);
  for (auto& line : enhanceData->style->recipe_list) {
    auto material = Maker::Create<MaterialIcon>(content.materialIcon, {.root = content.materialBase});
    material->Setup(*line);
    // One material that falls short is enough: with 2 of 3 the hint appears, with 3 of 3 this line
    // leaves it as it is. It was hidden above, so the loop has no need to hide it again.
    if (line->user_num < line->item_num) content.hint->setActive(true);
    made_.push_back(&material->node());
  }
  content.equipNameText->setText(style.name);
  content.enhanceDescText->setText(description(style));
  constexpr int kCoins = 1;
  auto coins = ItemData::getByItemId(kCoins);
  // A player without an entry for this item counts as having 0.
  content.coins->Show(style.coin, coins ? coins->num() : 0);
}

void MaterialView::showIcons(const SvCharaStyleBase& style) {
  // Makes one of the two pictures. The icon's own level text is switched off because the level is
  // written into a separate text, and the node goes into made_ so that removeIcons finds it.
  auto show = [this](const SvCharaStyleBase& shown, auto& base, auto& level) {
    auto icon = Maker::Create<StyleIcon>(content.styleIcon, {.root = base});
    icon->SetActiveLevelText(false);
    icon->SetData(shown);
    made_.push_back(&icon->node());
    level->setText(withNumber("Lv[a]", shown.level));
  };
  show(style, content.beforeIconBase, content.beforeLevelText);
  // Level 3 looks up level 4. When there is no entry for the next level, the second picture
  // repeats the present style and level.
  auto next = Context::data().basedata()->GetCharaStyleBase(style.id, style.level + 1);
  show(next ? *next : style, content.afterIconBase, content.afterLevelText);

  auto parameters = raised(style);
  // Goes through the slots, not the parameters, so that spare ones are hidden: with three slots
  // and two parameters the third goes dark. Further parameters than slots are left out.
  for (std::size_t i = 0; i < content.paramIcons.size(); ++i) {
    bool isShown = i < parameters.size();
    content.paramIcons[i]->node().setActive(isShown);
    // Parameters count from 1 and sprites from 0, so parameter 5 takes sprite 4.
    if (isShown)
      content.paramIcons[i]->setSprite(
          content.paramSpriteList.at(static_cast<std::size_t>(parameters[i] - 1)));
  }
}

std::string MaterialView::description(const SvCharaStyleBase& style) {
  std::string text;
  // The joining word comes before a name only when text already holds one, so it stands between
  // names. A style that raises nothing gives an empty string, without the second line.
  for (int parameter : raised(style))
    text += (text.empty() ? "" : "と") + std::string(IdolParameters::name(parameter));
  return text.empty() ? text : text + "\nのLv上限がUP！";
}

// ---------------------------------------------------------------- raising it

void MaterialView::OnButton() {
  // The data is tested first, so a press without data doesn't set the flag and lock the page.
  if (!enhanceData || std::exchange(isAsking_, true)) return;
  Util::Sound::Player::PlayOk();
  enhance_->button()->setInteractable(false);
  // Has to come before the request, so that the result page has its data by the time the reply
  // changes the scene.
  onSetStyleData(*enhanceData, opener());
  auto& style = *enhanceData->style;
  // Carries the level the style has now, not the one it is to reach.
  Connection::Http::Request(StyleMergeExecRequest::Create(style.id, style.level),
                            {this,
                             [this](auto& reply, int code, auto& message) {
                               if (!reply) return refused(code, message);
                               // The player's data is updated before the scene changes, so the
                               // next page doesn't start from the old state.
                               CharaData::update(reply->chara);
                               ItemData::update(reply->item);
                               changeScene(SceneState::Result);
                             }},
                            false);
}

// What is missing is told here, anything else has been told before the request came back.
void MaterialView::refused(int code, const std::string& message) {
  // Other codes skip the dialog and ask again at once. With the dialog, asking waits until it
  // closes, and isAsking_ stays set meanwhile.
  if (code != QRVFW::Server::ResCode::ERR_LESS_ITEM_COUNT) return askAgain();
  Dialog::Open({.msg = message + "\n\n<size=22>[code:" + std::to_string(code) + "]</size>",
                .size = Dialog::Size::S,
                .closed = {this, [this](int) { askAgain(); }},
                .buttons = Dialog::Button::OK()});
}

// The server knows better than this page what the player has.
void MaterialView::askAgain() {
  Connection::Http::Request(StyleMergeRequest::Create(), {this, [this](auto& reply, int, auto&) {
                                                            // Cleared even if this request fails too, so the
                                                            // page can be used again with the data it had.
                                                            isAsking_ = false;
                                                            // A style that is no longer in the list leaves
                                                            // enhanceData as it was.
                                                            if (reply)
                                                              for (auto& style : reply->style_list)
                                                                if (style->id == enhanceData->style->id)
                                                                  enhanceData =
                                                                      MaterialData(style, reply->badge_list);
                                                            show();
                                                          }});
}

void MaterialView::OnBackButton() {
  // A reply that came after leaving would still change the scene or redraw this page.
  if (isAsking_) return;
  fromEquip ? changeScene(SceneState::Equip) : onBack();
}

// ---------------------------------------------------------------- leaving

void MaterialView::removeIcons() {
  // The list is emptied before the nodes are removed, so a repeated call finds nothing to do.
  // Nodes that are already gone are skipped.
  for (auto& object : std::exchange(made_, {}))
    if (object) object->remove();
}

void MaterialView::Clear() {
  // Without a Setup before it this does nothing, so it can't dispose of a title that this page
  // didn't put up.
  if (!std::exchange(isSetup, false)) return;
  removeIcons();
  Common::UI::HeadTitle::Manager::Dispose();
  content.rootObj->setActive(false);
}

}  // namespace Vexa::Scenes::Styling::Enhance
