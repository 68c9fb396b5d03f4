import {
  deleteCirclePost,
  operationPost,
  operationTop,
  postChoicenessOperate,
  postLike,
  whetherExistTop,
} from '@/apis/circle'
import { isRefusal } from '@/apis/http'
import type { CirclePost } from '@/apis/records/circle'
import { dialog, showModal, toast } from '@/platform/feedback'
import { tellOfPost } from './news'
import { CIRCLE_CODE, FORUM, POST_STATUS } from './post'

type PostRef = Pick<CirclePost, 'postId' | 'forumId'>

const hasCode = (error: unknown, code: number) => isRefusal(error) && Number(error.code) === code

/** Likes a post or takes the like back; `userId` is its author. What stood so before is as good as done. */
export async function likePost({ postId, userId, forumId }: PostRef & Pick<CirclePost, 'userId'>, liked: boolean) {
  try {
    await postLike({ postId, isPraise: liked ? 1 : 2, byPraiseId: userId, forumId })
  } catch (error) {
    if (!hasCode(error, liked ? CIRCLE_CODE.ALREADY_LIKED : CIRCLE_CODE.NOT_LIKED)) throw error
  }
  tellOfPost(postId, { liked })
}

/** Its author takes a post back. Answers whether it is gone, and says so where the server kept it. */
export async function deletePost({ postId, forumId, postStatus }: PostRef & Partial<Standing>): Promise<boolean> {
  const answer = await deleteCirclePost({ postId, forumId }).catch((error: unknown) => {
    // One that is gone already went with a call whose answer was lost. Of a hidden one the server says so anyway.
    if (postStatus !== POST_STATUS.HIDDEN && hasCode(error, CIRCLE_CODE.POST_GONE)) return { permission: true }
    throw error
  })
  const deleted = Boolean(answer?.permission)
  if (deleted) tellOfPost(postId, { gone: true })
  else toast('操作失败，请刷新重试')
  return deleted
}

/** What a moderator may do with a post. */
export const MODERATION = {
  stick: { text: '置顶', icon: '/static/studyCircle/stick.png' },
  unstick: { text: '取消置顶', icon: '/static/studyCircle/stick.png' },
  feature: { text: '精选', icon: '/static/studyCircle/choiceness.png' },
  unfeature: { text: '取消精选', icon: '/static/studyCircle/choiceness.png' },
  shield: { text: '屏蔽', icon: '/static/studyCircle/shielding.png' },
} as const
export type Moderation = keyof typeof MODERATION

type Standing = Pick<CirclePost, 'postStatus' | 'picked'>

/** What fits the way a post stands; nothing for a hidden one. */
export function moderationOf({ postStatus, picked }: Standing): Moderation[] {
  const normal = postStatus === POST_STATUS.NORMAL
  if (!normal && postStatus !== POST_STATUS.STUCK_IN_FORUM && postStatus !== POST_STATUS.STUCK_IN_CIRCLE) return []
  return [normal ? 'stick' : 'unstick', picked ? 'unfeature' : 'feature']
}

/** The same for a row of a list, where posts can be shielded too. Small targets can't be put in front. */
export function rowModerationOf(post: Standing & Pick<CirclePost, 'forumId'>, mayStick: boolean): Moderation[] {
  if (post.forumId === FORUM.SMALL_TARGET) return ['shield']
  const fitting = moderationOf(post).filter((one) => mayStick || one !== 'stick')
  return fitting.length ? [...fitting, 'shield'] : []
}

/** Where a post is put in front. */
export type StickyPlace = 'circle' | 'forum'
const REPLACE: Record<StickyPlace, string> = {
  circle: '当前已存在全局置顶帖子，是否需要将其替换',
  forum: '当前已存在版块置顶帖子，是否需要将其替换',
}

interface Moderated {
  /** How the post stands now; missing where the moderator thought better of it. */
  now?: Partial<Standing>
  /** Another post lost its place: the list is out of date. */
  replaced?: boolean
}

async function stick({ postId, forumId }: PostRef, place: StickyPlace): Promise<Moderated> {
  const where = place === 'circle' ? '' : forumId
  const taken = await whetherExistTop({ forumId: where })
  if (
    taken &&
    !(await dialog({ title: '温馨提示', text: REPLACE[place], showCancel: true, confirmText: '替换' })).confirmed
  )
    return {}
  await operationTop({ forumId: where, type: 1, postId })
  return {
    now: { postStatus: place === 'circle' ? POST_STATUS.STUCK_IN_CIRCLE : POST_STATUS.STUCK_IN_FORUM },
    replaced: Boolean(taken),
  }
}

/** Nobody can bring back what was shielded, so it is asked about. */
export const confirmShielding = () =>
  showModal({ title: '温馨提示', texts: '屏蔽后所有人都看不到，且无法恢复', confirmText: '确认' })

const operations: Record<Moderation, (post: PostRef, place: StickyPlace) => Promise<Moderated>> = {
  stick,
  async unstick({ postId, forumId }) {
    await operationTop({ forumId, type: 2, postId })
    return { now: { postStatus: POST_STATUS.NORMAL } }
  },
  async feature({ postId }) {
    await postChoicenessOperate({ postId, type: 1 })
    return { now: { picked: 1 } }
  },
  async unfeature({ postId }) {
    await postChoicenessOperate({ postId, type: 2 })
    return { now: { picked: 0 } }
  },
  async shield({ postId }) {
    if (!(await confirmShielding())) return {}
    await operationPost({ postId })
    tellOfPost(postId, { gone: true })
    return { now: { postStatus: POST_STATUS.HIDDEN } }
  },
}

/** Does it, and answers how the post stands after it. A refusal rejects. */
export async function moderatePost(what: Moderation, post: PostRef, place: StickyPlace): Promise<Moderated> {
  const done = await operations[what](post, place)
  if (done.now && what !== 'shield') tellOfPost(post.postId, { standing: done.now })
  return done
}
