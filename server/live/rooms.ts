import { rejectRequest } from '../core/endpoints'
import { defineTable, type Database } from '../core/database'
import { getOrders } from '../database/payment/orders'

/** A room of the live web app. */
export interface Room {
  id: number
  title: string
  host: string
  /** Selects the cover picture. */
  topic: string
  /** Missing if the room isn't on the air. */
  videoUrl?: string
  goodsIds: number[]
  /** What the room sells itself, without the app's shop. The price is in cents. */
  handout: { title: string; price: number }
  /** A closed room can only be entered by users who have confirmed this invitation. */
  invitation?: { noticeCode: string; noticeTicket: string; confirmedUserIds: number[] }
}

export const getRooms = defineTable((): Room[] => [
  {
    id: 9,
    title: '今晚聊聊：孩子为什么不肯睡',
    host: '林老师',
    topic: 'sleep',
    videoUrl: '/media/meeting/recording.webm',
    goodsIds: [102, 104],
    handout: { title: '睡前流程图 电子讲义', price: 990 },
  },
  {
    id: 10,
    title: '挑食的孩子怎么吃',
    host: '周老师',
    topic: 'food',
    goodsIds: [103],
    handout: { title: '一周彩虹食谱', price: 600 },
  },
  {
    id: 11,
    title: '学员专场：护眼答疑',
    host: '陈医生',
    topic: 'eyes',
    videoUrl: '/media/rest-your-eyes.webm',
    goodsIds: [],
    handout: { title: '家庭视力记录表', price: 300 },
    invitation: { noticeCode: 'N11', noticeTicket: 'welcome', confirmedUserIds: [] },
  },
])

export const canEnter = ({ invitation }: Room, userId: number) =>
  !invitation || invitation.confirmedUserIds.includes(userId)

/** Returns the room, and throws if the user can't enter it. */
export function enterRoom(db: Database, userId: number, id: string | number | undefined): Room {
  const room = getRooms(db).find((room) => room.id === Number(id)) ?? rejectRequest('直播间不存在')
  if (!canEnter(room, userId)) rejectRequest('本场直播仅限受邀学员观看')
  return room
}

/** Lets the user enter the room to which the invitation belongs. Returns that room. */
export function confirmInvitation(db: Database, userId: number, noticeCode?: string, noticeTicket?: string): Room {
  const room = getRooms(db).find(
    ({ invitation }) => invitation && invitation.noticeCode === noticeCode && invitation.noticeTicket === noticeTicket,
  )
  if (!room?.invitation) rejectRequest('邀请已失效，请联系助教')
  if (!canEnter(room, userId)) room.invitation.confirmedUserIds.push(userId)
  return room
}

/** The `kind` of orders for a room's handout. */
export const HANDOUT_ORDER = 'liveHandout'
export const findHandoutOrder = (db: Database, userId: number, { id }: Room) =>
  getOrders(db).find((order) => order.kind === HANDOUT_ORDER && order.userId === userId && order.productId === id)

/** The latest attempt to pay each order, by the order's number. Earlier attempts are no longer valid. */
export const getPaymentSessions = defineTable(
  () => new Map<string, { paymentNo: string; accessToken: string; expiresAt: number }>(),
)
