#include <cstdio>
int main() { std::puts("vandrel"); }
