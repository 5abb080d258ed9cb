/*
 * Makes a framebuffer with one colour and one combined depth and stencil buffer of the same size,
 * leaves it bound, and frees the three with the object.
 */
#include "engine/draw/Offscreen.h"

#include <GLES3/gl3.h>

namespace engine {

Offscreen::Offscreen(int width, int height) {
    glGenFramebuffers(1, &target);
    glGenRenderbuffers(2, buffers);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    constexpr GLenum formats[] = {GL_RGBA8, GL_DEPTH24_STENCIL8},
                     places[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_STENCIL_ATTACHMENT};
    for (int i = 0; i < 2; ++i) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffers[i]);
        glRenderbufferStorage(GL_RENDERBUFFER, formats[i], width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, places[i], GL_RENDERBUFFER, buffers[i]);
    }
}

Offscreen::~Offscreen() {
    // Binds the default framebuffer, so that the target is out of use when it is deleted.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteRenderbuffers(2, buffers);
    glDeleteFramebuffers(1, &target);
}

}  // namespace engine
