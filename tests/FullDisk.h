#pragma once

#include <sys/resource.h>

#include <csignal>

// Nothing can be written to any file while it lives.
struct FullDisk {
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit none{0, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before);
        signal(SIGXFSZ, handler);
    }
    FullDisk(const FullDisk&) = delete;

    rlimit before{};
    const sighandler_t handler = signal(SIGXFSZ, SIG_IGN);
};
