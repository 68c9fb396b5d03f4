/*
 * Keeps the filled-in self-check forms and finds, compares and counts them. The seeds and
 * `addCheck` feed one list per world, which the lookups filter afresh on each call. A person is a
 * member's id together with a friend's id, so a member's own checks stay apart from those filled
 * in for friends. Ids must rise with time within a person's checks of one form, since earlier and
 * later are told by id.
 */
import { DAY } from '../../core/time'
import { formOf, forms, MAIN_FORM } from './forms'
import { FEMALE, MALE } from './items'
import { refuse } from '../../core/family'
import { members } from '../../core/members'
import { slice, type World } from '../../core/world'

export interface Check {
  id: number
  formId: number
  /** Who filled it in, for themself or for a friend. */
  userId: number
  /**
   * Left out when members check themselves; `samePerson` relies on that.
   */
  friendId?: number
  time: number
  /** The way in, and whose link it was. */
  source?: number
  shareId?: number
  name: string
  sex: number
  birthday?: number
  /**
   * The age when the check was made, stored and not worked out again later.
   */
  age: number
  height: number
  weight: number
  itemIds: number[]
  habitIds: number[]
  diseaseIds: number[]
  /** Whether good habits, bad habits and history were asked. */
  remark: string
  circumference?: number
  bloodpressure?: string
  bloodsugar?: number
}

export const BY_INVITATION = 2

/**
 * Whole years in local time. For someone born on 12 May 1990, March 2024 gives 34 by the years
 * alone, then loses one because that year's birthday is still ahead, so 33. `setFullYear` changes
 * `born` itself, so the difference in years has to be taken first.
 */
export function ageAt(time: number, birthday: number): number {
  const [then, born] = [new Date(time), new Date(birthday)]
  const years = then.getFullYear() - born.getFullYear()
  return years - Number(born.setFullYear(then.getFullYear()) > time)
}

/**
 * `by` is the place among the members of whoever filled the form in, and `born` a local date;
 * neither is copied into the check.
 */
type Someone = Pick<Check, 'name' | 'sex' | 'height' | 'friendId'> & { by: number; born: string }
const LU: Someone = { by: 0, name: '陆晓雯', sex: FEMALE, height: 163, born: '1990-05-12' }
const WANG: Someone = { by: 0, friendId: 601, name: '王秀兰', sex: FEMALE, height: 158, born: '1962-04-18' }
const CHEN: Someone = { by: 1, name: '陈立', sex: MALE, height: 176, born: '1986-11-03' }
const DOU: Someone = { by: 4, name: '窦桂芳', sex: FEMALE, height: 156, born: '1960-02-20' }
const XIANG: Someone = { by: 5, name: '向葵', sex: FEMALE, height: 166, born: '1993-07-07' }
const HAI: Someone = { by: 9, name: '海涛', sex: MALE, height: 172, born: '1984-01-26' }

const INVITED = { source: BY_INVITATION, shareId: 1001 }
/**
 * Replaces the main form and its remark, because `more` is spread last.
 */
const EYES = { formId: 2, remark: '0,1,0' }

/** From 5001 on, each person's in the order of time. Symptoms are below 1000, habits below 3000. */
const SEEDS: Array<[who: Someone, daysAgo: number, weight: number, answers: number[], more?: Partial<Check>]> = [
  [LU, 190, 69, [101, 102, 103, 104, 202, 203, 301, 302, 401, 402, 1101, 2101, 2102, 2201, 2202, 2203, 3104, 3201]],
  [
    LU,
    120,
    68,
    [101, 102, 103, 202, 203, 301, 302, 401, 402, 1101, 1302, 2101, 2201, 2202, 2203, 3104, 3201],
    { circumference: 82, bloodpressure: '126/82', bloodsugar: 5.6 },
  ],
  [
    LU,
    55,
    67,
    [101, 103, 202, 203, 301, 302, 401, 402, 1101, 1102, 1302, 2101, 2201, 2202, 2203, 3104, 3201],
    { circumference: 79, bloodpressure: '120/78', bloodsugar: 5.2 },
  ],
  [LU, 5, 62, [103, 202, 204, 302, 401, 402, 405, 1101, 1102, 1203, 1301, 2104, 2202, 3104, 3301]],
  [LU, 70, 66, [501, 502, 503, 2301, 2303, 2304], EYES],
  [LU, 12, 63, [502, 504, 2303], EYES],
  [WANG, 80, 64, [102, 201, 301, 402, 404, 1101, 2103, 2202, 3101, 3102]],
  [WANG, 9, 62, [102, 201, 402, 1101, 1203, 2103, 3101, 3102]],
  [CHEN, 20, 88, [404, 1202, 2105, 2201, 3202]],
  [DOU, 40, 58, [102, 205, 304, 402, 1201, 2103, 3101], INVITED],
  [DOU, 3, 57, [102, 402, 1201, 1204, 3101]],
  [XIANG, 16, 48, [101, 104, 203, 1304, 2201, 2203], INVITED],
  [HAI, 28, 81, [103, 303, 401, 406, 2102, 2204, 3102], INVITED],
]

export const checks = slice((world): Check[] =>
  SEEDS.map(([{ by, born, ...who }, daysAgo, weight, answers, more], i) => {
    // Each row goes back a further 72 minutes and a second, so the fourth seed lies 5 days and
    // about 3.6 hours in the past.
    const time = world.now() - daysAgo * DAY - i * 4_321_000
    // The time of day makes this parse as local midnight, matching the local years in `ageAt`; a
    // bare date would be read as UTC.
    const birthday = new Date(`${born}T00:00:00`).getTime()
    return {
      ...who,
      id: 5001 + i,
      formId: MAIN_FORM,
      userId: members(world).all[by].userId,
      time,
      birthday,
      age: ageAt(time, birthday),
      weight,
      itemIds: answers.filter((id) => id < 1000),
      habitIds: answers.filter((id) => id >= 1000 && id < 3000),
      diseaseIds: answers.filter((id) => id >= 3000),
      remark: '1,1,1',
      ...more,
    }
  }),
)

/**
 * The new id and time come after the spread, so they win over anything in `given`. The age is
 * taken as handed in.
 */
export function addCheck(world: World, given: Omit<Check, 'id' | 'time'>): Check {
  const check = { ...given, id: world.id(), time: world.now() }
  checks(world).push(check)
  return check
}

export const checkOf = (world: World, id: number | string | undefined): Check =>
  checks(world).find((check) => check.id === Number(id)) ?? refuse(1, '自检记录不存在')

type Whose = Pick<Check, 'userId' | 'friendId'>
/**
 * Two missing friend ids are equal, which is how a member's own checks match each other.
 */
const samePerson = (one: Whose, other: Whose) => one.userId === other.userId && one.friendId === other.friendId

/** One person's checks, of one form or of all; the newest first. */
export const checksOf = (world: World, whose: Whose, formId?: number) =>
  checks(world)
    .filter((check) => samePerson(check, whose) && (!formId || check.formId === formId))
    .sort((a, b) => b.time - a.time || b.id - a.id)

/**
 * The list runs newest first, so the first lower id is the nearest earlier check; a person's first
 * check of a form has none.
 */
export const checkBefore = (world: World, check: Check): Check | undefined =>
  checksOf(world, check, check.formId).find(({ id }) => id < check.id)

/** The two checks of `12,35`, the later one first. */
export function pairOf(world: World, ids = ''): [later: Check, earlier: Check] {
  // Repeats collapse, so `12,12` is refused like a single id, and so is an empty string.
  const named = [...new Set(ids.split(','))]
  if (named.length !== 2) refuse(1, '请选择两个自检表对比')
  const [later, earlier] = named.map((id) => checkOf(world, id)).sort((a, b) => b.id - a.id)
  if (!samePerson(later, earlier)) refuse(1, '只能对比同一个人的自检表')
  if (later.formId !== earlier.formId) refuse(1, '只能对比同一种自检表')
  return [later, earlier]
}

/**
 * Counts everybody's checks, those for friends included, on top of the form's own starting figure.
 */
export const timesFilled = (world: World, formId: number) =>
  formOf(formId).earlier + checks(world).filter((check) => check.formId === formId).length

/** Each form with the number of the member's own checks. */
export const checkCounts = (world: World, userId: number) =>
  forms.map(({ id, name }) => ({ id, name, count: checksOf(world, { userId }, id).length }))
