/*
 * Takes a song part from its start to its score. ItemSequenceStart appends a record and sets the
 * mode to Start, and the next GamaProc call lets the idols ask. After that UseItem judges a given
 * item, or TimeUp handles a part in which none was given; both scoring paths meet in ProcAddScore,
 * from UseItem through a chain of waits. ItemSequenceStart advances supportCnt, mParamTypeList and
 * supportActionList together, so a part number is an index into both lists. Delayed steps carry
 * that number with them, because a later part may have begun when they run.
 */
#include "game/api/records/player_master.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/live/live_main.h"
#include "game/minigame/live/request_lines.h"
#include "platform/core/clock.h"
#include "platform/values/random.h"

// The parts of a song: idols ask for something, one of them gets it, and the whole unit scores.
namespace Vexa::Scenes::MiniGame::MG00 {

using Common::CharReactionType;
using Common::MGCharcterParam;
using Common::MGSkillManager;
using platform::Random;
using platform::Wait;
using Cue = Vexa::Sound::SE_MINIGAME;
using Sounds = Util::Sound::Player;
using Trigger = MGSkillManager::TriggerType;

namespace {

constexpr int kItems = 3, kNoWish = 3;  // what an idol asks for; the last line asks for nothing
// How likely she asks, when the part suits her and when it doesn't.
constexpr std::array<float, 2> sProposingTbl{0.6f, 0.3f};
// By how well the item fits; a skill may also promise the last.
constexpr std::array<CharReactionType, 4> sReactionTbl{CharReactionType::Excellent, CharReactionType::Good,
                                                       CharReactionType::OK, CharReactionType::Bad};
// Indexed with the same judgement as sReactionTbl, so both tables must keep the same order and
// length.
constexpr std::array<Cue, 4> ActionResultSETbl{Cue::SE_20_0067, Cue::SE_20_0068, Cue::SE_20_0069,
                                               Cue::SE_20_0070};
// These numbers double as wishes: UseItem compares an item's mIconNo with the line the idol asked
// with. kSpotlight has no case of its own in UseItem and is handled by the default branch.
enum Item { kSpotlight, kBalloons, kLightSticks };

// Types outside 0 to 2 fall to the nearest end, so a type of 5 uses the third trigger.
Trigger triggerOf(Common::MGGameMain::ParamType type, std::array<Trigger, 3> triggers) {
  return triggers[std::clamp<int>(type, 0, 2)];
}

}  // namespace

void MG00Main::wait(float seconds, platform::Callback<> act) {
  startRoutine(MiniGameDataManager::GameWaitSeconds(seconds, std::move(act)));
}

bool MG00Main::isAutoOn() const {
  return MenuButton && MenuButton->IsOn(Common::MGMenuButton::eButtonType::Auto);
}

bool MG00Main::hasBoost(int effectType) {
  return std::ranges::any_of(MGContext::data().UseItemList,
                             [=](auto& item) { return item && item->effect_type == effectType; });
}

// Gives null for a part that has no record, such as -1. Look the record up again instead of
// keeping the pointer, since ItemSequenceStart appends to this list and an append can move its
// elements.
MG00Main::Record* MG00Main::record(int part) {
  auto& records = MGContext::data().LiveDeepResultData.supportActionList;
  return part >= 0 && part < static_cast<int>(records.size()) ? &records[part] : nullptr;
}

// ---------------------------------------------------------------- a part begins

void MG00Main::ItemSequenceStart(int paramId) {
  IsItemUse = false;
  auto& action = MGContext::data().LiveDeepResultData.supportActionList.emplace_back();
  // The record takes the count before it rises, so from here on supportCnt - 1 is the current
  // part. With a count of 4 the record gets No 4 and the count becomes 5.
  action.No = supportCnt++;
  action.paramId = paramId;
  mParamTypeList.push_back(GetIDtoParamType(paramId));
  mGameProcMode = GameProcMode::Start;
  Sounds::Play(Cue::SE_20_0100);
}

MG00Main::GameOutMode MG00Main::GamaProc() {
  if (mTimelineManagerMG00->IsEnd() && !IsEnd) ModeChangeEnd(false);
  if (IsEnd) {
    // An appeal that is still owed is scored before Clear is reported; a retired game skips it.
    if (isAppealDue_ && !mRetireFlag) scoreAppeal(false);
    return mRetireFlag ? GameOutMode::Retire : GameOutMode::Clear;
  }
  switch (mGameProcMode) {
    case GameProcMode::Start: startPart(); break;
    case GameProcMode::LinkSkill:
      // Both conditions must hold before the mode falls back to Non: the timeline has finished the
      // link skill, and mSAData is empty.
      if (mTimelineManagerMG00->IsLinkSkillEnd() && !mSAData) mGameProcMode = GameProcMode::Non;
      break;
    case GameProcMode::LinkSkillFalse: mItemCheckCount += platform::Clock::delta(); break;
    default: break;
  }
  if (IsLinkSkill && mMGAppealChance->IsEnd()) handOver();
  return GameOutMode::Play;
}

// Leaves Start at once, so the next GamaProc call doesn't ask a second time for the same part.
void MG00Main::startPart() {
  mGameProcMode = GameProcMode::ItemCheck;
  mMGSkillManager->CheckAction(
      triggerOf(mParamTypeList.back(), {Trigger::PART_SINGER, Trigger::PART_PHYSICAL, Trigger::PART_APPEAL}));
  mItemCheckCount = 0;
  mSelectrCharaNo = -1;
  requestItems();
  CharaIconManager->mIsEnable = true;
  // ProcuseItem returns at once while this is empty, so the item of the part before can't be
  // played again.
  mSelectItem.reset();
}

// Draws for each idol whether she asks and for what. The answer is written to the request for the
// selection, to mSupportTextId for the record, and to her emotion for UseItem, so the three must
// agree.
void MG00Main::requestItems() {
  constexpr int kAllAsk = 101;
  int idols = mMGCharaManager->Count(), part = mSeqenceBar->GetSeqType();
  bool allAsk = hasBoost(kAllAsk), suitsSome = part == 1 || part == 2 || part == 5;
  MG00Action::Requests requests;
  // One entry for each idol, because UseItem reads this list by her place with at(). Idols who
  // don't ask keep kNoWish.
  mSupportTextId.assign(idols, kNoWish);
  auto ask = [&](int i, bool asks) {
    auto idol = (*mMGCharaManager)[i];
    int line = asks ? Random::range(0, kItems) : kNoWish;
    requests[i]->mIsActiv = asks;
    requests[i]->mStringID = mSupportTextId[i] = line;
    requests[i]->mText = GetSupportMessage(idol->mMGCharcterParam->mCharaNo, line);
    // The wish travels as an emotion number: 0 to 2 name an item, 3 means none. UseItem casts it
    // back, so a change of her emotion between the two would change what she is judged by.
    idol->mEmotionStatus = static_cast<EmotionStatus>(line);
  };
  bool nobody = true;
  for (int i = 0; i < idols; ++i) {
    requests.push_back(std::make_shared<MG00CharaData::ProposingData>());
    // Only parts 1, 2 and 5 suit particular idols. In part 1 an idol of type 1 asks with 0.6 and
    // one of type 2 with 0.3; in part 3 there is no mismatch and everyone has 0.6.
    bool mismatch = suitsSome && part != mMGCharaManager->Item(i)->mMGCharcterParam->mCharType;
    bool asks = sProposingTbl[mismatch] >= Random::value() || allAsk;
    ask(i, asks);
    nobody &= !asks;
  }
  // A part needs at least one wish. With three idols of whom one suits the part, nobody asks in
  // 0.4 * 0.7 * 0.7, about 20 % of the draws, and then one of them is picked and her request
  // overwritten. The count is tested because an empty unit has no one to pick.
  if (nobody && idols > 0) ask(Random::range(0, idols), true);
  mMG00Action->CharaSelectOn(requests, mItemCheckTime);
}

const std::string& MG00Main::GetSupportMessage(int charaNo, int line) {
  return Requests::line(charaNo, line);
}

float MG00Main::GetItemLimit() const { return mMG00Action->RestTime(); }

// ---------------------------------------------------------------- she gets something

std::pair<bool, CharReactionType> MG00Main::UseItem(int chara, const Common::MGItemData& item) {
  auto idol = (*mMGCharaManager)[chara];
  // The exchange tests and claims the part in one step. The first call with an idol present sees
  // false and leaves true behind, so later calls return Non until ItemSequenceStart clears the
  // flag. An empty place doesn't claim the part.
  if (std::exchange(IsItemUse, IsItemUse || idol) || !idol) return {false, CharReactionType::Non};
  mSelectrCharaNo = chara;
  mSelectItem = item;
  int wish = static_cast<int>(idol->mEmotionStatus);
  // An index into sReactionTbl: 2 if she asked for nothing, 0 for the item she asked for, 1 for
  // another. A wish of 2 and item 1 give 1, which is Good. Bad isn't reachable from here, only
  // through a promise.
  int judged = wish == kNoWish ? 2 : item.mIconNo == wish ? 0 : 1;
  auto& param = *idol->mMGCharcterParam;
  // This is the judgement before skills, set before CheckAction runs; the final reaction is passed
  // to ChengeCharReactionType further down.
  param.mCharReactionType = sReactionTbl[judged];
  mMGSkillManager->CheckAction(triggerOf(mParamTypeList.back(), {Trigger::SING_SUPPORT, Trigger::BODY_SUPPORT,
                                                                 Trigger::APPEAL_SUPPORT}),
                               mMGCharaManager->Item(chara));
  // Read only after CheckAction, so that a skill triggered there can still count. A value from 0
  // to 3 replaces the judgement in either direction: 0 makes Excellent of a wrong item, 3 makes
  // Bad of a right one. Values such as -1 or 4 leave it alone.
  int promised = param.IsEvaUp();
  bool isBetter = promised >= 0 && promised < static_cast<int>(sReactionTbl.size());
  if (isBetter) judged = promised;
  auto reaction = sReactionTbl[judged];

  int rarity = 1;
  for (auto& buff : param.GetBufList())
    if (buff->mSkillData && buff->mSkillData->mBaseData)
      rarity = std::max(rarity, buff->mSkillData->mBaseData->rarity);
  constexpr int kVariants = 3;
  // The highest rarity among her buffs picks the variant, starting from 1 so that the index can't
  // drop below 0. Rarity 1 gives index 0, and 3 or more gives 2.
  mTimelineManagerMG00->SetSupportItemIndex(std::min(rarity, kVariants) - 1);
  constexpr float kShines = 3;
  switch (item.mIconNo) {
    case kLightSticks: mTimelineManagerMG00->m_goPsyllium = true; break;
    case kBalloons: mTimelineManagerMG00->m_goBaloon = true; break;
    default:
      startRoutine(shineOn(chara, kShines));
      // She looks into the camera for as long as shineOn keeps her lit.
      if (auto camera = mTimelineManagerMG00->MainCamera(); camera && idol->mCharaManager)
        idol->mCharaManager->SetLockAt(&camera->node(), kShines);
  }
  Sounds::Play(ActionResultSETbl[judged]);

  // Kept as a number for the delayed steps, since supportCnt may have moved on when they score.
  int part = supportCnt - 1;
  if (auto* action = record(part)) {
    // The record counts characters from 1, mCharaNo from 0: the character numbered 1 is recorded
    // as 2.
    action->charId = param.mCharaNo + 1;
    action->msgId = mSupportTextId.at(chara);
    action->actionId = item.mIconID;
    action->reactionType = static_cast<int>(reaction);
  }
  mMGCharaManager->ChengeCharReactionType(chara, reaction);
  ProcuseItem(reaction, part);
  return {isBetter, reaction};
}

// Fetches its handles before the wait and tests them again afterwards, because the scene can
// change in between. What it switches on before the wait it has to switch back after it.
platform::Routine MG00Main::shineOn(int chara, float seconds) {
  auto stage = mTimelineManagerMG00;
  auto idol = mMGCharaManager->Item(chara)->mCharaManager;
  auto light = stage->DirLight();
  Node spot = stage->GetSpotLight(0);
  if (spot && idol) {
    spot->setActive(true);
    if (auto place = idol->mMeshList.m_Scale) spot->setParent(place, false);
    // Set after the change of parent, so that zero means the idol's own position.
    spot->setLocalPosition(platform::Vec3(0));
  }
  stage->ShowLaser(true);
  if (idol) {
    stage->SetAiming(idol->GetTargetNode());
    constexpr float kLit = 0.8f;  // more would bleach pale faces
    idol->SetSpotLight(kLit);
  }
  // By daylight, on a stage without lamps, the others would be black before a bright sky.
  const Node& around = stage->GetStage();
  Node lamps = around ? around->find("lamps") : nullptr;
  // Only a lamps node that exists and is switched off gives the brighter 0.6. Lit lamps, or a
  // stage where no such node is found, give 0.2.
  float dim = lamps && !lamps->active() ? 0.6f : 0.2f;
  if (light) light->setColor({dim, dim, dim, 1});
  co_yield Wait{.seconds = seconds};
  if (idol) idol->SetSpotLight(0);
  // Goes back to full white, not to a colour remembered from before. Like the idol and the spot it
  // has its own test, so it is restored even if the stage is gone.
  if (light) light->setColor({1, 1, 1, 1});
  if (spot) spot->setActive(false);
  if (!stage) co_return;
  stage->ShowLaser(false);
  stage->SetAiming({});
}

// A share of the maximum plus a fixed amount, both looked up by reaction: with a maximum of 100, a
// rate of 0.3 and a value of 5 the gain is 35. A reaction beyond a list's end counts as 0 there,
// and so does a negative one, which becomes a huge index.
float MG00Main::passionGain(CharReactionType reaction) const {
  auto index = static_cast<std::size_t>(reaction);
  auto at = [index](auto& list) { return index < list.size() ? static_cast<float>(list[index]) : 0; };
  return mPassionMax * at(mBaseData->passion_up_rate_list) + at(mBaseData->passion_up_value_list);
}

void MG00Main::ProcuseItem(CharReactionType reaction, int part) {
  if (!mSelectItem) return;
  mItemCheckCount = 0;
  if (auto icon = CharaIconManager->Item(mSelectrCharaNo)) icon->BtnReset();
  bool shows = reaction != CharReactionType::Bad;
  auto leave = [this] {
    if (mMG00CharCutIn) mMG00CharCutIn->node().remove();
    mMG00CharCutIn = nullptr;
  };
  auto score = [this, part, leave] {
    ProcAddScore(part);
    wait(0.75f, {this, leave});
  };
  auto speak = [this, shows, reaction, score] {
    if (shows) giveReaction(reaction);
    wait(3, {this, score});
  };
  auto come = [this, shows, reaction, speak] {
    if (auto idol = shows ? mMGCharaManager->Item(mSelectrCharaNo) : nullptr) {
      // Else the window would open on whoever was filmed before.
      mRenderTexCharcter->ShowChar(mSelectrCharaNo, reaction, idol->mMGCharcterParam->mCharaNo,
                                   "wait01_A_loop");
      mMG00CharCutIn =
          platform::Node::copy(mCutInPrefab, mUITypeA->node().parent())->component<MG00CharCutIn>();
      mMG00CharCutIn->SetTexture(mRenderTexCharcter->GetTexture());
    }
    // Stands outside the condition: without a window the chain must still go on, or the part would
    // not be scored.
    wait(0.35f, {this, speak});
  };
  wait(0.55f, {this, come});
}

void MG00Main::giveReaction(CharReactionType reaction) {
  auto idol = mMGCharaManager->Item(mSelectrCharaNo);
  if (!idol || !mMG00CharCutIn) return;
  float gain = passionGain(reaction);
  // Only the sign of this result is used, as a flag for the window. The amount passed on is the
  // plain gain.
  bool isBoosted = idol->mMGCharcterParam->AdditionValue(MGCharcterParam::PASSION, gain) > 0;
  mMG00CharCutIn->SetText(0, mSelectrCharaNo, gain, reaction, isBoosted);
}

void MG00Main::AddTension(int chara, float amount) {
  auto idol = mMGCharaManager->Item(chara);
  if (!idol) return;
  idol->AddPassion(amount);
  if (idol->mIconData) idol->mIconData->AddTention(" UP!");
  Sounds::Play(Cue::SE_20_0072);
}

// ---------------------------------------------------------------- nobody gets anything

void MG00Main::TimeUp(int part) {
  // A part with an item is already scored by the chain in ProcuseItem; going on would score it
  // again.
  if (IsItemUse) return;
  if (auto* action = record(supportCnt - 1)) action->reactionType = static_cast<int>(CharReactionType::Non);
  if (isAutoOn()) return autoPick();
  mMG00Action->CharaSelectOff();
  mGameProcMode = GameProcMode::Reaction;
  wait(mItemWaitTime, {this, [this, part] { ProcAddScore(part); }});
}

// Whoever has the least passion of those who ask.
void MG00Main::autoPick() {
  Common::MGCharaManager::Idol chosen;
  for (auto& idol : mMGCharaManager->mMGCharData) {
    auto live = MG00CharaManager::of(idol);
    if (!live || !live->mProposingData->mIsActiv) continue;
    // The comparison is strict, so among equals the earlier one stays. If the askers have 40, 20
    // and 20, the second is chosen.
    if (!chosen || idol->mMGCharcterParam->GetPassion() < chosen->mMGCharcterParam->GetPassion())
      chosen = idol;
  }
  if (!chosen) return;
  CharaIconManager->CharaSelect(chosen->mMGCharcterParam->mStandNo);
  CharaIconManager->mIsEnable = false;
  // The item is drawn without regard to her wish, so the automatic choice can miss it. startPart
  // enables the icons again for the next part.
  wait(0.2f, {this, [this] { mMG00Action->AutoItemSelect(Random::range(0, kItems)); }});
}

// ---------------------------------------------------------------- the unit scores

void MG00Main::ProcAddScore(int part) {
  CharaIconManager->AllCautionReset();
  auto rest = [this] {
    mMGCharaManager->EmotionReset3D();
    mMGCharaManager->CharReactionTypeReset();
    // The appeal may have begun meanwhile.
    if (mGameProcMode != GameProcMode::LinkSkill && mGameProcMode != GameProcMode::LinkSkillFalse)
      mGameProcMode = GameProcMode::Non;
  };
  // Only the clearing of faces and reactions waits; the score below is added without waiting for
  // it.
  wait(mItemWait, {this, rest});
  mItemCheckCount = 0;
  AddScore(part, 0, true);
  mMGSkillManager->CheckCount();
}

// Writes the unit's scores into the part's record, with one entry per idol in each list, so the
// same index means the same idol throughout. The lists are appended to, so a second call for a
// part would add a second set. A part without a record or type changes nothing.
void MG00Main::AddScore(int part, float, bool toIdols) {
  constexpr float kAbove = 100;
  constexpr std::size_t kFurther = 3;
  auto* action = record(part);
  if (!action || part >= static_cast<int>(mParamTypeList.size())) return;
  auto type = mParamTypeList[part];
  auto& used = MGContext::data().UseParamList;
  // The further picture comes from the fourth entry of UseParamList; with fewer entries it stays
  // empty.
  auto further = used.size() > kFurther ? GetParamIconImage(used[kFurther]) : Picture();
  auto score = _GetScore(mMGCharaManager->mMGCharData, type);
  Score::Balls balls;
  for (int i = 0; i < mMGCharaManager->Count(); ++i) {
    auto idol = mMGCharaManager->Item(i);
    // Without toIdols the record and the total still grow, but the idols' own scores don't.
    if (toIdols) idol->AddScore(static_cast<float>(score.sumlist[i]));
    action->getScoreList.push_back(score.basescore[i]);
    action->subParamScoreList.push_back(score.subscore[i]);
    action->passionScoreList.push_back(score.passionscore[i]);
    action->skillScoreList.push_back(score.skillscore[i]);
    auto icon = CharaIconManager->Item(i);
    action->passionAmountLIst.push_back(icon ? icon->mPattionPar() : 0);
    // The record is filled in before this test, so a missing icon or camera costs only the flying
    // balls, not points.
    if (!icon || !mTimelineManagerMG00->MainCamera()) continue;  // nothing to see
    balls.push_back({.mPos = icon->node().position() + platform::Vec3(0, kAbove, 0),
                     .mEndPos = mScore->ScoreNull()->position(),
                     .mNum = score.basescore[i],
                     .mNumSub = score.subscore[i],
                     .mNumPassion = score.passionscore[i],
                     .mNumSkill = score.skillscore[i],
                     .mBaseIconImage = mIconImage.at(type),
                     .mSubIconImage = further});
  }
  action->getTotalScore = score.total;
  TotalScore += score.total;
  mScore->AddScore(std::move(balls), score.total, {}, 2, true, type, 0);
}

void MG00Main::EmotionReset() { CharaIconManager->EmotionReset(); }

void MG00Main::ChangeEmotion() {
  constexpr float kSeconds = 2.5f;
  for (auto& idol : mMGCharaManager->mMGCharData) {
    idol->Change3DEmotion(0);
    if (idol->mIconData) idol->mIconData->EmotionChenge(0, kSeconds);
  }
}

}  // namespace Vexa::Scenes::MiniGame::MG00
