#pragma once

#include "game/minigame/live/stage/stage_assets.h"
#include "platform/models/solid.h"
#include "platform/movie/movie_player.h"
#include "platform/render/texture.h"

// How a stage is dressed for each song. It lies beside the stage, as "LSSO_" and the stage's name.
class LiveStageScriptableObject final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Names = std::vector<std::string>;
  struct LiveStageTexture {
    FIELDS(m_name, m_tune, m_ambient, m_ambientScale, m_texs_ab, m_effects_ab, m_movieTexs_ab)
    std::string m_name;  // for people
    int m_tune = 0;
    platform::Color m_ambient{0, 0, 0, 0};  // what shines on the idols from everywhere
    float m_ambientScale = 1;
    Names m_texs_ab;       // for the materials of `m_mats_ab`, in their order
    Names m_effects_ab;    // that stand on the stage
    Names m_movieTexs_ab;  // what the screens show where no movie plays
  };
  FIELDS(m_mobArea, m_mobTranslate, m_mats_ab, list)

  const LiveStageTexture* find(int tune) const {
    auto found = std::ranges::find(list, tune, &LiveStageTexture::m_tune);
    return found == list.end() ? nullptr : &*found;
  }

  platform::Ref<platform::Solid> m_mobArea;     // where the audience is
  platform::Vec3 m_mobTranslate{0, -1, 12.5f};  // and where that lies on the stage
  Names m_mats_ab;
  std::vector<LiveStageTexture> list;  // the first of a song counts
};

// An effect and a movie that belong to a stage.
class StageManager final : public platform::Component {
 public:
  FIELDS(mMovieController, m_effect, m_video)
  OPERATIONS(Fire, Play, Pause, Continue)

  void Fire();
  void Play();
  void Pause();
  void Continue();
  static std::string LoadText(
      const std::string& filename);  // a text of the content; empty when there is none

  void start() override;

 private:
  platform::Ref<platform::MoviePlayer> mMovieController, m_video;
  platform::Ref<platform::Node> m_effect;
};

// Dresses the stage on which it stands for a song.
class VexaStageTextureManager final : public platform::Component {
 public:
  static constexpr const char* GROUP = "VexaStageTextureManager";

  void Init(int tune);
  bool IsLoadEnd() const { return m_isLoadEnd2 && !loading_.any(); }
  platform::Ref<platform::Solid> GetMobArea() const;
  platform::Vec3 GetMobPosition() const;
  platform::Color GetAmbient() const { return m_ambientColor; }
  const std::vector<std::shared_ptr<platform::Texture>>& movieImages() const { return m_movieImages; }

  int m_tune = 0;  // another one dresses it anew

  void update() override;
  void destroy() override;

 private:
  void dress(const LiveStageScriptableObject::LiveStageTexture& song);
  void paint(std::size_t index, const std::shared_ptr<platform::Texture>& texture);

  int m_bkup = 0;
  platform::Ref<LiveStageScriptableObject> m_lsso;
  platform::Color m_ambientColor{0, 0, 0, 0};
  float m_ambientScale = 1;
  bool isDressed_ = false;  // it has an ambient light of its own
  std::vector<std::shared_ptr<platform::Texture>> m_movieImages;
  Underway loading_;
  bool m_isLoadEnd2 = false;
};
