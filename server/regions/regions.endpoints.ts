import { regions } from '../database/regions/regions'
import { defineEndpoints } from '../core/endpoints'

/** The provinces of China with their cities and counties, from which users choose the region of an address. */
export default defineEndpoints({
  getProvincesList: () => regions,
})
