#include <cstdio>

int main() {
    std::puts("usage: atelier bake --art DIR --data DIR --out DIR | atelier sheet NAME --out FILE");
    return 2;
}
