/*
 * Loads the player's tree from its section files and saves the marked sections in background jobs.
 * syncLocalDB() only raises a flag; startSaving() then starts the single routine saveAsked(),
 * which loops for as long as the flag is raised again. The counters begun_, ended_ and good_
 * number the saves, so that save() and savedSoFar() know which one to wait for. No save starts
 * before permKey_ is known.
 */
#include "storage/Database.h"

#include "datatree/Sections.h"
#include "engine/Platform.h"
#include "storage/SectionFiles.h"

namespace {

// The jobs. Each keeps its promise to the end: the store waits for it.

XSONObject readSections(std::promise<void>, SectionFiles files, const std::string& key) {
  return files.load(key);
}

// Gives the texts back, so that the next save has their memory.
std::string writeSections(std::promise<void>, SectionFiles files, SectionTexts texts, const std::string& key,
                          const std::string& accountFile, const std::string& copiesPassword) {
  files.save(texts, key, accountFile);
  if (!copiesPassword.empty()) files.saveCopies(texts, copiesPassword);
  return std::move(texts.json);
}

// A server can leave out a section with nothing in it. What every player has is never empty, and was lost on the way.
void addEmptySections(XSONObject& db) {
  constexpr std::array<std::string_view, 4> kNeverEmpty{"playerInfo", "units", "buildings", "battles"};
  for (const Section& section : kSections)
    if (section.playerData && std::ranges::count(kNeverEmpty, section.name) == 0 && !db[section.name])
      db[section.name] = DataTree::obj();
}

}  // namespace

Database::Database(const Node& game, Nucleus& nucleus, LocalAccounts& accounts, Path folder)
    : folder(std::move(folder)), game_(game), nucleus_(nucleus), accounts_(accounts) {}

Database::~Database() {
  // Before the first job the future has no state, and waiting on it would be undefined.
  if (working_.valid()) working_.wait();
}

// Goes with the job that it is handed to.
std::promise<void> Database::working() {
  // No value is ever set. The promise is destroyed with its job, which makes the future ready, and
  // wait() needs no more than that.
  std::promise<void> job;
  working_ = job.get_future();
  return job;
}

bool Database::hasAuthFile() {
  SectionFiles(game_.platform().files, folder).finishSave();  // the account file may be part of it
  return accounts_.hasAuth(folder);
}

bool Database::readAuthFromFile() {
  Account account = accounts_.readAuth(folder, uuid);
  uuid = account.uuid;
  username = account.username;
  password = account.password;
  return !uuid.empty();
}

void Database::takeIdentity() {
  FieldView playerInfo = db["playerInfo"];
  uuid = playerInfo["uuid"].str();
  username = playerInfo["username"].str();
  password = playerInfo["password"].str();
}

void Database::setPermKey(std::string key) {
  permKey_ = std::move(key);
  startSaving();
}

bool Database::setPlayer(XSONObject player, std::string permKey) {
  // Checked before anything is replaced, so a refused player leaves the tree, the key and the
  // identity as they were.
  if (player["playerInfo"]["uuid"].str().empty()) return false;
  db = std::move(player);
  addEmptySections(db);
  db.setAllWritable();
  serverTime = db["playerInfo"]["serverTime"].GetNumber();
  timer = 0;
  takeIdentity();
  // The tree and the identity must be in place by now, since a save that was asked for earlier can
  // start as soon as the key is set.
  setPermKey(std::move(permKey));
  syncLocalDB();
  return true;
}

// --- Loading

RoutineOf<Database::Loaded> Database::continueInitFromEncryptedFile() {
  SectionFiles files(game_.platform().files, folder);
  Log& log = game_.platform().log;
  bool complete = false;
  try {
    db = co_await job(readSections, working(), files, permKey_);
    complete = true;
  } catch (const std::exception& error) {
    log.fail("$$$$$$$$$$$$$$ 本地数据库损坏，提示玩家重启或重新安装游戏。" + std::string(error.what()));
  }
  if (allowDebugDB) {
    try {
      // The copies replace the encrypted sections even where those were loaded. If the copies
      // fail, the tree from before stays.
      XSONObject copies = co_await job(&SectionFiles::loadCopies, files);
      Field playerInfo = copies["playerInfo"];
      // The copies are saved with a protected password. One that can't be opened becomes empty,
      // and the account's own replaces it below if the uuid is the same.
      playerInfo["password"] = accounts_.passwords.open(playerInfo["password"].str()).value_or("");
      db = std::move(copies);
      complete = true;
    } catch (const std::exception& error) {
      log.fail("$$$$$$$$$$$$$$ 本地数据库损坏，尝试重新安装。" + std::string(error.what()));
    }
    if (complete) db.setAllWritable();  // files and copies shall be alike
  }
  if (complete) {
    serverTime = db["playerInfo"]["serverTime"].GetNumber();
    timer = 0;
    // The server knows him by the account file. Earlier versions could be stopped between that and the sections.
    Field playerInfo = db["playerInfo"];
    // For the same uuid, the name and password already held win over those in the sections. For
    // another uuid the sections win, and takeIdentity() takes all three values from them.
    if (playerInfo["uuid"] == uuid)
      for (auto [name, value] : {std::pair("username", &username), std::pair("password", &password)})
        if (playerInfo[name].str() != *value) playerInfo[name] = *value;
    takeIdentity();
    log.info("Local database loaded from dx.db / uuid & password loaded /timer =0");
    co_return Loaded::complete;
  }
  if (username.empty()) {
    log.fail("username 为空，无法恢复数据");
    co_return Loaded::localDBBroken;
  }
  log.info("正在尝试登录获得数据");
  co_return Loaded::needReLogin;
}

// --- Saving

void Database::syncLocalDB() {
  // The request is dropped, not put off: switching the flag on later saves nothing by itself.
  if (!allowLocalSync) return;
  asked_ = true;
  startSaving();
}

void Database::startSaving() {
  // While a save waits or runs no second routine is started, as the loop in saveAsked() sees the
  // flag.
  if (asked_ && saving_ == 0 && !permKey_.empty()) game_.start(saveAsked());
}

RoutineOf<bool> Database::save() {
  syncLocalDB();
  if (!asked_ || saving_ == 0) co_return false;
  // The save asked for has not begun, so it gets the next number. With begun_ at 4 this waits for
  // 5, even if 4 still runs, because 4 has already taken its texts.
  int mine = begun_ + 1;
  co_await until([this, mine] { return ended_ >= mine; });
  // A later good save counts too, since a failed one marks its sections again for the next.
  co_return good_ >= mine;
}

std::function<bool()> Database::savedSoFar() {
  if (std::ranges::any_of(kSections, [this](const Section& s) { return db.isWritable(s.name); }))
    syncLocalDB();
  if (saving_ == 0) return [] { return true; };
  // A raised flag counts as 1. With begun_ at 4 this waits for save 5 if one is still to begin,
  // otherwise for 4.
  int last = begun_ + asked_;
  return [this, last] { return ended_ >= last; };
}

Routine Database::saveAsked() {
  Busy saving(saving_);
  while (asked_) {
    auto place = co_await nucleus_.place();
    // Lowered only after the wait, so that requests made meanwhile share this save. One that comes
    // while the files are being written raises it again and brings another round.
    asked_ = false;
    int number = ++begun_;
    std::vector<SectionTexts::Part> parts;
    try {
      // Has to run before takeMarked(), or its changes would miss this save.
      if (beforeSave) beforeSave();
      SectionTexts texts = takeMarked();
      // Kept apart from the texts, which are moved into the job: after a failure the marks are
      // restored from this list.
      parts = texts.parts;
      const Account account{uuid, username, password, db["playerInfo"]["isAuto"].b()};
      // The identity and the folder can change while the job runs. The copies make sure that the
      // list of accounts gets what was really written.
      const Path here = folder;
      std::string accountFile = textOf(account);
      if (!parts.empty() || !accountFile.empty()) {
        std::string copiesPassword = allowDebugDB ? accounts_.passwords.protect(password) : "";
        SectionFiles files(game_.platform().files, here);
        text_ = co_await job(writeSections, working(), files, std::move(texts), permKey_, accountFile,
                             copiesPassword);
      }
      // The list stands in for the account file from the first save on.
      if (!accountFile.empty() && accounts_.setDefaultAccount(account, here)) savedAccount_ = account;
      good_ = number;
      if (afterSave) afterSave();
    } catch (const std::exception& error) {
      game_.platform().log.fail("The player's data is not saved: " + std::string(error.what()));
      // takeMarked() has cleared the marks, so without this the next save would leave these
      // sections out.
      for (const auto& part : parts) db.setWritable(part.section->name, true);
      // The two are equal only if the save before was good or there was none. After 3 good saves,
      // a failing 4 is reported; a failing 5 finds good_ at 3 and ended_ at 4, and stays silent.
      if (saveFailed && good_ == ended_) saveFailed();
    }
    ended_ = number;
  }
}

// The account file that has to be written, if any.
std::string Database::textOf(const Account& account) {
  if (account.uuid.empty() || account == savedAccount_) return {};
  std::string text = accounts_.authText(account);
  // An empty text means that there is nothing to write, so this failure has to be thrown to be
  // noticed.
  if (text.empty()) throw std::runtime_error("the password can't be hidden");
  return text;
}

// The marked sections as they are at this moment.
SectionTexts Database::takeMarked() {
  // Takes over the string of the last save, so that its memory can be used again.
  SectionTexts texts{.json = std::move(text_)};
  texts.json.clear();
  for (const Section& section : kSections) {
    if (!db.isWritable(section.name)) continue;
    if (FieldView content = db[section.name]) {
      texts.add(section, content);
    } else {
      game_.platform().log.fail("写入数据不存在 " + std::string(section.name));
    }
  }
  // Nothing in this method waits, so no other routine can change a section between the reading and
  // the clearing of its mark.
  db.resetAllWritable();
  return texts;
}
