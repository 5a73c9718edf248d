// Start-up baseline: the minimum needed to show an image in a window. Usage: BareWindow PICTURE
#include <SDL.h>
#include <SDL_image.h>

int main(int count, char** arguments) {
  if (count != 2 || SDL_Init(SDL_INIT_VIDEO) != 0) return 1;
  SDL_Window* window = SDL_CreateWindow("", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 540, 960, 0);
  SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC);
  SDL_Texture* picture = IMG_LoadTexture(renderer, arguments[1]);
  const bool isDrawn = picture != nullptr && SDL_RenderCopy(renderer, picture, nullptr, nullptr) == 0;
  SDL_RenderPresent(renderer);
  SDL_DestroyTexture(picture);
  SDL_DestroyRenderer(renderer);
  SDL_DestroyWindow(window);
  SDL_Quit();
  return isDrawn ? 0 : 1;
}
