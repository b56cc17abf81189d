/*
 * Builds the stream key from the current deployment's binaryKey and streamIV, afresh on each call.
 */
#include "network/LHBParam.h"

#include "app/Deployment.h"

gk::Vantorik LHBParam::VORLA() {
    gk::Vantorik key(Deployment::Current().binaryKey);
    key.SetIV(gk::AsBytes(Deployment::Current().streamIV));
    return key;
}
