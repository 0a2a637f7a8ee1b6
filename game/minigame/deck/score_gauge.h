#pragma once

#include <optional>

#include "game/api/records/chapter.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

class View;

// What the deck can be expected to reach, and how far that is from the goal.
class ParamInfo final : public platform::Component {
 public:
  FIELDS(totalParamText, goalParamText, paramObjs, paramMemoryObjs, goalCursol, resultCursol, gauge,
         gaugePlus, goal, forFun)
  using Border = platform::Shared<HttpRequest::Adv::SvAdvMinigameBorder>;
  enum class ParamID : std::int32_t { Param_1, Param_2, Param_3, Param_Sub, Param_Sp };
  enum class eRank : std::int32_t { RankB, RankA, RankS };
  struct PreScore {
    std::vector<int> paramScoreList;  // for each given parameter
    int subScore = 0, passionScore = 0, totalScore = 0;
  };

  void OnInitialize(const platform::Ref<View>& view);
  void OnSetCurrentCharScore();
  void OnCalcPrediction();
  // A chapter's forecast, or what the deck promises when there is none.
  void OnSetScoreGauge(const Border& border);

  // Each parameter counts once in every part of the program that asks for it, the further one in all parts.
  // None for a game that doesn't exist.
  static std::optional<PreScore> CalcPreParamScore(int gameId, const std::vector<int>& paramIds,
                                                   const std::vector<int>& values, int subValue);
  using Pairs = HttpRequest::Records<HttpRequest::Util::SvKV_IntInt>;
  static std::optional<PreScore> CalcPreParamScore(const Border& border, const Pairs* instead = nullptr);

  int PredictionScore = 0, specialAppealScore = 0;
  std::vector<int> paramScore;  // three parameters and the further one

 private:
  static constexpr float kWidth = 631, kMarker = 40;
  void drawPrediction();
  void spreadMarkers() const;
  void SetScoreGauge(const HttpRequest::Adv::SvAdvMinigameBorder& border);
  void drawBorders(float scale);
  void placeMarker(ParamID marker, float share, int parameter);
  bool isSubMain() const;  // the further parameter is one of the three, or doesn't count
  static float share(int value, float scale) { return scale > 0 ? static_cast<float>(value) / scale : 0; }
  static void moveTo(const platform::Ref<platform::Node>& object, float x);

  platform::Ref<platform::Text> totalParamText, goalParamText;
  std::vector<platform::Ref<platform::Node>> paramObjs, paramMemoryObjs, resultCursol;
  platform::Ref<platform::Node> goalCursol;
  platform::Ref<platform::Node> goal, forFun;  // one of them is shown: a variety show has no goal
  platform::Ref<platform::Image> gauge, gaugePlus;
  platform::Ref<View> root;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
