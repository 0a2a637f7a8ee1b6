/*
 * Leads a lesson from its opening to the moment an idol is decided on. SetChoiceFrames clears the
 * last lesson, makes the candidates, builds the views and starts a routine that loads the props
 * and then shows the title. endTitle opens the choice; a first tap selects an idol, a second one
 * on her decides, and OnClickIdol passes the decision to its listener, whose callback starts the
 * loading of the models. step_ guards this path, so late taps and callbacks do nothing, and
 * guard_t holds taps back for a moment after a step.
 */
#include "game/lesson/lesson_frame.h"

#include <algorithm>

#include "framework/sound/voice_player.h"
#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/lesson/bonus_view.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/cards/card_window.h"
#include "platform/core/clock.h"
#include "platform/render/camera.h"
#include "platform/render/texture.h"
#include "platform/ui/canvas.h"

KNOWN(Vexa::Scenes::Drama::LessonFrame)

// The way to the choice. What follows stands in lesson_show.cpp.

namespace Vexa::Scenes::Drama {

using platform::Callback;
using platform::Clock;
using QRVFW::uGUI::Manager;
using Loader = Util::Loader::Manager;
using Sound = Util::Sound::Player;

void LessonFrame::awake() {
  sdLoadManager = node().add<Common::SDLoadManager>();
  // The room of the small idols stands by itself: it is measured in metres, not in units of the screen.
  CharaRenderResult->setParent({}, false);
  CharaRenderResult->setActive(false);
  far_ = CharaRenderResult->find("ModelBase")->localPosition();
}

void LessonFrame::destroy() {
  if (tapMask) tapMask->Destroy();
  forgetVoices();
  // awake has taken this node out of the view's own tree, so it has to be removed by hand.
  if (CharaRenderResult) CharaRenderResult->remove();
  if (!Loader::GetGroupData(GroupName).empty()) Loader::UnLoadGroup(GroupName);
}

// choiced_id and the candidates are left alone, since ChoiceCharaID is still asked afterwards;
// clear drops them when the next lesson opens. lesson() is null from here on, so isPairLesson
// answers false.
void LessonFrame::End() {
  is_open = choiced = false;
  now_event_data = nullptr;
  step_ = Step::Hidden;
  CharaRenderResult->setActive(false);
}

int LessonFrame::ChoiceCharaID() const {
  bool is = choiced_id >= 0 && choiced_id < std::ssize(ChoiceCharaDataList);
  return is ? chosen().CharaId : -1;
}

// Lets a step be taken once only. The title, for example, can be ended by a tap and by its own
// animation: whichever comes second finds step_ already at Choosing and gets false.
bool LessonFrame::enter(Step from, Step to) {
  if (step_ != from) return false;
  step_ = to;
  return true;
}

void LessonFrame::after(float seconds, Callback<> act) { startRoutine(wait(seconds, std::move(act))); }
platform::Routine LessonFrame::wait(float seconds, Callback<> act) {
  co_yield platform::Wait{seconds};
  act();
}

// ---------------------------------------------------------------- opening

void LessonFrame::SetChoiceFrames(const Event& event_data, const CharaList& chara_list,
                                  const Border& border) {
  // Has to come first, since it stops the routines of the last lesson and empties the list that is
  // filled below.
  clear();
  is_open = true;
  ResetClickGuard();
  // A null event keeps the one from before. After End there is none, so the list stays empty and
  // the branch for nobody to choose is taken.
  if (event_data) now_event_data = event_data;
  mgmBorder = border;
  auto game = border ? Context::data().basedata()->GetMinigameBase(border->minigame_id) : nullptr;
  if (lesson()) ChoiceCharaDataList = Lesson::MakeCandidates(*lesson(), chara_list, game);
  if (ChoiceCharaDataList.empty()) {
    // There is nothing to choose, and the story goes on.
    platform::Log::error("a lesson without anybody to choose");
    // No views are built and step_ isn't moved. The lesson counts as over only once the listener
    // calls what it is given.
    return OnClickIdol({this, [this] { choiced = true; }});
  }
  // The list is filled only when lesson() is there, so buildViews may use the lesson without a
  // check.
  buildViews();
  preload();
  // Set before the routine starts, because endTitle does nothing in any other step.
  step_ = Step::Title;
  startRoutine(openWithProps());
}

void LessonFrame::SetHour(const std::string& place) {
  // The hour is what follows the last underscore: "room_nn" gives "nn", which becomes "on".
  // Without an underscore the whole name is taken, as npos + 1 is 0.
  std::string hour = place.substr(place.rfind('_') + 1);
  if (hour == "nn") hour = "on";  // nobody practises in the dark
  auto walls = otherTapTrigger->node().find("walls");
  // An hour without a room of its own leaves the walls as they are, instead of hiding them all.
  if (!walls->find(hour)) return;
  for (auto* room : walls->children()) room->setActive(room->name() == hour);
}

bool LessonFrame::CoversAll() const {
  // Anything less than full opacity doesn't count, so the story has to be drawn while this view
  // fades.
  return node().activeInTree() && platform::CanvasGroup::alphaOf(otherTapTrigger->node()) >= 1;
}

// What an earlier lesson of the same story has left.
void LessonFrame::clear() {
  // Waits and loading of the last lesson would otherwise go on and reach for the views removed
  // below.
  stopRoutines();
  choiced = enableSyncMotion = false;
  choiced_id = -1;
  completions_ = 0;
  ChoiceCharaDataList.clear();
  auto remove = [](auto& view) {
    if (view) view->node().remove();
    view = nullptr;
  };
  remove(view_title), remove(view_top), remove(view_grow), remove(view_skill), remove(bonus_cutin);
  // The list is emptied before its idols are removed, so it never holds one that is already gone.
  for (auto& [place, idol] : std::exchange(sdLoadManager->CurrentCharDataList, {}))
    if (idol) idol->node().remove();
  propItemManager.Clear();
  forgetVoices();
  fadeMask->node().setActive(false);
  component<platform::Canvas>()->setOverridesOrder(false);
}

void LessonFrame::forgetVoices() {
  // The name is emptied as its sheet is removed, so a second call, from clear and then destroy,
  // doesn't remove it twice.
  for (auto* voice : {&lessonStartVoice, &lessonEndVoice})
    if (!voice->empty()) QRVFW::CRI::Sound::Voice::Player::RemoveCueSheet(std::exchange(*voice, {}));
}

void LessonFrame::buildViews() {
  constexpr int kWidth = 1300, kHeight = 650, kSamples = 4;
  auto camera = CharaRenderResult->component<platform::Camera>();
  // Made for the first lesson only; later ones draw into the same texture, as the camera outlives
  // clear.
  if (!camera->target()) camera->setTarget(platform::Texture::makeTarget(kWidth, kHeight, true, kSamples));

  view_top = Manager::Create<Lesson::Top::View>("Prefabs/UI/Lesson/ui_lesson_top", {.root = lesson_top_base});
  view_top->SetSelectFrame(ChoiceCharaDataList, {this, [this](int index) { OnClickChoiceFrame(index); }},
                           {this, [this](int index) { OnClickCardFrame(index); }});
  view_top->SetStatus(lesson()->type);
  view_top->SetGoalParam(mgmBorder);
  // Without a border there are no ranks to reach, so nobody is recommended.
  int best = mgmBorder ? Lesson::Recommended(ChoiceCharaDataList) : -1;
  if (best >= 0) {
    view_top->GetSelectFrame(best)->SetRecommend(true);
    view_top->SetGoalRecommend(ChoiceCharaDataList[static_cast<std::size_t>(best)].up_score);
  }
  // The same for whoever is chosen.
  std::string rate = "1";
  // An idol without a rate passes on the one found so far, and "1" stays if none has any.
  for (auto& idol : ChoiceCharaDataList) rate = idol.GetPairBonusRate().value_or(rate);
  view_top->SetPair(Context::data().basedata()->GetCharaBase(lesson()->pair), rate);
  addBonusButton();

  view_title = Manager::Create<Lesson::StartTitle::View>("Prefabs/UI/Lesson/ui_lesson_start_eff",
                                                         {.root = lesson_start_base});
  view_title->SetStatus(now_event_data->sub_text, lesson()->start_text, now_event_data->block_icon);
}

void LessonFrame::addBonusButton() {
  using Button = Common::UI::CommonButton::ButtonView;
  auto boost = now_event_data->boost;
  // Two items and three card skills give "×5". Without any there is no button at all.
  std::size_t count = boost ? boost->item.size() + boost->card_skill.size() : 0;
  if (count == 0) return;
  if (!buttonBonusObject) {
    auto made =
        Manager::Create<Button>("Prefabs/UI/Lesson/ui_btn_lesson_bonus", {.root = view_top->getArrowRootR()});
    if (!made) return;
    buttonBonusObject = &made->node();
  }
  auto button = buttonBonusObject->component<Button>();
  button->SetMultiTwoLineLabel("ボーナス効果", "×" + std::to_string(count));
  button->SetAct(
      Callback<>(this, [boost] { Lesson::Top::BonusView::Create({}, boost, Vexa::Sound::SE::SE_00_0002); }));
}

LessonFrame::LessonType LessonFrame::lessonType() const {
  return lesson() ? Context::data().basedata()->GetLessonTypeBase(lesson()->type) : nullptr;
}

std::string LessonFrame::effectName() const {
  auto type = lessonType();
  return !type ? std::string() : isPairLesson() ? type->peff : type->eff;
}

// So that they are there when they are shown.
void LessonFrame::preload() {
  // All is loaded under GroupName, which lets destroy unload it in one go. A lesson without a
  // known type has an empty effect name, which is skipped.
  for (std::string name : {effectName(), std::string("eff_lesson_success_00")})
    if (!name.empty()) Loader::Load(name + ".prefab", GroupName);
  for (auto& idol : ChoiceCharaDataList) {
    Loader::Load("img_chara_" + idol.CharaData->base_data->alias + "_s_00_0.png", GroupName);
    for (auto& photo : idol.CardAndSkillList)
      for (int id : photo.SkillIdList) {
        // Stands inside the loop over the skills, so a photo without one loads nothing here.
        Loader::Load(photo.CardData->icon_s() + ".png", GroupName);
        if (auto skill = photo.skill(id)) Loader::Load(skill->icon + ".png", GroupName);
      }
  }
}

// The order matters: the controller is awaited before props are added, and their models before the
// title is shown. Taps are bound only after that, so a tap during loading can't skip the title.
platform::Routine LessonFrame::openWithProps() {
  propItemManager.LoadController();
  while (!propItemManager.isFinishedLoadController()) co_yield platform::Wait{};
  addProps();
  while (!propItemManager.isFinishedLoadModel()) co_yield platform::Wait{};
  otherTapTrigger->onClick().clear();
  otherTapTrigger->onClick().add({this, [this] { endTitle(); }});
  view_title->Entry({this, [this] { endTitle(); }});
}

void LessonFrame::addProps() {
  auto type = lessonType();
  if (!type) return;
  constexpr int kFirst = 2, kSecond = 3;
  auto place = roomPlace();
  // The kind `k` tells whom a gadget is for. A single lesson takes only kind 2; a lesson for two
  // gives kind 2 to the first place and kind 3 to the second. Other kinds are passed over.
  for (auto& gadget : isPairLesson() ? type->pgadget : type->gadget) {
    if (!gadget) continue;
    if (!isPairLesson() && gadget->k == kFirst)
      propItemManager.AddPropItem_Single(gadget->v, gadget->i, place);
    if (isPairLesson() && gadget->k == kFirst) propItemManager.AddPropItem_PairA(gadget->v, gadget->i, place);
    if (isPairLesson() && gadget->k == kSecond)
      propItemManager.AddPropItem_PairB(gadget->v, gadget->i, place);
  }
}

void LessonFrame::endTitle() {
  if (!enter(Step::Title, Step::Choosing)) return;
  view_title->node().setActive(false);
  ResetClickGuard();
  view_top->Entry({});
  startGuide();
  // The same trigger changes its meaning: until now a tap ended the title, from here on it takes
  // the selection back.
  otherTapTrigger->onClick().clear();
  otherTapTrigger->onClick().add({this, [this] { OnClickOtherTap(); }});
}

// ---------------------------------------------------------------- choosing

void LessonFrame::OnClickChoiceFrame(int index) {
  if (guard_t > 0 || step_ != Step::Choosing) return;
  // With idol 2 selected, another tap on 2 decides, while a tap on 3 only moves the selection.
  // Excluded idols are turned away below and so never get as far as being decided on.
  if (index == choiced_id) return decide();
  if (ChoiceCharaDataList.at(static_cast<std::size_t>(index)).isExclusion()) return;
  Sound::Play(Vexa::Sound::SE::SE_00_0001);
  select(index);
  view_top->SetGoalPredict(chosen().up_score);
}

void LessonFrame::OnClickOtherTap() {
  if (guard_t > 0 || step_ != Step::Choosing || choiced_id < 0) return;
  Sound::PlayCancel();
  select(-1);
  // With nobody selected the gauge goes back to the border alone, without a predicted score.
  view_top->SetGoalPredict(mgmBorder);
}

// The arrows mark those who learn along with her.
void LessonFrame::select(int index) {
  choiced_id = index;
  // Goes over all frames, so that marks and arrows of the last selection vanish; the new arrows
  // can only be set after this. -1 just clears, and chosen() must not be called then, because its
  // index would be out of range.
  for (int i = 0; i < std::ssize(ChoiceCharaDataList); ++i) {
    view_top->GetSelectFrame(i)->SetSelected(i == index);
    view_top->GetSelectFrame(i)->SetParaUpArrow(false);
  }
  if (index >= 0)
    for (int idol : chosen().OtherUpIdols)
      if (auto cell = view_top->GetFrameByCharaId(idol)) cell->SetParaUpArrow(true);
  view_top->ResetLayout();
}

void LessonFrame::decide() {
  // Leaves Choosing before the listener is told, so that one lesson sends one decision only,
  // however often the frame is tapped.
  if (!enter(Step::Choosing, Step::Loading)) return;
  Sound::PlayOk();
  otherTapTrigger->onClick().clear();
  tapMask = Training::Calendar::UI::MaskView::Create({}, GroupName, QRVFW::uGUI::Layer::System, false);
  ResetClickGuard();
  // The models are loaded only when the listener calls back; until then the step stays at Loading.
  OnClickIdol({this, [this] { loadModels(); }});
}

void LessonFrame::OnClickCardFrame(int index) {
  if (guard_t > 0 || step_ != Step::Choosing) return;
  auto& idol = ChoiceCharaDataList.at(static_cast<std::size_t>(index));
  CardData::List deck;
  for (int id : idol.deckList)
    if (auto card = CardData::getByBaseId(id)) deck.push_back(card);
  Sound::PlayOk();
  auto window = Common::UI::CardWindow::View::Create("フォト詳細", deck);
  auto leave = [window] { window->CloseWindow(); };
  window->SetLongPressCardDetail({}, false, {window.get(), leave});
  // Copies the handler as it is at this point, so a tap does what a long press does. Keep it after
  // SetLongPressCardDetail.
  window->onClickCard = window->onLongPressCard;
  window->setUpScroll();
  window->SetHint(
      "青い枠のフォトは、スキルでこのレッスンを助けます。\n"
      "デッキのフォトが増えるほど、成果も上がります。");
  // The whole deck is listed, in three looks: a card missing from CardAndSkillList is masked, one
  // in it without skills is plain, and one in it with skills also gets the frame that the hint
  // speaks of.
  for (auto& card : deck) {
    auto picture = window->GetCardView(card->base_data->id);
    if (!picture) continue;
    auto counts = std::ranges::find(idol.CardAndSkillList, card, &CardAndSkill::CardData);
    bool isCounted = counts != idol.CardAndSkillList.end();
    picture->SetMask(!isCounted, "対象外の\nフォトです");
    if (isCounted) picture->EnebleSelectFrame(!counts->SkillIdList.empty());
  }
}

void LessonFrame::update() {
  // Runs even while no lesson is open. It may end a little below zero, which is why the taps test
  // for greater than 0.
  if (guard_t > 0) guard_t -= Clock::delta();
  if (!is_open || guard_t > 0 || !enableSyncMotion) return;
  // The props begin where the idol has come to.
  auto idols = models();
  if (idols.empty()) return;
  auto now = idols.front()->current();
  constexpr float kAhead = 1.1f;
  // The flag stays set, so the next frame tries again, until the animation is found before its
  // end.
  if (now.normalizedTime >= 1) return;
  // Done once for each time the flag is set. At half of the idol's animation the props start at
  // 0.5 × 1.1 = 0.55, a little ahead of her.
  propItemManager.SyncAnime(now.normalizedTime * kAhead);
  enableSyncMotion = false;
}

}  // namespace Vexa::Scenes::Drama
