/*
 * Keeps two ciphers side by side: odf, keyed by the caller, does the container form, and lhb,
 * keyed from LHBParam, the streams. The SetKey that takes text ends in the one that takes bytes.
 */
#include "network/GK.h"

#include "network/LHBParam.h"

namespace pemmit::Data::Crypt {
namespace {

constexpr size_t LongestText = 64 << 20;  // a reply of a few megabytes could unpack to a gigabyte

gk::Vantorik Context(gk::ByteView key, gk::ByteView iv) {
    gk::Vantorik context(key, gk::KEY_REQUEST::VANTORIK);
    // Without an IV none is set; one given with an earlier key is not carried over.
    if (!iv.empty())
        context.SetIV(iv);
    return context;
}

}  // namespace

std::shared_ptr<ICrypt> CryptFactory::Create(std::string_view key, gk::ByteView iv) {
    return std::make_shared<GK>(key, iv);
}

GK::GK(std::string_view key, gk::ByteView iv) : odf(Context(gk::AsBytes(key), iv)), lhb(LHBParam::VORLA()) {}

void GK::SetKey(std::string_view key, gk::ByteView iv) {
    SetKey(gk::AsBytes(key), iv);
}

void GK::SetKey(gk::ByteView key, gk::ByteView iv) {
    // The context is built before odf is touched, so a key it throws on leaves the old one in
    // place.
    odf.SetKey(Context(key, iv));
}

gk::Bytes GK::Encode(gk::ByteView target) {
    return odf.Encode(target, gk::ENCODE::VANTORIK);
}

gk::Bytes GK::Decode(gk::ByteView target) {
    return odf.Decode(target, LongestText);
}

gk::Bytes GK::ToLHB(gk::ByteView target) {
    return lhb.Encode(target, gk::ENCODE::BRENHAL_CBC);
}

gk::Bytes GK::FromLFB(gk::ByteView target) {
    return lhb.Decode(target, false);
}

}  // namespace pemmit::Data::Crypt
