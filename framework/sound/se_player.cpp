/*
 * Plays sound effects on a static set of channels, which Initialize has to make first. A sheet
 * must be loaded before a sound of it can start. Both forms of Play refuse a negative id or an
 * empty cue at once, then let choose settle the channel and pass on what the channels answer.
 */
#include "framework/sound/se_player.h"

#include "framework/sound/sheets.h"
#include "platform/audio/sound_category.h"

namespace QRVFW::CRI::Sound::SE {

void Player::Initialize(const platform::Ref<platform::Node>& parent, int channelNum) {
  Verbose::Enabled = true;
  channels.make("se_source", parent, channelNum);
}

void Player::AddCueSheet(const std::string& name, bool builtIn, bool useAwb) {
  if (Sheets::loaded(name)) return;
  // The list takes a name just when this call has loaded it; a sheet that was there before, or
  // that fails to load, stays off it.
  if (builtIn ? Sheets::loadBuiltIn(name, useAwb) : Sheets::load(name, useAwb)) cueSheetList.add(name);
}

void Player::AddCueSheetPathName(const std::string& path, const std::string& name, bool useAwb) {
  if (!Sheets::loaded(name) && Sheets::loadFrom(path, name, useAwb)) cueSheetList.add(name);
}

void Player::RemoveCueSheet(const std::string& name) {
  if (!Sheets::loaded(name)) return;
  channels.stopSheet(name);
  cueSheetList.remove(name);
}

int Player::choose(const std::string& sheet, int channel) {
  if (!Sheets::loaded(sheet)) return -1;
  // A channel that exists is taken even while it plays, which cuts its sound. Another number falls
  // back to an idle channel.
  return channels.has(channel) ? channel : channels.idle();
}

int Player::Play(const std::string& sheet, int id, int channel) {
  return id < 0 ? -1 : channels.play(choose(sheet, channel), sheet, id);
}

int Player::Play(const std::string& sheet, const std::string& cue, int channel) {
  return cue.empty() ? -1 : channels.play(choose(sheet, channel), sheet, cue);
}

void Player::SetAisac(int channel, const std::string& control, float value) {
  if (auto source = GetSource(channel)) source->setControl(control, value);
}

void Player::SetSelectorLabel(int channel, const std::string& selector, const std::string& label) {
  if (auto source = GetSource(channel)) source->setSelector(selector, label);
}

void Player::SetVolume(float volume) { platform::SoundCategory::setVolume("SE", volume); }
float Player::GetVolume() { return platform::SoundCategory::volume("SE"); }

}  // namespace QRVFW::CRI::Sound::SE
