#pragma once

#include <algorithm>

#include "framework/core/mode.h"
#include "game/api/player/styling.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"

// An idol's styles are a costume and two treasures. Each raises how far some of her parameters can grow. This
// is what the pages of the styling screen share.
namespace Vexa::Scenes::Styling {

using SvCharaStyle = ::HttpRequest::Chara::SvCharaStyle;
using SvCharaStyleBase = ::HttpRequest::Chara::SvCharaStyleBase;
using Badges = ::HttpRequest::Records<::HttpRequest::Chara::SvStyleBadge>;

// The steps of the scene; Menu and on stand for its pages. `Scene` has their handlers.
struct Steps {
  STATES(SceneState, None, Initialize, Menu, Equip, Enhance, Material, Result, List)
};
using SceneState = Steps::SceneState;
using CallChangeScene = platform::Callback<SceneState>;  // goes to another page

// The preference that remembers the last idol, here and in the wardrobe.
constexpr const char* kLastIdol = "StylingCharacterId";

// Of a page's title bar.
struct TitleTextKey {
  FIELDS(header, description)
  std::string header, description;
};

// ---- how far a style lets parameter 1 to 6 grow

inline int raise(const SvCharaStyleBase& style, int parameter) {
  return parameter >= 1 && parameter <= IdolParameters::kCount
             ? ::HttpRequest::Chara::raisesOf(style)[parameter - 1]
             : 0;
}
// The parameters that it raises, in their order.
inline std::vector<int> raised(const SvCharaStyleBase& style) {
  std::vector<int> parameters;
  for (int i = 1; i <= IdolParameters::kCount; ++i)
    if (raise(style, i) > 0) parameters.push_back(i);
  return parameters;
}

// Whether an idol's style is marked: it can rise now.
inline bool hasBadge(const Badges& badges, int idol, int style) {
  return std::ranges::any_of(
      badges, [&](auto& badge) { return badge && badge->chara_id == idol && badge->style_id == style; });
}

// Whether a template leaves out something that its widget can't do without; the log names it. Such a widget
// shows nothing.
bool lacks(std::initializer_list<std::pair<const char*, bool>> references);

// "Lv[a]" with the number in the place of "[a]".
std::string withNumber(std::string text, int number);

namespace UI {

// What the last reply said.
struct ViewData {
  ::HttpRequest::Records<SvCharaStyle> styleList;
  Badges badgeList;
};

}  // namespace UI

namespace Enhance {

// A style as the lists and the growth pages hand it on.
struct MaterialData {
  MaterialData() = default;
  explicit MaterialData(const platform::Shared<SvCharaStyle>& style, const Badges& badges = {})
      : style(style),
        baseStyle(Context::data().basedata()->GetCharaStyleBase(style->id, style->level)),
        isBadge(hasBadge(badges, style->chara_id, style->id)) {}

  platform::Shared<SvCharaStyle> style;
  platform::Shared<const SvCharaStyleBase> baseStyle;  // at its level
  bool isBadge = false;
};

}  // namespace Enhance

}  // namespace Vexa::Scenes::Styling
