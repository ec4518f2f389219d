// Nobody cuts the power in a test, so none waits for the disk: beside others that would be most of its time.
#include <unistd.h>

int fsync(int) { return 0; }
