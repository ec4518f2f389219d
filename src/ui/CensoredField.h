// A field for what others will read: its value is cleaned, and a toast tells of letters that it doesn't take, and when
// what is too long is cut.
//
//   CensoredField name_{this, "NameHint"_t, {40, 96, 420, 56}, 18, "MaxUsername"_t};
#pragma once

#include "engine/InputField.h"

class CensoredField : public InputField {
 public:
  // `longest` counts as the server does, in 16-bit units.
  CensoredField(Parent parent, Words hint, Place place, size_t longest = std::string::npos,
                Words whenCut = {})
      : InputField(parent, std::move(hint), place), longest_(longest), whenCut_(std::move(whenCut)) {}

  std::string value() const;
  std::string typedValue() const { return InputField::value(); }

  void typed(std::string_view letters) override;
  void finishEdit() override;

 private:
  size_t longest_;
  Words whenCut_;
};
