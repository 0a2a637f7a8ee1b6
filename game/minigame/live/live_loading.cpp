/*
 * Fetches the show's effects and appeal data, builds the song bar, the idols and the stage, then
 * asks the server to let the song begin. MG00Main::update drives it: DownLoadData starts loads
 * whose results arrive by callback, DataLoad builds the rest, and IsLoading is polled until
 * DataLoadEnd can take over. The stage comes in two steps, prefab and then timeline, with a
 * fallback for both. Without song timings or a timeline, failLoading parks the modes and leads to
 * a reboot. mLinkSkillBase is filled first because later steps read it directly.
 */
#include "game/common/camera_registry.h"
#include "game/common/common_load.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/minigame/common/auto_banner.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/skills/rating_effect.h"
#include "game/minigame/live/live_main.h"
#include "game/minigame/live/live_scene.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/templates/templates.h"

// What a live show needs before it can begin.
namespace Vexa::Scenes::MiniGame::MG00 {

using Object = platform::Node;
using LinkSkillBase = HttpRequest::Chara::SvLinkSkillBase;

namespace {

constexpr const char* kTimelines =
    "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Minigame/MG00/MG00Timeline/";
// Rarity 1 makes DownLoadData fetch the cut-in named by prehab. Rarity 2 makes takeTimeline hand
// that name to the stage instead.
constexpr int kAppealOfTwo = 1, kAppealWithTimeline = 2;  // rarities

}  // namespace

// ---------------------------------------------------------------- nobody waits for these

void MG00Main::DownLoadData() {
  auto& play = MGContext::data();
  auto& appeal = play.GetUseSpAppeal();
  LinkSkillNo = appeal ? appeal->id : 0;
  if (LinkSkillNo > 0) mLinkSkillBase = Context::data().basedata()->GetLinkSkillBase(LinkSkillNo);
  // An empty record stands in for no appeal and for an id without data, so the rarity checks here
  // and in takeTimeline can dereference it.
  if (!mLinkSkillBase) mLinkSkillBase = std::make_shared<LinkSkillBase>();

  MG00CharCutIn::PreLoad();
  Common::ScoreEffect::LoadData();
  MGAppealChance::PreLoad();
  Common::SPAppealCutIn::PreLoad(play.GetCharIdList());
  MGCommonLoad<Object>("Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ml_sa_confetti_00.prefab",
                       {}, {this, [this](const Node& effect) { mSAEffect = effect; }});
  if (mLinkSkillBase->rarity == kAppealOfTwo)
    MGCommonLoad<Object>(
        "Assets/DownloadAssets/AssetBundle/Prefabs/UI/MG00/" + mLinkSkillBase->prehab + ".prefab", {},
        {this, [this](const Node& cutIn) { cutInPrefab_ = cutIn; }});
}

void MG00Main::DownLoadEnd() { Util::Cam::Manager::EnableClearCamera(false); }

// ---------------------------------------------------------------- the song and who sings it

void MG00Main::DataLoad() {
  auto& play = MGContext::data();
  play.LiveDeepResultData = {};
  // Tested before anything is created: back() below needs at least one timing, and the last one
  // becomes the end of the bar.
  if (!mBaseData || mBaseData->timing_sec_list.empty()) return failLoading();
  mSeqenceBar = platform::Templates::create("Prefabs/Scenes/MiniGame/MG00/UI/SequenceBar", mSeqenceBarNull)
                    ->component<SeqenceBar>();
  mSeqenceBar->SetEndFream(static_cast<float>(mBaseData->timing_sec_list.back()));
  // The maximum is the song's, however many sing it.
  if (mBaseData->chara_max > 0) mPassionMax = mPassionMaxAll / static_cast<float>(mBaseData->chara_max);

  mRenderTexCharcter->SetCharacterData(play.SDCharaData().SDCharaDataAry, "Reaction.controller");
  // Hands the mPassionMax set above to the idols: 100 in mPassionMaxAll with a chara_max of 5
  // gives 20. It has to come before loadStage, because takeTimeline walks the idols added here.
  loadIdols();
  mScore->SetBorder(mBaseData->border_c, mBaseData->border_b, mBaseData->border_a, mBaseData->border_s);
  Common::MGResultEffect::Initialize();
  loadStage();
  AutoUI = platform::Templates::create("Prefabs/UI/MG/ui_auto_play_display_MG", rootAutoUI)
               ->component<Common::MGAutoPlay>();
}

void MG00Main::loadIdols() {
  auto& play = MGContext::data();
  auto& song = *mBaseData;
  struct Cast {
    int id, param;
    const std::string& name;
  };
  const Cast casts[] = {{song.cast1_id, song.cast_param1, song.cast1},
                        {song.cast2_id, song.cast_param2, song.cast2},
                        {song.cast3_id, song.cast_param3, song.cast3},
                        {song.cast4_id, song.cast_param4, song.cast4},
                        {song.cast5_id, song.cast_param5, song.cast5}};
  // Counts the idols taken, not the ids read, so an id below 1 leaves no gap: ids 12, 0 and 30 get
  // places 0 and 1.
  int place = 0;
  for (int id : play.GetCharIdList()) {
    auto* used = id > 0 ? play.GetMGUseCharData(place) : nullptr;
    if (!used) continue;
    // From the sixth idol on, the fifth entry is used again: place 5 gives index 4.
    const Cast& cast = casts[std::min<std::size_t>(place, std::size(casts) - 1)];
    auto idol = std::make_shared<MG00CharaData>();
    idol->SetCharacter(play.SDCharaData()[place], &mMGCharaManager->node());
    // Initialize gets the id less one, while mCharaId keeps the id itself: 12 gives 11 here and 12
    // there.
    idol->mMGCharcterParam->Initialize(id - 1, place, cast.id, used->GetGameUseScore(), cast.param, cast.name,
                                       used->setSkillList, 0, mPassionMax);
    idol->mCharaId = id;
    idol->mBaseData = Context::data().basedata()->GetCharaBase(id);
    mMGCharaManager->AddCharData(idol);
    ++place;
  }
}

// ---------------------------------------------------------------- the stage

void MG00Main::loadStage() {
  // Captured by value further down, since the loader's callbacks may run after this function has
  // returned.
  auto make = [this](const Node& prefab) { startRoutine(loadTimeline(prefab)); };
  // A song without a stage of its own is sung on the plain one.
  auto plain = [make] { make(platform::Templates::get("Prefabs/Scenes/MiniGame/MG00/PlainStage")); };
  MGCommonLoad<Object>(kTimelines + mBaseData->timeline + ".prefab", {}, {this, make}, {this, plain});
}

// The prefab is taken by value so that the coroutine holds its own reference; one to the caller's
// variable could dangle once the routine has yielded.
platform::Routine MG00Main::loadTimeline(Node prefab) {
  co_yield platform::Wait{};
  auto stage = Object::copy(prefab, mTimelineObj);
  mTimelineManagerMG00 = stage->component<TimelineManagerMG00>();
  // Added before the timeline is requested, because takeTimeline looks the director up on this
  // node.
  stage->add<platform::Director>();
  auto take = [this](const Node& timeline) { takeTimeline(timeline); };
  auto builtIn = [this, take] {
    // Second source, used when the playable can't be loaded: a timeline named "Song_01" is looked
    // for as "shows/song_01". If that is missing too, loading fails.
    std::string show = "shows/" + platform::lowerCase(mBaseData->timeline);
    platform::Templates::exists(show) ? take(platform::Templates::get(show)) : failLoading();
  };
  platform::Callback<> missing(this, builtIn);
  MGCommonLoad<Object>(kTimelines + mBaseData->timeline + "_p.playable", {}, {this, take}, missing);
}

void MG00Main::takeTimeline(const Node& timeline) {
  auto& stage = *mTimelineManagerMG00;
  stage.component<platform::Director>()->setTimeline(timeline);
  using Set = void (TimelineManagerMG00::*)(const Node&, const std::string&);
  constexpr std::array<Set, 5> kSlots{&TimelineManagerMG00::SetA, &TimelineManagerMG00::SetB,
                                      &TimelineManagerMG00::SetC, &TimelineManagerMG00::SetD,
                                      &TimelineManagerMG00::SetE};
  // Idols fill the slots in the order they were added. With six idols the loop ends after five; an
  // idol without mCharaManager leaves its slot unset, and the others keep theirs.
  for (int i = 0; i < std::min<int>(mMGCharaManager->Count(), kSlots.size()); ++i) {
    auto idol = mMGCharaManager->Item(i);
    Set set = kSlots[i];  // in one expression g++ 12 reads a wrong index
    if (idol->mCharaManager)
      (stage.*set)(idol->mCharaManager->mBase, idol->mBaseData ? idol->mBaseData->alias : std::string());
  }
  // A stage record that isn't found is no failure: the stage then gets an empty name.
  auto place = Context::data().basedata()->GetMinigameStageBase(mBaseData->attr_id);
  stage.DataLoad(mBaseData->timeline, place ? place->prehab : std::string(),
                 mLinkSkillBase->rarity == kAppealWithTimeline ? mLinkSkillBase->prehab : std::string(),
                 mBaseData->program_id, mBaseData->psy);
}

void MG00Main::failLoading() {
  // update has no case for this mode, so IsLoading is no longer polled and the game stays put
  // until closing the dialog reboots it.
  mMode = Mode::DataInit;  // rests
  Dialog::Open({.msg = "ライブのデータを読み込めませんでした。\nタイトル画面に戻ります。",
                .size = Dialog::Size::S,
                .closed = platform::Callback<int>::always([](int) { dataHooks().reboot(); }),
                .buttons = Dialog::Button::OK()});
}

bool MG00Main::IsLoading() const {
  // The pointer is tested first because loadTimeline sets it some time after LoadWait has begun.
  return mTimelineManagerMG00 && mMGCharaManager->IsLoadEnd && mTimelineManagerMG00->IsLoadEnd();
}

// ---------------------------------------------------------------- all is there

void MG00Main::SetControls() {
  mMGSkillManager->Initializ(this, mMGCharaManager);
  mMG00Action->IconInitializ(
      mMGCharaManager, [this](int chara, const Common::MGItemData& item) { return UseItem(chara, item); },
      {this, [this](int part) { TimeUp(part); }}, mPassionMax);
  // Idols and icons are paired by index, so both managers have to keep the same order.
  for (int i = 0; i < mMGCharaManager->Count(); ++i)
    mMGCharaManager->Item(i)->SetIconData(CharaIconManager->Item(i));
}

void MG00Main::DataLoadEnd() {
  SetControls();
  mMGFade->ModeChange(MGFade::Mode::Out);
  // Set before the server is asked: both answers change the mode, and setting it later could
  // overwrite theirs.
  mMode = Mode::Connect;
  auto begin = [this] {
    constexpr int kGuide = QRVFW::Server::TutorialFlagDef::FREE_ADV_CHAPTER_SP_MG_START;
    // The first run, where other guides of this kind wait, has its first stage here.
    bool isFirst = Tutorial::Manager::IsTutorial() || Tutorial::Manager::CheckTutorialStatus(kGuide) == 0;
    // Without a scene the guide is skipped. TutorialStart also falls back to the title when its
    // guide can't be created.
    if (!mScene || !isFirst)
      TitleShow();
    else
      TutorialStart();
  };
  auto refused = [this] {
    // Has to be set before leave(), which ends the scene; End_Proc then reads it to tell LeaveGame
    // how the show ended.
    if (mScene) mScene->isRefused = true;
    leave();
  };
  MGContext::data().ConnectionServerToGameStart({this, begin}, {this, refused});
  DataInit();
}

}  // namespace Vexa::Scenes::MiniGame::MG00
