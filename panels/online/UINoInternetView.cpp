// A notice that there is no internet connection. It is shown and hidden by panels that need a connection.
#include "panels/UIView.h"

COMPONENT_AS(UINoInternetView, UIView);
