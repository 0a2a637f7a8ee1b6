/*
 * Builds a small idol from body, face and hair, then drives her animator, eyes and shadows.
 * LoadData turns a group and an idol into file names and asks for each part; arrived counts the
 * answers and combines the parts after the last one. Then the controller is loaded, and show makes
 * her visible and calls back. request_ marks the figure wanted now, so answers for an earlier one
 * change nothing. The table of who wears what is shared by all idols and must be set before models
 * can be found.
 */
#include "game/chara/sd_character.h"

#include "framework/core/scene_object.h"
#include "game/chara/cat_eye_controller.h"
#include "game/common/common_load.h"
#include "game/data/context.h"
#include "platform/core/clock.h"
#include "platform/core/outside.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Common::SDCharacter)

namespace Vexa::Common {

using platform::AnimatorController;
using platform::Callback;
using platform::Log;
using platform::Ref;
using Object = platform::Node;

namespace {

constexpr const char* kHead = "j_pelvis_c/j_spine_c/j_chest_c/j_neck_c/j_head_c";
// The expression of the face for each emotion.
constexpr int mEmotionTbl[] = {0, 8, 0, 3, 9, 4, 2, 18, 11, 12};

// The groups of models. Each tells which idol wears which record; idol 0 stands for all who have none of
// their own.
struct Wearer {
  int charaId, recordId;
};
platform::OrderedMap<int, std::vector<Wearer>> sModelListDataList;

// What matters is the initializer: it connects the table to the data hooks and has it emptied at a
// reset.
const bool kConnected = [] {
  dataHooks().setModels = SDCharacter::SetSeverData;
  platform::Loop::atReset([] { sModelListDataList.clear(); });
  return true;
}();

// An idol's own record wins wherever it stands in the list. With {0, 7} and {3, 9}, idol 3 gets 9
// and idol 5 gets 7. The result is 0 if neither kind is there.
int recordFor(int group, int chara) {
  int chosen = 0;
  if (auto* wearers = sModelListDataList.find(group))
    for (auto& wearer : *wearers) {
      if (wearer.charaId == chara) return wearer.recordId;
      if (wearer.charaId == 0) chosen = wearer.recordId;
    }
  return chosen;
}

auto modelFor(int group, int chara) {
  return Context::data().basedata()->GetMinigameModelBase(recordFor(group, chara));
}
// What she wears where there is nothing else.
auto usualModel(int chara) {
  return modelFor(sModelListDataList.empty() ? 0 : sModelListDataList.begin()->first, chara);
}

}  // namespace

std::string SDCharaFilenameData::CharaFileCombert(std::string name, int charano) {
  constexpr std::string_view kPlace = "xxx";
  // Numbers below 1 are looked up as idol 1. A number without an idol gives the code "com", which
  // is an error unless it is COMMON.
  auto chara = Context::data().basedata()->GetCharaBase(std::max(charano, 1));
  std::string code = chara ? chara->alias : "com";
  if (!chara && charano != COMMON) Log::error("there is no idol " + std::to_string(charano));
  // For the alias "a1", "body_xxx" becomes "body_a1". The search goes on behind the inserted code,
  // so that code is not searched itself.
  for (std::size_t at = 0; (at = name.find(kPlace, at)) != std::string::npos; at += code.size())
    name.replace(at, kPlace.size(), code);
  return name;
}

// ---------------------------------------------------------------- who wears what

void SDCharacter::SetSeverData(const DataHooks::ModelTable& models) {
  sModelListDataList.clear();
  for (auto& [id, model] : models)
    if (model) sModelListDataList[model->group_id].push_back({model->chara_id, model->id});
}

std::vector<int> SDCharacter::GetModelListKey() {
  std::vector<int> groups;
  for (auto& [group, wearers] : sModelListDataList) groups.push_back(group);
  return groups;
}

// ---------------------------------------------------------------- loading

// What is under way for the figure that was wanted last.
struct SDCharacter::Request {
  // PartType begins at 1, so the list at 0 stays empty.
  VexaCombineMesh::Objects parts[4];  // by PartType, in the order of asking
  int waiting = 1;                    // for so many answers; one is the end of asking
  std::string controller;
  Callback<> act;
};

Ref<SDCharacter> SDCharacter::Create(const Node& parent) {
  Node made = platform::Templates::create("Prefabs/Common/SDCharacter", parent);
  return made ? made->component<SDCharacter>() : Ref<SDCharacter>();
}

void SDCharacter::LoadData(int groupid, int charano, int posId, const std::string& controlerName,
                           Callback<> act, SDCharaFilenameData* tmpdata) {
  mModelId = groupid;
  mPosId = posId;
  mCharId = charano;
  SDCharaFilenameData names;
  auto model = modelFor(groupid, charano);
  if (!model) {
    Log::error("idol " + std::to_string(charano) + " has no model of the group " + std::to_string(groupid));
    // The figure still loads, in the clothes of the first group, if there are any.
    model = usualModel(charano);
  }
  if (model) {
    names = SDCharaFilenameData(charano, model->body, model->hair, model->face);
    // The two lists belong together by index; where one is longer, its rest is ignored.
    for (std::size_t i = 0; i < std::min(model->gen_type_list.size(), model->gen_val_list.size()); ++i)
      names.AddObj(model->gen_type_list[i],
                   SDCharaFilenameData::CharaFileCombert(model->gen_val_list[i], charano));
  }
  // The caller gets the three main names, but not the further parts.
  if (tmpdata) tmpdata->body = names.body, tmpdata->face = names.face, tmpdata->hair = names.hair;
  LoadData(names, controlerName, std::move(act));
}

void SDCharacter::LoadData(const SDCharaFilenameData& datalist, const std::string& controlerName,
                           Callback<> act) {
  // The old figure goes first, and so do the copies made for a request that was not finished; they
  // would otherwise stay below this node.
  if (mBase) mBase->remove();
  if (request_)
    for (auto& list : request_->parts)
      for (auto& part : list)
        if (part) part->remove();
  mBase = EyeTargetNameNode = EffectTargetNameNode = nullptr;
  mAnimator = nullptr;
  mCatEyeController = nullptr;
  mMeshList = {};
  IsLoadEnd = false;

  // The callbacks share ownership, so a late answer still finds its own request after a newer one
  // has taken this place.
  auto request = request_ = std::make_shared<Request>();
  request->controller = controlerName;
  request->act = std::move(act);
  std::string usual;
  // Only the body has a substitute, the usual one; a missing face or hair is just left out.
  if (auto model = usualModel(mCharId)) usual = SDCharaFilenameData::CharaFileCombert(model->body, mCharId);
  loadPart(request, SDCharaFilenameData::Body, datalist.body, usual);
  loadPart(request, SDCharaFilenameData::Face, datalist.face);
  loadPart(request, SDCharaFilenameData::Hair, datalist.hair);
  for (auto& [type, name] : datalist.objlist)
    if (type >= SDCharaFilenameData::Body && type <= SDCharaFilenameData::Hair) loadPart(request, type, name);
  // Takes back the 1 that waiting began with. Until then, parts that answer at once can't complete
  // the figure while others have yet to be asked for.
  arrived(request);
}

void SDCharacter::loadPart(const RequestRef& request, int type, const std::string& name,
                           const std::string& instead) {
  auto& list = request->parts[type];
  // The place is reserved before the load, so parts keep the order of asking even if they arrive
  // in another. An index stays valid when the list grows, unlike a reference.
  std::size_t place = list.size();
  list.emplace_back();
  ++request->waiting;
  auto take = [this, request, type, place](const Node& part) {
    if (request == request_) {
      Node made = Object::copy(part, &node());
      // Single parts stay hidden, as they only serve to be combined.
      made->setActive(false);
      request->parts[type][place] = made;
    }
    arrived(request);
  };
  auto missing = [this, request, name] {
    Log::error("a part of a small idol is missing: " + name);
    arrived(request);
  };
  Callback<> failed(this, missing);
  std::string path = gModelPath + name + ".prefab";
  // The same name would only fail again. If the substitute fails too, the log names the part that
  // was first wanted.
  if (!instead.empty() && instead != name)
    failed = {this, [this, take, missing, instead] {
                MGCommonLoad<Object>(gModelPath + instead + ".prefab", LoadGroup, {this, take},
                                     {this, missing});
              }};
  MGCommonLoad<Object>(path, LoadGroup, {this, take}, failed);
}

void SDCharacter::arrived(const RequestRef& request) {
  // Failed parts count as answers too, so one missing file doesn't hold up the rest.
  if (--request->waiting > 0 || request != request_) return;
  IsLoadEnd = true;
  // Places of failed parts are dropped only now, when no answer needs its index any more.
  for (auto& list : request->parts) std::erase_if(list, [](auto& part) { return !part; });
  take(VexaCombineMesh::CombineMesh(request->parts[SDCharaFilenameData::Face],
                                    request->parts[SDCharaFilenameData::Hair],
                                    request->parts[SDCharaFilenameData::Body]));
  // Routines would end if somebody hid her meanwhile.
  auto finish = [this, request] {
    platform::Outside::post([self = Ref<SDCharacter>(this), request] {
      // She may be gone by the time the posted call runs.
      if (self) self->show(request);
    });
  };
  if (request->controller.empty()) return finish();
  // Both success and failure of the controller call back, so she appears either way.
  LoadController(request->controller, {this, [finish](auto&) { finish(); }});
}

void SDCharacter::take(const VexaCombineMesh::MeshList& figure) {
  mMeshList = figure;
  // Without a base nothing more is set. With one, m_Scale must be there too, since the head is
  // searched below it.
  if (!(mBase = figure.m_Base)) return;
  mBase->setActive(false);
  mAnimator = mBase->component<platform::Animator>();
  if (!mAnimator) mAnimator = mBase->add<platform::Animator>();
  EffectTargetNameNode = figure.m_Scale;
  EyeTargetNameNode = figure.m_Scale->find(kHead);
  if (!figure.m_faceMeshList.empty())
    mCatEyeController = figure.m_faceMeshList.front()->component<CatEyeController>();
}

void SDCharacter::show(const RequestRef& request) {
  // Another LoadData may have come between the combining and this call.
  if (request != request_) return;
  // Cleared before the callback, which may itself start a new load; clearing it afterwards would
  // drop that new request.
  request_ = nullptr;
  if (mBase) mBase->setActive(true);
  request->act();
}

void SDCharacter::LoadController(const std::string& controlerName, Loaded _loadedAct) {
  // An empty name calls nobody back, which is why arrived finishes by itself in that case.
  if (controlerName.empty()) return;
  auto end = [this, _loadedAct] { _loadedAct(this); };
  auto take = [this, controlerName, end](const auto&) {
    if (mAnimator) mAnimator->setController(controlerName);
    end();
  };
  MGCommonLoad<const AnimatorController>(controlerName, LoadGroup, {this, take}, {this, end});
}

void SDCharacter::LoadObj(const std::string& name, Callback<const Node&> act) {
  MGCommonLoad<Object>(name, LoadGroup,
                       {this, [this, act](const auto& made) { act(Object::copy(made, &node())); }});
}

void SDCharacter::Dispose() { Util::Loader::Manager::UnLoadGroup(LoadGroup); }

// ---------------------------------------------------------------- what she does

void SDCharacter::AnimePlay(const std::string& key) {
  if (mAnimator) mAnimator->play(key);
}

void SDCharacter::ChangeEmotion(int emo) {
  constexpr int kEmotions = std::size(mEmotionTbl);
  // Too high a number leaves the face as it is, while a negative one counts as 0. Emotion 7, for
  // example, shows expression 18.
  if (emo >= kEmotions) return Log::warning("there is no emotion " + std::to_string(emo));
  if (mCatEyeController) mCatEyeController->m_facialExpression = mEmotionTbl[std::max(emo, 0)];
}

void SDCharacter::SetLowTenstion(bool flag) {
  if (mCatEyeController) mCatEyeController->m_lowTension = flag;
}

void SDCharacter::SetSpotLight(float val) {
  if (mCatEyeController) mCatEyeController->SetSpotLight(val);
}

void SDCharacter::SetShadow(bool flag) {
  for (auto& shadow : {mMeshList.m_ShadowMain, mMeshList.m_ShadowL, mMeshList.m_ShadowR})
    if (shadow) shadow->setActive(flag);
}

void SDCharacter::SetLockAt(const Node& target, float time) {
  mLockAtTransform = target;
  // A new call replaces both the target and the time left.
  mLockAtCount = time;
  mIsLockAt = true;
}

void SDCharacter::update() {
  if (!mIsLockAt || !mCatEyeController) return;
  mLockAtCount -= platform::Clock::delta();
  // When the time is up or the target is gone, the same update that notices it also gives the eyes
  // free. Later ones then return at the top.
  mIsLockAt = mLockAtCount > 0 && mLockAtTransform;
  mCatEyeController->m_forceControlEyePoint = mIsLockAt;
  if (mIsLockAt) mCatEyeController->m_eyePoint2 = mLockAtTransform->position();
}

void SDCharacter::SetEffect() {
  if (!mParticle) return;
  // Switching it off first makes the second call a real change, even if the effect was already on.
  mParticle->setActive(false);
  mParticle->setActive(true);
}

SDCharacter::Node SDCharacter::GetEffectNode() const {
  // EffectTargetNameNode is emptied by LoadData, and take sets it again.
  return EffectTargetNameNode ? EffectTargetNameNode : mMeshList.m_Scale;
}

SDCharacter::Node SDCharacter::GetTargetNode() const {
  // Her own node stands in while there is no figure or no head was found in it.
  return EyeTargetNameNode ? EyeTargetNameNode : Node(&node());
}

// Combines at once what is already there, without a request or a callback. m_face and m_hair must
// be set and have two levels above them. An existing mBase serves as the body before m_body does.
SDCharacter::Node SDCharacter::MeshCombine() {
  constexpr int kFigureLayer = 8;
  // A part's mesh stands two below it.
  auto partOf = [](const Node& mesh) { return VexaCombineMesh::Objects{mesh->parent()->parent()}; };
  take(VexaCombineMesh::CombineMesh(partOf(m_face), partOf(m_hair), {mBase ? mBase : m_body}));
  if (!mBase) return {};
  // take leaves the figure hidden, and no show follows here.
  mBase->setActive(true);
  QRVFW::Common::SetLayerRecrusively(*mBase, kFigureLayer);
  return mMeshList.m_Scale;
}

}  // namespace Vexa::Common
