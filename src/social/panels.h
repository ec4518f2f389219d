/*
 * Names UIEngine without including it, since a reference needs no full type.
 */
#pragma once

class UIEngine;

void addSocialPanels(UIEngine& u);
