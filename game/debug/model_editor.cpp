/*
 * Drives a screen on which idols, accessories, a background, light and cameras are put together
 * and looked at. start() fills the lists and ties sliders to text fields; LoadData copies an idol
 * prefab for each chosen model, and loaded() finishes each one when its data has arrived. Idols
 * are kept by slot in mSDCharList, accessories in mAcceObj. lateUpdate carries the controls'
 * values over to the nodes, but pauses while an accessory loads. SDCharacter::gModelPath is global
 * and is changed here, so it is put back on leaving.
 */
#include "game/debug/model_editor.h"

#include "framework/core/collections.h"
#include "framework/core/scene_tools.h"
#include "game/chara/cat_eye_controller.h"
#include "game/chara/sd_character.h"
#include "game/common/common_load.h"
#include "game/common/event_receiver.h"
#include "platform/core/clock.h"
#include "platform/core/enum_names.h"
#include "platform/models/solid.h"
#include "platform/render/material.h"
#include "platform/templates/templates.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::ModelViewer::ModelEditorMain)
KNOWN(Vexa::Scenes::ModelViewer::LoadButton)
KNOWN(Vexa::Scenes::ModelViewer::ModelEditObjRotate)
KNOWN(Vexa::Scenes::CharaViewTest)

namespace Vexa::Scenes::ModelViewer {

using platform::Clock;
using platform::Vec3;
using Vexa::Common::SDCharacter;

const ModelEditorMain::Texts ModelEditorMain::sBGName = {
    "live/st_liv_b_0000",        "live/st_liv_b_0001",        "live/st_liv_l_0001",
    "live/st_liv_l_0003",        "live/st_liv_link_A_ex001",  "live/st_liv_link_C_ex001",
    "live/st_liv_link_C_ge001",  "live/st_liv_link_D_ex001",  "live/st_liv_link_D_ge001",
    "live/st_liv_m_0001",        "act/pol/st_act_pol_cut001", "act/pol/st_act_pol_cut002",
    "act/pol/st_act_pol_cut003", "act/pol/st_act_pol_cut004", "act/pol/st_act_pol_cut005",
    "act/pol/st_act_pol_cut006", "act/pol/st_act_pol_cut007", "act/pol/st_act_pol_cut008",
    "act/pol/st_act_pol_cut009", "act/pol/st_act_pol_cut010", "act/trm/st_act_trm_cut003",
    "act/trm/st_act_trm_cut004", "waitingRoom/st_wai_001"};
// Entry 0 stands for no controller. The list on screen shows just the last part of each path but
// keeps the order, so its index also picks the entry here: 1 becomes "Reaction.controller" in
// loadOne.
const ModelEditorMain::Texts ModelEditorMain::sControllerName = {"____",
                                                                 "Live/reaction/Reaction",
                                                                 "Motions",
                                                                 "Single",
                                                                 "PairB",
                                                                 "ctl_minilive_deck_A00_1",
                                                                 "ctl_deck_out",
                                                                 "ctl_mg00_sa_5",
                                                                 "Waitingroom_stand",
                                                                 "Waitingroom_sitdown",
                                                                 "Waitingroom_normal",
                                                                 "Waitingroom_energy",
                                                                 "ctl_mg01_cutin",
                                                                 "ctl_climax_reaction_01",
                                                                 "ctl_ResultSDChara_01"};
const std::string ModelEditorMain::sAcceListFile =
    "Prefabs/Scenes/MiniGame/MGCharaViewer/【Vexa】viewer用小物リスト";

namespace {

std::string lastPart(const std::string& path) { return path.substr(path.rfind('/') + 1); }

std::vector<std::string> lastParts(std::vector<std::string> paths) {
  for (auto& path : paths) path = lastPart(path);
  return paths;
}

// The last option has a meaning of its own in several lists: all models, all idols, or a new slot.
// An empty list gives -1.
int last(const platform::Dropdown& list) { return static_cast<int>(list.options().size()) - 1; }
const std::string& chosen(const platform::Dropdown& list) { return list.options().at(list.value()); }

void showStates(const platform::Ref<platform::Dropdown>& list,
                const platform::Ref<platform::Animator>& animator) {
  auto states = animator ? QRVFW::Common::GetClipNames(*animator) : std::vector<std::string>();
  if (states != list->options()) list->setOptions(std::move(states));
}

}  // namespace

// Rows keep however many cells their line has, so readers must check the size before they use a
// later cell. A missing table is logged and gives no rows.
std::vector<ModelEditorMain::Texts> ModelEditorMain::CsvLoad::Load(const std::string& path, int firstLine) {
  std::vector<Texts> rows;
  auto text = platform::Asset::builtIn("templates/" + path + ".csv")->as<const std::string>();
  if (!text) {
    platform::Log::error("there is no table " + path);
    return rows;
  }
  auto lines = platform::split(*text, '\n');
  if (lines.back().empty()) lines.pop_back();  // behind the last line's end
  for (std::size_t i = firstLine; i < lines.size(); ++i) {
    auto cells = platform::split(lines[i], delim);
    rows.emplace_back(cells.begin(), cells.end());
  }
  return rows;
}

// ---------------------------------------------------------------- the start

void ModelEditorMain::start() {
  Vec3 light = mLightObj->localEuler();
  mLightScroolBarX->setValue((mLightAngX = light.x) / 360);
  mLightScroolBarY->setValue((mLightAngY = light.y) / 360);
  // loadOne overwrites the global path; this copy is what ExitScene and destroy put back.
  mTmpPath = SDCharacter::gModelPath;
  mBGTggle->setOptions(sBGName);
  mDropdownController->setOptions(lastParts(sControllerName));
  mDropdownController->setValueSilently(1);

  using Main = ModelEditorMain;
  join(mCharaOffsetX, mCharaOffsetInputX, &Main::CharaOffsetSetX, &Main::CharaOffsetSetX);
  join(mCharaOffsetY, mCharaOffsetInputY, &Main::CharaOffsetSetY, &Main::CharaOffsetSetY);
  join(mCharaOffsetZ, mCharaOffsetInputZ, &Main::CharaOffsetSetZ, &Main::CharaOffsetSetZ);
  join(mCharScroolBarX, mCharRotInputX, &Main::CharaRotSetX, &Main::CharaRotSetX);
  join(mCharScroolBarY, mCharRotInputY, &Main::CharaRotSetY, &Main::CharaRotSetY);
  // The middle of the bar means no shift: lateUpdate turns 0.5 into 2 * 0.5 - 1 = 0.
  mCharaOffsetX->setValue(0.5f);
  mCharaOffsetY->setValue(0.5f);
  CharaOffsetSetZ("2.4");

  Texts faces;
  for (int i = 0; i < CatEyeController::Max; ++i)
    faces.emplace_back(platform::enumName(static_cast<CatEyeController::FacialType>(i)));
  mFacialList->setOptions(std::move(faces));

  mAcceObj.resize(last(*mAcceSlot));  // all but "Add"
  mAcceList = CsvLoad::Load(sAcceListFile, 1);
  Texts things;
  for (auto& row : mAcceList) things.push_back(lastPart(row.front()));
  mAcceModel->setOptions(std::move(things));
  if (!mDropdownID->options().empty()) LoadData();
}

void ModelEditorMain::join(const Ref<platform::Slider>& bar, const Ref<platform::InputField>& field,
                           void (ModelEditorMain::*byText)(const std::string&),
                           void (ModelEditorMain::*byBar)(float)) {
  field->onEndEdit().add({this, [this, field, byText] { (this->*byText)(field->text()); }});
  bar->onValueChanged().add({this, [this, byBar](float value) { (this->*byBar)(value); }});
  (this->*byBar)(bar->value());
}

// The reverse of write(): between -180 and 180 the text "90" puts the bar at 0.75, which write()
// shows as 90.00. Text that is no finite number leaves the bar where it is. from and to must
// differ.
void ModelEditorMain::setBar(const Ref<platform::Slider>& bar, const std::string& text, float from,
                             float to) {
  float value = QRVFW::Common::ToFloat(text, std::numeric_limits<float>::quiet_NaN());
  if (std::isfinite(value)) bar->setValue((value - from) / (to - from));
}

void ModelEditorMain::write(const Ref<platform::InputField>& field, float bar, float from, float to) {
  field->setText(platform::formatNumber(from + bar * (to - from), "##0.00"));
}

// Adds to the options already there and closes with "ALL", which LoadData knows by its last place.
// Nothing is loaded here; start() does so if the list is filled by then.
void ModelEditorMain::SetModelID(const Texts& IDList) {
  Texts options = mDropdownID->options();
  options.insert(options.end(), IDList.begin(), IDList.end());
  options.push_back("ALL");
  mDropdownID->setOptions(std::move(options));
  mDropdownID->setValueSilently(0);
}

ModelEditorMain::Texts ModelEditorMain::AllModels() {
  Texts groups;
  for (int group : SDCharacter::GetModelListKey()) groups.push_back(std::to_string(group));
  return groups;
}

void ModelEditorMain::ExitScene() {
  SDCharacter::gModelPath = mTmpPath;
  mEndAction();
}

// Also when the screen is left in another way.
void ModelEditorMain::destroy() {
  // An empty copy, as before start() has run, must not wipe the global path.
  if (!mTmpPath.empty()) SDCharacter::gModelPath = mTmpPath;
}

// ---------------------------------------------------------------- who is there

void ModelEditorMain::LoadData() {
  CharaDelete();
  auto groups = SDCharacter::GetModelListKey();
  // The last option of either list stands for all the others. With two groups and three idols all
  // chosen, six are loaded, in two rows of three.
  int all = last(*mDropdownID), everyone = last(*mDropdownChara), row = 0;
  for (int i = 0; i <= all; ++i) {
    if (i != mDropdownID->value() && mDropdownID->value() != all) continue;
    int group = QRVFW::Common::ToInt(mDropdownID->options()[i], -1);
    if (std::ranges::find(groups, group) == groups.end()) continue;
    int column = 0;
    for (int chara = 0; chara < everyone; ++chara)
      if (chara == mDropdownChara->value() || mDropdownChara->value() == everyone)
        loadOne(group, chara + 1, column++, row);
    // A group that placed nobody uses up no row, so no gap is left.
    if (column > 0) ++row;
  }
}

void ModelEditorMain::loadOne(int group, int chara, int column, int row) {
  constexpr float kBeside = 0.5f, kAbove = 1.2f;
  updateflag = true;
  int does = mDropdownController->value();
  std::string controller = does ? lastPart(sControllerName[does]) + ".controller" : "";
  SDCharacter::gModelPath = mFolder->text() + "/";
  auto idol = platform::Node::copy(mSDCharPrefav, mCharaNull)->component<SDCharacter>();
  Vexa::Common::SDCharaFilenameData names;
  idol->LoadData(group, chara, 0, controller, {this, [this, idol] { loaded(idol); }}, &names);
  slot().push_back(idol);
  // Added to the place the prefab gives: column 2 in row 1 stands 1.0 to the side and 1.2 up.
  idol->node().setLocalPosition(idol->node().localPosition() + Vec3(column * kBeside, row * kAbove, 0));
  // The names are read as soon as LoadData returns, not in loaded(). When several idols are
  // loaded, the labels keep the names of the last.
  mFileNameBody->setText(names.body);
  mFileNameFace->setText(names.face);
  mFileNameHair->setText(names.hair);
}

void ModelEditorMain::loaded(const Idol& idol) {
  // The idol may have been removed by CharaDelete while it was loading.
  if (!idol) return;
  if (idol->mAnimator) Vexa::Common::Animation::EventReceiver::Of(idol->mAnimator);
  showStates(mMotionList, idol->mAnimator);
  // Both ways end in SetIconMode, so a new idol takes on the current framing and shader.
  if (mCharaCamera->isOn())
    OnChengeCharaCamera(true);
  else
    SetIconMode();
}

void ModelEditorMain::CharaDelete() {
  // Moves mRotateObj back below this node before the idols are removed. The toggle itself is
  // untouched, so loaded() follows the next idol if it is still on.
  OnChengeCharaCamera(false);  // it would go with her
  for (auto& idol : slot())
    if (idol) idol->node().remove();
  slot().clear();
}

template <class Act>
void ModelEditorMain::each(const Act& act) {
  // Covers all slots, not just the present one, and skips idols that are removed, still loading or
  // without mBase; a change made while one loads does not reach her.
  for (auto& idols : mSDCharList)
    for (auto& idol : idols)
      if (idol && idol->IsLoadEnd && idol->mBase) act(*idol);
}

// ---------------------------------------------------------------- how they look

void ModelEditorMain::SetFacial() {
  each([&](SDCharacter& idol) {
    if (idol.mCatEyeController) idol.mCatEyeController->m_facialExpression = mFacialList->value() + 1;
  });
}

void ModelEditorMain::MotionChange(const std::string& text) {
  each([&](SDCharacter& idol) { idol.AnimePlay(text); });
}

void ModelEditorMain::ChangeMotion() {
  if (mMotionList->options().empty()) return;
  for (auto& idol : slot())
    if (idol && idol->mAnimator) idol->mAnimator->crossFade(chosen(*mMotionList), 0);
}

void ModelEditorMain::ChngeBG() {
  if (mBGObj) mBGObj->remove();
  mBGObj = platform::Templates::create("Prefabs/Models/stage/" + chosen(*mBGTggle), mBGNull);
}

void ModelEditorMain::CameraChange(const std::string& text) {
  constexpr int kNone = -1;
  // "3" asks for camera 300; text that is no number gives -1 and changes nothing.
  if (int number = QRVFW::Common::ToInt(text, kNone); number != kNone)
    mCameraManager->ChangeCamera(number * 100);
}

void ModelEditorMain::OnChengeCharaCamera(bool on) {
  Node before = mFollowing, first;
  // The loop runs on after a match, so with several filled slots the front idol of the last one is
  // followed. With on false none is found, and mRotateObj returns to this node.
  for (auto& idols : mSDCharList)
    if (on && !idols.empty() && idols.front() && idols.front()->mMeshList.m_Scale)
      first = idols.front()->mMeshList.m_Scale;
  mFollowing = nullptr;
  if (first) {  // seen from the same side as before
    mFollowing = platform::Node::create("view", &node());
    mFollowing->setPosition(first->position());
    mFollowing->setParent(first);
  }
  mRotateObj->setParent(first ? mFollowing : Node(&node()), false);
  // Not before mRotateObj has moved to its new parent, for it hung below this node and would be
  // removed with it.
  if (before) before->remove();
  SetIconMode();
}

void ModelEditorMain::OnChengeIconModeA(bool on) {
  // Modes A and B exclude each other, though both can be off. A change that this causes in B
  // arrives with on false, so it does not turn A off in return.
  if (on) mIconModeB->setOn(false);
  SetIconMode();
}
void ModelEditorMain::OnChengeIconModeB(bool on) {
  if (on) mIconModeA->setOn(false);
  SetIconMode();
}

void ModelEditorMain::SetIconMode() {
  struct Framing {
    Vec3 place;
    float fieldOfView;
  };
  static const Framing kUsual{{0, 0.5f, 0}, 30}, kPortrait{{0, 0.77f, -1.92f}, 10},
      kClothes{{0, 0.234f, -0.43f}, 10};
  constexpr const char* kDoll = "toon_doll";
  bool clothes = mIconModeB->isOn();
  each([&](SDCharacter& idol) {
    for (auto* meshes : {&idol.mMeshList.m_faceMeshList, &idol.mMeshList.m_hairMeshList})
      if (!meshes->empty()) meshes->front()->setActive(!clothes);
    auto& body = idol.mMeshList.m_bodyMeshList;
    auto solid = body.empty() ? nullptr : body.front()->component<platform::Solid>();
    // True where shader and mode disagree: with clothes on and "toon" in place it holds, once
    // "toon_doll" is set it does not. Repeated calls therefore do not ask for an own material
    // again.
    if (solid && clothes != (solid->material(0).shader() == kDoll))
      solid->ownMaterial(0).setShader(clothes ? kDoll : "toon");
  });
  const Framing& framing = mIconModeA->isOn() ? kPortrait : clothes ? kClothes : kUsual;
  mRotateObj->setLocalPosition(framing.place);
  mMainCamera->setFieldOfView(framing.fieldOfView);
}

// ---------------------------------------------------------------- things around them

void ModelEditorMain::AcceLoad() {
  if (mAcceModel->options().empty()) return;
  int place = mAcceSlot->value();
  // On "Add" a slot is inserted before it: with Slot1, Slot2 and Add, place 2 becomes Slot3.
  // mAcceObj grows at the same index, to keep one entry for each slot but "Add".
  if (place == last(*mAcceSlot)) {
    Texts options = mAcceSlot->options();
    options.insert(options.begin() + place, "Slot" + std::to_string(place + 1));
    mAcceSlot->setOptions(std::move(options));
    mAcceObj.insert(mAcceObj.begin() + place, Node());
  }
  auto& row = mAcceList.at(mAcceModel->value());
  if (row.size() < 2) return;
  // Stops lateUpdate while the accessory loads. Either callback lifts this again; a way out
  // without that would leave the screen standing still.
  IsLoadEnd = false;
  // place is copied, since another slot may be chosen meanwhile; new slots go in behind the
  // existing ones, so it stays the right index. The old thing stays until the new one has arrived.
  auto arrived = [this, place](const Node& thing) {
    AcceDelete(place);
    mAcceObj.at(place) = platform::Node::copy(thing, mCharaNull);
    showStates(mAcceMotion, mAcceObj[place]->component<platform::Animator>());
    IsLoadEnd = true;
  };
  MGCommonLoad<platform::Node>(
      "Assets/DownloadAssets/AssetBundle/Prefabs/Models/object/" + row[1] + ".prefab", {}, {this, arrived},
      {this, [this] { IsLoadEnd = true; }});
}

void ModelEditorMain::AcceDelete() {
  if (mAcceSlot->value() != last(*mAcceSlot)) AcceDelete(mAcceSlot->value());
}

void ModelEditorMain::AcceDelete(int slot) {
  if (auto thing = std::exchange(mAcceObj.at(slot), {})) thing->remove();
}

void ModelEditorMain::AcceMotionChange() {
  int place = mAcceSlot->value();
  // The test for "Add" must come first: mAcceObj has no entry at that index and at() would throw.
  if (place == last(*mAcceSlot) || !mAcceObj.at(place) || mAcceMotion->options().empty()) return;
  if (auto animator = mAcceObj[place]->component<platform::Animator>())
    animator->crossFade(chosen(*mAcceMotion), 0);
}

// ---------------------------------------------------------------- each frame

void ModelEditorMain::turn(float& angle, const Ref<platform::Toggle>& byItself,
                           const Ref<platform::Slider>& bar, float speed) {
  // While the toggle is off the bar leads and the angle follows; while it is on the angle leads,
  // and the bar is kept up to date so that switching off goes on from the same place. A speed of
  // 10 adds about 3.1 degrees in 0.1 seconds.
  if (!byItself->isOn()) {
    angle = bar->value() * 360;
    return;
  }
  angle += speed * Clock::delta() * std::numbers::pi_v<float>;
  if (angle >= 360) angle -= 360;
  bar->setValue(angle / 360);
}

void ModelEditorMain::lateUpdate() {
  // The exchange stands first so that the flag is cleared even while an accessory is loading.
  if (std::exchange(updateflag, false) || !IsLoadEnd) return;
  mSubCamera->setFieldOfView(mMainCamera->fieldOfView());
  turn(mLightAngX, mLightTggleX, mLightScroolBarX, mLightSpeed);
  turn(mLightAngY, mLightTggleY, mLightScroolBarY, mLightSpeed);
  mLightObj->setLocalEuler({mLightAngX, mLightAngY, mLightObj->localEuler().z});
  turn(mCharAng, mCharTggle, mCharScroolBarX, mCharSpeed);
  mRotateObj->setLocalEuler({mCharScroolBarY->value() * 360, mCharAng, mCharaObj->localEuler().z});

  moveIdols();
  // Comes after moveIdols, which sets mMotionTime, so that accessories show the same part of their
  // motion as the idols.
  for (auto& thing : mAcceObj)
    if (auto animator = thing ? thing->component<platform::Animator>() : nullptr)
      animator->play(animator->current().name, 0, mMotionTime);

  Vec3 eye = mMainCamera->node().localPosition();
  mMainCamera->node().setLocalPosition({eye.x, eye.y, -mCharaOffsetZ->value() * mOffsetValZ});
  mCharaBase->setLocalPosition({(2 * mCharaOffsetX->value() - 1) * mOffsetValX,
                                (2 * mCharaOffsetY->value() - 1) * mOffsetValY,
                                mCharaBase->localPosition().z});
  constexpr platform::Color kDark{0.2f, 0.2f, 0.2f, 1}, kBright{1, 1, 1, 1};
  mLitght->setColor(mSpotLightDark->isOn() ? kDark : kBright);
}

void ModelEditorMain::moveIdols() {
  each([this](SDCharacter& idol) {
    auto now = idol.mAnimator ? idol.mAnimator->current() : platform::Animator::Info();
    // While the toggle is on the motion leads: 2.25 runs give 0.25, which the bar shows silently.
    // While it is off the bar leads, and the pose is set anew in each pass. With several idols,
    // the time of the last one stays in mMotionTime.
    if (!now.name.empty() && mMotionTggle->isOn()) {
      mMotionTime =
          now.normalizedTime > 1 ? now.normalizedTime - std::floor(now.normalizedTime) : now.normalizedTime;
      mMotionScroolBar->setValueSilently(mMotionTime);
    } else if (!now.name.empty()) {
      mMotionTime = mMotionScroolBar->value();
      idol.mAnimator->play(now.name, 0, mMotionTime);
    }
    idol.SetShadow(mShadowTggle->isOn());
    idol.SetSpotLight(mSpotLight->isOn() ? 1 : 0);
  });
}

}  // namespace Vexa::Scenes::ModelViewer
