import type { FeedMessage } from '@/apis/records/lessons'

/** What somebody who looks after the messages may do. The server knows the middle ones by `code`. */
export const operations = {
  comment: { text: '点评', icon: '/static/team/comment.png' },
  feature: { text: '精选', icon: '/static/team/selected.png', code: 2, said: '精选成功', now: { isRecommend: true } },
  unfeature: {
    text: '取消精选',
    icon: '/static/team/selected.png',
    code: 3,
    said: '已取消精选',
    now: { isRecommend: false },
  },
  shield: { text: '屏蔽', icon: '/static/team/shield.png', code: 4, said: '已屏蔽该留言', now: { shield: true } },
  block: { text: '拉黑', icon: '/static/team/block.png' },
} as const
export type Operation = keyof typeof operations

export const operationsOf = ({ teacherReplay, isRecommend }: FeedMessage): Operation[] => [
  ...(teacherReplay ? [] : ['comment' as const]),
  isRecommend ? 'unfeature' : 'feature',
  'shield',
  'block',
]
