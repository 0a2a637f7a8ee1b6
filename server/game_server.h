#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <string>

#include "platform/files/folders.h"

namespace server {

// Whether players who begin now have the first run before them. Tests and developers begin behind it.
inline std::atomic<bool> beginsWithFirstRun = false;

// The game's server, small enough to run inside the client. It keeps its players below a folder and speaks
// TLS on the loopback address, with a certificate of its own authority.
class GameServer {
 public:
  // Throws when the folder can't be used. `assets` holds what it offers for download.
  explicit GameServer(std::filesystem::path folder,
                      const std::filesystem::path& assets = platform::Folders::content() / "bundles");
  ~GameServer();

  // "https://127.0.0.1:PORT/"
  std::string url() const;
  // What a client must trust to speak with it.
  std::filesystem::path authority() const;

 private:
  class Implementation;
  std::unique_ptr<Implementation> implementation_;
};

}  // namespace server
