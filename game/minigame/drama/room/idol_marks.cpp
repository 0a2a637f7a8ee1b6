/*
 * Keeps a mark above each waiting idol and finds and shows the words she says. CharUIManager makes
 * the marks, CharStatus hands a mark its idol, and from then on lateUpdate holds it over her
 * figure on the screen. When a card helps, CharStatus calls OnRecovery for the sparkles. ChatBase
 * and Thanks share no state with the marks: the one shows a line, the other looks it up by idol
 * and card.
 */
#include "game/minigame/drama/room/idol_marks.h"

#include "framework/ui/manager.h"
#include "game/chara/sd_character.h"
#include "game/common/common_load.h"
#include "game/data/idol_ways.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/acting_manager.h"
#include "game/minigame/drama/room/idol_status.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::CharUI)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::CharUIManager)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::ChatBase)

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

// ---------------------------------------------------------------- the marks

void LoadConditionIcon(const platform::Ref<platform::RawImage>& image, int state) {
  constexpr int kFeverIcon = 9;
  // Fever has a picture of its own, number 9. Another state is its own number: a 3 that isn't
  // Fever loads img_mg_icon_act_condition_03.png.
  int number = state == static_cast<int>(eAbnormalState::Fever) ? kFeverIcon : state;
  auto show = [image](const std::shared_ptr<platform::Texture>& loaded) {
    image->setTexture(loaded);
    image->setEnabled(true);
  };
  MGCommonLoad<platform::Texture>("img_mg_icon_act_condition_0" + std::to_string(number) + ".png", {},
                                  {image.get(), show});
}

void CharUIManager::Intialize() {
  int idols = MGContext::data().CharacterNum();
  for (int i = 0; i < idols; ++i) {
    auto mark = QRVFW::uGUI::Manager::Create<CharUI>(CHARUI_PATH, {.root = &node()});
    // A mark that can't be made ends the list early. GetCharUI then gives an empty reference for
    // the places left, and CharStatus checks for that.
    if (!mark) return;
    mark->charUIManager = this;
    charUIList.push_back(mark);
  }
}

void CharUI::OnInitialize(const platform::Ref<CharStatus>& idol) {
  // charBase must be set by now; CharStatus::OnInitialize does so before it calls this.
  auto& game = *idol->charBase->actionManager;
  recoveryEffect = game.recoveryEffect;
  feverEffect = game.feverEffect;
  auto figure = idol->node().componentBelow<Vexa::Common::SDCharacter>(true);
  sdcharObj = figure ? Node(&figure->node()) : nullptr;
  bool isAiling = idol->Status != eAbnormalState::Normal && idol->Status != eAbnormalState::Fever;
  iconObj->setActive(isAiling && figure);
  if (isAiling)
    LoadConditionIcon(iconObj->find("icon")->component<platform::RawImage>(), static_cast<int>(idol->Status));
  isInitialized = true;
}

// The idol stands in the room, the mark on the screen. While the display is folded away there is no place for
// it.
void CharUI::lateUpdate() {
  if (!isInitialized || !sdcharObj || !charUIManager->camera || charUIManager->node().localScale().x == 0)
    return;
  auto seen = charUIManager->camera->worldToScreen(sdcharObj->position());
  // Taking off half the screen moves the origin to its middle: a figure seen at the centre gets
  // (0, 0).
  node().setPosition(platform::Vec3(platform::Vec2(seen) - platform::kScreenSize / 2.0f, 0));
}

void CharUI::OnRecovery(int, int card) {
  constexpr int kPresent = 0;
  auto show = [](const Node& effect, const Node& place) {
    if (effect) QRVFW::uGUI::Manager::Create(effect, {.root = place});
  };
  show(recoveryEffect, rootEffectRecovery);
  if (card == kPresent) show(feverEffect, rootEffectFever);
}

// ---------------------------------------------------------------- what she says

void ChatBase::Say(const std::string& line, bool isGood) {
  (isGood ? goodText : normalText)->setText(line);
  // An "out" that is still pending could take the new line away again.
  anim->resetTrigger("out");
  anim->setTrigger(isGood ? "onGoodEntry" : "onNormalEntry");
}

const std::string& Thanks::line(int charId, int card) {
  // Static, because a reference to it is returned.
  static const std::string kNeutral = "ありがとうございます！";
  constexpr const char* kOccasions[kPlain + 1] = {"for_present", "for_lozenge", "for_tissues",
                                                  "for_tea",     "for_script",  "for_stretching",
                                                  "for_lunch",   "for_coffee",  "for_kindness"};
  // Cards 0 to 7 and kPlain, 8, have an entry. With -1 or 9 the table would be read outside its
  // bounds, so they get the neutral line.
  if (card < 0 || card > kPlain) return kNeutral;
  auto& own = IdolWays::of(charId).when(kOccasions[card]).text;
  return own.empty() ? kNeutral : own;
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
