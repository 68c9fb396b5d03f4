import { refuse } from '../core/family'
import { slice, type World } from '../core/world'
import { orders } from '../world/payment/orders'

export interface Room {
  id: number
  title: string
  host: string
  topic: string
  /** Only a room that is on the air has one. */
  film?: string
  goods: number[]
  /** What the room sells by itself; in cents. */
  handout: { title: string; price: number }
  /** A closed room admits those who have confirmed this notice. */
  notice?: { code: string; ticket: string; confirmed: number[] }
}

export const rooms = slice((): Room[] => [
  {
    id: 9,
    title: '今晚聊聊：孩子为什么不肯睡',
    host: '林老师',
    topic: 'sleep',
    film: '/media/meeting/recording.webm',
    goods: [102, 104],
    handout: { title: '睡前流程图 电子讲义', price: 990 },
  },
  {
    id: 10,
    title: '挑食的孩子怎么吃',
    host: '周老师',
    topic: 'food',
    goods: [103],
    handout: { title: '一周彩虹食谱', price: 600 },
  },
  {
    id: 11,
    title: '学员专场：护眼答疑',
    host: '陈医生',
    topic: 'eyes',
    film: '/media/rest-your-eyes.webm',
    goods: [],
    handout: { title: '家庭视力记录表', price: 300 },
    notice: { code: 'N11', ticket: 'welcome', confirmed: [] },
  },
])

export const admits = ({ notice }: Room, userId: number) => !notice || notice.confirmed.includes(userId)

export function roomFor(world: World, userId: number, id: string | number | undefined): Room {
  const room = rooms(world).find((one) => one.id === Number(id)) ?? refuse(1, '直播间不存在')
  return admits(room, userId) ? room : refuse(1, '本场直播仅限受邀学员观看')
}

export function confirmNotice(world: World, userId: number, code?: string, ticket?: string): Room {
  const room = rooms(world).find(({ notice }) => notice && notice.code === code && notice.ticket === ticket)
  if (!room) refuse(1, '邀请已失效，请联系助教')
  if (!admits(room, userId)) room.notice!.confirmed.push(userId)
  return room
}

export const HANDOUT_ORDER = 'liveHandout'
export const handoutOrder = (world: World, userId: number, { id }: Room) =>
  orders(world).find((one) => one.kind === HANDOUT_ORDER && one.userId === userId && one.subject === id)

/** The latest try to pay each order, by the order's number; it makes the earlier ones stale. */
export const paymentSessions = slice(() => new Map<string, { paymentNo: string; accessToken: string; until: number }>())
