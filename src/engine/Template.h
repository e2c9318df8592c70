#pragma once
#include "engine/SceneObject.h"

/// Templates are XML files that people write by hand:
///
///     <object name="HeartCounter" size="160,60" pivot="0,1" at="20,-20">
///         <TopHeartCounter full_glyph="f" TXT_time="Bar/TXT_left"/>
///         <object name="TXT_count" at="40,0"><BitmapFont font="number"/></object>
///         <template path="Prefabs/UI/Button" name="BTN_plus" at="60,0"/>
///     </object>
///
/// - <object> is a child, <template> a copy of another template, every other element a component by its
///   class name.
/// - Of an object: name, tag, active, at, angle or angles, scale; for interface elements also anchors
///   ("x,y" or "x,y,x,y"), pivot, size (the size delta). Any of these three makes it an interface element.
/// - Of a component: enabled, and its fields. A reference names a descendant by path; without a value it
///   binds to the descendant of the field's own name, and one that has none is reported with file and line,
///   unless the value is "none". Lists and records stand as elements inside:
///   <rewards><item kind="CASH"/></rewards>.
/// - A <template> may hold more children and components, and <at path="BTN_plus/icon" …> elements that change
///   what lies inside it.
class Template {
public:
    /// Makes a copy of the template in the package's resources, hooks and all. None, with one log line, when
    /// it is missing or broken.
    static Ref<SceneObject> Instantiate(std::string_view inPath, Ref<SceneObject> inParent = nullptr,
                                        EKeep inKeep = EKeep::LOCAL);
    static bool Exists(std::string_view inPath);
    /// The template itself, asleep and outside all scenes; for who changes it before copying. None when
    /// missing.
    static Ref<SceneObject> Load(std::string_view inPath);
    /// Forgets the templates read so far.
    static void UnloadAll();
};
