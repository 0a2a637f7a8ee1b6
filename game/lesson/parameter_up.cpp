/*
 * Plays two short effects that hide or announce themselves when they are over. The photo effect
 * copies a template, puts the card's picture into it and starts at once; timed routines then take
 * it from entering to leaving to hidden. The idol effect comes in two steps: SetData fills the
 * rows while the node is hidden, and playAnime, called after it, runs entry, a short hold and
 * exit. Each of these begins when the one before has ended, and the last one calls the callback
 * that SetData has kept.
 */
#include "game/lesson/parameter_up.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/lesson/play_once.h"

KNOWN(Vexa::Scenes::Drama::UI::ParameterUpCard)
KNOWN(Vexa::Scenes::Drama::UI::ParameterUpChara)

namespace Vexa::Scenes::Drama::UI {

using platform::Callback;
using platform::Wait;

// ---------------------------------------------------------------- a photo

ParameterUpCard::NodeRef ParameterUpCard::GetObjectsInChildren(const NodeRef& go, const std::string& name) {
  // An inactive node closes its whole branch, so a match below a hidden parent isn't found.
  if (!go || !go->active()) return {};
  if (go->name() == name) return go;
  for (auto* child : go->children())
    if (auto found = GetObjectsInChildren(child, name)) return found;
  return {};
}

void ParameterUpCard::SetObject(const NodeRef& effeObject, int id) {
  using Picture = Common::UI::CardImage::View;
  auto effect = QRVFW::uGUI::Manager::Create(effeObject, {.root = effeBase});
  if (!effect) return;
  effect->setActive(true);
  sCardBase = GetObjectsInChildren(effect, "null_card");
  animEffObject = GetObjectsInChildren(effect, "anim_root");
  if (sCardBase) _v_s = QRVFW::uGUI::Manager::Create<Picture>(Picture::SMALL, {.root = sCardBase});
  if (_v_s) _v_s->SetCardData(CardData::getByBaseId(id));
  anim = cardAnim;
  animEff = animEffObject ? animEffObject->component<platform::Animator>() : nullptr;
  PlayAnime();
}

void ParameterUpCard::show(bool entering, const char* trigger) {
  node().setActive(true);
  if (anim) anim->setBool("entry_to_out", entering);
  // Without an effect animator the timers still run, so the photo disappears after the same time.
  if (!animEff) return;
  animEff->setTrigger(trigger);
  animEff->advance(0);
}

void ParameterUpCard::PlayAnime() {
  constexpr float kShown = 3;
  show(true, "entry");
  // Together with the second for leaving, the node stays active for 3 + 1 = 4 seconds.
  startRoutine(later(kShown, {this, [this] { PlayAnime2(); }}));
}

void ParameterUpCard::PlayAnime2() {
  constexpr float kLeaving = 1;
  show(false, "out");
  startRoutine(later(kLeaving, {this, [this] { StopAnimeStop(); }}));
}

platform::Routine ParameterUpCard::later(float seconds, Callback<> act) {
  co_yield Wait{seconds};
  act();
}

// ---------------------------------------------------------------- an idol

void ParameterUpChara::SetData(const ::HttpRequest::Adv::SvAdvCharaUpParam& upParam, Callback<> ended) {
  node().setActive(false);
  for (auto& place : paraList) place.gameObj->setActive(false);
  auto idol = Context::data().basedata()->GetCharaBase(upParam.chara_id);
  if (!idol)
    return platform::Log::warning("Not found chara base data :ID" + std::to_string(upParam.chara_id));
  Util::Loader::Manager::LoadTexture("img_chara_" + idol->alias + "_s_00_0.png", "Lesson", charaImg);
  std::size_t shown = 0;
  // Number 0 is passed over, and the shorter list sets the end. Old {0, 10, 20} and new {0, 15,
  // 20} give a single row, number 1 with a gain of 5.
  for (std::size_t j = 1; j < std::min(upParam.old_param.size(), upParam.new_param.size()); ++j) {
    int gain = upParam.new_param[j] - upParam.old_param[j];
    if (gain <= 0) continue;
    // Gains that find no free row are left out.
    if (shown == paraList.size()) break;
    auto& place = paraList[shown++];
    place.iconImg->setSprite("parameter/" + IdolParameters::icon(static_cast<int>(j)));
    place.paramText->setText(std::to_string(gain));
    place.gameObj->setActive(true);
    if (shown == paraList.size()) platform::Log::info("上昇パラメーターが３つ以上存在します");
  }
  cb = std::move(ended);
}

void ParameterUpChara::playAnime() {
  constexpr float kShown = 0.15f;
  node().setActive(true);
  Lesson::PlayOnce(iconAnim, "entry",
                   {this, [this] { startRoutine(SimpleWaitCb({this, [this] { playAnime2(); }}, kShown)); }});
  iconAnim->advance(0);
}

void ParameterUpChara::playAnime2() {
  // The field is emptied before the call, so a callback that fills this effect again doesn't lose
  // the new one it stores.
  Lesson::PlayOnce(iconAnim, "out", {this, [this] { std::exchange(cb, nullptr)(); }});
  iconAnim->advance(0);
}

// Being static, it works on its parameter `cb`, not on the field. It waits at least one frame:
// with 0.15 and frames of 0.1 seconds, the rest goes to 0.05 and then below zero, so the call
// comes after two.
platform::Routine ParameterUpChara::SimpleWaitCb(Callback<> cb, float wait) {
  do {
    co_yield Wait{};
    wait -= platform::Clock::delta();
  } while (wait >= 0);
  cb();
}

}  // namespace Vexa::Scenes::Drama::UI
