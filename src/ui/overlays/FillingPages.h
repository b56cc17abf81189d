#pragma once

// Screens, dialogs and pages come before what they show: calls, or the next frames, fill them. The player
// sees them once they are filled and have their pictures, unless that takes long. What may follow his finger
// is seen at once.
struct FillingPages {
    // All that a tap or a call brings is noticed by itself. For a page that fills itself later than that.
    static void Begin();
};
