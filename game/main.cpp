#include "kit/kit.h"

int main()
{
    return 0;
}
