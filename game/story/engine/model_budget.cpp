/*
 * Lets models in by take() until 999 are held and queues the rest; shown() then admits one waiting
 * model per call and, above 1004, names the one to drop.
 */
#include "game/story/engine/model_budget.h"

namespace Vexa::Scenes::Drama {

bool ModelBudget::take(const std::string& model, int block) {
  if (held_.size() >= L2DMODEL_ONMEMORY_PRELOAD_NUM) {
    waiting_.emplace_back(model, block);
    return false;
  }
  held_[model] = block;
  return true;
}

std::string ModelBudget::shown(const std::string& model, int block) {
  held_[model] = kInUse;
  if (!waiting_.empty()) {
    held_[waiting_.front().first] = waiting_.front().second;
    waiting_.pop_front();
  }
  if (held_.size() <= L2DMODEL_ONMEMORY_MAX) return {};
  std::string least;
  int until = kInUse;
  for (auto& [name, number] : held_)
    if (number < until) least = name, until = number;
  // A model with number 3 can go at block 4, but not at block 3.
  if (least.empty() || until >= block) return {};
  held_.remove(least);
  return least;
}

}  // namespace Vexa::Scenes::Drama
