/*
 * Tries out one living figure, shown, with listeners around it. Each button steps an index,
 * applies it to the figure and, except for light and listeners, has write() put the state into the
 * label. update() moves the mouth, turns the listeners towards the figure's head and, while runs_
 * is set, presses the buttons itself every two seconds.
 */
#include "game/debug/living_scene.h"

#include "framework/living/acting.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::Living::Scene)
KNOWN(Vexa::Scenes::Living::View)

namespace Vexa::Scenes::Living {

using QRVFW::Living::Acting;
using QRVFW::Living::Light;

namespace {

constexpr const char* kIdols[] = {"a1", "a2", "a3", "a4", "a5", "b1", "b2", "b3", "b4",
                                  "c1", "c2", "c3", "c4", "d1", "d2", "d3", "e1", "e2"};
// kDay names no values and so is whatever Light has by default.
const Light kDay,
    kDusk{.lit = {1, 0.9f, 0.84f, 1},
          .shade = {0.72f, 0.62f, 0.82f, 1},
          .edge = {0.6f, 0.34f, 0.2f, 1},
          .air = {1, 0.82f, 0.84f, 0.35f},
          .direction = {0.9f, 0.4f}},
    kNight{.lit = {0.72f, 0.78f, 1, 1},
           .shade = {0.45f, 0.48f, 0.72f, 1},
           .edge = {0.3f, 0.42f, 0.6f, 1},
           .air = {0.8f, 0.86f, 1, 0.3f},
           .direction = {-0.5f, 0.85f}};

}  // namespace

void View::show() {
  // pose_ counts from 0, the figure's poses from 1.
  shown->show(kIdols[idol_], pose_ + 1);
  write();
}

void View::OnFace() {
  face_ = (face_ + 1) % static_cast<int>(Acting::get().expressions.size());
  shown->setExpression(face_);
  write();
}

void View::OnMotion() {
  auto& motions = Acting::get().motions;
  motion_ = (motion_ + 1) % static_cast<int>(motions.size());
  shown->move(motions[motion_].name);
  write();
}

void View::OnLook() {
  auto& looks = Acting::get().looks;
  // After the last comes -1, no look at all: with three looks the round is -1, 0, 1, 2, -1. Faces
  // and motions go straight back to 0.
  look_ = look_ + 1 < static_cast<int>(looks.size()) ? look_ + 1 : -1;
  shown->look(look_ < 0 ? "" : looks[look_].name);
  write();
}

void View::OnLight() {
  light_ = (light_ + 1) % 3;
  const Light& light = light_ == 0 ? kDay : light_ == 1 ? kDusk : kNight;
  shown->setLight(light);
  for (auto& listener : listeners) listener->setLight(light);
}

void View::OnListeners() {
  for (auto& listener : listeners) listener->node().setActive(!listener->node().active());
}

void View::write() {
  auto& acting = Acting::get();
  std::string text = std::string(kIdols[idol_]) + "  pose " + std::to_string(pose_ + 1) + "\n" +
                     std::to_string(face_) + " " + acting.expressions[face_].name;
  // A negative motion or look means none was chosen; it must not be used as an index.
  if (motion_ >= 0) text += "  " + acting.motions[motion_].name;
  if (look_ >= 0) text += "  look " + acting.looks[look_].name;
  label->setText(text);
}

void View::update() {
  float before = time_;
  time_ += platform::Clock::delta();
  // Syllables, as a voice would have them.
  float syllable = std::abs(std::sin(time_ * 11)) * (std::sin(time_ * 2.3f) > -0.6f ? 1 : 0);
  // The mouth lies between 0.25 and 0.85 while talking. When the slow sine falls below -0.6 the
  // syllables pause and 0.25 remains.
  shown->setMouthOpen(talks_ ? 0.25f + 0.6f * syllable * std::abs(std::sin(time_ * 3.7f)) : 0);
  for (auto& listener : listeners) listener->lookAt(shown->headPlace());
  // True once in each two seconds, when the halved time passes a whole number: from 3.98 to 4.01
  // it goes from 1 to 2.
  if (runs_ && std::floor(time_ / 2) != std::floor(before / 2)) {
    // Comes first, as the next two tests read the new face_: odd faces bring a new motion, and the
    // return to face 0 brings the next idol.
    OnFace();
    if (face_ % 2) OnMotion();
    if (!face_) OnIdol();
  }
}

}  // namespace Vexa::Scenes::Living
