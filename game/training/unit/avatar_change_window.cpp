/*
 * Builds the outfit window around the equip page, giving it its data, button and close callback
 * before it opens.
 */
#include "game/training/unit/avatar_change_window.h"

#include "game/common/sound.h"

KNOWN(Vexa::Scenes::Training::MemberProduce::AvatarChange::View)

namespace Vexa::Scenes::Training::MemberProduce::AvatarChange {

platform::Ref<View> View::Create(platform::Callback<> closed) {
  auto window = CreateBase<View>("着せ替え", "Prefabs/Scenes/Training/MemberProduce/UI/avatar_change", {});
  // Without a window, closed is dropped and the caller gets an empty reference, which it has to
  // check for.
  if (!window) return {};
  window->equip->Init({}, {}, {});
  window->equip->Setup(std::make_shared<Styling::UI::ViewData>());
  window->SetButton(0, "OK", {window.get(), [] { Util::Sound::Player::PlayOk(); }}, true);
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

}  // namespace Vexa::Scenes::Training::MemberProduce::AvatarChange
