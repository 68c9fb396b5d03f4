import { EXAM_KIND } from '../../../src/apis/records/exams'
import type { ClientConfigField } from '../../../src/apis/records/training'
import { rejectRequest } from '../../core/endpoints'

/** The exams for which users can register. */

interface Item {
  id: number
  name: string
  /** In cents. */
  price: number
  /** The original price, in cents. */
  listPrice: number
}

export interface Exam {
  id: number
  /** One of `EXAM_KIND`. */
  kind: number
  title: string
  about: string
  picture: string
  items: Item[]
  /** Additional fields of the registration form. */
  fields: ClientConfigField[]
}

const PERSONAL_FIELDS: ClientConfigField[] = [
  { type: 'sex', title: '性别', status: 1 },
  { type: 'birthday', title: '出生日期', status: 1 },
]
const PORTRAIT = { type: 'image', title: '一寸照片', status: 1, desc: '近期白底免冠照，用于制作证书' }
const ID_CARD = { type: 'image', title: '身份证', status: 1 }

/** The exam that users take in the app. The question bank, the papers and the vouchers belong to it. */
export const ONLINE_EXAM: Exam = {
  id: 1,
  kind: EXAM_KIND.ONLINE,
  title: '家庭健康指导师认证考试',
  about: '线上答题，考查睡眠、营养、安全与亲子沟通的基础知识，通过后即可领取电子证书。',
  picture: '/static/banner/exam-1.png',
  items: [{ id: 11, name: '家庭健康指导师', price: 68_000, listPrice: 98_000 }],
  fields: [...PERSONAL_FIELDS, PORTRAIT, { type: 'image', title: '两寸照片', status: 0 }, ID_CARD],
}

export const exams: Exam[] = [
  ONLINE_EXAM,
  {
    id: 2,
    kind: EXAM_KIND.ITEMS,
    title: '儿童照护专项能力考试',
    about: '三个专项可以任选，报名后由考务老师通知考试的时间和地点。',
    picture: '/static/banner/food-1.png',
    items: [
      { id: 21, name: '儿童睡眠指导', price: 36_000, listPrice: 48_000 },
      { id: 22, name: '儿童营养指导', price: 39_990, listPrice: 52_000 },
      { id: 23, name: '亲子沟通指导', price: 42_000, listPrice: 56_000 },
    ],
    fields: [
      ...PERSONAL_FIELDS,
      PORTRAIT,
      ID_CARD,
      { type: 'image', title: '学历证明', status: 1, desc: '毕业证或在读证明' },
    ],
  },
  {
    id: 3,
    kind: EXAM_KIND.ITEMS,
    title: '家庭急救常识公益测评',
    about: '面向所有家长的公益测评，免费报名。',
    picture: '/static/banner/habit-2.png',
    items: [{ id: 31, name: '家庭急救常识', price: 0, listPrice: 9900 }],
    fields: PERSONAL_FIELDS,
  },
]

export const examOf = (id: string | number | undefined) =>
  exams.find((exam) => exam.id === Number(id)) ?? rejectRequest('考试不存在或已下架')
