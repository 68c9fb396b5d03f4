/*
 * Holds business cards in a map by user id, which starts with the seed rows. Callers reach a card
 * through `cardOf`, and `reviewCardCode` goes the same way to settle a pending code.
 */
import { getSeedUser } from '../../core/users'
import { getOrCreate } from '../../core/lists'
import { defineTable, type Database } from '../../core/database'
import { getQrCodePath } from '../../core/pictures/qrCode'

/** Business cards, each with a WeChat code that the staff look at before anybody else does. */

export const REVIEW = { NONE: 0, PENDING: 1, APPROVED: 2, REJECTED: 3 } as const

interface Card {
  realname?: string
  telphone?: string
  profession?: string
  address?: string
  active: boolean
  review: (typeof REVIEW)[keyof typeof REVIEW]
  codePicture?: string
}

/**
 * `place` is an index into the seed users, not a user id: 5 leads to user 1001 + 5 = 1006.
 * Reordering those users would hand the cards to others.
 */
const SEEDS: Array<[place: number, review: Card['review'], name: string, job: string, address: string]> = [
  [0, REVIEW.APPROVED, '陆晓雯', '家庭教育指导师', '杭州市西湖区文三路 90 号'],
  [5, REVIEW.PENDING, '向阳', '课程顾问', '成都市武侯区科华北路 12 号'],
  [7, REVIEW.APPROVED, '林静', '家长教练', '上海市徐汇区田林路 38 号'],
  [8, REVIEW.REJECTED, '唐敏', '营养师', '南京市鼓楼区中山北路 26 号'],
]

const cards = defineTable(
  (db) =>
    new Map<number, Card>(
      SEEDS.map(([place, review, realname, profession, address]) => {
        const { userId } = getSeedUser(db, place)
        const codePicture = getQrCodePath(`https://velmora.example/card/${userId}`)
        return [userId, { realname, profession, address, review, codePicture, active: true }]
      }),
    ),
)

/**
 * A user without a card gets an inactive one with no picture and the review state `NONE`.
 */
export function cardOf(db: Database, userId: number): Card {
  return getOrCreate(cards(db), userId, () => ({ active: false, review: REVIEW.NONE }))
}

/** What only the staff would do. */
export function reviewCardCode(db: Database, userId: number, approved: boolean) {
  const card = cardOf(db, userId)
  // Only a pending code can be decided, so a second call doesn't overturn the first, and a card in
  // state `NONE` stays as it is.
  if (card.review === REVIEW.PENDING) card.review = approved ? REVIEW.APPROVED : REVIEW.REJECTED
}
