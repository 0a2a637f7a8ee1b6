/*
 * Prepares the result screen up to the point where its steps can begin. OnInitialize() sets up the
 * cameras, title and buttons and starts the background; when that has faded in, the scores are
 * sent to the server. An accepted reply goes through take() to SetUp(), in a chapter only after a
 * second request that ends the day, while a refused one opens a window that leads out. SetUp()
 * builds its parts from resResult and the play's shared data in MGContext, and destroy() gives the
 * idols back before the stage goes.
 */
#include "game/minigame/result/mg_result.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/api/play/event_end.h"
#include "game/chara/animator_param.h"
#include "game/chara/cat_eye_controller.h"
#include "game/chara/sd_character.h"
#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/handover.h"
#include "game/data/prize_data.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/parts/deck_widgets.h"
#include "game/minigame/result/rewards.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/training/auto_overlay.h"
#include "game/ui/window/text_window.h"
#include "platform/core/clock.h"
#include "platform/ui/canvas.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::MGResult)
KNOWN(Vexa::Scenes::MiniGame::MGResult::ResultStage)

// What happens before the first step: the play is reported, and the screen filled with what came of it.
namespace Vexa::Scenes::MiniGame::MGResult {

using platform::Callback;
using platform::Ref;
using platform::Texture;
using platform::Vec3;
using QRVFW::uGUI::Manager;
using Day = Training::Event::HandOver;
using HeadTitle = Vexa::Common::UI::HeadTitle::Manager;
using Overlay = Training::Calendar::AutoPlayOverlay;
using Sounds = Util::Sound::Player;
namespace Later = Vexa::Common::SetAnimationContollerParam;

namespace {

// A template of the result's own folder.
template <class T>
Ref<T> makePart(const char* name, const Ref<platform::Node>& parent) {
  // A string is needed to append to the constant: ButtonBase becomes
  // Prefabs/Scenes/MiniGame/MGResult/UI/ButtonBase.
  std::string path = MGResult::commonPath;
  return Manager::Create<T>(path += name, {.root = parent});
}

}  // namespace

Ref<Vexa::Common::SDCharacter> MGResult::GetSDCharaManager(int stand) {
  return MGContext::data().SDCharaData()[stand];
}

void MGResult::OnInitialize(Callback<> captured) {
  auto& play = MGContext::data();
  // Only stored here. fadeIn() calls it once the background is opaque, and the caller's callback
  // then runs before the report is sent.
  mFadeFinishedAct = {this, [this, captured = std::move(captured)] {
                        captured();
                        SetResData();
                      }};
  GameId = play.GetGameId();
  GameType = play.GetGameType();
  isAdv = play.GetAdvFlg();
  film();
  // AUTO needs a chapter with auto play switched on. An event play counts only if it came
  // suddenly; any other event is left to the player.
  IsAuto = isAdv && Training::ADVAutoPlayManager::Instance().isAutoPlay && (!play.IsEvent || play.IsSuddenly);
  showTitle();
  if (IsAuto) Overlay::CreateAutoPlayOverlayUI({}, Overlay::DispType::_type01, true);  // lies on the title
  makeButtons();
  charaViewBase->view = this;
  charaViewBase->onEndAction = {this, [this] { isFinishedRun = true; }};
  // Comes last because the end of its fade sets off the report, which relies on the values read
  // above.
  loadBackground();
}

// Gives each camera a texture of its own and shows it in the image with the same index. It also
// creates stage_, which SDCharaSet() needs later to place the idols. If there are more cameras
// than images, or fewer, the surplus stays untouched.
void MGResult::film() {
  constexpr int kSize = 512, kSamples = 4;
  stage_ = platform::Node::copy(mStagePrefab);
  auto& cameras = stage_->component<ResultStage>()->charaCemeraAry;
  for (std::size_t i = 0; i < cameras.size() && i < charaImageAry.size(); ++i) {
    cameras[i]->setTarget(Texture::makeTarget(kSize, kSize, true, kSamples));
    charaImageAry[i]->setTexture(cameras[i]->target());
    charaImageAry[i]->setEnabled(true);
  }
}

void MGResult::showTitle() {
  constexpr float kWidth = 1302;
  std::string kind = Kind::of(GameType).name;
  // Outside a chapter, or without a calendar, the general title is used.
  bool hasDay = isAdv && Day::resChapHome && Day::resChapHome->calendar;
  HeadTitle::Create({.title = hasDay ? Day::resChapHome->calendar->name : "活動報告",
                     .info = isAdv ? kind : kind + "活動報告",
                     .help_id = -1,
                     .width = kWidth});
  HeadTitle::Start();
}

void MGResult::makeButtons() {
  // Keeps a second call from making another set of buttons.
  if (buttonBase) return;
  buttonBase = makePart<ButtonBase>("ButtonBase", rootButtonBase);
  buttonBase->SetUp(isAdv);
  buttonBase->SetButtonAction(eBtnType::Next, {this, [this] { next(); }});
  buttonBase->SetButtonAction(eBtnType::Detail, {this, [this] { openDetails(); }});
  buttonBase->SetActive(eBtnType::Detail, false);
  buttonBase->SetActive(eBtnType::Ranking, false);
}

// ---------------------------------------------------------------- the place

void MGResult::loadBackground() {
  // Starts invisible, so nothing shows before fadeIn() raises the alpha.
  mBackground->component<platform::CanvasGroup>()->setAlpha(0);
  auto game = Context::data().basedata()->GetMinigameBase(GameId);
  auto fade = [this] { startRoutine(fadeIn()); };
  auto show = [this, fade](const std::shared_ptr<Texture>& picture) {
    mBGImage->setTexture(picture);
    mBGImage->setEnabled(true);
    fade();
  };
  // Without a picture the plain stage will do: the play has to be reported.
  if (!game || game->bg_thumbnail.empty()) return fade();
  // A failed load also goes to the fade, so every way through here ends in fadeIn() and the report
  // is still sent.
  MGCommonLoad<Texture>(game->bg_thumbnail + ".png", {}, {this, show}, {this, fade});
}

platform::Routine MGResult::fadeIn() {
  constexpr float kRate = 1.25f;
  auto group = mBackground->component<platform::CanvasGroup>();
  // Unscaled time keeps the fade running whatever the time scale is. At 1.25 per second it takes
  // about 0.8 seconds. The last step may overshoot, say from 0.99 to 1.01, so the value set is
  // capped at 1.
  for (float alpha = 0; alpha < 1;) {
    co_yield platform::Wait{};
    alpha += platform::Clock::unscaledDelta() * kRate;
    group->setAlpha(std::min(alpha, 1.f));
  }
  state = State::Initialize;
  // The member is emptied before the call, so the action cannot run a second time from here.
  std::exchange(mFadeFinishedAct, {})();
}

// ---------------------------------------------------------------- the report

void MGResult::SetResData() {
  using Request = HttpRequest::Minigame::MinigameResultRequest;
  auto& play = MGContext::data();
  characterNum = play.CharacterNum();
  spScore = play.resultScoreData.spAppealScore;
  charaIdList = play.GetCharIdList();
  auto& scores = play.resultScoreData.charScore;
  // Places without a score are filled with 0, so the report has at least one score for each idol.
  // This is a reference, so the play's own list grows too.
  if (static_cast<int>(scores.size()) < characterNum) scores.resize(characterNum);
  // No reply, a code other than 0 and a reply without a result are all treated as refusal. Nothing
  // from such a reply is stored.
  auto answered = [this](const Reply& reply, int, const std::string&) {
    if (!reply || reply->res_code != 0 || !reply->result) return refused();
    isAdv ? endDay(reply) : take(reply);
  };
  Connection::Http::Request(
      Request::Create(GameId, platform::Array<int>(scores.begin(), scores.end()),
                      platform::Array<int>(charaIdList.begin(), charaIdList.end()), int{isAdv}, spScore),
      {this, answered});
}

// In a chapter the day ends with the play. What it brings is shown when the story goes on.
void MGResult::endDay(const Reply& result) {
  using Ended = std::shared_ptr<HttpRequest::Adv::ChapterEventEndResponse>;
  // The accepted result is held by the callback until the day has ended. The answer to this second
  // request is put in eventEndResponse, and only then does take() go on with the first.
  Connection::Http::Request(HttpRequest::Adv::ChapterEventEndRequest::Create(),
                            {this,
                             [this, result](const Ended& reply, int, const std::string&) {
                               Day::eventEndResponse = reply;
                               take(result);
                             }},
                            false);
}

// The server keeps the day open, so it can be played again.
void MGResult::refused() {
  // Runs when the window is closed. In a chapter the way back to the calendar is handed over
  // before mExitAction, because the scene answers that action with OnEndResultAct().
  auto leave = [this](int) {
    if (isAdv)
      MGContext::data().SetAdvFlg(
          true, Callback<>::always([] { QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.Calendar"); }),
          false);
    state = State::End;
    Overlay::DestroyAutoPlayOverlayUI();
    mExitAction();
  };
  auto window = Vexa::Common::UI::TextWindow::View::Create(
      "お知らせ",
      std::string("活動の結果を受け付けられませんでした。\n") +
          (isAdv ? "カレンダーに戻ります。" : "活動選択に戻ります。"),
      {this, leave});
  window->SetButtonDelegate(0, {}, true);
}

void MGResult::take(const Reply& result) {
  // Has to be kept before SetUp(), since the methods called there read resResult rather than a
  // parameter.
  resResult = result;
  // In a chapter the item list is not applied here.
  if (!isAdv) ItemData::update(result->item_list);
  if (result->prize && result->prize->prize_list) {
    PrizeData::add(result->prize->prize_list);
    if (result->prize->prize_list->cp)
      Vexa::Common::UI::Header::Manager::SetHeadStatusCP(result->prize->prize_list->cp);
  }
  SetUp();
}

// ---------------------------------------------------------------- what came of it

void MGResult::SetUp() {
  constexpr int kRankS = 5;
  mSuccessMotion = makePart<SuccessMotion>("ui_MGResult_start", uiBase);
  if (mSuccessMotion) {
    mSuccessMotion->node()
        .find("anim_root/title1/txt")
        ->component<platform::Text>()
        ->setText(Kind::of(GameType).sign);
    mSuccessMotion->node().setActive(false);
  }
  // Ranks up to 4 get the first track, 5 and above the second.
  Sounds::PlayBGM(resResult->result->rank < kRankS ? Util::Sound::BGM_ID::bgm_02_0041
                                                   : Util::Sound::BGM_ID::bgm_02_0040);
  // Must come before InitTopUIBase(), which passes the mMVPVoiceChara chosen here to the score
  // board.
  readIdols();
  InitTopUIBase();
  SDCharaSet();
  charScoreBase->node().setActive(false);
  // Set last, when the parts above have been made and filled.
  isSetUpCompletion = true;
}

// Splits the reply into parallel lists with one entry for each place, and picks whose voice is
// heard among the best.
void MGResult::readIdols() {
  auto& results = resResult->chara_result;
  if (results.empty()) platform::Log::info("characterNum " + std::to_string(characterNum));
  std::vector<int> best;
  for (int stand = 0; stand < characterNum; ++stand) {
    // A reply with fewer idols gives null here. Their flags are then false, and the place number
    // stands in for score and points, so place 2 gets 2.
    auto one = stand < static_cast<int>(results.size()) ? results[stand] : nullptr;
    isNewList.push_back(one && one->is_new);
    isMvpList.push_back(one && one->is_mvp);
    // Marked new only if the points rose: 120 to 150 counts, 150 to 150 does not.
    isNewIdolPointList.push_back(one && one->old_point < one->point);
    menbersScoreList.push_back(one ? one->score : stand);
    idolPointList.push_back(one ? one->point : stand);
    // Stands after the pushes, so that the lists keep an entry even for a skipped place.
    if (!one || !one->is_mvp || charaIdList[stand] < 1) continue;
    best.push_back(charaIdList[stand]);
    // With several best idols, the one furthest along the stage ends up last. at() throws if there
    // is no image for the place.
    charaImageAry.at(stand)->node().parent()->setAsLast();  // nobody hides her
  }
  // Picks one at random when several share the honour, and relies on the range leaving out its
  // upper bound. With nobody best the id stays 0.
  if (!best.empty()) mMVPVoiceChara = best[platform::Random::range(0, static_cast<int>(best.size()))];
}

void MGResult::InitTopUIBase() {
  if (!topUIBase) return;
  auto& result = *resResult->result;
  auto& play = MGContext::data();
  gameScoreBase = makePart<GameScoreBase>("GameScoreBase", &animTotal->node());
  // The first value is the score without the link skill: 12000 with 2000 from the skill gives
  // 10000. The full new score follows as the fourth.
  gameScoreBase->OnInitialize(static_cast<int>(result.new_score - result.link_skill_score), spScore,
                              static_cast<int>(result.old_high_score), static_cast<int>(result.new_score),
                              result.rank, isAdv, mMVPVoiceChara);
  gameScoreBase->node().setActive(false);

  itemBase = makePart<ItemBase>("ItemBase", &animTotal->node());
  if (auto& prize = resResult->prize) {
    itemBase->SetCrearPrize(prize->clear_prize);
    itemBase->SetNormalIcon(prize->drop_prize, play.UseSp);
    itemBase->SetRankIcon(prize->rank_prize);
    itemBase->SetRank(result.rank);
  }
  itemBase->node().setActive(false);

  mInfoObj = Manager::Create<MGDeck::RepertoireInfo>(
      "Prefabs/Scenes/MiniGame/MGDeck/UI/MiddleUI/ui_minigame_info_item", {.root = rootRepertoireInfo});
  // Nothing may follow this for other parts, as the method ends here when the info could not be
  // made.
  if (!mInfoObj) return;
  mInfoObj->SetGameId(GameId, play.IsEvent, play.EventRarity);
  mInfoObj->node().setActive(false);
}

// Moves the idols from the play onto the result stage, each to the place with her index. Entries
// without an idol are skipped, and their places stay empty.
void MGResult::SDCharaSet() {
  constexpr int kRun = 7;
  auto& idols = MGContext::data().SDCharaData();
  auto& places = stage_->component<ResultStage>()->mCharaBaseAry;
  idols.ActiveAll();
  for (std::size_t i = 0; i < idols.SDCharaDataAry.size() && i < places.size(); ++i) {
    auto idol = idols.SDCharaDataAry[i];
    if (!idol) continue;
    std::string number = std::to_string(idol->mCharId);
    // File names use at least two digits: id 7 becomes 07, while 12 stays as it is.
    if (number.size() < 2) number = "0" + number;
    idol->LoadController(ControllerFileName + number + ".overridecontroller",
                         {this, [](const Ref<Vexa::Common::SDCharacter>& ready) {
                            // Set in the callback, so that the parameter goes to the animator
                            // after its controller has been loaded.
                            Later::SetIntegerX(ready->mAnimator, "result", kRun);
                          }});
    idol->node().setParent(places[i], false);
    idol->node().setLocalPosition(Vec3(0));
    // This is the identity rotation, with w first.
    idol->node().setLocalRotation({1, 0, 0, 0});
    for (auto& part : {idol->mBase, idol->mMeshList.m_Scale}) {  // a show has moved them
      if (!part) continue;
      part->setLocalPosition(Vec3(0));
      part->setLocalRotation({1, 0, 0, 0});
    }
    // Lets the figures move by unscaled time, as the background fade does.
    if (idol->mAnimator) idol->mAnimator->unscaled = true;
  }
  CatEyeController::ResetAmbientColor();
}

void MGResult::destroy() {
  HeadTitle::Dispose();
  if (mSuccessMotion) mSuccessMotion->node().remove();
  // Without a stage OnInitialize() never got as far as film(), so no idol can stand on it.
  if (!stage_) return;
  // Whoever still stands there is needed elsewhere.
  auto& idols = MGContext::data().SDCharaData();
  // The idols became children of the stage in SDCharaSet() and would be removed along with it. One
  // found below it is enough to call the reset, and it must happen before the stage is removed.
  for (auto& idol : idols.SDCharaDataAry)
    if (idol && idol->node().isBelow(*stage_)) {
      idols.ResetPearent();
      break;
    }
  stage_->remove();
}

}  // namespace Vexa::Scenes::MiniGame::MGResult
