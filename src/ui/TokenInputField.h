#pragma once
#include "engine/interface/InputField.h"

/// A field for codes: puts a "-" after every four characters while they are typed, and leaves alone what the
/// player deletes.
class TokenInputField : public InputField {
protected:
    void OnStart() override { Changed.Add(this, &TokenInputField::OnValudChanged); }

private:
    void OnValudChanged(const std::string& inStr);

    std::string _lastString;
};
