import { regions } from './regions'
import { family } from '../core/family'

export default family({
  getProvincesList: () => regions,
})
