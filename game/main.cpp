#include "kit/play/program.h"

int main(int count, char** words) { return Program::Run(count, words); }
