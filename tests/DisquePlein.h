#pragma once

#include <csignal>
#include <sys/resource.h>

// While it lives, no file of this process grows beyond so many bytes: writing fails as on a full disk.
class DisquePlein
{
public:
    explicit DisquePlein(rlim_t octets = 0)
    {
        std::signal(SIGXFSZ, SIG_IGN);
        ::getrlimit(RLIMIT_FSIZE, &avant);
        const rlimit limite{octets, avant.rlim_max};
        ::setrlimit(RLIMIT_FSIZE, &limite);
    }
    ~DisquePlein() { ::setrlimit(RLIMIT_FSIZE, &avant); }
    DisquePlein(const DisquePlein&) = delete;
    DisquePlein& operator=(const DisquePlein&) = delete;

private:
    rlimit avant{};
};
