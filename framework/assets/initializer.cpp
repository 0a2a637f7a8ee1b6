/*
 * Loads the catalogue through the ordinary loader, as an entry made by hand, and merges its lines
 * into the manager's pack. Load connects the handlers before Request queues the entry; Parse runs
 * when its bytes are there. A catalogue of the wrong version is requested once more from within
 * that callback, while the loader is still at work. onCompleted follows the loader's onFinished,
 * whether or not there was an error.
 */
#include "framework/assets/initializer.h"

#include "framework/assets/manager.h"

namespace QRVFW::Ab {

using platform::Callback;

void Initializer::Load(Language language, bool redownload, bool isBuiltIn) {
  language_ = language;
  loader_ = Manager::GetLoader();
  if (!loader_) return;
  // The handlers keep this object until the loader has finished.
  auto self = shared_from_this();
  // Shared, because the finishing handler removes itself and its own number is known only after
  // add has returned.
  struct Handlers {
    int error, write, finish;
  };
  auto handlers = std::make_shared<Handlers>();
  auto failed = Callback<const std::string&, const Entry&, const Exception&>::always(
      [self](const std::string& place, const Entry&, const Exception& error) {
        self->loader_->Exit();
        self->onError(place, error);
      });
  handlers->error = loader_->onError.add(failed);
  handlers->write = loader_->onFailedWrite.add(failed);
  handlers->finish = loader_->onFinished.add(Callback<>::always([self, handlers] {
    self->loader_->onError.remove(handlers->error);
    self->loader_->onFailedWrite.remove(handlers->write);
    self->loader_->onFinished.remove(handlers->finish);
    self->onCompleted();
  }));
  Request(redownload, isBuiltIn);
}

void Initializer::Request(bool redownload, bool isBuiltIn) {
  auto catalogue = std::make_shared<Data>();
  catalogue->type = EntryType::Raw;
  // The name alone then makes up FullPath. isHashCheck stays false, as no CRC for the catalogue is
  // known here.
  catalogue->path.clear();
  catalogue->name = LIST_FILENAME;
  catalogue->size = std::numeric_limits<std::int32_t>::max();
  catalogue->save = true;
  catalogue->language = language_;
  catalogue->isBuiltIn = isBuiltIn;
  catalogue->state = isBuiltIn    ? Data::State::Exists
                     : redownload ? Data::State::NotExists
                                  : Data::State::Unknown;
  auto parse = Completed::always([self = shared_from_this(), redownload, isBuiltIn](const Entry& loaded) {
    self->Parse(loaded, redownload, isBuiltIn);
    // Comes after Parse, whose Catalogue only views the entry's bytes; the merged entries hold
    // copies.
    Manager::Unload(loaded, false);
  });
  loader_->Request(catalogue, parse, false, false);
}

void Initializer::Parse(const Entry& catalogue, bool redownload, bool isBuiltIn) {
  if (!catalogue->bytes) return;
  Catalogue text(*catalogue->bytes);
  if (!text.isWhole()) return onError(catalogue->name, Exception(Exception::Code::Parse));
  // The second attempt has redownload set, so another mismatch ends in the Version error instead
  // of a loop. It isn't built in either, and is compared with DataVersion.
  if (text.version() != (isBuiltIn ? BUILT_IN_VERSION : Manager::DataVersion())) {
    // A stored or built-in one may be outdated.
    if (!redownload) return Request(true, false);
    return onError(catalogue->name, Exception(Exception::Code::Version));
  }
  auto lines = text.read(isBuiltIn);
  // Nothing has been merged yet, so a refused catalogue leaves the pack as it was.
  if (!lines) return onError(catalogue->name, Exception(Exception::Code::Parse));
  Manager::packData.merge(*lines);
}

}  // namespace QRVFW::Ab
