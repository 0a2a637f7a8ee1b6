/*
 * Small components for the live show's panels: a stage loader, a view with buttons and two
 * pictures, an item counter and two short-lived effects. They share no state; several take their
 * data in one call and act on it in a later update.
 */
#include "game/minigame/live/panels/side_panels.h"

#include "game/common/camera_registry.h"
#include "game/minigame/common/windows/buttons.h"
#include "platform/core/clock.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::Stage)
KNOWN(Vexa::Scenes::MiniGame::MG00::StageData)
KNOWN(Vexa::Scenes::MiniGame::MG00::View)
KNOWN(Vexa::Scenes::MiniGame::MG00::MGOverallItem)
KNOWN(Vexa::Scenes::MiniGame::MG00::MG00ItemActionpfb)
KNOWN(Vexa::Scenes::MiniGame::MG00::MG00SkillObject)

namespace Vexa::Scenes::MiniGame::MG00 {

// ---------------------------------------------------------------- a stage

void Stage::LoadData(const std::string& stage, const std::string& controller) {
  const std::string folder = "Prefabs/Scenes/MiniGame/MG00/Stage/";
  // Loading is only noted here; the next update makes the copy. An empty controller name stays
  // empty instead of turning into the bare folder path.
  IsLoading = true;
  prefab_ = platform::Templates::get(folder + stage);
  mAnimeController = controller.empty() ? "" : folder + controller;
  if (dbgBGFileName) dbgBGFileName->setText(stage);
}

void Stage::update() {
  // Reading the flag also clears it, so one LoadData leads to one copy.
  if (!std::exchange(IsLoading, false)) return;
  // Set even when there is no prefab, so a missing stage still counts as loaded.
  IsLoad = true;
  if (!prefab_) return;
  mStage = platform::Node::copy(prefab_, &node());
  if (auto animator = mStage->component<platform::Animator>()) animator->setController(mAnimeController);
}

// ---------------------------------------------------------------- buttons and pictures

void View::awake() {
  for (std::size_t i = 0; i < btnActionArray.size(); ++i)
    btnActionArray[i].btn->onClick().add({this, [this, i] { btnActionArray[i].act(); }});
  if (lCanvas) lCanvas->setCamera(Util::Cam::Manager::GetCamera(""));
}

void View::update() { Common::MGStage::watchGesture(on); }

void View::SetButtonAction(int button, platform::Callback<> action) {
  // The smaller of the two limits counts: with three entries in the array, button 3 is ignored
  // even if Num is larger.
  if (button >= 0 &&
      button < std::min(static_cast<int>(eBtnType::Num), static_cast<int>(btnActionArray.size())))
    btnActionArray[button].act = std::move(action);
}

void View::SetImage(std::shared_ptr<platform::Texture> first, std::shared_ptr<platform::Texture> second) {
  image1->setTexture(std::move(first));
  image2->setTexture(std::move(second));
}

// ---------------------------------------------------------------- an item

void MGOverallItem::DataSet(int id, int number) {
  mItemId = id;
  mItemNum = number;
  for (auto& text : {mImageNum, mImageNum2}) text->setText("×" + std::to_string(number));
  // A count of 0 closes the item, but a higher one doesn't open it: that takes a call to Open(),
  // which refuses while the count is below 1.
  if (number == 0) Close();
}

void MGOverallItem::Open() {
  if (mItemNum > 0) show(true);
}

void MGOverallItem::show(bool open) {
  mEnableObj->setActive(open);
  mDisableObj->setActive(!open);
}

// ---------------------------------------------------------------- effects

void MG00ItemActionpfb::update() {
  mTime -= platform::Clock::delta();
  // With 0.5 left and steps of 0.2, the node goes on the third update.
  if (mTime <= 0) node().remove();
}

void MG00SkillObject::SetSkillData(Owner owner, Skill skill) {
  mOwnerChar = std::move(owner);
  mAverage = std::move(skill);
  mMode = Mode::In;
}

void MG00SkillObject::update() {
  if (mMode != Mode::End) return;
  // Reset before the callback, so it runs once and a SetSkillData called from inside it keeps its
  // new mode.
  mMode = Mode::Non;
  mEndProc();
}

}  // namespace Vexa::Scenes::MiniGame::MG00
