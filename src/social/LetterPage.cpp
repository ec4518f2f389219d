/*
 * Lists the letters and fills the list again after a claim or a removal. A row keeps the umid of
 * its letter and not the record, and claim() looks the letter up by it each time, because the
 * messages may change while the player is being asked. A row tells its height in wish() and places
 * its parts in arrange(); both use the same widths and head(), so they have to be changed
 * together.
 */
#include "social/LetterPage.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "core/Messages.h"
#include "social/Letter.h"
#include "storage/Database.h"

class CtlInventoryUI;

namespace {

constexpr float kEdge = 12, kTitle = 28, kBelowTitle = 6, kButton = 150, kAge = 140;
constexpr float kBetweenTiles = 4;
constexpr Size kTile{133, GoodTile::size.h};  // five stand side by side

std::vector<Lot> lotsOf(FieldView rewards) {
  std::vector<Lot> lots;
  // A reward that findGood does not know gets no tile.
  for (auto [name, amount] : rewards)
    if (const Good* good = findGood(name)) lots.push_back({good, "", amount.GetNumber()});
  return lots;
}

}  // namespace

LetterPage::LetterPage(Parent parent) : Piece(parent, Place::inside()) {
  letters_.make = [this](Node& list) -> Row& { return list.makeHidden<Row>(*this); };
  letters_.whenEmpty.set("NoMessages"_t);
}

void LetterPage::fill() {
  letters_.fill(newestFirst(FieldView(i.d.db["interact"]["messages"])),
                [](Row& row, FieldView letter) { row.bind(letter); });
}

// What finds no room in his stores is lost: so he may rather wait. They go on filling while he is asked.
Routine LetterPage::claim(std::string umid) {
  // Worked out anew at each call, so the question follows the stores as they are at that moment.
  // The umid is copied, because the row it came from may be bound to another letter by then.
  auto room = [this, umid] { return i.goods.getRoomText(lotsOf(getMessageByUMID(i, umid)["rewards"])); };
  if (!room().empty()) {
    UIEngine::Asking asking{.question = [this, room] { return text("StoreTakesOnly", room()); }};
    // The question stands only as long as the letter can be claimed and the stores still lack room
    // for part of it.
    asking.holds = [this, umid, room] { return canClaim(getMessageByUMID(i, umid)) && !room().empty(); };
    bool isSure = co_await u.confirm(std::move(asking));
    if (!isSure) co_return;
  }
  if (claimMessage(i, umid)) fill();
}

LetterPage::Row::Row(Parent parent, LetterPage& page) : ListRow(parent, 0), page_(page) {
  remove_.picture = "close";
  rewards_.content.spacing = kBetweenTiles;
  rewards_.make = [](Node& list) -> GoodTile& {
    return list.makeHidden<GoodTile>(Place{0, 0, kTile.w, kTile.h});
  };
}

void LetterPage::Row::bind(FieldView letter) {
  umid_ = letter["umid"].text();
  LetterWords words = wordsOf(i, letter);
  title_.set(std::move(words.title));
  content_.set(std::move(words.content));
  age_.since(letter["timeStamp"].GetNumber());
  std::vector<Lot> lots = lotsOf(letter["rewards"]);
  rewards_.fill(lots, [](GoodTile& tile, const Lot& lot) { tile.set(lot); });
  rewards_.show(!lots.empty());
  // This one answer decides what the right side offers: the button to collect and the time left,
  // or else the removal, with Check beside it if the rewards have a chest.
  bool canTake = canClaim(letter);
  claim_.show(canTake);
  ends_.show(canTake);
  ends_.set(text("MissionCountdown") + '\n' +
            getReadableCountdownText(messageUntil(letter) - i.d.serverTime, i.lng));
  remove_.show(!canTake);  // or its reward would be thrown away with it
  check_.show(!canTake && letter["rewards"].HasField("chest"));
  // New words, or tiles that come or go, can change the height that wish() gives.
  relayout();
}

void LetterPage::Row::check() { u.openAt<CtlInventoryUI>("PlayerItems"); }

void LetterPage::Row::remove() {
  deleteMessageByUMID(i, umid_);
  page_.fill();
}

float LetterPage::Row::head(float inside) const {
  // The age stands beside the title, so the title wraps in what kAge and the gap leave. A short
  // title still gets kTitle.
  return std::max(kTitle, title_.wish(inside - kAge - look::gap).h);
}

Size LetterPage::Row::wish(float width) const {
  // Three edges: left, between the words and the buttons, and right. A width of 900 leaves 900 -
  // 36 - 150 = 714 for the words.
  const float inside = width - 3 * kEdge - kButton, words = content_.wish(inside).h;
  float rewards = rewards_.on() ? kTile.h + look::gap : 0;
  return {0, std::max(head(inside) + kBelowTitle + words + rewards, look::touch) + 2 * kEdge};
}

void LetterPage::Row::arrange() {
  Size size = boxNow().size();
  // With a width of 900 the buttons begin at 900 - 12 - 150 = 738, one edge after the words, which
  // end at 12 + 714 = 726.
  float inside = size.w - 3 * kEdge - kButton, right = size.w - kEdge - kButton;
  const float title = head(inside), top = kEdge + title + kBelowTitle;
  giveBox(title_, {kEdge, kEdge, inside - kAge - look::gap, title});
  giveBox(age_, {kEdge + inside - kAge, kEdge, kAge, kTitle});
  // Filled from below: the tiles take their strip first, if they show, and the content gets what
  // is left under the title.
  float bottom = size.h - kEdge;
  if (rewards_.on()) {
    giveBox(rewards_, {kEdge, bottom - kTile.h, inside, kTile.h});
    bottom -= kTile.h + look::gap;
  }
  giveBox(content_, {kEdge, top, inside, bottom - top});
  giveBox(remove_, {size.w - kEdge - look::touch, kEdge, look::touch, look::touch});
  float below = kEdge + look::touch;
  giveBox(ends_, {right, below, kButton, size.h - below - kEdge - look::touch});
  for (Button* act : {&claim_, &check_})
    giveBox(*act, {right, size.h - kEdge - look::touch, kButton, look::touch});
}
