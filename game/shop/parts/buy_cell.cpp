/*
 * Supplies what the shop's cells share: icons, buttons, goods pictures and text. Parts that a
 * template leaves out are null, so the methods that write to them test them first.
 */
#include "game/shop/parts/buy_cell.h"

#include "framework/ui/manager.h"
#include "framework/ui/text_manager.h"
#include "game/common/loader.h"
#include "game/ui/buttons/button_view.h"
#include "platform/core/rect.h"
#include "platform/text/utf16.h"

namespace Vexa::Common::UI::Shop {

using Manager = QRVFW::uGUI::Manager;

BuyCell::Icon BuyCell::createIcon(const std::string& picture, int count,
                                  const platform::Ref<platform::Node>& parent) {
  auto icon = Manager::Create<Item::ItemIconView>(Item::ItemIconView::ITEMICON_PATH, {.root = parent});
  // A count of 0 hides the number.
  icon->OnSetActiveHaveNum(count > 0, count);
  std::string file = picture + ".png";
  // A picture without data isn't requested, and the icon comes back without it. Loaded ones belong
  // to GroupName, so unloading that group releases them together.
  if (QRVFW::Ab::Manager::GetData(file))
    Util::Loader::Manager::LoadTexture(file, GroupName, icon->OnGetIcon());
  return icon;
}

BuyCell::Button BuyCell::createButton(const std::string& label) {
  using Buttons = CommonButton::ButtonManager;
  auto made = Buttons::CreateButton(Buttons::Type::BlueM, label, SetButton);
  made->node().rect()->stretch();
  return made->button();
}

bool BuyCell::showGoods(const std::string& name) {
  if (!iconImage || !platform::Sprite::exists(name)) return false;
  iconImage->setSprite(name);
  iconImage->node().setActive(true);
  return true;
}

void BuyCell::writeNeed(const std::string& text) {
  if (NeedCountText) QRVFW::uGUI::TextManager::SetTextRaw(NeedCountText, text);
}

std::string BuyCell::broken(const std::string& description) {
  constexpr std::size_t kLongest = 44, kBreak = 42;
  // Lengths are in UTF-16 units, but insert() counts bytes, hence the conversion. 44 units stay as
  // they are; 45 are split into 42 and 3.
  if (platform::utf16Length(description) <= kLongest) return description;
  std::string text = description;
  return text.insert(platform::utf8Position(text, kBreak), "\n");
}

}  // namespace Vexa::Common::UI::Shop
