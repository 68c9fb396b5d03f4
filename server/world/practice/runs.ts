import { readers, type Person } from '../circle/people'
import { memberById, members } from '../../core/members'
import { DAY, HOUR, midnightBefore } from '../../core/time'
import { slice, type World } from '../../core/world'
import { whenPaid } from '../payment/orders'

/** Practical classes: a strategy is held again and again, each time as a run, whose students sit in classes and groups. */

interface Strategy {
  id: number
  name: string
}

/** The app calls it an activity, the programme a period. */
export interface Run {
  id: number
  strategyId: number
  name: string
  picture: string
  /** `ZARVIC` is taught by the programme, day by day. */
  deliveryMode: 'ONLINE' | 'OFFLINE' | 'ZARVIC'
  /** Midnight in China before its first day. */
  starts: number
  days: number
  /** In cents. */
  price: number
}

export interface SchoolClass {
  id: number
  runId: number
  /** Often just its number. */
  name: string
  groups: number
  /** The user who coaches it. */
  teacherId: number
}

export interface Student {
  id: number
  runId: number
  userId: number
  name: string
  avatar: string
  joined: number
  /** Missing until the staff have made up the classes. */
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

export const endOf = ({ starts, days }: Run) => starts + days * DAY

interface Seed extends Omit<Run, 'starts'> {
  /** Days ago; below 0 for a run to come. */
  began: number
  /** The members in its class, by their place, each with a role. */
  seated?: Record<number, number>
  /** Members who have paid and have no class yet. */
  waiting?: number[]
  /** The class is filled up to this size with people from the circle. */
  size?: number
}

const COACH = 7
const period = (id: number, name: string, began: number): Seed => ({
  id,
  name,
  began,
  strategyId: PROGRAMME_STRATEGY,
  picture: `/static/cover/family-${id % 10}.png`,
  deliveryMode: 'ZARVIC',
  days: 15,
  price: 39_900,
})
const gathering = (id: number, city: string, began: number): Seed => ({
  id,
  name: `亲子沟通线下实战班 ${city}站`,
  began,
  strategyId: OFFLINE_STRATEGY,
  picture: `/static/cover/talk-${id % 10}.png`,
  deliveryMode: 'OFFLINE',
  days: 3,
  price: 298_000,
})
const SEEDS: Seed[] = [
  {
    ...period(401, 'Zarvic驾照实战班 第21期', 7),
    seated: {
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
    waiting: [12],
    size: 46,
  },
  {
    ...period(402, 'Zarvic驾照实战班 第20期', 14),
    seated: { 0: 0, 1: ROLE.MONITOR, 3: 0, 4: 0, 7: ROLE.COACH },
    size: 12,
  },
  {
    ...period(403, 'Zarvic驾照实战班 第16期', 120),
    seated: { 0: 0, 1: 0, 3: ROLE.MONITOR, 4: 0, 5: 0, 7: ROLE.COACH },
    size: 8,
  },
  period(404, 'Zarvic驾照实战班 第22期', -20),
  {
    id: 301,
    strategyId: 3,
    name: '儿童睡眠实战班 第9期',
    picture: '/static/cover/sleep-1.png',
    deliveryMode: 'ONLINE',
    began: 3,
    days: 21,
    price: 19_900,
    seated: { 0: ROLE.MONITOR, 1: 0, 6: 0, 7: ROLE.COACH, 13: ROLE.STUDY },
    size: 16,
  },
  {
    id: 302,
    strategyId: 3,
    name: '儿童睡眠实战班 第10期',
    picture: '/static/cover/sleep-2.png',
    deliveryMode: 'ONLINE',
    began: -25,
    days: 21,
    price: 19_900,
  },
  gathering(501, '杭州', -12),
  gathering(502, '上海', 0),
  gathering(503, '南京', 60),
  gathering(504, '成都', -40),
]

const GROUP_SIZE = 10
const studentOf = (id: number, run: Run, { userId, nickName, headImgUrl }: Person, joined: number): Student => ({
  id,
  runId: run.id,
  userId,
  name: nickName,
  avatar: headImgUrl,
  joined,
  groupNo: 0,
  roleId: 0,
})

/** A seeded run's class is its id with a 1 behind it; its students count up from its id with 001, the first member first. */
export const runs = slice((world) => {
  const accounts = members(world).all
  const made = { all: [] as Run[], classes: [] as SchoolClass[], students: [] as Student[] }
  for (const { began, seated = {}, waiting = [], size = 0, ...fields } of SEEDS) {
    const run = { ...fields, starts: midnightBefore(world.now()) - began * DAY }
    made.all.push(run)
    if (!size) continue
    const classId = run.id * 10 + 1
    const groups = Math.ceil(size / GROUP_SIZE)
    made.classes.push({ id: classId, runId: run.id, name: '3', groups, teacherId: accounts[COACH].userId })

    const known = Object.keys(seated).map((place) => accounts[Number(place)])
    const roles = Object.values(seated)
    const people = [...known, ...readers.slice(0, size - known.length), ...waiting.map((place) => accounts[place])]
    people.forEach((person, i) => {
      const student = studentOf(run.id * 1000 + i + 1, run, person, run.starts - 3 * DAY + i * HOUR)
      const roleId = roles[i] ?? (i < known.length + groups - 1 ? ROLE.GROUP_LEADER : 0)
      const groupNo = roleId === ROLE.COACH ? 0 : (i % groups) + 1
      made.students.push(i < size ? { ...student, classId, groupNo, roleId } : student)
    })
  }
  return made
})

type Id = number | string | undefined
export const runOf = (world: World, id: Id) => runs(world).all.find((run) => run.id === Number(id))
export const studentsOf = (world: World, runId: number) => runs(world).students.filter((one) => one.runId === runId)
export const studentById = (world: World, id: Id) => runs(world).students.find((one) => one.id === Number(id))
/** A user as a student of this run. */
export const studentIn = (world: World, runId: number, userId: number | undefined) =>
  studentsOf(world, runId).find((one) => one.userId === userId)
export const classOf = (world: World, { classId }: Student) => runs(world).classes.find(({ id }) => id === classId)
export const membersOf = (world: World, classId: number) =>
  runs(world).students.filter((one) => one.classId === classId)

/** Once a run. The student waits until the staff give them a class. */
export function enrol(world: World, run: Run, person: Person): Student {
  const known = studentIn(world, run.id, person.userId)
  if (known) return known
  const student = studentOf(world.id(), run, person, world.now())
  runs(world).students.push(student)
  return student
}

// An order for a place names its run in `more.runId`; a deposit or a presale names none.
whenPaid('practicalClass', ({ world, order }) => {
  const run = runOf(world, Number(order.more.runId))
  const buyer = memberById(world, order.userId)
  if (run && buyer) enrol(world, run, buyer)
})
