import { readers } from './people'
import type { Writing } from './post'
import { circle, commentOf, postOf } from './posts'
import { refuse, type Call } from '../../core/family'
import { members } from '../../core/members'
import { slice, type World } from '../../core/world'
import { whenPaid } from '../payment/orders'

/**
 * Tips are orders of the kind 'tip'. A subject with something else to thank for says by which field it is named:
 *
 *     offerTips('learnId', (call) => ({ kind: 'chatLesson', id: lesson.id, title: lesson.title }))
 */
interface TipTarget {
  kind: string
  id: number
  title: string
  /** Who is thanked, where the target itself says so. */
  toUserId?: number
}

/** A tip that is paid. */
export interface Tip extends Omit<TipTarget, 'title'> {
  userId: number
  cents: number
  time: number
}

export const MOST_TIPS = 100

export const tips = slice<Tip[]>((world) => {
  const { all } = members(world)
  const [welcome, sleep, , question] = circle(world).posts
  const [help] = question.comments
  const give = (
    from: Array<{ userId: number }>,
    kind: string,
    id: number,
    { userId: toUserId, written }: Writing,
  ): Tip[] =>
    from.map(({ userId }, i) => {
      // Spread over the time since it was written, so that none is newer than what members do in this world.
      const time = Math.round(written + ((world.now() - written) * (i + 1)) / (from.length + 2))
      return { kind, id, toUserId, userId, cents: 200, time }
    })
  return [
    ...give([all[0], ...readers.slice(0, MOST_TIPS - 1)], 'post', welcome.postId, welcome),
    ...give([all[8], all[5], all[11]], 'post', sleep.postId, sleep),
    ...give([all[8], all[0]], 'comment', help.commentId, help),
    ...give([all[7]], 'comment', welcome.comments[0].commentId, welcome.comments[0]),
  ]
})

export const tipsFor = (world: World, kind: string, id: number) =>
  tips(world).filter((tip) => tip.kind === kind && tip.id === id)

const finders = new Map<string, (call: Call) => TipTarget>()
export function offerTips(field: string, find: (call: Call) => TipTarget) {
  finders.set(field, find)
}

export function tipTargetOf(call: Call): TipTarget {
  const [, find] = [...finders].find(([field]) => call.fields[field]) ?? refuse(1, '感恩的内容不存在')
  return find(call)
}

offerTips('resourceId', ({ world, fields: { resourceType, resourceId } }) => {
  const id = Number(resourceId)
  if (resourceType === '1') return { kind: 'post', id, title: '感恩帖子', toUserId: postOf(world, id).userId }
  if (resourceType !== '2') refuse(1, '感恩的内容不存在')
  return { kind: 'comment', id, title: '感恩评论', toUserId: commentOf(world, id).comment.userId }
})

whenPaid('tip', ({ world, order: { userId, subject, price, more } }) => {
  const toUserId = Number(more.toUserId) || undefined
  tips(world).push({ kind: String(more.target), id: subject, toUserId, userId, cents: price, time: world.now() })
})
