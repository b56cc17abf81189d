#pragma once

#include "app/touch/LongPressTrigger.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "ui/lists/ThumbnailListView.h"

namespace N7::View::Thumb {

// Fills a grid with thumbnails, and tells which one was tapped or held. Derive one for each kind of record.
template <class T>
class BaseThumbnailListController : public engine::Component {
public:
    using Thumb = BaseThumb<T>;
    using Thumbs = ThumbnailListView::Thumbs<T>;
    using Models = engine::Shared<std::vector<T>>;
    struct TapObject {
        T data;
        engine::Ref<Thumb> thumb;
    };

    engine::Ref<ThumbnailListView> view;
    bool keepFirstIntact = false;  // the first record stays first when the order turns
    bool useTapEvent = true;
    MEMBERS(BaseThumbnailListController, Component, view, keepFirstIntact, useTapEvent)

    ThumbnailListView& View() const { return *view; }
    engine::Stream<TapObject> AsTapThumbnailObservable() const { return onTapObserver; }
    engine::Stream<TapObject> AsLongHoldObserver() const { return onLongHoldObserver; }
    engine::Stream<Thumbs> AsNewThumbnailObserver() const { return onNewThumbnail; }

    virtual void OnTap(const T& model, Thumb& thumb) {
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
        TellTap(model, thumb);
    }
    virtual void OnLongHold(const T& model, Thumb& thumb) { onLongHoldObserver.Send({model, &thumb}); }

    // The order button turns the list itself around: it belongs to this grid from now on.
    virtual Thumbs SetThumbnail(const Models& models, Thumb& original) {
        const Thumbs thumbs = view->SetThumbnail(models, original);
        if (useTapEvent)
            for (const auto& thumb : thumbs)
                SetLongPointerDown(*thumb, models);
        sub.End();
        sub = view->AsChangeOrderObservable().Subscribe(
            this, [this, models, original = engine::Ref<Thumb>(&original)] {
                if (models->empty())
                    return;
                std::reverse(models->begin() + (keepFirstIntact ? 1 : 0), models->end());
                SetThumbnail(models, *original);
            });
        thumbList = thumbs;
        onNewThumbnail.Send(thumbs);
        return thumbs;
    }
    virtual void SetLongPointerDown(Thumb& item, const Models& model) {
        OnLongPointerDownAsObservable(item.node).Subscribe(
            &item, engine::WhenAlive(this, [this, &item, model](bool isHeld) {
                const auto index = static_cast<size_t>(item.DataIndex());
                if (index < model->size())
                    isHeld ? OnLongHold((*model)[index], item) : OnTap((*model)[index], item);
            }));
    }
    // Those of the last fill that still exist.
    void GetThumblist(const std::function<void(const Thumbs&)>& callback) {
        std::erase_if(thumbList, [](const auto& thumb) { return !thumb; });
        callback(thumbList);
    }

    void OnDestroy() override {
        onTapObserver.Complete();
        onLongHoldObserver.Complete();
        onNewThumbnail.Complete();
    }

protected:
    void TellTap(const T& model, Thumb& thumb) { onTapObserver.Send({model, &thumb}); }

    Models data;  // all of them, for the derived class to sort and filter

private:
    engine::Subject<TapObject> onTapObserver, onLongHoldObserver;
    engine::Subject<Thumbs> onNewThumbnail;
    Thumbs thumbList;
    engine::Subscription sub;
};

}  // namespace N7::View::Thumb
