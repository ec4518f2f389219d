/*
 * Shows one chat: a list of its messages, and a field whose text is sent through i.social.chat. An
 * arriving message only raises isNew_, and the next update fills the rows again, so many messages
 * between two updates cost one fill. Words that got lost return to the field and leave it again if
 * they arrive late after all. To a player who may not take part, a hint is shown in place of
 * everything else.
 */
#include "social/ChatView.h"

#include "core/Format.h"
#include "core/Membership.h"
#include "core/TranslationSystem.h"
#include "social/SocialRules.h"
#include "ui/Usable.h"

namespace {
constexpr float kNarrow = 560, kButton = 150, kHead = 30, kEdge = 12;
}

ChatView::ChatView(Parent parent, const ChatKind& kind, Place place) : Piece(parent, place), kind_(kind) {
  field_.submits = &send_;
  // No list at all means that the messages are still being loaded; a list without entries means
  // that nobody has spoken.
  rows_.whenEmpty.set([this] { return text(i.a.messages(kind_.channel) ? "ChatEmpty" : "DownloadingData"); });
  rows_.make = [this](Node& list) -> Row& { return list.makeHidden<Row>(*this); };
  i.a.newMsgReceieved.connect([this](std::string_view channel, FieldView) {
    if (channel == kind_.channel) isNew_ = true;
  });
  // What he has said may be lost: he can say it again, but need not write it again. If it wasn't, he is not led to.
  i.social.chat.missed.connect([this](const ChatKind& sent, const std::string& words) {
    // Kinds are compared by address, because the world and map chats share a channel name and
    // would otherwise receive each other's words. A field in which he has begun to write is left
    // alone.
    if (&sent == &kind_ && field_.value().empty()) field_.set(words);
  });
  i.social.chat.cameBack.connect([this](const ChatKind& sent, const std::string& words) {
    // Cleared only while it holds exactly those words; what he has changed since stays.
    if (&sent == &kind_ && field_.value() == words) field_.set("");
  });
}

void ChatView::update() {
  const Chat& chat = i.social.chat;
  bool isOpen = chat.isOpen(kind_);
  closed_.show(!isOpen);
  for (Node* part : std::initializer_list<Node*>{&field_, &send_, &rows_}) part->show(isOpen);
  translation_.show(isOpen && kind_.isTranslated && i.translation.isThere());

  send_.picture = chat.price(kind_) > 0 ? "iconGem" : "";
  // A paid message on its way blocks the button first; otherwise only a lack of gems does.
  setUsable(send_, chat.isOnItsWay(kind_) ? Refusal{.reason = Refusal::upgrading, .key = "MsgTooFast"}
                                          : chat.whyNot(kind_));

  // The flag starts as true, so the first update fills the list even if nothing has arrived since
  // the view was made.
  if (!std::exchange(isNew_, false)) return;
  rows_.fill(newestFirst(i.a.messages(kind_.channel)),
             [](Row& row, FieldView message) { row.bind(message); });
}

// With a price to pay, the caption is the price alone. Before that it is the word with the number
// of free messages left, such as "(3)", and in a chat that isn't counted just the word.
std::string ChatView::caption() const {
  if (Value price = i.social.chat.price(kind_); price > 0) return getNumberText(price, i.lng);
  if (kind_.sent.empty()) return text("BtnSend");
  return text("BtnSend") + " (" + std::to_string(i.social.chat.freeLeft(kind_)) + ')';
}

void ChatView::send() {
  // A refused text stays in the field, so he can try again without writing it anew.
  if (i.social.chat.send(kind_, field_.value())) field_.set("");
}

void ChatView::arrange() {
  Size size = boxNow().size();
  giveBox(closed_, {0, 0, size.w, size.h});
  // At a width of 500 the field fills the first line and the buttons go below it. At 800, with
  // only the send button, the field gets 650 less the gap, all on one line. Either way `top` then
  // moves past the last line used, and the rows get the rest.
  bool isNarrow = size.w < kNarrow;
  float buttons = translation_.on() ? 2 * kButton + look::gap : kButton;
  float top = isNarrow ? look::touch + look::gap : 0, x = size.w - buttons;
  giveBox(field_, {0, 0, isNarrow ? size.w : x - look::gap, look::touch});
  if (translation_.on()) giveBox(translation_, {x, top, kButton, look::touch});
  giveBox(send_, {size.w - kButton, top, kButton, look::touch});
  top += look::touch + look::gap;
  giveBox(rows_, {0, top, size.w, size.h - top});
}

// --- A message

void ChatView::Row::bind(FieldView message) {
  sender_.set(
      {.nation = message["SenderNation"].text(),
       .name = message["SenderName"].text(),
       .brotherhood = view_.kind_.hasTitles ? text(getBroMemberTitle(i, message["SenderID"].text())) : "",
       .vip = toInt(message["SenderVIPLv"].GetNumber())});
  age_.since(message["TS"].GetNumber());
  content_.setStyle(
      {.size = look::body.size, .colour = message["VIP"].b() ? look::danger : look::ink, .tags = false});
  // The original is kept beside content_, because update switches the shown text between it and
  // the translation.
  written_ = message["Content"].text();
  content_.set(written_);
  // The height from wish depends on the text, so a row bound to another message has to be measured
  // again.
  relayout();
}

// Only what is in sight is updated, so nobody pays for translations that he doesn't see.
void ChatView::Row::update() {
  // The button's visibility already covers whether the chat is open, is translated at all and has
  // a translator, so it needn't be asked again here.
  bool isTranslated = view_.translation_.on() && view_.showTranslated_;
  content_.set(isTranslated ? i.translation.translated(written_) : written_);
}

Size ChatView::Row::wish(float width) const {
  // The text must be measured at the same inner width that arrange gives it, or its lines would
  // break differently. A text 40 high asks for 30 + 40 + 12 = 82, of which arrange leaves it 44.
  return {0, kHead + content_.wish(width - 2 * kEdge).h + kEdge};
}

void ChatView::Row::arrange() {
  Size size = boxNow().size();
  constexpr float kAge = 130;
  float inside = size.w - 2 * kEdge;
  giveBox(sender_, {kEdge, 4, inside - kAge - look::gap, kHead - 4});
  giveBox(age_, {size.w - kEdge - kAge, 4, kAge, kHead - 4});
  giveBox(content_, {kEdge, kHead + 2, inside, size.h - kHead - 8});
}
