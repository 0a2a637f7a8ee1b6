/*
 * Steps through the shows and their sections: show() builds a stage and takes its director, and
 * the buttons then move, hold or replace that stage. The director belongs to the current stage, so
 * both are replaced together.
 */
#include "game/debug/show_scene.h"

#include "game/minigame/live/stage/rehearsal.h"

KNOWN(Vexa::Scenes::Show::Scene)
KNOWN(Vexa::Scenes::Show::View)

namespace Vexa::Scenes::Show {

void View::OnShow() { next(show_, Rehearsal::kShows); }

void View::OnSection() {
  auto* sections = director_->track("Sections");
  if (!sections) return;
  for (auto* clip : sections->clips())
    if (clip->start > director_->time()) return go(clip->start - director_->time());
  show();
}

void View::OnHold() {
  auto show = stage_->component<TimelineManagerMG00>();
  show->setEnabled(!show->enabled());
}

void View::go(double seconds) { stage_->component<TimelineManagerMG00>()->MoveOn(seconds); }

void View::show() {
  if (stage_) stage_->remove();
  // show_ counts from 0, the shows here from 1.
  auto show = Rehearsal::begin(show_ + 1);
  show->m_goNext = true;
  stage_ = &show->node();
  director_ = stage_->component<platform::Director>();
}

void View::update() {
  std::string section;
  if (auto* sections = director_->track("Sections"))
    for (auto* clip : sections->clips())
      if (clip->playing()) section = clip->node().name();
  if (std::exchange(section_, section) != section)
    label->setText("song " + std::to_string(show_ + 1) + "  " + section);
}

}  // namespace Vexa::Scenes::Show
