/*
 * Checks places cut from a room, first as plain geometry and then as the boxes of nodes. Each cut
 * takes a piece from one edge and leaves the rest with a gap of 8, so the order of the cuts
 * matters. The places are worked out again for each size of parent.
 */
#include "engine/Room.h"

#include "engine/Node.h"
#include "tests/shared/TestPlatform.h"

namespace {

TEST(Room, GivesPiecesThatMoveWithTheEdges) {
  // The edges are left, top, right and bottom, so in 300 by 400 the page is 268 wide and 330 high.
  Room page = Place::inside({16, 60, 16, 10});
  Room head = page.top(40);
  Place close = head.right({30, 20}), title = head.rest();
  Place ok = page.bottom({100, 50});
  // Columns count from 0. In 268, three with gaps of 8 are (268 - 16) / 3 = 84 wide, and the
  // second begins at 16 + 84 + 8 = 108.
  Place second = page.rest().column(1, 3), last = page.rest().row(1, 2, 0);

  struct {
    Place place;
    Box small, large;
  } cases[] = {
      {close, {254, 70, 30, 20}, {554, 70, 30, 20}},
      {title, {16, 60, 230, 40}, {16, 60, 530, 40}},
      {ok, {100, 340, 100, 50}, {250, 440, 100, 50}},
      {second, {108, 108, 84, 224}, {208, 108, 184, 324}},
      {last, {16, 220, 268, 112}, {16, 270, 568, 162}},
      {Place::inside({200, 0, 200, 0}), {200, 0, 0, 400}, {200, 0, 200, 500}},  // no room is none
  };
  for (auto& [place, small, large] : cases) {
    EXPECT_EQ(place.in({300, 400}), small);
    EXPECT_EQ(place.in({600, 500}), large);
  }
}

TEST(Room, IsThatOfTheParentAsItIsNow) {
  TestPlatform p;
  auto& panel = p.game.make<Node>(Box{100, 100, 300, 200});
  Room room;
  auto& side = panel.make<Node>(room.right(50));
  auto& rest = panel.make<Node>(room.rest());
  EXPECT_EQ(side.rect(), (Box{350, 100, 50, 200}));
  // 300 - 50 - 8 leaves 242.
  EXPECT_EQ(rest.rect(), (Box{100, 100, 242, 200}));
  panel.place(0, 0, 600, 100);
  EXPECT_EQ(side.rect(), (Box{550, 0, 50, 100}));
  EXPECT_EQ(rest.place(), (Box{0, 0, 542, 100}));
}

TEST(Stage, FillsEveryWindowAndFollowsItsSize) {
  TestPlatform p;
  auto& corner = p.game.make<Node>(Room(Room().bottom(50)).right(100));
  struct {
    int width, height;
    // The window divided by the smaller of width / 960 and height / 640: for 1920 by 960 that is
    // 1.5, which gives 1280 by 640.
    Size stage;
  } const cases[] = {{960, 640, {960, 640}},    // the least that it is
                     {1920, 960, {1280, 640}},  // longer across
                     {480, 480, {960, 960}},    // higher
                     {2880, 1920, {960, 640}}};
  for (auto& [width, height, stage] : cases) {
    p.window->resize(width, height);
    p.frame(0);
    EXPECT_EQ(p.game.rect().size(), stage);
    EXPECT_EQ(corner.rect(), (Box{stage.w - 100, stage.h - 50, 100, 50}));
  }
}

}  // namespace
