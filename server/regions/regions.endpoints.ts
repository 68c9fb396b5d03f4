import { regions } from '../world/regions/regions'
import { family } from '../core/family'

export default family({
  getProvincesList: () => regions,
})
