/** The health self-checks that exist when the mock server starts. */

import { CHECK_SOURCE, SELF_CHECK_SEX } from '../../../src/apis/records/selfCheck'
import type { Database } from '../../core/database'
import { DAY, MINUTE } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { getAge } from './age'
import type { Check, LegacyMeasurements } from './checks'
import { EYE_FORM_ID, MAIN_FORM_ID } from './forms'

interface SeedPerson {
  name: string
  sex: number
  height: number
  /** Such as "1990-05-12". */
  birthDate: string
  /** The user who has filled in the person's checks. A number is the user's position in the list of seed users. */
  userKey: SeedUserKey
  /** The id in `friends.ts`, if the person is a friend of this user. The name and the birthday have to match. */
  friendId?: number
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
  userKey: 4, // 豆豆的外婆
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

interface SeedCheck {
  id: number
  person: SeedPerson
  daysAgo: number
  weight: number
  /** The ids of items are explained in `items.ts`. */
  symptomIds: number[]
  habitIds: number[]
  diseaseIds: number[]
  /** By default, this is the main form. */
  formId?: number
  /** The user `main` has invited the person to this check. */
  wasInvited?: boolean
  /**
   * Only the old form asks for these. Some checks with a new form have them anyway, so that the result page of the old
   * form has something to show.
   */
  legacyMeasurements?: LegacyMeasurements
}

const SEED_CHECKS: SeedCheck[] = [
  // Lu loses weight, and has fewer symptoms from check to check.
  {
    id: 5001,
    person: LU,
    daysAgo: 190,
    weight: 69,
    symptomIds: [101, 102, 103, 104, 202, 203, 301, 302, 401, 402],
    habitIds: [1101, 2101, 2102, 2201, 2202, 2203],
    diseaseIds: [3104, 3201],
  },
  {
    id: 5002,
    person: LU,
    daysAgo: 120,
    weight: 68,
    symptomIds: [101, 102, 103, 202, 203, 301, 302, 401, 402],
    habitIds: [1101, 1302, 2101, 2201, 2202, 2203],
    diseaseIds: [3104, 3201],
    legacyMeasurements: { circumference: 82, bloodpressure: '126/82', bloodsugar: 5.6 },
  },
  {
    id: 5003,
    person: LU,
    daysAgo: 55,
    weight: 67,
    symptomIds: [101, 103, 202, 203, 301, 302, 401, 402],
    habitIds: [1101, 1102, 1302, 2101, 2201, 2202, 2203],
    diseaseIds: [3104, 3201],
    legacyMeasurements: { circumference: 79, bloodpressure: '120/78', bloodsugar: 5.2 },
  },
  {
    id: 5004,
    person: LU,
    daysAgo: 5,
    weight: 62,
    symptomIds: [103, 202, 204, 302, 401, 402, 405],
    habitIds: [1101, 1102, 1203, 1301, 2104, 2202],
    diseaseIds: [3104, 3301],
  },
  {
    id: 5005,
    person: LU,
    daysAgo: 70,
    weight: 66,
    symptomIds: [501, 502, 503],
    habitIds: [2301, 2303, 2304],
    diseaseIds: [],
    formId: EYE_FORM_ID,
  },
  {
    id: 5006,
    person: LU,
    daysAgo: 12,
    weight: 63,
    symptomIds: [502, 504],
    habitIds: [2303],
    diseaseIds: [],
    formId: EYE_FORM_ID,
  },
  {
    id: 5007,
    person: LUS_MOTHER,
    daysAgo: 80,
    weight: 64,
    symptomIds: [102, 201, 301, 402, 404],
    habitIds: [1101, 2103, 2202],
    diseaseIds: [3101, 3102],
  },
  {
    id: 5008,
    person: LUS_MOTHER,
    daysAgo: 9,
    weight: 62,
    symptomIds: [102, 201, 402],
    habitIds: [1101, 1203, 2103],
    diseaseIds: [3101, 3102],
  },
  {
    id: 5009,
    person: CHEN,
    daysAgo: 20,
    weight: 88,
    symptomIds: [404],
    habitIds: [1202, 2105, 2201],
    diseaseIds: [3202],
  },
  {
    id: 5010,
    person: DOU,
    daysAgo: 40,
    weight: 58,
    symptomIds: [102, 205, 304, 402],
    habitIds: [1201, 2103],
    diseaseIds: [3101],
    wasInvited: true,
  },
  {
    id: 5011,
    person: DOU,
    daysAgo: 3,
    weight: 57,
    symptomIds: [102, 402],
    habitIds: [1201, 1204],
    diseaseIds: [3101],
  },
  {
    id: 5012,
    person: XIANG,
    daysAgo: 16,
    weight: 48,
    symptomIds: [101, 104, 203],
    habitIds: [1304, 2201, 2203],
    diseaseIds: [],
    wasInvited: true,
  },
  {
    id: 5013,
    person: HAI,
    daysAgo: 28,
    weight: 81,
    symptomIds: [103, 303, 401, 406],
    habitIds: [2102, 2204],
    diseaseIds: [3102],
    wasInvited: true,
  },
]

/** Values of `askedCategories`: whether the form asks for good habits, bad habits and diseases, in this order. */
const ALL_CATEGORIES = '1,1,1'
const ONLY_BAD_HABITS = '0,1,0'

export function createSeedChecks(db: Database): Check[] {
  const invitation = { source: CHECK_SOURCE.INVITATION, promoterId: getSeedUser(db, 'main').userId }
  return SEED_CHECKS.map((seedCheck, index) => {
    const { id, formId = MAIN_FORM_ID, person, daysAgo, weight, symptomIds, habitIds, diseaseIds } = seedCheck
    const { name, sex, height, birthDate, friendId, userKey } = person
    // Spreads the checks over the day. The 72 minutes have no other meaning.
    const submittedAt = db.now() - daysAgo * DAY - index * 72 * MINUTE
    const birthday = new Date(`${birthDate}T00:00:00`).getTime()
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
      symptomIds,
      habitIds,
      diseaseIds,
      askedCategories: formId === EYE_FORM_ID ? ONLY_BAD_HABITS : ALL_CATEGORIES,
      ...(seedCheck.wasInvited ? invitation : {}),
      ...seedCheck.legacyMeasurements,
    }
  })
}
