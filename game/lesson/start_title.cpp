/*
 * Fills the title with its texts and an icon from the master data, then shows it with a sound and
 * one run of its clip.
 */
#include "game/lesson/start_title.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/lesson/play_once.h"

KNOWN(Vexa::Scenes::Drama::Lesson::StartTitle::View)
KNOWN(Vexa::Scenes::Drama::Lesson::LessonEndSimpleAnimView)

namespace Vexa::Scenes::Drama::Lesson::StartTitle {

void View::SetStatus(const std::string& title, const std::string& subTitle, int iconId) {
  title_txt->setText(title);
  sub_title_txt->setText(subTitle);
  auto icon = Context::data().basedata()->GetIconBase(iconId);
  if (!icon) return;
  sprManager->SetDict();
  // Only the part after the last slash names the sprite. Without a slash, npos + 1 wraps to 0 and
  // the whole name is taken.
  lesson_icon->setSprite(sprManager->GetSprite(icon->file.substr(icon->file.rfind('/') + 1)));
}

void View::Entry(platform::Callback<> ended) {
  Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0050);
  node().setActive(true);
  PlayOnce(root_anim, "entry_out", std::move(ended));
}

}  // namespace Vexa::Scenes::Drama::Lesson::StartTitle
