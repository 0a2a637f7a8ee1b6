/*
 * Stands a Live2D model of the idol on the page and swaps it for another pose or costume. A new
 * model loads into next_ while model_ stays in the picture; takePlace then moves them on, and
 * leaving_ holds the old one until the picture has faded out. A tap draws a motion with a voice
 * line, and the costume button keeps the motion. SetIdolVisual drops models and voice of the idol
 * before, so it starts afresh.
 */
#include "game/idols/portrait.h"

#include "framework/sound/voice_player.h"
#include "game/common/loader.h"
#include "game/data/idol_codes.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::IdolInfo::UI::Portrait)

namespace Vexa::Scenes::IdolInfo::UI {

using Loader = Util::Loader::Manager;
using Standalone = Live2DStandalone::Live2DStandaloneModel;
using Voice = QRVFW::CRI::Sound::Voice::Player;

void Portrait::remove(Model& model) {
  if (model) model->node().remove();
  model = {};
}

void Portrait::letGo() {
  for (auto* model : {&model_, &next_, &leaving_}) remove(*model);
  // Only a sheet that was added may be taken out. Clearing the name below makes a download still
  // on its way fail its check in loadVoice.
  if (hasVoice_) Voice::RemoveCueSheet(voiceFile_);
  voiceFile_.clear();
  hasVoice_ = false;
  Loader::UnloadUnusedAsset(1);
}

void Portrait::SetIdolVisual(int idol) {
  letGo();
  charaRawImage->setEnabled(false);
  charaRawImage->setColor({1, 1, 1, 0});
  idol_ = idol, costumeId_ = 1, oldMotion_ = 0, actionWait_ = 0;
  if (!idol) return;
  loadVoice();
  load(GetMotions(idol)[0].pose, costumeId_, {this, [this] {
                                                // A fade from 0 shows her at once, but transparent,
                                                // and update brings her in.
                                                takePlace(0);
                                                model_->PlayAnime(GetMotions(idol_)[0].anim);
                                              }});
}

// ---------------------------------------------------------------- her models

// Whoever stands there stays until the next one can take her place, and for good when that one can't be had.
void Portrait::load(int pose, int costume, platform::Callback<> arrived, platform::Callback<> failed) {
  constexpr float kScale = 5.7f;
  next_ = Standalone::Create(idol_, pose, costume, true, true, std::move(arrived),
                             {this, [this, failed = std::move(failed)] {
                                // This has to come before failed(), which may already put the next
                                // try into next_.
                                remove(next_);
                                failed();
                              }});
  next_->cameraScale(kScale);
  next_->cameraOffset(GetOffsetCamera(idol_));
}

void Portrait::takePlace(float fade) {
  // The inner exchange empties next_ and the outer one moves its model into model_. The one before
  // goes to leaving_, which stays empty for the first model.
  leaving_ = std::exchange(model_, std::exchange(next_, {}));
  fade_ = fade;
  // Below 0 the old model stays in the picture until update reaches 0.
  if (fade >= 0) showModel();
}

void Portrait::showModel() {
  charaRawImage->setTexture(model_->renderTexture());
  charaRawImage->setEnabled(true);
  if (!leaving_) return;
  remove(leaving_);
  Loader::UnloadUnusedAsset(1);
}

// The picture fades as a whole, first with the one before her.
void Portrait::update() {
  float passed = platform::Clock::delta();
  // Counted before the return below, so the wait runs out even when nothing fades.
  actionWait_ = std::max(actionWait_ - passed, 0.f);
  if (!model_ || fade_ >= kFade) return;
  fade_ += passed;
  if (leaving_ && fade_ >= 0) showModel();
  // From -kFade the opacity falls from 1 to 0, the models change, and it rises to 1 again. Halfway
  // on either side it is 0.5.
  charaRawImage->setColor({1, 1, 1, std::min(std::abs(fade_) / kFade, 1.f)});
}

// ---------------------------------------------------------------- what she does

void Portrait::L2dMoveAction() {
  constexpr float kWait = 1;
  if (!idol_ || isChanging() || actionWait_ > 0) return;
  auto& motions = GetMotions(idol_);
  // Any but the last one.
  int count = static_cast<int>(motions.size());
  // A step is added to the last motion and wrapped: with 5 motions, the last being 3, a step of 2
  // gives motion 0.
  int drawn = (oldMotion_ + platform::Random::range(1, count)) % count;
  auto& motion = motions[drawn];
  // A model is made for one pose. The same pose can play on at once, while another needs a model
  // of its own first.
  bool hasPose = model_ && motion.pose == motions[oldMotion_].pose;
  actionWait_ = kWait;
  // `motion` is held by reference until the model arrives, so the lists of GetMotions have to
  // outlive the load. oldMotion_ changes only here, so a failed load leaves it as it was.
  auto act = [this, drawn, &motion] {
    oldMotion_ = drawn;
    speak(motion.voice);
    model_->PlayAnime(motion.anim);
  };
  if (hasPose) return act();
  load(motion.pose, costumeId_, {this, [this, act] {
                                   // Starting at kFade means no fade: the new model replaces the
                                   // old one in the same frame.
                                   takePlace(kFade);
                                   act();
                                 }});
}

void Portrait::ChangeCostume() {
  // Costumes count from 1, and after the last one comes 1 again.
  if (idol_ && !isChanging() && actionWait_ <= 0) wear(costumeId_ % kCostumes + 1);
}

// One that can't be had is left out.
void Portrait::wear(int costume) {
  // This ends the search when none can be had. With three costumes and 1 worn, a failed 2 leads to
  // 3, and a failed 3 back to 1.
  if (costume == costumeId_) return;
  auto& motion = GetMotions(idol_)[oldMotion_];
  load(motion.pose, costume,
       {this,
        [this, costume, &motion] {
          costumeId_ = costume;
          takePlace(-kFade);
          model_->PlayAnime(motion.anim);
        }},
       {this, [this, costume] { wear(costume % kCostumes + 1); }});
}

// ---------------------------------------------------------------- her voice

void Portrait::loadVoice() {
  voiceFile_ = IdolCodes::of(idol_) + "_common";
  Loader::DownloadSound(voiceFile_, {this, [this, sheet = voiceFile_] {
                                       // The name differs when another idol has been chosen since.
                                       // For the same idol chosen twice, hasVoice_ keeps the
                                       // second download from adding the sheet again.
                                       if (voiceFile_ != sheet || hasVoice_) return;
                                       Voice::AddCueSheet(sheet);
                                       hasVoice_ = true;
                                     }});
}

void Portrait::speak(const std::string& cue) {
  if (!hasVoice_) return;
  Voice::Stop();
  // A negative slot means that no voice plays, so the model gets none to follow.
  if (int slot = Voice::Play(voiceFile_, cue); slot >= 0) model_->PlayVoice(slot);
}

}  // namespace Vexa::Scenes::IdolInfo::UI
