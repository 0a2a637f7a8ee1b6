/*
 * Shows one drawn idol in front of a place and lets the controls change either. Choosing an idol,
 * pose or clothes sets an index and starts LoadChara, whose result goes through show() to
 * waitForLight(), which ends the load. m_isLoadEnd is false for that whole path and keeps a second
 * load from starting. Model and place arrive in either order, so both call SetLighting. CheckAnim
 * turns the chosen motion into a label, and the label into the face the animator is given.
 */
#include "game/debug/drawn_viewer.h"

#include "framework/living/acting.h"
#include "framework/scene/manager.h"
#include "game/chara/drawn/fade_in_out.h"
#include "game/chara/drawn/lighting_manager.h"
#include "game/chara/drawn/lighting_param.h"
#include "game/chara/drawn/lighting_textures.h"
#include "game/chara/drawn/living_model.h"
#include "game/common/common_load.h"
#include "game/data/idol_ways.h"
#include "game/ui/parts/def_to_string.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::Live2DViewer::VexaLive2DViewer)

namespace Vexa::Scenes::Live2DViewer {

using platform::Vec3;
using platform::Wait;
using QRVFW::Living::Acting;

namespace {

constexpr Vec3 kPlace{0, 0, 10};
// Indexed by m_pose. The entries must add up to kMotions (5+2+2+2+1+1+1+1 = 15), because GetIndex
// steps by kMotions from one idol to the next and label() takes the remainder.
constexpr int m_max[] = {5, 2, 2, 2, 1, 1, 1, 1};  // motions of each pose
constexpr int kMotions = 15;                       // of all of them
constexpr const char* kPlaces[] = {"0022_1_dd", "0077_2_ee", "0037_1_nn", "0013_1_ee"};

// The position is the dropdown's value, so "None" must stay first. The rest are prefab names, and
// "head" in a name decides where OnValueChanged puts the effect.
const std::vector<std::string> m_exs = {"None",
                                        "eff_adfa_note_00_head",
                                        "eff_adfa_gaaan_00_head",
                                        "eff_adfa_anger_00_head",
                                        "eff_adfa_exclamation_00_head",
                                        "eff_adfa_noticed_00_head",
                                        "eff_adfa_sweat_00_head",
                                        "eff_adfa_sweat_01_head",
                                        "eff_adfa_sleepy_00_head",
                                        "eff_adfa_staraura_00_body",
                                        "eff_adfa_question_00_head",
                                        "eff_adfa_gloomy_00_head",
                                        "eff_adfa_noble_00_head",
                                        "eff_adfa_flower_00_head",
                                        "eff_adfa_dark_00_body",
                                        "eff_adfa_heatup_00_body"};

// What motions express. The first five are the same for everybody, IdolWays has the others.
const std::vector<std::string> kCommon = {"通常", "喜び", "怒り", "悲しみ", "驚き"};

// The faces that living characters have for them: the first whose words occur.
struct Face {
  const char* expression;
  std::vector<std::string_view> words;
};
// The order of the rows matters: "深い悲しみ" also contains "悲", and is tears rather than sadness only
// because its row comes first. Short words such as "不" stand in the last row so that they catch
// only what is left.
const Face kFaces[] = {{"tears", {"泣", "深い悲しみ"}},
                       {"wink", {"ウインク", "てへぺろ"}},
                       {"blush", {"照れ", "はにかみ", "ツンデレ"}},
                       {"laugh", {"喜び", "破顔", "爆笑", "ハイテンション"}},
                       {"sadness", {"悲", "哀", "悔", "困", "心配", "しょんぼり", "苦悶", "情けない"}},
                       {"smile", {"笑", "ニヤリ", "ドヤ", "キメ", "甘え"}},
                       {"anger", {"怒", "威嚇", "憎悪", "厳格", "すごみ", "苛立ち", "注意"}},
                       {"surprise", {"驚", "きょとん", "ぽかん", "焦り", "テンパり", "ショック"}},
                       {"thinking", {"思案", "怪訝", "疑惑", "唸り"}},
                       {"sulking", {"不", "むくれ", "嫌", "呆れ"}}};

// Searches for words anywhere in the label and gives the number of the face. A label without any
// of them, such as "通常", gives 0.
int faceFor(std::string_view label) {
  auto face = std::ranges::find_if(kFaces, [&](const Face& one) {
    return std::ranges::any_of(one.words, [&](auto word) { return label.find(word) != label.npos; });
  });
  return face == std::end(kFaces) ? 0 : Acting::get().number(face->expression);
}

// After "none".
template <class List>
std::vector<std::string> namesOf(const char* none, const List& list) {
  // The extra first row shifts the list by one: row n stands for list[n - 1], which is why OnMove
  // and OnLook subtract 1.
  std::vector<std::string> names{none};
  for (auto& one : list) names.push_back(one.name);
  return names;
}

// Takes the reference itself, so the caller's field is emptied too and a second call does nothing.
void clear(platform::Ref<platform::Node>& object) {
  if (object) object->remove();
  object = nullptr;
}

}  // namespace

void VexaLive2DViewer::start() {
  if (m_dropdown) m_dropdown->setOptions(m_exs);
  if (moves) moves->setOptions(namesOf("動き", Acting::get().motions));
  if (looks) looks->setOptions(namesOf("視線", Acting::get().looks));
  if (m_cameraPrefab) platform::Node::copy(m_cameraPrefab, &node())->setName(m_cameraPrefab->name());
  // ChagneBG steps on before it loads. Starting from the last of the four, 3, it gets (3 + 1) % 4
  // = 0, the first place.
  m_bgIdx = static_cast<int>(std::size(kPlaces)) - 1;
  ChagneBG();
  m_go = platform::Node::create("model", &node());
  load();
}

void VexaLive2DViewer::update() {
  m_text->setActive(!m_isLoadEnd);
  if (!living_) return;
  // Syllables, as a voice would have them.
  auto time = static_cast<float>(platform::Clock::time());
  // Two sines of different speed keep the movement from looking regular. Their product lies
  // between 0 and 1, so the mouth is open by 0.25 to 0.85 while she talks.
  float open = std::abs(std::sin(time * 11) * std::sin(time * 3.7f));
  living_->setMouthOpen(talks_ ? 0.25f + 0.6f * open : 0);
}

// Models, places and effects are all requested under GROUP, so this one call covers them.
void VexaLive2DViewer::destroy() { Util::Loader::Manager::UnLoadGroup(GROUP); }

void VexaLive2DViewer::Back() { QRVFW::Scene::Manager::ChangeSceneNoReturn("Home"); }

// ---------------------------------------------------------------- the idol

void VexaLive2DViewer::ShowLive2D(int idol) { m_charaId = idol, load(); }
void VexaLive2DViewer::SetPose(int pose) { m_pose = pose, load(); }
void VexaLive2DViewer::SetCloth(int cloth) { m_cloth = cloth, load(); }

// Indices count from 0, names from 1: pose 0 with cloth 1 ends in "_p1_c2". LoadChara also
// compares this name with that of the model on view.
std::string VexaLive2DViewer::modelName() const {
  return Def2String::GetIdolId2String(m_charaId + 1) + "_p" + std::to_string(m_pose + 1) + "_c" +
         std::to_string(m_cloth + 1);
}

platform::Routine VexaLive2DViewer::LoadChara() {
  std::string name = modelName();
  // One load at a time, and none for the model that is already there. The comparison works because
  // show() gives the copy this name.
  if (!m_isLoadEnd || (m_chara && m_chara->name() == name)) co_return;
  m_isLoadEnd = false;
  co_yield Wait{};
  Model wanted{m_charaId, m_pose, m_cloth};
  auto take = [this, name, wanted](const Node& found) {
    // Remembered only on arrival, so that a later failure can return to it.
    shown_ = wanted;
    show(name, found);
  };
  // Whoever is there stays.
  auto missing = [this, name] {
    // The indices go back to the model last shown, so that the text and the next choice start from
    // what is on view. The load also has to be ended here, as waitForLight won't run.
    platform::Log::error("there is no model " + name);
    m_charaId = shown_.id, m_pose = shown_.pose, m_cloth = shown_.cloth;
    m_isLoadEnd = true;
    ShowString();
  };
  MGCommonLoad<platform::Node>(LIVE2D_PATH + name + ".prefab", GROUP, {this, take}, {this, missing});
}

void VexaLive2DViewer::show(const std::string& name, const Node& found) {
  // Removes the old holder together with the model below it, and an effect that was attached to
  // that model.
  clear(m_go);
  m_go = platform::Node::create("model", &node());
  m_chara = platform::Node::copy(found, m_go);
  m_chara->setName(name);
  living_ = m_chara->componentBelow<Drama::LivingModel>(true);
  if (living_) living_->show(name), living_->standOnStage();
  m_chara->add<VexaFadeInOut>();
  m_go->setLocalPosition(kPlace);
  // Has to come before waitForLight, which waits for the textures that this call sets going.
  SetLighting();
  startRoutine(waitForLight());
}

platform::Routine VexaLive2DViewer::waitForLight() {
  auto lighting = m_chara->componentBelow<CharaLightingManager>(true);
  // Each part is waited for only if the model has it: its living figure, and lighting that has a
  // loader. A model with neither goes on at once.
  while ((living_ && !living_->isLoaded()) || (lighting && lighting->loader() && !lighting->IsInitialized()))
    co_yield Wait{};
  m_isLoadEnd = true;
  CheckAnim();
  // Comes last, when textures and face are in place.
  m_chara->component<VexaFadeInOut>()->SetOpacity(1);
}

// Called when a model arrives and when a place does, so whichever comes second finds the other.
// Without a model that has a lighting manager it does nothing.
platform::Ref<CharaLightingManager> VexaLive2DViewer::SetLighting() {
  auto lighting = m_chara ? m_chara->componentBelow<CharaLightingManager>(true) : nullptr;
  if (!lighting) return {};
  lighting->Init();
  if (auto light = m_bg ? m_bg->componentBelow<L2DLightingParam>(true) : nullptr)
    lighting->SetColor(*light);
  else if (lighting->loader())
    lighting->loader()->DownloadTextures({}, 0);  // the place brings its light when it comes
  return lighting;
}

// Wraps the motion within the current pose. In pose 0, with five motions, 5 becomes 0 and -1
// becomes 4. A number left over from a pose with more motions also falls back to 0.
void VexaLive2DViewer::CheckAnim() {
  int last = m_max[m_pose] - 1;
  if (m_currentAnim < 0) m_currentAnim = last;
  if (m_currentAnim > last) m_currentAnim = 0;
  if (auto animator = m_chara ? m_chara->componentBelow<platform::Animator>(true) : nullptr) {
    // The number is set before the trigger, so that the change of state finds the new face.
    animator->setInteger("emotion", faceFor(label()));
    animator->setTrigger("changeState");
  }
  ShowString();
}

// Motions of the earlier poses, plus 15 for each earlier idol, plus the current one. Idol 1, pose
// 2, motion 1 gives 5 + 2 + 15 + 1 = 23.
int VexaLive2DViewer::GetIndex() const {
  return std::accumulate(m_max, m_max + m_pose, 0) + m_charaId * kMotions + m_currentAnim;
}

const std::string& VexaLive2DViewer::label() const {
  // Index 23 gives motion 8 and own 3, the fourth of the idol's own. For motions below 5 the
  // unsigned subtraction wraps round, but own isn't used then. IdolWays needs ten motions for each
  // idol, or at() throws.
  std::size_t motion = GetIndex() % kMotions, own = motion - kCommon.size();
  return motion < kCommon.size() ? kCommon[motion] : IdolWays::of(m_charaId + 1).motions.at(own);
}

void VexaLive2DViewer::ShowString() {
  m_name->setText(modelName() + "_" + std::to_string(m_currentAnim + 1) + " " + label() + " " +
                  std::to_string(GetIndex()));
}

void VexaLive2DViewer::OnMove(int move) {
  if (living_ && move > 0) living_->figure()->move(Acting::get().motions.at(move - 1).name);
  moves->setValueSilently(0);  // the same one can be chosen again
}

void VexaLive2DViewer::OnLook(int look) {
  // Row 0 is passed on as an empty name, whereas in OnMove it does nothing.
  if (living_) living_->figure()->look(look > 0 ? Acting::get().looks.at(look - 1).name : "");
}

void VexaLive2DViewer::OnTap() {
  if (living_) living_->figure()->answerTap();
}

// ---------------------------------------------------------------- what is around her

void VexaLive2DViewer::ChagneBG() {
  m_bgIdx = (m_bgIdx + 1) % static_cast<int>(std::size(kPlaces));
  auto take = [this](const Node& found) {
    // The old place stays until the new one has come, so there is no gap between them.
    clear(m_bg);
    m_bg = platform::Node::copy(found, &node());
    m_bg->setLocalPosition(kPlace);
    SetLighting();
  };
  MGCommonLoad<platform::Node>(BG_PATH + std::string(kPlaces[m_bgIdx]) + ".prefab", GROUP, {this, take});
}

void VexaLive2DViewer::OnValueChanged(int effect) {
  // The old effect goes at once, even if the new one takes a while or never comes.
  clear(m_fx);
  if (effect <= 0) return;
  std::string name = platform::lowerCase(m_exs.at(effect));
  auto take = [this, name](const Node& found) {
    auto lighting = m_chara ? m_chara->componentBelow<CharaLightingManager>(true) : nullptr;
    // The lighting manager knows where effects belong, so without one the effect is dropped.
    if (!lighting) return;
    // Cleared once more because another choice may have arrived in the meantime; without this both
    // effects would stay and only one could be removed.
    clear(m_fx);
    m_fx = platform::Node::copy(found, &node());
    m_fx->setParent(m_chara);
    bool onHead = name.find("head", 1) != name.npos;
    m_fx->setPosition(onHead ? lighting->GetHeadEffectPosition() : lighting->GetBaseEffectPosition());
  };
  MGCommonLoad<platform::Node>(FX_PATH + name + ".prefab", GROUP, {this, take});
}

}  // namespace Vexa::Scenes::Live2DViewer
