#pragma once

#include <array>

#include "game/common/load_template.h"
#include "game/data/card_data.h"
#include "platform/animation/animator.h"
#include "platform/animation/ease.h"
#include "platform/timeline/director.h"
#include "platform/ui/image.h"

namespace Vexa::Common {
class SDCharacter;
namespace UI::CardImage {
class View;
}
}  // namespace Vexa::Common
struct GachaStageScriptableObject;

// Stages one photo shoot: the town on its wheel with the idols before it, the wind that promises something,
// the shutter, and then each photo, from its place on the line to the whole screen. Whoever starts it fills
// in what was drawn, sets `m_start` with the player's first tap and `m_skip` with each further one, and goes
// on once `m_end` is set.
//
//   gacha_art_manager.cpp  the clock, what taps skip, and the sounds
//   stage_setup.cpp        what stands on the stage, and the wait for it
//
// It moves the timeline by hand. In frames of it, photo i is chosen at 500 i + 250, comes nearer from 70
// frames later on, and fills the screen from 500 i + 380 on.
class GachaArtManager final : public platform::Component {
 public:
  template <class T>
  using Ref = platform::Ref<T>;
  using Node = Ref<platform::Node>;
  using Picture = std::shared_ptr<platform::Texture>;
  using Paint = std::shared_ptr<platform::Material>;

  enum class GachaStatus : std::int32_t { Wait, Intro, Running, Screenshot, Running2, End };
  enum class WindType : std::int32_t { Normal, Gold, Rainbow };
  enum class SpecialType : std::int32_t { None, Rainbow, Wakame, Robo };
  enum class PhotoStatus : std::int32_t { Entry01, Entry02 };

  static constexpr const char* GROUP = "GachaArt";
  static constexpr int kMost = 11;    // photos of one shoot
  static constexpr int kClasses = 3;  // up to three stars, four, five

  // ---- what the template gives; lists of three go by class

  FIELDS(m_month, m_photos, m_gachaWinds, m_special, m_fadeCurve, m_rotateCurve, m_charaIn, m_ri_footer,
         m_ri_header, m_ri_bday, m_timelines, m_materials, m_backs, m_textures, m_uraTextures, m_positions,
         m_image, m_effectA_AB, m_effectB_AB, m_effectC_AB, m_debug)
  int m_month = 0;  // 1 to 12: the town is always dressed for it
  std::array<Node, kMost> m_photos;
  std::array<Node, 3> m_gachaWinds, m_special;  // templates by WindType; objects by SpecialType, from 1
  platform::Curve m_fadeCurve, m_rotateCurve, m_charaIn;  // a photo comes near and turns; the idols come in
  Ref<platform::RawImage> m_ri_footer, m_ri_header, m_ri_bday;
  std::array<Node, kClasses> m_timelines;  // templates: a photo on the whole screen
  std::array<Paint, kClasses> m_materials, m_backs;
  std::array<Picture, kClasses> m_textures, m_uraTextures;  // a photo's front and back on the line
  std::array<Node, 5> m_positions;                          // where the idols stand
  Ref<platform::Image> m_image;                             // holds the photos' cards
  std::string m_effectA_AB, m_effectB_AB, m_effectC_AB;     // a photo is chosen, begins to rise, has risen
  bool m_debug = false;                                     // photos without texts and pictures

  // ---- what was drawn; complete before the first frame

  void Init(const CardData::List& cards);
  int m_count = kMost;
  std::array<int, kMost> m_rarity{};    // classes
  std::vector<int> m_changeRarity;      // what they seem to be at first
  std::array<bool, kMost> m_changes{};  // these rise
  WindType m_windType = WindType::Normal;
  SpecialType m_specialType = SpecialType::None;
  int m_unit = -1;         // who stands there; -1: any unit
  int m_cloth = -1;        // GameDef::GACHA_STYLE_...
  std::string m_birthday;  // the picture of a birthday's frame; empty on other days

  // ---- the player, and what they see

  bool m_start = false, m_skip = false, m_end = false;
  bool IsLoadEnd() const { return m_isLoadEnd; }
  // All is there and the idols have come in: taps count from now on.
  bool IsReady() const { return m_isLoadEnd && m_status >= GachaStatus::Running; }
  GachaStatus status() const { return m_status; }
  int current() const { return m_current; }  // the photo that is being shown
  const std::string& GetBirthday() const { return m_birthday; }
  // When a photo is chosen, in seconds of the timeline.
  static float GetBeginSecond(int photo);
  // Of the cards; for clips of the timeline.
  void ShowCard(int index);

  void awake() override;
  void start() override;
  void update() override;

 private:
  // A photo on the line, and how far it has been shown.
  struct PhotoInfo {
    // At first; it hangs with its back to the player.
    platform::Vec3 m_position{0}, m_scale{1}, m_rotate{0, 180, 0};
    Node m_rotateTransform;
    Paint m_material, m_ura;
    int m_changeStatus = 0;
    bool m_effectGen = false, m_effectGen2 = false;
    Ref<platform::Animator> m_animator;  // of its presentation
    float m_time = 0;                    // in its presentation's part, for sounds
  };

  // ---- gacha_art_manager.cpp

  void begin();
  void intro(float seconds);
  void placeIdols();
  bool CheckSkip();
  void soundsOfPhoto();
  bool skipPresentation();
  bool nextPhoto();
  void showPhoto();
  void RotateAndCloseUpForPhoto();
  void rise(PhotoInfo& now);
  void comeNear(PhotoInfo& now);
  void jump(float seconds);
  void EvaluateTimeline(float seconds);
  void RotateWheel(float seconds);
  void SetBirthdayParam(float value, bool hide);
  void HideBirthday();
  void SetEnd();
  void FinalizeEx();
  void addEffect(const Node& effect);
  PhotoInfo& photo() { return m_photoInfos[m_current]; }
  int classNow() const { return m_rarity[m_current]; }

  // ---- stage_setup.cpp

  void InitGacha();
  void BuildCharacters();
  void arrangePhotos();
  void loadEffects();
  void loadBirthday();
  void addPresentation(int index);
  void fillPresentation(const platform::Node& made, int index);
  void addPhotoInfo(int index);
  void GetEffectPositions();
  void takeWheel();
  void dressWheel(const GachaStageScriptableObject& pictures);
  void show(const Ref<platform::RawImage>& image, const std::string& name, const char* group);
  void loadTemplate(const std::string& file, const std::string& own,
                    const std::function<void(const Node&)>& act);
  platform::Routine waitForLoads();
  void SwapPhoto(int a, int b) { std::swap(m_photos[a], m_photos[b]); }

  GachaStatus m_status = GachaStatus::Wait;
  bool m_isLoadEnd = false, m_playing = false, m_pause = false, m_lookingPhoto = false;
  PhotoStatus m_photoStatus = PhotoStatus::Entry01;
  int m_current = 0;
  Underway loading_;
  float m_time = 0, m_bkupTime = 0;       // in seconds of the timeline
  float m_runValue = 0, m_localTime = 0;  // how far the idols have come in; how far the town has turned
  double began_ = 0;                      // on the game's clock
  platform::Vec3 m_bkupRot0{0};
  Ref<platform::Director> m_director;
  Node m_transform, m_charaRoot, m_wheel, window_;
  std::array<Ref<Vexa::Common::SDCharacter>, 5> m_charas;
  std::vector<PhotoInfo> m_photoInfos;
  std::vector<Node> m_mainPhotos;
  std::vector<Ref<Vexa::Common::UI::CardImage::View>> m_cards;
  CardData::List m_carddatas;
  Node m_effectA, m_effectB, m_effectC;
  std::array<Node, kMost> m_effectPositions;
  std::array<Ref<platform::RawImage>, kMost> m_wheelMtrls;  // each with a material of its own
};
