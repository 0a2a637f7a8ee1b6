/*
 * Drives the shoot frame by frame: update() keeps a clock of its own, m_time, and sets the
 * director to it, so that taps can move it forward and a rising photo can turn it back. The state
 * goes from Intro through Running, Screenshot and Running2 to End, while m_current says which
 * photo the clock, the animation and the sounds are about. A photo first moves on the line (rise,
 * comeNear), then has its presentation (showPhoto), and a tap cuts the running step short.
 * InitGacha must have built the stage before photo() may be used.
 */
#include "game/shop/staging/gacha_art_manager.h"

#include "framework/ui/manager.h"
#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/ui/cards/card_image.h"
#include "platform/core/clock.h"
#include "platform/render/material.h"
#include "platform/values/random.h"

KNOWN(GachaArtManager)

using platform::Vec3;
using Vexa::Common::UI::CardImage::View;
using Vexa::Sound::SE;
using Sound = Vexa::Util::Sound::Player;

namespace {

// Moments of the timeline, in seconds. It has 60 frames a second, 500 of them for each photo.
constexpr float at(int frame) { return static_cast<float>(frame) / 60.f; }
// The first tap sets the clock to 2.83 s; it halts at the shutter, 4.08 s, and the next tap goes
// on from 4.17 s. That equals GetBeginSecond(0), so the first photo is chosen at once.
constexpr float kStart = at(170), kShutter = at(245), kAfterShutter = at(250);
// For photo 0 this is 5.33 s and fillsScreen is 6.33 s: exactly one second, which is why comeNear
// can take the difference as its way from 0 to 1.
constexpr float comesNear(int photo) { return at(500 * photo + 320); }
constexpr float fillsScreen(int photo) { return at(500 * photo + 380); }
constexpr float waitsForTap(int photo) { return at(500 * (photo + 1) + 250 - 10); }

const Vec3 kNear(-1.6f, -0.73f, -5.22f);  // where a photo ends that comes near
constexpr float kNearScale = 5.5f, kTurns = 720;
constexpr float kSpin = 400;     // degrees a second, for photos that promise more
constexpr float kShake = 0.01f;  // either way

// How far a photo has been shown, in PhotoInfo::m_changeStatus. The first four are for photos that rise.
enum : int {
  // The order counts: values are compared with < and >, and soundsOfPhoto gets from Entered to
  // FirstSound and from Second to SecondSound by adding one.
  Waits,
  Shakes,
  HasRisen,
  IsChosen,
  HasSounded,
  IsNear,
  Entered = 7,
  FirstSound,
  Second,
  SecondSound
};

// A presentation's states: how it enters, in one or two steps, and how it rests.
constexpr const char* kEntry[] = {"gacha_rarity_03_entry", "gacha_rarity_04_entry",
                                  "gacha_rarity_05_entry_01"};
constexpr const char* kStay[] = {"gacha_rarity_03_stay", "gacha_rarity_04_stay", "gacha_rarity_05_stay_01"};
constexpr const char* kEntry2 = "gacha_rarity_05_entry_02";
constexpr const char* kStay2 = "gacha_rarity_05_stay_02";
constexpr int kBest = 2;

float turned(float degrees) { return std::fmod(degrees, 360.f); }

}  // namespace

// ---------------------------------------------------------------- what was drawn

void GachaArtManager::Init(const CardData::List& cards) {
  platform::Material::setGlobal("_GachaBackgroundColor", platform::Vec4(1));
  m_carddatas = cards;
  for (auto& card : cards) {
    auto made =
        m_image ? QRVFW::uGUI::Manager::Create<View>(View::MEDIUM, {.root = &m_image->node()}) : nullptr;
    if (made) made->SetCardData(card);
    // A null is kept where no view could be made, so that m_cards[i] stays the view of card i.
    m_cards.push_back(made);
  }
  ShowCard(-1);
}

void GachaArtManager::ShowCard(int index) {
  for (int i = 0; i < std::ssize(m_cards); ++i)
    if (m_cards[i]) m_cards[i]->node().setActive(i == index);
}

// ---------------------------------------------------------------- a frame

void GachaArtManager::awake() {
  m_director = componentBelow<platform::Director>(true);
  m_transform = m_director ? &m_director->node() : &node();
  m_playing = m_start = m_end = false;
  HideBirthday();
}

void GachaArtManager::start() {
  began_ = platform::Clock::time();
  InitGacha();
  m_charaRoot = node().find("gacha/gacha_wheel/characters");
  placeIdols();
}

void GachaArtManager::update() {
  platform::Material::setGlobal("_GachaTime", static_cast<float>(platform::Clock::time() - began_));
  // With nothing drawn InitGacha leaves the state at End, and returning here keeps photo() from
  // reaching into an empty m_photoInfos.
  if (!m_isLoadEnd || m_status == GachaStatus::Wait || m_status == GachaStatus::End) return;
  const float seconds = platform::Clock::delta();
  if (m_status == GachaStatus::Intro) intro(seconds);
  if (m_start && IsReady()) begin();
  RotateWheel(seconds);
  if (CheckSkip()) return;
  // This counts on during a pause too, since a presentation's sounds go by it while the timeline
  // stands still.
  photo().m_time += seconds;
  if (m_pause || m_status == GachaStatus::Screenshot) return;
  if (!m_playing) return jump(0);
  if (m_time >= kShutter && m_status == GachaStatus::Running) {
    m_status = GachaStatus::Screenshot;
    return jump(kShutter);  // a long frame may have gone on into the flash
  }
  if (m_time < kAfterShutter) SetBirthdayParam(m_time - kStart, true);
  if (m_time >= GetBeginSecond(m_current) && !m_lookingPhoto) {
    HideBirthday();
    RotateAndCloseUpForPhoto();
  }
  // Asked on its own, because rise may just have set m_time back to the photo's begin; the photo
  // then has to come near before it fills the screen.
  if (m_time >= fillsScreen(m_current) && !m_lookingPhoto) showPhoto();
  if (m_time >= waitsForTap(m_current)) {
    m_pause = true;
    m_time = waitsForTap(m_current);
    // For the lower classes the next tap now goes straight to nextPhoto. The best class keeps its
    // status, as its second entry waits for a tap of its own.
    if (classNow() != kBest) m_photoStatus = PhotoStatus::Entry02;
  } else {
    EvaluateTimeline(seconds);
  }
}

void GachaArtManager::intro(float seconds) {
  constexpr float kSpeed = 0.4f, kFrameSpeed = 3;
  // At 0.4 a second the way takes 2.5 seconds; the birthday's frame, three times as fast, is fully
  // seen after about 0.83.
  m_runValue += seconds * kSpeed;
  if (m_runValue > 1) m_status = GachaStatus::Running;
  placeIdols();
  SetBirthdayParam(kFrameSpeed * m_runValue, false);
}

// They come in over the round ground, from the right.
void GachaArtManager::placeIdols() {
  // A way of 3 on a circle of radius 2.98 is 3 / 2.98 radians: the root is turned by about 57.7
  // degrees where the curve gives 0, and not at all where it gives 1.
  constexpr float kWay = 3, kRadius = 2.98f;
  if (m_charaRoot)
    m_charaRoot->setLocalEuler({0, 0, -glm::degrees(kWay * (1 - m_charaIn.at(m_runValue)) / kRadius)});
}

// The player's first tap: the wheel stops, and the wind tells what to hope for.
void GachaArtManager::begin() {
  m_start = false;
  m_playing = true;
  m_time = kStart;
  for (int i = m_count; i < kMost; ++i)
    if (m_photos[i]) m_photos[i]->setActive(false);
  for (auto& idol : m_charas)
    if (idol && idol->mAnimator) idol->mAnimator->setInteger("val", 1);
  Sound::Play(m_windType == WindType::Rainbow ? SE::SE_00_0014 : SE::SE_00_0013);
  if (auto& wind = m_gachaWinds[static_cast<int>(m_windType)]) platform::Node::copy(wind, m_transform);
}

// Both times are set alike, so that comeNear, which spins a photo by m_time - m_bkupTime, doesn't
// take the jump for one long frame.
void GachaArtManager::jump(float seconds) {
  m_time = m_bkupTime = seconds;
  if (!m_director) return;
  m_director->setTime(seconds);
  m_director->evaluate();
}

void GachaArtManager::EvaluateTimeline(float seconds) {
  m_bkupTime = m_time;
  m_time += seconds;
  if (!m_director) return;
  m_director->setTime(m_time);
  m_director->evaluate();
}

void GachaArtManager::RotateWheel(float seconds) {
  if (m_playing) return;
  m_localTime += seconds;
  for (auto& part : m_wheelMtrls)
    if (part) part->material()->set("_LocalTime", m_localTime);
}

// ---------------------------------------------------------------- taps

// True when the frame has nothing more to do.
bool GachaArtManager::CheckSkip() {
  soundsOfPhoto();
  // The tap is used up even when nothing is playing yet, so an early one can't skip something
  // later.
  if (!std::exchange(m_skip, false) || !m_playing) return false;
  if (m_status == GachaStatus::Running) {
    m_status = GachaStatus::Screenshot;
    jump(kShutter);
    for (auto& photo : m_photoInfos)
      if (photo.m_rotateTransform) photo.m_rotateTransform->setLocalEuler(photo.m_rotate);
    HideBirthday();
    return true;
  }
  if (m_status == GachaStatus::Screenshot) {
    m_status = GachaStatus::Running2;
    if (window_) window_->setActive(false);
    Sound::Play(SE::SE_20_0111);
    jump(kAfterShutter);
    return true;
  }
  m_pause = false;
  if (!m_lookingPhoto) {
    // The frame goes on with this time: comeNear ends its way and showPhoto follows. A photo that
    // still shakes ends its rise instead, which sets the clock back, so it has yet to come near.
    m_time = fillsScreen(m_current);
    return false;
  }
  return skipPresentation() || nextPhoto();
}

// First to where the photo rests; false when it does already.
bool GachaArtManager::skipPresentation() {
  auto& animator = photo().m_animator;
  if (!animator) return false;
  const int kind = classNow();
  if (m_photoStatus == PhotoStatus::Entry01) {
    m_photoStatus = PhotoStatus::Entry02;
    bool rests = animator->current().isName(kStay[kind]);
    // The best class has a stop more: this tap starts the second entry, the next goes to kStay2
    // unless the animator is there already, and only from kStay2 does a tap lead on.
    if (kind == kBest) {
      if (!rests) animator->play(kEntry2);
      animator->setTrigger("entry_02");
      return true;
    }
    if (!rests) animator->play(kStay[kind]);
    return !rests;
  }
  if (kind != kBest) return false;
  if (animator->current().isName(kStay2)) {
    animator->setTrigger("out");
    return false;
  }
  animator->play(kStay2);
  photo().m_changeStatus = Second;
  photo().m_time = 0;
  return true;
}

// True after the last one.
bool GachaArtManager::nextPhoto() {
  if (m_current + 1 == m_count) {  // it stays until the result takes its place
    SetEnd();
    FinalizeEx();
    return true;
  }
  m_mainPhotos[m_current]->setActive(false);
  if (m_photos[m_current]) m_photos[m_current]->setActive(false);  // it has been taken from the line
  ShowCard(-1);
  m_lookingPhoto = false;
  m_time = m_bkupTime = GetBeginSecond(++m_current);
  return false;
}

// What is heard while a photo shows itself.
void GachaArtManager::soundsOfPhoto() {
  PhotoInfo& now = photo();
  if (!m_lookingPhoto || !now.m_animator || classNow() == 0) return;
  const std::string state = now.m_animator->current().name;
  // Starts the count for a state once, when the animator first names it. Any status up to `before`
  // will do, so a tap that skips the first sound and leaves Entered doesn't hold up the second.
  auto enter = [&](const char* name, int before, int after) {
    if (state != name || now.m_changeStatus > before || now.m_changeStatus >= after) return;
    now.m_time = 0;
    now.m_changeStatus = after;
  };
  auto sound = [&](const char* name, int after, float seconds, SE cue) {
    if (state != name || now.m_changeStatus != after || now.m_time <= seconds) return;
    Sound::Play(cue);
    now.m_time = 0;
    ++now.m_changeStatus;
  };
  enter(kEntry[classNow()], IsNear, Entered);
  if (classNow() == kBest) {
    sound(kEntry[kBest], Entered, 0.8f, SE::SE_00_0016);
    enter(kEntry2, FirstSound, Second);
    sound(kEntry2, Second, 4.1f, SE::SE_00_0017);
  } else {
    sound(kEntry[classNow()], Entered, 2.7f, SE::SE_00_0017);
  }
}

// ---------------------------------------------------------------- a photo on the line

void GachaArtManager::RotateAndCloseUpForPhoto() {
  PhotoInfo& now = photo();
  if (!m_photos[m_current] || !now.m_rotateTransform) return;
  if (m_changes[m_current] && now.m_changeStatus < IsChosen)
    rise(now);
  else
    comeNear(now);
}

// It shakes until its time is over; then it shows what it is, and its time begins again.
void GachaArtManager::rise(PhotoInfo& now) {
  if (now.m_changeStatus == Waits) {
    now.m_changeStatus = Shakes;
    // The flag is shared with comeNear: a photo that had effect B here gets no effect A later.
    if (!std::exchange(now.m_effectGen, true)) addEffect(m_effectB);
  }
  if (now.m_changeStatus == HasRisen) {
    now.m_changeStatus = IsChosen;
    return;
  }
  const Vec3 off(platform::Random::range(-kShake, kShake), platform::Random::range(-kShake, kShake), 0);
  m_photos[m_current]->setLocalPosition(now.m_position + off);
  if (m_time < fillsScreen(m_current)) return;
  m_photos[m_current]->setLocalPosition(now.m_position);
  for (auto& paint : {now.m_material, now.m_ura})
    if (paint) paint->set("_Weight", 1.f);
  // Back to the photo's begin, so that it has the same 70 frames before it comes near as one that
  // doesn't rise.
  m_time = m_bkupTime = GetBeginSecond(m_current);
  now.m_changeStatus = HasRisen;
  if (!std::exchange(now.m_effectGen2, true)) addEffect(m_effectC);
}

void GachaArtManager::comeNear(PhotoInfo& now) {
  if (now.m_changeStatus < HasSounded) {
    if (m_changes[m_current]) Sound::Play(SE::SE_00_0018);
    Sound::Play(SE::SE_00_0019);
    now.m_changeStatus = HasSounded;
  }
  if (!std::exchange(now.m_effectGen, true)) addEffect(m_effectA);

  platform::Node& paper = *now.m_rotateTransform;
  const float way = std::min(m_time - comesNear(m_current), 1.f);
  if (way <= 0) {
    Vec3 angle = paper.localEuler();
    // Spins by the length of the last step, about 6.7 degrees at 60 frames a second. The angle
    // reached is kept below, whatever the class, because the turn to the front starts from it.
    if (classNow() > 0) paper.setLocalEuler({0, turned(angle.y + (m_time - m_bkupTime) * kSpin), 0});
    m_bkupRot0 = paper.localEuler();
    return;
  }
  if (now.m_changeStatus == HasSounded) {
    Sound::Play(SE::SE_00_0015);
    now.m_changeStatus = IsNear;
  }
  const float turn = m_rotateCurve.at(way), near = m_fadeCurve.at(way);
  m_photos[m_current]->setLocalPosition(glm::mix(now.m_position, kNear, near));
  m_photos[m_current]->setLocalScale(glm::mix(now.m_scale, Vec3(kNearScale), near));
  // The end is 720 and not 0, to give whole turns on the way: from 180, half the turn is 450, set
  // as 90, and the end is set as 0.
  const Vec3 angle = glm::mix(m_bkupRot0, Vec3(0, kTurns, 0), turn);
  paper.setLocalEuler({turned(angle.x), turned(angle.y), turned(angle.z)});
  if (now.m_material) now.m_material->set("_Fuwafuwa", 1 - near);
}

void GachaArtManager::addEffect(const Node& effect) {
  if (effect && m_effectPositions[m_current]) platform::Node::copy(effect, m_effectPositions[m_current]);
}

// It takes the whole screen.
void GachaArtManager::showPhoto() {
  m_lookingPhoto = true;
  m_photoStatus = PhotoStatus::Entry01;
  m_mainPhotos[m_current]->setActive(true);
  auto& animator = photo().m_animator;
  if (!animator) return;
  animator->play(kEntry[classNow()]);
  animator->setTrigger(classNow() == kBest ? "entry_01" : "entry");
}

// ---------------------------------------------------------------- a birthday's frame

void GachaArtManager::SetBirthdayParam(float value, bool hide) {
  if (m_birthday.empty()) return;
  const float seen = std::clamp(hide ? 1 - value : value, 0.f, 1.f);
  for (auto& part : {m_ri_footer, m_ri_header, m_ri_bday})
    if (part) part->setColor({1, 1, 1, seen});
  // Only when fading out. Fading in starts at 0 as well, and hiding the parts then would keep them
  // off, since nothing but waitForLoads turns them on.
  if (hide && seen == 0) HideBirthday();
}

void GachaArtManager::HideBirthday() {
  for (auto& part : {m_ri_footer, m_ri_header, m_ri_bday})
    if (part) part->node().setActive(false);
}

float GachaArtManager::GetBeginSecond(int photo) { return at(500 * photo + 250); }

void GachaArtManager::SetEnd() {
  m_status = GachaStatus::End;
  m_end = true;
}

// The month's pictures go with the stage.
void GachaArtManager::FinalizeEx() {
  for (auto& part : m_wheelMtrls)
    if (part) part->setTexture(nullptr);
}
