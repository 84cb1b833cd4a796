#include "quarlo/startup/Framework.h"

#include <cassert>

namespace quarlo {
namespace {

Framework* current = nullptr;

Framework& framework() {
    assert(current && "services need a Framework");
    return *current;
}

}  // namespace

Framework::Registration::Registration(Framework* framework) {
    assert(!current && "one Framework at a time");
    current = framework;
}

Framework::Registration::~Registration() { current = nullptr; }

Framework::Framework(Host options) : host(std::move(options)) {}

Framework::~Framework() = default;

Host& host() { return framework().host; }
Random& randomSource() { return framework().random; }
Config& config() { return framework().config; }
Logging& logging() { return framework().logging; }
Localization& localization() { return framework().localization; }
Events& events() { return framework().events; }
AnimationService& animationService() { return framework().animationService; }
Steps& steps() { return framework().steps; }
DeckService& deckService() { return framework().deckService; }
SkeletonFiles& skeletonFiles() { return framework().skeletonFiles; }
ParticleFiles& particleFiles() { return framework().particleFiles; }
AudioService& audioService() { return framework().audioService; }
FontFactory& fontFactory() { return framework().fontFactory; }
RenderService& renderService() { return framework().renderService; }
Unpacker& unpacker() { return framework().unpacker; }
TouchInputService& touchInputService() { return framework().touchInputService; }
Cache& cache() { return framework().cache; }
ElementRegistry& elementRegistry() { return framework().elementRegistry; }
GrayscaleShader& grayscaleShader() { return framework().grayscaleShader; }
HSVShader& hsvShader() { return framework().hsvShader; }
LightnessShader& lightnessShader() { return framework().lightnessShader; }
SaturationShader& saturationShader() { return framework().saturationShader; }
UIGrayscaleShader& uiGrayscaleShader() { return framework().uiGrayscaleShader; }
UIMaskShader& uiMaskShader() { return framework().uiMaskShader; }
CameraController& cameraController() { return framework().cameraController; }
System& system() { return framework().system; }
Analytics& analytics() { return framework().analytics; }
ProTimer& proTimer() { return framework().proTimer; }
BundlePaths& bundlePaths() { return framework().bundlePaths; }
FileHandler& fileHandler() { return framework().fileHandler; }
LocalConfig& localConfig() { return framework().localConfig; }
YieldHelper& yieldHelper() { return framework().yieldHelper; }
BackgroundDownloader& backgroundDownloader() { return framework().backgroundDownloader; }

}  // namespace quarlo
