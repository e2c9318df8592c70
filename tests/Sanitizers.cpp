// Libraries stay until the end: what a graphics driver has kept would count as lost once it is gone.
extern "C" int dlclose(void*)
{
    return 0;
}
