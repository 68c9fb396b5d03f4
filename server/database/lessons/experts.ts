/** The ids of the experts. There is one expert for each profession. */
export const EXPERT_ID = {
  PARENTING_COACH: 1,
  PEDIATRICIAN: 2,
  NUTRITIONIST: 3,
  FITNESS_COACH: 4,
  OPTOMETRIST: 5,
  SCHOOL_TEACHER: 6,
} as const
/**
 * The union of the literal ids 1 to 6. It follows `EXPERT_ID` by itself, but only because `as
 * const` keeps the values from widening to `number`.
 */
export type ExpertId = (typeof EXPERT_ID)[keyof typeof EXPERT_ID]

/** A person who writes lessons or speaks in their recordings. */
export interface Expert {
  /**
   * Must not be 0, which `createLesson` would treat as a missing expert. An expert's columns
   * derive their `writerId` from it: 2 becomes 102.
   */
  id: ExpertId
  name: string
  job: string
  avatar: string
  motto: string
  biography: string
}

/**
 * Needs one entry for each value of `EXPERT_ID`. The compiler doesn't check this, since the type
 * is a plain array.
 */
export const experts: Expert[] = [
  {
    id: EXPERT_ID.PARENTING_COACH,
    name: '沈知夏',
    job: '家庭教育指导师',
    avatar: '/static/avatar/32.png',
    motto: '先看见孩子，再教孩子',
    biography: `
做过八年幼儿园老师，后来专心陪伴家庭，和三千多位爸爸妈妈聊过天。她不太讲大道理，更愿意问一句：“昨天晚上，具体发生了什么？”
两个孩子的妈妈，也会吼完再后悔。`,
  },
  {
    id: EXPERT_ID.PEDIATRICIAN,
    name: '顾以宁',
    job: '儿科医生',
    avatar: '/static/avatar/33.png',
    motto: '把看病这件事，讲得简单一点',
    biography: `
在儿科门诊坐了十五年，最常说的话是“先别慌”。他把诊室里反复回答的问题整理成课，告诉家长哪些可以在家等，哪些要马上来。
课程帮助大家了解常识，不能代替当面看诊。`,
  },
  {
    id: EXPERT_ID.NUTRITIONIST,
    name: '苏禾',
    job: '营养师',
    avatar: '/static/avatar/24.png',
    motto: '好好吃饭，是最长情的照顾',
    biography: `
给学校食堂配过六年菜单，知道什么样的青菜会被孩子剩下。她的菜谱有三个条件：菜市场买得到，二十分钟做得完，孩子肯尝一口。`,
  },
  {
    id: EXPERT_ID.FITNESS_COACH,
    name: '陆沐川',
    job: '运动康复师',
    avatar: '/static/avatar/23.png',
    motto: '动起来，身体会记得',
    biography: `
以前是跳高运动员，受过伤，才明白慢慢练的好处。现在每周有三个傍晚，他在小区空地上带一群孩子学小熊爬。`,
  },
  {
    id: EXPERT_ID.OPTOMETRIST,
    name: '温若棠',
    job: '视光师',
    avatar: '/static/avatar/48.png',
    motto: '看得清楚，才走得远',
    biography: `
每年给上千个孩子查视力，口袋里总装着贴纸。她说，最让人高兴的不是度数没涨，是孩子走进来第一句话：“今天我在外面玩了两个小时！”`,
  },
  {
    id: EXPERT_ID.SCHOOL_TEACHER,
    name: '程叙白',
    job: '小学语文老师',
    avatar: '/static/avatar/41.png',
    motto: '慢一点，也是在往前走',
    biography: `
当了十八年班主任，带过五届一年级。办公桌的抽屉里，收着学生写给他的两百多张小纸条。他相信，孩子都想把事情做好，只是有时候需要一个小一点的开头。`,
  },
]

/**
 * The `!` relies on `experts` being complete; an id without an entry would give `undefined` here.
 * Callers get the shared object from the list, not a copy, so changing it would affect every
 * lesson of that expert.
 */
export const getExpert = (id: ExpertId) => experts.find((expert) => expert.id === id)!
