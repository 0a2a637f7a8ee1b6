/*
 * Drives the result pages from the server's reply in resChapterEnd, which all three pages read. A
 * step's Init starts an animation or opens a window and hands it a callback that calls NextMode;
 * where it has nothing to show it moves on at once. mode_.set is used where steps are to be left
 * out: for a chapter of rank 0, during the tutorial, or when no producer data came. The NEXT
 * button's listeners and the skip action outlive a single step, so the steps must take them down
 * before others are added. Two steps, Entry1 and ParamLimitUp, are polled in their Proc and wait
 * there on flags that callbacks set.
 */
#include <algorithm>

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/guide/free_guide.h"
#include "game/guide/guide_manager.h"
#include "game/lesson/skill_appeal_get.h"
#include "game/training/chapters/chapter_info_window.h"
#include "game/training/result/photo_story_window.h"
#include "game/training/result/prizes.h"
#include "game/training/result/result_dialog.h"
#include "game/training/result/result_scene.h"
#include "platform/values/format.h"

// The pages of the result, step by step.

namespace Vexa::Scenes::Training::ChapterResult {

using platform::Callback;
using Def = QRVFW::Server::TutorialFlagDef;
using Guide = Tutorial::GuideSystem::Manager;
using Sound = Util::Sound::Player;
using SystemBG = Vexa::Common::UI::SystemBG::View;
using Vexa::Sound::SE;

namespace {

// The triggers that bring in the three pages. resetEntries clears them together before the second
// and third page set their own, so that none left over starts a page again.
constexpr const char* kEntries[] = {"level_episode_entry_trigger", "rank_chapter_entry_trigger",
                                    "acquisition_parameter_entry_trigger"};

// The result may be null for an id the master data doesn't know; callers test it and fall back to
// an empty name.
auto chapterOf(int id) { return Context::data().basedata()->GetChapterData(id); }

// On the way to a first idol the rank, its treasure, the first clear's bonus and the idols are enough.
bool isBrief() { return Tutorial::Manager::IsTutorial(); }

}  // namespace

// Builds the background first, then the page. NEXT stays locked from here until a waiting step
// unlocks it.
void Scene::ViewSetting_Init() {
  bgView = SystemBG::Create(GroupName);
  view_ = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Training/ChapterResult/ui_chapter_result",
                                             {.group = GroupName});
  // The later steps use view_ without testing it, so without a page the only way on is Exit.
  if (!view_) return mode_.set(State::Exit);
  auto chapter = chapterOf(resChapterEnd->chapter_id);
  view_->SetViewInit(chapter ? chapter->name : "",
                     Context::data().basedata()->GetMessage("CHAPTER_TEXT_RESULT"));
  view_->buttonNext()->setInteractable(false);
  Sound::PlayBGM(Util::Sound::BGM_ID::bgm_03_0038);
}

// A rank of 0 leaves out Entry1 and ClearRank. Entry1_Init would have set the idol and played its
// entry, so both are done here instead. Wait1_Init later sees the same 0 and goes on to the idols.
void Scene::ViewSetting_Proc() {
  if (resChapterEnd->clear_rank != 0) return NextMode();
  mode_.set(State::ClearBonus);  // there may still be something to tell
  view_->idolView()->SetIdol(resChapterEnd->mvp);
  view_->SetAnimTrigger("idol_entry");
}

void Scene::resetEntries() {
  for (const char* trigger : kEntries) view_->ResetAnimTrigger(trigger);
}

// ---------------------------------------------------------------- the rank and the goals

void Scene::Entry1_Init() {
  // kBest is the rank whose voice a chapter without a stage gets. kFailed is the highest rank that
  // still counts as failed, and kStory the chapter tab for which failure is shown.
  constexpr int kBest = 5, kFailed = 2, kStory = 1;
  auto& end = *resChapterEnd;
  auto chapter = chapterOf(end.chapter_id);
  // A chapter that doesn't end on stage is simply cleared.
  bool hasStage = end.mgm_border != nullptr;
  // Without mgm_border the view gets rank 0 while the voice gets rank 5, so clear_rank itself
  // isn't used for either.
  view_->SetClearRank(hasStage ? end.clear_rank : 0);
  PlayClearVoice(end.mvp, hasStage ? end.clear_rank : kBest);
  // The notice needs both this rank and the best one so far to be 2 or lower. Rank 2 with a best
  // of 2 shows it; rank 2 with a best of 3 doesn't, as the chapter has been passed before.
  view_->enableChapterFailedInfo(hasStage && chapter && chapter->tab == kStory && end.clear_rank <= kFailed &&
                                 end.max_clear_rank <= kFailed);
  if (hasStage) view_->idolView()->SetClearRank(end.clear_rank);
  view_->idolView()->SetIdol(end.mvp);
  view_->SetMissionParamSet(end.chapter_id, end.mission_info);

  // Must be reset before the trigger is set, as Entry1_Proc takes true to mean that the page has
  // come in.
  anim_end = false;
  view_->SetAnimTrigger("rank_chapter_entry_trigger",
                        {this,
                         [this] {
                           // Only now do the goals begin to count, so isGoalParamEnd is the last
                           // of the animation's two signals.
                           anim_end = true;
                           view_->SetMissionGoal(resChapterEnd->mission_info);
                         }},
                        {this, [](int id) {
                           // The ids are events within the animation: 0 has one sound, 100 to 102
                           // share another, and the rest are silent.
                           if (id == 0) Sound::Play(SE::SE_00_0039);
                           if (id >= 100 && id <= 102) Sound::Play(SE::SE_00_0040);
                         }});
  view_->SetAnimTrigger("idol_entry");
  if (!hasStage || isBrief()) return;
  // Set before the guide is asked for, so that Entry1_Proc holds the page from the start. Either
  // of the two callbacks lets it go: the one given to ShowFreeGuide, or the one for a resting
  // guide.
  tutorial_active = true;
  ShowFreeGuide(Def::FREE_ADV_CHAPTER_SP_RESULT_1, {this, [this] { tutorial_active = false; }},
                {this, [this] { hearGuideSleep(); }});
}

// One that rests between its steps doesn't hold the page.
void Scene::hearGuideSleep() {
  // The step number is passed along but not used; any rest clears tutorial_active.
  Guide::SetActionFunc("OnGuideSleep", {this, [this](int step) { OnGuideSleep(step); }});
}

// Waits for three things that may end in any order: the goals' count, the guide and the entry
// animation. The skip action goes before the step changes, so a late tap can't reach into the next
// one.
void Scene::Entry1_Proc() {
  if (!view_->isGoalParamEnd || tutorial_active || !anim_end) return;
  deleteSkipAction();
  NextMode();
}

void Scene::ClearRank_Init() {
  constexpr float kPause = 1;
  // randomReward_ stays null when no prize was drawn, and also when its view can't be created.
  // Both cases go straight to afterRandomReward, which also removes a background made here.
  if (DrawnPrize(reward())) {
    randomRewardBgView = SystemBG::CreateSimple(GroupName);
    randomReward_ = RandomRewardView::Create();
  }
  if (!randomReward_) return afterRandomReward();
  randomReward_->Setup(resChapterEnd->clear_rank, resChapterEnd->reward, resChapterEnd->chapter_id);
  Callback<> closed{this, [this] {
                      // The member is emptied first and the node removed through the old value, so
                      // nothing finds a view that is going away.
                      std::exchange(randomReward_, nullptr)->node().remove();
                      afterRandomReward();
                    }};
  auto shown = randomReward_;
  // The treasure is set up now but enters after one second. The routine runs on the treasure's own
  // view, and the lambda holds its own reference rather than reading the member later.
  randomReward_->startRoutine(WaitCorutine(kPause, {this, [shown, closed] { shown->Entry(closed); }}));
}

// Both ways out of ClearRank meet here. Ranks 1 and 2 get a guide outside the tutorial, and its
// end moves on; other ranks move on at once.
void Scene::afterRandomReward() {
  constexpr int kD = 1, kC = 2;
  if (randomRewardBgView) std::exchange(randomRewardBgView, nullptr)->node().remove();
  int rank = resChapterEnd->clear_rank;
  if ((rank != kD && rank != kC) || isBrief()) return NextMode();
  ShowFreeGuide(Def::FREE_WINDOW_CHAPTER_C_CLEAR, next());
}

// The first clear's bonus has a window of its own, and the remaining prizes follow when it closes.
// Without a bonus they follow immediately, so tellOtherPrizes runs either way.
void Scene::ClearBonus_Init() {
  auto bonus = FirstClearPrize(reward());
  if (!bonus) return tellOtherPrizes();
  auto prize = std::make_shared<PrizeData>(bonus);
  _getItemView = Vexa::Common::UI::Item::View::Create("初クリアボーナス", prize,
                                                      prize->name() + "\nアイテムを獲得しました。",
                                                      {this,
                                                       [this] {
                                                         _getItemView = nullptr;
                                                         tellOtherPrizes();
                                                       }},
                                                      true, true);
}

void Scene::tellOtherPrizes() {
  // Jumps over ChapterOpen and ParamLimitUp as well, not just over the prizes and appeals of this
  // step.
  if (isBrief()) return mode_.set(State::Wait1);
  auto prizes = OtherPrizes(reward());
  // The appeals are looked up when this runs, after the prize window has closed; with no prizes it
  // runs right away.
  Callback<> told{this, [this] { tellAppeals(OtherAppeals(reward())); }};
  if (prizes.empty()) return told();
  Vexa::Common::UI::Item::View::Create("獲得アイテム", prizes, {}, told, true, true);
}

// One after the other, each on a screen of its own.
void Scene::tellAppeals(Appeals appeals) {
  using Window = Drama::UI::SkillAppealGet::View;
  // The list is passed by value and gets shorter with each window. With A and B, the window for A
  // keeps a list of just B; closing it opens B with an empty list, and closing that one ends here
  // in NextMode.
  if (appeals.empty()) return NextMode();
  auto chapter = chapterOf(resChapterEnd->chapter_id);
  std::string name = chapter ? chapter->name : "";
  auto appeal = appeals.front();
  // Has to come before the callback is made, since the lambda copies the list as it is then.
  // Otherwise the same appeal would open again.
  appeals.pop_front();
  auto background = SystemBG::CreateSimple(GroupName);
  auto window = Window::Create(appeal, name, {this, [this, appeals, background] {
                                                background->node().remove();
                                                tellAppeals(appeals);
                                              }});
  if (!window) return NextMode();
  window->SetReason(platform::format("【{0}】をクリア", name));
  window->Play();
}

void Scene::ChapterOpen_Init() {
  auto& opened = reward().open_chapter;
  // The list may hold null entries. One with nothing but nulls counts as empty, and so does one
  // without entries.
  if (std::ranges::none_of(opened, [](auto& chapter) { return chapter != nullptr; })) return NextMode();
  auto window = RankUpDialogView::Create("チャプター", next());
  if (!window) return;
  window->SetCommonText("新チャプター開放！", "");
  // The first run leads on by itself.
  Callback<int> chosen{this, [this](int chapter) { chosenChapter = chapter; }};
  // Choosing a chapter only notes its id in chosenChapter; the window's own callback moves the
  // page on. In the tutorial an empty callback is given, so there is nothing to choose.
  window->SetOpenChapterList(opened, Tutorial::Manager::IsTutorial() ? Callback<int>() : chosen);
  window->OpenWindow();
}

// Null entries are dropped here, which is why ParamLimitUp_Proc can dereference what it takes from
// the list.
void Scene::ParamLimitUp_Init() {
  for (auto& up : reward().chara_lv_max)
    if (up) limitUpList.push_back(up);
}

// Shows one window at a time. The flag falls before a window is created and rises when it closes,
// so the next entry is taken on a later pass. The step ends when the list is empty and no window
// is open.
void Scene::ParamLimitUp_Proc() {
  if (!openLimitUpDialog) return;
  if (limitUpList.empty()) return NextMode();
  auto up = limitUpList.front();
  limitUpList.pop_front();
  openLimitUpDialog = false;
  auto window = RankUpDialogView::Create("能力値", {this, [this] { openLimitUpDialog = true; }});
  if (!window) return;
  window->Set(*up);
  window->OpenWindow();
}

void Scene::Wait1_Init() {
  deleteSkipAction();
  // Comes before the button is unlocked and given listeners, so none of them reach the idols'
  // page.
  if (resChapterEnd->clear_rank == 0) return mode_.set(State::Entry3);  // that page wasn't shown
  view_->buttonNext()->setInteractable(true);
  // These listeners stay after the step has ended. Entry2_Init clears them, or Entry3_Init when
  // the producer's page is left out.
  view_->buttonNext()->onClick().add({this, [this] { NextMode(); }});
  view_->buttonDetail()->onClick().add({this, [this] {
                                          Sound::PlayOk();
                                          auto& end = *resChapterEnd;
                                          auto window = DeckSelect::Menu::CapterInfo::View::Create(
                                              AdvConditionInfo::Convert(end.mission_info, end.chapter_id),
                                              end.mgm_border, {}, end.chapter_id);
                                          if (window) window->SetWonRank(end.clear_rank, end.mgm_border);
                                        }});
}

void Scene::Out1_Init() {
  view_->SetAnimTrigger("rank_chapter_out_trigger");
  // Both levels must be there, because the producer's steps dereference them without asking again.
  bool hasProducer = resChapterEnd->user && resChapterEnd->user->user;
  mode_.set(hasProducer && !isBrief() ? State::Entry2 : State::Entry3);
}

// ---------------------------------------------------------------- the producer

void Scene::Entry2_Init() {
  resetEntries();
  view_->playerLevelEpisodeView()->SetExp(resChapterEnd->user);
  view_->playerLevelEpisodeView()->SetEpisodePoint(resChapterEnd->episode_point,
                                                   resChapterEnd->episode_boost);
  // Listeners are added, not replaced. If the one from Wait1 stayed, a single press in Wait2 would
  // call NextMode twice.
  view_->buttonNext()->onClick().clear();
  view_->buttonDetail()->onClick().clear();
  view_->SetAnimTrigger("level_episode_entry_trigger", next());
  // The entry's own callback leads to NextMode too, so it is dropped before the tap moves on
  // itself. onSkip tells ExpUp to show the final values instead of counting.
  setSkipAction({this, [this] {
                   view_->CleanAnimAction();
                   view_->SetAnimTrigger("level_episode_skip");
                   onSkip = true;
                   NextMode();
                 }});
}

void Scene::ExpUp_Init() {
  deleteSkipAction();
  auto& panel = view_->playerLevelEpisodeView();
  onSkip ? panel->SkipExpAnime(next()) : panel->StartExpAnime(next());
}

// Up to two windows follow each other. Rising from 98 to 99 with a maximum of 99 shows the new
// rank and then, when that closes, the one for the maximum. Rising from 4 to 5 shows just the
// first.
void Scene::RankUp_Init() {
  constexpr const char* kTitle = "プロデューサーランク";
  auto& up = *resChapterEnd->user;
  if (up.old_lv >= up.user->lv) return NextMode();
  auto atTop = [this] {
    auto& now = *resChapterEnd->user->user;
    if (now.lv < now.max_lv) return NextMode();
    auto window = RankUpDialogView::Create(kTitle, next());
    if (!window) return;
    window->SetProducerRankMax();
    window->OpenWindow();
    Sound::Play(SE::SE_00_0041);
  };
  auto window = RankUpDialogView::Create(kTitle, {this, atTop});
  if (!window) return;
  window->Set(up, resChapterEnd->ap_up);
  window->OpenWindow();
  Sound::Play(SE::SE_00_0041);
}

void Scene::PhotoLimitUp_Init() {
  auto& up = *resChapterEnd->user;
  // Compares the number of photos before and after; an equal or smaller one has nothing to
  // announce.
  if (up.old_deck_card >= up.user->deck_card) return NextMode();
  auto window = RankUpDialogView::Create("メンバープロデュース", next());
  if (!window) return;
  window->SetCommonText("上限UP！", "ランクアップにより編成できるフォトの数が増えました。");
  window->OpenWindow();
  Sound::Play(SE::SE_00_0041);
}

void Scene::PhotoStory_Init() {
  UI::LoveMax2::View::Cards cards;
  // Without story points the list stays empty and the window is left out. Otherwise a photo needs
  // an entry with a card, known data for it and at least one story rank.
  if (resChapterEnd->episode_point != 0)
    for (auto& entry : resChapterEnd->card_list) {
      auto photo = entry && entry->card ? CardData::getByBaseId(entry->card->base_id) : nullptr;
      if (photo && photo->episode_max_rank() != 0) cards.push_back(entry);
    }
  if (cards.empty()) return NextMode();
  UI::LoveMax2::View::Create(resChapterEnd->episode_point, cards, next());
}

void Scene::Wait2_Init() {
  deleteSkipAction();
  view_->buttonNext()->setInteractable(true);
  view_->buttonNext()->onClick().add(next());
}

// Clears the listener that Wait2_Init added, so the button arrives at the idols' page without one.
void Scene::Wait2_Term() {
  view_->buttonNext()->setInteractable(false);
  view_->buttonNext()->onClick().clear();
  Sound::PlayOk();
}

void Scene::Out2_Init() {
  // The next page doesn't wait for this one to leave; NextMode follows in the same call.
  view_->SetAnimTrigger("level_episode_out_trigger");
  NextMode();
}

// ---------------------------------------------------------------- the idols

void Scene::Entry3_Init() {
  resetEntries();
  view_->buttonNext()->setInteractable(false);
  view_->buttonNext()->onClick().clear();
  std::vector<int> idols;
  for (auto& up : resChapterEnd->chara_up)
    if (up) idols.push_back(up->id);
  auto& panel = *view_->parameterSkillView();
  panel.Init(idols, resChapterEnd->mvp);
  // SetParameter gets the list with its null entries, while Init gets the ids without them.
  panel.SetParameter(resChapterEnd->chara_up);
  panel.SetSkill(reward().chara_skill);
  panel.setClearRank(resChapterEnd->clear_rank);
  panel.setArrows();
  view_->SetAnimTrigger("acquisition_parameter_entry_trigger", {this, [this] { enterIdols(); }});
  setSkipAction({this, [this] {
                   if (view_->buttonNext()->interactable()) return;
                   view_->CleanAnimAction();
                   view_->SetAnimTrigger("acquisition_parameter_skip");
                   view_->parameterSkillView()->SkipParamUpAnime();
                   // Unlocked before moving on, so that enterIdols, should it still run, sees that
                   // the page was skipped and doesn't move on a second time.
                   view_->buttonNext()->setInteractable(true);
                   NextMode();
                 }});
}

// Starts the count and moves on without waiting for it. The callback unlocks NEXT and takes the
// skip action away.
void Scene::enterIdols() {
  if (view_->buttonNext()->interactable()) return;
  view_->parameterSkillView()->StartParamUpAnime({this, [this] {
                                                    view_->buttonNext()->setInteractable(true);
                                                    deleteSkipAction();
                                                  }});
  NextMode();
}

void Scene::Parameter_Init() {
  // Passes over the windows for skills and idol ranks too.
  if (isBrief()) return mode_.set(State::Wait3);
  view_->parameterSkillView()->OpenParamMaxWindow(next());
}

void Scene::Wait3_Init() {
  auto& button = view_->buttonNext();
  // The order matters: outside the tutorial no guide is created at all. If none can be created,
  // the button works without one.
  if (Tutorial::Manager::IsTutorial() && Guide::Create(Def::STEP_ADV_CHAPTER_RESULT)) {
    tutorial_active = true;
    hearGuideSleep();
    Guide::SetOnClickButton("button1", button);
    Guide::SetTargetTransform("arrow1", &button->node());
    Guide::Start();
  }
  button->onClick().add({this, [this] {
                           tutorial_active = false;
                           NextMode();
                           Sound::PlayOk();
                         }});
}

// Any callback still tied to an animation is dropped first, so it can't change the step while the
// page leaves.
void Scene::Out3_Init() {
  view_->CleanAnimAction();
  view_->SetAnimTrigger("acquisition_parameter_out_trigger");
  view_->SetAnimTrigger("idol_out");
}

}  // namespace Vexa::Scenes::Training::ChapterResult
