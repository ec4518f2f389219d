/*
 * Names UIEngine without its header, since a reference needs no more.
 */
#pragma once

class UIEngine;

void addWorldMap(UIEngine& u);
