/*
 * Joins the server's idol records with the master data and keeps them by id in `data_hash`. A
 * whole record goes through `create` and takes the place of the cached object, while growth,
 * raised level limits and new costumes are written into the object already there. Those partial
 * updates do nothing for an idol that isn't cached. Pictures and costume models are looked up in
 * the master data on each call.
 */
#include "game/data/chara_data.h"

#include "game/data/cache.h"
#include "game/data/context.h"

using namespace HttpRequest;
using Vexa::Context;

namespace {

Vexa::Cache<Vexa::RecordMap<std::int64_t, CharaData>> data_hash;

std::string imageOf(const CharaData& chara, Records<Chara::SvCharaImgBase> Chara::SvCharaBase::* images,
                    int costume, int face) {
  if (chara.base_data)
    for (auto& image : (*chara.base_data).*images)
      if (image && image->cos == costume && image->face == face) return image->file;
  return {};
}

}  // namespace

CharaData::Ref CharaData::create(const platform::Shared<SvChara>& server) {
  auto& master = *Context::data().basedata();
  auto base = server ? master.GetCharaBase(server->id) : nullptr;
  if (!base) return {};
  auto chara = std::make_shared<CharaData>();
  chara->data = server;
  chara->base_data = base;
  chara->unit = master.GetCharaUnitBase(base->unit_id);
  // The map points to the same records as `server->param`, so a change made through one, such as a
  // new max_lv, shows in the other.
  for (auto& param : server->param)
    if (param) chara->param[param->type] = param;
  return chara;
}

// ---------------------------------------------------------------- the player's idols

CharaData::Ref CharaData::update(const platform::Shared<SvChara>& server) {
  Ref chara = create(server);
  // This stores a new object, so a Ref taken before keeps the old state and misses later updates.
  // When `create` fails, the cached idol stays.
  if (chara) data_hash[server->id] = chara;
  return chara;
}
CharaData::List CharaData::update(const Records<SvChara>& charas) {
  return Vexa::collect(charas, [](auto& chara) { return update(chara); });
}

void CharaData::update(const Records<Chara::SvCharaParamMaxLvUp>& ups) {
  for (auto& up : ups)
    if (Ref chara = up ? getByCharaId(up->id) : nullptr)
      if (auto* param = chara->param.find(up->type)) (*param)->max_lv = up->max_lv;
}

CharaData::Ref CharaData::update(const platform::Shared<Chara::SvCharaUp>& up) {
  Ref chara = up ? getByCharaId(up->id) : nullptr;
  if (!chara) return {};
  chara->data->rank = up->rank;
  chara->data->skill_max = up->skill_max;
  for (auto& grown : up->param) {
    // Types count from 1 and places from 0: type 3 goes to place 2. A null entry becomes -1 and is
    // skipped below.
    int place = grown ? grown->type - 1 : -1;
    if (place < 0 || place >= static_cast<int>(chara->data->param.size()) || !grown->param) continue;
    // The record itself is exchanged here, so the list and the map must both be set, or they would
    // point to different ones.
    chara->data->param[place] = grown->param;
    chara->param[grown->type] = grown->param;
  }
  return chara;
}
CharaData::List CharaData::update(const Records<Chara::SvCharaUp>& ups) {
  return Vexa::collect(ups, [](auto& up) { return update(up); });
}

CharaData::Ref CharaData::update(const platform::Shared<Chara::SvCostumeGet>& got) {
  Ref chara = got ? getByCharaId(got->chara_id) : nullptr;
  if (!chara) return {};
  auto& style = chara->data->style;
  if (!style) style = std::make_shared<Chara::SvStyleInfo>();
  // A costume she already has returns none, which also keeps it out of the list that the overload
  // for several costumes gives back.
  for (auto& costume : style->costume_list)
    if (costume && costume->id == got->id) return {};
  auto costume = std::make_shared<Chara::SvCostume>();
  costume->id = got->id;
  style->costume_list.push_back(costume);
  return chara;
}
CharaData::List CharaData::update(const Records<Chara::SvCostumeGet>& costumes) {
  return Vexa::collect(costumes, [](auto& costume) { return update(costume); });
}

CharaData::List CharaData::getList() { return Vexa::recordsOf(data_hash); }
CharaData::Ref CharaData::getByCharaId(std::int64_t charaId) { return Vexa::recordOf(data_hash, charaId); }
void CharaData::DataClear() { data_hash.clear(); }

// ---------------------------------------------------------------- pictures

std::string CharaData::imageS(int costume, int face) const {
  return imageOf(*this, &Chara::SvCharaBase::icon_s, costume, face);
}
std::string CharaData::imageM(int costume, int face) const {
  return imageOf(*this, &Chara::SvCharaBase::icon_m, costume, face);
}
std::string CharaData::imageL(int costume, int face) const {
  return imageOf(*this, &Chara::SvCharaBase::icon_l, costume, face);
}
std::string CharaData::imageSDM(int costume, int face) const {
  return imageOf(*this, &Chara::SvCharaBase::icon_sdm, costume, face);
}
std::string CharaData::imageSDL(int costume, int face) const {
  return imageOf(*this, &Chara::SvCharaBase::icon_sdl, costume, face);
}

// 0 also stands for a costume that the master data lacks; only that case is logged. `data` must be
// set, as it is after `create`.
int CharaData::costumeGroupId() const {
  int id = data->style ? data->style->equip_costume_id : 0;
  if (id == 0) return 0;
  if (auto costume = Context::data().basedata()->GetCharaCostumeBase(id)) return costume->group_id;
  platform::Log::info("Not found CharaCostumeBase : " + std::to_string(id));
  return 0;
}
