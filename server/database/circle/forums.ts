/** The mock server's forums of the learning circle (学习圈), which is the app's social network. */

import { FORUM_ID as APP_FORUM_ID } from '../../../src/apis/records/circle'

/** The ids of all forums. The app treats the last four in a special way, so it defines their ids itself. */
export const FORUM = {
  DAILY_LIFE: 1,
  SLEEP: 2,
  FEELINGS: 3,
  STUDY: 4,
  HELP: 5,
  FATHERS: 6,
  HOMEWORK: APP_FORUM_ID.HOMEWORK,
  DIET: APP_FORUM_ID.DIET,
  SELF_CHECK: APP_FORUM_ID.SELF_CHECK,
  GOAL: APP_FORUM_ID.GOAL,
} as const

export interface Forum {
  forumId: number
  forumName: string
  /** The forum's slogan. */
  forumContent: string
  /** The forum's pictures are `<pictureName>-1.png` and `<pictureName>-2.png`. */
  pictureName: string
  /** Red, green and blue. */
  backgroundColor: string
  /** Whether the forum is for users who ask others for help. */
  isForHelp?: true
}

export const forums: Forum[] = [
  {
    forumId: FORUM.DAILY_LIFE,
    forumName: '育儿日常',
    forumContent: '家里的小事，都值得记下来。',
    pictureName: 'family',
    backgroundColor: '16,157,201',
  },
  {
    forumId: FORUM.SLEEP,
    forumName: '睡眠小屋',
    forumContent: '聊聊怎么睡得早、睡得香。',
    pictureName: 'sleep',
    backgroundColor: '106,92,205',
  },
  {
    forumId: FORUM.FEELINGS,
    forumName: '情绪树洞',
    forumContent: '开心和不开心，这里都听。',
    pictureName: 'emotion',
    backgroundColor: '226,104,140',
  },
  {
    forumId: FORUM.STUDY,
    forumName: '学习方法',
    forumContent: '少一点催促，多一点办法。',
    pictureName: 'study',
    backgroundColor: '47,124,214',
  },
  {
    forumId: FORUM.HELP,
    forumName: '互助问答',
    forumContent: '你的难题，也许有人刚刚走过。',
    pictureName: 'talk',
    backgroundColor: '226,126,48',
    isForHelp: true,
  },
  {
    forumId: FORUM.FATHERS,
    forumName: '爸爸来了',
    forumContent: '爸爸们的带娃现场。',
    pictureName: 'father',
    backgroundColor: '52,140,150',
  },
  {
    forumId: FORUM.HOMEWORK,
    forumName: '课程作业',
    forumContent: '学了就用，用了就说说。',
    pictureName: 'reading',
    backgroundColor: '59,148,94',
  },
  {
    forumId: FORUM.DIET,
    forumName: '健康饮食',
    forumContent: '今天家里吃什么？',
    pictureName: 'food',
    backgroundColor: '208,122,32',
  },
  {
    forumId: FORUM.SELF_CHECK,
    forumName: '健康自测',
    forumContent: '先了解，再改变。',
    pictureName: 'eyes',
    backgroundColor: '30,150,140',
  },
  {
    forumId: FORUM.GOAL,
    forumName: '小目标',
    forumContent: '一次一小步，天天都进步。',
    pictureName: 'habit',
    backgroundColor: '214,92,84',
  },
]

/** Finds a forum by its id. The id may be a string or missing, as the app sends it. */
export const findForum = (id: number | string | undefined) => forums.find(({ forumId }) => forumId === Number(id))
