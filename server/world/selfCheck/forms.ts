/*
 * Keeps the self-check questionnaires as fixed data and finds them for a request. Each form picks
 * its groups of questions from the shared lists in `./items`, and `steps` holds the page paths it
 * leads through. `formOf` turns a sent id into a form; `symptomsFor` then narrows its symptoms to
 * one sex, building new groups so that the shared ones stay whole.
 */
import { BAD_HABITS, DISEASES, FEMALE, GOOD_HABITS, SYMPTOMS, type Group, type Symptom } from './items'
import { refuse } from '../../core/family'

/**
 * For a form's own `sex`. `symptomsFor` takes only `undefined` as "no sex" and would compare -1
 * like any other value.
 */
export const NOT_GIVEN = -1
export const MAIN_FORM = 1
export const FOR_STUDENTS = '本功能仅对实战班学员开放'

const STEP = {
  symptoms: '/pages/grow/healthCheck/NewHealthCheck',
  history: '/pages/grow/medicalList/MedicalList',
  bad: '/pages/grow/badHabit/BadHabit',
  good: '/pages/grow/goodHabit/GoodHabit',
}

export interface Form {
  id: number
  name: string
  topic: string
  sex: number
  text: string
  prompt?: string
  /** Only for the students of a practical class. */
  restricted?: boolean
  /** Checks from before this world began. */
  earlier: number
  steps: string[]
  symptoms: Group<Symptom>[]
  good: Group[]
  bad: Group[]
  diseases: Group[]
}

export const forms: Form[] = [
  {
    id: MAIN_FORM,
    name: '健康自检表',
    topic: 'checkup',
    sex: NOT_GIVEN,
    text: `身体一直在用小信号和我们说话。花五分钟，把它们认真听一遍。
## 你会得到什么
- 症状、习惯和既往史的完整记录
- 适合你的**调理方向**和课程
- 一份可以带去体检中心的项目建议
## 怎么填
按最近一个月的真实情况选择。每隔一两个月再测一次，就能看到自己的变化。`,
    prompt: '本自检帮助您了解自己的生活方式，结果仅供参考，不能代替医生的诊断。如有明显不适，请及时就医。',
    restricted: true,
    earlier: 28_640,
    steps: [STEP.good, STEP.bad, STEP.symptoms, STEP.history],
    symptoms: [SYMPTOMS.sleep, SYMPTOMS.head, SYMPTOMS.digestion, SYMPTOMS.body],
    good: Object.values(GOOD_HABITS),
    bad: [BAD_HABITS.meals, BAD_HABITS.living],
    diseases: Object.values(DISEASES),
  },
  {
    id: 2,
    name: '儿童用眼习惯自测',
    topic: 'eyes',
    sex: NOT_GIVEN,
    text: `孩子很少会说“我看不清”，但他的小动作会。
## 两步就好
1. 选出孩子最近出现的信号
2. 看看哪些用眼习惯需要调整`,
    earlier: 9315,
    steps: [STEP.symptoms, STEP.bad],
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
    earlier: 4172,
    steps: [STEP.symptoms, STEP.history, STEP.bad, STEP.good],
    symptoms: [SYMPTOMS.sleep, SYMPTOMS.body],
    good: [GOOD_HABITS.moving, GOOD_HABITS.rest],
    bad: [],
    diseases: [],
  },
]

/**
 * A missing id, an empty one and 0 all lead to the main form. '2' finds form 2, while 'abc'
 * becomes NaN, which equals no id, and is refused.
 */
export const formOf = (id: number | string | undefined): Form =>
  forms.find((form) => form.id === Number(id || MAIN_FORM)) ?? refuse(1, '自检表不存在')

/** Without a sex, everything is asked. */
export const symptomsFor = (form: Form, sex?: number): Group<Symptom>[] =>
  form.symptoms.map((group) => ({
    ...group,
    items: group.items.filter((item) => item.sex === undefined || sex === undefined || item.sex === sex),
  }))
