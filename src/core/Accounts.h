// Who plays: registration, guest play, login, a name for a guest, and a second account on this device.
#pragma once

#include "core/DataEngine.h"
#include "datatree/BSONObject.h"
#include "engine/Routine.h"

struct Service;

class Accounts {
 public:
  explicit Accounts(DataEngine& i) : i_(i) {}

  // Longitude and latitude are hundredths of a degree.
  struct NewAccount {
    std::string username, password, invitationCode, nation;
    int longitude = 0, latitude = 0;
  };

  bool signedIn = false;  // since somebody was asked to

  // --- Whom this device knows. False: the server does not, and somebody has to sign in. For all else he reads
  // the reason, and is asked for again.
  RoutineOf<bool> getKeys();
  RoutineOf<bool> loginAgain();
  static bool isUnknown(FieldView answer) { return answer["failReason"] == "authenticationFailed"; }

  // --- True: the player is here, with his data. False: the screen says why not, and nothing has changed.
  RoutineOf<bool> registerAccount(NewAccount account);
  RoutineOf<bool> autoRegister();
  RoutineOf<bool> login(std::string username, std::string password);

  RoutineOf<bool> bindAccount(NewAccount account);  // the guest gets a name and keeps everything
  Routine askForWish();  // for that name again, if he hasn't heard of it, or the server has forgotten it
  // Adds another account of this device to its list; the game then starts over, so that one can be chosen.
  RoutineOf<bool> loginTest(std::string username, std::string password);

  // Tells the player why the server refused; `otherwise` is the text for reasons that have none.
  void showErrorInfo(FieldView answer, std::string_view otherwise = "unknownError");

  std::string getPlayerNation() const;

 private:
  RoutineOf<bool> signIn(const Service& service, BSONObject parameters);
  RoutineOf<bool> bind(BSONObject wish);
  RoutineOf<BSONObject> insist(const Service& service, BSONObject parameters);
  bool takePlayer(BSONObject answer);
  static BSONObject parametersOf(const NewAccount& account);

  DataEngine& i_;
};
