/*
 * Runs the live show from one clock. update() moves m_time along, sets the director to it and
 * evaluates the timeline, first in a loop that waits for the song, then through the song itself.
 * Balloons, light sticks, the spotlight and the special appeal cut into this, and solo() changes
 * the camera track for the first three. Requests wait as m_go flags, which update() takes down
 * when it serves them. m_time goes on during an appeal, so the show returns in step with the
 * music.
 */
#include "game/minigame/live/stage/live_stage.h"

#include "framework/ui/manager.h"
#include "game/chara/cat_eye_controller.h"
#include "game/minigame/live/song_time.h"
#include "platform/core/clock.h"
#include "platform/render/material.h"

KNOWN(TimelineManagerMG00)

using platform::Color;
using platform::Material;
using platform::Ref;

namespace {

// About 3.33 seconds, in which colorAudience() runs through its colours three and a third times.
constexpr float kSupportSeconds = 200 / 60.f;
constexpr Color kWhite{1, 1, 1, 1};

// Lamps and all that stands around the idols read it; they themselves are lit by layer.
void tellLight(Color color, Color back = {0, 0, 0, 0}) {
  Material::setGlobal("_SDChara_Light_Color", platform::Vec4(color.r, color.g, color.b, color.a));
  Material::setGlobal("_BackLight", platform::Vec4(back.r, back.g, back.b, back.a));
}

Color over(const std::vector<Color>& colors, float share) {
  // With three colours, a share of 0.75 gives 1.5: halfway between the second and the third. A
  // share of 1 lands on the last colour, and the min below keeps its neighbour within the list.
  // The list must not be empty, which the caller checks.
  float at = share * static_cast<float>(colors.size() - 1);
  auto first = static_cast<std::size_t>(at);
  const Color &a = colors[first], &b = colors[std::min(first + 1, colors.size() - 1)];
  float part = at - static_cast<float>(first);
  return {glm::mix(a.r, b.r, part), glm::mix(a.g, b.g, part), glm::mix(a.b, b.b, part), 1};
}

}  // namespace

// ---------------------------------------------------------------- life

void TimelineManagerMG00::awake() { Material::setGlobal("_MovieColor", platform::Vec4(0, 0, 0, 1)); }

void TimelineManagerMG00::start() {
  m_flag = Status::Loop;
  if (!m_debug) return;
  constexpr int kMany = 100;
  DataLoad({}, {}, {}, 0, kMany);
  Init(kMany);
}

void TimelineManagerMG00::destroy() {
  // Comes first, while the idols are still known, to give them back their light and their
  // visibility.
  dropAiming();
  // A camera below this node goes with it; one that hangs elsewhere has to be removed by hand.
  if (m_linkSkillCamera && !m_linkSkillCamera->isBelow(node())) m_linkSkillCamera->remove();
  for (auto& thing : soloThings_)
    if (thing) thing->remove();
  // These values are global to the shaders and would otherwise tint whatever is shown next.
  tellLight(kWhite);
  QRVFW::uGUI::Manager::ClearGroup(GROUP);
  Vexa::Util::Loader::Manager::UnLoadGroup(GROUP);
}

// Another screen lies over all of it.
void TimelineManagerMG00::Disable() {
  dropAiming();
  // This also stops update(), which takes a disabled director outside an appeal for the end of the
  // show.
  if (_director) _director->setEnabled(false);
  if (_mainCamera) _mainCamera->setActive(false);
  tellLight(kWhite);
  if (mColorLight) mColorLight->setBack({0, 0, 0, 0});  // the idols go on to another place
}

// ---------------------------------------------------------------- frame by frame

double TimelineManagerMG00::loopEnd() const { return m_loopFrame > 0 ? m_loopFrame / 60 : tuneBegins_; }

// A show waits for four bars before its song.
double TimelineManagerMG00::bar() const { return std::max(loopEnd() / 4, 0.5); }

bool TimelineManagerMG00::IsEnd() const {
  return _director && _director->time() > _director->duration() - 0.5;
}

void TimelineManagerMG00::solo(const std::string& track) {
  if (!m_muter) return;
  m_muter->trackName = track;
  m_muter->update();  // the cut comes with this frame
}

void TimelineManagerMG00::move() {
  m_supportTime += platform::Clock::delta();
  if (m_flag == Status::Loop) {
    m_time += platform::Clock::delta();
    // Starts over from 0 and doesn't carry over what went past the end.
    if (m_time > loopEnd()) m_time = 0;
    return;
  }
  // The song begins where the loop ends: with a loop of 8 seconds, m_time 20 is second 12 of the
  // song.
  float step = Vexa::Scenes::MiniGame::MG00::songStep(m_time - loopEnd());
  m_time += step;
  // The same step as the show's, so an appeal follows the music that is heard as well.
  m_linkTime += step;
}

void TimelineManagerMG00::update() {
  if (!_director || !m_isLoadEnd) return;
  // StopMain() disables the director during an appeal too, so the flag has to tell the two cases
  // apart.
  if (!_director->enabled() && m_flag != Status::Linkskill) return;  // the show is over
  if (mColorLight) tellLight(mColorLight->color(), mColorLight->back());
  // Counts four beats to a bar: with bars of 2 seconds, m_time 3 gives 6.
  Material::setGlobal("_Beat", platform::Vec4(static_cast<float>(m_time / bar() * 4), 0, 0, 0));
  // In its last half second the show's clock stands still. An appeal that runs past this point
  // still needs move(), or it would never end.
  if (IsEnd() && m_flag != Status::Linkskill)
    m_flag = Status::END;
  else
    move();
  if (std::exchange(m_goNext, false)) {
    m_flag = Status::Main;
    // Cuts the waiting loop short and goes straight to the song's first beat.
    m_time = loopEnd();
    solo(m_mainName);
  }
  // While an appeal plays, the main timeline must not be evaluated. Requests for balloons or light
  // sticks keep their flags and are served after it.
  if (DoSSA()) return;
  if (std::exchange(m_goBaloon, false)) beginSupport(Status::Baloon, "Baloon", m_baloonGo[m_supportIndex]);
  if (std::exchange(m_goPsyllium, false)) {
    beginSupport(Status::Psyllium, "Sai", m_psylliumGo[m_supportIndex]);
    // Has to follow beginSupport(), whose endSupport() shows the common light sticks again.
    if (m_commonPsyllium) m_commonPsyllium->setActive(false);
  }
  if (m_flag == Status::Psyllium) colorAudience();
  _director->setTime(m_time);
  _director->evaluate();
  // After evaluate(), because the dance has only now moved her to this frame's place.
  standBeforeAimed();
  if ((m_flag == Status::Baloon || m_flag == Status::Psyllium) && m_supportTime > kSupportSeconds)
    endSupport();
}

// ---------------------------------------------------------------- what the player gives

void TimelineManagerMG00::beginSupport(Status status, const char* camera, const Node& effect) {
  endSupport();  // the one before may still be there
  // Must follow endSupport(), which would set the flag back to Main.
  m_flag = status;
  m_supportTime = 0;
  solo(camera);
  if (effect) m_supportEffect = platform::Node::copy(effect, &node());
}

void TimelineManagerMG00::endSupport() {
  if (m_flag == Status::Baloon || m_flag == Status::Psyllium) {
    m_flag = Status::Main;
    solo(m_mainName);
  }
  // Outside the condition, because a spotlight's effect is kept here too while the flag stays at
  // Main.
  if (m_supportEffect) std::exchange(m_supportEffect, nullptr)->remove();
  if (m_commonPsyllium) m_commonPsyllium->setActive(true);
}

void TimelineManagerMG00::colorAudience() {
  auto sea = _validStage ? _validStage->componentBelow<VexaStagePsylliumManager>() : nullptr;
  if (!sea || m_gradient.size() != kVariants || m_gradient[m_supportIndex].colors.empty()) return;
  // Only the fraction counts, so the colours run through once a second: 2.25 s gives a share of
  // 0.25.
  sea->SetColor(over(m_gradient[m_supportIndex].colors, m_supportTime - std::floor(m_supportTime)));
  sea->SetWeight(m_psyllium_value);
}

TimelineManagerMG00::Node TimelineManagerMG00::GetSpotLight(int) {
  // Made on the first call and handed out again until endSupport() or SetAiming() with an empty
  // node removes it.
  if (!m_supportEffect && m_spotlightGo[m_supportIndex])
    m_supportEffect = platform::Node::copy(m_spotlightGo[m_supportIndex], &node());
  return m_supportEffect;
}

void TimelineManagerMG00::SetAiming(const Node& pelvis) {
  // Meanwhile the game dims the light.
  if (auto* light = _director ? _director->track("Light") : nullptr) light->setEnabled(!pelvis);
  // Cleared before hideOthers(), which shows everybody when nobody is aimed at.
  aimed_ = nullptr;
  if (!pelvis) {
    if (m_laser) std::exchange(m_laser, nullptr)->remove();
    if (m_supportEffect) std::exchange(m_supportEffect, nullptr)->remove();
    hideOthers();
    return solo(m_mainName);
  }
  if (m_laserGo[m_supportIndex] && !m_laser)
    m_laser = platform::Node::copy(m_laserGo[m_supportIndex], &node());
  auto dancer =
      std::ranges::find_if(dancers_, [&](auto& one) { return one.figure && pelvis->isBelow(*one.figure); });
  // The whole figure is aimed at when the pelvis belongs to a known dancer, else the pelvis
  // itself.
  aimed_ = dancer == dancers_.end() ? pelvis : dancer->figure;
  // The camera takes its place before solo() cuts to it, so the first picture is already right.
  standBeforeAimed();
  hideOthers();
  solo("Spotlight");
}

// Who leaves a show in the middle of a light takes its idols along to the next screen.
void TimelineManagerMG00::dropAiming() {
  if (!aimed_) return;
  // Before SetAiming(), which forgets whom the light was on.
  if (auto face = aimed_->componentBelow<CatEyeController>(true)) face->SetSpotLight(0);
  SetAiming({});
}

// She has the picture to herself: the dance would lead others before her face, and their hair swings far.
void TimelineManagerMG00::hideOthers() {
  for (auto& dancer : dancers_) {
    if (!dancer.figure) continue;
    bool isShown = !aimed_ || dancer.figure == aimed_;
    // Only the pictures are switched off. The figures stay active.
    for (auto& part : dancer.figure->componentsBelow<platform::Graphic>(true)) part->setEnabled(isShown);
  }
}

// Wherever the dance leads her.
void TimelineManagerMG00::standBeforeAimed() {
  if (!aimed_ || !_aimCamera) return;
  constexpr float kBefore = 1.5f, kAside = 0.2f;  // her portrait lies on the left
  platform::Vec3 place = aimed_->position();
  // Keeps the camera's own height: for an idol at x 1 and z 0 it goes to x 1.2 and z 1.5.
  _aimCamera->setPosition({place.x + kAside, _aimCamera->position().y, place.z + kBefore});
}

// ---------------------------------------------------------------- the appeal

// True while the appeal plays in place of the show.
bool TimelineManagerMG00::DoSSA() {
  auto* manager = linkSkill_ ? linkSkill_->component<LinkskillManagerMG00>().get() : nullptr;
  // Without a player the request stays up and the show goes on.
  if (m_goLinkSkill && m_linkskillPlayer) {
    m_goLinkSkill = false;
    // Before the flag changes to Linkskill, since endSupport() goes by the old flag to bring back
    // the main camera track.
    endSupport();
    StopMain();
    if (m_linkSkillCamera) m_linkSkillCamera->setActive(true);
    if (m_lowRes) m_lowRes->SetRenderTexture(m_linkSkillCamera);
    linkSkill_->setActive(true);
    for (auto& dancer : dancers_)  // its places are counted from the middle
      if (dancer.figure) {
        // Kept for ReturnToMain(), which puts each dancer back where she stood.
        dancer.place = dancer.figure->localPosition();
        dancer.figure->setLocalPosition(platform::Vec3(0));
      }
    // The live stage is hidden only when the appeal brings its own; otherwise the appeal plays on
    // it.
    if (manager && manager->SetActive(true) && _validStage) _validStage->setActive(false);
    m_flag = Status::Linkskill;
  }
  if (m_flag != Status::Linkskill) return false;
  // Reached in the frame of the start as well, so the appeal's first picture comes without a gap.
  if (m_linkskillPlayer && m_linkTime < m_linkskillPlayer->duration()) {
    m_linkskillPlayer->setTime(m_linkTime);
    m_linkskillPlayer->evaluate();
    return true;
  }
  // The appeal may have left its own colour behind.
  if (mColorLight) mColorLight->setColor(kWhite);
  ReturnToMain();
  if (manager) manager->SetActive(false);
  if (linkSkill_) linkSkill_->setActive(false);
  if (m_linkSkillCamera) m_linkSkillCamera->setActive(false);
  if (_validStage) _validStage->setActive(true);
  // Still true in this last frame; the main timeline is evaluated again from the next one on.
  return true;
}

void TimelineManagerMG00::EndLinkSkill() {
  // Only moves the appeal's time to its end. The next DoSSA() sees that and does the clearing up.
  if (m_linkskillPlayer) m_linkTime = m_linkskillPlayer->duration();
}

void TimelineManagerMG00::StopMain() {
  if (_mainCamera) _mainCamera->setActive(false);
  _director->setEnabled(false);
  // Nine seconds into the song with bars of 2 seconds, the appeal starts at its second 1. The max
  // keeps the time from being negative before the song.
  m_linkTime = std::fmod(std::max(m_time - loopEnd(), 0.), bar());  // its beats are the song's
}

// The song has gone on meanwhile, and so has the time of its show.
void TimelineManagerMG00::ReturnToMain() {
  m_flag = Status::Main;
  for (auto& dancer : dancers_)
    if (dancer.figure) dancer.figure->setLocalPosition(dancer.place);
  // Without this, update() would take the show for finished, now that the flag is Main again.
  _director->setEnabled(true);
  if (_mainCamera) _mainCamera->setActive(true);
}

void TimelineManagerMG00::EndLose() {
  // Does nothing in any other shot, so it can't cut into a spotlight or a support.
  if (m_muter && m_muter->trackName == "Lose") startRoutine(leaveLose());
}

platform::Routine TimelineManagerMG00::leaveLose() {
  co_yield platform::Wait{};
  solo(m_mainName);
  for (auto& dancer : dancers_)
    if (auto face = dancer.figure ? dancer.figure->componentBelow<CatEyeController>(true) : nullptr)
      face->m_lowTension = false;
}

// ---------------------------------------------------------------- camera, light, screens

Ref<platform::Camera> TimelineManagerMG00::MainCamera() const {
  // Follows the flag, so ask again after an appeal begins or ends instead of keeping the result.
  const Node& camera = m_flag == Status::Linkskill ? m_linkSkillCamera : _mainCamera;
  return camera ? camera->componentBelow<platform::Camera>(true) : Ref<platform::Camera>();
}

void TimelineManagerMG00::ResetAmbientColor() {
  CatEyeController::ResetAmbientColor();
  if (m_stm) m_stm->setEnabled(false);
}

const std::string& TimelineManagerMG00::operator[](int slot) const {
  // Static because a reference to it is returned. The movie clips pass over an empty name, so a
  // slot out of range does no harm there.
  static const std::string none;
  return slot >= 0 && slot < std::ssize(m_movie) ? m_movie[slot] : none;
}

// Weak devices show a still picture in place of each movie.
void TimelineManagerMG00::SetMovie(const std::string& movie, int idx) {
  if (!screens_) return;
  if (VexaCameraLowResolution::GetPerformance()) return screens_->SetMovie(movie, idx);
  // Without a picture for this screen, the screen stays as it is.
  if (m_stm && idx >= 0 && idx < std::ssize(m_stm->movieImages()))
    screens_->ShowStill(idx, m_stm->movieImages()[idx]);
}

void TimelineManagerMG00::AddMovie(const std::string& movie, int idx) {
  // Weak devices queue nothing: the still picture from SetMovie() remains.
  if (screens_ && VexaCameraLowResolution::GetPerformance()) screens_->AddMovie(movie, idx);
}

void TimelineManagerMG00::PlayMovie(int idx) {
  if (screens_ && VexaCameraLowResolution::GetPerformance()) screens_->Play(idx);
}

void TimelineManagerMG00::StopMovie() {
  if (screens_ && VexaCameraLowResolution::GetPerformance()) screens_->Stop(0);
}

void TimelineManagerMG00::PauseMovie() {
  if (screens_ && VexaCameraLowResolution::GetPerformance()) screens_->PauseMovie();
}

void TimelineManagerMG00::RestartMovie() {
  if (screens_ && VexaCameraLowResolution::GetPerformance()) screens_->RestartMovie();
}

bool TimelineManagerMG00::IsPlayMovie() const { return screens_ && screens_->IsPlayMovie(); }

std::string TimelineManagerMG00::BGM() const {
  std::string name = m_awb;
  // Takes out the ending wherever it occurs: "song.awb" becomes "song", and a name without it
  // stays whole.
  for (std::size_t at; (at = name.find(".awb")) != std::string::npos;) name.erase(at, 4);
  return name;
}
