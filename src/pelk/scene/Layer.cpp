#include "pelk/scene/Layer.h"

#include "pelk/scene/Camera2D.h"
#include "pelk/scene/Painter.h"

#include <algorithm>
#include <iterator>

namespace pelk {

/// Those who leave are dropped when the layer is next drawn, for which a covered one waits long.
static bool isHalfEmpty(const std::vector<Prop*>& props) {
    const auto left = static_cast<std::size_t>(std::ranges::count(props, nullptr));
    return left * 2 > props.size();
}

Layer::Layer(std::shared_ptr<const Viewport> viewport, std::string layerName)
    : name(std::move(layerName)), _viewport(std::move(viewport)) {}

Layer::~Layer() { clear(); }

void Layer::insert(Prop& prop) {
    if (prop._layer == this) return;
    if (prop._layer) prop._layer->remove(prop);
    if (_props.size() == _props.capacity() && isHalfEmpty(_props)) arrange();
    prop._layer = this;
    prop._place = _props.size();
    _props.push_back(&prop);
    reorder(prop);
}

void Layer::remove(Prop& prop) {
    if (prop._layer != this) return;
    prop._layer = nullptr;
    _props[prop._place] = nullptr;
    _arranged = false;
}

void Layer::clear() {
    for (Prop* prop : _props) {
        if (prop) prop->_layer = nullptr;
    }
    _props.clear();
}

void Layer::reorder(Prop& prop) {
    prop._order = ++_lastOrder;
    prop._moved = true;
    _arranged = false;
}

// Most props keep their place from frame to frame, so only those that moved are sorted, then merged in.
void Layer::arrange() const {
    if (_arranged) return;
    _arranged = true;

    _moved.clear();
    std::copy_if(_props.begin(), _props.end(), std::back_inserter(_moved),
                 [](const Prop* prop) { return prop && prop->_moved; });
    std::erase_if(_props, [](const Prop* prop) { return !prop || prop->_moved; });

    const auto isLower = [](const Prop* a, const Prop* b) {
        return a->_priority != b->_priority ? a->_priority < b->_priority : a->_order < b->_order;
    };
    std::sort(_moved.begin(), _moved.end(), isLower);
    _merged.clear();
    std::merge(_props.begin(), _props.end(), _moved.begin(), _moved.end(), std::back_inserter(_merged),
               isLower);
    _props.swap(_merged);

    for (std::size_t place = 0; place < _props.size(); ++place) {
        _props[place]->_place = place;
        _props[place]->_moved = false;
    }
}

const std::vector<Prop*>& Layer::getProps() const {
    arrange();
    return _props;
}

Transform Layer::getView() const {
    Transform view;
    if (_viewport) {
        view.a = _viewport->pixels.width / _viewport->units.width;
        view.d = _viewport->pixels.height / _viewport->units.height;
    }
    if (_camera) view = view * _camera->getWorldTransform().inverse();
    return view;
}

Vec2 Layer::wndToWorld(Vec2 window) const {
    const Size pixels = _viewport ? _viewport->pixels : Size{};
    const Vec2 point{window.x - pixels.width / 2, pixels.height / 2 - window.y};
    return (getView() * getWorldTransform()).inverse()(point);
}

Vec2 Layer::worldToWnd(Vec2 world) const {
    const Size pixels = _viewport ? _viewport->pixels : Size{};
    const Vec2 point = getView()(modelToWorld(world));
    return {pixels.width / 2 + point.x, pixels.height / 2 - point.y};
}

std::vector<Prop*> Layer::propsAt(Vec2 world) const {
    std::vector<Prop*> found;
    std::copy_if(getProps().rbegin(), getProps().rend(), std::back_inserter(found),
                 [world](const Prop* prop) { return prop->isShown() && prop->inside(world); });
    return found;
}

void Layer::draw(Painter& painter) const { painter.drawWorld(getProps()); }

}  // namespace pelk
