import { members } from '../core/members'
import { slice, type World } from '../core/world'
import { whenPaid } from '../payment/orders'

/** Team columns: a coach's courses for their own group, bought for a number of days. */

export interface TeamCourse {
  id: number
  title: string
  topic: string
  /** Days since it came out. */
  age: number
  free?: true
}

export interface TeamColumn {
  id: number
  title: string
  line: string
  topic: string
  /** One of the `experts`. */
  expert: number
  /** In cents. */
  price: number
  validityDays: number
  onShelf: boolean
  courses: TeamCourse[]
}

export const teamColumns: TeamColumn[] = [
  {
    id: 31,
    title: '苏禾的家庭厨房小队',
    line: '跟着营养师，把一周的三餐安排明白',
    topic: 'food',
    expert: 3,
    price: 19_900,
    validityDays: 180,
    onShelf: true,
    courses: [
      { id: 7101, title: '入队第一天：先整理你的冰箱', topic: 'food', age: 30, free: true },
      { id: 7102, title: '周日一小时，备好五天的早餐', topic: 'milk', age: 23 },
      { id: 7103, title: '一把青菜的三种做法', topic: 'vegetable', age: 16 },
    ],
  },
  {
    id: 32,
    title: '陆沐川的亲子运动队',
    line: '每天一刻钟，客厅就是运动场',
    topic: 'sport',
    expert: 4,
    price: 12_900,
    validityDays: 90,
    onShelf: true,
    courses: [
      { id: 7201, title: '先测一测：全家的体能起点', topic: 'sport', age: 20, free: true },
      { id: 7202, title: '跳绳，从一个到一百个', topic: 'growth', age: 13 },
    ],
  },
  {
    id: 33,
    title: '暑假作息陪跑队',
    line: '假期不熬夜，开学不慌张',
    topic: 'summer',
    expert: 1,
    price: 9900,
    validityDays: 60,
    onShelf: false,
    courses: [{ id: 7301, title: '和孩子一起画假期时间表', topic: 'summer', age: 150 }],
  },
]

export const teamColumnOf = (id: number | string | undefined) => teamColumns.find((one) => one.id === Number(id))

export function teamCourseOf(id: number | string | undefined) {
  const all = teamColumns.flatMap((column) => column.courses.map((course) => ({ course, column })))
  return all.find(({ course }) => course.id === Number(id))
}

/** What one paid order has opened, and until when. */
export interface TeamAccess {
  orderId: number
  userId: number
  columnId: number
  until: number
}

const DAY = 86_400_000

/** The first two members are in the kitchen team; the third one's time there is over. */
export const teamAccess = slice((world): TeamAccess[] =>
  [150, 120, -5].map((daysLeft, i) => ({
    orderId: 7001 + i,
    userId: members(world).all[i].userId,
    columnId: 31,
    until: world.now() + daysLeft * DAY,
  })),
)

/** The member's access that still runs. */
export const accessTo = (world: World, userId: number | undefined, columnId: number) =>
  teamAccess(world).find((one) => one.userId === userId && one.columnId === columnId && one.until > world.now())

whenPaid('team', ({ world, order: { id, userId, subject } }) => {
  const until = world.now() + teamColumnOf(subject)!.validityDays * DAY
  teamAccess(world).push({ orderId: id, userId, columnId: subject, until })
})
