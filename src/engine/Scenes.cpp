/*
 * Keeps the loaded scenes, each as a hidden root whose children are the objects at the top, and
 * one more root for what survives a change of scenes. Load, LoadOnTop and Unload only queue a
 * request. Change works the queue off in order: it ends scenes, fills new ones from their
 * templates and then tells the listeners.
 */
#include "engine/Scenes.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Template.h"
#include <malloc.h>

namespace {
struct Scene {
    std::string name;
    std::unique_ptr<SceneObject> root;
};
struct Request {
    enum { LOAD, LOAD_ON_TOP, UNLOAD } kind;
    std::string name;
    Callback<> loaded;
};
struct State {
    // The first is the active one.
    std::vector<Scene> scenes;
    std::unique_ptr<SceneObject> kept;
    std::vector<Request> requests;
};
// Never freed, so it can still be used while other static objects are destroyed at exit.
State& STATE = *new State;
} // namespace

Event<const std::string&> Scenes::Loaded;

std::unique_ptr<SceneObject> Scenes::MakeRoot(std::string_view inName)
{
    std::unique_ptr<SceneObject> root(new SceneObject(inName, false));
    // Refresh gives an object without a parent no activity unless it is a root; marked like this,
    // the root passes activity on to what is attached to it.
    root->_isRoot = true;
    root->_isActive = true;
    return root;
}

SceneObject& Scenes::ActiveRoot()
{
    // Objects may be created before any scene is loaded; they go to an unnamed scene, which the
    // next Load ends like the others.
    if (STATE.scenes.empty())
        STATE.scenes.push_back({"", MakeRoot("")});
    return *STATE.scenes.front().root;
}

SceneObject& Scenes::KeptRoot()
{
    if (!STATE.kept)
        STATE.kept = MakeRoot("(kept across scenes)");
    return *STATE.kept;
}

const std::string& Scenes::ActiveName()
{
    ActiveRoot();
    return STATE.scenes.front().name;
}

void Scenes::Load(std::string_view inName, Callback<> inLoaded)
{
    STATE.requests.push_back({Request::LOAD, std::string(inName), std::move(inLoaded)});
}

void Scenes::LoadOnTop(std::string_view inName, Callback<> inLoaded)
{
    STATE.requests.push_back({Request::LOAD_ON_TOP, std::string(inName), std::move(inLoaded)});
}

void Scenes::Unload(std::string_view inName)
{
    STATE.requests.push_back({Request::UNLOAD, std::string(inName), {}});
}

SceneObject* Scenes::RootOf(std::string_view inName)
{
    const auto found = std::ranges::find(STATE.scenes, inName, &Scene::name);
    return found == STATE.scenes.end() ? nullptr : found->root.get();
}

void Scenes::Merge(std::string_view inName, std::string_view inInto)
{
    SceneObject *from = RootOf(inName), *into = RootOf(inInto);
    if (!from || !into || from == into)
        return;
    // Moved without a Refresh: both roots are active, so no object changes its activity and no
    // hooks run. Detach takes the first child out each time, which ends the loop.
    while (from->ChildCount() > 0)
        into->Attach(from->Child(0).Detach());
    End([&](const std::string& inOther) { return inOther == inName; });
}

void Scenes::Change()
{
    // The queue is taken out first. A request made by a hook or callback during the loop goes to
    // the fresh list and waits for the next Change.
    for (const auto& request : std::exchange(STATE.requests, {})) {
        if (request.kind == Request::UNLOAD) {
            End([&](const std::string& inName) { return inName == request.name; });
            continue;
        }
        if (request.kind == Request::LOAD) {
            End([](const std::string&) { return true; });
            Clock::BeginScene();
#ifdef __GLIBC__
            // What the scenes before have left free goes back to the system: a few milliseconds that nobody
            // sees.
            malloc_trim(0);
#endif
        }
        // Listed before it is filled, so that the hooks run by Fill can find its objects. It goes
        // to the end and becomes the active scene only if the list is empty, as after a LOAD.
        STATE.scenes.push_back({request.name, MakeRoot(request.name)});
        Fill(*STATE.scenes.back().root, request.name);
        FrameLoop::Guard([&] { Loaded(request.name); });
        FrameLoop::Guard([&] { request.loaded(); });
    }
}

void Scenes::End(const std::function<bool(const std::string&)>& inIsMeant)
{
    // Backwards, because erasing moves the later scenes down. When B of A B C is erased at 1, C
    // takes its place but was already tested, and A at 0 comes next.
    for (size_t i = STATE.scenes.size(); i-- > 0;) {
        if (!inIsMeant(STATE.scenes[i].name))
            continue;
        // What a dying object makes in its last hooks dies as well.
        SceneObject& root = *STATE.scenes[i].root;
        while (root.ChildCount() > 0)
            root.Child(0).DestroyNow();
        STATE.scenes.erase(STATE.scenes.begin() + i);
    }
}

// The objects are copied one by one into the living scene, each with its hooks, as if they had been made
// there.
void Scenes::Fill(SceneObject& inRoot, const std::string& inName)
{
    const auto scene = Template::Load("Scenes/" + inName);
    if (!scene)
        return;
    auto copy = scene->CopyTree();
    std::vector<Ref<SceneObject>> tops;
    // All objects are attached before the first is refreshed, so the hooks of the first can
    // already find the last. The references then skip an object that an earlier hook has
    // destroyed.
    while (copy->ChildCount() > 0) {
        tops.push_back(copy->Child(0));
        inRoot.Attach(copy->Child(0).Detach());
    }
    for (const auto& top : tops)
        if (top)
            top->Refresh();
}

void Scenes::ForEachTop(const std::function<void(SceneObject&)>& inCall)
{
    const auto visit = [&](const SceneObject& inRoot) {
        // The count is read on each round, so the call may add objects at the top.
        for (size_t i = 0; i < inRoot.ChildCount(); ++i)
            inCall(inRoot.Child(i));
    };
    for (size_t i = 0; i < STATE.scenes.size(); ++i)
        visit(*STATE.scenes[i].root);
    visit(KeptRoot());
}

Ref<SceneObject> Scenes::FindObject(std::string_view inName)
{
    // For "Canvas/Panel" end is 6: "Canvas" is looked for at any depth, and "Panel" is then a path
    // below it. Only the first "Canvas" counts; if it has no "Panel", the result is none.
    const size_t end = std::min(inName.find('/'), inName.size());
    Ref<SceneObject> found;
    ForEachTop([&](SceneObject& inTop) {
        // ForEachTop can't be stopped early, so the remaining objects are passed over once one is
        // found.
        if (!found)
            found = inTop.FindAnywhere(inName.substr(0, end));
    });
    return found && end < inName.size() ? found->Find(inName.substr(end + 1)) : found;
}
