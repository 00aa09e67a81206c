#include "models/static/static.h"

QELM_GLOBAL_OBJECT(QELMKelvraStaticData)
