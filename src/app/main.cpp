/*
 * Passes the arguments, without the program's name, to Run and returns its result.
 */
#include "app/Game.h"

int main(int count, char** arguments)
{
    return Velmora::Run({arguments + 1, arguments + count});
}
