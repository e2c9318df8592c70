#pragma once
#include "engine/Component.h"
#include "foundation/native/MorvanePlugin.h"

/// Hears the answers of the native plugin, and passes each to those who asked. The plugin addresses it by the
/// name of its object and by those of its two methods.
class MorvaneResponseHandler : public Component {
public:
    /// The reply's status and "result"; -1 and nothing when it has none.
    using CompleteDelegate = Callback<int, const Json&>;
    using ErrorDelegate = Callback<int, const std::string&>;

    static MorvaneResponseHandler& Instance();

    /// The next reply to the action serves all who wait for one; those added without `inOnce` hear every
    /// later one as well.
    void AddHandler(MrvNativeAction inAction, CompleteDelegate inOnComplete, ErrorDelegate inOnError,
                    bool inOnce = true);

    void OnMorvaneResponseComplete(const std::string& inRAW);
    void OnMorvaneResponseError(const std::string& inError);
    void Methods(MethodList& m) override
    {
        m("OnMorvaneResponseComplete", &MorvaneResponseHandler::OnMorvaneResponseComplete)(
            "OnMorvaneResponseError", &MorvaneResponseHandler::OnMorvaneResponseError);
    }

    /// Of the last reply that somebody waited for.
    static inline int lastestStatus = 0;
    static inline std::string lastestError;

private:
    struct ActionHandler {
        CompleteDelegate complete;
        ErrorDelegate error;
        bool once;
    };
    struct Reply {
        std::vector<ActionHandler> served;
        int status = 0;
        Json content;
    };
    Reply Take(const std::string& inText, const char* inContent, const char* inStatus);

    std::unordered_map<std::string, std::vector<ActionHandler>> handlers;
};
