/*
 * Creates idols below their model's parent and starts their loading, either for a whole group or
 * for a single position. Both ways go through load and turn to CurrentCharDataList at once,
 * without waiting until she is shown.
 */
#include "game/chara/sd_load_manager.h"

#include "game/chara/sd_character.h"

KNOWN(Vexa::Common::SDLoadManager)

namespace Vexa::Common {

using platform::Callback;

SDLoadManager::Idol SDLoadManager::load(const CharaModelData& model, Callback<const Idol&> shown) {
  Idol idol = SDCharacter::Create(model.parent);
  if (!idol) return idol;
  auto done = [idol, model, shown, pending = platform::Pending(LoadingCount)] {
    // Comes before act and shown, so that both find the controller already in place.
    if (!model.animController.empty() && idol->mAnimator)
      idol->mAnimator->setController(model.animController);
    model.act(idol);
    shown(idol);
  };
  idol->LoadData(model.modelId, model.charId, model.posId, model.ctlName, {idol.get(), done});
  return idol;
}

void SDLoadManager::GroupLoadData(const std::vector<CharaModelData>& _modelDataList, Callback<> _act) {
  // Held by each load until it has ended, in whatever way.
  struct Group {
    Callback<> act;
    explicit Group(Callback<> act) : act(std::move(act)) {}
    Group(const Group&) = delete;
    ~Group() { act(); }
  };
  // The last reference to go runs act. This local one lasts until the loop is over, so loads that
  // end early can't trigger act while others have yet to start; for an empty list it is the only
  // one.
  auto group = std::make_shared<Group>(std::move(_act));
  posDataBuff = {};
  for (std::size_t i = 0; i < _modelDataList.size(); ++i) {
    const CharaModelData& model = _modelDataList[i];
    if (Idol idol = load(model, {this, [group](auto&) {}}))
      CurrentCharDataList.try_emplace(model.posId, idol);
    if (i < posDataBuff.size()) posDataBuff[i] = {model.parent, model.animController};
  }
}

void SDLoadManager::SoloLoadData(const CharaModelData& model, Callback<const Idol&> loaded) {
  Idol idol = load(model, std::move(loaded));
  Idol before = std::exchange(CurrentCharDataList[model.posId], idol);
  if (before) before->node().remove();
}

}  // namespace Vexa::Common
