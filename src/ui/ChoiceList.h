// Entries side by side. Beside the one that was pressed a pane opens, and the list gets narrow.
//
//   ChoiceList<CtlKingItem> goods_{this, page.rest(), narrow, CtlKingItem::size};
//   Pane pane_{this, besideList(page, narrow)};
//   goods_.set(ids);
//   goods_.chosen = [this](const std::string& id) { pane_.show(!id.empty()); };
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"

// What stands in such a list. `update` has to bear that nothing is bound yet.
class Choice : public Button {
 public:
  Choice(Parent parent, Size size) : Button(parent, {}, {}, {0, 0, size.w, size.h}) {}

  void bind(const std::string& id, Action act) {
    id_ = id;
    action = std::move(act);
    bound();
  }
  const std::string& id() const { return id_; }

  bool chosen = false;

 protected:
  virtual void bound() { update(); }
  void draw(Canvas& canvas) override {
    Size all = box().size();
    canvas.box({0, 0, all.w, all.h}, chosen ? look::accent : isDown() ? look::edge : look::row, look::round);
  }

 private:
  std::string id_;
};

// Where the pane opens, beside a list that is `narrow` then, and its bar.
inline Place besideList(Room all, float narrow) {
  all.left(narrow + look::gap);
  return all.rest();
}

template <std::derived_from<Choice> Entry>
class ChoiceList : public RowList<Entry> {
 public:
  ChoiceList(Parent parent, Place wide, float narrow, Size cell)
      : RowList<Entry>(parent, wide, cell), wide_(wide), narrow_(Room(wide).left(narrow)) {
    this->keepsPlace = true;
  }

  void set(std::vector<std::string> ids) {
    if (ids == ids_) return;
    ids_ = std::move(ids);
    this->fill(ids_, [this](Entry& row, const std::string& id) { row.bind(id, [this, id] { choose(id); }); });
    bool isThere = std::ranges::find(ids_, choice_) != ids_.end();
    choose(isThere ? choice_ : "");
  }
  void choose(const std::string& id) {  // empty: none
    choice_ = id;
    this->place(id.empty() ? wide_ : narrow_);
    for (int n = 0; n < this->count(); ++n) this->row(n).chosen = this->row(n).id() == id;
    isMoved_ = true;
    if (chosen) chosen(id);
  }
  const std::string& choice() const { return choice_; }
  std::function<void(const std::string& id)> chosen;

 protected:
  void onFrame(float dt) override {
    RowList<Entry>::onFrame(dt);
    if (!std::exchange(isMoved_, false)) return;
    for (int n = 0; n < this->count(); ++n)
      if (this->row(n).chosen) this->reveal(this->row(n));
  }

 private:
  Place wide_, narrow_;
  std::vector<std::string> ids_;
  std::string choice_;
  bool isMoved_ = false;  // the chosen one can be out of sight
};
