#pragma once

#include "gk/LHB.h"
#include "gk/ODF.h"
#include "network/ICrypt.h"

namespace pemmit::Data::Crypt {

// The game's crypter. Its key counts for the container form only: streams have a fixed one (LHBParam).
class GK : public ICrypt {
public:
    explicit GK(std::string_view key, gk::ByteView iv = {});

    std::shared_ptr<ICrypt> Clone() const override { return std::make_shared<GK>(*this); }
    void SetKey(std::string_view key, gk::ByteView iv = {}) override;
    void SetKey(gk::ByteView key, gk::ByteView iv = {}) override;
    gk::Bytes Encode(gk::ByteView target) override;
    gk::Bytes Decode(gk::ByteView target) override;
    gk::Bytes ToLHB(gk::ByteView target) override;
    gk::Bytes FromLFB(gk::ByteView target) override;

private:
    gk::ODF odf;
    gk::LHB lhb;
};

}  // namespace pemmit::Data::Crypt
