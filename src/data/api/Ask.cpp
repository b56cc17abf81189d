#include "data/api/Ask.h"

#include "data/api/APICallBack.h"
#include "data/api/CallOrder.h"
#include "data/api/DataUtil.h"
#include "data/api/IApiFailures.h"
#include "data/api/PlayerLists.h"
#include "engine/scene/World.h"

namespace N7::Entities::detail {
namespace {

using Utils::APICallBack;
using Utils::ScreenServices;

IApiFailures* ScreenOf(const engine::Component* host) {
    if (!host)
        return nullptr;
    if (auto* above = host->node->GetInParents<IApiFailures>())
        return above;
    if (const engine::Scene* scene = host->node->GetScene())
        for (const engine::Node* root : scene->Roots())
            if (auto* screen = root->Get<IApiFailures>())
                return screen;
    return nullptr;
}

// Shared by the callbacks of the calls. However they go, answered, thrown out of or dropped with a lost
// session, they leave no routine waiting.
class Errand : public std::enable_shared_from_this<Errand> {
public:
    Errand(const std::shared_ptr<Question>& question, engine::Resumer resume)
        : asked(question), resume(std::move(resume)) {}
    ~Errand() { resume.Abandon(); }

    void Send(const Question& question, const void* earlierReply) {
        const Question::Step& step = question.steps[sent++];
        const EntityRequest request = step.request(earlierReply);
        if (sent == 1 && IsChange(question))
            change = request.ApiFullURL(PathOf(*step.entity)) + ' ' + request.RequestJson();
        changes = !question.quiet && step.verb != APIType::GET && sent == question.steps.size();
        const auto self = shared_from_this();
        APIClient::Timeout timeout;
        if (step.verb == APIType::GET || !IsPrivate(question))
            timeout = [self](const APIClient::Retry& retry) { self->OnTimeout(retry); };
        detail::Send(
            *step.entity, step.verb, request,
            [self](const std::shared_ptr<void>& reply, const std::string&) { self->OnReply(reply); },
            [self](const APIClient::ErrorInfo& error) { self->OnError(error); }, std::move(timeout));
    }

private:
    static bool IsChange(const Question& question) { return question.steps.back().verb != APIType::GET; }

    // Null when the routine has ended, or the title has ended what it was for.
    std::shared_ptr<Question> Awaited() const {
        return resume.Waiting() && !CallOrder::IsForgotten(begun) ? asked.lock() : nullptr;
    }

    // Nobody is told how it goes, unless he waits for it.
    bool IsPrivate(const Question& question) const {
        return question.quiet && (question.goesOn || (!resume.Host() && !Busy::IsHeld()));
    }

    void OnReply(const std::shared_ptr<void>& reply) {
        const auto question = Awaited();
        if (!question)
            return NobodyTakes();
        if (sent < question->steps.size())
            return Send(*question, reply.get());
        question->reply = reply;
        question->busy.reset();
        resume();
        if (IsChange(*question))
            ReadTwiceCounted(CallOrder::TakeAnsweredChange(change, begun));
    }

    // What was read since then may have been without the price and with the goods already, and the screen has
    // now taken off and added them once more.
    static void ReadTwiceCounted(int64_t since) {
        if (CallOrder::WasReadSince(since, "/my/header"))
            ScreenServices::Current().reloadHeader();
        Data::RenewReadSince(since);
    }

    void OnError(const APIClient::ErrorInfo& error) {
        const auto question = Awaited();
        if (!question)
            return;
        question->busy.reset();
        if (IsChange(*question) && sent == question->steps.size())
            CallOrder::TakeFailedChange(change, begun);
        if (HasCounted(question->steps[sent - 1], error))
            Utils::DataUtil::UpdatePossessions();
        if (sent > 1)
            ReadAgain(*question);
        if (question->goesOn) {
            question->error = error;
            return resume();
        }
        if (!IsPrivate(*question))
            Tell(*question, error);
        // Each of these may end the routine, and with it what the next one would touch.
        if (question->afterError && resume.Waiting())
            question->afterError();
        resume.Abandon();
    }

    void OnTimeout(const APIClient::Retry& retry) {
        const auto question = Awaited();
        if (!question)
            return;
        if (IsPrivate(*question))  // by now: somebody may have begun to wait since it was sent
            return OnError({});
        if (IApiFailures* screen = ScreenOf(resume.Host()))
            return screen->ApiTimeoutCallback(retry);
        APICallBack::Timeout(retry);
        ScreenServices::Current().GiveTutorialItsInput();
    }

    // The page that asked has closed meanwhile, and what the reply tells would be missing in the cache. Who
    // came by the title may have read everything before the change counted.
    void NobodyTakes() const {
        if (!changes || ScreenServices::Current().IsTutee())
            return;
        if (CallOrder::IsForgotten(begun))
            Utils::DataUtil::MarkStale();
        else
            Utils::DataUtil::UpdatePossessions();
    }

    // The server has done it, and its reply can't be read. A tutee's possessions are not the server's.
    static bool HasCounted(const Question::Step& step, const APIClient::ErrorInfo& error) {
        return step.verb != APIType::GET && error.responseCode == 200 && !ScreenServices::Current().IsTutee();
    }

    static void ReadAgain(const Question& question) {
        ScreenServices::Current().reloadHeader();
        if (question.ifUnsure)
            question.ifUnsure();
    }

    void Tell(const Question& question, const APIClient::ErrorInfo& error) const {
        ScreenServices::Current().liftCovers();
        ScreenServices::Current().GiveTutorialItsInput();
        if (question.onError && resume.Waiting())
            question.onError(error);
        else if (IApiFailures* screen = ScreenOf(resume.Host()))
            screen->ApiErrorCallback(error);
        else
            APICallBack::Error(error);
    }

    std::weak_ptr<Question> asked;
    engine::Resumer resume;
    size_t sent = 0;
    bool changes = false;  // the step that was sent last
    std::string change;    // address and body of the first step: a second try opens another transaction
    const int64_t begun = CallOrder::Next();
};

}  // namespace

void Begin(const std::shared_ptr<Question>& question, engine::Resumer resume) {
    if (!question->quiet)
        question->busy.emplace();
    std::make_shared<Errand>(question, std::move(resume))->Send(*question, nullptr);
}

}  // namespace N7::Entities::detail
