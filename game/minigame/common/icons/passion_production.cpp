/*
 * Plays the opening in which passion flies into the icons. Entry() starts run(), which sets the
 * icons on their meeting places, adds the condition marks and starts one pour() per idol side by
 * side. Each pour() sends particles that add passion on arrival, and run() waits on two shared
 * counters until all have landed. Out() then starts leave(), which clears the marks, slides the
 * icons back into the row and removes the object.
 */
#include "game/minigame/common/icons/passion_production.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/game_main.h"
#include "game/ui/parts/one_shot.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGPassionProduction)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Routine;
using platform::Wait;

void MGPassionProduction::Entry(const platform::Ref<MGCharaIconManager>& manager,
                                std::vector<int> conditionlist, std::vector<float> passion,
                                float passionmax) {
  mIconManager = manager;
  for (auto& icon : manager->mMGCharaIconList) icon->node().setActive(false);
  Entry(std::move(conditionlist), std::move(passion), passionmax);
}

void MGPassionProduction::Entry(std::vector<int> conditionlist, std::vector<float> passion,
                                float passionmax) {
  if (!mIconManager || !mIconManager->Count()) return;
  // Short lists are filled up with zeros and long ones cut, so run() can index both by icon.
  conditionlist.resize(mIconManager->Count());
  passion.resize(mIconManager->Count());
  startRoutine(run(std::move(conditionlist), std::move(passion), passionmax));
}

Routine MGPassionProduction::run(std::vector<int> conditionlist, std::vector<float> passion,
                                 float passionmax) {
  co_yield Wait{.seconds = 0.1f};
  int count = mIconManager->Count();
  for (int i = 0; i < count; ++i) {
    auto& icon = mIconManager->Item(i)->node();
    icon.setActive(true);
    // This moves the icon away from its place in the row without changing its parent; leave()
    // brings the local position back to zero.
    if (i < static_cast<int>(mCionNull.size())) icon.setPosition(mCionNull[i]->position());
  }
  for (int i = 0; i < count; ++i) {
    auto& marks = mIconList.emplace_back();
    if (!mConditionPrefab.empty()) {
      int condition = std::clamp(conditionlist[i], 0, static_cast<int>(mConditionPrefab.size()) - 1);
      marks.condition = platform::Node::copy(mConditionPrefab[condition], mIconManager->Item(i)->mPostIcon());
    }
    co_yield Wait{.seconds = 0.05f};
  }
  co_yield Wait{.seconds = 0.1f};

  mLoopSeChannel = MGGameMain::PlayLoopSe(Vexa::Sound::SE_MINIGAME::SE_20_0076);
  // Set before any pour() starts, since each one takes itself off this count when it is done.
  mPouring = count;
  for (int i = 0; i < count; ++i) startRoutine(pour(i, passion[i], passionmax));
  while (mPouring > 0 || mPassionObjNum > 0) co_yield Wait{};
  MGGameMain::StopLoopSe(mLoopSeChannel);
  co_yield Wait{.seconds = 0.1f};

  for (int i = 0; i < count; ++i) {
    if (mBaseEffectPrefab)
      mIconList[i].base = platform::Node::copy(mBaseEffectPrefab, &mIconManager->Item(i)->node());
    co_yield Wait{.seconds = 0.1f};
  }
  co_yield Wait{.seconds = 0.1f};
  Out();
}

Routine MGPassionProduction::pour(int index, float passion, float passionmax) {
  constexpr float kNothing = 0.001f;
  auto icon = mIconManager->Item(index);
  auto idol = icon->mMGCharData->mMGCharcterParam;
  // Subtracting in steps can leave a tiny rounding rest, which must not become one more particle.
  // From 0.12 go 0.05, 0.05 and 0.02; with a maximum of 100 that is 5, 5 and 2 points.
  while (passion > kNothing) {
    float amount = std::min(passion, mStepPointPar);
    passion -= amount;
    // Counted before the launch, because arrived() may run at once and takes it off again.
    ++mPassionObjNum;
    auto arrived = [this, idol, points = amount * passionmax] {
      idol->AddPattion(points);
      --mPassionObjNum;
    };
    auto particle = mPassionPrefab ? platform::Node::copy(mPassionPrefab, icon->mPostIcon()) : nullptr;
    auto flight = particle ? particle->component<Vexa::Common::OneShotObject>() : nullptr;
    // Without a particle to wait for, the points are added right away, so the total is the same
    // and run() does not wait forever.
    if (flight)
      flight->SetAction({this, arrived});
    else
      arrived();
    co_yield Wait{.seconds = 0.1f};
  }
  --mPouring;
}

void MGPassionProduction::Out() {
  mAnimator->setTrigger("out");
  startRoutine(leave());
  // Set when the leaving begins; the object lives on until leave() has finished.
  IsEnd = true;
}

Routine MGPassionProduction::leave() {
  while (!mAnimator->current().isTag("end")) co_yield Wait{};
  for (auto& marks : mIconList) {
    auto animator = marks.condition ? marks.condition->componentBelow<platform::Animator>() : nullptr;
    if (animator) animator->setTrigger("out");
    Util::Sound::Player::Play(Vexa::Sound::SE_MINIGAME::SE_20_0110);
    co_yield Wait{.seconds = 0.05f};
  }
  co_yield Wait{.seconds = 0.1f};

  for (auto& marks : mIconList)
    for (auto& mark : {marks.condition, marks.base})
      if (mark) mark->remove();
  std::vector<platform::Vec3> away;
  for (auto& icon : mIconManager->mMGCharaIconList) away.push_back(icon->node().localPosition());
  for (float left = sMovetime; left > 0; left -= platform::Clock::delta()) {
    // The share falls from 1 to 0 along a sine: at half time it is still about 0.71, so the icons
    // start gently and arrive fast.
    float share = std::sin(left / sMovetime * std::numbers::pi_v<float> * 0.5f);
    for (std::size_t i = 0; i < away.size(); ++i)
      mIconManager->mMGCharaIconList[i]->node().setLocalPosition(away[i] * share);
    co_yield Wait{};
  }
  // The last step of the loop stops short of zero, and one long frame can skip most of the way, so
  // the end is set exactly.
  for (auto& icon : mIconManager->mMGCharaIconList) icon->node().setLocalPosition(platform::Vec3(0));
  node().remove();
}

// Also ends the looping sound when the object is removed while passion is still pouring.
void MGPassionProduction::destroy() { MGGameMain::StopLoopSe(mLoopSeChannel); }

}  // namespace Vexa::Scenes::MiniGame::Common
