import { parseRoute, formatRoute } from '@/navigation'

const QUESTIONS = '/pages/profile/exam'
const REGISTRATION = '/pages/profile/examRegistration'

export const EXAM_PAGE = {
  practice: `${QUESTIONS}/questionBank`,
  paper: `${QUESTIONS}/examination`,
  result: `${QUESTIONS}/result`,
  review: `${QUESTIONS}/checkErrors`,
  detail: `${REGISTRATION}/practicalClass/index`,
  form: `${REGISTRATION}/practicalClass/addRegInfo`,
  order: `${REGISTRATION}/practicalClass/orderInfo`,
  guide: `${REGISTRATION}/examGuide/index`,
  vouchers: `${REGISTRATION}/voucher/index`,
  certificate: '/pages/practicalUser/wallOfFameDetail/WallOfFameDetail?isReceive=true&chooseId=3',
}

/** The detail page of an exam, as a path with its query. */
export const getExamRoute = (id: number | string) => formatRoute(parseRoute(EXAM_PAGE.detail, { id }))
