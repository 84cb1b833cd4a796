/*
 * Builds a shader that cuts a picture from texture unit 0 to the shape of a mask in unit 1.
 */
#include "quarlo/shaders/UIMaskShader.h"

#include "quarlo/shaders/pictureShader.h"

namespace quarlo {
namespace {

// Both textures are read at the same coordinates, so the mask stretches over the whole picture.
const char* const maskedPicture = R"(
uniform sampler2D image;
uniform sampler2D mask;
void main() {
    float alpha = texture2D(mask, uvVarying).a * colorVarying.a;
    gl_FragColor = vec4(texture2D(image, uvVarying).rgb * alpha, alpha);
})";

}  // namespace

UIMaskShader::UIMaskShader()
    : _shader(pictureShader(maskedPicture, {{"image", pelk::ShaderProgram::Sampler{0}},
                                            {"mask", pelk::ShaderProgram::Sampler{1}}})) {}

}  // namespace quarlo
