// Plays the spine of the game: coming, leaving, and coming back.
#include "core/Cities.h"
#include "datatree/Sections.h"
#include "game/CtlNormal.h"
#include "server/Realm.h"
#include "signin/CtlAccountsUI.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Two games run one after the other on the same folder. The inner block destroys the first before
// the second opens its files, so whatever the second knows must have come through the disk or the
// server.
TEST(SignIn, AGuestTriesTheGameQuitsAndFindsTheSamePlayer) {
  TestServer server;
  server.speakPlainly();
  TestFolder device;
  std::string uuid;
  {
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.reachesStart()) << game.hand.screen();
    game.press("BtnTry");
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    uuid = game.player()["uuid"].str();
    EXPECT_EQ(game.player()["gem"], 500);
    EXPECT_TRUE(game.hand.sees("500"));
    // The mark is set directly in the data with no time to be saved in passing, so finding the 7
    // again shows that quitting itself waits for the writing.
    game.engine().d.db["missions"]["last"] = 7;  // marked just before he leaves
    EXPECT_TRUE(game.quit());
    for (const Section& section : kSections)
      EXPECT_FALSE(game.engine().d.db.isWritable(section.name)) << section.name << " is not on disk";
  }
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  EXPECT_EQ(game.player()["uuid"], uuid);
  EXPECT_EQ(game.engine().d.db["missions"]["last"], 7);
}

// Selecting everything first makes the new text replace what is there, so a form that was refused
// can be filled in again without being reopened.
void fill(PlayedGame& game, std::string_view hint, std::string_view value) {
  game.press(hint);
  game.hand.key(Key::selectAll);
  game.hand.type(value);
}

// The nations may arrive after the panel opens, hence the wait before France is pressed. It
// returns without waiting for the answer, since some callers expect a refusal. The password is the
// same for every name, and later calls of logInAs() rely on it.
void registerAs(PlayedGame& game, std::string_view name) {
  fill(game, "NameHint", name);
  fill(game, "PwdHint", "correct horse");
  game.hand.waitFor("France");
  game.hand.press("France");
  game.hand.press("CtlRegisterUI/Register");
}

void logInAs(PlayedGame& game, std::string_view name, std::string_view password) {
  fill(game, "NameHint", name);
  fill(game, "PwdHint", password);
  game.hand.press("CtlLoginUI/Log in");
}

TEST(SignIn, ANamedAccountIsTheSameOnEveryDevice) {
  TestServer server;
  TestFolder phone, desktop;
  PlayedGame first(server, phone.path);
  ASSERT_TRUE(first.reachesStart());
  first.press("BtnRegister");
  first.hand.waitFor("France");
  EXPECT_TRUE(first.hand.waitFor(first.text("EnableLocationHint"), 1));
  first.hand.advance(3);
  first.hand.press("CtlRegisterUI/Register");
  EXPECT_TRUE(first.hand.waitFor(first.text("RegNameLeast"), 1));
  registerAs(first, "Ann \"the\" Bold");
  ASSERT_TRUE(first.reachesMain()) << first.hand.screen();
  // The double quotes that were typed have become single ones. The second device uses this stored
  // form, both to find the name taken and to log in.
  EXPECT_TRUE(first.hand.sees("Ann 'the' Bold"));
  EXPECT_EQ(first.player()["nation"], "FR");
  // Places are kept in hundredths of a degree, so 4885 stands for 48.85.
  EXPECT_EQ(first.player()["location"]["latitude"], 4885) << "in its capital";

  PlayedGame second(server, desktop.path);
  ASSERT_TRUE(second.reachesStart());
  second.press("BtnRegister");
  registerAs(second, "Ann 'the' Bold");
  EXPECT_TRUE(second.hand.waitFor(second.text("usernameTaken"), 5));
  EXPECT_TRUE(second.hand.sees("Ann 'the' Bold")) << "what was typed stays";
  second.hand.press("CtlRegisterUI/×");
  second.press("BtnLogin");
  logInAs(second, "Ann 'the' Bold", "wrong");
  EXPECT_TRUE(second.hand.waitFor(second.text("authenticationFailed"), 5));
  // A refused login must not leave its data on the device. The next attempt uses the same form,
  // which therefore has to survive the refusal.
  EXPECT_FALSE(std::filesystem::exists(desktop.path / "auth.db"));
  logInAs(second, "Ann 'the' Bold", "correct horse");
  ASSERT_TRUE(second.reachesMain()) << second.hand.screen();
  EXPECT_EQ(second.player()["uuid"], first.player()["uuid"]);
}

// The tables with the nations come late, and one after the other.
TEST(SignIn, WhoIsThereBeforeTheNationsLosesNothingThatHeTyped) {
  TestServer server;
  // The same steps run for a newcomer on the first screen and for a guest who is already playing
  // and wants a name.
  for (bool isGuest : {false, true}) {
    SCOPED_TRACE(isGuest);
    TestFolder device;
    PlayedGame game(server, device.path);
    // The session has to stand before the server begins to lose things, or the game would not get
    // as far as the first screen.
    ASSERT_TRUE(game.hand.waitUntil([&] { return game.engine().r.sessionStarted; }));
    server.type("lose on");
    ASSERT_TRUE(game.reachesStart()) << game.hand.screen();
    if (isGuest) {
      game.press("BtnTry");
      // A guest needs answers from the server to get in, so the losses pause for that stretch. The
      // check below makes sure that the nations did not slip through meanwhile.
      server.type("lose off");
      ASSERT_TRUE(game.hand.waitUntil([&] { return game.hand.seek<CtlNormal>(); })) << game.hand.screen();
      server.type("lose on");
      ASSERT_FALSE(game.engine().cities.loaded());
      game.pressAccount("BtnRegister");
      EXPECT_TRUE(game.hand.sees("CtlRegisterUI"));
      game.close();
    }
    game.press("BtnRegister");
    const std::string loading = game.text("DownloadingData");
    EXPECT_TRUE(game.hand.sees("CtlRegisterUI/" + loading)) << game.hand.screen();
    for (const char* key : {"BtnRegister", "LocationTitle"}) {
      game.press("CtlRegisterUI/" + game.text(key));
      EXPECT_TRUE(game.hand.sees("ToastMsg/" + loading)) << key << game.hand.screen();
      // Lets the message disappear, so that the one for the second button cannot be mistaken for
      // the first.
      game.hand.advance(5);
      ASSERT_FALSE(game.hand.sees("ToastMsg/" + loading));
    }
    fill(game, "PwdHint", "correct horse");
    // The name comes last so that the keyboard stays in its field, with a letter still missing.
    // When the nations arrive, the single "n" typed below must land there and turn "Be" into "Ben"
    // or "An" into "Ann". A form that was rebuilt or lost its focus would fail here.
    fill(game, "NameHint", isGuest ? "Be" : "An");
    server.type("lose off");
    ASSERT_TRUE(game.hand.waitFor("France")) << game.hand.screen();
    game.hand.type("n");
    game.hand.press("France");
    game.hand.press("CtlRegisterUI/Register");
    EXPECT_TRUE(game.hand.waitUntil([&] { return game.player()["username"] == (isGuest ? "Ben" : "Ann"); }))
        << game.hand.screen();
  }
}

// On the second device he types both as he remembers them, and his keyboard adds a blank.
TEST(SignIn, WhoseNameAndPasswordWereCutIsLetInAsHeTypesThem) {
  TestServer server;
  // Both are cut after 18 characters. In the second password the 18th is a blank, which is dropped
  // as well, so 17 remain.
  const struct {
    std::string name, cutName, password, cutPassword;
  } cases[] = {{"Anna Katharina von Hohenstein", "Anna Katharina von", "correct horse battery staple",
                "correct horse batt"},
               {"Maria Magdalena of Hohenstein", "Maria Magdalena of", "seventeen letters and more",
                "seventeen letters"}};
  for (const auto& [name, cutName, password, cutPassword] : cases) {
    SCOPED_TRACE(password);
    TestFolder phone, desktop;
    PlayedGame first(server, phone.path);
    ASSERT_TRUE(first.reachesStart());
    first.press("BtnRegister");
    first.hand.waitFor("France");
    first.hand.press("France");
    fill(first, "NameHint", name);
    // The blank in front must go before the cutting. If it counted, one letter fewer of the
    // password would be kept and the login on the second device would not match.
    fill(first, "PwdHint", ' ' + password);
    EXPECT_TRUE(first.toasts("MaxUsername"));
    // Leaves the field, after which the form shows the shortened password as a row of stars of
    // that length.
    first.hand.key(Key::escape);
    EXPECT_TRUE(first.hand.sees(std::string(cutPassword.size(), '*')))
        << "also without the answer he knows what the server keeps\n"
        << first.hand.screen();
    first.hand.press("CtlRegisterUI/Register");
    ASSERT_TRUE(first.reachesMain()) << first.hand.screen();
    EXPECT_TRUE(first.hand.sees(cutName)) << first.hand.screen();

    PlayedGame second(server, desktop.path);
    ASSERT_TRUE(second.reachesStart());
    second.press("BtnLogin");
    // Even a text of this length has to end in the ordinary refusal, with the form still usable
    // for the attempt that follows.
    const std::string book(70'000, 'x');  // pasted by mistake
    logInAs(second, book, book);
    EXPECT_TRUE(second.toasts("authenticationFailed"));
    // The full texts with a blank behind them must lead to the same account as the shortened ones.
    logInAs(second, name + ' ', password + ' ');
    ASSERT_TRUE(second.reachesMain()) << second.hand.screen();
    EXPECT_EQ(second.player()["uuid"], first.player()["uuid"]);
    second.settle();
    EXPECT_FALSE(second.hand.sees(second.text("authenticationFailed")))
        << "both are now as the server keeps them";
  }
}

TEST(SignIn, ThePlaceOfTheDeviceSuggestsTheNation) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path, [](StartOptions& options) { options.location = "45.764,4.836"; });
  ASSERT_TRUE(game.reachesStart());
  game.press("BtnRegister");
  EXPECT_TRUE(game.hand.waitFor(game.text("GotLocationHint"), 5)) << game.hand.screen();
  // Choosing another nation and then France again must bring back the place of the device and not
  // the capital. 45.764 becomes 4576 and 4.836 becomes 484, each rounded to the nearest hundredth.
  game.hand.press("Germany");
  registerAs(game, "Ann");  // chooses France again
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  EXPECT_EQ(game.player()["nation"], "FR");
  EXPECT_EQ(game.player()["location"]["latitude"], 4576) << "not in its capital";
  EXPECT_EQ(game.player()["location"]["longitude"], 484);
}

TEST(SignIn, AGuestGetsANameAndASecondAccountCanBeChosen) {
  TestServer server;
  TestFolder device, other;
  std::string guest, uuid;
  {
    // This account has to exist first. It makes the name "Second" taken when the guest asks for
    // it, and it is the other account that he logs in to at the end.
    PlayedGame elsewhere(server, other.path);
    ASSERT_TRUE(elsewhere.reachesStart());
    elsewhere.press("BtnRegister");
    registerAs(elsewhere, "Second");
    ASSERT_TRUE(elsewhere.reachesMain());
    EXPECT_TRUE(elsewhere.quit());

    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
    guest = game.player()["username"].str();
    uuid = game.player()["uuid"].str();
    game.hand.advance(2);  // the first heartbeats are over
    // The brotherhood below is written into the data of this device alone, so the regular exchange
    // with the server is stopped before it is made up.
    game.engine().enableHeartbeat = false;
    Field db = game.engine().d.db;
    db["interact"]["ubid"] = "b1";
    db["brotherhood"] = BSONObject(R"({"president":"?","members":{}})");
    db["brotherhood"]["members"][uuid] = BSONObject{{"memberName", guest}, {"president", 1}};
    // A printed copy from before the attempt, to show that a refused name leaves no trace in the
    // brotherhood either.
    std::string brotherhood = db["brotherhood"].Print();

    game.press("BtnRegister");
    registerAs(game, "Second");
    EXPECT_TRUE(game.hand.waitFor(game.text("usernameTaken"), 5));
    EXPECT_EQ(game.player()["username"], guest) << "a refusal changes nothing";
    EXPECT_EQ(db["brotherhood"].Print(), brotherhood);
    registerAs(game, "First");
    EXPECT_TRUE(game.hand.waitFor(game.text("BindSuccess"), 5)) << game.hand.screen();
    EXPECT_TRUE(game.hand.sees("First"));
    // The member is still found under the same uuid, while the places that hold his name follow
    // the new one.
    EXPECT_EQ(db["brotherhood"]["members"][uuid]["memberName"], "First");
    EXPECT_EQ(db["brotherhood"]["president"], "First");
    EXPECT_EQ(db["brotherhood"]["brotherhoodNation"], "FR");
    EXPECT_TRUE(game.player()["location"]["allowLocation"].b()) << "day and night are those of his place";
    EXPECT_FALSE(game.hand.sees(game.text("BtnRegister"))) << "it is for guests";
    EXPECT_TRUE(game.quit());
  }
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.reachesMain());
  EXPECT_EQ(game.player()["uuid"], uuid);
  game.pressAccount("SwitchAccount");
  logInAs(game, "Second", "correct horse");
  // After the login the list offers both accounts, and neither asks for a password again. Logging
  // out at the end of a round brings the list back for the next name.
  for (const char* name : {"Second", "First"}) {
    ASSERT_TRUE(game.hand.waitUntil([&] { return game.hand.seek<CtlAccountsUI>(); })) << game.hand.screen();
    game.hand.press(name);
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    EXPECT_EQ(game.player()["username"], name);
    game.pressAccount("Logout");
  }
}

TEST(SignIn, AnAccountOfTheListLiesWithinTheDataFolder) {
  TestServer server;
  TestFolder device;
  // The data lie one folder deeper than usual, so "../outside" would still end up within the
  // test's own folder, where its absence can be checked.
  PlayedGame game(server, device.path / "data");
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  std::string name = game.player()["username"].str();
  // The list is replaced while the game runs and is shown after the logout. Its first entry points
  // out of the data folder, and the second is the real account, which must still open afterwards.
  game.platform.preferences.set("localAccounts", R"({"a":{"username":"Outside","prefix":"../outside"},")" +
                                                     game.player()["uuid"].str() + R"(":{"username":")" +
                                                     name + R"(","prefix":"keb"}})");
  game.pressAccount("Logout");
  ASSERT_TRUE(game.hand.waitFor("Outside")) << game.hand.screen();
  game.hand.press("Outside");
  game.hand.advance(3);
  EXPECT_FALSE(std::filesystem::exists(device.path / "outside"));
  game.hand.press(name);
  EXPECT_TRUE(game.reachesMain()) << game.hand.screen();
}

TEST(SignIn, DamagedFilesAreFetchedAgain) {
  TestServer server;
  TestFolder device, other;
  std::string uuid;
  // The order matters: uuid keeps the value of the last round, which is the player on `device`.
  for (const TestFolder* folder : {&other, &device}) {
    PlayedGame game(server, folder->path);
    ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
    uuid = game.player()["uuid"].str();
    EXPECT_TRUE(game.quit());
  }
  namespace fs = std::filesystem;
  // One file is missing, one is cut to 100 bytes, and one is whole but belongs to another player,
  // so only its content can give it away.
  const std::function<void()> damages[] = {
      [&] { fs::remove(device.path / "bu.bytes"); },
      [&] { fs::resize_file(device.path / "pi.bytes", 100); },
      [&] {
        fs::copy_file(other.path / "pi.bytes", device.path / "pi.bytes",
                      fs::copy_options::overwrite_existing);
      },
  };
  // Every round begins with the files that the round before has repaired and saved. The checks
  // after quitting therefore also prepare the next damage, and a size above 300 shows that the
  // stump of 100 bytes was replaced.
  for (auto& damage : damages) {
    damage();
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    EXPECT_EQ(game.player()["uuid"], uuid);
    EXPECT_TRUE(game.quit());
    EXPECT_GT(fs::file_size(device.path / "pi.bytes"), 300u);
    EXPECT_TRUE(fs::exists(device.path / "bu.bytes"));
  }
}

TEST(SignIn, ALaterLoginElsewhereBringsTheNewerPlayer) {
  TestServer server;
  TestFolder phone, desktop;
  PlayedGame first(server, phone.path);
  ASSERT_TRUE(first.reachesStart());
  first.press("BtnRegister");
  registerAs(first, "Ann");
  ASSERT_TRUE(first.reachesMain());
  std::string uuid = first.player()["uuid"].str();
  EXPECT_TRUE(first.quit());

  // The gems are changed directly in the server's record after the phone has quit, so its own
  // files cannot contain the 777.
  server.with([&](Realm& realm) {
    realm.time.move(60'000);
    realm.store.change(record::player, uuid)["playerInfo"]["gem"] = 777;
    return realm.store.save();
  });
  PlayedGame second(server, desktop.path);
  ASSERT_TRUE(second.reachesStart());
  second.press("BtnLogin");
  logInAs(second, "Ann", "correct horse");
  ASSERT_TRUE(second.reachesMain());
  EXPECT_EQ(second.player()["gem"], 777);

  // Starts from the older files of the phone, without a new login, while the desktop is still
  // running.
  PlayedGame again(server, phone.path);
  ASSERT_TRUE(again.reachesMain()) << again.hand.screen();
  EXPECT_EQ(again.player()["gem"], 777);
  // Now the second one is no longer the device in use.
  EXPECT_TRUE(second.quit());
}

TEST(SignIn, ManyLogoutsLeaveNothingBehind) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  std::string uuid = game.player()["uuid"].str();
  // Counts the open descriptors of this process, as Linux lists them. Reading the folder opens one
  // itself, but that is so in both counts and cancels out.
  auto openFiles = [] {
    return std::distance(std::filesystem::directory_iterator("/proc/self/fd"),
                         std::filesystem::directory_iterator());
  };
  auto before = openFiles();
  // One file left open per logout would add 8, well above the 2 that are tolerated.
  for (int n = 0; n < 8; ++n) {
    game.pressAccount("Logout");
    // Without this wait, the main screen from before the logout could pass for the new one.
    ASSERT_TRUE(game.hand.waitUntil([&] { return !game.hand.seek<CtlNormal>(); }));
    ASSERT_TRUE(game.reachesMain()) << n << game.hand.screen();
  }
  EXPECT_EQ(game.player()["uuid"], uuid);
  EXPECT_LE(openFiles(), before + 2);
}

TEST(SignIn, ALanguagePressedOnTheFirstScreenHoldsForWhoeverSignsIn) {
  TestServer server;
  TestFolder device;
  auto marked = [](PlayedGame& game, std::string_view language) {
    return game.hand.find<Button>(language).face == look::chosen;
  };
  {
    PlayedGame game(server, device.path);  // begun in English
    ASSERT_TRUE(game.reachesStart());
    EXPECT_FALSE(game.hand.sees("Set"));
    // whyNot() gives an empty text when nothing prevents the press.
    for (const Language& language : kLanguages)
      EXPECT_EQ(game.hand.whyNot(*game.hand.seek(language.name)), "");
    EXPECT_TRUE(marked(game, "English"));
    game.hand.press("العربية");
    EXPECT_TRUE(game.hand.waitFor("باليساد")) << game.hand.screen();
  }
  // With no language in the options, the choice can come only from what the device has kept.
  PlayedGame game(server, device.path, [](StartOptions& options) { options.lng.clear(); });
  ASSERT_TRUE(game.reachesStart());
  EXPECT_TRUE(game.hand.sees("باليساد")) << "the device remembers it";
  game.hand.press("Français");
  game.logIn("grown", "grown");
  ASSERT_TRUE(game.reachesMain());
  EXPECT_TRUE(game.hand.sees("Réglages")) << game.hand.screen();
  game.press("Setting");
  EXPECT_TRUE(marked(game, "Français") && !marked(game, "English"));
}

TEST(SignIn, ANewLanguageCountsForTheNationsToo) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.reachesStart());
  // Closes the panel after reading it, so the next call has to open it anew in the language chosen
  // by then.
  auto nations = [&] {
    game.press("BtnRegister");
    EXPECT_TRUE(game.hand.waitFor("CtlNationItem"));
    std::vector<std::string> all;
    for (Node* row : game.hand.seek("CtlNationItem")->parent()->children()) all.push_back(row->caption());
    game.close();
    return all;
  };
  const auto english = nations();
  // Exactly one, so a row that was added twice would be noticed as well.
  EXPECT_EQ(std::ranges::count(english, "France"), 1);
  game.engine().lng.choose("DE");
  const auto german = nations();
  EXPECT_EQ(std::ranges::count(german, "Frankreich"), 1);
  // The list is sorted by the translated names. France comes before Germany in English, but
  // Deutschland before Frankreich in German, so translating the rows in place would not be enough.
  EXPECT_LT(std::ranges::find(german, "Deutschland"), std::ranges::find(german, "Frankreich"));
}

TEST(SignIn, AFormIsFilledInByTheKeysAlone) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.reachesStart());
  for (const char* panel : {"BtnLogin", "BtnRegister"}) {
    game.press(panel);
    // With nothing typed, one press closes the panel. Once a name stands there, the first press
    // only leaves the field and the second closes.
    game.hand.key(Key::escape);
    EXPECT_FALSE(game.hand.find<UIEngine>().activePopupUI()) << panel << " is closed by the first press";
    game.press(panel);
    game.hand.type("somebody");
    EXPECT_TRUE(game.hand.sees("somebody")) << game.hand.screen();
    game.hand.key(Key::escape);
    EXPECT_TRUE(game.hand.find<UIEngine>().activePopupUI()) << panel << " stays while a name is typed";
    game.hand.key(Key::escape);
  }

  game.press("BtnLogin");
  game.hand.type("somebody");
  game.hand.key(Key::tab);
  game.hand.type("secret");
  EXPECT_TRUE(game.hand.sees("somebody") && game.hand.sees("******")) << game.hand.screen();
  game.hand.key(Key::escape);
  game.hand.key(Key::escape);

  // The form must open empty, or "grown" would be added to the "somebody" of the last visit.
  game.press("BtnLogin");  // nobody else's name stands there
  game.hand.type("grown");
  game.hand.key(Key::tab);
  game.hand.type("wrong");
  // The two tabs lead to the name and back to the password, whose text must then be selected.
  // Otherwise the field would hold "wronggrown" and the login would fail.
  game.hand.key(Key::tab);
  game.hand.key(Key::tab);
  game.hand.type("grown");
  game.hand.key(Key::enter);
  EXPECT_TRUE(game.reachesMain()) << game.hand.screen();
}

}  // namespace
