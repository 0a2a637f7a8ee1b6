/*
 * Shows the units with a mark on those that have something new, then the stories of the one
 * chosen. A press stores its choice in a public field and calls a callback without arguments, so
 * the scene reads the field to learn what to ask for. The stories must be handed over through
 * SetUnitData before SetEpisodeCapterList builds their list.
 */
#include "game/album/unit_page.h"

#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::EpisodeChapter::UI::UnitEpisodeChapter)

namespace Vexa::Scenes::EpisodeChapter::UI {

using Sound = Util::Sound::Player;

namespace {
void showUnit(int unit, const platform::Ref<platform::RawImage>& image) {
  image->setEnabled(false);
  Util::Loader::Manager::LoadTexture(platform::format("img_story_unit_{0}.png", unit), GroupName, image);
}
}  // namespace

void UnitEpisodeChapter::SetEpisodeView() {
  UnitTopPage->setActive(true);
  UnitEpisodeListPanel->setActive(false);
  // The panels get their buttons and marks once; a second pass would add a second handler to each
  // button. The marks themselves are set anew on every call.
  if (UnitNewBadge.empty()) buildUnits();
  // Units count from 1 and the marks from 0: the mark at index 0 belongs to unit_id 1.
  for (int i = 0; i < MAX_UNIT; ++i)
    UnitNewBadge[i]->setActive(
        std::ranges::any_of(resUnitTop, [&](auto& badge) { return badge->unit_id == i + 1; }));
}

void UnitEpisodeChapter::buildUnits() {
  for (int unit = 1; unit <= MAX_UNIT; ++unit) {
    // Throws when the page has fewer panels than MAX_UNIT.
    auto& panel = UnitEpisodePanel.at(unit - 1);
    UnitNewBadge.push_back(Common::UI::Badge::View::CreateUpdate(panel->find("null_ui_icon_mark")));
    auto button = panel->find("Image_unit");
    showUnit(unit, button->find("print/picture")->component<platform::RawImage>());
    button->component<platform::Button>()->onClick().add({this, [this, unit] {
                                                            Sound::PlayOk();
                                                            selectUnitId = unit;
                                                            onClickStartEpisodeUnit();
                                                          }});
  }
}

void UnitEpisodeChapter::SetEpisodeCapterList() {
  UnitTopPage->setActive(false);
  UnitEpisodeListPanel->setActive(true);
  showUnit(selectUnitId, UnitSelectSpritePanel);
  // Without a record for the unit, the title is just the suffix.
  auto unit = Context::data().basedata()->GetCharaUnitBase(selectUnitId);
  title->setText((unit ? unit->name : "") + " ストーリー");

  std::vector<Story> stories;
  for (auto& story : resUnitData) {
    auto base = Context::data().basedata()->GetStoryData(story->story_id);
    // A story that the master data doesn't know is left out, as its name and condition come from
    // there.
    if (!base) continue;
    // A locked story shows its condition as its text, and its press opens the window with that
    // condition instead of starting the story. selectUnitStoryId stays as it was.
    if (story->is_lock)
      stories.push_back(
          {.text = base->open_condition,
           .label = "開放条件",
           .isLocked = true,
           .press = {this, [this, base] { ShowCondition(base->open_condition, onClickGoChapter); }}});
    else
      stories.push_back({.text = base->name, .isNew = story->is_badge, .press = {this, [this, id = base->id] {
                                                                                   Sound::PlayOk();
                                                                                   // Set before the callback, which carries no id of
                                                                                   // its own.
                                                                                   selectUnitStoryId = id;
                                                                                   onClickStartDrama();
                                                                                 }}});
  }
  list->Show(stories);
}

}  // namespace Vexa::Scenes::EpisodeChapter::UI
