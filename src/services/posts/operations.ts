import {
  deleteCirclePost,
  operationPost,
  operationTop,
  postChoicenessOperate,
  postLike,
  whetherExistTop,
} from '@/apis/circle'
import { isRejection } from '@/apis/http'
import { CIRCLE_ERROR, FORUM, POST_STATUS, type CirclePost } from '@/apis/records/circle'
import { showDialog, showModal, toast } from '@/platform/feedback'
import { notifyPostChange } from './changes'

type PostRef = Pick<CirclePost, 'postId' | 'forumId'>
type ModeratedFields = Pick<CirclePost, 'postStatus' | 'picked'>

/** How the server numbers an operation that has an opposite: to like, pin or feature a post, or to undo that. */
const OPERATION = { DO: 1, UNDO: 2 } as const

const hasCode = (error: unknown, code: number) => isRejection(error) && Number(error.code) === code

/** Likes a post, or takes the like back. `userId` is the post's author. */
export async function likePost({ postId, userId, forumId }: PostRef & Pick<CirclePost, 'userId'>, isLiked: boolean) {
  try {
    await postLike({ postId, isPraise: isLiked ? OPERATION.DO : OPERATION.UNDO, byPraiseId: userId, forumId })
  } catch (error) {
    const isDoneAlready = hasCode(error, isLiked ? CIRCLE_ERROR.ALREADY_LIKED : CIRCLE_ERROR.NOT_LIKED)
    if (!isDoneAlready) throw error
  }
  notifyPostChange(postId, { isLiked })
}

/** Deletes the user's own post. Returns whether it is deleted, and shows a toast if the server has kept it. */
export async function deletePost({
  postId,
  forumId,
  postStatus,
}: PostRef & Partial<ModeratedFields>): Promise<boolean> {
  const response = await deleteCirclePost({ postId, forumId }).catch((error: unknown) => {
    // "Gone" means that an earlier request deleted the post and its response was lost.
    // Hidden posts always give this error.
    if (postStatus !== POST_STATUS.HIDDEN && hasCode(error, CIRCLE_ERROR.POST_GONE)) return { permission: true }
    throw error
  })
  const isDeleted = Boolean(response?.permission)
  if (isDeleted) notifyPostChange(postId, { isRemoved: true })
  else toast('操作失败，请刷新重试')
  return isDeleted
}

/** What a moderator can do with a post. Shielding hides it from everybody. */
export const MODERATION_ACTIONS = {
  pin: { text: '置顶', icon: '/static/studyCircle/stick.png' },
  unpin: { text: '取消置顶', icon: '/static/studyCircle/stick.png' },
  feature: { text: '精选', icon: '/static/studyCircle/choiceness.png' },
  unfeature: { text: '取消精选', icon: '/static/studyCircle/choiceness.png' },
  shield: { text: '屏蔽', icon: '/static/studyCircle/shielding.png' },
} as const
export type ModerationAction = keyof typeof MODERATION_ACTIONS

/** The actions on a post's own page. There are none for a hidden post. */
export function getModerationActions({ postStatus, picked }: ModeratedFields): ModerationAction[] {
  const isNormal = postStatus === POST_STATUS.NORMAL
  const isPinned = postStatus === POST_STATUS.PINNED_IN_FORUM || postStatus === POST_STATUS.PINNED_IN_CIRCLE
  if (!isNormal && !isPinned) return []
  return [isPinned ? 'unpin' : 'pin', picked ? 'unfeature' : 'feature']
}

/** The actions on a post in a list, where it can be shielded too. `canPin` tells whether the list has pinned posts. */
export function getRowModerationActions(
  post: ModeratedFields & Pick<CirclePost, 'forumId'>,
  canPin: boolean,
): ModerationAction[] {
  if (post.forumId === FORUM.SMALL_TARGET) return ['shield']
  const actions = getModerationActions(post).filter((action) => canPin || action !== 'pin')
  return actions.length ? [...actions, 'shield'] : []
}

/** Where a post is pinned to the top: in the whole circle or in its forum. Each has one pinned post. */
export type PinScope = 'circle' | 'forum'

interface ModerationResult {
  /** What has changed about the post. Missing if the moderator canceled the action. */
  newStatus?: Partial<ModeratedFields>
  /** The post has replaced another pinned post, so the list has to be reloaded. */
  hasReplacedPost?: boolean
}

/** Carries out an action, after asking the moderator where it can't be undone. Rejects if the server does. */
export async function moderatePost(
  action: ModerationAction,
  post: PostRef,
  pinScope: PinScope,
): Promise<ModerationResult> {
  const result = await operations[action](post, pinScope)
  // `shield` has already told all lists to remove the post.
  if (result.newStatus && action !== 'shield') notifyPostChange(post.postId, { status: result.newStatus })
  return result
}

export const confirmShielding = () =>
  showModal({ title: '温馨提示', texts: '屏蔽后所有人都看不到，且无法恢复', confirmText: '确认' })

const operations: Record<ModerationAction, (post: PostRef, pinScope: PinScope) => Promise<ModerationResult>> = {
  pin,
  async unpin({ postId, forumId }) {
    await operationTop({ forumId, type: OPERATION.UNDO, postId })
    return { newStatus: { postStatus: POST_STATUS.NORMAL } }
  },
  async feature({ postId }) {
    await postChoicenessOperate({ postId, type: OPERATION.DO })
    return { newStatus: { picked: 1 } }
  },
  async unfeature({ postId }) {
    await postChoicenessOperate({ postId, type: OPERATION.UNDO })
    return { newStatus: { picked: 0 } }
  },
  async shield({ postId }) {
    if (!(await confirmShielding())) return {}
    await operationPost({ postId })
    notifyPostChange(postId, { isRemoved: true })
    return { newStatus: { postStatus: POST_STATUS.HIDDEN } }
  },
}

async function pin({ postId, forumId }: PostRef, pinScope: PinScope): Promise<ModerationResult> {
  const isForCircle = pinScope === 'circle'
  const targetForumId = isForCircle ? '' : forumId
  const hasPinnedPost = Boolean(await whetherExistTop({ forumId: targetForumId }))
  if (hasPinnedPost && !(await confirmReplacement(pinScope))) return {}
  await operationTop({ forumId: targetForumId, type: OPERATION.DO, postId })
  return {
    newStatus: { postStatus: isForCircle ? POST_STATUS.PINNED_IN_CIRCLE : POST_STATUS.PINNED_IN_FORUM },
    hasReplacedPost: hasPinnedPost,
  }
}

const REPLACEMENT_QUESTION: Record<PinScope, string> = {
  circle: '当前已存在全局置顶帖子，是否需要将其替换',
  forum: '当前已存在版块置顶帖子，是否需要将其替换',
}
async function confirmReplacement(pinScope: PinScope): Promise<boolean> {
  const text = REPLACEMENT_QUESTION[pinScope]
  const { confirmed } = await showDialog({ title: '温馨提示', text, showCancel: true, confirmText: '替换' })
  return confirmed
}
