/** What moderators of the learning circle can do with posts. */

import {
  operationPost as shieldPost,
  operationTop as setPostPinned,
  postChoicenessOperate as setPostFeatured,
  whetherExistTop as hasPinnedPost,
} from '@/apis/circle'
import { FORUM_ID, POST_STATUS, type CirclePost } from '@/apis/records/circle'
import { showDialog, showModal } from '@/platform/feedback'
import { notifyPostChange } from './changes'
import { SWITCH } from './post'

/** Shielding hides a post from everybody. */
export const MODERATION_ACTIONS = {
  pin: { text: '置顶', icon: '/static/studyCircle/stick.png' },
  unpin: { text: '取消置顶', icon: '/static/studyCircle/stick.png' },
  feature: { text: '精选', icon: '/static/studyCircle/choiceness.png' },
  unfeature: { text: '取消精选', icon: '/static/studyCircle/choiceness.png' },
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
export function getRowModerationActions(
  post: ModeratedFields & Pick<CirclePost, 'forumId'>,
  canPin: boolean,
): ModerationAction[] {
  if (post.forumId === FORUM_ID.GOAL) return ['shield'] // check-ins are neither pinned nor featured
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

/**
 * Carries out an action, and tells all lists about the change. If the action can't be undone, the moderator is asked
 * first. Rejects if the server does.
 */
export async function moderatePost(
  action: ModerationAction,
  post: PostRef,
  pinScope: PinScope,
): Promise<ModerationResult> {
  const result = await actionHandlers[action](post, pinScope)
  const { newStatus } = result
  if (newStatus) notifyPostChange(post.postId, action === 'shield' ? { isRemoved: true } : { status: newStatus })
  return result
}

export const confirmShielding = () =>
  showModal({ title: '温馨提示', texts: '屏蔽后所有人都看不到，且无法恢复', confirmText: '确认' })

const actionHandlers: Record<ModerationAction, (post: PostRef, pinScope: PinScope) => Promise<ModerationResult>> = {
  pin,
  async unpin({ postId, forumId }) {
    await setPostPinned({ forumId, type: SWITCH.OFF, postId })
    return { newStatus: { postStatus: POST_STATUS.NORMAL } }
  },
  async feature({ postId }) {
    await setPostFeatured({ postId, type: SWITCH.ON })
    return { newStatus: { picked: 1 } }
  },
  async unfeature({ postId }) {
    await setPostFeatured({ postId, type: SWITCH.OFF })
    return { newStatus: { picked: 0 } }
  },
  async shield({ postId }) {
    if (!(await confirmShielding())) return {}
    await shieldPost({ postId })
    return { newStatus: { postStatus: POST_STATUS.HIDDEN } }
  },
}

async function pin({ postId, forumId }: PostRef, pinScope: PinScope): Promise<ModerationResult> {
  const isForCircle = pinScope === 'circle'
  const targetForumId = isForCircle ? '' : forumId // without a forum, the server pins the post in the whole circle
  const replacesPost = Boolean(await hasPinnedPost({ forumId: targetForumId }))
  if (replacesPost && !(await confirmReplacement(pinScope))) return {}
  await setPostPinned({ forumId: targetForumId, type: SWITCH.ON, postId })
  return {
    newStatus: { postStatus: isForCircle ? POST_STATUS.PINNED_IN_CIRCLE : POST_STATUS.PINNED_IN_FORUM },
    hasReplacedPost: replacesPost,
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
