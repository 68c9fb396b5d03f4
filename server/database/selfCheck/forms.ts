/**
 * The mock server's forms for self-checks. Each form asks for symptoms, and may also ask for habits and past diseases.
 */

import { SELF_CHECK_SEX } from '../../../src/apis/records/selfCheck'
import type { CodeOf } from '../../../src/utils/codes'
import { throwRejection } from '../../core/endpoints'
import { BAD_HABITS, DISEASES, GOOD_HABITS, SYMPTOMS, type ItemGroup, type Symptom } from './items'

export const MAIN_FORM_ID = 1
export const EYE_FORM_ID = 2
export const MOTHERS_FORM_ID = 3

export interface Form {
  id: number
  name: string
  coverUrl: string
  /** Whom the form is for. `SELF_CHECK_SEX.UNKNOWN` means everybody. */
  sex: CodeOf<typeof SELF_CHECK_SEX>
  introduction: string
  /** The user has to read this before each check. */
  notice?: string
  /** Whether only students of a practical class may use the form: see `isStudent`. */
  isForStudents?: boolean
  /** Added to the number of checks in the database, so that the form looks well used. */
  initialCheckCount: number
  /** The pages that the app opens for this form, in this order. */
  stepPaths: string[]
  symptoms: ItemGroup<Symptom>[]
  goodHabits: ItemGroup[]
  badHabits: ItemGroup[]
  diseases: ItemGroup[]
}

/** The pages of the app in which users select the items. */
const STEP_PATHS = {
  symptoms: '/pages/grow/healthCheck/NewHealthCheck',
  diseases: '/pages/grow/medicalList/MedicalList',
  badHabits: '/pages/grow/badHabit/BadHabit',
  goodHabits: '/pages/grow/goodHabit/GoodHabit',
}

/** The introductions are in a simple form of Markdown. */
const MAIN_INTRODUCTION = `身体一直在用小信号和我们说话。花五分钟，把它们认真听一遍。
## 你会得到什么
- 症状、习惯和既往史的完整记录
- 适合你的**调理方向**和课程
- 一份可以带去体检中心的项目建议
## 怎么填
按最近一个月的真实情况选择。每隔一两个月再测一次，就能看到自己的变化。`

const EYE_INTRODUCTION = `孩子很少会说“我看不清”，但他的小动作会。
## 两步就好
1. 选出孩子最近出现的信号
2. 看看哪些用眼习惯需要调整`

const MOTHER_INTRODUCTION = `照顾一家人之前，先照顾好自己。
## 写给忙碌的你
三分钟，看看最近的睡眠、精神和身体，也数一数你已经做到的好习惯。`

export const forms: Form[] = [
  {
    id: MAIN_FORM_ID,
    name: '健康自检表',
    coverUrl: '/static/cover/checkup-1.png',
    sex: SELF_CHECK_SEX.UNKNOWN,
    introduction: MAIN_INTRODUCTION,
    notice: '本自检帮助您了解自己的生活方式，结果仅供参考，不能代替医生的诊断。如有明显不适，请及时就医。',
    isForStudents: true,
    initialCheckCount: 28_640,
    stepPaths: [STEP_PATHS.goodHabits, STEP_PATHS.badHabits, STEP_PATHS.symptoms, STEP_PATHS.diseases],
    symptoms: [SYMPTOMS.sleep, SYMPTOMS.head, SYMPTOMS.digestion, SYMPTOMS.body],
    goodHabits: Object.values(GOOD_HABITS),
    badHabits: [BAD_HABITS.meals, BAD_HABITS.dailyLife],
    diseases: Object.values(DISEASES),
  },
  {
    id: EYE_FORM_ID,
    name: '儿童用眼习惯自测',
    coverUrl: '/static/cover/eyes-2.png',
    sex: SELF_CHECK_SEX.UNKNOWN,
    introduction: EYE_INTRODUCTION,
    initialCheckCount: 9315,
    stepPaths: [STEP_PATHS.symptoms, STEP_PATHS.badHabits],
    symptoms: [SYMPTOMS.eyes],
    goodHabits: [],
    badHabits: [BAD_HABITS.eyes],
    diseases: [],
  },
  {
    id: MOTHERS_FORM_ID,
    name: '妈妈身心状态自测',
    coverUrl: '/static/cover/mother-3.png',
    sex: SELF_CHECK_SEX.FEMALE,
    introduction: MOTHER_INTRODUCTION,
    initialCheckCount: 4172,
    // This form has neither diseases nor bad habits. Their steps are listed anyway, so that the app has to skip them.
    stepPaths: [STEP_PATHS.symptoms, STEP_PATHS.diseases, STEP_PATHS.badHabits, STEP_PATHS.goodHabits],
    symptoms: [SYMPTOMS.sleep, SYMPTOMS.body],
    goodHabits: [GOOD_HABITS.movement, GOOD_HABITS.rest],
    badHabits: [],
    diseases: [],
  },
]

/** Returns the form with this id, or the main form if there is no id. Rejects the request if no form has this id. */
export const getForm = (id: number | string | undefined): Form =>
  forms.find((form) => form.id === Number(id || MAIN_FORM_ID)) ?? throwRejection('自检表不存在')

/** Returns the symptoms that a person of this sex can have, or all symptoms if `sex` is `undefined`. */
export function getSymptomGroups(form: Form, sex: number | undefined): ItemGroup<Symptom>[] {
  if (sex === undefined) return form.symptoms
  const canHave = (symptom: Symptom) => symptom.sex === undefined || symptom.sex === sex
  return form.symptoms.map((group) => ({ ...group, items: group.items.filter(canHave) }))
}
