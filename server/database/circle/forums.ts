/** The ids of forums for posts about other subjects. */
export const FORUM = { HOMEWORK: 8, DIET: 12, SELF_CHECK: 13, SMALL_TARGET: 14 } as const

export interface Forum {
  forumId: number
  forumName: string
  forumContent: string
  /** Selects the pictures of the forum. */
  topic: string
  /** Red, green and blue. */
  backgroundColor: string
  /** Users ask for help there. */
  forHelp?: 1
}

export const forums: Forum[] = [
  {
    forumId: 1,
    forumName: '育儿日常',
    forumContent: '家里的小事，都值得记下来。',
    topic: 'family',
    backgroundColor: '16,157,201',
  },
  {
    forumId: 2,
    forumName: '睡眠小屋',
    forumContent: '聊聊怎么睡得早、睡得香。',
    topic: 'sleep',
    backgroundColor: '106,92,205',
  },
  {
    forumId: 3,
    forumName: '情绪树洞',
    forumContent: '开心和不开心，这里都听。',
    topic: 'emotion',
    backgroundColor: '226,104,140',
  },
  {
    forumId: 4,
    forumName: '学习方法',
    forumContent: '少一点催促，多一点办法。',
    topic: 'study',
    backgroundColor: '47,124,214',
  },
  {
    forumId: 5,
    forumName: '互助问答',
    forumContent: '你的难题，也许有人刚刚走过。',
    topic: 'talk',
    backgroundColor: '226,126,48',
    forHelp: 1,
  },
  {
    forumId: 6,
    forumName: '爸爸来了',
    forumContent: '爸爸们的带娃现场。',
    topic: 'father',
    backgroundColor: '52,140,150',
  },
  {
    forumId: 8,
    forumName: '课程作业',
    forumContent: '学了就用，用了就说说。',
    topic: 'reading',
    backgroundColor: '59,148,94',
  },
  {
    forumId: 12,
    forumName: '健康饮食',
    forumContent: '今天家里吃什么？',
    topic: 'food',
    backgroundColor: '208,122,32',
  },
  {
    forumId: 13,
    forumName: '健康自测',
    forumContent: '先了解，再改变。',
    topic: 'eyes',
    backgroundColor: '30,150,140',
  },
  {
    forumId: 14,
    forumName: '小目标',
    forumContent: '一次一小步，天天都进步。',
    topic: 'habit',
    backgroundColor: '214,92,84',
  },
]

export const findForum = (id: number | string | undefined) => forums.find(({ forumId }) => forumId === Number(id))
