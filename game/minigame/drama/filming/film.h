#pragma once

#include "platform/animation/animator.h"
#include "platform/core/callback.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing {

// A film with the pictures that it shows. Its animation tells how far it is.
class AnimationReceiver final : public platform::Component {
 public:
  FIELDS(cutAry, posterAry)
  OPERATIONS(OnEndBackFilmEntry, OnEndEntry, OnEndCutEntry, OnPlayCutSE, OnEntryFilm, OnEndOut,
             OnEndCutChange, OnChangeText)
  using Picture = std::shared_ptr<platform::Texture>;

  std::vector<platform::Ref<platform::RawImage>> cutAry;
  std::vector<platform::Ref<platform::RawImage>> posterAry;  // around them
  platform::Callback<> onEndBackFilmEntry, onEndEntry, onEndCutEntry, onPlayCutSE, onEntryFilm, onEndOut,
      onEndCutChange, onChangeText;

  void OnEndBackFilmEntry() { onEndBackFilmEntry(); }
  void OnEndEntry() { onEndEntry(); }
  void OnEndCutEntry() { onEndCutEntry(); }
  void OnPlayCutSE() { onPlayCutSE(); }
  void OnEntryFilm() { onEntryFilm(); }
  void OnEndOut() { onEndOut(); }
  void OnEndCutChange() { onEndCutChange(); }
  void OnChangeText() { onChangeText(); }

  const platform::Ref<platform::Animator>& Anim();
  // A place without a picture stays dark.
  void SetPictures(const std::vector<Picture>& pictures);
  void SetPoster(const Picture& poster);

 private:
  platform::Ref<platform::Animator> anim_;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing
