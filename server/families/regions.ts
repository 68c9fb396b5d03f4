/*
 * Answers one path with the imported region list, unchanged.
 */
import { regions } from '../data/regions'
import { family } from '../family'

export default family({
  '/vlmr/web/shop/getProvincesList': () => regions,
})
