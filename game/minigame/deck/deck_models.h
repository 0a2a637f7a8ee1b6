#pragma once

#include "game/chara/sd_load_manager.h"

namespace Vexa::Scenes::MiniGame::MGDeck {

// The small idols of the deck. Building one takes a while, so whoever changes her place is moved, and the
// last who were taken out wait unseen.
class DeckLoadManager final : public Vexa::Common::SDLoadManager {
 public:
  using Model = Vexa::Common::CharaModelData;
  static constexpr std::size_t BUFFER_MAX = 10;

  // What stands in each slot by default, and how she moves there.
  void SetDefaultModelId(std::vector<int> models) { defaultModelAry = std::move(models); }
  void LoadAnimContoller(std::vector<std::string> names) { contollerAry = std::move(names); }
  int defaultModel(int slot) const { return at(defaultModelAry, slot); }
  std::string controller(int slot) const { return at(contollerAry, slot); }

  void SetSDModelData(int slot, const Idol& idol) { CurrentCharDataList[slot] = idol; }
  // `loaded` comes only for an idol who has to be built.
  void SoloLoadData(const Model& model, platform::Callback<const Idol&> loaded = {}) override;
  void UnLoadData(int slot);
  // Both slots must have an idol.
  void OnReplacementModel(int a, int b);
  void UpdateSDModelActive();
  // None for an empty slot.
  Idol idol(int slot) const {
    auto found = CurrentCharDataList.find(slot);
    return found == CurrentCharDataList.end() ? Idol() : found->second;
  }
  // By slot, with empty places.
  std::vector<Idol> all(int slots) const;

  platform::Callback<int> onBuild, onReady;  // the slot that begins to wait for her, and no longer does

 private:
  template <class T>
  static T at(const std::vector<T>& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : T();
  }
  void place(const Idol& idol, int slot, const platform::Ref<platform::Node>& stage);
  void moveOrBuild(const Idol& idol, int slot, int modelId, const platform::Ref<platform::Node>& stage);
  static void restSprings(float seconds);

  std::vector<int> defaultModelAry;
  std::vector<std::string> contollerAry;
  std::vector<Idol> bufferCharList;  // the oldest first
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck
