import { readers, type Person } from '../circle/people'
import { findUser, users } from '../../core/users'
import { DAY, HOUR, startOfDay } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import { onOrderPaid } from '../payment/orders'

/**
 * Practical classes. A strategy, which is a subject such as "children's sleep", is taught several times. Each time is an
 * activity, and its students are divided into classes and groups.
 */

interface Strategy {
  id: number
  name: string
}

/** The class programme calls this a period. */
export interface Activity {
  id: number
  strategyId: number
  name: string
  picture: string
  /** `ZARVIC` activities belong to the class programme. */
  deliveryMode: 'ONLINE' | 'OFFLINE' | 'ZARVIC'
  /** Midnight in China before the first day. */
  startsAt: number
  days: number
  /** In cents. */
  price: number
}

export interface SchoolClass {
  id: number
  activityId: number
  /** Often just a number. */
  name: string
  groups: number
  /** The `userId` of the coach. */
  teacherId: number
}

export interface Student {
  id: number
  activityId: number
  userId: number
  name: string
  avatar: string
  joinedAt: number
  /** Missing until staff have put the student into a class. */
  classId?: number
  /** 0 for none. */
  groupNo: number
  /** One of `ROLES`; 0 for none. */
  roleId: number
}

export const ROLE = { MONITOR: 1, STUDY: 2, ARTS: 3, GROUP_LEADER: 4, COACH: 5 } as const
export const ROLES: Record<number, string> = { 1: '班长', 2: '学习委员', 3: '文艺委员', 4: '组长', 5: '教练' }

const PROGRAMME_STRATEGY = 4
export const OFFLINE_STRATEGY = 5
export const strategies: Strategy[] = [
  { id: 3, name: '儿童睡眠实战班' },
  { id: PROGRAMME_STRATEGY, name: 'Zarvic驾照实战班' },
  { id: OFFLINE_STRATEGY, name: '亲子沟通线下实战班' },
]

export const getActivityEnd = ({ startsAt, days }: Activity) => startsAt + days * DAY

interface Seed extends Omit<Activity, 'startsAt'> {
  /** Negative if the activity is still to come. */
  startedDaysAgo: number
  /** The users in the class, by their index, and the role of each. */
  rolesByUser?: Record<number, number>
  /** The indexes of users who have paid, and aren't in a class yet. */
  usersWithoutClass?: number[]
  /** The class is filled up to this size with other people. Without a size there is no class. */
  classSize?: number
}

const COACH_INDEX = 7

const createProgrammePeriod = (id: number, name: string, startedDaysAgo: number): Seed => ({
  id,
  name,
  startedDaysAgo,
  strategyId: PROGRAMME_STRATEGY,
  picture: `/static/cover/family-${id % 10}.png`,
  deliveryMode: 'ZARVIC',
  days: 15,
  price: 39_900,
})

/** The activities of `OFFLINE_STRATEGY`. */
export const OFFLINE_ACTIVITY_ID = { NEXT: 501, TODAY: 502, PAST: 503, LATER: 504 } as const

const createOfflineClass = (id: number, city: string, startedDaysAgo: number): Seed => ({
  id,
  name: `亲子沟通线下实战班 ${city}站`,
  startedDaysAgo,
  strategyId: OFFLINE_STRATEGY,
  picture: `/static/cover/talk-${id % 10}.png`,
  deliveryMode: 'OFFLINE',
  days: 3,
  price: 298_000,
})
const SEEDS: Seed[] = [
  {
    ...createProgrammePeriod(401, 'Zarvic驾照实战班 第21期', 7),
    rolesByUser: {
      0: ROLE.MONITOR,
      1: 0,
      2: 0,
      3: ROLE.STUDY,
      4: 0,
      5: ROLE.GROUP_LEADER,
      7: ROLE.COACH,
      8: 0,
      9: 0,
      10: 0,
      11: 0,
    },
    usersWithoutClass: [12],
    classSize: 46,
  },
  {
    ...createProgrammePeriod(402, 'Zarvic驾照实战班 第20期', 14),
    rolesByUser: { 0: 0, 1: ROLE.MONITOR, 3: 0, 4: 0, 7: ROLE.COACH },
    classSize: 12,
  },
  {
    ...createProgrammePeriod(403, 'Zarvic驾照实战班 第16期', 120),
    rolesByUser: { 0: 0, 1: 0, 3: ROLE.MONITOR, 4: 0, 5: 0, 7: ROLE.COACH },
    classSize: 8,
  },
  createProgrammePeriod(404, 'Zarvic驾照实战班 第22期', -20),
  {
    id: 301,
    strategyId: 3,
    name: '儿童睡眠实战班 第9期',
    picture: '/static/cover/sleep-1.png',
    deliveryMode: 'ONLINE',
    startedDaysAgo: 3,
    days: 21,
    price: 19_900,
    rolesByUser: { 0: ROLE.MONITOR, 1: 0, 6: 0, 7: ROLE.COACH, 13: ROLE.STUDY },
    classSize: 16,
  },
  {
    id: 302,
    strategyId: 3,
    name: '儿童睡眠实战班 第10期',
    picture: '/static/cover/sleep-2.png',
    deliveryMode: 'ONLINE',
    startedDaysAgo: -25,
    days: 21,
    price: 19_900,
  },
  createOfflineClass(OFFLINE_ACTIVITY_ID.NEXT, '杭州', -12),
  createOfflineClass(OFFLINE_ACTIVITY_ID.TODAY, '上海', 0),
  createOfflineClass(OFFLINE_ACTIVITY_ID.PAST, '南京', 60),
  createOfflineClass(OFFLINE_ACTIVITY_ID.LATER, '成都', -40),
]

const GROUP_SIZE = 10

/**
 * The ids of the seed data follow from the id of the activity: activity 401 has the class 4011 and the students 401001,
 * 401002 and so on. The first of them are the users of the app.
 */
export const practiceRecords = defineTable((db) => {
  const appUsers = users(db).all
  const activities: Activity[] = []
  const classes: SchoolClass[] = []
  const students: Student[] = []

  for (const seed of SEEDS) {
    const { startedDaysAgo, rolesByUser = {}, usersWithoutClass = [], classSize = 0, ...fields } = seed
    const activity = { ...fields, startsAt: startOfDay(db.now()) - startedDaysAgo * DAY }
    activities.push(activity)
    if (!classSize) continue

    const classId = activity.id * 10 + 1
    const groupCount = Math.ceil(classSize / GROUP_SIZE)
    const teacherId = appUsers[COACH_INDEX].userId
    classes.push({ id: classId, activityId: activity.id, name: '3', groups: groupCount, teacherId })

    const roles = Object.values(rolesByUser)
    const usersInClass = Object.keys(rolesByUser).map((index) => appUsers[Number(index)])
    const otherPeople = readers.slice(0, classSize - usersInClass.length)
    const people = [...usersInClass, ...otherPeople, ...usersWithoutClass.map((index) => appUsers[index])]
    people.forEach((person, index) => {
      const joinedAt = activity.startsAt - 3 * DAY + index * HOUR
      const student = createStudent(activity.id * 1000 + index + 1, activity, person, joinedAt)
      // One of the users leads a group. The first of the other people lead the remaining ones.
      const isGroupLeader = index < usersInClass.length + groupCount - 1
      const roleId = roles[index] ?? (isGroupLeader ? ROLE.GROUP_LEADER : 0)
      const groupNo = roleId === ROLE.COACH ? 0 : (index % groupCount) + 1
      const isInClass = index < classSize
      students.push(isInClass ? { ...student, classId, groupNo, roleId } : student)
    })
  }
  return { activities, classes, students }
})

type Id = number | string | undefined

export const findActivity = (db: Database, id: Id) =>
  practiceRecords(db).activities.find((activity) => activity.id === Number(id))

export const findClass = (db: Database, { classId }: Student) =>
  practiceRecords(db).classes.find(({ id }) => id === classId)

export const getStudents = (db: Database, activityId: number) =>
  practiceRecords(db).students.filter((student) => student.activityId === activityId)

export const getClassStudents = (db: Database, classId: number) =>
  practiceRecords(db).students.filter((student) => student.classId === classId)

export const findStudent = (db: Database, id: Id) =>
  practiceRecords(db).students.find((student) => student.id === Number(id))

export const findStudentByUser = (db: Database, activityId: number, userId: number | undefined) =>
  getStudents(db, activityId).find((student) => student.userId === userId)

/** Makes somebody a student of the activity, unless they are one already. Staff put them into a class later. */
export function enrollStudent(db: Database, activity: Activity, person: Person): Student {
  const existingStudent = findStudentByUser(db, activity.id, person.userId)
  if (existingStudent) return existingStudent
  const student = createStudent(db.createId(), activity, person, db.now())
  practiceRecords(db).students.push(student)
  return student
}

function createStudent(id: number, activity: Activity, person: Person, joinedAt: number): Student {
  const { userId, nickName: name, headImgUrl: avatar } = person
  return { id, activityId: activity.id, userId, name, avatar, joinedAt, groupNo: 0, roleId: 0 }
}

// Orders for a deposit or a presale ticket name no activity.
onOrderPaid('practicalClass', ({ db, order }) => {
  const activity = findActivity(db, Number(order.details.activityId))
  const buyer = findUser(db, order.userId)
  if (activity && buyer) enrollStudent(db, activity, buyer)
})
