/*
 * Declares a function that takes the engine by reference, for which a forward declaration is
 * enough.
 */
#pragma once

class UIEngine;

void addCityPanels(UIEngine& u);
