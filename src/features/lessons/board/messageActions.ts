import type { FeedMessage } from '@/apis/records/lessons'

/**
 * What a moderator can do with a message. Actions with a `code` share one endpoint. After it has succeeded, `change` is
 * applied to the message on screen.
 */
export const MESSAGE_ACTIONS = {
  comment: { text: '点评', icon: '/static/team/comment.png' },
  feature: {
    text: '精选',
    icon: '/static/team/selected.png',
    code: 2,
    successText: '精选成功',
    change: { isRecommend: true },
  },
  unfeature: {
    text: '取消精选',
    icon: '/static/team/selected.png',
    code: 3,
    successText: '已取消精选',
    change: { isRecommend: false },
  },
  shield: {
    text: '屏蔽',
    icon: '/static/team/shield.png',
    code: 4,
    successText: '已屏蔽该留言',
    change: { shield: true },
  },
  block: { text: '拉黑', icon: '/static/team/block.png' },
} as const
export type MessageAction = keyof typeof MESSAGE_ACTIONS

export function getMessageActions({ teacherReplay, isRecommend }: FeedMessage): MessageAction[] {
  const actions: MessageAction[] = [isRecommend ? 'unfeature' : 'feature', 'shield', 'block']
  const hasTeacherComment = Boolean(teacherReplay)
  return hasTeacherComment ? actions : ['comment', ...actions]
}
