// Some of the world's cities, twenty to a page, the first of which can be attacked if any can. They keep their order
// until somebody asks for a new one.
#pragma once

#include "engine/RowList.h"
#include "nation/CtlWorldWarCityItem.h"

class CityPages : public Piece {
 public:
  using Find = std::function<std::vector<std::string>()>;
  CityPages(Parent parent, Place place, Find find, Words whenEmpty = "NoCities"_t);

  void sort();  // and shows the first page

 protected:
  void onShown() override;

 private:
  static constexpr int kNumberPerPage = 20;

  class PageButton : public Button {
   public:
    explicit PageButton(Parent parent) : Button(parent, {}, {}, {0, 0, look::touch, look::touch}) {
      margin = 6;
    }
    bool odd = false;
  };

  void fillCities(int page);
  void follow();  // what has come and gone among those to be shown

  const Find find_;
  std::vector<std::string> cities_;
  int page_ = 0;
  bool comesBack_ = false;
  RowList<PageButton> pages_{this, {}, Stack::across};
  RowList<CtlWorldWarCityItem> rows_{this};
};
