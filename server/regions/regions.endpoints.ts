import { regions } from '../database/regions/regions'
import { defineEndpoints } from '../core/endpoints'

export default defineEndpoints({
  getProvincesList: () => regions,
})
