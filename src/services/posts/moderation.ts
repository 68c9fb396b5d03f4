/** What moderators of the learning circle can do with posts. */

import { hidePost, setPostPinned, setPostFeatured, hasPinnedPost } from '@/apis/circle'
import { FORUM_ID, OPERATION, POST_STATUS, type CirclePost } from '@/apis/records/circle'
import { topPage } from '@/navigation'
import { showModal } from '@/platform/feedback'
import { notifyPostChange } from './changes'

export const MODERATION_ACTIONS = {
  pin: { text: '置顶', icon: '/static/studyCircle/stick.png' },
  unpin: { text: '取消置顶', icon: '/static/studyCircle/stick.png' },
  feature: { text: '精选', icon: '/static/studyCircle/choiceness.png' },
  unfeature: { text: '取消精选', icon: '/static/studyCircle/choiceness.png' },
  /** Hides the post from everybody, forever. */
  shield: { text: '屏蔽', icon: '/static/studyCircle/shielding.png' },
} as const
export type ModerationAction = keyof typeof MODERATION_ACTIONS

type PostRef = Pick<CirclePost, 'postId' | 'forumId'>

/** The fields of a post that moderators change. */
type ModeratedFields = Pick<CirclePost, 'postStatus' | 'picked'>

/** Returns the actions on a post's own page. There are none for a hidden post. */
export function getModerationActions({ postStatus, picked }: ModeratedFields): ModerationAction[] {
  const isNormal = postStatus === POST_STATUS.NORMAL
  const isPinned = postStatus === POST_STATUS.PINNED_IN_FORUM || postStatus === POST_STATUS.PINNED_IN_CIRCLE
  if (!isNormal && !isPinned) return []
  return [isPinned ? 'unpin' : 'pin', picked ? 'unfeature' : 'feature']
}

/**
 * Returns the actions on a post in a list, where it can be shielded, too. `canPin` tells whether the list has pinned
 * posts. In other lists, a pinned post can only be unpinned.
 */
export function getListModerationActions(
  post: ModeratedFields & Pick<CirclePost, 'forumId'>,
  { canPin }: { canPin: boolean },
): ModerationAction[] {
  if (post.forumId === FORUM_ID.GOAL) return ['shield'] // check-ins are neither pinned nor featured
  const actions = getModerationActions(post)
  if (!actions.length) return [] // a hidden post can't be shielded again
  const allowedActions = canPin ? actions : actions.filter((action) => action !== 'pin')
  return [...allowedActions, 'shield']
}

/** Where a post is pinned to the top: in the whole circle or in its forum. Each has one pinned post. */
export type PinScope = 'circle' | 'forum'

interface ModerationResult {
  /** The fields of the post that have changed. Missing if the moderator canceled the action. */
  changedFields?: Partial<ModeratedFields>
  /** Whether the post has replaced another pinned post. If so, the caller has to reload its list. */
  hasReplacedPost?: boolean
}

/**
 * Carries out an action, and tells all lists how the post has changed. The moderator is asked first if the action can't
 * be undone or replaces another pinned post. Rejects if the server does.
 */
export async function moderatePost(
  action: ModerationAction,
  post: PostRef,
  pinScope: PinScope,
): Promise<ModerationResult> {
  const result = await actionHandlers[action](post, pinScope)
  const { changedFields } = result
  const isCanceled = changedFields === undefined
  if (isCanceled) return result
  notifyPostChange(post.postId, action === 'shield' ? { isRemoved: true } : { status: changedFields })
  return result
}

export const confirmShielding = () =>
  showModal({ title: '温馨提示', texts: '屏蔽后所有人都看不到，且无法恢复', confirmText: '确认' })

const actionHandlers: Record<ModerationAction, (post: PostRef, pinScope: PinScope) => Promise<ModerationResult>> = {
  async pin({ postId, forumId }, pinScope) {
    const isForCircle = pinScope === 'circle'
    const targetForumId = isForCircle ? '' : forumId // without a forum, the server pins the post in the whole circle
    const page = topPage.value
    const replacesPost = Boolean(await hasPinnedPost({ forumId: targetForumId }))
    const hasUserLeft = topPage.value !== page // Then the question would appear on another page.
    if (replacesPost && (hasUserLeft || !(await confirmReplacement(pinScope)))) return {}
    await setPostPinned({ forumId: targetForumId, type: OPERATION.DO, postId })
    return {
      changedFields: { postStatus: isForCircle ? POST_STATUS.PINNED_IN_CIRCLE : POST_STATUS.PINNED_IN_FORUM },
      hasReplacedPost: replacesPost,
    }
  },
  async unpin({ postId, forumId }) {
    // Wherever the post is pinned, the server expects the post's own forum.
    await setPostPinned({ forumId, type: OPERATION.UNDO, postId })
    return { changedFields: { postStatus: POST_STATUS.NORMAL } }
  },
  async feature({ postId }) {
    await setPostFeatured({ postId, type: OPERATION.DO })
    return { changedFields: { picked: 1 } }
  },
  async unfeature({ postId }) {
    await setPostFeatured({ postId, type: OPERATION.UNDO })
    return { changedFields: { picked: 0 } }
  },
  async shield({ postId }) {
    if (!(await confirmShielding())) return {}
    await hidePost({ postId })
    return { changedFields: { postStatus: POST_STATUS.HIDDEN } }
  },
}

const REPLACEMENT_QUESTION: Record<PinScope, string> = {
  circle: '当前已存在全局置顶帖子，是否需要将其替换',
  forum: '当前已存在版块置顶帖子，是否需要将其替换',
}
const confirmReplacement = (pinScope: PinScope) =>
  showModal({ title: '温馨提示', texts: REPLACEMENT_QUESTION[pinScope], confirmText: '替换' })
