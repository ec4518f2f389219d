/*
 * Fills the list with open arenas first and then those that are still counting down, all as rows
 * of one kind. Each row is bound in one of two ways, which decide whether it offers a button with
 * a price or a countdown. Pressing the button enters a joined arena or asks before joining
 * another.
 */
#include "worldmap/RTSArenaList.h"

#include "engine/Platform.h"

class RTSJoinConfirmUI;

void RTSArenaList::fill() {
  const WorldMapRules& map = i.worldMap;
  // Tells an empty list from one whose data hasn't come yet.
  rows_.whenEmpty.set(map.initRTSDataReceieved ? "NoArenas"_t : "DownloadingData"_t);
  rows_.fill([&](auto& rows) {
    rows.each(map.arenaList, [](RTSArenaListElement& row, FieldView arena) { row.bind(arena); });
    for (auto [arenaKey, startUntil] : FieldView(map.countdownArenas))
      rows.add([&, arenaKey = arenaKey, startUntil = startUntil](RTSArenaListElement& row) {
        row.bindClosed(arenaKey, startUntil.GetNumber());
      });
  });
}

// Sets and shows all that bindClosed hides, and hides the countdown, so that a row can change from
// one kind to the other.
void RTSArenaList::RTSArenaListElement::bind(FieldView arena) {
  uaid_ = arena["uaid"].text();
  const bool isJoined = i.worldMap.playerArenas.HasField(uaid_);
  describe(describeArena(i, arena));
  status_.set(isJoined ? "Joined"_t : "NotJoined"_t);
  status_.setColour(isJoined ? look::yes : look::danger);
  enter_.setCaption(isJoined ? "BtnEnter"_t : "Join"_t);
  // A joined arena has an empty price, and the price is shown only if it has lots.
  const Cost price = isJoined ? Cost() : i.worldMap.joinPrice(arena["arenaType"].text());
  price_.set(price);
  for (Node* part : std::initializer_list<Node*>{&status_, &joined_, &enter_}) part->show();
  price_.show(!price.lots().empty());
  startUntil_.hide();
}

// The counterpart of bind: a part that one of them shows must be hidden by the other.
void RTSArenaList::RTSArenaListElement::bindClosed(const std::string& arenaKey, Value startUntil) {
  describe(describeClosedArena(i, arenaKey));
  for (Node* part : std::initializer_list<Node*>{&status_, &joined_, &enter_, &price_}) part->hide();
  startUntil_.until(startUntil);
  // When the time is up the data is asked for again, as the arena should then be among the open
  // ones.
  startUntil_.due = [this] { i.worldMap.getRTSInitData(); };
  startUntil_.show();
}

void RTSArenaList::RTSArenaListElement::describe(const ArenaInfo& info) {
  name_.set(plain(info.name));
  description_.set(info.description);
  joined_.set(text("ArenaPlayers", info.players));
  pictures_.names = info.pictures;
}

// Each picture is centred in an equal share of the width and keeps its shape. In a box of 120 by
// 100, two pictures get 60 each; one twice as high as wide is min(52, 84 / 2) = 42 wide and 84
// high. Without names the loop doesn't run, so the width is never used.
void RTSArenaList::RTSArenaListElement::Pictures::draw(Canvas& canvas) {
  Size room = box().size();
  float width = room.w / static_cast<float>(names.size()), x = 0;
  for (const std::string& name : names) {
    const auto* picture = platform().pictures.find(name);
    // A picture that isn't found counts as square, which also avoids reading its size.
    float shape = picture ? static_cast<float>(picture->height) / static_cast<float>(picture->width) : 1;
    float side = std::min(width - 8, (room.h - 16) / shape);
    canvas.picture(name, {x + (width - side) / 2, (room.h - side * shape) / 2, side, side * shape});
    x += width;
  }
}

// Membership is looked up at the press, not taken from the caption, so an arena joined in the
// meantime is entered at once.
void RTSArenaList::RTSArenaListElement::openConfirmUI() {
  if (i.worldMap.playerArenas.HasField(uaid_)) return i.shell.enterRTS(uaid_);
  u.openOver<RTSJoinConfirmUI>(uaid_);
}
