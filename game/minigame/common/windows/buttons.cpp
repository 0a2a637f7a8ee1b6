/*
 * Gives templates' buttons their labels and actions, sets fonts and images, and opens the debug
 * menu by a gesture. The two kinds of buttons differ in how they take an action: WhiteButtonSetter
 * adds it to the button itself, while MGStage keeps it in an entry that its listener looks up at
 * each click.
 */
#include "game/minigame/common/windows/buttons.h"

#include "game/data/context.h"
#include "game/minigame/common/game_main.h"
#include "platform/input/input.h"

KNOWN(Vexa::Scenes::MiniGame::Common::UIAction)
KNOWN(Vexa::Scenes::MiniGame::Common::MGButton)
KNOWN(Vexa::Scenes::MiniGame::Common::WhiteButtonSetter)
KNOWN(Vexa::Scenes::MiniGame::Common::AttachFont)
KNOWN(Vexa::Scenes::MiniGame::Common::MGStage)
KNOWN(Vexa::Scenes::MiniGame::Common::MGCharacter)
KNOWN(ResultCharaFrame)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Text;

void WhiteButtonSetter::OnInitialize() {
  anim = node().componentBelow<platform::Animator>(true);
  auto root = node().descendant("btn_anim_root");
  btn = root->component<platform::Button>();
  btnName_A = root->find("null_txt/txt_01")->component<Text>();
  btnName_B = root->find("null_txt/txt_02")->component<Text>();
}

// Only the text for the wanted number of lines is written and shown; the other is hidden with its
// old content. Each call adds a further listener.
void WhiteButtonSetter::set(const std::string& name, platform::Callback<> action, bool twoLines) {
  (twoLines ? btnName_B : btnName_A)->setText(name);
  btnName_A->node().setActive(!twoLines);
  btnName_B->node().setActive(twoLines);
  btn->onClick().add(std::move(action));
}

void AttachFont::awake() {
  auto text = component<Text>();
  if (text && MGGameMain::sMGGameMain) text->setFont(MGGameMain::sMGGameMain->FontData());
}

void MGStage::awake() {
  // The listener is added once and finds the action by index when clicked, so SetButtonAction()
  // can replace it later without adding a second one.
  for (std::size_t i = 0; i < btnActionArray.size(); ++i)
    btnActionArray[i].btn->onClick().add({this, [this, i] { btnActionArray[i].act(); }});
}

void MGStage::SetButtonAction(int _num, platform::Callback<> action, const std::string& label) {
  if (_num < 0 || _num >= static_cast<int>(btnActionArray.size())) return;
  auto& entry = btnActionArray[_num];
  if (auto text = entry.btn->componentBelow<Text>(true)) text->setText(label);
  entry.act = std::move(action);
}

void MGStage::SetImage(std::shared_ptr<platform::Texture> first, std::shared_ptr<platform::Texture> second) {
  image1_->setTexture(std::move(first));
  image2_->setTexture(std::move(second));
}

// `on` belongs to the caller and remembers whether the gesture was held at the last call. The menu
// toggles only when it begins, not on every frame while three fingers stay down.
void MGStage::watchGesture(bool& on) {
  auto context = Context::Instance();
  if (!context || context->romType() != Context::RomType::DevelopmentJA) return;
  bool gesture = platform::Input::touches().size() > 2 || platform::Input::middleDown();
  if (gesture && !on) toggleDebugMenu();
  on = gesture;
}

}  // namespace Vexa::Scenes::MiniGame::Common
