/*
 * Turns the sizes of control bones, or the number of an expression, into values on the materials
 * of an idol's face. Each late update turns the head, aims the eyes, picks patterns for eyes,
 * brows and mouth, and then advances the blink and the mouth's swing, which may write over them.
 * The blink is a step machine kept in mode and eyeTime; while its lids move, motions and
 * expressions leave the eye patterns alone. A new mouth is laid out as a list of times and scales
 * that later frames play back.
 */
#include "game/chara/cat_eye_controller.h"

#include "platform/core/clock.h"
#include "platform/core/rotation.h"
#include "platform/models/springs.h"
#include "platform/render/material.h"
#include "platform/values/random.h"

KNOWN(CatEyeController)

using platform::Clock;
using platform::Material;
using platform::Node;
using platform::Random;
using platform::Ref;
using platform::Solid;
using platform::Vec3;
using platform::Vec4;

namespace {

struct Expression {
  int leftEye, rightEye, leftBrow, rightBrow, mouth, cheeks;
  bool blinks;
};
// Indexed by FacialType, so the rows must keep the order of that enum. Max has a row of its own,
// because lateUpdate and SetFacialExpression both accept it.
constexpr Expression kExpressions[CatEyeController::Max + 1] = {
    {0, 0, 0, 0, 0, 0, true},    {0, 0, 0, 0, 0, 0, true},    {4, 4, 2, 6, 3, 0, true},
    {7, 7, 1, 5, 15, 0, false},  {5, 5, 0, 0, 5, 1, true},    {0, 0, 1, 5, 16, 1, true},
    {9, 9, 0, 4, 17, 0, true},   {6, 6, 3, 3, 6, 0, true},    {8, 8, 0, 0, 7, 0, true},
    {21, 21, 1, 1, 8, 0, true},  {22, 22, 2, 2, 9, 0, true},  {23, 23, 2, 2, 18, 0, true},
    {19, 19, 2, 2, 7, 1, true},  {18, 18, 2, 2, 10, 0, true}, {25, 25, 3, 3, 11, 0, true},
    {24, 24, 3, 3, 12, 0, true}, {20, 20, 3, 3, 13, 0, true}, {5, 3, 1, 0, 4, 0, true},
    {9, 9, 1, 1, 14, 0, true},   {26, 26, 1, 1, 11, 0, true}, {23, 23, 1, 1, 19, 0, true},
    {27, 27, 1, 1, 20, 0, true}, {4, 4, 1, 1, 20, 0, true},   {9, 9, 1, 1, 20, 0, true}};
// A row with mouth 3 shows pattern 3 + 5 = 8.
constexpr int kMouths = 29, kFirstMouth = 5;  // expressions and motions count from that one on
// How wide each mouth is open.
constexpr int kMouthSize[kMouths] = {0, 0, 0, 1, 0, 0, 0, 2, 2, 1, 2, 0, 2, 2, 2,
                                     2, 1, 2, 1, 1, 0, 0, 0, 1, 0, 0, 0, 0, 0};
enum EyePattern { Open, Half, Shut, Narrow, Asleep = 25, Dizzy = 21 };
constexpr float kMouthStep = 0.03f;
constexpr std::size_t kFaceSlot = 2;  // behind body and hair

// The controls' sizes stand for whole numbers. Between two of them a motion blends.
bool isWhole(float value) {
  // A size just under a whole number passes too: 3.9995 leaves 0.9995, and the callers then round
  // it to 4. 4.5 is refused.
  float part = value - std::floor(value);
  return part > 0.99f || part < 0.01f;
}

}  // namespace

void CatEyeController::ResetAmbientColor() {
  Material::setGlobal("_AmbientColor", Vec4(0.05f, 0.05f, 0.05f, 1));
  Material::setGlobal("_AmbientScale", 1.f);
}

void CatEyeController::start() {
  ResetAmbientColor();
  // Those who come together don't blink together.
  mode = 7;
  // Step 7 is the rest after a blink. With the default times it ends at 1.6 seconds, so the first
  // blink can come 1.1 to 1.6 seconds from now, unless EyeControlCore ends the rest sooner.
  eyeTime = Random::range(0.f, m_openTime);
}

platform::Routine CatEyeController::MoveBone() {
  co_yield platform::Wait{.seconds = 2};
  platform::Log::info("move");
  // Looked up after the wait, so it is the figure she hangs on by then. Without one nothing
  // happens.
  Ref<Node> figure = node().parent() ? node().parent()->parent() : Ref<Node>();
  if (auto springs = figure ? figure->componentBelow<platform::Springs>() : nullptr) springs->step();
}

// ---------------------------------------------------------------- materials

void CatEyeController::CollectMaterials() {
  Ref<Node> all = node().parent();
  if (all) CollectMaterials(all->find("body"), all->find("hair"));
}

void CatEyeController::CollectMaterials(const Ref<Node>& body, const Ref<Node>& hair) {
  auto solidOf = [](const Ref<Node>& object) { return object ? object->component<Solid>() : Ref<Solid>(); };
  Ref<Solid> hairMesh = solidOf(hair), face = component<Solid>();
  // The slots have fixed places: 0 body, 1 hair, 2 to 5 the face, 6 the hair's second material. A
  // missing mesh still takes its place, which keeps the numbers right and means the list is filled
  // even when nothing was found.
  materials_ = {{solidOf(body), 0}, {hairMesh, 0}};
  for (int i = 0; i < 4; ++i) materials_.push_back({face, i});
  if (hairMesh && hairMesh->materialCount() > 1) materials_.push_back({hairMesh, 1});
  // ChangeMouth compares with this number and looks up its size in kMouthSize, hence the clamp.
  // GetMat doesn't collect again here, since the slots are already filled.
  if (Material* mouth = GetMat(m_mouthIdx))
    if (auto* shown = mouth->value("_Pattern"); shown && std::holds_alternative<float>(*shown))
      m_mouthIdxBkup = std::clamp(static_cast<int>(std::get<float>(*shown)), 0, kMouths - 1);
}

Material* CatEyeController::materialAt(std::size_t slot) {
  if (slot >= materials_.size()) return nullptr;
  auto& [solid, index] = materials_[slot];
  return solid && index < static_cast<int>(solid->materialCount()) ? &solid->ownMaterial(index) : nullptr;
}

Material* CatEyeController::GetMat(int index) {
  if (!hasMaterials()) CollectMaterials();
  // Index 1 of the face is slot 3 of the list.
  return index < 0 || index > 3 ? nullptr : materialAt(kFaceSlot + index);
}

void CatEyeController::set(int index, std::string_view name, float value) {
  if (Material* material = GetMat(index)) material->set(name, value);
}

float CatEyeController::eyeValue(int index) {
  Material* eye = GetMat(index);
  auto* shown = eye ? eye->value("_Pattern") : nullptr;
  // Without a number to read the answer is 0, the same as Open.
  return shown && std::holds_alternative<float>(*shown) ? std::get<float>(*shown) : 0;
}

void CatEyeController::showSpotLight() {
  if (!hasMaterials()) CollectMaterials();
  // The brighter light wins and brings its tint; at a tie the solo's tint is not used. A solo of
  // 0.5 with no spotlight gives an alpha of 0.5 and a rim of 1.5.
  float value = std::max(spotLight_, soloLight_);
  platform::Color tint = soloLight_ > spotLight_ ? soloTint_ : platform::Color();
  Vec4 light(tint.r, tint.g, tint.b, 1 - value);
  for (std::size_t slot = 0; slot < materials_.size(); ++slot) {
    Material* material = materialAt(slot);
    if (!material) continue;
    material->set("_Color", light);
    material->set("_RimScale", value + 1);
    if (slot == kFaceSlot + 4) material->set("_ShadowColor", light);
  }
}

// ---------------------------------------------------------------- each frame

void CatEyeController::update() {
  // The materials are asked about first, so a request that comes too early stays set until they
  // have been collected.
  if (hasMaterials() && std::exchange(m_doSpotLight, false)) SetSpotLight(m_spotLightValue);
}

void CatEyeController::lateUpdate() {
  // While she rests, neither the blink nor the mouth's swing moves on, as their clocks advance
  // further down.
  if (!turnHead()) return;
  if (m_freezeScale && node().parent() && node().parent()->parent())
    if (auto scale = node().parent()->parent()->find("scale")) scale->setLocalPosition(Vec3(0));
  if (!hasMaterials()) return;
  lookAtPoint();
  bool blinks = m_mabataki;
  // Any number outside the table leaves the face to the motion.
  if (m_facialExpression > 通常 && m_facialExpression <= Max) {
    // Repeated in every frame. That doesn't restart the mouth's swing, since ChangeMouth ignores
    // the mouth it already has.
    SetFacialExpression(m_facialExpression);
    blinks = blinks && kExpressions[m_facialExpression].blinks;
  } else {
    // Motions have no say over the cheeks, so a blush left by an expression is wiped here, once.
    if (std::exchange(isBlushing_, false)) showCheeks(0);
    // In the middle of a blink the motion's open eyes would otherwise replace the lids in the next
    // frame.
    if (!lidsMove()) {
      EyeControl(m_leftEyeControl, m_leftEyeIdx);
      EyeControl(m_rightEyeControl, m_rightEyeIdx);
      // Shut or squeezed eyes don't blink.
      blinks = blinks && static_cast<int>(eyeValue(m_leftEyeIdx)) == Open;
    }
    MouthControl();
    EyebrowControl(m_rightEyeIdx);
    EyebrowControl(m_leftEyeIdx);
  }
  DoMabataki(blinks);
  moveMouth();
}

// False when what she should look at is behind her: her face rests then.
bool CatEyeController::turnHead() {
  if (!m_head || !m_chest || !m_lookAt) return true;
  Vec3 target = m_lookAt->position(), way = target - m_chest->position();
  // Behind is measured against the chest's forward axis, not the head's, which this method turns
  // itself.
  if (glm::dot(way, m_chest->rotation() * Vec3(0, 0, 1)) < 0) return false;
  Vec3 look = target - m_head->position();
  // A target exactly at the head gives no direction, and normalizing it would divide by zero.
  if (glm::length(look) > 0) m_head->setRotation(glm::quatLookAtLH(glm::normalize(look), Vec3(0, 1, 0)));
  return true;
}

void CatEyeController::lookAtPoint() {
  if (!m_leftEyeControl || !m_rightEyeControl || !m_eyePoint || !m_eyePoint->parent()) {
    set(m_leftEyeIdx, "_EyeOffset", 0);
    set(m_rightEyeIdx, "_EyeOffset", 0);
    return;
  }
  // Nearer than that she would squint.
  Vec3 from = m_eyePoint->parent()->position();
  Vec3 way = (m_forceControlEyePoint ? m_eyePoint2 : m_eyePoint->position()) - from;
  // A farther target is pulled in along the same line: with a limit of 0.76 and a scale of 1, one
  // that is 2 away ends at 0.76. The limit grows with the x scale of the parent.
  float length = glm::length(way), most = m_eyeTargetLimit * m_eyePoint->parent()->scale().x;
  Vec3 target = from + (length > most ? way * (most / length) : way);
  lookAtPoint(m_leftEyeIdx, -1, target);
  lookAtPoint(m_rightEyeIdx, 1, target);
}

void CatEyeController::lookAtPoint(int index, float side, Vec3 target) {
  const Vec3 eye(0.105f * side, 0, 0.1315f);
  // Both eyes are measured in the space of the left control's parent, so the two controls need to
  // share it.
  Vec3 look = m_leftEyeControl->parent()->toLocal(target) - eye;
  float length = glm::length(look);
  if (length <= 0) return;
  float across = glm::degrees(std::atan2(look.x, look.z)) * side;  // the eyes' pictures mirror each other
  // Rounding can push the quotient just past 1, where asin has no answer.
  float down = glm::degrees(-std::asin(std::clamp(look.y / length, -1.f, 1.f)));
  float share = std::clamp(across, m_rotMin, m_rotMax) / (m_rotMax - m_rotMin);
  set(index, "_EyeOffset", m_eyeUvMin + share * (m_eyeUvMax - m_eyeUvMin));
  set(index, "_EyeYOffset", std::clamp(down, -0.2f, 0.2f) * 0.1f);
}

// ---------------------------------------------------------------- what motions and expressions ask for

void CatEyeController::SetEyePattern(int index, int pattern) {
  // The second value follows from the row: pattern 21 is in row 3, which gives 3 / 6 = 0.5.
  constexpr int kPatternsInRow = 6;
  set(index, "_Pattern", static_cast<float>(pattern));
  set(index, "_ShaderLocalOffset", std::floor(static_cast<float>(pattern) / kPatternsInRow) / kPatternsInRow);
}

void CatEyeController::EyeControl(const Ref<Node>& control, int index) {
  // Between two whole sizes the eye keeps the pattern it has.
  if (!control || !isWhole(control->localScale().z)) return;
  set(index, "_EyeYOffset", 0);
  if (m_lowTension) return SetEyePattern(index, Asleep);
  // Remembered for RetryLeft and RetryRight. Sleepy eyes return before this, so the last size a
  // motion asked for survives them.
  Vec3& kept = index == m_leftEyeIdx ? bkup_left : bkup_right;
  EyeControlCore(kept = control->localScale(), index);
}

void CatEyeController::EyeControlCore(Vec3 scale, int index) {
  float turn = 1;
  // The y size picks the lids: 3 open, 2 half, 1 shut, less than that narrow. With open lids z
  // picks the picture, where 0 is the plain eye and 4 is pattern 4 + 3 = 7.
  if (scale.y >= 2.999f) {
    int pattern = scale.z < 0.01f ? Open : static_cast<int>(std::lround(scale.z)) + 3;
    Material* eye = GetMat(index);
    auto* isLeft = eye ? eye->value("_IsLeft") : nullptr;
    // Dizzy eyes turn opposite ways: an eye whose material isn't marked as left gets -1.
    if (pattern == Dizzy &&
        !(isLeft && std::holds_alternative<float>(*isLeft) && std::get<float>(*isLeft) != 0))
      turn = -1;
    SetEyePattern(index, pattern);
    // Ends the rest of step 7, so a new blink may start at once. Through RetryLeft or RetryRight
    // it also breaks off a blink under way.
    mode = 0;
  } else if (scale.y >= 2) {
    SetEyePattern(index, Half);
    set(index, "_EyeYOffset", 0.06f);
  } else if (scale.y >= 1) {
    SetEyePattern(index, Shut);
    set(index, "_EyeYOffset", 0.12f);
  } else {
    SetEyePattern(index, Narrow);
  }
  set(index, "_Guruguru", turn);
}

void CatEyeController::EyebrowControl(int index) {
  if (!m_eyebrowControl) return;
  Vec3 scale = m_eyebrowControl->localScale();
  // One bone serves both brows, z for the right and y for the left.
  float value = index == m_rightEyeIdx ? scale.z : scale.y;
  constexpr int kBrows = 7;
  if (isWhole(value) && value < kBrows) set(index, "_EyebrowPattern", std::max(std::round(value), 0.f));
}

void CatEyeController::MouthControl() {
  if (m_randomMouth) {
    // Waits for the last swing to end. If the same mouth is drawn again, nothing starts and the
    // next frame draws anew.
    if (mouthRests()) ChangeMouth(Random::range(0, kFirstMouth));
    return;
  }
  if (!m_mouthControl) return;
  Vec3 scale = m_mouthControl->localScale();
  int pattern;
  // While z is 0, y counts down from the fifth mouth: 2 gives 3. Otherwise z counts up from it: 4
  // gives 9.
  if (scale.y <= kFirstMouth && scale.z < 0.01f && isWhole(scale.y))
    pattern = kFirstMouth - static_cast<int>(std::lround(scale.y));
  else if (isWhole(scale.z) && scale.z >= 0)
    pattern = kFirstMouth + static_cast<int>(std::lround(scale.z));
  else
    return;
  // Unlike an expression, a motion doesn't wait for a swing to finish; the new mouth replaces it.
  if (pattern != m_mouthIdxBkup) ChangeMouth(pattern);
}

void CatEyeController::showCheeks(int pattern) {
  for (int index : {m_leftEyeIdx, m_rightEyeIdx, m_skinIdx, m_mouthIdx})
    set(index, "_CheekPattern", static_cast<float>(pattern));
}

void CatEyeController::SetFacialExpression(int index) {
  if (index < 0 || index > Max)
    return platform::Log::warning("no expression has the number " + std::to_string(index));
  const Expression& shown = kExpressions[index];
  if (!lidsMove()) {
    SetEyePattern(m_leftEyeIdx, shown.leftEye);
    SetEyePattern(m_rightEyeIdx, shown.rightEye);
  }
  set(m_leftEyeIdx, "_EyebrowPattern", static_cast<float>(shown.leftBrow));
  set(m_rightEyeIdx, "_EyebrowPattern", static_cast<float>(shown.rightBrow));
  // A single call during a swing leaves the mouth as it is. lateUpdate asks again in each frame,
  // so there the mouth follows later.
  if (mouthRests()) ChangeMouth(shown.mouth + kFirstMouth);
  showCheeks(shown.cheeks);
  isBlushing_ = shown.cheeks != 0;
}

// ---------------------------------------------------------------- mouth

void CatEyeController::ChangeMouth(int pattern) {
  pattern = std::clamp(pattern, 0, kMouths - 1);
  if (pattern == m_mouthIdxBkup) return;
  // The exchange hands back the old mouth while storing the new one, so both sizes come out of one
  // line.
  int before = kMouthSize[std::exchange(m_mouthIdxBkup, pattern)], now = kMouthSize[pattern];
  squashes_ = nextSquash_ = 0;
  mouthTime_ = 0;
  float at = 0;
  auto add = [&](std::initializer_list<float> scales) {
    // Each scale takes the current time and moves it on by one step. At most two come before the
    // new mouth and five after it, which just fills the eight places of squash_.
    for (float scale : scales) squash_[squashes_++] = {std::exchange(at, at + kMouthStep), scale};
  };
  // An open mouth that closes widens first; a closed one that opens wide starts narrow. The two
  // cases exclude each other.
  if (m_preInterpolate && before > 0 && now == 0) add({1, 1.4f});
  if (m_preInterpolate && before == 0 && now > 1) add({0.7f, 0.9f});
  // With two scales before it, the new mouth appears at 0.06 seconds and the last scale, 0.9,
  // comes at 0.21.
  mouthStep_ = squashes_;
  add({1.2f});
  if (m_interpolate) {
    add({1.1f, 1, 0.95f, 0.93f, 0.9f});
  } else {
    // Repeating the same scale changes nothing to see, but it keeps mouthRests false for 0.1 to
    // 0.3 seconds, so the mouth is held that long.
    at += Random::range(0.1f, 0.3f) - kMouthStep;
    add({1.2f});
  }
}

void CatEyeController::moveMouth() {
  // A long frame plays everything that is due, so the entry that shows the new mouth can't be
  // skipped.
  for (; nextSquash_ < squashes_ && mouthTime_ >= squash_[nextSquash_].time; ++nextSquash_) {
    set(m_mouthIdx, "_MouthScale", squash_[nextSquash_].scale);
    if (nextSquash_ == mouthStep_) set(m_mouthIdx, "_Pattern", static_cast<float>(m_mouthIdxBkup));
  }
  // Added last, so the entry at time 0 is played before any time has passed.
  mouthTime_ += Clock::delta();
}

// ---------------------------------------------------------------- blinking

void CatEyeController::bothEyes(int pattern) {
  for (int index : {m_leftEyeIdx, m_rightEyeIdx}) {
    SetEyePattern(index, pattern);
    set(index, "_PupilOffset", 0);
  }
}

void CatEyeController::DoMabataki(bool blinks) {
  constexpr float kChance = 0.05f;  // in each frame
  eyeTime += Clock::delta();
  if (eyeTime < 1 && faceMode == 1) return;
  faceMode = 0;
  if (mode == 0) {
    // A blink already under way doesn't ask blinks again and runs to its end.
    if (!blinks || Random::value() >= kChance) return;
    mode = 2;
    eyeTime = 0;
    return bothEyes(Half);
  }
  // When each step ends, and what is shown then.
  const float shut = 3 * m_closeSpeed + m_closeTime;
  const struct {
    float until;
    int pattern;
  } kSteps[] = {
      {m_closeSpeed, Half},       {2 * m_closeSpeed, Shut},       {shut, Half},
      {shut + m_openSpeed, Half}, {shut + 2 * m_openSpeed, Open}, {shut + 3 * m_openSpeed + m_openTime, -1}};
  // Here mode is between 2 and 7. 1 is never set, and would read before the table.
  auto& step = kSteps[mode - 2];
  // At most one step is taken per frame, so after a long frame the steps follow one by one.
  if (eyeTime <= step.until) return;
  if (step.pattern >= 0) bothEyes(step.pattern);
  mode = mode == 7 ? 0 : mode + 1;
}
