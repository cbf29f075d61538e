// Says that there is no connection. Whoever needs one switches it on and off.
#include "panels/UIView.h"

COMPONENT_AS(UINoInternetView, UIView)
