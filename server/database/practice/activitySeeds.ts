/**
 * The seed data of `activities.ts`. All ids follow from the id of the activity: activity 401 has the class 4011 and the
 * students 401001, 401002 and so on. The first students are users of the app. The others are people without an account.
 */

import type { Database } from '../../core/database'
import { DAY, HOUR, startOfDay } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { readers as peopleWithoutAccount, type Person } from '../circle/people'
import type { Activity, SchoolClass, Student } from './activities'
import { NO_ROLE, ROLE } from './roles'
import { OFFLINE_STRATEGY_ID, PROGRAMME_STRATEGY_ID, SLEEP_STRATEGY_ID } from './strategies'

interface ActivitySeed extends Omit<Activity, 'startsAt'> {
  /** Negative if the activity hasn't started yet. */
  startedDaysAgo: number
  schoolClass?: ClassSeed
}

interface ClassSeed {
  users: SeedUserKey[]
  /** The roles of some of these users. The others have none. */
  roles: Partial<Record<SeedUserKey, number>>
  /** The class is filled up to this size with people who have no account. */
  size: number
  /** Users who have paid, but aren't in a class yet. */
  unassignedUsers?: SeedUserKey[]
}

type SeedDetails = Pick<ActivitySeed, 'id' | 'name' | 'startedDaysAgo' | 'schoolClass'>

const createProgrammeActivity = (details: SeedDetails): ActivitySeed => ({
  ...details,
  strategyId: PROGRAMME_STRATEGY_ID,
  picture: `/static/cover/family-${details.id % 10}.png`,
  deliveryMode: 'ZARVIC',
  days: 15,
  price: 39_900,
})

const createSleepActivity = (details: SeedDetails): ActivitySeed => ({
  ...details,
  strategyId: SLEEP_STRATEGY_ID,
  picture: `/static/cover/sleep-${details.id % 10}.png`,
  deliveryMode: 'ONLINE',
  days: 21,
  price: 19_900,
})

const createOfflineActivity = ({ city, ...details }: Omit<SeedDetails, 'name'> & { city: string }): ActivitySeed => ({
  ...details,
  name: `亲子沟通线下实战班 ${city}站`,
  strategyId: OFFLINE_STRATEGY_ID,
  picture: `/static/cover/talk-${details.id % 10}.png`,
  deliveryMode: 'OFFLINE',
  days: 3,
  price: 298_000,
})

/** The activities that are taught offline. */
export const OFFLINE_ACTIVITY_ID = { NEXT: 501, TODAY: 502, PAST: 503, LATER: 504 } as const

/** The activities of the class programme. `ENDING` is on its last day. */
export const PROGRAMME_ACTIVITY_ID = { CURRENT: 401, ENDING: 402, PAST: 403, NEXT: 404 } as const

/** The activities of the online class about children's sleep. */
export const SLEEP_ACTIVITY_ID = { CURRENT: 301, NEXT: 302 } as const

const COACH: SeedUserKey = 'teacher'
// Ordinary students, who have no key in the list of users. The numbers are their positions there.
export const GRANDMOTHER_OF_DOUDOU = 4
const MUMU = 6
const QIUSHUI = 12
const SHITOUS_FATHER = 13

const SEEDS: ActivitySeed[] = [
  createProgrammeActivity({
    id: PROGRAMME_ACTIVITY_ID.CURRENT,
    name: 'Zarvic驾照实战班 第21期',
    startedDaysAgo: 7,
    schoolClass: {
      users: [
        'main',
        'teamLeader',
        'customer',
        'learner',
        GRANDMOTHER_OF_DOUDOU,
        'salesperson',
        COACH,
        'videoSharer',
        'unpaidExaminee',
        'passedExaminee',
        'certifiedExaminee',
      ],
      roles: { main: ROLE.MONITOR, learner: ROLE.STUDY, salesperson: ROLE.GROUP_LEADER, [COACH]: ROLE.COACH },
      size: 46,
      unassignedUsers: [QIUSHUI],
    },
  }),
  createProgrammeActivity({
    id: PROGRAMME_ACTIVITY_ID.ENDING,
    name: 'Zarvic驾照实战班 第20期',
    startedDaysAgo: 14,
    schoolClass: {
      users: ['main', 'teamLeader', 'learner', GRANDMOTHER_OF_DOUDOU, COACH],
      roles: { teamLeader: ROLE.MONITOR, [COACH]: ROLE.COACH },
      size: 12,
    },
  }),
  createProgrammeActivity({
    id: PROGRAMME_ACTIVITY_ID.PAST,
    name: 'Zarvic驾照实战班 第16期',
    startedDaysAgo: 120,
    schoolClass: {
      users: ['main', 'teamLeader', 'learner', GRANDMOTHER_OF_DOUDOU, 'salesperson', COACH],
      roles: { learner: ROLE.MONITOR, [COACH]: ROLE.COACH },
      size: 8,
    },
  }),
  createProgrammeActivity({
    id: PROGRAMME_ACTIVITY_ID.NEXT,
    name: 'Zarvic驾照实战班 第22期',
    startedDaysAgo: -20,
  }),
  createSleepActivity({
    id: SLEEP_ACTIVITY_ID.CURRENT,
    name: '儿童睡眠实战班 第9期',
    startedDaysAgo: 3,
    schoolClass: {
      users: ['main', 'teamLeader', MUMU, COACH, SHITOUS_FATHER],
      roles: { main: ROLE.MONITOR, [COACH]: ROLE.COACH, [SHITOUS_FATHER]: ROLE.STUDY },
      size: 16,
    },
  }),
  createSleepActivity({ id: SLEEP_ACTIVITY_ID.NEXT, name: '儿童睡眠实战班 第10期', startedDaysAgo: -25 }),
  createOfflineActivity({ id: OFFLINE_ACTIVITY_ID.NEXT, city: '杭州', startedDaysAgo: -12 }),
  createOfflineActivity({ id: OFFLINE_ACTIVITY_ID.TODAY, city: '上海', startedDaysAgo: 0 }),
  createOfflineActivity({ id: OFFLINE_ACTIVITY_ID.PAST, city: '南京', startedDaysAgo: 60 }),
  createOfflineActivity({ id: OFFLINE_ACTIVITY_ID.LATER, city: '成都', startedDaysAgo: -40 }),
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
  name: '3', // The name of a class is often just a number.
  groupCount: Math.ceil(size / MAX_GROUP_SIZE),
  coachUserId: getSeedUser(db, COACH).userId,
})

function createStudents(db: Database, activity: Activity, schoolClass: SchoolClass, seed: ClassSeed): Student[] {
  const { users, roles, size, unassignedUsers = [] } = seed
  const { id: classId, groupCount } = schoolClass
  const people = [
    ...users.map((key) => ({ person: getSeedUser(db, key), roleId: roles[key] ?? NO_ROLE })),
    ...peopleWithoutAccount.slice(0, size - users.length).map((person) => ({ person, roleId: NO_ROLE })),
  ]
  const classmates = people.map(({ person, roleId }, index) => ({
    ...createStudent(activity, person, index),
    classId,
    groupNo: roleId === ROLE.COACH ? 0 : (index % groupCount) + 1,
    roleId,
  }))
  const studentsWithoutAccount = classmates.slice(users.length)
  for (let groupNo = 1; groupNo <= groupCount; groupNo++) appointLeader(groupNo, classmates, studentsWithoutAccount)
  return [
    ...classmates,
    ...unassignedUsers.map((key, index) => createStudent(activity, getSeedUser(db, key), size + index)),
  ]
}

/** Makes one of the candidates the leader of the group, unless it has one already. */
function appointLeader(groupNo: number, classmates: Student[], candidates: Student[]) {
  const hasLeader = classmates.some((student) => student.groupNo === groupNo && student.roleId === ROLE.GROUP_LEADER)
  if (hasLeader) return
  candidates.find((student) => student.groupNo === groupNo)!.roleId = ROLE.GROUP_LEADER
}

/** Creates a student who is in no class yet. The ids and the times of joining follow from `index`. */
const createStudent = (activity: Activity, person: Person, index: number): Student => ({
  id: activity.id * 1000 + index + 1,
  activityId: activity.id,
  userId: person.userId,
  name: person.nickName,
  avatar: person.headImgUrl,
  joinedAt: activity.startsAt - 3 * DAY + index * HOUR,
  groupNo: 0,
  roleId: NO_ROLE,
})
