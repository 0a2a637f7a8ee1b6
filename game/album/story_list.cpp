/*
 * Fills the lists of the album from plain descriptions: a line for each story, a picture for each
 * month or event, and a window for what is locked. Callers put the text, the state and a callback
 * into Story or Picture, and the cells only show them and pass the press on. StoryList also
 * remembers which lines have been read, so that its filter can hide them without building the list
 * again.
 */
#include "game/album/story_list.h"

#include "game/album/album_page.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/ui/window/text_window.h"
#include "platform/templates/templates.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::EpisodeChapter::UI::PictureList)
KNOWN(Vexa::Scenes::EpisodeChapter::UI::StoryCell)
KNOWN(Vexa::Scenes::EpisodeChapter::UI::StoryList)

namespace Vexa::Scenes::EpisodeChapter::UI {

using Sound = Util::Sound::Player;

void StoryCell::Show(const Story& story) {
  constexpr std::string_view kWideSpace = "　";  // after the name of a unit or an event
  std::string text = story.text;
  // Only the first wide space becomes a line break, later ones stay. Its size is counted in bytes,
  // more than one in UTF-8, so the whole character is replaced.
  if (auto at = text.find(kWideSpace); at != text.npos) text.replace(at, kWideSpace.size(), "\n");
  desc_txt->setText(story.isLocked ? "" : text);
  lock_txt->setText(story.isLocked ? text : "");
  base_episode->setActive(!story.isLocked && !story.isSpecial);
  base_story_02_sp->setActive(!story.isLocked && story.isSpecial);
  base_lock->setActive(story.isLocked);
  null_ui_icon_new->setActive(story.isNew);
  null_ui_btn_m_blue->Setup(story.label, story.press);
}

// ---------------------------------------------------------------- the list

void StoryList::awake() {
  if (filter) filter->SetAct(platform::Callback<>(this, [this] { showUnread(!onlyNew); }));
}

void StoryList::Show(const std::vector<Story>& stories) {
  // Goes through a copy of the children, since removing a node changes the list it is in.
  for (auto* old : std::vector(scroll->content()->children())) old->remove();
  read_.clear();
  for (auto& story : stories) {
    auto cell =
        platform::Templates::create("Prefabs/Scenes/EpisodeChapter/UI/piece/story_cell", scroll->content());
    cell->component<StoryCell>()->Show(story);
    if (!story.isNew) read_.push_back(cell);
  }
  // Resets the filter, its label and the "none" node left from the stories before. It comes ahead
  // of the layout, so that the layout is made with every line visible.
  showUnread(false);
  platform::rebuildLayout(*scroll->content());
  scroll->stopMovement();
  scroll->setNormalizedPosition({0, 1});
}

void StoryList::showUnread(bool only) {
  onlyNew = only;
  for (auto& cell : read_) cell->setActive(!only);
  // True when every line is a read one: with three stories and one new, 2 isn't 3 and the node
  // stays hidden. An empty list counts as all read, as 0 equals 0.
  none->setActive(only && read_.size() == scroll->content()->children().size());
  if (filter) filter->SetOneLineLabel(only ? "全て表示する" : "未読を表示する");
}

// ---------------------------------------------------------------- pictures

void PictureList::Show(const std::vector<Picture>& pictures) {
  // Kept outside the loop, because the right picture goes into the row that the left one made. Of
  // three pictures, the third makes a second row, whose right half is hidden as 3 < 3 fails.
  platform::Ref<platform::Node> row;
  for (std::size_t i = 0; i < pictures.size(); ++i) {
    bool isLeft = i % 2 == 0;
    if (isLeft) {
      row = platform::Templates::create("Prefabs/Scenes/EpisodeChapter/UI/piece/picture_row", content);
      row->find("raw_event_02")->setActive(i + 1 < pictures.size());
    }
    auto picture = row->find(isLeft ? "raw_event_01" : "raw_event_02");
    auto image = picture->find("print/picture")->component<platform::RawImage>();
    image->setEnabled(false);
    Util::Loader::Manager::LoadTexture(pictures[i].file + ".png", GroupName, image);
    picture->component<platform::Button>()->onClick().add(pictures[i].press);
    auto veil = picture->find("print/locked");
    // A condition alone marks a picture as locked; its press is attached all the same.
    bool isLocked = !pictures[i].condition.empty();
    veil->setActive(isLocked);
    if (!isLocked) continue;
    image->setColor({0.28f, 0.3f, 0.5f, 1});
    veil->find("name")->component<platform::Text>()->setText(pictures[i].name);
    veil->find("condition/txt")->component<platform::Text>()->setText(pictures[i].condition);
  }
}

// ---------------------------------------------------------------- what is locked

void ShowCondition(const std::string& text, platform::Callback<> go, bool hasSound) {
  using Window = Common::UI::TextWindow::View;
  auto window = Window::Create("開放条件", text, {}, Window::BUTTON_TYPE::Type2);
  // The buttons' functions copy `go` and `hasSound`, because they run after this function has
  // returned.
  window->SetButton(0, "閉じる", Window::BUTTON_COLOR::White,
                    {window.get(),
                     [=] {
                       if (hasSound) Sound::PlayCancel();
                     }},
                    true);
  window->SetButton(1, "移動する", Window::BUTTON_COLOR::Blue,
                    {window.get(),
                     [=] {
                       if (hasSound) Sound::PlayOk();
                       go();
                     }},
                    true);
}

}  // namespace Vexa::Scenes::EpisodeChapter::UI
