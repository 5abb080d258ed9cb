#include <cstdio>

int main() {
    std::puts("usage: play [--headless] [--size WIDTHxHEIGHT] [--content FOLDER] [--data FOLDER]");
    return 0;
}
