/*
 * Puts characters on the story's stage, takes them off, and sets their faces, emotion effects,
 * breath and gaze. Commands find models in charaModelList, either by full name or by the idol
 * whose name it begins with. A chara line ends in SetCharaModel, which settles place and depth, or
 * goes straight to SetDispChara when it only hides someone. SetDispChara queues the fades and
 * reports to budget_, which can name a model to unload. Breath takes two steps: the command stores
 * an effect for an idol, and SetBreathEffect uses it up later.
 */
#include "game/chara/drawn/chara_model_base.h"
#include "game/chara/drawn/living_model.h"
#include "game/story/engine/drama_def.h"
#include "game/story/engine/positions.h"
#include "game/story/engine/script_engine.h"
#include "game/story/stage/deho_bg_manager.h"

// Who stands where, how they feel, and how they come and go.

namespace Vexa::Scenes::Drama {

using Fade = CharaModelBase::FadePattern;

// ---------------------------------------------------------------- commands

void ScriptEngine::chara(const ScriptLine& line) {
  const std::string& name = line[1];
  // Cell 1 has no meaning here, so this comes before the lookup that would report it as unknown.
  if (line.is(2, "delall")) {
    for (auto& [other, model] : charaModelList)
      if (model && model->isEnableDisp()) SetDispChara(other, false, Change::Cut);
    return;
  }
  auto model = GetCharaModelBase(name);
  if (!model) return platform::Log::error("can't find character model in list : " + name);
  if (line.is(2, "del")) return SetDispChara(name, false, Change::Fade, false, line.number(3).value_or(0));

  std::size_t cell = 2;
  Stand stand;
  if (auto place = readPlace(line, cell, kStagePlaces)) {
    stand.place = *place;
  } else {
    // Without a place she stays where she is. Her depth has to come from bgManager, because
    // SetCharaModel sets the node's own z to 0.
    stand.place = model->node().localPosition();
    stand.place.z = bgManager->GetPosZ(name);
  }
  // The scale is read where cell stands after readPlace, and the word about the glasses from the
  // cell behind it.
  stand.scale = line.number(cell).value_or(model->node().localScale().x);
  // Her glasses are part of her face: only a script that says so takes them off.
  stand.accessory = !line.is(cell + 1, "OFF");
  SetCharaModel(name, stand);
}

void ScriptEngine::face(const ScriptLine& line) {
  auto model = GetCharaModelBase(line[1]);
  auto number = line.integer(2);
  if (!model || !number) return;
  auto animator = model->animator();
  if (!animator) return platform::Log::error("can't find character animaor:" + line[1]);
  // The first face after a reset goes through another trigger; the exchange clears the flag, so
  // that the next one uses the ordinary trigger again.
  animator->setTrigger(std::exchange(model->isAnimationReset, false) ? "firstChangeState" : "changeState");
  animator->setInteger("emotion", *number);
}

void ScriptEngine::emotion(const ScriptLine& line) {
  auto model = GetCharaModelBase(line[2]);
  const std::string& effect = line[3];
  if (!model) return platform::Log::error("Script Error: not found character:" + line[2]);
  if (line.is(1, "start")) {
    auto found = emotionPrefabMap.find(effect);
    if (!found) return platform::Log::error("Script Error: not found emotion effect:" + effect);
    model->AddEmotion(effect, *found, false);
  } else if (line.is(1, "stop")) {
    // To be stopped, an effect's name has to contain its position, "_head" or "_body"; starting
    // one only needs a loaded prefab.
    if (effect.find(DramaDef::EMO_POS_HEAD) == effect.npos &&
        effect.find(DramaDef::EMO_POS_BODY) == effect.npos)
      return platform::Log::error("Script Error: not include display position in emotion effect name :" +
                                  effect);
    model->DeleteEmotion(effect);
  }
}

void ScriptEngine::breath(const ScriptLine& line) {
  if (line.is(1, "on")) enableBreathEffect = true;
  if (line.is(1, "off")) enableBreathEffect = false;
  // Kept only while the idol is in view. Anything but R or L means the centre, and a second "set"
  // replaces the first.
  if (line.is(1, "set") && GetCharaModelBaseIdolId(line[2]))
    breathEffectStackMap[line[2]] = line.is(3, "R")   ? DramaDef::EMO_BREATH_R_PREFAB_NAME
                                    : line.is(3, "L") ? DramaDef::EMO_BREATH_L_PREFAB_NAME
                                                      : DramaDef::EMO_BREATH_C_PREFAB_NAME;
}

// ---------------------------------------------------------------- who is there

platform::Ref<CharaModelBase> ScriptEngine::GetCharaModelBase(const std::string& model) const {
  auto found = charaModelList.find(model);
  return found ? *found : nullptr;
}

// The underscore must follow the idol at once: "ab" finds "ab_01" but not "abc_01". Hidden models
// and those fading out are passed over, so an idol who changes models is not found by the one that
// leaves.
platform::Ref<CharaModelBase> ScriptEngine::GetCharaModelBaseIdolId(const std::string& idol) const {
  if (idol.empty()) return {};
  for (auto& [name, model] : charaModelList)
    if (model && name.size() > idol.size() && name.starts_with(idol) && name[idol.size()] == '_' &&
        model->isEnableDisp() && !model->IsNowFadeOut())
      return model;
  return {};
}

// ---------------------------------------------------------------- coming and going

void ScriptEngine::SetCharaModel(const std::string& name, const Stand& stand) {
  // The model must be in charaModelList, for it is used without a test; chara looks it up before
  // it calls.
  constexpr float kSame = 1e-6f, kSamePlace = 1e-5f;
  auto isSame = [](float a, float b) { return std::abs(a - b) < kSame; };
  auto model = GetCharaModelBase(name);
  auto now = model->node().localPosition();
  auto lighting = model->lightingManager();

  bool isKnown = bgManager->ContainsChara(name);
  // Whoever already stands there is not faded in again; only her glasses can change.
  if (model->isEnableDisp() && isKnown && isSame(bgManager->GetPosZ(name), stand.place.z) &&
      isSame(now.x, stand.place.x) && isSame(now.y, stand.place.y)) {
    if (lighting && lighting->isGlassShow() != stand.accessory) lighting->ShowGlasses(stand.accessory);
    return;
  }
  if (isKnown)
    bgManager->SetCharaPosZ(name, stand.place.z);
  else
    bgManager->SetChara(name, stand.place.z, &model->node());
  // Depth is kept by bgManager, which got it just above; the node itself carries only x and y.
  model->node().setLocalPosition({stand.place.x, stand.place.y, 0});
  model->node().setLocalScale(Vec3(stand.scale));
  model->IsEnableScale = false;
  if (lighting) lighting->ShowGlasses(stand.accessory);
  if (auto living = model->living()) living->standOnStage();

  // Whoever stands there makes room.
  auto stands = std::ranges::find_if(charaModelList, [&](auto& other) {
    // Only x counts: with someone shown at x 200, a newcomer to x 200 replaces her even if height
    // or depth differ.
    return other.first != name && other.second && other.second->isEnableDisp() &&
           std::abs(other.second->node().localPosition().x - stand.place.x) < kSamePlace;
  });
  if (stands == charaModelList.end()) return SetDispChara(name, true, Change::Fade);
  // Two models of one idol change as a pose, two idols as a fade. The one who leaves is told
  // first, and the newcomer waits for that same kind of fade.
  bool isSameIdol = stands->second->idolTag() == model->idolTag();
  Change change = isSameIdol ? Change::Pose : Change::Fade;
  SetDispChara(std::string(stands->first), false, change);
  SetDispChara(name, true, change, true);
}

void ScriptEngine::SetDispChara(const std::string& name, bool shown, Change change, bool waits,
                                float seconds) {
  auto model = GetCharaModelBase(name);
  if (!model) return;
  // In skip mode nothing may take time, so fade, waiting and duration all go.
  if (isSkipMode()) change = Change::Cut, waits = false, seconds = 0;
  Fade fade = change == Change::Cut ? Fade::NONE : change == Change::Pose ? Fade::POSE_CHANGE : Fade::NORMAL;
  // The third argument is the fade to wait for, NONE if there is none. The duration matters only
  // for hiding; showing passes 0.
  model->AddTaskFade(shown, fade, waits ? fade : Fade::NONE, shown ? 0 : seconds);
  if (!shown) model->DeleteAllEmotion();
  if (!budget_.isOn()) return;
  if (!shown) return budget_.hidden(name, scene_num);
  // The budget answers with a model's name; if the list has no such model, nothing is unloaded.
  if (auto least = GetCharaModelBase(budget_.shown(name, scene_num))) least->Unload();
}

void ScriptEngine::SetBreathEffect(const std::string& idol) {
  auto model = enableBreathEffect ? GetCharaModelBaseIdolId(idol) : nullptr;
  if (!model) return;
  // Taking it out makes a stored side count once; the next breath is centred again unless the
  // script sets another. If breath is off or the idol is out of view, the entry stays for later.
  auto own = breathEffectStackMap.extract(idol);
  std::string effect = own ? own.mapped() : DramaDef::EMO_BREATH_C_PREFAB_NAME;
  if (auto found = emotionPrefabMap.find(effect)) model->AddEmotion(effect, *found, true);
}

// Whoever listens looks at who speaks, and who speaks at the one before. Alone, and to the player, people
// look ahead.
void ScriptEngine::turnTo(const std::string& speaker) {
  // Both are looked up before lastSpeaker_ changes, or the speaker would be her own predecessor.
  // If A spoke and now B does, B looks at A, and A and the rest look at B. If B goes on, both are
  // B, and she looks ahead.
  auto speaks = GetCharaModelBaseIdolId(speaker), before = GetCharaModelBaseIdolId(lastSpeaker_);
  if (speaks) lastSpeaker_ = speaker;
  for (auto& [name, model] : charaModelList) {
    if (!model || !model->isEnableDisp()) continue;
    bool isSpeaker = model == speaks;
    auto seen = isSpeaker ? before : speaks;
    if (seen && seen != model)
      model->LookAt(seen->headPlace());
    else
      model->StopLookingAt();
    if (auto living = model->living()) living->setSpeaking(isSpeaker);
  }
}

}  // namespace Vexa::Scenes::Drama
