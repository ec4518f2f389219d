// The panels that belong to no feature.
#pragma once

class UIEngine;

void addGamePanels(UIEngine& u);
