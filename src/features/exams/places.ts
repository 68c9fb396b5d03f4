/*
 * Holds the addresses of the exam pages, and turns an exam's id into the address of its detail
 * page or into a product for `purchase`.
 */
import { parseRoute, routeText } from '@/navigation'
import type { Product } from '@/services/purchase'

const SITTING = '/pages/profile/exam'
const REGISTERING = '/pages/profile/examRegistration'

/**
 * Unlike the others, `certificate` already contains a query, so appending another `?` would break
 * it.
 */
export const EXAM_PAGE = {
  practice: `${SITTING}/questionBank`,
  paper: `${SITTING}/examination`,
  result: `${SITTING}/result`,
  review: `${SITTING}/checkErrors`,
  detail: `${REGISTERING}/practicalClass/index`,
  form: `${REGISTERING}/practicalClass/addRegInfo`,
  order: `${REGISTERING}/practicalClass/orderInfo`,
  guide: `${REGISTERING}/examGuide/index`,
  vouchers: `${REGISTERING}/voucher/index`,
  certificate: '/pages/practicalUser/wallOfFameDetail/WallOfFameDetail?isReceive=true&chooseId=3',
}

export const examAddress = (id: number | string) => routeText(parseRoute(EXAM_PAGE.detail, { id }))

/**
 * Every exam gets the same `name`, so only `id` tells two of these products apart.
 */
export const examProduct = (id: number | string): Product => ({ kind: 'exam', id, name: '考试报名' })
