/** The health self-checks that exist when the mock server starts. */

import { CHECK_SOURCE, SELF_CHECK_SEX } from '../../../src/apis/records/selfCheck'
import type { CodeOf } from '../../../src/utils/codes'
import type { Database } from '../../core/database'
import { DAY, MINUTE } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { getAge, toBirthday } from './birthdays'
import type { Check, LegacyMeasurements } from './checks'
import { EYE_FORM_ID, getForm, MAIN_FORM_ID, type Form } from './forms'
import { getItemsOfGroups, type ItemGroup } from './items'

interface SeedPerson {
  name: string
  sex: CodeOf<typeof SELF_CHECK_SEX>
  height: number
  /** Such as "1990-05-12". */
  birthDate: string
  /** The user who has filled in the person's checks. */
  userKey: SeedUserKey
  /** The id in `friends.ts`, if the person is a friend of this user. The name and the birthday have to match. */
  friendId?: number
}

interface SeedCheck {
  id: number
  person: SeedPerson
  daysAgo: number
  weight: number
  /** The names of the selected items, as in `items.ts`. */
  symptoms: string[]
  /** Good and bad habits. */
  habits: string[]
  diseases: string[]
  /** The form that the person has filled in. By default, this is the main form. */
  formId?: number
  /** Whether the user `main` has invited the person to this check. */
  wasInvited?: boolean
  /**
   * Only the old form asks for these. Some checks with a new form have them anyway, so that the result page of the old
   * form has something to show.
   */
  legacyMeasurements?: LegacyMeasurements
}

const LU: SeedPerson = {
  name: '陆晓雯',
  sex: SELF_CHECK_SEX.FEMALE,
  height: 163,
  birthDate: '1990-05-12',
  userKey: 'main',
}
const LUS_MOTHER: SeedPerson = {
  name: '王秀兰',
  sex: SELF_CHECK_SEX.FEMALE,
  height: 158,
  birthDate: '1962-04-18',
  userKey: 'main',
  friendId: 601,
}
const CHEN: SeedPerson = {
  name: '陈立',
  sex: SELF_CHECK_SEX.MALE,
  height: 176,
  birthDate: '1986-11-03',
  userKey: 'teamLeader',
}
const DOU: SeedPerson = {
  name: '窦桂芳',
  sex: SELF_CHECK_SEX.FEMALE,
  height: 156,
  birthDate: '1960-02-20',
  userKey: 4, // The seed user 豆豆的外婆, who has no named key.
}
const XIANG: SeedPerson = {
  name: '向葵',
  sex: SELF_CHECK_SEX.FEMALE,
  height: 166,
  birthDate: '1993-07-07',
  userKey: 'salesperson',
}
const HAI: SeedPerson = {
  name: '海涛',
  sex: SELF_CHECK_SEX.MALE,
  height: 172,
  birthDate: '1984-01-26',
  userKey: 'unpaidExaminee',
}

const SEED_CHECKS: SeedCheck[] = [
  // Lu loses weight, and has fewer symptoms from check to check.
  {
    id: 5001,
    person: LU,
    daysAgo: 190,
    weight: 69,
    symptoms: [
      '入睡困难',
      '夜里易醒',
      '白天疲倦',
      '容易烦躁',
      '掉发增多',
      '反复长痘',
      '饭后腹胀',
      '便秘',
      '肩颈酸痛',
      '手脚冰凉',
    ],
    habits: ['每天吃早餐', '爱喝甜饮料', '常吃夜宵', '经常熬夜', '久坐不动', '睡前刷手机'],
    diseases: ['贫血', '慢性胃炎'],
  },
  {
    id: 5002,
    person: LU,
    daysAgo: 120,
    weight: 68,
    symptoms: ['入睡困难', '夜里易醒', '白天疲倦', '掉发增多', '反复长痘', '饭后腹胀', '便秘', '肩颈酸痛', '手脚冰凉'],
    habits: ['每天吃早餐', '午休片刻', '爱喝甜饮料', '经常熬夜', '久坐不动', '睡前刷手机'],
    diseases: ['贫血', '慢性胃炎'],
    legacyMeasurements: { circumference: 82, bloodpressure: '126/82', bloodsugar: 5.6 },
  },
  {
    id: 5003,
    person: LU,
    daysAgo: 55,
    weight: 67,
    symptoms: ['入睡困难', '白天疲倦', '掉发增多', '反复长痘', '饭后腹胀', '便秘', '肩颈酸痛', '手脚冰凉'],
    habits: ['每天吃早餐', '餐餐有蔬菜', '午休片刻', '爱喝甜饮料', '经常熬夜', '久坐不动', '睡前刷手机'],
    diseases: ['贫血', '慢性胃炎'],
    legacyMeasurements: { circumference: 79, bloodpressure: '120/78', bloodsugar: 5.2 },
  },
  {
    id: 5004,
    person: LU,
    daysAgo: 5,
    weight: 62,
    symptoms: ['白天疲倦', '掉发增多', '口腔溃疡', '便秘', '肩颈酸痛', '手脚冰凉', '经期不规律'],
    habits: ['每天吃早餐', '餐餐有蔬菜', '饭后散步', '十一点前睡觉', '常点外卖', '久坐不动'],
    diseases: ['贫血', '过敏性鼻炎'],
  },
  // Lu's checks with the form about eyes.
  {
    id: 5005,
    person: LU,
    daysAgo: 70,
    weight: 66,
    symptoms: ['眯眼看远处', '经常揉眼', '眼睛干涩'],
    habits: ['躺着看书', '写字趴得近', '很少去户外'],
    diseases: [],
    formId: EYE_FORM_ID,
  },
  {
    id: 5006,
    person: LU,
    daysAgo: 12,
    weight: 63,
    symptoms: ['经常揉眼', '看书后头痛'],
    habits: ['写字趴得近'],
    diseases: [],
    formId: EYE_FORM_ID,
  },
  // The checks of everybody else.
  {
    id: 5007,
    person: LUS_MOTHER,
    daysAgo: 80,
    weight: 64,
    symptoms: ['夜里易醒', '经常头晕', '饭后腹胀', '手脚冰凉', '稍动就喘'],
    habits: ['每天吃早餐', '口味偏咸', '久坐不动'],
    diseases: ['高血压', '高血脂'],
  },
  {
    id: 5008,
    person: LUS_MOTHER,
    daysAgo: 9,
    weight: 62,
    symptoms: ['夜里易醒', '经常头晕', '手脚冰凉'],
    habits: ['每天吃早餐', '饭后散步', '口味偏咸'],
    diseases: ['高血压', '高血脂'],
  },
  {
    id: 5009,
    person: CHEN,
    daysAgo: 20,
    weight: 88,
    symptoms: ['稍动就喘'],
    habits: ['每周运动三次', '经常饮酒', '经常熬夜'],
    diseases: ['脂肪肝'],
  },
  {
    id: 5010,
    person: DOU,
    daysAgo: 40,
    weight: 58,
    symptoms: ['夜里易醒', '皮肤瘙痒', '食欲不振', '手脚冰凉'],
    habits: ['每天走六千步', '口味偏咸'],
    diseases: ['高血压'],
    wasInvited: true,
  },
  {
    id: 5011,
    person: DOU,
    daysAgo: 3,
    weight: 57,
    symptoms: ['夜里易醒', '手脚冰凉'],
    habits: ['每天走六千步', '经常晒太阳'],
    diseases: ['高血压'],
  },
  {
    id: 5012,
    person: XIANG,
    daysAgo: 16,
    weight: 48,
    symptoms: ['入睡困难', '容易烦躁', '反复长痘'],
    habits: ['有自己的爱好', '经常熬夜', '睡前刷手机'],
    diseases: [],
    wasInvited: true,
  },
  {
    id: 5013,
    person: HAI,
    daysAgo: 28,
    weight: 81,
    symptoms: ['白天疲倦', '口气重', '肩颈酸痛', '夜尿增多'],
    habits: ['常吃夜宵', '吸烟'],
    diseases: ['高血脂'],
    wasInvited: true,
  },
]

/** The time of day differs from check to check. */
const TIME_BETWEEN_CHECKS = 72 * MINUTE

export function createSeedChecks(db: Database): Check[] {
  const invitation = { source: CHECK_SOURCE.INVITATION, promoterId: getSeedUser(db, 'main').userId }
  return SEED_CHECKS.map((seedCheck, index) => {
    const { id, formId = MAIN_FORM_ID, person, daysAgo, weight, symptoms, habits, diseases } = seedCheck
    const { name, sex, height, birthDate, friendId, userKey } = person
    const form = getForm(formId)
    const submittedAt = db.now() - daysAgo * DAY - index * TIME_BETWEEN_CHECKS
    const birthday = toBirthday(birthDate)
    return {
      id,
      formId,
      userId: getSeedUser(db, userKey).userId,
      friendId,
      submittedAt,
      name,
      sex,
      birthday,
      age: getAge(submittedAt, birthday),
      height,
      weight,
      symptomIds: getItemIds(form.symptoms, symptoms),
      habitIds: getItemIds([...form.goodHabits, ...form.badHabits], habits),
      diseaseIds: getItemIds(form.diseases, diseases),
      askedCategories: getAskedCategories(form),
      ...(seedCheck.wasInvited ? invitation : {}),
      ...seedCheck.legacyMeasurements,
    }
  })
}

/** Throws if the form has no item with one of these names. */
function getItemIds(groups: ItemGroup[], names: string[]): number[] {
  const items = getItemsOfGroups(groups)
  return names.map((name) => items.find((item) => item.name === name)!.id)
}

/** Returns a value such as `1,0,1`, which `Check` explains. */
const getAskedCategories = ({ goodHabits, badHabits, diseases }: Form) =>
  [goodHabits, badHabits, diseases].map((groups) => (groups.length ? 1 : 0)).join(',')
