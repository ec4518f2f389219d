#pragma once

class UIEngine;

void addGamePanels(UIEngine& u);
