// Draws a frame in memory: for pictures of the screen, and where no graphics card helps.
#pragma once

#include "engine/CanvasFrame.h"
#include "engine/Png.h"

Bitmap rasterise(const Canvas::Frame& frame);
