#pragma once

#include "pelk/render/Texture.h"

#include <memory>
#include <string>

namespace quarlo {

/// Fills the texture with the picture at a web address: from the cache folder, or else over the network
/// without keeping the frame waiting. Only a complete answer that is a picture is kept; after anything else
/// the texture has failed.
void loadWebPicture(const std::string& url, const std::shared_ptr<pelk::Texture>& texture);

}  // namespace quarlo
