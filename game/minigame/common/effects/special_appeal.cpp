/*
 * Stages the special appeal in three separate pieces: a banner that leaves when its animation
 * ends, a window that shows the skill and its score, and a cut-in that films the members. The
 * window needs SetData before PopScore, since the first stores the percentage that the second
 * turns into points. The cut-in needs PreLoad first, which notes a controller for each idol;
 * SetCharaData then moves the idols to their cameras, and CharaHide, ScoreTiming and EndCall pass
 * the moments on to the callbacks given there.
 */
#include "game/minigame/common/effects/special_appeal.h"

#include "game/chara/camera/camera_low_resolution.h"
#include "game/common/common_load.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "platform/core/clock.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGSpAppealWindow)
KNOWN(Vexa::Scenes::MiniGame::Common::SPAppealCutIn)
KNOWN(Vexa::Scenes::MiniGame::Common::MGSpecialAppealEntry)
KNOWN(Vexa::Scenes::MiniGame::Common::SPWipe::AnimReceiver)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Callback;
using LinkSkillBase = HttpRequest::Chara::SvLinkSkillBase;

namespace {

// The index is the member's place, which picks her icon in the window and her camera in the
// cut-in. The ids are one higher than mCharaNo.
std::array<int, 5> membersOf(const LinkSkillBase& skill) {
  return {skill.chara1, skill.chara2, skill.chara3, skill.chara4, skill.chara5};
}

}  // namespace

// ---------------------------------------------------------------- its name and its score

void MGSpAppealWindow::SetData(const platform::Ref<MGCharaIconManager>& iconmanager, int skillid, int skilllv,
                               LinkSkill bsedata) {
  constexpr int kWithoutSkill = 1000;  // percent
  constexpr int kPlainLabel = 2;
  if (skillid && !bsedata) bsedata = Context::data().basedata()->GetLinkSkillBase(skillid);
  int rarity = bsedata ? bsedata->rarity : 0, label = kPlainLabel;
  // Stays for a skillid of 0 and also for a skill that the master data doesn't have.
  mScore = kWithoutSkill;
  std::string name;
  if (skillid && bsedata) {
    // Level 1 gives the bare score_value: with 1200, a value_up of 50 and level 3 it is 1300
    // percent.
    mScore = bsedata->score_value + bsedata->value_up * (skilllv - 1);
    name = bsedata->name + "Lv" + std::to_string(skilllv);
    label = rarity;
    showMembers(*iconmanager, bsedata);
  }
  if (rarity >= 0 && rarity < static_cast<int>(mSkillNameText.size())) {
    mSkillNameText[rarity]->setText(name);
    mSkillNameText[rarity]->node().setActive(!name.empty() && rarity >= 1);
  }
  if (label >= 0 && label < static_cast<int>(mRankTextObj.size())) mRankTextObj[label]->setActive(true);
  // Rarity 0 gives 1, rarity 1 gives 2, and whatever is higher gives 3.
  mAnimator->setInteger("entrytype", std::clamp(rarity + 1, 1, 3));
  later("out");
}

void MGSpAppealWindow::showMembers(MGCharaIconManager& icons, const LinkSkill& skill) {
  auto members = membersOf(*skill);
  // An id of 0 has to be skipped, or it would match an mCharaNo of -1. A member without an icon in
  // the bar leaves her image as it was.
  for (std::size_t i = 0; i < std::min(members.size(), mCharaIconImage.size()); ++i)
    for (auto& icon : icons.mMGCharaIconList)
      if (members[i] > 0 && icon->mMGCharData->mMGCharcterParam->mCharaNo == members[i] - 1) {
        mCharaIconImage[i]->setTexture(icon->mCharaImage->picture());
        mCharaIconImage[i]->setEnabled(true);
        mCharaIconImage[i]->node().parent()->setActive(true);
      }
}

int MGSpAppealWindow::PopScore(int score) {
  constexpr std::int64_t kMost = std::numeric_limits<int>::max();
  // The product is taken in 64 bits: 3000000 at 1300 percent passes the range of int before the
  // division, though the result, 39000000, fits. mScore holds points from here on, so a second
  // call would take them for a percentage.
  mScore = static_cast<int>(std::min(std::int64_t{score} * mScore / 100, kMost));
  mScoreText->setText(std::to_string(mScore));
  mAnimator->setTrigger("ScoreEntry");
  later("ScoreOut");
  return mScore;
}

void MGSpAppealWindow::later(const char* trigger) {
  constexpr float kSeconds = 3;
  // The pointer is kept until the wait is over, so the text has to live that long, as a literal
  // does.
  startRoutine(MiniGameDataManager::WaitSeconds(kSeconds,
                                                {this, [this, trigger] { mAnimator->setTrigger(trigger); }}));
}

// ---------------------------------------------------------------- its members

void SPAppealCutIn::PreLoad(const std::vector<int>& charaIds) {
  constexpr const char* kPaths[] = {
      "Assets/DownloadAssets/AssetBundle/Controllers/SDCharacter/Live/SA/ctl_mg00_sa_",
      "Assets/DownloadAssets/AssetBundle/Controllers/SDCharacter/Live/SA/ctl_mg00_sa_",
      "Assets/DownloadAssets/AssetBundle/Controllers/SDCharacter/MG01/SA/ctl_mg01_sa_"};
  auto type = static_cast<std::size_t>(MGContext::data().GetGameType());
  // The cast turns a negative type into a huge one, so this check catches both ends.
  if (type >= std::size(kPaths)) return;
  for (int id : charaIds) {
    std::string name = kPaths[type] + std::to_string(id) + ".controller";
    auto keep = [id, name](const auto&) { mController[id] = name; };
    MGCommonLoad<const platform::AnimatorController>(
        name, {}, Callback<std::shared_ptr<const platform::AnimatorController>>::always(keep));
  }
}

void SPAppealCutIn::SetCharaData(const LinkSkillBase& skillbase,
                                 const platform::Ref<MGCharaManager>& charamanager,
                                 Callback<> CharaHideTiming, Callback<> scoreTiming, Callback<> endcallback,
                                 const std::vector<Idol>& charaary) {
  auto members = membersOf(skillbase);
  mSDCharacterAry.assign(CameraPos.size(), {});
  for (int i = 0; i < charamanager->Count(); ++i) {
    auto data = charamanager->Item(i);
    auto idol = i < static_cast<int>(charaary.size()) ? charaary[i] : data->mCharaManager;
    if (!idol) continue;
    // Members and others alike are hidden; CharaHide shows the members again.
    idol->node().setActive(false);
    // An mCharaNo of 6 finds the id 7. An idol who is no member gets 5, which the next check drops
    // as long as there are no more than five cameras.
    auto slot = std::ranges::find(members, data->mMGCharcterParam->mCharaNo + 1) - members.begin();
    if (slot < std::ssize(mSDCharacterAry)) mSDCharacterAry[slot] = idol;
  }
  mCharaHideTiming = std::move(CharaHideTiming);
  mScoreTimingAct = std::move(scoreTiming);
  mEndCallBack = std::move(endcallback);
  for (std::size_t slot = 0; slot < CameraPos.size(); ++slot) film(slot);
}

void SPAppealCutIn::film(std::size_t slot) {
  constexpr int kSize = 512, kSamples = 4;
  auto& idol = mSDCharacterAry[slot];
  auto set = CameraPos[slot]->parent();
  // Once detached, it no longer goes with this node, so films_ keeps it for destroy.
  set->setParent({});
  films_.push_back(set);
  auto camera = set->component<platform::Camera>();
  if (slot < mTexImage.size()) mTexImage[slot]->node().setActive(static_cast<bool>(idol));
  camera->setEnabled(static_cast<bool>(idol));
  if (!idol) return;
  int size = VexaCameraLowResolution::RenderTextureScaleChange(kSize);
  camera->setTarget(platform::Texture::makeTarget(size, size, true, kSamples));
  // Without a noted controller the idol keeps the one she has.
  auto controller = mController.find(idol->mCharId);
  if (controller != mController.end() && idol->mAnimator) idol->mAnimator->setController(controller->second);
  auto& body = idol->node();
  body.setParent(CameraPos[slot], false);
  body.setLocalPosition(platform::Vec3(0));
  body.setLocalRotation({1, 0, 0, 0});
  body.setLocalScale(platform::Vec3(1));
  if (slot < mTexImage.size()) mTexImage[slot]->setTexture(camera->target());
}

void SPAppealCutIn::CharaHide() {
  // The callback comes first: if it hides the same idols, it would undo the loop below.
  mCharaHideTiming();
  for (auto& idol : mSDCharacterAry)
    if (idol) idol->node().setActive(true);
}

void SPAppealCutIn::start() {
  auto calls = node().add<DelayEventCallList>();
  for (auto* call : {&mCharaHideCall, &mScoreCall, &mEndCall}) calls->AddEvent(*call);
}

void SPAppealCutIn::destroy() {
  for (auto& set : films_)
    if (set) set->remove();
}

// ---------------------------------------------------------------- the banner

void MGSpecialAppealEntry::awake() {
  if (!anim) return;
  // onOutEnd is read when the event comes, so it can be set after awake; it runs before the banner
  // is removed.
  Vexa::Common::Animation::EventReceiver::Of(anim)->onEnd = {this, [this](int) {
                                                               onOutEnd();
                                                               node().remove();
                                                             }};
}

}  // namespace Vexa::Scenes::MiniGame::Common
