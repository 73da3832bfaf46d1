// The animals' world needs the same stand-ins.
#include "items/not_yet.cpp"
