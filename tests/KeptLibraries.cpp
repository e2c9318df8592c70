// The graphics driver is unloaded with each window, and what it still holds then looks like a leak of ours: so
// under the sanitisers libraries stay.
#ifdef __SANITIZE_ADDRESS__
extern "C" int dlclose(void*)
{
    return 0;
}
#endif
