/**
 * The endpoint for the provinces of China with their cities and counties, from which users choose the region of an
 * address.
 */

import { regions } from '../database/regions/regions'
import { defineEndpoints } from '../core/endpoints'

export default defineEndpoints({
  getProvincesList: () => regions,
})
