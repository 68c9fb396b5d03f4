import { MODERATION_TYPE, type LessonMessage } from '@/apis/records/lessonMessages'
import type { CodeOf } from '@/utils/codes'

interface ActionButton {
  text: string
  icon: string
}

/** What moderators can do with a message. */
export type MessageAction = 'comment' | 'feature' | 'unfeature' | 'hide' | 'block'

export const MESSAGE_ACTION_BUTTONS: Record<MessageAction, ActionButton> = {
  comment: { text: '点评', icon: '/static/team/comment.png' },
  feature: { text: '精选', icon: '/static/team/selected.png' },
  unfeature: { text: '取消精选', icon: '/static/team/selected.png' },
  hide: { text: '屏蔽', icon: '/static/team/shield.png' },
  block: { text: '拉黑', icon: '/static/team/block.png' },
}

/** Returns the actions that make sense for a message. Each message can have one comment by a moderator. */
export function getMessageActions({ teacherReplay, isRecommend }: LessonMessage): MessageAction[] {
  const actions: MessageAction[] = [isRecommend ? 'unfeature' : 'feature', 'hide', 'block']
  const hasComment = Boolean(teacherReplay)
  return hasComment ? actions : ['comment', ...actions]
}

interface StatusChange {
  /** What the server calls the action. */
  type: CodeOf<typeof MODERATION_TYPE>
  successText: string
  /** What changes in the message. */
  newFields: Partial<LessonMessage>
}

/** The actions that only change the status of the message. */
export type StatusAction = 'feature' | 'unfeature' | 'hide'

export const STATUS_CHANGES: Record<StatusAction, StatusChange> = {
  feature: { type: MODERATION_TYPE.FEATURE, successText: '精选成功', newFields: { isRecommend: true } },
  unfeature: { type: MODERATION_TYPE.UNFEATURE, successText: '已取消精选', newFields: { isRecommend: false } },
  hide: { type: MODERATION_TYPE.HIDE, successText: '已屏蔽该留言', newFields: { shield: true } },
}
