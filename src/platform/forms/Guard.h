#pragma once

#include <QApplication>

#include <functional>
#include <tuple>

/// Runs a handler; an error that it lets out is shown in one message box, the pointer is restored, and the
/// program goes on. Our own event functions (keyPressEvent, dropEvent, ...) that can fail use it too.
void guarded(const std::function<void()>& handler);

/// The program's application object, and the net below all guards: an error that any event lets out, painting
/// and leaving a box included, is shown when that event is over, and the program goes on. Keys and clicks
/// come by the rules of Keys.h.
class Application : public QApplication {
public:
    using QApplication::QApplication;
    bool notify(QObject* receiver, QEvent* event) override;
};

namespace guard_detail {
/// A window that is unloaded lives on until its last handler has returned; no further one runs for it or what
/// it holds.
void silence(const QObject* window, bool silent);
bool silenced(const QObject* object);

// Calls with as many of the signal's arguments as the handler takes, as QObject::connect does.
template<class Handler, class Context, class Arguments, std::size_t... Index>
void call(Handler& handler, Context* context, const Arguments& arguments, std::index_sequence<Index...>) {
    if constexpr (std::is_invocable_v<Handler&, std::tuple_element_t<Index, Arguments>...>)
        std::invoke(handler, std::get<Index>(arguments)...);
    else if constexpr (std::is_invocable_v<Handler&, Context*, std::tuple_element_t<Index, Arguments>...>)
        std::invoke(handler, context, std::get<Index>(arguments)...);
    else
        call(handler, context, arguments, std::make_index_sequence<sizeof...(Index) - 1>());
}
} // namespace guard_detail

/// The one way to answer a signal: as QObject::connect, but guarded.
///
///     on(button, &PictureButton::clicked, this, [this] { speichern(); });
///     on(tree, &Tree::chosen, this, &Kunden_alle::Knoten_oeffnen);
template<class Sender, class Signal, class Context, class Handler>
QMetaObject::Connection on(const Sender* sender, Signal signal, Context* context, Handler handler) {
    return QObject::connect(sender, signal, context, [context, handler](const auto&... arguments) mutable {
        if (guard_detail::silenced(context))
            return;
        guarded([&] {
            guard_detail::call(handler, context, std::tie(arguments...),
                               std::make_index_sequence<sizeof...(arguments)>());
        });
    });
}
