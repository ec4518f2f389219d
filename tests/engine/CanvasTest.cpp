#include "engine/Canvas.h"

#include <gtest/gtest.h>
#include <imgui/imgui.h>

#include "engine/CanvasFrame.h"
#include "engine/Log.h"
#include "engine/Pictures.h"
#include "engine/Png.h"
#include "engine/Window.h"

namespace {

namespace fs = std::filesystem;

constexpr Colour red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
constexpr uint32_t kRed = 0xff0000, kGreen = 0x00ff00, kBlue = 0x0000ff, kWhite = 0xffffff;

// Draws on a white stage and looks at the picture that a player would see.
class CanvasTest : public testing::Test {
 protected:
  CanvasTest() {
    fs::create_directories(folder / "deep");
    Bitmap halves{2, 1, {255, 0, 0, 255, 0, 0, 255, 255}};  // red and blue
    EXPECT_TRUE(writePng(folder / "deep/Québec.png", halves));
    std::ofstream(folder / "broken.png") << "no picture";
    pictures = std::make_unique<Pictures>(folder, log);
    canvas = std::make_unique<Canvas>(fonts, *pictures);
    window = std::make_unique<Window>(Window::Options{.width = 960, .height = 640, .hidden = true}, *canvas);
    canvas->box({0, 0, 960, 640}, colours::white);
  }
  ~CanvasTest() override { fs::remove_all(folder); }

  void take() {
    EXPECT_TRUE(writePng(folder / "shot", window->picture()));
    shot = readPng(folder / "shot").value();
  }
  // The colour at a place of the stage.
  uint32_t at(int x, int y) const {
    auto pixel = &shot.rgba[static_cast<size_t>(y * shot.width + x) * 4];
    return static_cast<uint32_t>(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
  }

  fs::path folder = fs::temp_directory_path() / ("canvas" + std::to_string(std::random_device{}()));
  Log log{false};
  Fonts fonts;
  std::unique_ptr<Pictures> pictures;
  std::unique_ptr<Canvas> canvas;
  std::unique_ptr<Window> window;
  Bitmap shot;
};

}  // namespace

TEST_F(CanvasTest, ShapesLieWhereTheyAreDrawn) {
  canvas->box({10, 10, 20, 20}, red);
  canvas->frame({50, 10, 20, 20}, red, 2);
  canvas->line({120, 10}, {140, 10}, red);
  canvas->disc({100, 20}, 10, red);
  canvas->box({-100, 300, 2000, 10}, blue);

  canvas->begin({200, 100, 100, 50});  // places nest
  canvas->begin({10, 10, 40, 20}, {.scale = 2, .turn = 90, .tint = {1, 1, 0, 1}});
  canvas->box({0, 0, 40, 10}, colours::white);  // twice as large, upright on the right side, and yellow
  canvas->end();
  canvas->box({0, 0, 5, 5}, green);
  canvas->end();

  canvas->begin({700, 100, 100, 40}, {.turn = 90, .wide = 0.5f});  // half as wide, and turned
  canvas->box({0, 0, 100, 40}, red);
  canvas->end();

  canvas->clip({400, 10, 50, 50});
  canvas->clip({420, 0, 100, 100});
  canvas->box({300, 0, 200, 100}, red);
  canvas->unclip();
  canvas->box({405, 20, 5, 5}, green);
  canvas->unclip();
  canvas->box({460, 20, 5, 5}, green);

  canvas->box({NAN, 0, 10, 10}, red);
  canvas->box({0, 0, INFINITY, 10}, red);
  canvas->begin({0, 0, 960, 640}, {.scale = NAN, .turn = NAN, .tint = {1, 1, 1, NAN}});
  canvas->box({0, 0, 960, 640}, red);
  canvas->end();
  take();

  struct {
    int x, y;
    uint32_t colour;
  } const cases[] =
      {
          {10, 10, kRed},     {29, 29, kRed},      {9, 10, kWhite},
          {30, 29, kWhite},  // the box, to the pixel
          {51, 20, kRed},     {52, 20, kWhite},    {69, 20, kRed},
          {70, 20, kWhite},                      // the frame
          {100, 11, kRed},    {92, 12, kWhite},  // the disc is round
          {130, 10, kRed},    {130, 11, kWhite},   {0, 305, kBlue},
          {959, 305, kBlue},  {235, 90, 0xffff00}, {245, 158, 0xffff00},
          {225, 120, kWhite}, {200, 100, kGreen},  {430, 30, kRed},
          {410, 30, kWhite},  {451, 30, kWhite},   {430, 61, kWhite},
          {407, 22, kGreen},  {462, 22, kGreen},   {5, 5, kWhite},
          {732, 97, kRed},    {767, 142, kRed},    {750, 92, kWhite},
          {750, 148, kWhite},
      };
  for (auto& [x, y, colour] : cases)
    EXPECT_EQ(at(x, y), colour) << std::hex << at(x, y) << std::dec << " at " << x << "," << y;
}

// A picture that small had no end, and round corners got no place in the atlas: a graphics card then paints nothing at
// all, though all is well in memory. So this looks at the triangles.
TEST_F(CanvasTest, WhatHasNoPixelsIsNotPainted) {
  auto& vertices = canvas->frame().list->VtxBuffer;
  const int before = vertices.Size;
  for (Box thin : {Box{10, 10, 0.2f, 0.2f}, Box{10, 10, 0.2f, 50}, Box{10, 10, 50, 0.2f}}) {
    canvas->picture("Quebec", thin);
    canvas->box(thin, red, 8);
    canvas->frame(thin, red, 1, 8);
    canvas->shade(thin, red, blue, 8);
    canvas->shadow(thin, 8, 8);
  }
  EXPECT_EQ(vertices.Size, before);

  canvas->begin({400, 100, 100, 100}, {.turn = 30});  // here they don't keep to pixels, and are painted
  for (float side : {0.2f, 1.f, 40.f}) {
    canvas->picture("Quebec", {10, 10, side, side});
    canvas->box({10, 10, side, 30}, red, 8);
    canvas->shadow({10, 10, 30, side}, 8, 8);
  }
  canvas->end();
  ASSERT_GT(vertices.Size, before);
  for (const ImDrawVert& vertex : vertices) {
    EXPECT_TRUE(vertex.uv.x >= 0 && vertex.uv.x <= 1) << vertex.uv.x;
    EXPECT_TRUE(vertex.uv.y >= 0 && vertex.uv.y <= 1) << vertex.uv.y;
  }
}

// Left to itself, ImGui makes the more corners of a piece of a large ring the shorter it is, until the stack is full.
TEST_F(CanvasTest, AShortPieceOfARingIsCheapOrNotPainted) {
  auto& vertices = canvas->frame().list->VtxBuffer;
  const int before = vertices.Size;
  for (float radius : {0.f, 0.001f, 30.f, 300.f}) canvas->arc({480, 320}, radius, 0, 1e-5f, red, 8);
  EXPECT_EQ(vertices.Size, before);
  canvas->arc({480, 320}, 300, 0, 0.2f, red, 8);  // a pixel
  EXPECT_GT(vertices.Size, before);
  EXPECT_LE(vertices.Size, before + 8);

  canvas->arc({480, 320}, 300, 0, 90, red, 8);
  take();
  for (auto [x, y] : {std::pair{485, 20}, {692, 108}, {780, 315}}) EXPECT_EQ(at(x, y), kRed) << x << ',' << y;
  EXPECT_EQ(at(268, 108), kWhite);
}

TEST_F(CanvasTest, PicturesAreFoundTintedAndFilled) {
  canvas->picture("Québec", {0, 0, 100, 100});
  canvas->picture("Quebec", {100, 0, 100, 100}, {0, 1, 1, 1});
  canvas->picture("Quebec", {200, 0, 100, 100}, {}, {Fill::across, 0.2f});
  canvas->picture("Quebec", {300, 0, 100, 100}, {}, {Fill::up, 0.4f});
  canvas->picture("Quebec", {400, 0, 100, 100}, {}, {Fill::round, 0.4f});
  canvas->picture("Quebec", {500, 0, 100, 100}, {}, {Fill::up, NAN});
  canvas->picture("Quebec", {600, 0, 100, 100}, colours::clear);
  canvas->picture("", {700, 0, 100, 100});
  canvas->picture("none", {700, 0, 100, 100});
  canvas->picture("../canvas/shot", {0, 200, 100, 100});
  canvas->picture("broken", {100, 200, 100, 100});
  canvas->begin({800, 300, 100, 50}, {.turn = 90});
  canvas->picture("broken", {0, 0, 100, 50});
  canvas->end();
  canvas->picture("Quebec", {400, 200, 100, 100}, {}, {Fill::dissolve, 0.5f});
  canvas->picture("Quebec", {500, 200, 100, 100}, {}, {Fill::dissolve, 1});
  take();

  struct {
    int x, y;
    uint32_t colour;
  } const cases[] = {
      {5, 50, kRed},     {95, 50, kBlue},   {105, 50, 0},      {195, 50, kBlue},  {205, 50, kRed},
      {225, 50, kWhite}, {305, 55, kWhite}, {305, 65, kRed},   {395, 5, kWhite},  {495, 5, kBlue},
      {495, 95, kBlue},  {405, 50, kWhite}, {550, 99, kWhite}, {605, 50, kWhite}, {750, 50, kWhite},
  };
  for (auto& [x, y, colour] : cases)
    EXPECT_EQ(at(x, y), colour) << std::hex << at(x, y) << std::dec << " at " << x << "," << y;
  EXPECT_EQ(at(505, 250), kRed);
  int seen = 0;
  for (int y = 200; y < 300; ++y)
    for (int x = 400; x < 500; ++x) seen += (at(x, y) >> 8 & 255) < 128;  // more picture than ground
  EXPECT_TRUE(seen > 2000 && seen < 8000) << seen;

  // What is missing is a tile, and one line in the log.
  EXPECT_NE(at(50, 210), kWhite);
  EXPECT_NE(at(150, 210), kWhite);
  EXPECT_NE(at(830, 280), kWhite);  // turned
  EXPECT_EQ(at(805, 325), kWhite);
  EXPECT_EQ(log.errors(), 2);
}

TEST_F(CanvasTest, TextIsDrawnInItsPlace) {
  auto layout = fonts.layout("██", {.size = 100, .colour = green});
  canvas->text(layout, {100, 100});
  canvas->begin({500, 100, 100, 136}, {.turn = 90});
  canvas->text(layout, {0, 0}, {1, 0.5f, 1, 1});
  canvas->end();
  take();
  EXPECT_EQ(at(150, 170), kGreen);
  EXPECT_EQ(at(90, 170), kWhite);
  EXPECT_EQ(at(550, 245), 0x008000u);  // turned, so it runs downwards
  EXPECT_EQ(at(640, 170), kWhite);
}

TEST_F(CanvasTest, WhatCantBeUsedLosesItsColours) {
  canvas->begin({0, 0, 200, 100}, {}, true);
  canvas->begin({0, 0, 200, 100});  // and so does what lies on it
  canvas->box({0, 0, 20, 20}, Colour::rgb(0xb8afa0));
  canvas->box({30, 0, 20, 20}, green);
  canvas->picture("Quebec", {60, 0, 20, 20});
  canvas->end();
  canvas->end();
  canvas->picture("Quebec", {100, 0, 20, 20});
  take();
  EXPECT_EQ(at(10, 10), 0xb8afa0u);  // the grey itself stays as it is
  for (auto [x, light] : {std::pair{40, 0.59f}, {63, 0.3f}, {77, 0.11f}}) {
    uint32_t colour = at(x, 10);
    EXPECT_NEAR(static_cast<float>(colour >> 8 & 0xff) / 255, light, 0.02f) << x;
    EXPECT_NEAR(static_cast<float>(colour >> 16), static_cast<float>(colour >> 8 & 0xff), 10) << x;
  }
  EXPECT_EQ(at(103, 10), kRed);
}
