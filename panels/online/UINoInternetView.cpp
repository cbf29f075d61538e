// A notice that there is no internet connection. Panels that need a connection show and hide it.
#include "panels/UIView.h"

COMPONENT_AS(UINoInternetView, UIView)
