// Numbers, times and marks in texts, as a person reads them. Spans are milliseconds.
#pragma once

#include <string>

#include "datatree/Value.h"

class LngManager;

// As the player's language writes them: "1,234.5" is "1.234,5" in German, and "10%" is "10 %".
std::string getNumberText(Value number, const LngManager& lng);
std::string getPriceText(Value price, const LngManager& lng);          // "?" while nobody knows it
std::string getSignedNumberText(Value number, const LngManager& lng);  // "+18", "-15"
std::string getDecimalText(double number, int places, const LngManager& lng);
std::string getPercentText(Value percent, const LngManager& lng);
std::string getPercentText(double percent, int places, const LngManager& lng);
std::string getPartText(double part, const LngManager& lng);  // "10%", and "7.5%" where it needs that
std::string getSignedPercentText(Value percent, const LngManager& lng);   // "+10%"
std::string getAmbiguousNumberText(Value number, const LngManager& lng);  // an estimate: 12,345 is "1?,???"

// One thing after another: "Gold, Material".
void addToList(std::string& list, std::string_view part, const LngManager& lng);

// For light ground, but for the light green, which needs a dark one.
std::string getGreenText(std::string_view text);
std::string getLightGreenText(std::string_view text);
std::string getRedText(std::string_view text);
std::string getGreenNumberText(Value number, const LngManager& lng);
std::string getQualityText(int quality, std::string_view text);  // in the colour of White to Orange

std::string getCountdownText(Value span);                                 // "1:5:43", "3:20:7", with tags
std::string getReadableCountdownText(Value span, const LngManager& lng);  // "1d : 4h"
std::string getTimeStampText(Value since, const LngManager& lng);         // "5 min ago"
std::string getReadableTime(Value seconds, const LngManager& lng);        // "2 h 30 min"
std::string getDurationText(Value seconds, const LngManager& lng);  // how long a thing takes: "7 d", "6 min"
