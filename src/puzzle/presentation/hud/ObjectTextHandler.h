#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Label;

/// A text that stands on something on the board.
class ObjectTextHandler : public MRVBehaviour {
public:
    void SetText(const std::string& inText);
    void Fields(FieldList& f) override;

private:
    Ref<Label> _textMesh;
};
