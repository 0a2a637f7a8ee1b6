/*
 * Shows everything about one photo, owned or not: picture, level, parameters, skills, running
 * events, stories and voice. Create stores the card and the options, Setup fills the window part
 * by part, and then it opens. Switching the picture changes the card at once but counts as a
 * trial: finish() sends it to the server when the player leaves, and destroy() takes it back if
 * the window goes without that. An owned photo is told from others by card_->data, which is null
 * when the player lacks it.
 */
#include "game/photo/detail/detail_window.h"

#include "framework/core/time.h"
#include "framework/scene/manager.h"
#include "game/api/player/card.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/ui/cards/card_view.h"
#include "game/ui/parts/amount.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::CardDetail::UI::View)

namespace Vexa::Scenes::CardDetail::UI {

using Common::UI::CommonButton::ButtonView;
using QRVFW::uGUI::Layer;
using Maker = QRVFW::uGUI::Manager;
using Picture = Common::UI::CardImage::View;
using Sound = Util::Sound::Player;

namespace {

constexpr const char* kAlbum = "EpisodeChapter";

// The constant exists for its side effect: while it is initialised, it enters this window in the
// hooks, so others can open it without knowing its class.
const bool kOpensForAll = [] {
  hooks().open = [](const CardData::Ref& card, const CardDetail::Options& options) -> Hooks::Window {
    return View::Create(card, options);
  };
  return true;
}();

void write(const platform::Ref<platform::Node>& cell, const char* path, const std::string& text) {
  cell->find(path)->component<platform::Text>()->setText(text);
}

// Of the marks one for each possible step; those that were done are lit.
void showSteps(const std::vector<platform::Ref<platform::Node>>& marks, int done, int possible) {
  // With four marks, three possible steps and one done, the first is lit, the next two are unlit
  // and the fourth is hidden.
  for (int i = 0; i < static_cast<int>(marks.size()); ++i) {
    marks[i]->setActive(i < possible);
    marks[i]->find("on")->setActive(i < done);
    marks[i]->find("off")->setActive(i >= done);
  }
}

}  // namespace

// ---------------------------------------------------------------- opening

platform::Ref<View> View::Create(int baseId, CardDetail::Options options) {
  auto card = CardData::getByBaseId(baseId);
  // A photo that isn't owned is built from its id alone. If that fails too, the null card is dealt
  // with by the other Create.
  return Create(card ? card : CardData::create(baseId), std::move(options));
}

platform::Ref<View> View::Create(const Card& card, CardDetail::Options options) {
  if (!card) {
    // The caller hears of a closing even though nothing opened, so it need not treat this case on
    // its own.
    options.closed();
    return {};
  }
  auto window = CreateBase<View>("思い出フォト詳細", "Prefabs/Scenes/CardDetail/UI/ui_photo_info_window", {});
  window->card_ = card;
  window->options_ = std::move(options);
  // Remembered before the player can switch anything; finish, takeBack and destroy all go by this
  // value.
  window->pre_card_disp_type = card->disp_type();
  window->Setup();
  // Card and options have to be in place before Setup, which reads both. The window opens only
  // once it is filled and knows whom to tell of its closing.
  window->SetCloseWindowDelegate(window->options_.closed);
  window->OpenWindow();
  return window;
}

void View::Setup() {
  picture_ = Maker::Create<Picture>(Picture::MEDIUM, {.root = card_image_base, .layer = Layer::UI});
  picture_->SetCardData(card_);
  card_name->setText(card_->name_full());
  flavor_text->SetText(card_->base_data->text);
  total_photo_text->setText((card_->data ? std::to_string(card_->data->num) + " " : "--") + "枚");
  showGrowth();
  showParameters();
  showSkills();
  showEventEffects();
  setStoryRankIcon(card_);
  showStories();
  setTabs();
  setVoice();
  setSwitch();
  view_btn->onClick().add({this, [this] {
                             Sound::PlayOk();
                             Common::UI::CardView::View::Create(card_, false);
                           }});
  SetButton(0, "閉じる", BUTTON_COLOR::White,
            {this,
             [this] {
               Sound::PlayCancel();
               // The empty callback means that nothing follows the closing.
               finish({});
             }},
            false);
}

// ---------------------------------------------------------------- what it has become

void View::showGrowth() {
  // Null for a photo the player doesn't have. The zeros below then never reach the texts, since
  // number() writes a dash, but they keep the step marks unlit.
  auto* own = card_->data.get();
  auto number = [own](int value) { return own ? std::to_string(value) : "-"; };
  int breaks = own ? own->limit_break : 0, blooms = own ? own->evo : 0;
  level->setText("Lv" + number(own ? own->lv : 0));
  max_level->setText("(最大Lv" + std::to_string(card_->lv_max) + ")");
  limit_break_num->setText(number(breaks));
  limit_break_max->setText(std::to_string(card_->limitbreak_max));
  evo_num->setText(number(blooms));
  evo_max->setText(std::to_string(card_->evo_max));
  showSteps(limit_break_icon, breaks, card_->limitbreak_max);
  showSteps(evo_icon, blooms, card_->evo_max);
}

void View::showParameters() {
  for (std::size_t i = 0; i < param_base.size(); ++i) {
    int number = static_cast<int>(i) + 1;
    auto& row = param_base[i];
    row->find("icon")->component<platform::Image>()->setSprite(
        platform::Sprite::get("parameter/" + IdolParameters::icon(number)));
    write(row, "txt_value_01", IdolParameters::name(number));
    // Parameters are numbered from 1, and entry 0 of the list is passed over: the first row reads
    // param[1]. A list that is too short gives a dash instead of a read past its end.
    write(row, "txt_value_02", i + 1 < card_->param.size() ? amount(card_->param[i + 1]) : "-");
  }
}

// The fewer there are, the more room each of them has.
void View::showSkills() {
  constexpr float kRoom = 190, kLeast = 60, kMost = 140;
  constexpr std::size_t kFew = 2;
  auto& skills = card_->base_data->skill_list;
  std::string kind = "Prefabs/Scenes/CardDetail/UI/ui_photo_info_cell_skill";
  if (skills.size() <= kFew) kind += "_large";
  // One skill would get 190 and is held to 140, two get 95, three about 63, and four would get
  // 47.5 and are raised to 60. The inner maximum avoids a division by zero when there are none.
  float height = std::clamp(kRoom / std::max(static_cast<float>(skills.size()), 1.f), kLeast, kMost);
  // Without an owned card the level counts as 0, which leaves skills from level 1 up covered.
  int now = card_->data ? card_->data->lv : 0, number = 0;
  for (auto& skill : skills) {
    auto row = Maker::Create(kind, {.root = skill_list_base, .layer = Layer::UI});
    row->component<platform::LayoutElement>()->setPreferred({-1, height});
    write(row, "base/txt_over_01", "フォトスキル【" + std::to_string(++number) + "】");
    write(row, "base/txt_over_02", "取得Lv " + std::to_string(skill->card_lv));
    row->find("base/txt_under")->component<QRVFW::uGUI::TextHyphenation>()->SetText(skill->text);
    row->find("base/base_off")->setActive(now < skill->card_lv);
  }
}

// What it does in events that run now.
void View::showEventEffects() {
  auto now = QRVFW::Common::Time::Manager::clientTime();
  auto effects = Context::data().basedata()->GetEventAility(card_->base_data->id);
  std::string text;
  std::size_t breaks = 0;
  for (auto& effect : effects) {
    // The start belongs to the time span, the end doesn't, so of two events that follow each other
    // without a gap just one is shown.
    if (now < effect->start || now >= effect->end) continue;
    text += "・" + effect->text;
    // Compared with the number of all effects, including those that aren't running. The last line
    // therefore ends without a break only if every effect runs.
    if (++breaks < effects.size()) text += "\n";
  }
  special_effect_text->setText(text);
  special_effect_root->setActive(!text.empty());
}

// ---------------------------------------------------------------- its stories

void View::setStoryRankIcon(const Card& card) {
  // Returns early when the layout has no icon for the rank, so the window works without one.
  if (!card || !story_rank.root || story_rank.image.empty()) return;
  story_rank.setUp(card->episode_rank(), card->episode_max_rank(), card->episode_point_rate());
  enableStoryRankIcon(true);
}

void View::showStories() {
  auto& stories = card_->base_data->epsd;
  int last = 0;
  for (auto& story : stories) {
    if (!story) continue;
    // The highest number of points asked for by a story is shown as the goal, whatever order they
    // come in: 100 and 400 give 400.
    last = std::max(last, story->exp);
    addStory(*story);
  }
  photo_no_story->setActive(stories.empty());
  photo_story_base->setActive(!stories.empty());
  story_rank_num->setText(card_->data ? std::to_string(card_->data->epsd_point) : "--");
  story_rank_max->setText(std::to_string(last));
}

void View::addStory(const ::HttpRequest::Card::SvCardEpisodeBase& story) {
  using namespace Common::UI;
  auto row = Maker::Create("Prefabs/Scenes/CardDetail/UI/ui_photo_info_cell_story",
                           {.root = photo_story_base, .layer = Layer::UI});
  // Reaching the exact number of points is enough. The name is written only for an open story, so
  // a locked one doesn't give it away.
  bool isOpen = card_->data && card_->data->epsd_point >= story.exp;
  row->find("base/txt_desc_on")->setActive(isOpen);
  row->find("base/base_off")->setActive(!isOpen);
  if (isOpen) write(row, "base/txt_desc_on", story.name);
  auto button = Maker::Create<ButtonView>("Prefabs/UI/Common/ui_btn_m_blue",
                                          {.root = row->find("base/null_ui_btn_m_blue"), .layer = Layer::UI});
  button->node().rect()->stretch();
  // The button doesn't pass on which story it belongs to; each row leads to the same album page of
  // the photo.
  button->Setup("フォトストーリー\nを見る", {this, [this] { openStory(); }}, true);
}

void View::openStory() {
  Sound::PlayOk();
  // Without leave to jump the player gets a notice, and this window stays open behind it.
  if (!options_.jump_story)
    return Dialog::Open({.msg = "ここからフォトストーリーを\n見ることはできません",
                         .size = Dialog::Size::S,
                         .buttons = Dialog::Button::OK(),
                         .layer = Layer::System});
  options_.read_story();
  // Goes through finish(), so a switched picture is still sent before the scene changes. The id is
  // copied, because this runs after the window has been closed.
  finish(platform::Callback<>::always([id = card_->base_data->id] {
    QRVFW::Scene::Manager::ChangeScene(kAlbum, "pStory_" + std::to_string(id));
  }));
}

// ---------------------------------------------------------------- its controls

void View::setTabs() {
  // Photos of rarity 1 and 2 have no story tab.
  tab_btn_story->node().setActive(card_->base_data->rarity > 2);
  status_page->setActive(true);
  story_page->setActive(false);
  // Set before the listeners are added below, so that opening the window doesn't play the sound of
  // a tab.
  tab_btn_status->setOn(true);
  for (auto& [toggle, page] : {std::pair(tab_btn_status, status_page), std::pair(tab_btn_story, story_page)})
    toggle->onValueChanged().add({this, [page](bool on) {
                                    page->setActive(on);
                                    if (on) Sound::Play(Vexa::Sound::SE::SE_00_0001);
                                  }});
}

void View::setVoice() {
  auto& sheet = card_->base_data->hvoice;
  voice_btn->setInteractable(!sheet.empty());
  voice_btn->node().setActive(!sheet.empty());
  voice_ = node().add<Util::Sound::VoiceLine>();
  // The sheet is captured as a copy, while the line itself belongs to the window's node. Its
  // callback swaps the two icons whenever the voice starts or stops.
  voice_btn->onClick().add({this, [this, sheet] {
                              voice_->press(sheet, {this, [this](bool speaks) {
                                                      voice_play->setActive(!speaks);
                                                      voice_stop->setActive(speaks);
                                                    }});
                            }});
}

// Which picture it shows: the one before its bloom, or that of its latest.
void View::setSwitch() {
  switch_ = Maker::Create<ButtonView>("Prefabs/Scenes/CardDetail/UI/ui_btn_picture",
                                      {.root = switch_base, .layer = Layer::UI});
  switch_->node().rect()->stretch();
  switch_->Setup("", {this, [this] { switchPicture(); }});
  // Appears only if the opener wants to hear of another picture; it can be pressed only once the
  // photo has bloomed.
  switch_base->setActive(static_cast<bool>(options_.change_disp));
  switch_->button()->setInteractable(card_->data && card_->data->evo > 0 && options_.change_disp);
  showSwitch();
}

// Its label names the other picture.
void View::showSwitch() { switch_->SetOneLineLabel(card_->disp_type() == 0 ? "開花後" : "開花前"); }

void View::switchPicture() {
  Sound::PlayOk();
  // Goes between 0 and the latest bloom: at evo 2 it moves from 0 to 2 and back, passing over 1.
  // The data is used unchecked, as the button is locked for a photo that isn't owned.
  card_->set_disp_type(card_->disp_type() < 1 ? card_->data->evo : 0);
  showSwitch();
  picture_->SetCardData(card_);
}

// ---------------------------------------------------------------- leaving

void View::takeBack() {
  card_->set_disp_type(pre_card_disp_type);
  // The window is still visible at this point, so its picture has to follow the card.
  picture_->SetCardData(card_);
}

// Whoever opened it may close it, too; then nothing has been chosen.
void View::destroy() {
  // After finish() the choice is settled or already with the server and must not be undone here.
  if (!isFinished_ && options_.change_disp) card_->set_disp_type(pre_card_disp_type);
}

// The server hears of another picture first. If it refuses, the photo looks as it did.
void View::finish(platform::Callback<> then) {
  // Lets only the first call through; a second press while the request is under way would
  // otherwise send it and close the window again.
  if (std::exchange(isFinished_, true)) return;
  // Closes first and goes on afterwards, both with and without a request.
  auto leave = [this, then = std::move(then)] {
    CloseWindow();
    then();
  };
  // Compares the end with the beginning, not the number of presses: switching there and back sends
  // nothing, and change_disp isn't called.
  if (!options_.change_disp || card_->disp_type() == pre_card_disp_type) return leave();
  auto request = ::HttpRequest::Card::CardViewChangeRequest::Create(card_->base_data->id, card_->disp_type());
  Connection::Http::Request(std::move(request),
                            {this,
                             [this, leave](auto& reply, int, auto&) {
                               // A missing reply counts as a refusal. The window closes in either
                               // case, so the player isn't held up by a failed request.
                               reply ? options_.change_disp(card_) : takeBack();
                               leave();
                             }},
                            false);
}

}  // namespace Vexa::Scenes::CardDetail::UI
