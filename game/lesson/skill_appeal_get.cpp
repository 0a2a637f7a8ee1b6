/*
 * Shows gained skills one after the other, or a single special appeal, on a screen that moves
 * through three states. Create fills in texts, pictures and the request for a voice, but the view
 * stays in INIT until Play has waited for that voice and sends the first tap. Taps by the player
 * and by timers take the same way through TapScreen: they enter, go on to the next skill or leave,
 * and during the exit they end it at once. The end calls the owner's callback and then removes the
 * node. Loading, waiting, playing and clearing up share the two voice flags.
 */
#include "game/lesson/skill_appeal_get.h"

#include <set>

#include "framework/sound/voice_player.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/lesson/play_once.h"
#include "game/ui/skills/appeal_icon.h"
#include "game/ui/skills/skill_icon.h"
#include "platform/values/format.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::Drama::UI::SkillAppealGet::SpAppealItem)
KNOWN(Vexa::Scenes::Drama::UI::SkillAppealGet::View)

namespace Vexa::Scenes::Drama::UI::SkillAppealGet {

using platform::Callback;
using platform::Log;
using platform::Ref;
using QRVFW::uGUI::Manager;
using Loader = Util::Loader::Manager;
using Voices = QRVFW::CRI::Sound::Voice::Player;

namespace {
// The portraits are loaded under one group, so that destroy can unload them together.
constexpr const char* kGroup = "SkillAppeal";
std::string portraitOf(const ::HttpRequest::Chara::SvCharaBase& idol) {
  return "img_chara_" + idol.alias + "_l_00_0.png";
}
}  // namespace

void SpAppealItem::SetIdol(const ::HttpRequest::Chara::SvCharaBase& idol) {
  Loader::LoadTexture(portraitOf(idol), kGroup, idolImg);
  idolName->setText(idol.name);
}

// ---------------------------------------------------------------- opening

Ref<View> View::make(Callback<> closed) {
  auto view =
      Manager::Create<View>("Prefabs/Scenes/Drama/UI/ui_skill_appeal", {.layer = QRVFW::uGUI::Layer::System});
  if (view) view->cb = std::move(closed);
  return view;
}

Ref<View> View::Create(const std::vector<Skill>& getSkillData, const std::vector<Target>& skillTgt,
                       Callback<> closed) {
  auto view = make(std::move(closed));
  if (!view) return view;
  // An entry without a skill is dropped along with its target, and a skill beyond the end of the
  // targets gets an empty one. Three skills with one target are therefore shown as one with photos
  // and two without.
  for (std::size_t i = 0; i < getSkillData.size(); ++i)
    if (getSkillData[i] && getSkillData[i]->skill)
      view->queue_.emplace_back(getSkillData[i], i < skillTgt.size() ? skillTgt[i] : Target());
  // The first skill leaves the queue here, before Play, so an empty queue in STAY means that the
  // last one is on the screen.
  view->nextSkill();
  view->inGameTutorial();
  return view;
}

Ref<View> View::Create(const Appeal& getSpAppealData, const std::string& chapterTitle, Callback<> closed) {
  auto view = make(std::move(closed));
  if (view) view->SetData(getSpAppealData, chapterTitle);
  return view;
}

void View::awake() {
  trigger->onClick().add({this, [this] { TapScreen(); }});
  Common::Animation::EventReceiver::Of(rootAnimator);
}

void View::destroy() {
  // Only a cue sheet that has been added is taken out again; hasVoice says no more than that one
  // was asked for.
  if (loadedPlayVoice) Voices::RemoveCueSheet(voiceFile);
  if (!Loader::GetGroupData(kGroup).empty()) Loader::UnLoadGroup(kGroup);
}

void View::nextSkill() {
  if (queue_.empty()) return;
  auto [skill, target] = queue_.front();
  queue_.pop_front();
  SetData(skill, target);
}

// ---------------------------------------------------------------- an idol's skill

void View::showLayout(bool isAppeal) {
  for (auto& part : {skillTitleParentObj, skillContentParentObj, skillInfoContentRoot})
    part->setActive(!isAppeal);
  for (auto& part : {appealTitleParentObj, appealContentParentObj, appealInfoContentRoot})
    part->setActive(isAppeal);
  // Both notes about the highest level start hidden, so that one from the skill before doesn't
  // remain. SetData shows the right one again.
  lvMaxInfoObj->setActive(false);
  appLvMaxInfoText->node().setActive(false);
}

void View::keepLevels(const ::HttpRequest::Util::SvLvExpUp& before,
                      const ::HttpRequest::Util::SvLvExp& after) {
  oldParam = {before.old_lv, before.old_exp, before.old_max_exp};
  newParam = {after.lv, after.exp, after.max_exp};
}

void View::SetData(const Skill& skillGetData, const Target& skillTgt) {
  showLayout(false);
  auto& skill = *skillGetData->skill;
  // An old level of 0 means that the idol didn't have the skill before.
  bool isNew = skillGetData->old_lv == 0;
  if (isNew) skillMainTitleText->setText("アイドルスキル獲得！");
  if (!isNew && skill.lv >= skill.max_lv) {
    skillMainTitleText->setText("アイドルスキルレベルＭＡＸ！");
    lvMaxInfoObj->setActive(true);
    lvMaxInfoText->setText("最大レベルになりました！");
  }
  keepLevels(*skillGetData, skill);
  lvValueText->setText(std::to_string(skill.lv));
  lvArrowObj->setActive(false);
  lvNextValueText->node().setActive(false);

  auto& master = *Context::data().basedata();
  auto idol = master.GetCharaBase(skill.chara_id);
  if (!idol) return Log::warning("Not found character base data ID:" + std::to_string(skill.chara_id));
  skillSubTitleText->setText("「" + idol->name +
                             (isNew ? "」がスキルを獲得しました！" : "」のスキルレベルがあがりました！"));
  Loader::LoadTexture(portraitOf(*idol), kGroup, skillIdolRawimg);
  if (!showPhotos(skillTgt, idol)) return;

  auto base = master.GetCharaSkillBase(skill.id);
  if (!base) return Log::warning("Not found skill base data :" + std::to_string(skill.id));
  skillAppealNameText->setText(base->name);
  using Icon = Common::UI::IdolSkillIconView::SkillIconView;
  // The children are copied into a list of their own, because removing them changes the one that
  // would be walked through.
  for (auto* old : std::vector(nullSkillAppealIcon->children())) old->remove();
  if (auto icon =
          Manager::Create<Icon>("Prefabs/UI/Common/ui_skill_icon_item", {.root = nullSkillAppealIcon}))
    icon->OnInitialize(skill.id, true);
  // Only the first skill is set in INIT; the later ones come in STAY and bring no voice. So a view
  // asks for one cue sheet at most, and voiceFile still names it when destroy removes it.
  if (state_ == State::INIT) LoadVoice(platform::format("lessonvoice_{0}_0007", idol->alias));
}

// The photos that have brought it. False when the player doesn't have one of them.
bool View::showPhotos(const Target& target, const IdolBase& idol) {
  // The photos of the skill before go first, even if this one has none to show.
  for (auto& old : std::exchange(cardViewList, {}))
    if (old) old->node().remove();
  skillPhotoNameText->setText("");
  if (!target) return true;
  CardData::List photos;
  std::set<int> seen;
  for (int id : target->card_id) {
    // An id that comes twice is shown once: 5, 5, 8 gives two photos.
    if (!seen.insert(id).second) continue;
    auto photo = CardData::getByBaseId(id);
    // The whole list is looked up before the first picture is made, so a photo that isn't found
    // leaves none on the screen, not half of them.
    if (!photo) {
      Log::warning("Not found photo data of skill get :" + idol->alias);
      return false;
    }
    photos.push_back(photo);
  }
  if (photos.empty()) return true;
  using Picture = Common::UI::CardImage::View;
  for (auto& photo : photos)
    if (auto card = Manager::Create<Picture>(Picture::SMALL, {.root = skillPhotoParentPos})) {
      card->SetCardData(photo);
      cardViewList.push_back(card);
    }
  std::string name = "フォト名：" + photos.front()->name_full();
  // The first photo is named and the others are counted, so three photos give the first name and a
  // 2.
  if (photos.size() > 1) name += platform::format("　ほか{0}枚", photos.size() - 1);
  skillPhotoNameText->setText(name);
  return true;
}

// ---------------------------------------------------------------- a special appeal

void View::SetData(const Appeal& spAppealGetData, const std::string& chapterTitle) {
  showLayout(true);
  auto& skill = *spAppealGetData->skill;
  bool isNew = spAppealGetData->old_lv == 0;
  // This also chooses the animations in enter and leave. A new appeal never counts as being at its
  // highest level, even if it has only one.
  isLvMax = !isNew && skill.lv >= skill.max_lv;
  appealMainTitleText->setText(isNew     ? "スペシャルアピール獲得！"
                               : isLvMax ? "スペシャルアピールレベルMAX"
                                         : "スペシャルアピールレベルアップ！");
  appLvMaxInfoText->node().setActive(isLvMax);
  appLvMaxInfoText->setText("最大レベルになりました！");
  appealSubTitleText->setText(platform::format("【{0}】をSランククリア", chapterTitle));
  keepLevels(*spAppealGetData, skill);
  appLvArrowObj->setActive(!isNew);
  appLvNextValueText->node().setActive(!isNew);
  // A rise from 2 to 3 shows 2, the arrow and 3. A new appeal shows its level alone, in the first
  // place.
  appLvValueText->setText(std::to_string(isNew ? skill.lv : spAppealGetData->old_lv));
  appLvNextValueText->setText(std::to_string(skill.lv));

  auto& master = *Context::data().basedata();
  auto base = master.GetLinkSkillBase(skill.id);
  if (!base) return Log::warning("Not found special appeal base data ID:" + std::to_string(skill.id));
  skillAppealNameText->setText(base->name);
  std::vector<IdolBase> idols;
  // The row is built in this order, which puts chara1 in the middle of five. Ids without an idol
  // are skipped, so with only chara1 and chara2 the two stand in that order.
  for (int id : {base->chara5, base->chara3, base->chara1, base->chara2, base->chara4})
    if (auto idol = master.GetCharaBase(id)) idols.push_back(idol);
  showIdols(idols);

  // A game or type that isn't found leaves its text empty, and the rest is still filled in.
  auto game = master.GetMinigameBaseByProgramId(base->minigame_type, base->minigame_id);
  auto type = game ? master.GetMinigameTypeBase(game->type) : nullptr;
  appMiniGameTitleText->setText(game ? game->name : "");
  appMiniGameTypeText->setText(type ? type->name : "");
  Common::UI::SpAppealIcon::Create(skill.id, nullAppealAppealIcon);
  constexpr int kSilent = 2;  // the rarest are sung
  // Rarities 0 and 1 get a voice. From 2 on hasVoice stays false, and Play comes in without
  // waiting for a file. The draw below needs at least one idol, hence the second test.
  if (base->rarity < kSilent && !idols.empty()) {
    auto speaker =
        idols[static_cast<std::size_t>(platform::Random::range(0, static_cast<int>(idols.size())))];
    LoadVoice(platform::format("resultvoice_{0}_0006", speaker->alias));
  }
}

void View::showIdols(const std::vector<IdolBase>& idols) {
  std::string names;
  for (auto& idol : idols) {
    // The sign goes in before every idol but the first, in the names and in the row alike: three
    // idols have two signs between them.
    if (!names.empty()) {
      names += "＋";
      Manager::Create("Prefabs/Scenes/Drama/UI/ornament_plus_item", {.root = appealContentParentObj});
    }
    names += platform::format("「{0}」", idol->name);
    if (auto item = Manager::Create<SpAppealItem>("Prefabs/Scenes/Drama/UI/special_appeal_item",
                                                  {.root = appealContentParentObj}))
      item->SetIdol(*idol);
  }
  appealIdolNameText->setText(names.empty() ? "" : names + "のスペシャルアピール獲得");
}

// ---------------------------------------------------------------- its course

// Without its files she stays silent.
void View::LoadVoice(const std::string& file) {
  voiceFile = file;
  // This is set before the download is asked for. Set afterwards, it would overwrite a failure
  // reported during the call, and waitForVoice would wait for ever.
  hasVoice = true;
  auto give = [this] { hasVoice = false; };
  auto take = [this, file] {
    Voices::AddCueSheet(file);
    loadedPlayVoice = true;
  };
  Loader::DownloadSound(file, {this, take}, {this, give});
}

void View::Play() { startRoutine(waitForVoice(this)); }

platform::Routine View::waitForVoice(Ref<View> view) {
  while (view->hasVoice && !view->loadedPlayVoice) co_yield platform::Wait{};
  // A tap during the wait has already let the view enter; this one mustn't count as a second and
  // skip the first skill.
  if (view->state_ == State::INIT) view->TapScreen();
}

void View::TapScreen() {
  switch (state_) {
    case State::INIT: return enter();
    case State::STAY:
      if (isLvMax || queue_.empty()) return leave();
      nextSkill();
      Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0046);
      rootAnimator->setTrigger("roop");
      return goOnByItself();
    // A tap during the exit animation doesn't wait for its end.
    case State::OUT: return end();
  }
}

void View::enter() {
  state_ = State::STAY;
  rootAnimator->setTrigger(isLvMax ? "entry_max" : "entry");
  Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0046);
  // If the player taps before the file has come, the view enters silently, and the voice isn't
  // made up for later.
  if (loadedPlayVoice) Voices::Play(voiceFile, 0);
  goOnByItself();
}

void View::leave() {
  // The state changes before the animation starts, so that a tap from now on ends the view and
  // doesn't start the exit again.
  state_ = State::OUT;
  Lesson::PlayOnce(rootAnimator, isLvMax ? "out_max" : "out", {this, [this] { end(); }});
}

void View::end() {
  // A tap and the end of the exit animation can both lead here. The callback is emptied on the
  // first call, so the owner is told once.
  if (!cb) return;
  std::exchange(cb, nullptr)();
  node().remove();
}

void View::goOnByItself() {
  // Otherwise a tap by the player after 1 second would leave the old timer of 1.5 running, and it
  // would cut the next skill off after half a second.
  stopRoutines();  // the player was faster
  constexpr float kWait = 1.5f, kReading = Training::Calendar::AutoPlayTimes::AUTO_STORY_RESULT_WAIT;
  auto& autoPlay = Training::ADVAutoPlayManager::Instance();
  bool isInStory = skillTitleParentObj->active();  // special appeals are a chapter's reward
  // isAutoPlay goes on by itself for skills and appeals, and its shorter name kWait takes
  // precedence when both settings are on. isAutoStory alone does so only while the skill layout is
  // shown. During the guide, or with neither setting, the screen waits for the player.
  if (isTutorialNow || (!autoPlay.isAutoPlay && !(autoPlay.isAutoStory && isInStory))) return;
  startRoutine(tapLater(this, autoPlay.isAutoPlay ? kWait : kReading));
}

platform::Routine View::tapLater(Ref<View> view, float wait) {
  co_yield platform::Wait{wait};
  view->TapScreen();
}

void View::inGameTutorial() {
  using Guide = Tutorial::GuideSystem::Manager;
  using Progress = Tutorial::Manager;
  constexpr int kFlag = QRVFW::Server::TutorialFlagDef::FREE_WINDOW_IDOLSKILL;
  if (Progress::CheckTutorialStatus(kFlag) != 0 || !Guide::Create(kFlag)) return;
  // This holds back the automatic taps while the guide is open.
  isTutorialNow = true;
  auto seen = [this] {
    isTutorialNow = false;
    // If the view entered during the guide, its timer was refused and is started now. In INIT
    // nothing is due yet, as enter will start it.
    if (state_ == State::STAY) goOnByItself();
  };
  // Both callbacks of the request are the same, so whichever of them is called lets the automatic
  // taps go on.
  Guide::SetEndFunc(
      {this, [this, seen] { Progress::RequestTutorialClear(kFlag, {this, seen}, 1, {this, seen}); }});
  Guide::Start();
}

}  // namespace Vexa::Scenes::Drama::UI::SkillAppealGet
