/*
 * Makes a button from a template inside a given place, shows the one of its two labels that fits
 * the text type, and passes clicks on to a callback that the owner sets.
 */
#include "game/rewards/ranking/ranking_button.h"

#include "framework/ui/manager.h"
#include "platform/core/rect.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Ranking::Table::UI {

RankingButton::RankingButton(const NodeRef& origin, const NodeRef& place, const std::string& text,
                             TextType type) {
  auto made = QRVFW::uGUI::Manager::Create(origin, {.root = place});
  made->rect()->stretch();
  auto show = [&](const char* label, TextType one) {
    auto txt = made->find(label);
    txt->setActive(type == one);
    if (type == one) txt->component<platform::Text>()->setText(text);
  };
  show("btn_anim_root/null_txt/txt_01", TextType::Single);
  show("btn_anim_root/null_txt/txt_02", TextType::Multi);
  button = made->find("btn_anim_root")->component<platform::Button>();
  // The field is read at the time of the click, so a callback assigned or replaced after
  // construction takes effect.
  button->onClick().add({this, [this] { onClickCallback(); }});
}

}  // namespace Vexa::Scenes::Ranking::Table::UI
