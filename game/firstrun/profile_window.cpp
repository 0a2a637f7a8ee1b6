/*
 * Builds a window about one idol and her card, with a profile tab, a status tab and arrows that
 * lead elsewhere. Create fills the parts before it opens the window; the card may be null, and
 * what depends on it is then hidden, left out or shown as a dash. The decide button and the arrows
 * do not act at once: they add their callback to those run on closing and then close the window,
 * so what follows begins after this window has gone.
 */
#include "game/firstrun/profile_window.h"

#include "framework/text/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/ui/window/own_frame.h"

KNOWN(Vexa::Scenes::Tutorial::CharaSelect::ProfDialog::UI::View)

namespace Vexa::Scenes::Tutorial::CharaSelect::ProfDialog::UI {

using Layer = QRVFW::uGUI::Layer;
using Loader = Util::Loader::Manager;
using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;
using platform::Text;
using Vexa::Sound::SE;

namespace {

constexpr const char* kFrame = "Prefabs/UI/Tutorial/idol_frame";
constexpr const char* kContent = "Prefabs/UI/Tutorial/ui_character_select_detail_window";

void write(const platform::Ref<platform::Node>& cell, const char* path, const std::string& text) {
  cell->find(path)->component<Text>()->setText(text);
}
// For what may be longer than a line.
void writeBroken(const platform::Ref<platform::Node>& cell, const char* path, const std::string& text) {
  cell->find(path)->component<QRVFW::uGUI::TextHyphenation>()->SetText(text);
}

}  // namespace

platform::Ref<View> View::Create(const CharaData::Ref& idol, const CardData::Ref& card,
                                 const std::string& caption, Actions actions) {
  auto window = fill<View>(OwnFrame::create(kFrame, "アイドル詳細", Layer::UI, true), kContent, Layer::UI);
  View* self = window.get();
  self->card_name_text->SetText(caption);
  self->showCard(card);
  self->showIdol(*idol);
  self->showStatus(card);
  self->addArrow(self->ui_arrow_left_root, std::move(actions.previous));
  self->addArrow(self->ui_arrow_right_root, std::move(actions.next));
  self->setTabs();
  self->SetButtonDelegate(0,
                          {self,
                           [self] {
                             Sound::PlayCancel();
                             self->CloseWindow();
                           }},
                          false);
  self->SetButtonDelegate(1,
                          {self,
                           [self, decide = std::move(actions.decide)] {
                             Sound::PlayOk();
                             self->AddCloseWindowDelegate(decide);
                             self->CloseWindow();
                           }},
                          false);
  // Set before the window opens, while decide and the arrows are added only on a press; this is
  // how closed comes first.
  self->SetCloseWindowDelegate(std::move(actions.closed));
  self->OpenWindow();
  return window;
}

// ---------------------------------------------------------------- the photo

void View::showCard(const CardData::Ref& card) {
  // Disabled first: without a card or an icon name no texture is loaded into it.
  card_image->setEnabled(false);
  if (std::string file = card ? card->icon_m() : ""; !file.empty())
    Loader::LoadTexture(file + ".png", "CardImage", card_image);
  // Rarity 3 lights the stars at 0, 1 and 2; without a card none is lit.
  for (std::size_t i = 0; i < card_rarity.size(); ++i)
    card_rarity[i]->setActive(card && static_cast<int>(i) < card->base_data->rarity);
  // Only the first attribute counts; a missing card or an empty list gives 0, for which there is
  // no mark.
  auto attribute =
      card && !card->base_data->attr.empty() ? static_cast<std::size_t>(card->base_data->attr[0]) : 0;
  // The upper bound covers a number that has no sprite: with 4 sprites, 1 to 3 are shown, and 4
  // hides the mark instead of reading past the end.
  bool hasMark = attribute > 0 && attribute < property_sprite.size();
  card_icon_base->node().setActive(hasMark);
  if (!hasMark) return;
  card_icon_base->setSprite(property_sprite[attribute]);
  card_icon->setSprite(property_sprite[attribute]);
}

// ---------------------------------------------------------------- who she is

void View::showIdol(const CharaData& idol) {
  auto& base = *idol.base_data;
  auto master = Context::data().basedata();
  auto group = master->GetCharaGroupBase(base.id);
  auto school = master->GetCharaSchoolBase(base.school_id);
  chara_name_text->setText(base.name);
  chara_name_sub_text->setText(group ? group->name_sub : "");
  // Units count from 1 and places from 0, so unit_id 2 lights index 1 alone.
  for (std::size_t i = 0; i < unit_colours.size(); ++i)
    unit_colours[i]->setActive(static_cast<int>(i) + 1 == base.unit_id);

  AddProfTextCell("ユニット", idol.unit ? idol.unit->name : "");
  // Without a school record the line is left out, while a missing unit keeps its line with no
  // text.
  if (school) AddProfTextCell("学校", school->name);
  AddProfTextCell("誕生日", std::to_string(base.birthday_m) + "月" + std::to_string(base.birthday_d) + "日");
  AddProfTextCell("身長／体重", base.height + "／" + base.weight);
  AddProfTextCell("趣味", base.hobby);

  voice_btn->setInteractable(!base.voice.empty());
  // The name is copied into the handler, since base is only a reference into the idol's data.
  voice_btn->onClick().add({this, [this, name = base.voice] { PlayVoice(name); }});
}

void View::AddProfTextCell(const std::string& title, const std::string& text) {
  auto cell =
      Maker::Create("Prefabs/UI/Tutorial/ui_cell_txt_item", {.root = chara_prof_root, .layer = Layer::UI});
  write(cell, "txt_title", title);
  writeBroken(cell, "txt_content", text);
}

// ---------------------------------------------------------------- what her photo can do

void View::showStatus(const CardData::Ref& card) {
  for (std::size_t i = 0; i < status_param_base.size(); ++i) {
    auto& place = status_param_base[i];
    // Entry 0 of param_max is passed over: place 0 shows entry 1. With 4 entries, places 0 to 2
    // get values and place 3 a dash.
    bool hasValue = card && i + 1 < card->param_max.size();
    write(place, "txt_value_01", IdolParameters::name(i + 1));
    write(place, "txt_value_02", hasValue ? std::to_string(card->param_max[i + 1]) : "-");
    if (i + 1 < status_param_icon_sprite.size())
      place->find("icon")->component<platform::Image>()->setSprite(status_param_icon_sprite[i + 1]);
  }
  int number = 0;
  if (card)
    for (auto& skill : card->base_data->skill_list) addSkill(++number, *skill);
}

void View::addSkill(int number, const ::HttpRequest::Card::SvCardSkillBase& skill) {
  auto cell = Maker::Create("Prefabs/UI/Tutorial/ui_cell_character_select_skill_item",
                            {.root = card_skill_root, .layer = Layer::UI});
  write(cell, "base/txt_desc_01", "フォトスキル【" + std::to_string(number) + "】");
  write(cell, "base/txt_value_lv", "取得Lv " + std::to_string(skill.card_lv));
  writeBroken(cell, "base/txt_desc_02", skill.text);
}

// ---------------------------------------------------------------- its controls

void View::addArrow(const Node& root, platform::Callback<> leads) {
  // leads waits inside the handler until the press and only then joins the closing callbacks;
  // added right here, it would run however the window was closed.
  auto arrow = Maker::Create<platform::Button>("Prefabs/UI/Common/ui_btn_arrow_01",
                                               {.root = root, .layer = Layer::UI});
  arrow->onClick().add({this, [this, leads = std::move(leads)] {
                          Sound::Play(SE::SE_00_0007);
                          AddCloseWindowDelegate(leads);
                          CloseWindow();
                        }});
}

void View::setTabs() {
  prof_tab->setActive(true);
  status_tab->setActive(false);
  // Switched on before the listeners are added, so opening the window plays no tab sound; this is
  // why the tabs are set by hand above.
  toggle_btn_1->setOn(true);
  for (auto& [toggle, tab] : {std::pair(toggle_btn_1, prof_tab), std::pair(toggle_btn_2, status_tab)})
    toggle->onValueChanged().add({this, [tab](bool on) {
                                    tab->setActive(on);
                                    // A change of tab reaches both toggles, and only the one
                                    // switched on plays the sound; otherwise one tap would sound
                                    // twice.
                                    if (on) Sound::Play(SE::SE_00_0001);
                                  }});
}

// ---------------------------------------------------------------- her voice

void View::PlayVoice(const std::string& name) {
  if (!voice_) voice_ = node().add<Util::Sound::VoiceLine>();
  voice_->play(name);
}

}  // namespace Vexa::Scenes::Tutorial::CharaSelect::ProfDialog::UI
