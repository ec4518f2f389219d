#include "server/ServedFiles.h"

#include "server/Call.h"
#include "server/Json.h"
#include "storage/FileIO.h"
#include "storage/Packing.h"

namespace {

constexpr std::string_view kRecord = "files";

// A track of the settings' list, which clients ask for as "dawnmp3".
std::optional<std::string> musicFile(Realm& realm, std::string_view name) {
  for (FieldView track : realm.tables["gameSettings"]["musicList"])
    if (name == track.text() + "mp3") return realm.files.asset("music/" + track.text() + ".ogg");
  return {};
}

}  // namespace

ServedFiles::ServedFiles(Realm& realm) {
  // The keys stay the same over restarts, and with them the checksum of each file that nobody has edited.
  if (!realm.store.read(kRecord)) {
    Field keys = realm.store.change(kRecord);
    keys["fileKey"] = packing::md5(newGuid()).substr(16);
    keys["svrkey"] = realm.random.between(1, 999'999);
  }
  forClients_ = realm.store.read(kRecord);

  std::string fileKey = forClients_["fileKey"].text();
  for (const DataFile& file : kDataFiles) {
    std::string name(file.name), path = "cities/" + name + ".json";
    auto text = realm.files.asset(path);
    if (!text) throw std::runtime_error("there is no file " + realm.files.assetPath(path).value().string());
    BSONObject content = readJson(*text, path);
    packed_[name] = packDataFile(content.Print(), fileKey);
    forClients_[name + "MD5"] = packing::md5(packed_[name]);
  }

  realm.services[service::getFile.name] = [this](Call& call) {
    std::string name = call.body["fileName"].text();
    auto file = packed_.find(name);
    call.file = file == packed_.end() ? musicFile(call.realm, name) : file->second;
    return call.file ? success() : failed("unknownFile");
  };
}
