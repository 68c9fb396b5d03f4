import { regions } from './regions'
import { family } from '../core/family'

export default family({
  '/vlmr/web/shop/getProvincesList': () => regions,
})
