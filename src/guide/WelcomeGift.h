// What each player gets once: when he has learnt to use a scroll or his first day is over, and no lesson is under way.
#pragma once

class DataEngine;

bool isWelcomeGiftDue(const DataEngine& i);  // never without its settings
void getZevozeRewards(DataEngine& i);
