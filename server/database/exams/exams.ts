/**
 * The exams of the mock server, for which users can register. An exam consists of one or more items (考试项目), which are
 * the subjects in which a user can be examined. Users pay for each item.
 */

import { EXAM_KIND, type ExamKind } from '../../../src/apis/records/exams'
import type { ClientConfigField } from '../../../src/apis/records/trainingOrders'
import { throwRejection } from '../../core/endpoints'

interface ExamItem {
  id: number
  name: string
  /** In cents. */
  price: number
  /** The original price in cents, which the app shows crossed out. */
  listPrice: number
}

export interface Exam {
  id: number
  kind: ExamKind
  title: string
  description: string
  picture: string
  items: ExamItem[]
  /** Additional fields that staff have set up for the registration form of this exam. */
  configuredFields: ClientConfigField[]
}

/** The `status` of a configured field. The form doesn't show fields that aren't in use. */
export const FIELD_STATUS = { NOT_IN_USE: 0, IN_USE: 1 }

const PERSONAL_FIELDS: ClientConfigField[] = [
  { type: 'sex', title: '性别', status: FIELD_STATUS.IN_USE },
  { type: 'birthday', title: '出生日期', status: FIELD_STATUS.IN_USE },
]
const createPhotoField = (title: string, desc?: string): ClientConfigField => ({
  type: 'image',
  title,
  status: FIELD_STATUS.IN_USE,
  desc,
})
const PORTRAIT = createPhotoField('一寸照片', '近期白底免冠照，用于制作证书')

/** Staff have switched this field off. It is here to show that the form leaves it out. */
const HIDDEN_PORTRAIT = { ...createPhotoField('两寸照片'), status: FIELD_STATUS.NOT_IN_USE }
const IDENTITY_CARD = createPhotoField('身份证')

/** The exam that users take in the app. The question bank, the papers and the vouchers belong to it. */
export const ONLINE_EXAM: Exam = {
  id: 1,
  kind: EXAM_KIND.ONLINE,
  title: '家庭健康指导师认证考试',
  description: '线上答题，考查睡眠、营养、安全与亲子沟通的基础知识，通过后即可领取电子证书。',
  picture: '/static/banner/exam-1.png',
  items: [{ id: 11, name: '家庭健康指导师', price: 68_000, listPrice: 98_000 }],
  configuredFields: [...PERSONAL_FIELDS, PORTRAIT, HIDDEN_PORTRAIT, IDENTITY_CARD],
}

/** Exported for the seed data, where the main user has bought this item. */
export const CHILD_SLEEP_ITEM_ID = 21

export const exams: Exam[] = [
  ONLINE_EXAM,
  {
    id: 2,
    kind: EXAM_KIND.ON_SITE,
    title: '儿童照护专项能力考试',
    description: '三个专项可以任选，报名后由考务老师通知考试的时间和地点。',
    picture: '/static/banner/food-1.png',
    items: [
      { id: CHILD_SLEEP_ITEM_ID, name: '儿童睡眠指导', price: 36_000, listPrice: 48_000 },
      { id: 22, name: '儿童营养指导', price: 39_990, listPrice: 52_000 },
      { id: 23, name: '亲子沟通指导', price: 42_000, listPrice: 56_000 },
    ],
    configuredFields: [...PERSONAL_FIELDS, PORTRAIT, IDENTITY_CARD, createPhotoField('学历证明', '毕业证或在读证明')],
  },
  {
    id: 3,
    kind: EXAM_KIND.ON_SITE,
    title: '家庭急救常识公益测评',
    description: '面向所有家长的公益测评，免费报名。',
    picture: '/static/banner/habit-2.png',
    items: [{ id: 31, name: '家庭急救常识', price: 0, listPrice: 9900 }],
    configuredFields: PERSONAL_FIELDS,
  },
]

/** Rejects the request if there is no such exam. */
export const requireExam = (id: string | number | undefined): Exam =>
  exams.find((exam) => exam.id === Number(id)) ?? throwRejection('考试不存在或已下架')
