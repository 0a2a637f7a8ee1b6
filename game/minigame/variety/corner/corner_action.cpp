/*
 * Plays one corner as a chain of modes that update() moves along: the request is drawn, a talk
 * introduces it, the player picks an idol, the pages leave, a kitchen may follow, and a second
 * talk shows how it went. SelectChara settles isSuccess and result before that second talk; Cook
 * may still raise them. iconParentPosAry holds where each plate belongs, and StepForward keeps it
 * up to date for PointAt and ResetCharaIcon. The mode stays at End until OnRetry begins the next
 * corner.
 */
#include "game/minigame/variety/corner/corner_action.h"

#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "platform/animation/tween.h"
#include "platform/core/clock.h"
#include "platform/values/arithmetic.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::CornerAction)

namespace Vexa::Scenes::MiniGame::MG02::Corner {

using platform::Random;
using platform::Vec3;
using Sounds = Util::Sound::Player;
using Cue = Vexa::Sound::SE_MINIGAME;

namespace {

constexpr float kMetre = 208;  // as wide as an idol's place on the stage is seen

// A row centred on 0: for three idols -208, 0 and 208, for two -104 and 104.
float placeOfIdol(int slot, int idols) {
  return kMetre * (static_cast<float>(1 - idols) * 0.5f + static_cast<float>(slot));
}

}  // namespace

// ---------------------------------------------------------------- the steps

void CornerAction::OnInitialize(const platform::Ref<MG02CornerScene>& corner,
                                const platform::Ref<MG02CharaManager>& idols, int number) {
  // plates() goes through cornerScene, so that comes first; lineUpPlates() needs the count and the
  // holders, so it comes last. If there are fewer plates than kIdols, the other holders stay null,
  // and lineUpPlates() and movePlate() skip them.
  cornerScene = corner;
  charaManager = idols;
  charaCount = number;
  talkManager->OnInitialize(this, idols);
  for (int i = 0; i < std::min(plates().Count(), kIdols); ++i)
    iconParentAry[i] = plates().Item(i)->node().parent();
  lineUpPlates();
}

void CornerAction::lineUpPlates() {
  for (int i = 0; i < kIdols; ++i) {
    auto& holder = iconParentAry[i];
    if (!holder) continue;
    iconParentPosAry[i] = {placeOfIdol(i, charaCount), holder->localPosition().y, 0};
    holder->setLocalPosition(iconParentPosAry[i]);
  }
}

Common::MGCharaIconManager& CornerAction::plates() const {
  return *cornerScene->GetSceneManager()->GetCharaIconManager();
}

void CornerAction::OnRetry() {
  mode = Mode::Init;
  // Also picks the talk that introduces the corner and the entry of sParamTbl, which has three; so
  // two retries are the most.
  ++cornerCount;
  lineUpPlates();
}

void CornerAction::update() {
  constexpr float kCome = 0.35f, kLeave = 0.45f;  // seconds that the pages take
  if (!cornerScene) return;
  switch (mode) {
    case Mode::Init:
      mainRequest = static_cast<Performance>(Random::range(0, static_cast<int>(Performance::Max)));
      talkManager->SetMainRequest(mainRequest);
      talk(cornerCount, cornerScene->GetSelectIndex(), true);
      mode = Mode::Introduction;
      break;
    case Mode::Introduction:
      if (!talkManager->IsEnd()) break;
      talkManager->node().setActive(false);
      SetDirectionObject();
      SelectIdol();
      break;
    case Mode::SelectIdol:
      // A tap too many on what was said before chooses nobody.
      if ((waited_ += platform::Clock::delta()) >= kCome) plates().mIsEnable = true;
      break;
    case Mode::SelectDirection:
      // The time runs on while the kitchen is open, so later frames get past here and wait at the
      // kitchen instead.
      if ((waited_ += platform::Clock::delta()) < kLeave) break;
      // True once in a corner: ResetDirectionObject() hides the pages, so the kitchen isn't
      // entered again when it closes.
      if (directionManager->node().active()) {
        ResetDirectionObject();
        if (talkManager->hasKitchen) enterKitchen();
      }
      if (kitchen->node().active()) break;
      talk(static_cast<int>(performance), selectCharaNo, false);
      mode = Mode::TalkIdol;
      break;
    case Mode::TalkIdol:
      if (!talkManager->IsEnd()) break;
      talkManager->node().setActive(false);
      ResetCharaIcon();
      mode = Mode::Evaluation;
      break;
    case Mode::Evaluation: mode = Mode::End; break;
    case Mode::End: break;
  }
}

void CornerAction::talk(int index, int slot, bool isIntroduction) {
  talkManager->node().setActive(true);
  talkManager->OnStart(index, slot, isIntroduction, isSuccess);
}

void CornerAction::StepForward(int slot, bool isPlayer) {
  charaManager->OnStartTransitCornerScene(slot, isPlayer);
  for (int i = 0; i < charaCount; ++i) {
    // The new places are stored, not just flown to, because PointAt() and ResetCharaIcon() use
    // them afterwards.
    iconParentPosAry.at(i).x = kMetre * charaManager->SeenAt(i);
    movePlate(i, iconParentPosAry[i], false);
  }
}

void CornerAction::PointAt(int slot, const platform::Ref<platform::Node>& pointer) const {
  pointer->setLocalPosition({iconParentPosAry.at(slot).x, pointer->localPosition().y, 0});
}

// ---------------------------------------------------------------- whom the player sends

void CornerAction::SetDirectionObject() {
  directionManager->Open(charaCount - 1);
  int page = 0;
  for (int i = 0; i < charaCount; ++i) {
    // The one whom the host called gets a place but no page. page counts only the others: if 1 of
    // idols 0 to 3 is called, then 0, 2 and 3 get pages 0, 1 and 2.
    if (i == cornerScene->GetSelectIndex()) {
      movePlate(i, placeOf(directionManager->selectIconPos), true);
      continue;
    }
    // Only borrowed for the loop; it holds what is shown once JudgeSuccess() has set it.
    performance = performanceOf(charaManager->Item(i)->mMGCharcterParam->mCharType);
    directionManager->SetProbability(page, performance, mainRequest);
    auto& offered = *directionManager->direction.at(page++);
    offered.charaIndex = i;
    movePlate(i, placeOf(offered.charaIconPos), true);
  }
  Sounds::Play(Cue::SE_20_0097);
  letThemDoubt();
}

// Those whose chances are poor, two at most.
void CornerAction::letThemDoubt() {
  using Place = IdolGripeManager::BalloonPosition;
  constexpr int kDoubtful = 50;
  std::vector<int> slots;
  for (auto& page : directionManager->direction)
    if (page->charaIndex >= 0 && page->proValue <= kDoubtful && slots.size() < 2)
      slots.push_back(page->charaIndex);
  gripeManager->node().setActive(!slots.empty());
  gripeManager->OnInitialize(charaManager, slots);
  // One alone thinks at the centre mark, two at the left mark and the one after it.
  auto first = static_cast<int>(slots.size() < 2 ? Place::Center : Place::Left);
  for (int i = 0; i < std::ssize(slots); ++i) PointAt(slots[i], gripeManager->positionList.at(first + i));
}

// Where the mark stands on the screen, counted from its middle.
Vec3 CornerAction::placeOf(const Node& mark) const {
  return directionManager->node().toLocal(mark->position());
}

void CornerAction::movePlate(int slot, Vec3 to, bool isOnPage) {
  constexpr float kFlight = 0.3f;
  Node holder = iconParentAry.at(slot);
  if (!holder) return;
  plates().Item(slot)->component<platform::Animator>()->setBool("page", isOnPage);
  // Otherwise an earlier flight would go on pulling at the holder. The new one starts from
  // wherever that had got to, and keeps the depth.
  platform::Tween::stop(*holder);
  Vec3 from = holder->localPosition();
  to.z = from.z;
  platform::Tween::value(
      holder, 0, 1, {.seconds = kFlight, .ease = platform::Ease::OutQuad},
      {holder.get(), [holder, from, to](float way) { holder->setLocalPosition(glm::mix(from, to, way)); }});
}

void CornerAction::SelectIdol() {
  for (int i = 0; i < plates().Count(); ++i)
    if (i != cornerScene->GetSelectIndex()) plates().Item(i)->BtnOn();
  waited_ = 0;
  mode = Mode::SelectIdol;
}

void CornerAction::SelectChara(int slot) {
  // The mode changes below, so a second pick in the same corner does nothing.
  if (slot == -1 || mode != Mode::SelectIdol) return;
  selectCharaNo = slot;
  plates().mIsEnable = false;
  StepForward(slot, true);
  // Has to find her page, so the pages are cleared only later, in ResetDirectionObject().
  JudgeSuccess();
  directionManager->Leave(slot);
  gripeManager->node().setActive(false);
  waited_ = 0;
  mode = Mode::SelectDirection;
}

void CornerAction::SelectCharaWithButton(int page) {
  plates().CharaSelect(directionManager->direction.at(page)->charaIndex);
}

// Who has no page can't do anything that was asked for.
void CornerAction::JudgeSuccess() {
  auto page = directionManager->of(selectCharaNo);
  int chance = page ? page->proValue : 0;
  performance = page ? page->performance : Performance::Talk;
  // Draws run from 0 to 99: a chance of 100 can't fail, and one of 0 can't succeed.
  isSuccess = Random::range(0, 100) < chance;
  result = isSuccess ? Reaction::Excellent : Reaction::OK;
}

void CornerAction::enterKitchen() {
  kitchen->node().setActive(true);
  kitchen->OnInitialize(this);
  Sounds::Play(Cue::SE_20_0097);
}

CornerAction::Reaction CornerAction::Cook(Performance choice) {
  // Only the wanted choice changes the outcome. With another one, Good or OK is just returned;
  // isSuccess and result stay as JudgeSuccess() left them.
  if (choice != mainRequest) return isSuccess ? Reaction::Good : Reaction::OK;
  isSuccess = true;
  return result = Reaction::Excellent;
}

void CornerAction::ResetDirectionObject() {
  directionManager->Clear();
  directionManager->node().setActive(false);
}

void CornerAction::ResetCharaIcon() {
  for (int i = 0; i < plates().Count(); ++i) {
    // A running flight would carry the holder off again after it is put back.
    platform::Tween::stop(*iconParentAry.at(i));
    iconParentAry[i]->setLocalPosition(iconParentPosAry[i]);
    plates().Item(i)->AllReset();
  }
}

// ---------------------------------------------------------------- what it brings

void CornerAction::PassionUp() {
  constexpr float kExcellent = 0.6f, kOk = 0.3f;
  // JudgeSuccess() and Cook() store just these two; with any other reaction nothing is gained.
  float amount = result == Reaction::Excellent ? kExcellent : result == Reaction::OK ? kOk : 0;
  Sounds::Play(isSuccess ? Cue::SE_20_0099 : Cue::SE_20_0082);
  for (int slot : {cornerScene->GetSelectIndex(), selectCharaNo}) {
    auto idol = charaManager->Item(slot);
    idol->AddPassion(amount);
    if (idol->mIconData) idol->mIconData->AddTention({});
    if (idol->mCharaManager && idol->mCharaManager->mAnimator)
      idol->mCharaManager->mAnimator->setTrigger(isSuccess ? "Success" : "Fail");
  }
}

int CornerAction::GetScore(const MG02CharacterData& idol) const {
  // At least 1, and without its fraction: 0.2 counts as 1, 7.9 as 7.
  return platform::truncated(std::max((*idol.mMGCharcterParam)[sParamTbl[cornerCount]], 1.f));
}

void CornerAction::AddScore() {
  constexpr float kFull = 0.5f, kPart = 0.25f;
  for (int i = 0; i < charaCount; ++i) {
    auto idol = charaManager->Item(i);
    int base = GetScore(*idol);
    float passion = idol->mMGCharcterParam->GetPassion();
    // Full passion is worth half the base, anything below it less than a quarter: base 100 with
    // 0.8 gives 20, base 7 with 1 gives 3.5, of which 3 count.
    float bonus = static_cast<float>(base) * (passion >= 1 ? kFull : passion * kPart);
    idol->AddScore(static_cast<float>(base + platform::truncated(bonus)));
  }
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
