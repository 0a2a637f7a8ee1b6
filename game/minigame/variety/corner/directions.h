#pragma once

#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MG02::Corner {

// What an idol can do in a corner.
enum class Performance : std::int32_t { Talk, Knowledge, Reaction, Max };
// The one that suits a parameter, 1 to 6.
Performance performanceOf(int parameter);

// A page of the host's pad: an idol, what she would do, and how likely it works.
class Direction final : public platform::Component {
 public:
  FIELDS(charaIconPos, direction, dirText, proImage, proText)
  platform::Ref<platform::Node> charaIconPos;
  platform::Ref<platform::Button> direction;
  platform::Ref<platform::Text> dirText, proText;
  platform::Ref<platform::Image> proImage;

  int charaIndex = -1;
  Performance performance = Performance::Max;
  int proValue = 0;  // percent
};

// The pages from which the player chooses.
class DirectionManager final : public platform::Component {
 public:
  FIELDS(direction, selectIconPos)
  enum class Probability : std::int32_t { Perfect, High, Middle, Low, Max };
  static constexpr const char* DirectionText[] = {"トーク力発揮", "知識発揮", "リアクション芸"};
  static constexpr int ProbabilityValue[] = {100, 80, 50, 20};
  static constexpr const char* ProbabilityText[] = {"絶対\n大丈夫", "信頼\nしても\nよい",
                                                    "余程で\nないなら\n避けよう", "成功\nしたら\n伝説"};
  static const platform::Color ProbabilityColor[];

  // So many pages come in, in the middle of the screen.
  void Open(int pages);
  void SetProbability(int page, Performance performance, Performance request);
  // The chosen page comes to the front, the others fall.
  void Leave(int chosenSlot);
  void Clear() { selectedIndexList.clear(); }
  // The page that offers her; none for whom the host has called.
  platform::Ref<Direction> of(int slot) const;

  std::vector<platform::Ref<Direction>> direction;
  platform::Ref<platform::Node> selectIconPos;  // whom the host has called
  std::vector<int> selectedIndexList;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
