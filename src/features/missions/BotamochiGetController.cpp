/*
 * Puts the two characters' pictures into the cutscene at its start and speaks its line on demand.
 */
#include "features/missions/BotamochiGetController.h"

#include "assets/SoundUtil.h"

COMPONENT(BotamochiGetController)

void BotamochiGetController::OnStart() {
    // In this mode bgp isn't read and both pictures stay as they are.
    if (debugFlag)
        return;
    cookCharaImage->sprite = GetSdCharaImage(bgp.SDcharacter1ID);
    customerCharaImage->sprite = GetSdCharaImage(bgp.SDcharacter2ID);
}

void BotamochiGetController::Voice1On() {
    if (!bgp.VoiceID.empty())
        N7::Sound::SoundUtil::Speak(bgp.VoiceID);
}
