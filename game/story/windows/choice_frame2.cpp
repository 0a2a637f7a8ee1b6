/*
 * Lets the reader answer with text cells, which are created when needed and used again for later
 * questions. SetChoiceFrames fills them and starts the guard time, a tap or the AUTO mode leads to
 * OnClickID, and update reports the answer through IsChoiced after selected_time. Automatic
 * answers click the same buttons as the reader, so they obey the same guard and make the same
 * sound. Init has to come after gridRoot is set, since the cells are created under it.
 */
#include "game/story/windows/choice_frame2.h"

#include <algorithm>

#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "platform/core/clock.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::Drama::ChoiceFrame2)
KNOWN(Vexa::Scenes::Drama::ChoiceFrameChild)

namespace Vexa::Scenes::Drama {

using platform::Wait;
using AutoPlay = Training::ADVAutoPlayManager;

namespace {
constexpr std::size_t kUsualCells = 3;
bool holds(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }
}  // namespace

void ChoiceFrameChild::awake() {
  auto cell = node().find("root_cell_btn");
  auto face = cell->find("btn");
  entryOutAnimator = cell->component<platform::Animator>();
  button = face->component<platform::Button>();
  effectObj = face->find("eff_frame");
  text = face->find("txt")->component<platform::Text>();
  nullCardParent = face->find("null_card");
  // Without this step the cell would show its unanimated look until the animator's next update.
  entryOutAnimator->advance(0);  // its first state shows at once
}

// ---------------------------------------------------------------- the cells

void ChoiceFrame2::Init() {
  while (frameChilds.size() < kUsualCells) addCell();
}

void ChoiceFrame2::addCell() {
  auto cell =
      QRVFW::uGUI::Manager::Create("Prefabs/UI/Adv/ui_cell_select_talk",
                                   {.root = gridRoot,
                                    .group = "Event",
                                    .name = "cell_select_talk" + std::to_string(frameChilds.size() + 1)});
  frameChilds.push_back(cell->add<ChoiceFrameChild>());
  // Read after push_back, so the first cell shows 1, matching the number in its name.
  cell->find("root_cell_btn/btn/number/txt")
      ->component<platform::Text>()
      ->setText(std::to_string(frameChilds.size()));
  cell->setActive(false);
}

platform::Ref<platform::Node> ChoiceFrame2::GetChoiceFrame(int index) const {
  if (index < 0 || index >= static_cast<int>(frameChilds.size())) return {};
  return &frameChilds[static_cast<std::size_t>(index)]->node();
}

const std::string* ChoiceFrame2::ChoiceText() const {
  auto found = textMap.find(choiced_id);
  return found == textMap.end() ? nullptr : &found->second;
}

bool ChoiceFrame2::SetChoiceFrames(const ChoiceArg& arg) {
  // The shorter list decides: three texts with two ids give two cells.
  std::size_t count = std::min(arg.textList.size(), arg.idList.size());
  choiced = clicked = false;
  choiced_id = -1;
  is_open = count > 0;
  if (!is_open) return false;
  guard_t = guard_time;
  selected_t = selected_time;
  textList = arg.textList;
  while (frameChilds.size() < count) addCell();

  // From the album only what was read can be taken; without any such answer the reader would be stuck.
  bool isLimited = arg.isStoryArchive &&
                   std::ranges::any_of(arg.idList, [&](int id) { return holds(arg.selectedIDs, id); });
  for (std::size_t i = 0; i < frameChilds.size(); ++i) {
    auto& cell = frameChilds[i];
    cell->node().setActive(i < count);
    if (i >= count) continue;
    int id = arg.idList[i];
    cell->select_id = id;
    cell->text->setText(arg.textList[i]);
    // Never cleared, so texts of earlier questions can still be asked for; an id used again keeps
    // its latest text.
    textMap[id] = arg.textList[i];
    cell->effectObj->setActive(false);
    cell->button->setInteractable(!isLimited || holds(arg.selectedIDs, id));
    // Cells are reused, so the handler of the last question has to go first, or one tap would also
    // send the old id.
    cell->button->onClick().clear();
    cell->button->onClick().add({this, [this, id] { OnClickID(id); }});
  }

  auto_t = 0;
  isSudden = arg.isSudden;
  // The AUTO mode repeats one of the earlier answers at random, or takes the first when there are
  // none. It doesn't answer in the album.
  if (!arg.isStoryArchive && AutoPlay::Instance().isAutoPlayType(AutoPlay::AutoPlayType::AUTO_CHOICE_TEXT)) {
    auto& read = arg.selectedIDs;
    auto_selected_id =
        read.empty()
            ? arg.idList.front()
            : read[static_cast<std::size_t>(platform::Random::range(0, static_cast<int>(read.size())))];
    // Runs alongside the guard time and clicks just once, so it mustn't be the shorter of the two,
    // or the click would be dropped.
    auto_t = Training::Calendar::AutoPlayTimes::AUTO_CHOICETEXT_WAIT;
  }
  startRoutine(entryOutAnimation(true));
  return true;
}

// ---------------------------------------------------------------- the answer

void ChoiceFrame2::OnClickID(int id) {
  if (guard_t > 0 || clicked) return;
  clicked = true;
  choiced_id = id;
  Util::Sound::Player::PlayOk();
  for (auto& cell : frameChilds) {
    // Hidden cells keep the id of an older question, so only active ones are compared.
    if (!cell->node().active() || cell->select_id != id) continue;
    cell->effectObj->setActive(true);
    cell->entryOutAnimator->setBool("chosen", true);
  }
  startRoutine(entryOutAnimation(false));
}

void ChoiceFrame2::AutoPlaySelect() {
  for (auto& cell : frameChilds)
    if (cell->node().active() && cell->select_id == auto_selected_id) return cell->button->click();
}

void ChoiceFrame2::AutoPlaySuddenSelect() {
  int cell = platform::Random::range(0, static_cast<int>(textList.size()));
  frameChilds[static_cast<std::size_t>(cell)]->button->click();
}

void ChoiceFrame2::update() {
  if (choiced || !is_open) return;
  float passed = platform::Clock::delta();
  if (guard_t > 0) guard_t -= passed;
  if (clicked) {
    selected_t -= passed;
    choiced = selected_t < 0;
  } else if (auto_t > 0 && (auto_t -= passed) <= 0) {
    isSudden ? AutoPlaySuddenSelect() : AutoPlaySelect();
  }
}

// The reader may have hidden it to look at the picture.
void ChoiceFrame2::enable() {
  // Once an answer is taken, the cells are on their way out and mustn't come in again.
  if (is_open && !clicked) startRoutine(entryOutAnimation(true));
}

// Starts the cells one after another, two waits apart; inactive ones take no time. It goes by
// index because addCell may move the vector's contents between two waits.
platform::Routine ChoiceFrame2::entryOutAnimation(bool entry) {
  for (std::size_t i = 0; i < frameChilds.size(); ++i) {
    if (!frameChilds[i]->node().active()) continue;
    if (entry) frameChilds[i]->entryOutAnimator->setBool("chosen", false);
    frameChilds[i]->entryOutAnimator->setBool("entry_to_out", entry);
    co_yield Wait{};
    co_yield Wait{};
  }
}

void ChoiceFrame2::Close() {
  choiced = is_open = false;
  node().setActive(false);
}

}  // namespace Vexa::Scenes::Drama
