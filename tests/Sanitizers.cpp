// Libraries stay until the end: once a graphics driver was let go of, the little that it kept would count as lost.
extern "C" int dlclose(void*)
{
    return 0;
}
