// A chat: what was said, the newest on top, and a field to join in. Whatever differs between chats stands in their
// table. In a narrow place the buttons lie below the field.
//
//   ChatView world_{tabs_.page("World"_t), chat::world};
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "social/Chat.h"
#include "ui/CensoredField.h"
#include "ui/Countdown.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"

class ChatView : public Piece {
 public:
  ChatView(Parent parent, const ChatKind& kind, Place place = Place::inside());

 protected:
  void update() override;
  void arrange() override;

 private:
  class Row : public ListRow {
   public:
    Row(Parent parent, const ChatView& view) : ListRow(parent, 0), view_(view) {}
    void bind(FieldView message);
    Size wish(float width) const override;

   protected:
    void update() override;
    void arrange() override;

   private:
    const ChatView& view_;
    std::string written_;
    PlayerLine sender_{this};
    Countdown age_{this, Countdown::ago, {}, look::atEnd(look::small)};
    Text content_{this};
  };

  void send();
  std::string caption() const;  // of the button

  const ChatKind& kind_;
  bool isNew_ = true;  // something was said that is not shown yet
  bool showTranslated_ = true;

  Text closed_{this, "ChatJoinBroHint"_t, {}, look::centred(look::body)};  // in place of all that follows
  CensoredField field_{this, "SendMsgHint"_t, {}, 100, "MsgMax100"_t};
  Button translation_{this, [this] { return text(showTranslated_ ? "ShowOriginal" : "ShowTranslation"); },
                      [this] { showTranslated_ = !showTranslated_; }};
  Button send_{this, [this] { return caption(); }, [this] { send(); }, {}, look::yes};
  RowList<Row> rows_{this};
};
