#pragma once

#include <memory>
#include <vector>

#include "framework/assets/location.h"
#include "platform/assets/bundle.h"

namespace QRVFW::Ab {

enum class EntryType : std::int32_t { None = -1, Asset, Raw, AssetDirectory, RawDirectory, Pack, PackEnd };

class Data;
class LoadData;
using Entry = std::shared_ptr<Data>;
using Entries = std::vector<Entry>;
using Completed = platform::Callback<const Entry&>;

// One file that the server offers, as its catalogue lists it: a bundle of assets, or a file as it is. The
// asset manager owns the entries; everybody else holds the same ones and sees how far they are.
class Data {
 public:
  enum class State : std::int32_t { Unknown = -1, NotExists, Downloading, Exists, Loading, Loaded };

  // What has been asked of the entry and isn't done yet.
  struct Request {
    const LoadData* queue;
    Completed completed;
    bool downloadOnly;
  };
  std::vector<Request> requests;

  EntryType type = EntryType::Asset;
  std::string path = "assets/";  // the folder, here and on the server
  std::string name;              // the key of every look-up, and the name of the bundle's main asset
  bool save = false;             // kept on the device; others are fetched each time
  std::string category;
  std::vector<std::string> tags;
  std::uint32_t hash = 0;  // the CRC-32 that the file must have
  bool isHashCheck = false;
  std::vector<std::int32_t> dependencies;  // places in the manager's list

  std::shared_ptr<platform::Bundle> asset;  // while it is loaded
  std::shared_ptr<const std::string> bytes;
  State state = State::Unknown;
  std::int32_t refcount = 0;  // loads without their unload
  std::int32_t size = 0;
  bool retry = false, async = false;  // as the latest request wants it
  float progress = 0, downloadProgress = 0;
  bool isBuiltIn = false;  // the game brings the file along
  std::int32_t index = 0;
  Ab::Language language = Ab::Language::ja;

  bool IsUnknown() const { return state == State::Unknown; }
  bool IsNeedDownload() const { return state == State::NotExists; }
  bool IsDownloading() const { return state == State::Downloading; }
  bool IsExists() const { return state == State::Exists; }
  bool IsLoading() const { return state == State::Loading; }
  bool IsLoaded() const { return state == State::Loaded; }
  bool IsAsset() const { return type == EntryType::Asset || type == EntryType::Pack; }
  // Nobody waits for more than the file on the device.
  bool IsDownloadOnly() const;

  std::string FullPath() const { return path + name; }
  std::string DownloadPath() const { return FullPath(); }
  // Where the file lies on the device.
  std::string StorageFullPath() const;
  std::int32_t DownloadedSize() const;

  // From the catalogue's text; what doesn't read changes nothing.
  void SetType(std::string_view text);
  void SetSave(std::string_view text);
};

}  // namespace QRVFW::Ab
