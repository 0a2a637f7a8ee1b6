/*
 * Lays out the pages of a choice, fills in their odds and plays them out again. Open comes first:
 * it places the pages, restarts their animators and clears charaIndex, which has to be set from
 * outside before Leave and of can tell one page from another. SetProbability fills one page at a
 * time.
 */
#include "game/minigame/variety/corner/directions.h"

#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::Direction)
KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::DirectionManager)

namespace Vexa::Scenes::MiniGame::MG02::Corner {

Performance performanceOf(int parameter) {
  constexpr int kTalk = 3, kAppeal = 5;
  // Whatever is neither 3 nor 5 falls to Knowledge, numbers outside 1 to 6 included.
  return parameter == kTalk     ? Performance::Talk
         : parameter == kAppeal ? Performance::Reaction
                                : Performance::Knowledge;
}

// In the order of Probability, like the value and text tables; the same index reads all three.
const platform::Color DirectionManager::ProbabilityColor[] = {
    {0, 1, 170 / 255.f}, {1, 1, 0}, {1, 150 / 255.f, 0}, {1, 0, 0}};

void DirectionManager::Open(int pages) {
  constexpr float kApart = 278, kCalled = 192;  // the called idol has a card of her own, on their left
  node().setActive(true);
  // Half the whole width to the left of the middle. Two pages make 192 + 2 * 278 = 748, so left is
  // -374, the called card sits at -278 and the pages at -43 and 235.
  float left = -0.5f * (kCalled + kApart * static_cast<float>(pages));
  auto card = selectIconPos->parent();
  card->component<platform::Animator>()->restart();
  card->setLocalPosition({left + kCalled * 0.5f, card->localPosition().y, 0});
  for (int i = 0; i < std::ssize(direction); ++i) {
    auto& page = direction[i]->node();
    page.setActive(i < pages);
    page.setLocalPosition(
        {left + kCalled + kApart * (static_cast<float>(i) + 0.5f), page.localPosition().y, 0});
    direction[i]->charaIndex = -1;
    direction[i]->component<platform::Animator>()->restart();
  }
}

void DirectionManager::SetProbability(int page, Performance performance, Performance request) {
  auto& shown = *direction.at(page);
  bool isWanted = performance == request;
  // Only the requested performance gets 100 percent; the others draw 80, 50 or 20. Max is 4 and
  // the tables end at 3, so range must leave out its upper end.
  int chance = isWanted ? static_cast<int>(Probability::Perfect)
                        : platform::Random::range(static_cast<int>(Probability::High),
                                                  static_cast<int>(Probability::Max));
  shown.performance = performance;
  shown.dirText->setText(DirectionText[static_cast<int>(performance)]);
  shown.proValue = ProbabilityValue[chance];
  shown.proImage->setColor(ProbabilityColor[chance]);
  shown.proText->setText(ProbabilityText[chance]);
}

void DirectionManager::Leave(int chosenSlot) {
  selectIconPos->parent()->component<platform::Animator>()->setTrigger("drop");
  for (auto& page : direction)
    if (page->node().active())
      page->component<platform::Animator>()->setTrigger(page->charaIndex == chosenSlot ? "chosen" : "drop");
}

platform::Ref<Direction> DirectionManager::of(int slot) const {
  // Pages that offer nobody hold -1, so a negative slot must not be compared with them.
  for (auto& page : direction)
    if (slot >= 0 && page->charaIndex == slot) return page;
  return {};
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
