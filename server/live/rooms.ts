/** The rooms of the live web app, as seed data, and who can enter them. */

import { throwRejection } from '../core/endpoints'
import { defineTable, type Database } from '../core/database'

export interface Room {
  id: number
  title: string
  host: string
  /** The topic of the cover picture. `server/core/pictures/topics.ts` lists them. */
  topic: string
  /** Missing if the room isn't on the air. */
  videoUrl?: string
  /** The products of the app's shop that the room recommends. */
  productIds: number[]
  /** What the room sells itself, without the app's shop. */
  handout: { title: string; priceCents: number }
  /**
   * A closed room can only be entered by users who have confirmed this invitation. Its link contains the code, which
   * identifies the invitation, and the ticket, which proves that the user has received it.
   */
  invitation?: { noticeCode: string; noticeTicket: string; confirmedUserIds: Set<number> }
}

export const getRooms = defineTable((): Room[] => [
  {
    id: 9,
    title: '今晚聊聊：孩子为什么不肯睡',
    host: '林老师',
    topic: 'sleep',
    videoUrl: '/media/meeting/recording.webm',
    productIds: [102, 104],
    handout: { title: '睡前流程图 电子讲义', priceCents: 990 },
  },
  {
    id: 10,
    title: '挑食的孩子怎么吃',
    host: '周老师',
    topic: 'food',
    productIds: [103],
    handout: { title: '一周彩虹食谱', priceCents: 600 },
  },
  {
    id: 11,
    title: '学员专场：护眼答疑',
    host: '陈医生',
    topic: 'eyes',
    videoUrl: '/media/rest-your-eyes.webm',
    productIds: [],
    handout: { title: '家庭视力记录表', priceCents: 300 },
    invitation: { noticeCode: 'N11', noticeTicket: 'welcome', confirmedUserIds: new Set() },
  },
])

export const canEnter = ({ invitation }: Room, userId: number) => !invitation || invitation.confirmedUserIds.has(userId)

/** Returns the first room that is on the air and that the user can enter. Rejects the request if there is none. */
export function requireRoomOnAir(db: Database, userId: number): Room {
  const room = getRooms(db).find((room) => room.videoUrl && canEnter(room, userId))
  return room ?? throwRejection('当前暂无可进入直播')
}

/**
 * Returns the room with this id, which doesn't have to be on the air. Rejects the request if there is none, or if the
 * user can't enter it.
 */
export function requireAccessibleRoom(db: Database, userId: number, id: string | number | undefined): Room {
  const room = getRooms(db).find((room) => room.id === Number(id)) ?? throwRejection('直播间不存在')
  if (!canEnter(room, userId)) throwRejection('本场直播仅限受邀学员观看')
  return room
}

/** Lets the user enter the room to which the invitation belongs. Returns that room. */
export function confirmInvitation(db: Database, userId: number, noticeCode?: string, noticeTicket?: string): Room {
  const room = getRooms(db).find(
    ({ invitation }) => invitation && invitation.noticeCode === noticeCode && invitation.noticeTicket === noticeTicket,
  )
  if (!room?.invitation) throwRejection('邀请已失效，请联系助教')
  room.invitation.confirmedUserIds.add(userId)
  return room
}
