#pragma once

#include "platform/movie/movie_player.h"

// The screens of a stage, each with movies that play one after the other.
class VexaStageMovieManager final : public platform::Component {
 public:
  using Screen = platform::Ref<platform::MoviePlayer>;
  FIELDS(m_ctrl)

  void SetMovie(const std::string& movie, int idx);  // in place of all others
  void AddMovie(const std::string& movie, int idx);
  void Play(int idx);
  void Stop(int idx);
  void PauseMovie() { pauseAll(true); }
  void RestartMovie() { pauseAll(false); }
  bool IsPlayMovie() const;  // on the first screen
  int count() const { return static_cast<int>(m_ctrl.size()); }
  // A still picture in place of movies.
  void ShowStill(int idx, std::shared_ptr<platform::Texture> picture);

  static std::string FileOf(const std::string& movie);

  void update() override;

 private:
  platform::MoviePlayer* screen(int idx) const;
  void pauseAll(bool paused);

  std::vector<Screen> m_ctrl;
};

// Shows on its object's image who dances a part.
class VexaStagePortrait final : public platform::Component {
 public:
  FIELDS(m_part)
  void Show(const std::string& idol);
  int m_part = 2;  // the middle
};

// Whoever it hangs on stays bright when the stage goes dark.
class VexaSpotLit final : public platform::Component {
 public:
  FIELDS(m_bright)
  // Her light, and all that shines below this object, has the colour of her unit.
  void ShowUnit(const std::string& idol);
  void enable() override { light(m_bright); }
  void disable() override { light(0); }

 private:
  void light(float value);
  float m_bright = 0.82f;
  platform::Color tint_;
};
