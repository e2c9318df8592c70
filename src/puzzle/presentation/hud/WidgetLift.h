#pragma once
#include "engine/SceneObject.h"

/// Lifts a widget above a dark sheet, where it is seen and touched. Several may hold it up at a time, each in
/// a sorting layer of his own: it lies in the highest, and comes down when the last one lets go.
class WidgetLift : public Component {
public:
    static void Lift(SceneObject& ioWidget, std::string_view inSortingLayer, int inOrder = 0);
    static void Drop(SceneObject& ioWidget, std::string_view inSortingLayer);

private:
    void Settle();

    struct Hold {
        std::string layer;
        int order;
    };
    std::vector<Hold> _holds;
};
