/** The endpoint for the provinces with their cities and districts. */

import { endpoint } from './endpoint'
import type { RegionList } from './records/regions'

export const getProvincesList = endpoint<RegionList>('/vlmr/web/shop/getProvincesList')
