import { readers } from './people'
import type { UserText } from './post'
import { circle, getComment, getPost } from './posts'
import { throwError, type Call } from '../../core/endpoints'
import { users } from '../../core/users'
import { defineTable, type Database } from '../../core/database'
import { onOrderPaid } from '../payment/orders'

/** Tips are orders of the kind `tip`. */

/** What a user tips for. */
interface TipTarget {
  kind: string
  id: number
  title: string
  /** Who receives the tip. If it is missing, the request says so. */
  toUserId?: number
}

/** A tip that the user has paid. */
export interface Tip extends Omit<TipTarget, 'title'> {
  userId: number
  cents: number
  time: number
}

export const MAX_TIPS = 100

export const tips = defineTable<Tip[]>((db) => {
  const { all } = users(db)
  const [welcome, sleep, , question] = circle(db).posts
  const [help] = question.comments
  const createTips = (
    tippers: Array<{ userId: number }>,
    kind: string,
    id: number,
    { userId: toUserId, writtenAt }: UserText,
  ): Tip[] =>
    tippers.map(({ userId }, index) => {
      // The tips are spread evenly over the time since the text was written.
      const time = Math.round(writtenAt + ((db.now() - writtenAt) * (index + 1)) / (tippers.length + 2))
      return { kind, id, toUserId, userId, cents: 200, time }
    })
  return [
    ...createTips([all[0], ...readers.slice(0, MAX_TIPS - 1)], 'post', welcome.postId, welcome),
    ...createTips([all[8], all[5], all[11]], 'post', sleep.postId, sleep),
    ...createTips([all[8], all[0]], 'comment', help.commentId, help),
    ...createTips([all[7]], 'comment', welcome.comments[0].commentId, welcome.comments[0]),
  ]
})

export const getTips = (db: Database, kind: string, id: number) =>
  tips(db).filter((tip) => tip.kind === kind && tip.id === id)

type FindTipTarget = (call: Call) => TipTarget
/** By the field of the request that has the id of the target. */
const targetFinders = new Map<string, FindTipTarget>()

/**
 * Lets users tip for something else, whose id is sent in `field`:
 *
 *     registerTipTarget('learnId', (call) => ({ kind: 'chatLesson', id: lesson.id, title: lesson.title }))
 */
export function registerTipTarget(field: string, findTarget: FindTipTarget) {
  targetFinders.set(field, findTarget)
}

export function getTipTarget(call: Call): TipTarget {
  const finder = [...targetFinders].find(([field]) => call.fields[field])
  if (!finder) return throwError(1, '感恩的内容不存在')
  const [, findTarget] = finder
  return findTarget(call)
}

registerTipTarget('resourceId', ({ db, fields: { resourceType, resourceId } }) => {
  const id = Number(resourceId)
  if (resourceType === '1') return { kind: 'post', id, title: '感恩帖子', toUserId: getPost(db, id).userId }
  if (resourceType !== '2') throwError(1, '感恩的内容不存在')
  return { kind: 'comment', id, title: '感恩评论', toUserId: getComment(db, id).comment.userId }
})

onOrderPaid('tip', ({ db, order: { userId, subject, price, details } }) => {
  const toUserId = Number(details.toUserId) || undefined
  tips(db).push({ kind: String(details.target), id: subject, toUserId, userId, cents: price, time: db.now() })
})
