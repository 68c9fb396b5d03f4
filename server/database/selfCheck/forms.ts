import { BAD_HABITS, DISEASES, FEMALE, GOOD_HABITS, SYMPTOMS, type Group, type Symptom } from './items'
import { rejectRequest } from '../../core/endpoints'

/** In place of a sex, see `items.ts`. */
export const UNKNOWN_SEX = -1
export const MAIN_FORM_ID = 1
export const STUDENTS_ONLY = '本功能仅对实战班学员开放'

/** The pages that ask the questions. */
const STEP_PATHS = {
  symptoms: '/pages/grow/healthCheck/NewHealthCheck',
  history: '/pages/grow/medicalList/MedicalList',
  bad: '/pages/grow/badHabit/BadHabit',
  good: '/pages/grow/goodHabit/GoodHabit',
}

export interface Form {
  id: number
  name: string
  /** Selects the pictures of the form. */
  topic: string
  /** The sex of all persons whom the form is for, or `UNKNOWN_SEX`. */
  sex: number
  /** The introduction, in a simple form of Markdown. */
  text: string
  /** The user has to read this before each check. */
  prompt?: string
  /** Only students of a practical class may use the form. */
  isForStudents?: boolean
  /** How often the form had been submitted before the seed data begin. */
  earlierSubmissions: number
  /** Paths of the pages, in the order in which they ask. */
  steps: string[]
  symptoms: Group<Symptom>[]
  good: Group[]
  bad: Group[]
  diseases: Group[]
}

export const forms: Form[] = [
  {
    id: MAIN_FORM_ID,
    name: '健康自检表',
    topic: 'checkup',
    sex: UNKNOWN_SEX,
    text: `身体一直在用小信号和我们说话。花五分钟，把它们认真听一遍。
## 你会得到什么
- 症状、习惯和既往史的完整记录
- 适合你的**调理方向**和课程
- 一份可以带去体检中心的项目建议
## 怎么填
按最近一个月的真实情况选择。每隔一两个月再测一次，就能看到自己的变化。`,
    prompt: '本自检帮助您了解自己的生活方式，结果仅供参考，不能代替医生的诊断。如有明显不适，请及时就医。',
    isForStudents: true,
    earlierSubmissions: 28_640,
    steps: [STEP_PATHS.good, STEP_PATHS.bad, STEP_PATHS.symptoms, STEP_PATHS.history],
    symptoms: [SYMPTOMS.sleep, SYMPTOMS.head, SYMPTOMS.digestion, SYMPTOMS.body],
    good: Object.values(GOOD_HABITS),
    bad: [BAD_HABITS.meals, BAD_HABITS.living],
    diseases: Object.values(DISEASES),
  },
  {
    id: 2,
    name: '儿童用眼习惯自测',
    topic: 'eyes',
    sex: UNKNOWN_SEX,
    text: `孩子很少会说“我看不清”，但他的小动作会。
## 两步就好
1. 选出孩子最近出现的信号
2. 看看哪些用眼习惯需要调整`,
    earlierSubmissions: 9315,
    steps: [STEP_PATHS.symptoms, STEP_PATHS.bad],
    symptoms: [SYMPTOMS.eyes],
    good: [],
    bad: [BAD_HABITS.eyes],
    diseases: [],
  },
  {
    id: 3,
    name: '妈妈身心状态自测',
    topic: 'mother',
    sex: FEMALE,
    text: `照顾一家人之前，先照顾好自己。
## 写给忙碌的你
三分钟，看看最近的睡眠、精神和身体，也数一数你已经做到的好习惯。`,
    earlierSubmissions: 4172,
    steps: [STEP_PATHS.symptoms, STEP_PATHS.history, STEP_PATHS.bad, STEP_PATHS.good],
    symptoms: [SYMPTOMS.sleep, SYMPTOMS.body],
    good: [GOOD_HABITS.moving, GOOD_HABITS.rest],
    bad: [],
    diseases: [],
  },
]

export const getFormCover = ({ id, topic }: Form) => `/static/cover/${topic}-${id}.png`

/** Without an id, this is the main form. */
export const getForm = (id: number | string | undefined): Form =>
  forms.find((form) => form.id === Number(id || MAIN_FORM_ID)) ?? rejectRequest('自检表不存在')

/** The symptoms that a person of this sex can have. Without a sex, all of them. */
export const getSymptomGroups = (form: Form, sex?: number): Group<Symptom>[] =>
  form.symptoms.map((group) => ({
    ...group,
    items: group.items.filter((symptom) => symptom.sex === undefined || sex === undefined || symptom.sex === sex),
  }))
