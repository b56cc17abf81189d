#pragma once

// Screens, dialogs and pages come before what they show: calls, or the next frames, fill them. The player
// sees them once they are filled and have their pictures, unless that takes long. What may follow his finger
// is seen at once. What a tap or a call brings is noticed by itself; for all else one lives until it is
// there:
//
//     const FillingPage filling;
class FillingPage {
public:
    FillingPage();
    ~FillingPage();
    FillingPage(const FillingPage&) = delete;
};
