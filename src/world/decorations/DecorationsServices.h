/*
 * Answers whether a text is a kind of decoration and makes the view for one. Both classes draw on
 * the grid elements, which Inject must fill in before Knows or CreateView is called.
 */
#pragma once

#include "kernel/elements/ViewFactory.h"
#include "world/decorations/DecorationsPorts.h"

namespace Velmora::Grid {
class LoadGridElementsUseCases;
}

namespace Velmora::Decorations {

class DecorationsRepository : public IDecorationsRepository {
public:
    void Inject(Container& container);
    bool Knows(const std::string& decorationId) override;

private:
    Grid::LoadGridElementsUseCases* _gridElements = nullptr;
};

class DecorationViewService : public IDecorationViewService {
public:
    void Inject(Container& container);
    IDecorationView& CreateView(const std::string& elementId) override;

private:
    Grid::LoadGridElementsUseCases* _gridElements = nullptr;
    ViewFactory _views{"DecorationsRoot"};
};

} // namespace Velmora::Decorations
