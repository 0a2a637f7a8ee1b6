#pragma once

#include <array>

#include "game/data/card_data.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::PhotoGrowth {

// A number that counts up from one value to the next.
class CountingNumber {
 public:
  // It stands still until `CountUp`.
  void Show(platform::Ref<platform::Text> text, std::string before, int from, int to);
  void CountUp(float delay);
  void step(float seconds);

 private:
  static constexpr float kLength = 0.5f;
  void write(int value) const;

  platform::Ref<platform::Text> text_;
  std::string before_;
  int from_ = 0, to_ = 0;
  float time_ = kLength;  // since it has begun; below 0 while it waits
};

// Each parameter of a photo before and after it grows, a row for each.
//
//   rows->Show(photo->getParamByLv(now), photo->getParamByLv(next));
//   rows->CountUp();  // in the result: from the old value to the new one, one row after the other
class ParameterRows final : public platform::Component {
 public:
  FIELDS(rows)
  struct Row {
    FIELDS(root, paramIcon, paramName, paramNowPoint, paramNextPoint)
    platform::Ref<platform::Node> root;
    platform::Ref<platform::Image> paramIcon;
    platform::Ref<platform::Text> paramName, paramNowPoint, paramNextPoint;
  };

  void Show(const CardData::Params& before, const CardData::Params& after);
  void CountUp();
  void update() override;

 private:
  std::vector<Row> rows;  // for parameter 1 and on
  std::vector<CountingNumber> numbers_;
};

}  // namespace Vexa::Scenes::PhotoGrowth
