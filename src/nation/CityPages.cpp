/*
 * Pages through the cities that a given function finds. Sorting takes over the order of that
 * function and returns to the first page, while following keeps the order on the screen and only
 * lets cities come and go. Both end in fillCities, which shows one page and the buttons for the
 * others. Being shown means sorting, except after a row has led the player away.
 */
#include "nation/CityPages.h"

#include "core/Cities.h"

CityPages::CityPages(Parent parent, Place place, Find find, Words whenEmpty)
    : Piece(parent, place), find_(std::move(find)) {
  rows_.make = [this](Node& list) -> CtlWorldWarCityItem& {
    auto& row = list.makeHidden<CtlWorldWarCityItem>();
    row.favouriteChanged = [this] { follow(); };
    row.leaving = [this] { comesBack_ = true; };
    return row;
  };
  rows_.whenEmpty.set(std::move(whenEmpty));
  rows_.keepsPlace = pages_.keepsPlace = true;
  rows_.content.spacing = 5;
  pages_.content.spacing = 0;
  i.cities.told.connect([this] {
    if (shown()) follow();
  });
}

// The page of a city leads back to where he was.
void CityPages::onShown() {
  // The flag is used up here, so only the first return after leaving keeps the page. The cities
  // are still found anew.
  if (!std::exchange(comesBack_, false)) return sort();
  cities_ = find_();
  fillCities(page_);
}

void CityPages::sort() {
  cities_ = find_();
  fillCities(0);
  pages_.toStart();
  rows_.toStart();
}

// What stays keeps its place and what is new goes to the end: if a, b, c are shown and d, c, a are
// found, the result is a, c, d. A mere change of order in what is found alters nothing.
void CityPages::follow() {
  const std::vector<std::string> before = cities_, now = find_();
  auto isIn = [](const std::vector<std::string>& cities, const std::string& id) {
    return std::ranges::find(cities, id) != cities.end();
  };
  std::erase_if(cities_, [&](const std::string& id) { return !isIn(now, id); });
  for (const std::string& id : now)
    if (!isIn(before, id)) cities_.push_back(id);
  if (cities_ != before) fillCities(page_);
}

void CityPages::fillCities(int page) {
  // Rounds up: 40 cities make 2 pages, 41 make 3, and none make 0.
  int count = static_cast<int>(cities_.size()), pages = (count + kNumberPerPage - 1) / kNumberPerPage;
  // The list may have shrunk since the page was chosen: page 2 of what are now 40 cities becomes
  // page 1. With no cities it is page 0.
  page = std::clamp(page, 0, std::max(0, pages - 1));
  // Only a change of page scrolls to the top; a refill of the same page leaves the player where he
  // was.
  if (page != std::exchange(page_, page)) rows_.toStart();

  Room room(Place::inside(), 0);
  // The buttons take their strip from the bottom first and the rows get the rest, which is the
  // whole room when one page is enough.
  pages_.show(pages > 1);
  if (pages > 1) pages_.place(room.bottom(look::touch));
  rows_.place(room.rest());
  pages_.fill(pages, [this](PageButton& button, int number) {
    button.setCaption(std::to_string(number + 1));
    button.action = [this, number] { fillCities(number); };
    button.face = number == page_ ? look::plain : look::groove;
    button.label.setColour(number == page_ ? look::inkOnDark : look::ink);
  });
  // The last page can be short: with 41 cities page 2 starts at 40 and has one row.
  int first = page * kNumberPerPage;
  rows_.fill(std::min(kNumberPerPage, count - first),
             [&](CtlWorldWarCityItem& row, int n) { row.set(cities_[static_cast<size_t>(first + n)]); });
}
