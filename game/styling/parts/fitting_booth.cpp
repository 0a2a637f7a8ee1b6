/*
 * Changes the idol behind a curtain. Dress notes who is wanted and starts the routine change,
 * which closes an open curtain, waits and has idol_ load her; the end of the load opens the
 * curtain and runs loaded_.
 */
#include "game/styling/parts/fitting_booth.h"

#include "framework/ui/manager.h"

KNOWN(Vexa::Scenes::Styling::UI::FittingBooth)

namespace Vexa::Scenes::Styling::UI {

void FittingBooth::awake() {
  idol_ = QRVFW::uGUI::Manager::Create<StylingSDCharacterManager>(
      "Prefabs/Scenes/Styling/UI/styling_SDCharacter");
  idol_->Init(picture);
}

void FittingBooth::Dress(int groupId, int charaId, platform::Callback<> loaded) {
  group_ = groupId, chara_ = charaId;
  loaded_.add(std::move(loaded));
  // While the curtain closes, a further call only replaces the ids, which change reads after its
  // wait: the last one wins.
  if (std::exchange(isClosing_, true)) return;
  if (!startRoutine(change())) isClosing_ = false;
}

platform::Routine FittingBooth::change() {
  constexpr float kCloses = 0.2f;
  if (std::exchange(isOpen_, false)) {
    curtain->setTrigger("close");
    co_yield platform::Wait{kCloses};
  }
  isClosing_ = false;
  idol_->Create(group_, chara_, {this, [this] {
                                   if (!isClosing_ && !std::exchange(isOpen_, true))
                                     curtain->setTrigger("open");
                                   std::exchange(loaded_, {})();
                                 }});
}

void FittingBooth::Clear() {
  stopRoutines();
  // The stopped routine can't reset this any more, and Dress would start no other. loaded_ is
  // kept, so its callbacks come with the next idol.
  isClosing_ = false;
  if (std::exchange(isOpen_, false)) curtain->setTrigger("close");
  if (idol_) idol_->Clear();
}

// Its routine has ended with that.
void FittingBooth::disable() { isClosing_ = false; }

void FittingBooth::destroy() {
  if (idol_) idol_->node().remove();
}

}  // namespace Vexa::Scenes::Styling::UI
