import type { Database } from '../../core/database'
import { DAY, HOUR, startOfDay } from '../../core/time'
import { getUsers } from '../../core/users'
import { readers, type Person } from '../circle/people'
import type { Activity, SchoolClass, Student } from './activities'
import { NO_ROLE, ROLE } from './roles'
import { OFFLINE_STRATEGY_ID, PROGRAMME_STRATEGY_ID, SLEEP_STRATEGY_ID } from './strategies'

/**
 * The seed data of `activities.ts`. All ids follow from the id of the activity: activity 401 has the class 4011 and the
 * students 401001, 401002 and so on. The first students are users of the app, in the order of their ids.
 */

interface Seed extends Omit<Activity, 'startsAt'> {
  /** Negative if the activity is still to come. */
  startedDaysAgo: number
  schoolClass?: ClassSeed
}

/** Users are given by their index in `core/users.ts`. Index 0 is the user `main`. */
interface ClassSeed {
  /** In ascending order. */
  userIndexes: number[]
  /** The roles of these users, by index. */
  roles: Record<number, number>
  /** The class is filled up to this size with people who have no account. */
  size: number
  /** Users who have paid, but aren't in a class yet. */
  unassignedUserIndexes?: number[]
}

const COACH_INDEX = 7

const createProgrammePeriod = (id: number, name: string, startedDaysAgo: number): Seed => ({
  id,
  name,
  startedDaysAgo,
  strategyId: PROGRAMME_STRATEGY_ID,
  picture: `/static/cover/family-${id % 10}.png`,
  deliveryMode: 'ZARVIC',
  days: 15,
  price: 39_900,
})

const createSleepActivity = (id: number, name: string, startedDaysAgo: number): Seed => ({
  id,
  name,
  startedDaysAgo,
  strategyId: SLEEP_STRATEGY_ID,
  picture: `/static/cover/sleep-${id % 10}.png`,
  deliveryMode: 'ONLINE',
  days: 21,
  price: 19_900,
})

const createOfflineActivity = (id: number, city: string, startedDaysAgo: number): Seed => ({
  id,
  name: `亲子沟通线下实战班 ${city}站`,
  startedDaysAgo,
  strategyId: OFFLINE_STRATEGY_ID,
  picture: `/static/cover/talk-${id % 10}.png`,
  deliveryMode: 'OFFLINE',
  days: 3,
  price: 298_000,
})

/** The activities that are taught offline. */
export const OFFLINE_ACTIVITY_ID = { NEXT: 501, TODAY: 502, PAST: 503, LATER: 504 } as const

const SEEDS: Seed[] = [
  {
    ...createProgrammePeriod(401, 'Zarvic驾照实战班 第21期', 7),
    schoolClass: {
      userIndexes: [0, 1, 2, 3, 4, 5, COACH_INDEX, 8, 9, 10, 11],
      roles: { 0: ROLE.MONITOR, 3: ROLE.STUDY, 5: ROLE.GROUP_LEADER, [COACH_INDEX]: ROLE.COACH },
      size: 46,
      unassignedUserIndexes: [12],
    },
  },
  {
    ...createProgrammePeriod(402, 'Zarvic驾照实战班 第20期', 14),
    schoolClass: {
      userIndexes: [0, 1, 3, 4, COACH_INDEX],
      roles: { 1: ROLE.MONITOR, [COACH_INDEX]: ROLE.COACH },
      size: 12,
    },
  },
  {
    ...createProgrammePeriod(403, 'Zarvic驾照实战班 第16期', 120),
    schoolClass: {
      userIndexes: [0, 1, 3, 4, 5, COACH_INDEX],
      roles: { 3: ROLE.MONITOR, [COACH_INDEX]: ROLE.COACH },
      size: 8,
    },
  },
  createProgrammePeriod(404, 'Zarvic驾照实战班 第22期', -20),
  {
    ...createSleepActivity(301, '儿童睡眠实战班 第9期', 3),
    schoolClass: {
      userIndexes: [0, 1, 6, COACH_INDEX, 13],
      roles: { 0: ROLE.MONITOR, [COACH_INDEX]: ROLE.COACH, 13: ROLE.STUDY },
      size: 16,
    },
  },
  createSleepActivity(302, '儿童睡眠实战班 第10期', -25),
  createOfflineActivity(OFFLINE_ACTIVITY_ID.NEXT, '杭州', -12),
  createOfflineActivity(OFFLINE_ACTIVITY_ID.TODAY, '上海', 0),
  createOfflineActivity(OFFLINE_ACTIVITY_ID.PAST, '南京', 60),
  createOfflineActivity(OFFLINE_ACTIVITY_ID.LATER, '成都', -40),
]

export function createSeedRecords(db: Database) {
  const activities: Activity[] = []
  const classes: SchoolClass[] = []
  const students: Student[] = []
  for (const { startedDaysAgo, schoolClass: classSeed, ...fields } of SEEDS) {
    const activity = { ...fields, startsAt: startOfDay(db.now()) - startedDaysAgo * DAY }
    activities.push(activity)
    if (!classSeed) continue
    const schoolClass = createClass(db, activity, classSeed)
    classes.push(schoolClass)
    students.push(...createStudents(db, activity, schoolClass, classSeed))
  }
  return { activities, classes, students }
}

const MAX_GROUP_SIZE = 10

const createClass = (db: Database, activity: Activity, { size }: ClassSeed): SchoolClass => ({
  id: activity.id * 10 + 1,
  activityId: activity.id,
  name: '3',
  groupCount: Math.ceil(size / MAX_GROUP_SIZE),
  coachUserId: getUsers(db).all[COACH_INDEX].userId,
})

function createStudents(db: Database, activity: Activity, schoolClass: SchoolClass, seed: ClassSeed): Student[] {
  const { userIndexes, roles, size, unassignedUserIndexes = [] } = seed
  const { id: classId, groupCount } = schoolClass
  const getUser = (index: number) => getUsers(db).all[index]

  // One of the users leads a group. The first of the other people lead the remaining groups.
  const leaderCount = groupCount - 1
  const otherPeople = readers.slice(0, size - userIndexes.length)
  const classmates = [
    ...userIndexes.map((index) => ({ person: getUser(index), roleId: roles[index] ?? NO_ROLE })),
    ...otherPeople.map((person, index) => ({ person, roleId: index < leaderCount ? ROLE.GROUP_LEADER : NO_ROLE })),
  ]
  const createRow = (person: Person, index: number) => ({
    id: activity.id * 1000 + index + 1,
    activityId: activity.id,
    userId: person.userId,
    name: person.nickName,
    avatar: person.headImgUrl,
    joinedAt: activity.startsAt - 3 * DAY + index * HOUR,
  })
  return [
    ...classmates.map(({ person, roleId }, index) => ({
      ...createRow(person, index),
      classId,
      groupNo: roleId === ROLE.COACH ? 0 : (index % groupCount) + 1,
      roleId,
    })),
    ...unassignedUserIndexes.map((userIndex, index) => ({
      ...createRow(getUser(userIndex), size + index),
      groupNo: 0,
      roleId: NO_ROLE,
    })),
  ]
}
