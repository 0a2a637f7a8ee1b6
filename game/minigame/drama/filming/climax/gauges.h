#pragma once

#include <array>

#include "platform/animation/animator.h"
#include "platform/core/callback.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

// How much an idol has been cheered on. It counts in points: 1000 are all.
class PassionGauge final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  static constexpr const char* EFFECT_MAX_PATH =
      "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ml_passion_max_00.prefab";
  FIELDS(gaugeImage, normalEffect, specialEffect, rootEffMax, anim)
  OPERATIONS(OnEndGaugeOut)

  void OnInit();
  void OnAdd(int points);  // a full gauge takes no more
  void OnSetAmount(float value);
  void OnHitEffect(bool special);
  void OnEndGaugeOut() { onEndGaugeOut(); }
  float Amount() const { return amount; }  // 0 to 1

  bool IsMax = false;
  platform::Callback<> onEndGaugeOut;
  platform::Ref<platform::Animator> anim;

 private:
  void show(float value);

  platform::Ref<platform::Image> gaugeImage;
  Node normalEffect, specialEffect, rootEffMax, effMaxObj;
  float amount = 0;
  int passion = 0;
};

// One for each idol, by the place where she stands.
class PassionGaugeManager final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  static constexpr const char* PASSIONGAUGE_PATH = "Prefabs/Scenes/MiniGame/MG01/MGClimax/PassionGauge";
  static constexpr int kPlaces = 5;
  FIELDS(rootPassionGaugeAry)

  void Initialize();
  void OnAdd(int position, float value);  // in percent
  void OnHitEffect(int position, bool special);
  std::array<float, kPlaces> GetPassionAmount() const;
  // Who needs it most: the emptiest gauge, the first of equal ones. `expected` is what they will get anyway.
  int GetMostPassionId(const std::array<float, kPlaces>& expected = {}) const;
  bool IsSuccess() const;
  void OnSetAmount(const std::vector<float>& values);
  void startMissAnim();
  bool isEndGaugeOut() const;

  std::vector<platform::Ref<PassionGauge>> passionGaugeList;

 private:
  std::vector<Node> rootPassionGaugeAry;
  std::array<bool, kPlaces> isEndFlg{};
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
