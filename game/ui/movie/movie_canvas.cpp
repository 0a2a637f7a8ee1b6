/*
 * Runs a movie on a full-screen canvas and reports how it ended. Play starts the controller and
 * holds the frame rate down; update then polls the status until the movie ends or fails, and Stop
 * puts everything back and calls onMovieEnd. PlayFadeIn wraps the same path in a fade to black
 * before and a fade back after. By default a tap pauses the movie for a question, whose answer
 * leads to Stop or lets the movie go on.
 */
#include "game/ui/movie/movie_canvas.h"

#include "framework/ui/manager.h"
#include "game/common/settings.h"
#include "platform/animation/tween.h"
#include "platform/core/clock.h"
#include "platform/render/material.h"
#include "platform/render/window.h"

KNOWN(Vexa::Common::UI::CRIMovieCanvas)

namespace Vexa::Common::UI {

using platform::Callback;
using platform::Clock;
using platform::Color;
using platform::MovieStatus;
using platform::Ref;
using platform::Window;
using Settings = Util::UserSetting::Manager;

Ref<CRIMovieCanvas> CRIMovieCanvas::Create(const Ref<platform::Node>& parent, const std::string& group) {
  return QRVFW::uGUI::Manager::Create<CRIMovieCanvas>("Prefabs/UI/Common/CRIMovieCanvas",
                                                      {.root = parent, .group = group});
}

void CRIMovieCanvas::start() {
  // The lambda looks onTapEvent up at each tap, so the default set below, or a callback given
  // later, is the one that runs.
  tapTrigger->onClick().add({this, [this] { onTapEvent(); }});
  if (!onTapEvent) onTapEvent = {this, [this] { askToSkip(); }};
}

// ---------------------------------------------------------------- playing

void CRIMovieCanvas::Play(const std::string& file) {
  holdFrameRate();
  // update lowers this when a movie is over, and Stop turns the taps off, so both are set again
  // for the next movie.
  needStateCheck = true;
  tapTrigger->setEnabled(true);
  criMovieController->setFile(file);
  criMovieController->setVolume(Settings::MuteBGM ? 0 : Settings::VolumeBGM);
  platform::Material::setGlobal("_MovieColor", platform::Vec4(1));
  criMovieController->play();
}

void CRIMovieCanvas::PlayFadeIn(const std::string& file, float time, Color) {
  isFadeMode = true;
  fadeTime = time;
  // No question before there is a movie to skip; Play turns the taps on again.
  tapTrigger->setEnabled(false);
  fadeBackground(0, 1, {this, [this, file] { Play(file); }});
}

void CRIMovieCanvas::fadeBackground(float from, float to, Callback<> ended) {
  auto show = [this](float alpha) { bgImage->setColor({0, 0, 0, alpha}); };
  show(from);
  platform::Tween::value(&bgImage->node(), from, to,
                         {.seconds = fadeTime, .unscaled = true, .onEnd = std::move(ended)}, {this, show});
}

void CRIMovieCanvas::Pause(bool pause) {
  MovieStatus now = status();
  bool isOver = now == MovieStatus::Stopped || now == MovieStatus::PlayEnd || now == MovieStatus::Error ||
                now == MovieStatus::Stopping;
  if (!isOver) criMovieController->setPaused(pause);
}

void CRIMovieCanvas::update() {
  if (!needStateCheck) return;
  MovieStatus now = status();
  if (now != MovieStatus::PlayEnd && now != MovieStatus::Error) return;
  // Lowered before the callbacks: an end is told once, and a Play called from onMovieError can
  // raise it again.
  needStateCheck = false;
  if (now == MovieStatus::Error && onMovieError)
    onMovieError();
  else
    Stop();  // also a movie that can't be shown: nobody would go on otherwise
}

void CRIMovieCanvas::Stop() {
  closeQuestion();
  restoreFrameRate();
  tapTrigger->setEnabled(false);
  criMovieController->stop();
  // Comes last, since the owner may remove the canvas in onMovieEnd.
  if (isFadeMode)
    fadeBackground(1, 0, {this, [this] { onMovieEnd(); }});
  else
    onMovieEnd();
}

void CRIMovieCanvas::destroy() {
  // Removing the canvas during a movie skips Stop, so the question and the frame rate are dealt
  // with here; after a Stop both calls do nothing.
  closeQuestion();
  restoreFrameRate();
}

// ---------------------------------------------------------------- the frame rate

void CRIMovieCanvas::holdFrameRate() {
  // Saved only once: a second Play during a movie would otherwise store 30 as the rate to go back
  // to.
  if (_fps < 0) _fps = Clock::targetFrameRate(), _vsync = Window::verticalSync();
  Window::setVerticalSync(2);
  Clock::setTargetFrameRate(30);
}

void CRIMovieCanvas::restoreFrameRate() {
  if (_fps < 0) return;
  // The exchange leaves -1, which marks that nothing is held.
  Window::setVerticalSync(std::exchange(_vsync, -1));
  Clock::setTargetFrameRate(std::exchange(_fps, -1));
}

// ---------------------------------------------------------------- skipping

void CRIMovieCanvas::askToSkip() {
  if (_view_dialog) return;
  Pause(true);
  _view_dialog = Scenes::Dialog::UI::View::Create({.title = "一時停止",
                                                   .msg = "ムービーをスキップしますか？",
                                                   .size = Dialog::Size::S,
                                                   .buttons = Dialog::Button::OkCancel(),
                                                   .layer = QRVFW::uGUI::Layer::System},
                                                  {this, [this](int index) {
                                                     // Forgotten first, so that closeQuestion, called by
                                                     // Stop, doesn't dispose of the dialog that is just
                                                     // answering.
                                                     _view_dialog = nullptr;
                                                     if (index == 0)
                                                       Stop();
                                                     else
                                                       Pause(false);
                                                   }});
}

void CRIMovieCanvas::closeQuestion() {
  if (_view_dialog) std::exchange(_view_dialog, nullptr)->Dispose();
}

}  // namespace Vexa::Common::UI
