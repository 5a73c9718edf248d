#pragma once

#include <string>

#include "engine/base/Namespaces.h"
#include "engine/base/Ref.h"

namespace Halvik {

// An account form, as the controller and the flows see it.
class IYurtFormView {
 public:
  // An empty tag clears the message.
  virtual void ShowInfoMessage(const std::string& messageTag) = 0;
  // Despite the name, `state` is true while the data is invalid: state 1 of the switch is the greyed button.
  virtual void SubmitEnabled(bool state) = 0;
  virtual void Close() = 0;
  virtual bool IsOpen() const = 0;

  virtual Life Lifetime() const = 0;

 protected:
  ~IYurtFormView() = default;
};

// A weak reference for replies, which may arrive after the form was destroyed. Calls are then ignored.
class WeakYurtFormView {
 public:
  WeakYurtFormView() = default;
  WeakYurtFormView(IYurtFormView& view) : _life(view.Lifetime()), _view(&view) {}

  void ShowInfoMessage(const std::string& messageTag) const {
    if (!_life.IsOver()) _view->ShowInfoMessage(messageTag);
  }
  void Close() const {
    if (!_life.IsOver()) _view->Close();
  }
  bool IsOpen() const { return !_life.IsOver() && _view->IsOpen(); }

 private:
  Life _life;
  IYurtFormView* _view = nullptr;
};

}  // namespace Halvik
