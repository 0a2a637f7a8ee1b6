/*
 * Plays the lesson of the chosen idol from loading to result as a chain of callbacks. Models come
 * first, then voices, and the last answered download starts the growth view; that leads to
 * practice with its cut-in, and then to the closing effect and score. The field step_ keeps the
 * order: timers, taps and ended animations may reach the same method, and enter lets only the
 * first of them leave a step. Growth and practice each take back their tap event as they end, for
 * both use the one tap mask.
 */
#include <algorithm>

#include "framework/core/scene_object.h"
#include "framework/sound/voice_player.h"
#include "game/chara/sd_character.h"
#include "game/common/common_load.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/lesson/lesson_frame.h"
#include "game/lesson/play_once.h"
#include "platform/animation/tween.h"
#include "platform/render/camera.h"
#include "platform/ui/canvas.h"

// The lesson, once the server knows who learns: growth, practice with the cut-in of the photos, and the
// result. Each step ends by itself or by a tap.

namespace Vexa::Scenes::Drama {

using platform::Callback;
using platform::Tween;
using Loader = Util::Loader::Manager;
using Voices = QRVFW::CRI::Sound::Voice::Player;

namespace {
constexpr int kLessonClothes = 200;
constexpr float kTapsFrom = 2;  // seconds after which a tap leads on
}  // namespace

// ---------------------------------------------------------------- loading

void LessonFrame::loadModels() {
  if (step_ != Step::Loading) return;
  auto place = roomPlace();
  // The models hang below this place, so moving it moves one idol or both. It starts at far_,
  // where the path in startModels begins.
  place->setLocalPosition(far_);
  CharaRenderResult->setActive(true);
  // A costume group of 0 counts as none, and the chosen idol then wears 200. The partner is given
  // 200 in any case.
  int worn = chosen().CharaData->costumeGroupId();
  std::vector<Common::CharaModelData> idols{
      {.modelId = worn ? worn : kLessonClothes,
       .charId = chosen().CharaId,
       .posId = 0,
       .ctlName = isPairLesson() ? "PairA.controller" : "Single.controller",
       .parent = place}};
  if (isPairLesson())
    idols.push_back({.modelId = kLessonClothes,
                     .charId = lesson()->pair,
                     .posId = 1,
                     .ctlName = "PairB.controller",
                     .parent = place});
  sdLoadManager->GroupLoadData(idols, {this, [this] { modelsLoaded(); }});
}

// A pair stands 0.88 apart, place 0 at 0.44 and the other at -0.44; a single idol isn't moved.
// Places without a model are passed over, so the voices are loaded even if an idol is missing.
void LessonFrame::modelsLoaded() {
  constexpr int kFigures = 8;
  constexpr float kApart = 0.44f;  // of two, from the middle
  for (auto& [place, idol] : sdLoadManager->CurrentCharDataList) {
    if (!idol) continue;
    if (isPairLesson()) idol->node().setLocalPosition({place == 0 ? kApart : -kApart, 0, 0});
    if (idol->mMeshList.m_ShadowMain) idol->mMeshList.m_ShadowMain->setActive(false);
    QRVFW::Common::SetLayerRecrusively(idol->node(), kFigures);
  }
  loadVoices();
}

void LessonFrame::loadVoices() {
  // These are indexes into CardAndSkillList, not card ids. The order is kept for the cut-in; here
  // only its first photo matters, as the one whose voice is fetched.
  photoOrder_ = Lesson::SkillCutin::View::GetPhotoRarityOrder(chosen().CardAndSkillList);
  std::string alias = chosen().CharaData->base_data->alias;
  lessonStartVoice = "lessonvoice_" + alias + "_0001";
  lessonEndVoice = "lessonvoice_" + alias + "_0002";
  std::vector<std::string> sheets{lessonStartVoice, lessonEndVoice};
  if (!photoOrder_.empty())
    sheets.push_back(
        chosen().CardAndSkillList[static_cast<std::size_t>(photoOrder_.front())].CardData->base_data->svoice);

  // The count starts at 1 for this method itself, so a download answered at once can't bring it to
  // 0 while the loop still runs. With four files it climbs to 5, the call after the loop leaves 4,
  // and the last answer starts the growth. With no files that call starts it directly.
  voiceDLCount = 1;
  auto answered = [this] {
    if (--voiceDLCount == 0) startGrowth();
  };
  // An empty sheet name or a file the store doesn't know is skipped, and a failed download is
  // answered like a good one. Missing voices therefore can't hold up the lesson.
  for (auto& sheet : sheets)
    for (const char* part : {".awb", ".acb"})
      if (auto file = sheet.empty() ? nullptr : Loader::Store::GetData(sheet + part)) {
        ++voiceDLCount;
        Loader::Download(file, {this, [answered](auto&) { answered(); }}, {this, answered});
      }
  answered();
}

// ---------------------------------------------------------------- growth

void LessonFrame::startGrowth() {
  if (!enter(Step::Loading, Step::Growth)) return;
  component<platform::Canvas>()->setOverridesOrder(true);  // above the story's buttons
  using QRVFW::uGUI::Manager;
  view_grow = Manager::Create<Lesson::Grow::View>("Prefabs/UI/Lesson/ui_lesson_photo_null",
                                                  {.root = lesson_grow_base});
  view_grow->SetStatus(chosen(), view_top->GetSelectFrame(choiced_id), *lesson());
  // The view shows the models as a picture: the texture their camera draws into.
  view_grow->SetRenderTexture(CharaRenderResult->component<platform::Camera>()->target());
  // The second callback is the only way on from here, since startModels sets the timer that leads
  // out of this step.
  view_grow->Entry({this, [this] { playVoice(lessonStartVoice); }}, {this, [this] { startModels(); }});
  view_top->Out({});
  if (buttonBonusObject) buttonBonusObject->remove();
}

// Idols without a model or an animator are left out, so the list may be empty and its indexes
// needn't match the places.
std::vector<platform::Ref<platform::Animator>> LessonFrame::models() const {
  std::vector<platform::Ref<platform::Animator>> found;
  for (auto& [place, idol] : sdLoadManager->CurrentCharDataList)
    if (idol && idol->mAnimator) found.push_back(idol->mAnimator);
  return found;
}

LessonFrame::NodeRef LessonFrame::roomPlace() const {
  return CharaRenderResult->find(isPairLesson() ? "ModelBasePair1" : "ModelBase");
}

void LessonFrame::startModels() {
  // Ids count from 1, the table from 0. An id of 0 would wrap round to a huge index, which the
  // size check turns into type 0, as it does for ids past the table's end.
  auto idol = static_cast<std::size_t>(chosen().CharaId - 1);
  for (auto& animator : models()) {
    animator->setInteger("type", idol < chara_start_type.size() ? chara_start_type[idol] : 0);
    animator->setTrigger("start");
  }
  // They come up to the viewer, while the room behind them grows dark.
  Tween::path(roomPlace(), {far_, far_ + platform::Vec3(0, 0, -0.9f)},
              {.seconds = 1, .ease = platform::Ease::OutQuad, .delay = 0.5f});
  fadeMask->node().setActive(true);
  fadeMask->SetFadeMask(FadeMask::FADETYPE::_IN, 0, 1, {0, 0, 0, 0.4f});

  // From here two ways lead to endGrowth: a tap, or the cards coming in and going out again. The
  // step is checked first because the timer itself knows nothing of what happened meanwhile.
  after(kTapsFrom, {this, [this] {
                      if (step_ != Step::Growth) return;
                      if (tapMask) tapMask->tapEvent = {this, [this] { endGrowth(); }};
                      auto leave = [this] { view_grow->CardOut({this, [this] { endGrowth(); }}); };
                      view_grow->CardEntry({this, leave});
                      addBonusCutin();
                    }});
}

void LessonFrame::addBonusCutin() {
  constexpr int kBonusItem = 200000;
  auto boost = now_event_data->boost;
  // Entry 0 of the boosts is not looked at, so {0, 10} raises something and {10, 0} doesn't. The
  // size check keeps begin() + 1 within the list.
  auto raises = [](auto& idol) {
    return idol && idol->boost.size() > 1 &&
           std::any_of(idol->boost.begin() + 1, idol->boost.end(), [](int percent) { return percent > 0; });
  };
  bool isBonus = boost && (std::ranges::find(boost->item, kBonusItem) != boost->item.end() ||
                           std::ranges::any_of(boost->cparam, raises));
  bonus_cutin = Lesson::BonusCutin::View::Create(lesson_skill_base, GroupName);
  if (!bonus_cutin) return;
  bonus_cutin->SetBonus(isBonus, false);
  bonus_cutin->Entry();
}

// A tap during CardOut would bring a second call, which enter turns away. The view is switched off
// but kept, because showEffect still hangs effects below it during practice and at the result.
void LessonFrame::endGrowth() {
  if (!enter(Step::Growth, Step::Practice)) return;
  if (tapMask) tapMask->tapEvent = nullptr;
  view_grow->Off();
  startPractice();
  startCutin();
}

// ---------------------------------------------------------------- practice

void LessonFrame::startPractice() {
  auto type = lessonType();
  auto idols = models();
  for (auto& animator : idols) animator->setInteger("lesson", type ? type->anime : 0);
  // Only one model is listened to, or the two of a pair would each set off the props and effects.
  if (!idols.empty())
    Common::Animation::EventReceiver::Of(idols.front())->onEvent = {
        this, [this](int number) { onModelEvent(number); }};
}

// Below 100: she takes up what she practises with. From 100 on: something to marvel at.
void LessonFrame::onModelEvent(int number) {
  constexpr int kEffects = 100;
  if (step_ != Step::Practice) return;
  // Exactly 100 already belongs to the effects; 99 is still a prop.
  if (number >= kEffects) return showEffect(effectName());
  propItemManager.SetLayer();
  auto type = lessonType();
  propItemManager.SetInteger("lesson", type ? type->anime : 0);
  enableSyncMotion = true;
  after(0, {this, [this] { propItemManager.SetActive(true); }});
}

void LessonFrame::startCutin() {
  constexpr float kSingle = 3.5f, kPair = 5;
  view_skill = QRVFW::uGUI::Manager::Create<Lesson::SkillCutin::View>(
      "Prefabs/UI/Lesson/ui_lesson_skill_cut_in", {.root = lesson_skill_base});
  auto rate = chosen().GetPairBonusRate();
  // The same callback is used for the cut-in's end and for the timer below, and complete counts
  // both.
  Callback<> done(this, [this] { complete(); });
  // Entry, score and exit follow one another through callbacks, and only the exit reports done. If
  // the view can't be made, its share is counted at once, so that the timer alone can end the
  // step.
  if (view_skill) {
    constexpr int kNobody = Lesson::SkillCutin::View::NO_IDOL;
    view_skill->SetStatus(chosen().CardAndSkillList, photoOrder_, chosen().UpParam,
                          rate ? chosen().CharaId : kNobody, rate ? lesson()->pair : kNobody,
                          rate.value_or(""));
    view_skill->SetIdol(*chosen().CharaData->base_data);
    auto leave = [this, done] { view_skill->Out(done); };
    Callback<> score(this, [this, leave] { view_skill->ScoreEntry({this, leave}); });
    chosen().IsSkillCutin() ? view_skill->Entry(score) : view_skill->EntryPairBonusOnly(score);
  } else {
    complete();
  }
  after(isPairLesson() ? kPair : kSingle, done);
  after(kTapsFrom, {this, [this] {
                      if (step_ == Step::Practice && tapMask) tapMask->tapEvent = {this, [this] { skip(); }};
                    }});
}

// The cut-in has gone, and there was time to look at her.
void LessonFrame::complete() {
  // If the cut-in of a single lesson is gone after 3 seconds, that makes 1, and the timer at 3.5
  // makes 2 and ends the step. Calls that arrive after a skip find another step and do nothing.
  if (step_ == Step::Practice && ++completions_ >= 2) finish();
}

// Goes straight to finish without waiting for the two completions. The props get their own trigger
// here, as finish sends one only to the models.
void LessonFrame::skip() {
  enableSyncMotion = false;
  if (view_skill) view_skill->node().setActive(false);
  propItemManager.SetTrigger("skip");
  finish();
}

// ---------------------------------------------------------------- the result

void LessonFrame::finish() {
  if (!enter(Step::Practice, Step::Result)) return;
  if (tapMask) tapMask->tapEvent = nullptr;
  for (auto& animator : models()) animator->setTrigger("skip");  // to their joy at the end
  if (bonus_cutin) bonus_cutin->Out();
  // Without a border there is no goal to show. Otherwise the goal info, which left with view_top
  // when the growth began, has to be back before the score can climb in it.
  if (!mgmBorder) return showResult();
  view_top->EntryGoalInfo({this, [this] { showResult(); }});
}

void LessonFrame::showResult() {
  showEffect("eff_lesson_success_00");
  playVoice(lessonEndVoice);
  if (mgmBorder) view_top->StartScoreAnimation(chosen().up_score);
  constexpr float kRest = 1, kClimb = 1.6f;
  after(mgmBorder ? kClimb : kRest, {this, [this] { close(); }});
}

void LessonFrame::close() {
  endGuide();
  // On this path choiced is set only now, after the result has had its time, and not when the idol
  // was picked.
  choiced = true;
  if (tapMask) tapMask->Destroy();
}

void LessonFrame::showEffect(const std::string& name) {
  if (name.empty()) return;
  MGCommonLoad<platform::Node>(name + ".prefab", GroupName,
                               {this, [this](const auto& effect) {
                                  // The effect arrives some time after it was asked for, so the
                                  // view is looked at again then.
                                  if (view_grow && effect)
                                    QRVFW::uGUI::Manager::Create(effect, {.root = view_grow->EffectBase()});
                                }});
}

void LessonFrame::playVoice(const std::string& sheet) {
  // Stays silent for a sheet the store doesn't know, the same files that loadVoices passes over.
  if (!Loader::Store::GetData(sheet + ".acb")) return;
  Voices::AddCueSheet(sheet);
  Voices::Play(sheet, 0);
}

}  // namespace Vexa::Scenes::Drama
