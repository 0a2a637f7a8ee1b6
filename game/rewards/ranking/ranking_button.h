#pragma once

#include "platform/core/callback.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::Ranking::Table::UI {

// A button of the rankings, made from a template into its place.
class RankingButton final : public platform::Tracked {
 public:
  enum class TextType : std::int32_t { Single, Multi };
  using NodeRef = platform::Ref<platform::Node>;
  RankingButton(const NodeRef& origin, const NodeRef& place, const std::string& text, TextType type);

  platform::Ref<platform::Button> button;
  platform::Callback<> onClickCallback;
};

}  // namespace Vexa::Scenes::Ranking::Table::UI
