import { formatRoute, parseRoute } from '@/navigation'

const EXAM_FOLDER = '/pages/profile/exam'
const REGISTRATION_FOLDER = '/pages/profile/examRegistration'

/** `review` shows the wrong answers, `order` the unpaid order, and `form` the registration form. */
export const EXAM_PAGE = {
  practice: `${EXAM_FOLDER}/questionBank`,
  paper: `${EXAM_FOLDER}/examination`,
  result: `${EXAM_FOLDER}/result`,
  review: `${EXAM_FOLDER}/checkErrors`,
  detail: `${REGISTRATION_FOLDER}/practicalClass/index`,
  form: `${REGISTRATION_FOLDER}/practicalClass/addRegInfo`,
  order: `${REGISTRATION_FOLDER}/practicalClass/orderInfo`,
  guide: `${REGISTRATION_FOLDER}/examGuide/index`,
  vouchers: `${REGISTRATION_FOLDER}/voucher/index`,
  /** `chooseId=3` selects the certificate of an exam. */
  certificate: '/pages/practicalUser/wallOfFameDetail/WallOfFameDetail?isReceive=true&chooseId=3',
}

/** The detail page of an exam, as a path with its query. */
export const getExamRoute = (id: number | string) => formatRoute(parseRoute(EXAM_PAGE.detail, { id }))
