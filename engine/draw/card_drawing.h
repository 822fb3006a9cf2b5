#pragma once
#include "engine/draw/drawing.h"

namespace engine {

// Lets a graphics card draw, in as few calls as possible.
class CardDrawing : public Drawing {
public:
    // None, if no graphics card can draw in this window.
    static std::unique_ptr<Drawing> In(std::shared_ptr<SDL_Window>);

    SDL_Point Size() override;
    void Clear(Color) override;
    void Add(const SizedPicture*, std::span<const SDL_Vertex> shape) override;
    void BeginLayer() override;
    void EndLayer(Uint8 alpha) override;
    void Finish() override;
    void Show() override;
    bool CopyTo(Image32&) override;
    std::shared_ptr<SDL_Renderer> Card() const override { return card; }

private:
    CardDrawing(std::shared_ptr<SDL_Window> window, SDL_Renderer* card)
        : window(std::move(window)), card(card, SDL_DestroyRenderer) {}

    void Put(std::span<const SDL_Vertex> shape);

    // What follows one another with the same picture is drawn in one go.
    struct Run {
        const SizedPicture* picture;
        std::size_t firstVertex, firstIndex;
    };
    struct Layer {
        std::size_t firstRun, endRun;
        Uint8 alpha;
    };
    void BeginRun(const SizedPicture* picture) { runs.push_back({picture, vertices.size(), indices.size()}); }
    void DrawRuns(std::size_t first, std::size_t end, Vec2 origin = {});
    void DrawLayer(const Layer&);

    const std::shared_ptr<SDL_Window> window;
    const std::shared_ptr<SDL_Renderer> card;
    std::vector<Run> runs;
    std::vector<Layer> layers; // drawn aside at first, and then as one picture
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices; // within the run
};

}
